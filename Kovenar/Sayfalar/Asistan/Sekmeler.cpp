/*
 * Builds the cards of the advanced settings' tabs: account status, web and phone access, connected
 * applications, and privacy. What comes from the server is drawn through okunan, which shows a
 * waiting row, an error or the finished rows, and draws again when the reading or the busy state
 * changes. Buttons only call the model; the outcome comes back as a new state or as a section's
 * message, which bolumIletisi shows beside the list or setting concerned. The widgets keep
 * references to the model, and some to the depot, so both must outlive them.
 */
#include "Kovenar/Sayfalar/Asistan/Sekmeler.h"

#include "Kovenar/Sayfalar/Asistan/SekmeParcalari.h"
#include "Kovenar/Servisler/AsistanTuru.h"
#include "Kovenar/Servisler/KaynakDeposu.h"

namespace kovenar::arayuz {

namespace {

using Bolum = GelismisAyarlar::Bolum;
using Ozellik = KaynakHesapBaglami::Ozellik;

// The order decides: an account with both features gets the UYAP text, one with only the tool
// feature gets the e-Devlet text, and one with neither is sent to the web tab.
QString hesapAciklamasi(const KaynakHesapBaglami& hesap)
{
    if (hesap.ozellikVar(Ozellik::uyap))
        return u"UYAP oturumunuz bu bilgisayardaki Kovenar uygulamasında kalır; e-imza PIN'iniz ve UYAP "
               u"çerezi "
               u"bilgisayarınızdan çıkmaz. Asistanınız UYAP'a Kovenar üzerinden, yalnız okuma izniyle erişir."_s;
    if (hesap.ozellikVar(Ozellik::arac))
        return u"e-Devlet girişiniz ve UYAP Vatandaş dosyalarınız bu bilgisayardaki Kovenar uygulamasında "
               u"kalır; "
               u"asistanınız dosyalarınızı Kovenar üzerinden, yalnız okuma izniyle görür."_s;
    return u"Hesap türünüzde UYAP bağlantısı yoktur. Asistanınızı “Web ve telefon” sekmesindeki adresle "
           u"bağlamanız yeterli."_s;
}

QLayout* durumSatirlari(const BaglantiHesapDurumu& durum)
{
    // A usage text of "12 / 100" and a limit of 30 give "12 / 100 · dakikada en çok 30".
    const QString kullanim = u"%1 · dakikada en çok %2"_s.arg(durum.kullanimMetni()).arg(durum.dakikaSiniri);
    return dikey(0, {bilgiSatiri(u"Bu ayki kullanım"_s, kullanim),
                     bilgiSatiri(u"Uzaktan erişim"_s, durum.uzaktanErisimMetni(), durum.aracBagli),
                     bilgiSatiri(u"Yurt dışı aktarım onayı"_s, durum.kvkkMetni())});
}

Oge cihazListesi(GelismisAyarlarModeli& model, const QList<HesapCihazi>& cihazlar)
{
    // An empty list is a successful reading and gets a sentence of its own; a failed one never
    // comes here, as okunan shows its error.
    if (cihazlar.isEmpty())
        return aciklama(u"Hesabınıza bağlı bilgisayar yok."_s);
    QList<Oge> satirlar;
    for (const HesapCihazi& cihaz : cihazlar) {
        // The version is optional and is left out with its separator when missing. The removal
        // button below gets the bare name, so that its accessible name speaks of the computer
        // alone.
        const QString ad = cihaz.gorunenAd() + (cihaz.surum ? u" · Kovenar "_s + *cihaz.surum : QString());
        const QString son =
            cihaz.bagli ? u"şu an bağlı"_s : u"son bağlantı "_s + zamanMetni(cihaz.sonBaglanti);
        // The button's action holds a copy of the record. The list belongs to the model's state
        // and may be replaced by a new reading while the action is still to run.
        satirlar << yatay(
            8, {ustte(kenarli({0, 6, 0, 0}, dikey(0, {iyiNokta(cihaz.bagli)}))),
                pay(dikey(2, {metin(ad, Yazi::aciklama),
                              aciklama(son + u" · eklendi "_s + zamanMetni(cihaz.olusturma), Yazi::dipnot)})),
                kaldirDugmesi(model, u"Kaldır"_s, cihaz.gorunenAd(),
                              [&model, cihaz](QWidget* ust) { model.cihaziKaldir(ust, cihaz); })});
    }
    return cerceveliListe(satirlar);
}

QLayout* baglayiciAdimi(const KaynakDeposu& depo, GelismisAyarlarModeli& model)
{
    // The address from the account status wins. Until that has been read, or if it carries none,
    // the address from the depot's services stands in, so there is something to copy from the
    // start. As this function is also the digest for izleyen, the field is rebuilt only when the
    // address itself differs, not at every change of state.
    const auto adresi = [&depo](const GelismisAyarlar& d) {
        const auto* durum = d.durum.deger();
        return durum && durum->mcpAdresi ? *durum->mcpAdresi
                                         : depo.servisler().mcpAdresi().toString(QUrl::FullyEncoded);
    };
    return adim(
        u"1. Bağlayıcı adresini ekleyin"_s,
        {izleyen(model, adresi,
                 [adresi](const GelismisAyarlar& d) { return kopyalanabilirMetin(adresi(d)); }),
         aciklama(hizmet::AsistanKurulumu::claudeKonagi() +
                  u" → Ayarlar → Bağlayıcılar → Özel bağlayıcı ekle → ad: Kovenar, adres: yukarıdaki. "
                  u"“Bağlan”a basınca Kovenar onay ekranı açılır; izinleri ve yurt dışı aktarım "
                  u"bilgilendirmesini onaylayın. Telefonda eklenen bağlayıcı aynı hesapta kendiliğinden "
                  u"görünür."_s)});
}

Oge uygulamaListesi(GelismisAyarlarModeli& model, const QList<BagliUygulama>& uygulamalar)
{
    if (uygulamalar.isEmpty())
        return aciklama(u"Hesabınıza bağlı uygulama yok."_s);
    QList<Oge> satirlar;
    for (const BagliUygulama& uygulama : uygulamalar) {
        // zamanMetni turns a missing time into a dash, so an application that has no recorded use
        // still gets a complete line.
        const QString zamanlar = u"bağlandı %1 · son kullanım %2"_s.arg(zamanMetni(uygulama.baglanma),
                                                                        zamanMetni(uygulama.sonKullanim));
        // As with the computers, the action copies the record, and the button is passed on as the
        // widget over whose window the model asks its question.
        satirlar << yatay(
            8, {pay(dikey(2, {metin(uygulama.ad, Yazi::aciklama), aciklama(zamanlar, Yazi::dipnot)})),
                kaldirDugmesi(model, u"Erişimi kaldır"_s, uygulama.ad,
                              [&model, uygulama](QWidget* ust) { model.uygulamayiKaldir(ust, uygulama); })});
    }
    return cerceveliListe(satirlar);
}

Oge maskeKutucugu(GelismisAyarlarModeli& model, bool acik)
{
    auto* kutucuk = onayKutusu(u"T.C. kimlik numaralarını maskele"_s, acik);
    // A click goes to the model as a request, with the box itself as the place to ask from. The
    // tick drawn here comes from the value that was read, and okunan builds the box again when
    // that value or the busy state changes. While a change runs in whichever section, the box is
    // disabled.
    istekKutusu(kutucuk, !model.durum().mesgul,
                [&model, kutucuk](bool yeni) { model.tcknMaskeDegistir(kutucuk, yeni); });
    return yatay(4, {kutucuk, pay(aciklama(u"(ör. 123******46). Önerilen."_s))});
}

QLayout* gizlilikNotu(const QString& konu, const QString& yazi)
{
    return dikey(2, {metin(konu, Yazi::aciklamaOrta), aciklama(yazi)});
}

} // namespace

QWidget* hesapSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model)
{
    // The explanation depends on the account's features at the time of building and is not
    // watched; only the rows below it follow the model. durumSatirlari can be passed as it is,
    // because its rows have no buttons and need no model.
    return bolumKarti(
        u"person.crop.circle.badge.checkmark"_s, u"Hesap durumu"_s, hesapAciklamasi(depo.hesap()),
        dikey(0, {okunan(model, &GelismisAyarlar::durum, u"Hesap durumu yükleniyor…"_s, durumSatirlari)}));
}

QWidget* webSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model)
{
    // Without the tool feature no computer takes part, so the card ends after the address step and
    // the list of computers is not built.
    if (!depo.hesap().ozellikVar(Ozellik::arac)) {
        return bolumKarti(u"globe"_s, u"Claude (web, masaüstü, telefon) ve diğer asistanlar"_s,
                          u"Tek adres yeterli: Kovenar araçları sunucumuzda çalışır, bilgisayarınıza bir şey "
                          u"kurmanız gerekmez. Diğer asistanlar için adımlar Asistanlar ekranında."_s,
                          baglayiciAdimi(depo, model));
    }
    auto* buBilgisayar =
        adim(u"2. Bu bilgisayar hesabınıza bağlı"_s,
             {aciklama(u"Kovenar'a giriş yaptığınızda bu bilgisayar hesabınıza bağlanır ve Kovenar "
                       u"açık kaldıkça uzaktan erişim açıktır. Aynı anda yalnız bir bilgisayar "
                       u"bağlı kalabilir."_s)});
    // The list needs the model for its removal buttons, hence the lambda around cihazListesi.
    auto* cihazlar = okunan(model, &GelismisAyarlar::cihazlar, u"Bağlı bilgisayarlar yükleniyor…"_s,
                            [&model](const auto& liste) { return cihazListesi(model, liste); });
    // The message stands outside the list's okunan and watches its own part of the state, so it
    // can come and go without the rows being rebuilt, and stays in sight when the list is read
    // anew.
    return bolumKarti(
        u"globe"_s, hizmet::AsistanKurulumu::claudeKonagi() + u" web ve telefon"_s,
        u"Claude'u tarayıcıdan ya da telefondan kullanıyorsanız istekler Kovenar sunucusu üzerinden "
        u"bu bilgisayardaki Kovenar'a iletilir. Bilgisayarınız ve Kovenar açık olmalıdır; asistanın "
        u"okuduğu UYAP yanıtları sunucuda saklanmaz."_s,
        dikey(18, {baglayiciAdimi(depo, model), buBilgisayar,
                   adim(u"Bağlı bilgisayarlar"_s, {cihazlar, bolumIletisi(model, Bolum::cihaz)})}));
}

QWidget* uygulamalarSekmesi(GelismisAyarlarModeli& model)
{
    // Removing an application makes the model busy, which redraws this list with its buttons
    // disabled; the end of the change redraws it with them enabled.
    auto* liste = okunan(model, &GelismisAyarlar::uygulamalar, u"Bağlı uygulamalar yükleniyor…"_s,
                         [&model](const auto& uygulamalar) { return uygulamaListesi(model, uygulamalar); });
    return bolumKarti(
        u"link"_s, u"Bağlı uygulamalar"_s,
        u"Hesabınıza erişim izni verdiğiniz asistanlar. Erişimi kaldırdığınızda belirteçleri hemen "
        u"geçersiz olur."_s,
        dikey(12, {liste, bolumIletisi(model, Bolum::uygulama)}));
}

QWidget* gizlilikSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model)
{
    // The setting is itself a bool, but okunan tests whether a value is present, not what it is. A
    // setting that was read as off therefore draws an unticked box, not the waiting row.
    auto* maske = okunan(model, &GelismisAyarlar::tcknMaske, u"Ayar yükleniyor…"_s,
                         [&model](bool acik) { return maskeKutucugu(model, acik); });
    // This note and the next are fixed text, shown whatever the setting is and even if it could
    // not be read.
    auto* aktarim =
        gizlilikNotu(u"Yurt dışına aktarım."_s, u"Asistanınıza (ör. Claude, Cursor) bağlandığınızda, "
                                                u"sorduğunuz UYAP verileri (dosya, taraf, safahat, evrak "
                                                u"metni) sizin talimatınızla o asistanın sağlayıcısına "
                                                u"gönderilir; sağlayıcının sunucuları yurt dışında "
                                                u"olabilir (KVKK m.9). Bu aktarım, ilk bağlantıda verdiğiniz "
                                                u"onaya dayanır ve bağlı uygulamayı kaldırarak "
                                                u"sona erdirebilirsiniz."_s);
    auto* saklananlar = gizlilikNotu(u"Kovenar'ın sakladıkları."_s,
                                     u"Asistanın okuduğu UYAP yanıtları sunucularımızda saklanmaz; yalnız "
                                     u"çağrılan aracın adı, süresi ve sonucu "
                                     u"kaydedilir. Otomatik eşitleme açıksa duruşma tarihleri takviminize, "
                                     u"e-tebligat listesi (konu, gönderen, "
                                     u"tarih; içerik değil) hesabınıza kaydedilir. Taslaklar ve "
                                     u"onay/gönderim kanıtları hesabınızda tutulur; "
                                     u"gönderim kanıtı yasal saklama süresi boyunca silinmez."_s);
    // The address is put together at the click, from the web address the depot gives then. If
    // opening fails, the text appears as the privacy section's message, under the check box.
    const auto metniAc = [&depo, &model] {
        model.adresiAc(Bolum::gizlilik, altAdres(depo.servisler().webAdresi(), u"yasal/kvkk"_s));
    };
    auto* ayrinti =
        yatay(4, {aciklama(u"Ayrıntı:"_s)->sarma(), dugme(u"KVKK Aydınlatma Metni"_s, metniAc,
                                                          {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk})});
    return bolumKarti(
        u"lock.shield"_s, u"Gizlilik ve KVKK"_s, {},
        dikey(12, {maske, bolumIletisi(model, Bolum::gizlilik), aktarim, saklananlar, ayrinti}));
}

} // namespace kovenar::arayuz
