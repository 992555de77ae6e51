#include "EkranOrnegi.h"

#include "Deneme/Dongu.h"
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

} // namespace

QList<Ornek> hesapOrnekleri()
{
    return {
        {u"hesabim"_s,
         {1240, 1900},
         [] { return sayfaPenceresi(Sayfa::hesabim, Senaryo::olagan); },
         [](QWidget*) { deneme::dondur(); }},
        {u"asistanlar"_s, {1240, 1300}, [] { return asistanlar(GelismisSekme::hesap); }},
        {u"asistanlar-yerel"_s, {1000, 1950}, [] { return asistanlar(GelismisSekme::yerel); }},
        {u"asistanlar-web"_s, {1000, 1350}, [] { return asistanlar(GelismisSekme::web); }},
        {u"asistanlar-gizlilik"_s, {1000, 1200}, [] { return asistanlar(GelismisSekme::gizlilik); }},
    };
}

} // namespace kovenar::ornekler
