/*
 * Holds what is special about reaching a station through the server: the form of its address, the
 * refusals, the wait for a yes at the station, and the reading of what the server sends back. The
 * reading matters most, since it decides whether the caller is told that the call was not sent, or
 * that nobody knows.
 */
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarImza/HttpTasiyici.h"
#include "KovenarImza/Kanal/OrtakYanitlari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

namespace kovenar::imza {

QString OrtakBulutAdresi::adres(const QString& istasyonId)
{
    return onek + istasyonId;
}

bool OrtakBulutAdresi::bulutMu(const QString& adres)
{
    return kenarBosluksuz(adres).startsWith(onek, Qt::CaseInsensitive);
}

std::optional<QString> OrtakBulutAdresi::kimlikCikar(const QString& adres)
{
    static const QRegularExpression kural(u"\\A[A-Za-z0-9-]{8,64}\\z"_s);
    const QString metin = adres.trimmed();
    if (!bulutMu(metin))
        return std::nullopt;
    // The prefix is cut off by its length, so its case does not matter: " BULUT: abcd-1234 " gives
    // "abcd-1234". An identifier of seven characters gives nothing.
    const QString kimlik = kenarBosluksuz(QStringView(metin).sliced(onek.size())).toString();
    return kimlik.contains(kural) ? std::optional(kimlik) : std::nullopt;
}

namespace OrtakUzakKurallari {

KovenarHatasi uzakYetkiHatasi()
{
    return {u"ORTAK_UZAK_YETKI"_s,
            u"Bu e-imzayı bulut üzerinden kullanma yetkiniz yok. Kart sahibi avukattan \"Uzaktan\" yetkisi "
            u"isteyin."_s,
            403};
}

KovenarHatasi uzakPencereYok()
{
    return {u"ORTAK_UZAK_PENCERE_YOK"_s, OrtakImzaMetinleri::uzakPencereYok(), 403};
}

KovenarHatasi uzakRedHatasi()
{
    return {u"ORTAK_UZAK_RED"_s,
            u"İstasyonda uzaktan imza onaylanmadı (reddedildi ya da 60 sn içinde yanıt verilmedi); işlem "
            u"başlamadı."_s,
            403};
}

QString uzakImzaMetni(const QString& kullanici, const QString& is)
{
    return (kullanici.isEmpty() ? u"Bir kullanıcı"_s : kullanici) + u" uzaktan imza attı ("_s + is + u')';
}

Gorev<bool> onayIste(SaatPortu& saat, Gorev<bool> soru, std::chrono::milliseconds sure)
{
    // The question races the clock. Index 0 is the question, so a timeout counts as a no, just
    // like a refusal.
    const auto ilk = co_await ilkBiten(std::move(soru), saat.bekle(sure.count()));
    co_return ilk.index() == 0 && std::get<0>(ilk);
}

QByteArray bulutYanitiCoz(int durum, QByteArray govde)
{
    // The server's refusals are short; an envelope is not read here.
    const auto yanit = govde.size() <= 65'536 ? JSONDegeri::ayristir(govde) : std::nullopt;
    // An "ok" member marks the station's own answer, which goes back untouched even if it also
    // carries a code.
    const auto kod = yanit && !yanit->uye(u"ok")
                         ? ilkOkunan(*yanit, {u"kod", u"code"}, &JSONDegeri::metinDegeri)
                         : std::nullopt;
    if (!kod)
        return govde;
    // After a server error the station may already have the call, so this must not look like a
    // plain refusal. A station that is offline is the exception.
    if (durum >= 500 && *kod != "ORTAK_ISTASYON_CEVRIMDISI"_L1)
        throw HttpHatasi(HttpHatasi::Tur::yanitYok, *kod);
    // The message is our own text for the code if there is one, then the server's "hata", then a
    // fixed sentence.
    KovenarHatasi hata(*kod,
                       OrtakImzaMetinleri::bulutHataMetni(kod).value_or(
                           (*yanit)[u"hata"].metinDegeri().value_or(u"Kovenar sunucusu isteği iletmedi."_s)),
                       durum);
    // A refusal below 500 means that the call was not passed on. A 403 with {"kod":"X"} becomes ok
    // false, code "X" and gonderilmedi true, which permits another try.
    if (durum < 500)
        hata.ayrinti.insert(u"gonderilmedi"_s, u"true"_s);
    return JsonDeger(ortakHataUyeleri(hata)).veri();
}

} // namespace OrtakUzakKurallari

} // namespace kovenar::imza
