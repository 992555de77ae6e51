/*
 * Holds both roles of the shared signature, station and client, over one settings source that
 * decides which is active. A request first loads the settings if they are still missing, then
 * yonlendir picks the operation, and failures come back as answers. Sign-in and sign-out arrive as
 * separate events: a person's leaving closes the station and marks it, and the owner's return
 * opens a marked one again.
 */
#include "KovenarHizmetler/Ortak/OrtakImzaModulu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"
#include "KovenarHizmetler/Ortak/OrtakPencereHatasi.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

namespace kovenar::hizmet {

// Members are built in the order of the class: kaynak_ comes first because both roles refer to it,
// and the clock is read from istemci before istemci is moved away.
OrtakImzaModulu::OrtakImzaModulu(std::shared_ptr<imza::OrtakAyarDeposu> depo,
                                 OrtakIstasyonIslemleri::Ortam istasyon, OrtakIstemciIslemleri::Ortam istemci)
    : kaynak_(std::move(depo))
    , uyapSirasi_(istemci.saat)
    , istemci_(kaynak_, std::move(istemci))
    , istasyon_(kaynak_, std::move(istasyon))
{}

void OrtakImzaModulu::baslat()
{
    // With the settings at hand only the station is missing; otherwise ayarlarGeldiyse tries to
    // load them and starts the station itself.
    if (kaynak_.yuklendi())
        istasyon_.baslat();
    else
        ayarlarGeldiyse();
}

// They stay out of reach while the keyring is locked.
void OrtakImzaModulu::ayarlarGeldiyse()
{
    // This method is called from several places, before each routed request among them, so the
    // start-up steps below run only when the source reports true.
    if (!kaynak_.gerekirseYukle())
        return;
    istemci_.ayardanYukle();
    istasyon_.baslat();
    sahibiyseKaydiYenile();
    sahibiyseAc();
}

Gorev<void> OrtakImzaModulu::durdur()
{
    istasyon_.durdur();
    co_await istemci_.pencereleriKapat();
}

void OrtakImzaModulu::hesapDegisti(const std::optional<QString>& kullaniciId)
{
    // The new id is stored before the calls below, which compare the station's owner with it. If
    // ayarlarGeldiyse has already opened the station, the last call finds the mode changed and
    // returns.
    if (std::exchange(kullanici_, kullaniciId) == kullaniciId)
        return;
    sahibiyseKaydiYenile();
    ayarlarGeldiyse();
    sahibiyseAc();
}

void OrtakImzaModulu::kisiAyrildi()
{
    ayarlarGeldiyse();
    istemci_.kisiAyrildi();
    // Rights are bound to the owner's account: they must not pass to the card of whoever comes next.
    try {
        if (!istasyonMu())
            return;
        // The mark is set as part of closing because sahibiyseAc opens only a station that bears
        // it; one without it stays closed at the next sign-in.
        kaynak_.degistir([](imza::OrtakAyar& ayar) { ayar.istasyon->sahibiniBekler = true; });
        istasyon_.kapat(false);
    } catch (const KovenarHatasi& hata) {
        qWarning("The station is closed, but that could not be saved: %s", hata.what());
    }
}

Sahip OrtakImzaModulu::istasyonSahibi() const
{
    const auto ayar = kaynak_.ayar();
    return ayar.istasyonMu() ? ayar.istasyon->kartTc : std::nullopt;
}

// Who signed with whose card is for the card's owner to read.
Gorev<JSONDegeri> OrtakImzaModulu::kayitlar(std::optional<qint64> adet)
{
    const auto istasyon = kaynak_.ayar().istasyon;
    // While the station is open, its records are read without an owner test. Once it is closed,
    // only the owner's account gets them; others get an empty list with "ok", not an error.
    if (!istasyonMu() && (!istasyon || istasyon->sahipId != kullanici_))
        co_return JSONDegeri::Nesne{{u"ok"_s, true}, {u"kayitlar"_s, JSONDegeri::Dizi()}};
    co_return co_await istasyon_.istasyon().kayitlariOku(adet);
}

void OrtakImzaModulu::sahibiyseKaydiYenile()
{
    // kullanici_ is tested on its own, so there is no match while nobody is signed in.
    if (const auto istasyon = kaynak_.ayar().istasyon;
        istasyon && kullanici_ && istasyon->sahipId == kullanici_)
        istasyon_.bulutKaydiniYenile();
}

void OrtakImzaModulu::sahibiyseAc()
{
    const imza::OrtakAyar ayar = kaynak_.ayar();
    // All four must hold: the mode is off, a station is stored, it waits for its owner, and that
    // owner is signed in. For another account the mark stays, and the owner can still open it
    // later.
    if (ayar.mod != imza::OrtakMod::kapali || !ayar.istasyon || ayar.istasyon->sahibiniBekler != true ||
        !kullanici_ || ayar.istasyon->sahipId != kullanici_)
        return;
    // The mode must change before the two calls at the end: baslat sets the sleep block from it,
    // and bulutKaydiniYenile does nothing while the station counts as closed.
    kaynak_.degistir([](imza::OrtakAyar& a) {
        a.mod = imza::OrtakMod::istasyon;
        a.istasyon->sahibiniBekler.reset();
    });
    kaynak_.arkaPlandaKaydet();
    istasyon_.baslat();
    istasyon_.bulutKaydiniYenile();
}

JSONDegeri OrtakImzaModulu::durum()
{
    if (istasyonMu())
        return istasyon_.durum();
    JSONDegeri durum = kaynak_.durum();
    if (istemciMi())
        durum.ayarla(u"istemci"_s, istemci_.durum());
    return durum;
}

Gorev<YerelYanit> OrtakImzaModulu::calistir(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    // Only the browser identity may use these routes. A call relayed for a client is refused here
    // as well as in OrtakIcCagri, so it cannot change this computer's role.
    if (baglam.kimlik != KimlikTuru::tarayici || baglam.ortakIc)
        co_return OrtakIcCagri::yasak();
    ayarlarGeldiyse();
    try {
        co_return co_await kapsam_.yurut(yonlendir(islem, std::move(govde), std::move(baglam)));
    } catch (const IptalEdildi&) {
        // Cancellation leaves as an exception. It is caught first so that no broader handler below
        // turns it into an answer.
        throw;
    } catch (const OrtakPencereHatasi& hata) {
        co_return hata.yanit();
    } catch (const KovenarHatasi& hata) {
        co_return YerelYanit::hata(hata.httpDurum, hata.kod, hata.ileti);
    } catch (const std::exception&) {
        co_return YerelYanit::hata(500, u"ORTAK_HATA"_s, u"İşlem yapılamadı. Tekrar deneyin."_s);
    }
}

Gorev<YerelYanit> OrtakImzaModulu::yonlendir(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    const auto tamam = YerelYanit::tamam;
    const QString id = govde[u"id"].esnekMetin().value_or(QString());
    switch (islem) {
    case ImzaIslemi::ortakDurum:
        // The result is not used; the wait puts the status after the station's latest reply.
        co_await istemci_.uzakDurum();
        co_return tamam(durum());
    case ImzaIslemi::ortakIstasyonAc:
        co_return tamam(co_await istasyon_.ac(govde));
    case ImzaIslemi::ortakIstasyonKapat:
        co_return tamam(istasyon_.kapat(bayrak(govde[u"cihazlariSil"])));
    case ImzaIslemi::ortakIstasyonEslesmeKodu:
        co_return tamam(istasyon_.istasyon().eslesmeKoduUret());
    case ImzaIslemi::ortakIstasyonCihazKaldir:
        co_return tamam(istasyon_.istasyon().cihazKaldir(id));
    case ImzaIslemi::ortakIstasyonKayit:
        co_return tamam(co_await kayitlar(katiTamsayi(baglam.sorgu.value(u"adet"_s))));
    case ImzaIslemi::ortakIstasyonBulut:
        co_return tamam(co_await istasyon_.bulutAyarla(govde[u"acik"].mantiksalDegeri(),
                                                       govde[u"uzakOnay"].mantiksalDegeri()));
    case ImzaIslemi::ortakIstemciEslestir: {
        const QString dogrulama = co_await istemci_.istasyonaBaglan(govde);
        // Or the new card would begin with "cannot be reached".
        co_await istemci_.uzakDurum();
        co_return tamam(durum().birlestir({{u"dogrulama"_s, dogrulama}}));
    }
    case ImzaIslemi::ortakIstemciAyril:
        co_await istemci_.istasyondanAyril();
        co_return tamam(durum());
    case ImzaIslemi::ortakSira:
        co_return co_await sira();
    case ImzaIslemi::ortakSiraIptal:
        co_return co_await siradanCikar(id);
    case ImzaIslemi::ortakUyapAc:
    case ImzaIslemi::ortakUyapOturumlar:
    case ImzaIslemi::ortakUyapKapat:
        co_return co_await istemci_.uyapPenceresi(islem, govde, baglam);
    // Named only to answer 403; without this case the default would give a 404.
    case ImzaIslemi::ortakIcUyapGirisImza:
        co_return OrtakIcCagri::yasak();
    default:
        co_return YerelYanit{404, JSONDegeri::Nesne{{u"error"_s, u"Bilinmeyen uç."_s}}};
    }
}

// A closed station's queue is empty.
Gorev<YerelYanit> OrtakImzaModulu::sira()
{
    // A client shows the station's queue, not its own, so the question is sent there under the
    // same route.
    if (istemciMi())
        co_return co_await istemci_.istasyonaSor(hamDeger(ImzaIslemi::ortakSira), u"GET"_s);
    co_return YerelYanit::tamam(istasyon_.istasyon().siraDurumu());
}

Gorev<YerelYanit> OrtakImzaModulu::siradanCikar(QString id)
{
    if (istemciMi())
        co_return co_await istemci_.istasyonaSor(hamDeger(ImzaIslemi::ortakSiraIptal), u"POST"_s,
                                                 JSONDegeri::Nesne{{u"id"_s, id}});
    co_return YerelYanit::tamam(istasyon_.istasyon().siradanCikar(id));
}

} // namespace kovenar::hizmet
