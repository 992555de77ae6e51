#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarModeli.h"

namespace kovenar::ornekler {

namespace {

QWidget* asistanlar(GelismisSekme sekme)
{
    return sayfaPenceresi(Sayfa::asistanlar, Senaryo::olagan, [sekme](OnizlemeOrtami& o) {
        auto& model = o.modeller.al<GelismisAyarlarModeli>(o.kaynakServisleri.baglanti(), o.servisler);
        model.ata(&GelismisAyarlar::sekme, sekme);
        o.servisler.bagliAsistanlar.insert(AsistanTuru::claude, o.saat.simdiMs() - 86'400'000);
        if (sekme == GelismisSekme::yerel) {
            o.kaynakServisleri.ayarlar().guncelle([](Ayarlar& a) {
                a.mcpPaketi = u"@ornek/kopru"_s;
                a.mcpIndirmeYolu = u"indir/kopru.mcpb"_s;
            });
            model.anahtarUret();
        } else if (sekme == GelismisSekme::hesap) {
            o.model.asistanSonuclari.ata(
                {{AsistanTuru::chatgpt, KopyalandiVeAcildi{u"Adres panoya kopyalandı."_s}},
                 {AsistanTuru::claudeCode,
                  KomutCalisti{
                      u"claude mcp add --transport http --scope user kovenar https://kovenar.example/mcp"_s,
                      u"Added HTTP MCP server kovenar\n"_s, true}},
                 {AsistanTuru::geminiCli,
                  KomutBulunamadi{
                      u"gemini mcp add --transport http kovenar https://kovenar.example/mcp"_s}}});
        }
    });
}

void formlariAc(QWidget* pencere)
{
    doldur(pencere, u"Ad soyad"_s, u"Av. Elif Şahinoğlu Karaca"_s);
    sirayla({u"Kaydet"_s, u"Hâkim"_s})(pencere);
    doldur(pencere, u"Yeni e-posta"_s, u"elif@yeniburo.example"_s);
    doldur(pencere, u"Mevcut şifre"_s, OnizlemeHesabi::sifre);
    bas(pencere, u"Değiştir"_s);
    doldur(pencere, u"Yeni şifre"_s, u"parola123"_s);
    sirayla({u"Şifreyi değiştir"_s, u"Google bağlantısını kaldır"_s, u"Hesabımı sil"_s})(pencere);
}

} // namespace

QList<Ornek> hesapOrnekleri()
{
    return {
        {u"hesabim"_s,
         {1240, 2250},
         [] { return sayfaPenceresi(Sayfa::hesabim, Senaryo::olagan); },
         yazincaya(u"Profil"_s)},
        {u"asistanlar"_s, {1240, 1300}, [] { return asistanlar(GelismisSekme::hesap); }},
        {u"asistanlar-yerel"_s, {1000, 1950}, [] { return asistanlar(GelismisSekme::yerel); }},
        {u"asistanlar-web"_s, {1000, 1350}, [] { return asistanlar(GelismisSekme::web); }},
        {u"asistanlar-gizlilik"_s, {1000, 1200}, [] { return asistanlar(GelismisSekme::gizlilik); }},
        {u"asistanlar-uygulamalar"_s,
         {1000, 1100},
         [] { return asistanlar(GelismisSekme::uygulamalar); },
         [](QWidget* pencere) {
             bas(pencere, u"Deneme Asistanı"_s);
             bas(pencere->findChild<SayfaPenceresi*>(), u"Erişimi kaldır"_s);
         }},
        {u"asistanlar-hata"_s,
         {1000, 1150},
         sayfada(Sayfa::asistanlar,
                 [](OnizlemeOrtami& o) { o.kaynakServisleri.baglantiPortu.hat.kopuk = true; })},
        {u"hesabim-formlar"_s, {1000, 2500}, sayfada(Sayfa::hesabim), formlariAc},
        {u"hesabim-tur"_s, enDar, sayfada(Sayfa::hesabim), sirayla({u"Vatandaş"_s, u"Kaydet"_s})},
        {u"hesabim-hata"_s, enDar,
         sayfada(Sayfa::hesabim, [](OnizlemeOrtami& o) { o.panelServisleri.hesap.kopuk = true; })},
    };
}

} // namespace kovenar::ornekler
