/*
 * Answers GET and POST under "/hesap/" for the single account it holds by reference, so changes to
 * the name, address or password show at once wherever that account is used. POST goes through
 * degistir, which passes the operations that need the password on to sifreyleDegistir. A change of
 * address takes two calls: the first stores it in bekleyenEposta_, the second confirms it with the
 * code.
 */
#include "Deneme/Sunucu/HesapAyarlariBolumu.h"

#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

} // namespace

HesapAyarlariBolumu::HesapAyarlariBolumu(DenemeHesabi& hesap)
    : hesap_(hesap)
{
    sosyal_ << Nesne{{u"saglayici"_s, u"google"_s}, {u"eposta"_s, hesap.eposta}, {u"gizliEposta"_s, false}};
}

std::optional<Cevap> HesapAyarlariBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    if (!istek.yol().startsWith(u"/hesap/"))
        return std::nullopt;
    // The path's leading slash makes field 0 empty, so "/hesap/sosyal/kaldir" gives
    // "sosyal/kaldir".
    const QString islem = istek.yol().section(u'/', 2);
    if (istek.yontem == u"POST")
        return degistir(islem, govde);
    if (islem == u"tercih")
        return Cevap{200, Nesne{{u"epostaBildirim"_s, epostaBildirim_}}};
    if (islem == u"sosyal")
        return Cevap{200, Nesne{{u"baglantilar"_s, sosyal_}}};
    return std::nullopt;
}

std::optional<Cevap> HesapAyarlariBolumu::degistir(const QString& islem, const JSONDegeri& govde)
{
    if (islem == u"guncelle") {
        hesap_.ad = metinYaDaBos(govde[u"ad"]);
    } else if (islem == u"tur") {
        hesap_.tur = metinYaDaBos(govde[u"hesapTuru"]);
    } else if (islem == u"tercih") {
        epostaBildirim_ = bayrak(govde[u"epostaBildirim"]);
    } else if (islem == u"sosyal/kaldir") {
        sosyal_.removeIf([&](const JSONDegeri& kayit) { return kayit[u"saglayici"] == govde[u"saglayici"]; });
    } else if (islem == u"eposta-degistir-dogrula") {
        // Without the test for a waiting address, the right code alone would overwrite the
        // account's e-mail with an empty one.
        if (bekleyenEposta_.isEmpty() || govde[u"kod"].metinDegeri() != DenemeSunucusu::kod)
            return ret(400, u"KOD_HATALI"_s, u"Kod yanlış."_s);
        // The exchange also clears the waiting address, so the same confirmation cannot succeed
        // twice.
        hesap_.eposta = std::exchange(bekleyenEposta_, {});
    } else if (islem == u"sifre-degistir" || islem == u"eposta-degistir" || islem == u"sil") {
        return sifreyleDegistir(islem, govde);
    } else if (islem != u"dogrulama-gonder" && islem != u"tum-oturumlari-kapat") {
        return std::nullopt;
    }
    return Cevap{};
}

Cevap HesapAyarlariBolumu::sifreyleDegistir(const QString& islem, const JSONDegeri& govde)
{
    const bool yeniSifre = islem == u"sifre-degistir";
    if (hesap_.sifre.isEmpty())
        return ret(409, u"SIFRE_YOK"_s, u"Hesabınızda şifre yok."_s);
    // A password change sends the current one as "eski"; the other two operations send it as
    // "sifre".
    if ((yeniSifre ? govde[u"eski"] : govde[u"sifre"]).metinDegeri() != hesap_.sifre)
        return ret(403, u"SIFRE_HATALI"_s, u"Şifre hatalı."_s);
    if (yeniSifre) {
        hesap_.sifre = metinYaDaBos(govde[u"yeni"]);
    } else if (islem == u"sil") {
        // Deletion only marks the account and signs it out; the object stays, as hesap_ still
        // refers to it.
        hesap_.silindi = true;
        hesap_.oturumAcik = false;
    } else {
        bekleyenEposta_ = metinYaDaBos(govde[u"yeniEposta"]);
    }
    return {};
}

} // namespace kovenar::deneme
