/*
 * Fetches the signed description of an update, then the archive that it names. SurumAkisi::oku
 * checks the signature before it reads any field, and indir holds the archive to the size and
 * SHA-256 given there, so the one signature vouches for both. Each download goes through getir,
 * which limits its size.
 */
#include "KovenarHizmetler/Guncelleme/SurumAkisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Kripto/Egri25519.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::hizmet {

namespace {

using Sayac = std::shared_ptr<std::atomic<qint64>>;

constexpr qint64 enBuyukAkis = 16 * 1024;
constexpr qint64 enBuyukArsiv = 512 * 1024 * 1024;

Gorev<QByteArray> getir(HTTPIstemcisi& http, QString adres, qint64 sinir,
                        Sayac inen = std::make_shared<std::atomic<qint64>>())
{
    GidenIstek istek{.adres = adres, .toplamSinir = std::chrono::hours(2)};
    // The count is stored before it is compared, so the handler below can tell a download that
    // passed the limit from one that failed. A caller's own counter shows the progress.
    const auto sigiyor = [inen, sinir](qint64 bayt) { return (*inen = bayt) <= sinir; };
    try {
        GelenYanit yanit = co_await http.indir(std::move(istek), sigiyor);
        if (yanit.durum != 200)
            throw guncellemeHatasi(u"Güncelleme sunucusu isteği karşılamadı (HTTP %1)."_s.arg(yanit.durum));
        co_return std::move(yanit.govde);
    } catch (const TasimaHatasi& hata) {
        throw guncellemeHatasi(*inen > sinir ? u"Güncelleme sunucusu beklenenden büyük bir dosya gönderdi."_s
                                             : u"Güncelleme indirilemedi: "_s + hata.aciklama());
    }
}

} // namespace

KovenarHatasi guncellemeHatasi(QString ileti)
{
    return {u"GUNCELLEME"_s, std::move(ileti), 500};
}

QVersionNumber surumOku(const QString& metin)
{
    const auto surum = QVersionNumber::fromString(metin);
    // "1.2.0-beta" parses as 1.2.0 and "1.02" as 1.2; neither prints back the same, so both give a
    // null version. Folder names rely on this exact form.
    return surum.toString() == metin ? surum : QVersionNumber();
}

Gorev<SurumAkisi> SurumAkisi::oku(HTTPIstemcisi& http, QString akisAdresi, QByteArray anahtar)
{
    const QByteArray metin = co_await getir(http, akisAdresi, enBuyukAkis);
    const QByteArray imzaMetni = co_await getir(http, akisAdresi + u".imza"_s, enBuyukAkis);
    const auto imza = base64Coz(QString::fromLatin1(imzaMetni.trimmed()));
    // The signature covers the bytes as received, so they are checked before parsing.
    if (!imza || !ed25519Dogrula(anahtar, metin, *imza))
        throw guncellemeHatasi(u"Güncelleme bilgisinin imzası doğrulanamadı; hiçbir şey indirilmedi."_s);
    const JSONDegeri json = JSONDegeri::ayristir(metin).value_or(JSONDegeri());
    SurumAkisi akis{surumOku(metinYaDaBos(json[u"surum"])), metinYaDaBos(json[u"adres"]),
                    json[u"boyut"].tamsayiDegeri().value_or(0), metinYaDaBos(json[u"sha256"])};
    // A missing size was read as 0 and is refused here.
    if (akis.surum.isNull() || akis.boyut <= 0 || akis.boyut > enBuyukArsiv)
        throw guncellemeHatasi(u"Güncelleme bilgisi okunamadı."_s);
    co_return akis;
}

Gorev<QByteArray> SurumAkisi::indir(HTTPIstemcisi& http, Sayac inen) const
{
    const QByteArray arsiv = co_await getir(http, adres, boyut, inen);
    // getir has already stopped anything larger, so this catches an archive that is too short.
    if (arsiv.size() != boyut)
        throw guncellemeHatasi(u"Güncelleme eksik indi."_s);
    const QByteArray ozet = co_await arkaPlanda([arsiv] { return kovenar::sha256(arsiv); });
    // toHex writes small letters, so the published digest must use them too.
    if (QLatin1StringView(ozet.toHex()) != sha256)
        throw guncellemeHatasi(u"İnen güncelleme yayımlanan dosyayla aynı değil; kurulmadı."_s);
    co_return arsiv;
}

} // namespace kovenar::hizmet
