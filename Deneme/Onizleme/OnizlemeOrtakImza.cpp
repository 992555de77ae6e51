/*
 * Imitates a shared signature station and its clients with plain values. A change first passes
 * through iste, which notes it and may throw a planned failure, and only then touches ortakDurum
 * or oturumlar, so a failed request leaves both as they were. istasyonYap and istemciYap set up
 * the two modes, and denetle derives the readiness from the current one. Calls that edit the
 * station need ortakDurum.istasyon to be filled, as istasyonYap does.
 */
#include "Deneme/Onizleme/OnizlemeOrtakImza.h"

#include <QDateTime>

namespace kovenar::ornekler {

namespace {

using Mod = OrtakDurum::Mod;

const QString sahipAd = u"Av. Elif Şahinoğlu"_s;
const QString meslektas = u"Av. Mert Karayel"_s;
const QString sekreter = u"Derya Aksoylu"_s;
const QString yanOda = u"Yan oda"_s;
const QString dizustu = u"Mert'in dizüstü"_s;

JSONDegeri dakikaOnce(int dakika)
{
    // Counts back from a fixed moment and not from the clock, so the sample times are the same on
    // every run: dakikaOnce(95) is 1'780'000'000'000 - 5'700'000 = 1'779'994'300'000.
    return 1'780'000'000'000 - dakika * 60'000;
}

} // namespace

void OnizlemeOrtakImza::istasyonYap()
{
    // Replaces the whole state, so nothing of an earlier client mode remains.
    ortakDurum = {.mod = Mod::istasyon};
    // The queue's length of 2 counts the job in hand, i1, and the one waiting, i2.
    ortakDurum.istasyon = OrtakIstasyonBilgisi{
        .id = u"ist-ornek"_s,
        .ad = u"Büro istasyonu"_s,
        .sahipId = u"ornek"_s,
        .sahipAd = sahipAd,
        .dinliyor = true,
        .adresler = {u"192.168.1.20:7711"_s},
        .cihazlar = {{u"c1"_s, yanOda, {}, dakikaOnce(1), u"lan"_s, u"482913"_s},
                     {u"c2"_s, dizustu, {}, dakikaOnce(95), u"bulut"_s, u"107356"_s}},
        .pinVar = true,
        .sira = OrtakSira{OrtakSiraIsi{u"i1"_s, meslektas, dizustu, u"Evrak gönderimi"_s, {}, 0, 4'000},
                          {{u"i2"_s, sekreter, yanOda, u"Evrak imzası"_s, {}, 1, 3'000}},
                          2},
        .bulutAdres = u"bulut:6f1c2a9e-4b7d-4c11-9a52-0d3e8b7f5a64"_s};
}

void OnizlemeOrtakImza::istemciYap()
{
    ortakDurum = {.mod = Mod::istemci};
    ortakDurum.istemci = OrtakIstemciBilgisi{.istasyonAd = u"Büro istasyonu"_s,
                                             .adres = u"192.168.1.20:7711"_s,
                                             .sahipId = u"ornek"_s,
                                             .sahipAd = sahipAd,
                                             .dogrulama = u"482913"_s,
                                             .bagli = true,
                                             .uzak = OrtakUzakDurum{true, true, true, {}, sahipAd}};
    // A window of its own, opened 42 minutes before the fixed moment. The counts are derived from
    // this list, so oturumlariSay has to follow each change to it.
    oturumlar.pencereler = {{u"p1"_s, dakikaOnce(42)}};
    oturumlariSay();
}

void OnizlemeOrtakImza::iste(const QStringList& sozler)
{
    istekler << sozler.join(u' ');
    // The exchange clears the flag, so just one request is cut short. This is tested before hata,
    // which then stays in place for the next request.
    if (std::exchange(yarimKalir, false))
        throw IptalEdildi();
    if (auto sirada = std::exchange(hata, std::nullopt))
        throw KovenarHatasi(*sirada);
}

// The station has one session of its own.
void OnizlemeOrtakImza::oturumlariSay()
{
    oturumlar.yerel = oturumlar.pencereler.size();
    // With one window open, yerel is 1 and the total is 2, because of the station's own session.
    oturumlar.oturum = UyapOturumSayimi{5, oturumlar.yerel + 1, oturumlar.yerel};
}

Gorev<OrtakDurum> OnizlemeOrtakImza::durum()
{
    // Copied before the wait, so changes made while the answer is held do not show in it.
    const OrtakDurum yanit = ortakDurum;
    // Taking the wait out of the member means that a second call made meanwhile is answered
    // without it.
    if (const auto gecikme = std::exchange(durumGelince, std::nullopt))
        co_await *gecikme;
    co_return yanit;
}

Gorev<OrtakDurum> OnizlemeOrtakImza::istasyonAc(QString belirtec, QString api, std::optional<QString>)
{
    iste({u"aç"_s, belirtec, api});
    istasyonYap();
    co_return ortakDurum;
}

Gorev<OrtakDurum> OnizlemeOrtakImza::istasyonKapat(bool cihazlariSil)
{
    iste({cihazlariSil ? u"kapat ve sil"_s : u"kapat"_s});
    // The flag alters only the noted words; the state is emptied either way.
    co_return ortakDurum = {};
}

Gorev<OrtakEslesmeKodu> OnizlemeOrtakImza::eslesmeKoduUret()
{
    iste({u"kod"_s});
    // A kodBitisi other than 0 wins. Otherwise the end is 599 seconds after the real clock, not
    // after the fixed moment of dakikaOnce.
    const double bitis = kodBitisi ? kodBitisi : QDateTime::currentMSecsSinceEpoch() + 599'000;
    // Kept in the state too, so that a later durum reports the same end as the returned code.
    ortakDurum.istasyon->kodBitisi = bitis;
    co_return OrtakEslesmeKodu{u"K7MD-42XR"_s, bitis, ortakDurum.istasyon->adresler};
}

Gorev<void> OnizlemeOrtakImza::cihazKaldir(QString id)
{
    iste({u"kaldır"_s, id});
    // An unknown id removes nothing and is no error.
    ortakDurum.istasyon->cihazlar.removeIf([&](const OrtakCihaz& cihaz) { return cihaz.id == id; });
    co_return;
}

Gorev<QList<OrtakKayit>> OnizlemeOrtakImza::kayitlar(int adet)
{
    // The number asked for is noted but does not limit the answer, which is the same six records,
    // newest first.
    iste({u"kayıtlar"_s, QString::number(adet)});
    const QString gonderim = u"/uyap/evrak/gonder"_s;
    co_return QList<OrtakKayit>{
        {dakikaOnce(3), u"bitti"_s, meslektas, dizustu, gonderim, u"tamam"_s,
         u"2026/418 Ankara 3. Asliye Hukuk Mahkemesi"_s, u"4815162342"_s},
        {dakikaOnce(18), u"bitti"_s, sekreter, yanOda, u"/ortak/uyap-ac"_s, u"tamam"_s},
        {dakikaOnce(64), u"yetkisiz"_s, sekreter, yanOda, u"/uyap/evrak/imzala"_s, {}},
        {dakikaOnce(1'300), u"belirsiz"_s, meslektas, dizustu, gonderim, {}},
        {dakikaOnce(2'900), u"eslesti"_s, {}, yanOda, {}, {}},
        {dakikaOnce(2'910), u"istasyon-acildi"_s, sahipAd, {}, {}, {}}};
}

Gorev<OrtakSira> OnizlemeOrtakImza::sira()
{
    // Without a station or a queue the answer is an empty queue. This read skips iste, so it is
    // neither noted nor made to fail.
    co_return ortakDurum.istasyon.value_or(OrtakIstasyonBilgisi()).sira.value_or(OrtakSira());
}

Gorev<void> OnizlemeOrtakImza::siradanCikar(QString id)
{
    iste({u"çıkar"_s, id});
    auto& sira = *ortakDurum.istasyon->sira;
    // removeIf returns how many jobs it removed: taking out i2 lowers the length from 2 to 1. The
    // job in hand is not in bekleyen, so its id changes nothing.
    sira.uzunluk -= sira.bekleyen.removeIf([&](const OrtakSiraIsi& is) { return is.id == id; });
    co_return;
}

Gorev<OrtakDurum> OnizlemeOrtakImza::istasyonaBaglan(QString adres, QString kod, QString cihazAd)
{
    iste({u"bağlan"_s, adres, kod, cihazAd});
    istemciYap();
    co_return ortakDurum;
}

Gorev<OrtakDurum> OnizlemeOrtakImza::istasyondanAyril()
{
    iste({u"ayrıl"_s});
    co_return ortakDurum = {};
}

Gorev<OrtakUyapAcYaniti> OnizlemeOrtakImza::uyapAc(std::optional<QString> belirtec)
{
    iste({u"pencere"_s, belirtec.value_or(QString())});
    // iste has already added this request, so a first request gives "p2", which does not clash
    // with the "p1" of istemciYap.
    oturumlar.pencereler.append({u"p%1"_s.arg(istekler.size() + 1), dakikaOnce(0)});
    oturumlariSay();
    co_return OrtakUyapAcYaniti{oturumlar.yerel, oturumlar.sinir, oturumlar.oturum};
}

Gorev<OrtakUyapOturumlari> OnizlemeOrtakImza::uyapKapat(QString pencereId)
{
    iste({u"pencereyi kapat"_s, pencereId});
    oturumlar.pencereler.removeIf([&](const auto& pencere) { return pencere.id == pencereId; });
    oturumlariSay();
    co_return oturumlar;
}

Gorev<OrtakDurum> OnizlemeOrtakImza::bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay)
{
    // If acik is given, only it is noted, even when uzakOnay is given too. With neither, the note
    // is "onay 0".
    iste({acik ? u"bulut"_s : u"onay"_s, QString::number(acik ? *acik : uzakOnay == true)});
    auto& istasyon = *ortakDurum.istasyon;
    // A value that is not given keeps its present setting.
    istasyon.bulut = acik.value_or(istasyon.bulut);
    istasyon.uzakOnay = uzakOnay.value_or(istasyon.uzakOnay);
    co_return ortakDurum;
}

Gorev<IstasyonHazirlikDurumu> OnizlemeOrtakImza::denetle()
{
    hazirlik.istasyonAcik = hazirlik.dinliyor = ortakDurum.mod == Mod::istasyon;
    // Sleep is held off only while the station is open and uyanikTutAyarla has asked for it.
    hazirlik.uykuTutuluyor = hazirlik.istasyonAcik && hazirlik.uykuEngeli;
    co_return hazirlik;
}

} // namespace kovenar::ornekler
