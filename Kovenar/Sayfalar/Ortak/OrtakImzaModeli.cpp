/*
 * Keeps this computer's role, form, messages and tabs in one state and runs the user's actions on
 * it. An action goes through baslat to calistir, which lets one run at a time, marks the state
 * busy and turns errors into a message. The action calls the port and stores the answer with
 * durumuYaz or degistir. Refreshes run beside the actions, so each remembers donem_ and drops its
 * answer if the number has risen meanwhile. Every edit goes through degistir, which also removes
 * an expired code and leaves a tab that no longer exists.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakImzaModeli.h"

#include "Kovenar/Model/Mesgulken.h"
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

using Mod = OrtakDurum::Mod;

OrtakImzaModeli::OrtakImzaModeli(KaynakServisleri& servisler, SaatPortu& saat,
                                 std::function<void(int)> bekleyenDegisti)
    : yetki(servisler, std::move(bekleyenDegisti))
    , hazirlik(servisler)
    , servisler_(servisler)
    , saat_(saat)
{
    // The tabs and the set-up depend on it.
    connect(&yetki, &OrtakYetkiModeli::degisti, this, [this] {
        // The empty edit reruns the checks in degistir, so a permissions tab that is no longer
        // allowed is left. The signal is sent by hand because the permission is not part of this
        // state.
        degistir([](Durum&) {});
        Q_EMIT degisti();
    });
}

std::optional<OrtakIstasyonBilgisi> OrtakImzaHali::istasyon() const
{
    // The details count only in the matching mode; station data that comes along in another mode
    // is ignored.
    return durum && durum->mod == Mod::istasyon ? durum->istasyon : std::nullopt;
}

std::optional<OrtakIstemciBilgisi> OrtakImzaHali::istemci() const
{
    return durum && durum->mod == Mod::istemci ? durum->istemci : std::nullopt;
}

// Takes the state as an argument so that degistir can ask about one still being edited. The order
// here is the order on the page. A station whose user may own the card gets all four tabs, a
// client without that right two, and a computer without a role and without that right one.
QList<OrtakSekme> OrtakImzaModeli::sekmeler(const Durum& durum) const
{
    QList<OrtakSekme> liste{OrtakSekme::bilgisayar};
    if (durum.istasyon() || durum.istemci())
        liste << OrtakSekme::sira;
    if (yetki.durum().kartSahibiOlabilir)
        liste << OrtakSekme::yetkiler;
    if (durum.istasyon())
        liste << OrtakSekme::kayitlar;
    return liste;
}

QString OrtakImzaModeli::sekmeBasligi(OrtakSekme sekme) const
{
    switch (sekme) {
    case OrtakSekme::sira:
        return u"İmza sırası"_s;
    case OrtakSekme::yetkiler:
        return u"Yetkiler"_s;
    case OrtakSekme::kayitlar:
        return u"İşlem kayıtları"_s;
    case OrtakSekme::bilgisayar:
        break;
    }
    return istasyon() ? u"İstasyon"_s : istemci() ? u"Bu bilgisayar"_s : u"Kurulum"_s;
}

bool OrtakImzaModeli::baglanilabilir() const
{
    // An address of nothing but spaces counts as empty; eslestir trims it in the same way before
    // sending.
    return !durum().mesgul && !kenarBosluksuz(durum().adres).isEmpty() &&
           eslesmeKoduTamMi(durum().girilenKod);
}

void OrtakImzaModeli::degistir(const std::function<void(Durum&)>& duzenle)
{
    // The base class is named because this method hides its degistir; an unqualified call would
    // recurse.
    DurumluModel::degistir([&](Durum& d) {
        duzenle(d);
        const qint64 simdi = saat_.simdiMs();
        if (d.kod && !d.kod->gecerliMi(simdi))
            d.kod.reset();
        d.kodDakikasi = d.kod ? d.kod->kalanDakika(simdi) : 0;
        // This comes after the edit, so closing the station while its records are open falls back
        // to the computer tab in the same change.
        if (!sekmeler(d).contains(d.sekme))
            d.sekme = OrtakSekme::bilgisayar;
    });
}

void OrtakImzaModeli::sekmeSec(OrtakSekme sekme)
{
    degistir([sekme](Durum& d) { d.sekme = sekme; });
    // A colleague may have given or accepted one since the page was opened.
    if (sekme == OrtakSekme::yetkiler)
        yetki.yukle(false);
}

void OrtakImzaModeli::mesajiKapat()
{
    degistir([](Durum& d) { d.mesaj.reset(); });
}

void OrtakImzaModeli::bildir(Mesaj mesaj)
{
    degistir([&](Durum& d) { d.mesaj = std::move(mesaj); });
}

void OrtakImzaModeli::formAyarla(const QString& adres, const QString& kod)
{
    degistir([&](Durum& d) {
        d.adres = adres;
        // Nine characters are the length of the ABCD-EFGH pattern. Typing "abcd-efgh" stores
        // "ABCD-EFGH", which the view then writes back into the field.
        d.girilenKod = ilkGorunur(kod.toUpper(), 9).toString();
    });
}

void OrtakImzaModeli::durumuYaz(OrtakDurum durum)
{
    // Outdates every refresh that is still waiting, whether this state came from an action or from
    // another refresh.
    ++donem_;
    degistir([&](Durum& d) {
        d.durum = std::move(durum);
        d.modulHatasi.reset();
        // Used by now, or withdrawn after too many wrong ones.
        const auto istasyon = d.istasyon();
        // The end time identifies the code: if the station reports a different one, or none, the
        // code held here is no longer the current one.
        if (d.kod && (!istasyon || istasyon->kodBitisi != d.kod->bitis))
            d.kod.reset();
        // A client's queue and sessions come from istemciAyrintilari. Keeping the old ones until
        // then avoids emptying the view on every refresh.
        if (d.istemci())
            return;
        d.sira = istasyon ? istasyon->sira : std::nullopt;
        d.oturumlar.reset();
    });
}

Gorev<void> OrtakImzaModeli::yenile()
{
    const qint64 donem = donem_;
    try {
        auto durum = co_await port().durum();
        if (donem != donem_)
            co_return;
        durumuYaz(std::move(durum));
    } catch (...) {
        // ortakHatasi rethrows a cancellation, so a cancelled refresh leaves here without touching
        // the state.
        const QString ileti = ortakHatasi().ileti;
        if (donem == donem_) {
            degistir([&](Durum& d) {
                d.durum.reset();
                d.modulHatasi = ileti;
            });
        }
        co_return;
    }
    // donem_ is read again because durumuYaz has just raised it. If the refresh began at 7 it is
    // now 8, and passing 7 would make the details look outdated at once.
    if (const auto bilgi = istemci())
        co_await istemciAyrintilari(bilgi->bagli, donem_);
}

// Reads the queue and then the sessions of a client. Without a connection the queue becomes empty,
// while a failed read keeps the last known one. donem is checked after each wait, since an action
// may have answered in between.
Gorev<void> OrtakImzaModeli::istemciAyrintilari(bool bagli, qint64 donem)
{
    std::optional<OrtakSira> sira;
    try {
        if (bagli)
            sira = co_await port().sira();
    } catch (const KovenarHatasi&) {
        sira = durum().sira;
    }
    if (donem != donem_)
        co_return;
    // Stored before the sessions are asked for, so a slow second answer does not hold up the
    // queue.
    degistir([&](Durum& d) { d.sira = sira; });

    std::optional<OrtakUyapOturumlari> oturumlar;
    try {
        oturumlar = co_await port().uyapOturumlari();
    } catch (const KovenarHatasi&) {
        // The card then shows no count.
    }
    if (donem == donem_)
        degistir([&](Durum& d) { d.oturumlar = oturumlar; });
}

Gorev<void> OrtakImzaModeli::calistir(Gorev<void> eylem)
{
    // A second action started while one is running is dropped, not queued.
    if (durum().mesgul)
        co_return;
    // Clears the message of the previous action, so what appears next belongs to this one.
    mesajiKapat();
    const auto mesgul = [this](bool simdi) { degistir([simdi](Durum& d) { d.mesgul = simdi; }); };
    const auto hata = [this] {
        const KovenarHatasi neden = ortakHatasi();
        bildir({false, neden.ileti, neden.kod});
    };
    // The refresh is started in kapsam_ and not awaited, so a slow station does not prolong the
    // action itself.
    co_await mesgulken(std::move(eylem), mesgul, hata, [this] { kapsam_.baslat(yenile()); });
}

// The action is created before the question is asked and relies on Gorev not running until it is
// awaited. A "no" discards it unrun.
Gorev<void> OrtakImzaModeli::onayla(Onay onay, QString soru, Gorev<void> eylem)
{
    if (co_await onay(std::move(soru), u"Tamam"_s))
        co_await calistir(std::move(eylem));
}

// --- The station

Gorev<void> OrtakImzaModeli::kayitlariOku()
{
    const auto kayitlar = co_await port().kayitlar(300);
    // yenile does not touch these rows; they stay as read until the user asks for them again.
    degistir([&](Durum& d) { d.kayitlar = kayitlar; });
}

Gorev<void> OrtakImzaModeli::istasyonuAc()
{
    // The permit comes first: if it is refused, the exception goes to calistir and the station is
    // not opened.
    const auto izin = co_await servisler_.baglanti().ortakBelirtec({});
    durumuYaz(co_await port().istasyonAc(izin.belirtec, servisler_.ayarlar().oku().apiKokuDuzgun(), {}));
    bildir({true, u"İstasyon açıldı. Diğer bilgisayarlar eşleştirme koduyla bağlanır."_s});
    hazirlik.denetle();
}

void OrtakImzaModeli::istasyonKapat(Onay onay)
{
    kapsam_.baslat(onayla(std::move(onay),
                          u"İstasyon kapatılsın mı? Bağlı bilgisayarlar UYAP ve imza işlemi yapamaz. "
                          u"Eşleştirmeler saklanır; yeniden açınca devam eder."_s,
                          istasyonuKapat()));
}

Gorev<void> OrtakImzaModeli::istasyonuKapat()
{
    durumuYaz(co_await port().istasyonKapat(false));
}

Gorev<void> OrtakImzaModeli::koduUret()
{
    // A refresh that began earlier could still carry the previous end time, and durumuYaz would
    // then throw the new code away.
    const auto kod = co_await port().eslesmeKoduUret();
    // A status under way may not know it yet.
    ++donem_;
    degistir([&](Durum& d) { d.kod = kod; });
}

void OrtakImzaModeli::cihazKaldir(const OrtakCihaz& cihaz, Onay onay)
{
    // The id is passed by value, because the caller's device may be gone by the time the user
    // answers.
    kapsam_.baslat(onayla(std::move(onay), cihaz.ad + u" kaldırılsın mı?"_s, cihaziKaldir(cihaz.id)));
}

Gorev<void> OrtakImzaModeli::cihaziKaldir(QString id)
{
    co_await port().cihazKaldir(std::move(id));
    ++donem_;
    co_await yenile();
}

Gorev<void> OrtakImzaModeli::bulutuYaz(std::optional<bool> acik, std::optional<bool> uzakOnay)
{
    durumuYaz(co_await port().bulutAyarla(acik, uzakOnay));
    // An empty value does not equal true, so switching the cloud off or changing only uzakOnay
    // gives no message.
    if (acik == true)
        bildir({true, u"İstasyon bulut üzerinden de erişilebilir. Uzaktaki bilgisayarlar “bulut:…” adresiyle "
                      u"ve eşleştirme koduyla bağlanır."_s});
}

Gorev<void> OrtakImzaModeli::isiCikar(QString id)
{
    // The error is handled here and not in calistir, so the refresh below also runs after a
    // failure and shows the queue as it really is.
    try {
        co_await port().siradanCikar(std::move(id));
    } catch (const KovenarHatasi& hata) {
        bildir({false, hata.ileti.isEmpty() ? u"Sıradan çıkarılamadı."_s : hata.ileti});
    }
    ++donem_;
    co_await yenile();
}

// --- A client computer

Gorev<void> OrtakImzaModeli::eslestir()
{
    const auto yeni = co_await port().istasyonaBaglan(kenarBosluksuz(durum().adres).toString(),
                                                      durum().girilenKod, servisler_.cihazAdi());
    durumuYaz(yeni);
    // The code works only once, so it is cleared; the address stays in the form.
    formAyarla(durum().adres, {});
    bildir({true, u"İstasyona bağlandı. Doğrulama numarası: "_s +
                      yeni.dogrulama.value_or(yeni.istemci ? yeni.istemci->dogrulama : u"—"_s)});
}

void OrtakImzaModeli::istasyondanAyril(Onay onay)
{
    kapsam_.baslat(onayla(
        std::move(onay),
        u"Bu bilgisayar istasyondan ayrılsın mı? Yeniden bağlanmak için yeni eşleştirme kodu gerekir."_s,
        ayril()));
}

Gorev<void> OrtakImzaModeli::ayril()
{
    durumuYaz(co_await port().istasyondanAyril());
}

Gorev<void> OrtakImzaModeli::pencereAc()
{
    const auto bilgi = istemci();
    if (!bilgi)
        co_return;
    // Checks the last known count before asking for a permit. If the count could not be read, the
    // attempt goes ahead.
    if (durum().oturumlar && durum().oturumlar->dolu()) {
        bildir({false, u"UYAP en çok %1 açık oturuma izin veriyor. Yenisini açmadan önce açık UYAP "
                       u"pencerelerinden birini kapatın."_s.arg(durum().oturumlar->etkinSinir())});
        co_return;
    }
    OrtakUyapAcYaniti yanit;
    try {
        const auto izin = co_await servisler_.baglanti().ortakBelirtec(bilgi->sahipId);
        yanit = co_await port().uyapAc(izin.belirtec);
    } catch (const KovenarHatasi& hata) {
        // Only the text is replaced, with one that can name the card's owner; code and HTTP status
        // stay for whoever handles the error.
        throw KovenarHatasi(hata.kod, OrtakImzaMetinleri::uyapAcHataMetni(hata, bilgi->sahipAd),
                            hata.httpDurum);
    }
    // An answer without a count is filled in from its own limit and local number: with sinir 3 and
    // yerel 1 the message says 1/3.
    const auto sayim = yanit.oturum.value_or(UyapOturumSayimi{.sinir = yanit.sinir, .toplam = yanit.yerel});
    bildir(
        {true, u"UYAP penceresi bu bilgisayarda açıldı; giriş imzası istasyondaki kartla atıldı. Açık UYAP "
               u"oturumu: %1/%2. Pencereyi kapatınca UYAP oturumu da kapanır."_s.arg(sayim.toplam)
                   .arg(sayim.sinir)});
    ++donem_;
    co_await yenile();
}

Gorev<void> OrtakImzaModeli::pencereyiKapat(QString pencereId)
{
    const auto oturumlar = co_await port().uyapKapat(std::move(pencereId));
    // Stops a refresh that read the sessions before the window closed from putting the old count
    // back.
    ++donem_;
    degistir([&](Durum& d) { d.oturumlar = oturumlar; });
    bildir({true, u"UYAP penceresi kapatıldı; UYAP oturumundan çıkış yapıldı."_s});
}

} // namespace kovenar::arayuz
