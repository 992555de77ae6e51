/*
 * Forwards a filing request to the portal and keeps a repeated one from being sent twice. A digest
 * of the content identifies the document, and a second one that includes the case identifier
 * identifies the request. The local log is asked first and gets its entry before the portal is
 * called; the outcome is written to that entry afterwards. Calls take turns through sira_, so a
 * repeat finds what its predecessor left.
 */
#include "KovenarHizmetler/Gonderim/PanelGonderimi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"
#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"
#include "KovenarHizmetler/Gonderim/YerelGonderimGunlugu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QUuid>

namespace kovenar::hizmet {

namespace {

using TaslakIcerikOzeti::sha256Hex;

// Everything that the court gets but its names.
QString belgeOzeti(const JSONDegeri& govde)
{
    // The base64 text is hashed as it came, not decoded. The order of the attachments counts: the
    // same two exchanged give another digest.
    QStringList parcalar{govde[u"turKodu"].metinHali(), sha256Hex(govde[u"udfB64"].metinHali().toLatin1())};
    for (const JSONDegeri& ek : govde[u"ekler"].dizi())
        parcalar.append(sha256Hex(ek[u"base64"].metinHali().toLatin1()));
    // One request to an enforcement office may be signed for several debtors.
    for (const QString& ad :
         {u"kisiKurumId"_s, u"tutar"_s, u"talepGrupId"_s, u"talepBilgileri"_s, u"items"_s, u"odemeTipi"_s}) {
        // The name goes in with the value, so that the same value under another member gives
        // another digest.
        if (const JSONDegeri* uye = govde.uye(ad))
            parcalar.append(ad + uye->jsonMetni());
    }
    return sha256Hex(parcalar.join(u'\n').toUtf8());
}

YerelYanit ilkininSonucu(const YerelGonderimKaydi& ilki)
{
    // Anything that is not uncertain is answered as sent, so an entry known to have failed must
    // not be passed in.
    if (ilki.sonuc == YazmaHukmu::belirsiz)
        return YerelYanit::hata(
            500, u"BELIRSIZ"_s,
            u"Bu belge bu dosyaya daha önce gönderilmiş olabilir; yeniden gönderilmedi. Sonucu UYAP'tan kontrol edin; UYAP'ta yoksa belgeyi yeniden imzalayıp gönderin."_s,
            {{u"belirsiz"_s, true}});
    const auto veri = JSONDegeri::Nesne::olanlar(
        {{u"success"_s, true},
         {u"message"_s, u"Bu belge bu dosyaya daha önce gönderildi; yeniden gönderilmedi."_s},
         {u"isEmriNo"_s, ilki.isEmriNo}});
    return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}, {u"data"_s, veri}});
}

} // namespace

Gorev<YerelYanit> PanelGonderimi::birKezGonder(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    const QString dosyaId = govde[u"dosyaId"].metinHali();
    YerelGonderimKaydi kayit{.kimlik = QUuid::createUuid().toString(QUuid::WithoutBraces),
                             .zaman = saat_.simdiMs(),
                             .birimAdi = govde[u"birimAdi"].metinHali(),
                             .dosyaNo = govde[u"dosyaNo"].metinHali(),
                             .turKodu = govde[u"turKodu"].metinHali(),
                             .belge = co_await arkaPlanda([govde] { return belgeOzeti(govde); })};
    // One document for the cases "1" and "2" has the same belge but two values of istek, which is
    // how a plain repeat is told apart below.
    kayit.istek = sha256Hex((*kayit.belge + u'\n' + dosyaId).toUtf8());
    if (kayit.birimAdi.isEmpty() || kayit.dosyaNo.isEmpty()) {
        // If either name is missing, both are taken from the map, so they belong to one case; an
        // identifier that is no longer live leaves both empty.
        const auto dosya = harita_.canliMi(dosyaId) ? harita_.dosya(dosyaId) : std::nullopt;
        kayit.birimAdi = dosya ? dosya->birimAdi : QString();
        kayit.dosyaNo = dosya ? dosya->dosyaNo : QString();
    }

    // Held until the outcome is recorded, so an identical request cannot slip in between the
    // lookup and the sending.
    const KilitTutamaci sira = co_await sira_.al();
    const auto verilen = govde[u"oturum"].metinDegeri();
    const auto ilki = co_await iptalsiz(gunluk_.ilkiYaDaEkle(kayit, verilen));
    if (ilki) {
        const auto oturum = gunluk_.oturumu(ilki->kimlik);
        // The earlier result is the answer for the same request, for an entry without a known
        // log-in, and for a caller who named a log-in already.
        if (ilki->istek == kayit.istek || !oturum || verilen)
            co_return ilkininSonucu(*ilki);
        // Another case of this court and number, if that log-in still lasts: only then it leaves.
        govde.ayarla(u"oturum"_s, *oturum);
        // The first lookup found an entry and added none, so it is repeated with the log-in.
        if (const auto ayni = co_await iptalsiz(gunluk_.ilkiYaDaEkle(kayit, oturum)))
            co_return ilkininSonucu(*ayni);
    }
    YerelYanit yanit;
    GonderimHukmu hukum;
    std::exception_ptr hata;
    try {
        yanit = co_await uyap_.isle(islem, govde, baglam);
        hukum = GonderimHukmu::yanittan(yanit);
    } catch (const IptalEdildi&) {
        // Ends only what hasn't left; of the rest the outcome comes.
        hata = std::current_exception();
        hukum.sonuc = YazmaHukmu::gonderilmedi;
    } catch (const std::exception& h) {
        hata = std::current_exception();
        hukum = GonderimHukmu::hatadan(h);
    }
    const JSONDegeri cevap = yanit.govde.value_or(JSONDegeri());
    // Comes before every way out below and cannot be cancelled, so that the entry is settled even
    // when the call threw.
    co_await iptalsiz(
        gunluk_.guncelle(kayit.kimlik, hukum.sonuc, hukum.isEmriNo(), cevap[u"oturum"].metinDegeri()));
    // What the portal itself refuses may be the other case.
    if (ilki && metinYaDaBos(cevap[u"code"]) == "OTURUM_DEGISTI"_L1 && !cevap.uye(u"uyapHata"))
        co_return ilkininSonucu(*ilki);
    if (hata)
        std::rethrow_exception(hata);
    co_return yanit;
}

} // namespace kovenar::hizmet
