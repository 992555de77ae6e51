/*
 * Logs in to the UETS portal, by a window or by a signature card, and turns portal answers into
 * the JSON that local requests get. yanitla() runs an operation through calistir() and makes an
 * answer of whatever it throws. Both kinds of log-in run as tasks inside oturum_, end in
 * girildi(), which records the holder, and are awaited by their callers. The card's way passes the
 * PIN guard twice, before the log-in task starts and inside it. Since state can change at each
 * co_await, it is read again afterwards; kesmeNo_ betrays a disconnect that happened meanwhile.
 */
#include "KovenarUyap/Uets/UetsIstemcisi.h"

#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarUyap/GovdedenPin.h"
#include "KovenarUyap/HataYaniti.h"
#include "KovenarUyap/TcKimlikNo.h"
#include "KovenarUyap/Uets/UetsUclari.h"
#include "KovenarUyap/WebOturumu/YerlesimAdi.h"

namespace kovenar::uyap {

namespace {

namespace Uye = UetsUclari::Uye;
using Nesne = UyapJSON::Nesne;

const QString okunamadi = u"UETS'in yanıtı okunamadı."_s;

PortalTanimi uetsTanimi(const QString& kok)
{
    const QString oturumYok = u"UETS_OTURUM_YOK"_s;
    // Both session errors carry the same code, so only their texts tell a session that never was
    // from one that has ended.
    return {WebOturumuTuru::uets,
            kok,
            UetsUclari::ben,
            UetsUclari::cikis,
            UetsUclari::belirtecCerezi,
            UyapHatasi(oturumYok, u"UETS oturumu yok. Önce UETS'e bağlanın."_s),
            UyapHatasi(oturumYok, u"UETS oturumu sona ermiş. Yeniden bağlanın."_s),
            u"UETS'e ulaşılamadı."_s,
            u"UETS isteği tamamlanamadı."_s,
            okunamadi};
}

// What is new there starts a time limit, so it isn't left alone for as long as UYAP: neither after failures
// nor after a day's ten log-ins.
constexpr qint64 enUzunBeklemeMs = 3'600'000;

// yanitla() recognises this error by its code and answers it with status 200, so the code must
// stay different from those of real failures.
UyapHatasi mesgul()
{
    return UyapHatasi(u"UETS_MESGUL"_s, u"UETS'e zaten bağlanılıyor; lütfen bekleyin."_s);
}

Gorev<void> pinGerekli(KartPini)
{
    throw KovenarHatasi(u"NO_PIN"_s, u"PIN gerekli."_s, 500);
    // Never reached, but it makes the function a coroutine: the error travels in the returned task
    // instead of leaving the call itself.
    co_return;
}

// The card's part of a log-in. The PIN guard may run it on after the client has gone.
struct KartlaGiris
{
    PortalKanali kanal;
    std::shared_ptr<UetsImzaPortu> imza;
    // Whose log-in it goes on with; nobody's for one that was asked for.
    Sahip onceki;
    QString kartTc;

    Gorev<void> sinamayiImzala(UetsKartOturumu& kart)
    {
        kartTc = kart.tcKimlikNo();
        // Checked before the first request, so another person's card neither reaches the portal
        // nor signs anything.
        if (baskasiMi(onceki, kartTc))
            throw kanal.portalHatasi(u"Takılı kart, önceki UETS oturumunun sahibine ait değil."_s);
        // Sent twice: first with the number alone to get the challenge, then with the signature
        // added.
        Nesne govde{{Uye::tcKimlikNo, kartTc}};
        const UyapJSON yanit =
            kanal.jsonOku(co_await kanal.giristeGonder({UetsUclari::sinama, u"POST"_s, govde}));
        const auto sinama = base64Coz(uyeMetni(yanit[Uye::sinama]).value_or(QString()));
        // A missing challenge is read as empty text, so missing, undecodable and empty ones all
        // stop here, before the card is asked to sign.
        if (!sinama || sinama->isEmpty())
            throw kanal.portalHatasi(okunamadi);
        co_await iptalNoktasi();
        govde.ayarla(Uye::imza, base64Yaz(co_await iptalsiz(kart.cadesImzala(*sinama))));
        kanal.basariliOlmali(co_await kanal.giristeGonder({UetsUclari::imzaliGiris, u"POST"_s, govde}));
    }

    // The card's errors leave as they came: the guard knows a refused PIN only so.
    static Gorev<void> yap(std::shared_ptr<KartlaGiris> giris, KartPini pin)
    {
        co_await iptalNoktasi();
        const auto kart = co_await iptalsiz(giris->imza->kartOturumuAc(std::move(pin)));
        // co_await is not allowed inside a catch block. The error is therefore kept until the card
        // session is closed and thrown on unchanged after that.
        std::exception_ptr hata;
        try {
            co_await giris->sinamayiImzala(*kart);
        } catch (...) {
            hata = std::current_exception();
        }
        co_await iptalsiz(kart->kapat());
        if (hata)
            std::rethrow_exception(hata);
    }
};

} // namespace

// oturum_ is built from members of ortam_, so ortam_ must stay declared before it.
UetsIstemcisi::UetsIstemcisi(UetsOrtami ortam)
    : ortam_(std::move(ortam))
    , oturum_(ortam_.saat, ortam_.web, uetsTanimi(ortam_.kok))
{}

Nesne UetsIstemcisi::oturumNesnesi() const
{
    Nesne nesne{{u"status"_s, hamDeger(durum())}};
    if (const auto& hata = oturum_.sonHata())
        nesne.ayarla(u"lastError"_s, hata->ileti);
    return nesne;
}

void UetsIstemcisi::pencereGirisiniBaslat()
{
    // Joining comes before the busy check, so that a second call can share a window that is
    // already open; only a log-in of another kind is answered as busy.
    if (oturum_.bagli() || oturum_.pencereyeKatil())
        return;
    if (durum() == UyapOturumDurumu::baglaniyor)
        throw mesgul();
    oturum_.girisBaslat(pencereGirisi(), true);
}

Gorev<void> UetsIstemcisi::pencereGirisi()
{
    girildi(tcKimlikNo((co_await oturum_.penceredeGir())[Uye::tcKimlikNo]));
}

Gorev<UyapJSON> UetsIstemcisi::girisPenceresiAc()
{
    pencereGirisiniBaslat();
    co_await oturum_.pencereyiBekle();
    co_return oturumNesnesi();
}

Gorev<UyapJSON> UetsIstemcisi::baglan()
{
    pencereGirisiniBaslat();
    co_await oturum_.girisiBekle();
    co_return oturumNesnesi();
}

Gorev<UyapJSON> UetsIstemcisi::eimzaIleGiris(std::optional<KartPini> pin, Sahip onceki)
{
    // Fewer than four characters count as no PIN: "12" leads to the remembered one, just as if
    // nothing had been given.
    if (pin && pin->metin().size() < 4)
        pin.reset();
    // A function and not a value, because the waits below can change the answer.
    const auto bosta = [this] { return !oturum_.bagli() && durum() != UyapOturumDurumu::baglaniyor; };
    // Taken before the first wait. If it is 0 here and kes() makes it 1 while the guard is being
    // awaited, the comparison below ends the attempt before a log-in starts.
    const qint64 kesmeNo = kesmeNo_;
    try {
        if (!ortam_.imza)
            throw hazirDegil();
        // The guard knows why no PIN is remembered.
        if (bosta() && !pin && !co_await ortam_.pinKoruma->sakliPinVar())
            co_await ortam_.pinKoruma->korumaliCalistir(std::nullopt, pinGerekli, {});
        // The page takes its time before the card is asked.
        if (pin)
            pin = co_await ortam_.pinKoruma->kartaBagla(*pin, {});
    } catch (const KovenarHatasi&) {
        throw UyapHatasi::hatadan(std::current_exception());
    }
    if (kesmeNo != kesmeNo_)
        throw UyapHatasi(u"GIRIS_IPTAL"_s, u"Giriş iptal edildi."_s);
    // Another caller may have begun a log-in during the waits above. Past this check, not being
    // idle can only mean connected, and then no new log-in is started.
    if (durum() == UyapOturumDurumu::baglaniyor)
        throw mesgul();
    if (bosta())
        oturum_.girisBaslat(sureliKartGirisi(std::move(pin), onceki), false);
    co_await oturum_.girisiBekle();
    co_return oturumNesnesi();
}

Gorev<void> UetsIstemcisi::sureliKartGirisi(std::optional<KartPini> pin, Sahip onceki)
{
    // The alternative's index tells who won: 0 is the log-in with its holder, 1 the clock. The
    // default limit of 240,000 ms is four minutes.
    const auto sonuc =
        co_await ilkBiten(kartGirisi(std::move(pin), onceki), ortam_.saat.bekle(ortam_.girisSinirMs));
    // Stands before the result is judged, so that a cancelled log-in is neither reported as timed
    // out nor recorded by girildi().
    co_await iptalNoktasi();
    if (sonuc.index() == 1)
        throw UyapHatasi(u"ZAMAN_ASIMI"_s, u"UETS girişi zamanında tamamlanamadı; lütfen yeniden deneyin."_s);
    girildi(std::get<0>(sonuc));
}

// Runs inside the log-in task, so holder and number are set before that task ends. A success also
// lifts the mark of a disconnect by the user.
void UetsIstemcisi::girildi(Sahip tc)
{
    girisTc_ = std::move(tc);
    ++girisNo_;
    otoBaglan_.d.elleKesildi = false;
    otoBaglan_.basarili(ortam_.saat.simdiMs());
}

Gorev<void> UetsIstemcisi::yenidenBaglan(Gorev<bool> pinOlur)
{
    const auto kopuk = [this] { return durum() == UyapOturumDurumu::suresiDoldu; };
    const qint64 simdi = ortam_.saat.simdiMs();
    otoBaglan_.saateUy(simdi);
    // A wait counts only while the last try is less than an hour away: at 3,599,999 ms it still
    // holds, at 3,600,000 it doesn't. The absolute value keeps a clock that was set back by hours
    // from prolonging it.
    const bool bekler =
        otoBaglan_.bekliyor(simdi) && std::abs(simdi - otoBaglan_.d.sonDeneme) < enUzunBeklemeMs;
    // pinOlur is awaited only when a try is otherwise due. The state is asked again afterwards, as
    // someone may have logged in meanwhile.
    if (!kopuk() || bekler || !co_await std::move(pinOlur) || !kopuk())
        co_return;
    otoBaglan_.denemeBasladi(simdi);
    try {
        co_await eimzaIleGiris({}, girisTc_);
    } catch (const UyapHatasi& hata) {
        otoBaglan_.basarisiz(hata, ortam_.saat.simdiMs());
    }
}

// The page comes first, so that a slow one does not hold the card.
Gorev<std::optional<QString>> UetsIstemcisi::kartGirisi(std::optional<KartPini> pin, Sahip onceki)
{
    const PortalKanali kanal = co_await oturum_.gizliSayfaAc();
    if (!kanal.portalda())
        throw kanal.portalHatasi();
    const auto giris = std::make_shared<KartlaGiris>(kanal, ortam_.imza, onceki, QString());
    co_await ortam_.pinKoruma->korumaliCalistir(
        std::move(pin), [giris](KartPini secilen) { return KartlaGiris::yap(giris, std::move(secilen)); },
        {});
    const auto kisi = co_await kanal.benKimim();
    if (!kisi)
        throw kanal.portalHatasi();
    // The portal's word on who is logged in comes first; the card's number fills in when the
    // answer has no usable one.
    co_return tcKimlikNo((*kisi)[Uye::tcKimlikNo]).value_or(giris->kartTc);
}

// Not a coroutine: the count and the holder change at the call itself, even before the returned
// task is awaited. It leaves elleKesildi alone, because durdur() comes through here too.
Gorev<void> UetsIstemcisi::kes()
{
    ++kesmeNo_;
    girisTc_.reset();
    return oturum_.kapat(true);
}

Gorev<UyapJSON> UetsIstemcisi::mesajlar(UyapJSON suzgec, PortalOturumu::Ayrildi ayrildi)
{
    // Members that are null are left out: folderId 1 with a null count gives "folderId=1".
    QStringList sorgu;
    for (const auto& [ad, deger] : suzgec.nesne()) {
        if (!deger.nullMu())
            sorgu << sorguDegeriKodla(ad) + u'=' + sorguDegeriKodla(deger.metinHali());
    }
    const UyapJSON liste = co_await oturum_.json(
        {.yol = UetsUclari::mesajlar + u'?' + sorgu.join(u'&'), .liste = UetsUclari::listeAdlari}, ayrildi);
    co_return Nesne{
        {u"liste"_s, liste}, {u"toplam"_s, liste[Uye::toplam]}, {u"okunmamis"_s, liste[Uye::okunmamis]}};
}

Gorev<UyapJSON> UetsIstemcisi::tebligatAc(QString id, bool onay)
{
    namespace Parca = UetsUclari::Parca;
    if (!onay)
        throw UyapHatasi(u"ONAY_GEREKLI"_s, u"Tebligatı açmak tebellüğ sayılır; önce onay verilmeli."_s);
    const UyapHatasi belirsiz(u"BELIRSIZ"_s,
                              u"Tebligatı açma isteği gönderildi ama yanıt alınamadı; tebligat açılmış "
                              u"(tebellüğ edilmiş) olabilir. Listeyi yenileyip durumuna bakın."_s);
    const UyapJSON yanit = co_await oturum_.json(
        {.yol = UetsUclari::ac.arg(yolKimligi(id)), .yontem = u"POST"_s, .belirsiz = belirsiz});
    // A notice of maintenance comes with status 200 too, and is no notification without documents.
    const auto var = [&](QStringView ad) { return !yanit[ad].nullMu(); };
    // Parts or an identifier under either of its names prove that a notification came back.
    // Anything else is reported as uncertain, since the request has already left.
    if (!yanit[Uye::parcalar].diziDegeri() && std::ranges::none_of(UetsUclari::Oge::id, var))
        throw UyapHatasi(belirsiz);
    UyapJSON::Dizi parcalar;
    for (const UyapJSON& p : yanit[Uye::parcalar].dizi()) {
        parcalar.append(Nesne{{u"id"_s, p[Parca::id]},
                              {u"ad"_s, p[Parca::ad]},
                              {u"boyut"_s, p[Parca::boyut]},
                              {u"icerikTuru"_s, p[Parca::icerikTuru]}});
    }
    // The other members pass through under the portal's names; the parts are taken out because
    // they are returned separately, renamed.
    Nesne detay = yanit.nesne();
    detay.sil(Uye::parcalar);
    co_return Nesne{{u"detay"_s, detay}, {u"parcalar"_s, parcalar}};
}

Gorev<UyapJSON> UetsIstemcisi::deliller(QString id)
{
    const UyapJSON yanit = co_await oturum_.json(
        {.yol = UetsUclari::deliller.arg(yolKimligi(id)), .liste = UetsUclari::listeAdlari});
    // An object without an item array is an error here, so that it can't pass for an empty list of
    // evidence.
    if (!yanit[Uye::ogeler].diziDegeri())
        throw UyapHatasi(u"PORTAL_HATA"_s, okunamadi);
    co_return Nesne{{u"deliller"_s, yanit[Uye::ogeler]}};
}

Gorev<UetsParcaIcerigi> UetsIstemcisi::belgeIndir(QString mesaj, UetsParcasi parca)
{
    const SayfaYaniti yanit = co_await oturum_.belge(
        UetsUclari::parca.arg(yolKimligi(mesaj), yolKimligi(parca.id)), {}, parca.boyut);
    const QString ad = yerlesimAdi(yanit);
    co_return UetsParcaIcerigi{yanit.govde, yanit.icerikTuru(),
                               ad.isEmpty() ? std::nullopt : std::optional(ad)};
}

std::optional<UetsIslemi> UetsIstemcisi::islemBul(const YerelIstek& istek)
{
    using enum UetsIslemi;
    const auto islem = hamdan<UetsIslemi>(istek.yol);
    // These names are the enumerators, which hide the method durum() here. Listing messages isn't
    // among the reads: its filter comes in the body, so it needs POST. A known route with the
    // wrong method gives nothing.
    const bool okuma = islem == durum || islem == klasorler || islem == okunmamis;
    return istek.yontem == (okuma ? u"GET"_s : u"POST"_s) ? islem : std::nullopt;
}

Gorev<UyapYaniti> UetsIstemcisi::yanitla(UetsIslemi islem, YerelIstek istek)
{
    try {
        co_return UyapYaniti{200, co_await calistir(islem, std::move(istek))};
    } catch (...) {
        UyapYaniti yanit = hataYaniti(UyapHatasi::hatadan(std::current_exception()));
        // Merged before the busy check below, so a busy answer carries the session's state as
        // well.
        if (islem == UetsIslemi::baglan || islem == UetsIslemi::eimzaIleGiris)
            yanit.govde = yanit.govde.birlestir(oturumNesnesi());
        // "Busy" is no failure: the caller waits for the log-in that runs.
        if (yanit.govde[u"code"].metinDegeri() == mesgul().kod) {
            Nesne govde = yanit.govde.nesne();
            govde.sil(u"ok");
            yanit = {200, govde};
        }
        co_return yanit;
    }
}

Gorev<UyapJSON> UetsIstemcisi::calistir(UetsIslemi islem, YerelIstek istek)
{
    const UyapJSON govde = istek.govde.value_or(UyapJSON());
    switch (islem) {
    case UetsIslemi::baglan:
        // Answers as soon as the window stands; baglan() would hold the request until the user is
        // through.
        co_return co_await girisPenceresiAc();
    case UetsIslemi::eimzaIleGiris:
        co_return co_await eimzaIleGiris(istektenPin(istek));
    case UetsIslemi::mesajlar:
        co_return co_await mesajlar(govde, istek.istemciAyrildi);
    case UetsIslemi::klasorler: {
        const UyapJSON liste = co_await oturum_.json(
            {.yol = UetsUclari::klasorler, .liste = UetsUclari::listeAdlari}, istek.istemciAyrildi);
        co_return Nesne{{u"liste"_s, liste}};
    }
    case UetsIslemi::okunmamis: {
        const UyapJSON yanit = co_await oturum_.json({UetsUclari::okunmamis}, istek.istemciAyrildi);
        // Without a number the portal's own message is passed on, if it sent one.
        if (!yanit[Uye::okunmamis].sayiDegeri())
            throw UyapHatasi(u"PORTAL_HATA"_s, uyeMetni(yanit[Uye::ileti]).value_or(okunamadi));
        co_return Nesne{{u"okunmamis"_s, yanit[Uye::okunmamis]}};
    }
    case UetsIslemi::baglantiyiKes:
        // Set before the wait, so the user's wish is already on record while the session closes.
        otoBaglan_.d.elleKesildi = true;
        co_await kes();
        break;
    case UetsIslemi::durum:
        break;
    }
    co_return oturumNesnesi();
}

} // namespace kovenar::uyap
