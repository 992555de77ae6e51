/*
 * Shows the consent sheet for an assistant that asks for access, by putting a made-up request into
 * the model behind the status page. One request serves all samples: as it is, altered so that
 * consent is blocked, and refused by a press of the button. The request goes in while the window
 * is prepared; the steps that follow run once it is shown.
 */
#include "EkranOrnegi.h"

namespace kovenar::ornekler {

namespace {

// Returns a fresh value each time, so a sample can alter its copy without touching the others.
McpOnayIstegi istek()
{
    return {
        .id = u"ist_ornek"_s,
        .istemciAd = u"Masaüstü asistanı"_s,
        .yonlendirmeKonak = u"asistan.example"_s,
        .kapsamlar = {{u"dosya"_s, u"UYAP dosyalarınızı ve safahatı okuma"_s},
                      {u"evrak"_s, u"Evrak indirme ve metnini okuma"_s},
                      {u"takvim"_s, u"Takviminizi okuma ve etkinlik ekleme"_s},
                      {u"taslak"_s, u"Dilekçe taslağı hazırlama"_s}},
        .kvkkSurum = u"2026-03"_s,
        .kvkkMetin =
            u"Bağlamak istediğiniz yapay zekâ sağlayıcısı yurt dışında yerleşiktir. Asistana verdiğiniz her "
            u"talimatla birlikte, talimatın gerektirdiği dosya, taraf ve evrak bilgileri bu sağlayıcının "
            u"sunucularına aktarılır.\n\nAktarım yalnızca sizin talimatınız üzerine yapılır ve talimatın "
            u"gerektirdiği veriyle sınırlıdır. Onayınızı dilediğiniz zaman Asistanlar sayfasından geri "
            u"alabilirsiniz; geri alma, o ana kadar yapılmış aktarımları etkilemez."_s,
        .kvkkOncedenOnaylandi = false,
        .eposta = u"elif@sahinoglu.example"_s,
        .epostaDogrulandi = true,
        .oncedenBagli = false,
        .erisimIzni = true,
        .erisimMetni = {},
    };
}

QWidget* onay(const McpOnayIstegi& istek)
{
    // The request is captured by reference and lives only until this function returns, so
    // sayfaPenceresi has to run the preparation before it returns.
    return sayfaPenceresi(Sayfa::durum, Senaryo::olagan,
                          [&](OnizlemeOrtami& o) { o.model.mcpOnayi.ata(istek); });
}

} // namespace

QList<Ornek> asistanOnayiOrnekleri()
{
    return {
        {u"asistan-onayi"_s, {1000, 720}, [] { return onay(istek()); }, sayfacigaGec},
        {u"asistan-onayi-engelli"_s,
         {1000, 720},
         [] {
             // Starts from the plain request and changes only what blocks it. The three scopes
             // added to the four above make seven, which gives the sheet a longer list to fit in
             // the same window.
             auto i = istek();
             i.oncedenBagli = true;
             i.epostaDogrulandi = false;
             i.erisimIzni = false;
             i.erisimMetni = u"Hesabınızın aboneliği asistan bağlantısını kapsamıyor."_s;
             i.kapsamlar.append({{u"e-tebligat"_s, u"e-Tebligat kutunuzu okuma"_s},
                                 {u"kaynak"_s, u"İçtihat ve mevzuat arama"_s},
                                 {u"ortak"_s, u"Büro içi ortak dosyaları okuma"_s}});
             return onay(i);
         },
         sayfacigaGec},
        {u"asistan-onayi-sonuc"_s, enDar, [] { return onay(istek()); },
         [](QWidget* pencere) {
             // The answer comes from pressing the real button, so the picture shows what the
             // program itself says after a refusal.
             bas(pencere, u"Reddet"_s);
             yazincaya(u"Bağlantı reddedildi."_s)(pencere);
         }},
    };
}

} // namespace kovenar::ornekler
