#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Servisler/PanelServisleri.h"

#include <QSet>

namespace kovenar::arayuz {

namespace {

const QString gorunumAnahtari = u"takvim.gorunum"_s;
const QString tatilAnahtari = u"takvim.tatil"_s;
constexpr qint64 dakikaMs = 60'000;
constexpr qint64 omurMs = 15 * dakikaMs;
constexpr qint64 bildirimMs = 3'500;

} // namespace

TakvimModeli::TakvimModeli(PanelServisleri& servisler, KullaniciTercihleri& tercihler, SaatPortu& saat)
    : servisler_(servisler)
    , tercihler_(tercihler)
    , saat_(saat)
    , simdi_(saat.simdiMs())
    , bugun_(yerelGunAnahtari(simdi_))
    , gorunum_(hamdan<TakvimGorunumu>(tercihler.metin(gorunumAnahtari).value_or(QString()))
                   .value_or(TakvimGorunumu::ay))
    , odak_(bugun_)
    , tatilGoster_(tercihler.acikMi(tatilAnahtari, true))
    , gunler_(gunlereDagit({}, gorunurAralik()))
{
    kapsam_.baslat(saatiIslet());
}

QString TakvimModeli::renk(const QString& takvimId) const
{
    const auto takvim = std::ranges::find(kayitliTakvimler_, takvimId, &Takvim::id);
    return takvimId == TatilTakvimi::kimlik || takvim == kayitliTakvimler_.end() ? notrRenk : takvim->renk;
}

void TakvimModeli::baslat()
{
    if (!takvimler_.deger()) {
        takvimler_ = Yukleme<QList<Takvim>>::yukleniyor();
        Q_EMIT degisti();
    }
    yuklemeAni_ = saat_.simdiMs();
    kapsam_.baslat(hepsiniYukle());
}

void TakvimModeli::yenidenDene()
{
    if (takvimHatasi_)
        kapsam_.baslat(hepsiniYukle());
    else
        yukle();
}

Gorev<void> TakvimModeli::hepsiniYukle()
{
    co_await takvimleriYukle();
    yukle();
}

Gorev<void> TakvimModeli::takvimleriYukle()
{
    try {
        kayitliTakvimler_ = (co_await servisler_.takvimleriGetir()).takvimler;
        takvimHatasi_.reset();
        // The range follows at once: the page must not look empty in between.
        yukleniyor_ = true;
        takvimleriYayimla();
    } catch (const std::exception& hata) {
        if (takvimler_.deger())
            takvimHatasi_ = panelHataMetni(hata);
        else
            takvimler_ = Yukleme<QList<Takvim>>::hata(panelHataMetni(hata));
        Q_EMIT degisti();
    }
}

void TakvimModeli::yukle()
{
    aralikOkuma_.degistir(araligiOku());
}

Gorev<void> TakvimModeli::araligiOku()
{
    const QStringList aralik = gorunurAralik();
    yuklemeAni_ = saat_.simdiMs();
    yukleniyor_ = true;
    Q_EMIT degisti();
    QList<TakvimOrnegi> gelenler;
    std::optional<QString> ileti;
    try {
        gelenler = co_await servisler_.etkinlikleriGetir(yerelGunTarihi(aralik.first()),
                                                         yerelGunTarihi(gunEkle(aralik.last(), 1)), true);
    } catch (const std::exception& hata) {
        ileti = panelHataMetni(hata);
    }
    // A calendar newer than the list: its hearings would stay out of sight.
    if (takvimler_.deger() && std::ranges::any_of(gelenler, [&](const TakvimOrnegi& o) {
            return !o.tatilMi() && !std::ranges::count(kayitliTakvimler_, o.takvimId, &Takvim::id);
        }))
        co_await takvimleriYukle();
    yukleniyor_ = false;
    aralikHatasi_ = ileti;
    if (!ileti) {
        ornekler_ = std::move(gelenler);
        ornekleriSirala(ornekler_);
    }
    suz();
}

void TakvimModeli::takvimleriYayimla()
{
    QList<Takvim> liste = kayitliTakvimler_;
    for (Takvim& takvim : liste)
        takvim.gorunur = istenenGorunurluk_.value(takvim.id, takvim.gorunur);
    takvimler_ = Yukleme<QList<Takvim>>::hazir(std::move(liste));
    suz();
}

void TakvimModeli::suz()
{
    QSet<QString> gorunenler;
    if (const auto* liste = takvimler_.deger()) {
        for (const Takvim& takvim : *liste) {
            if (takvim.gorunur)
                gorunenler.insert(takvim.id);
        }
    }
    gorunurOrnekler_ = ornekler_;
    gorunurOrnekler_.removeIf([&](const TakvimOrnegi& o) {
        return o.tatilMi() ? !tatilGoster_ : !gorunenler.contains(o.takvimId);
    });
    gunler_ = gunlereDagit(gorunurOrnekler_, gorunurAralik());
    Q_EMIT degisti();
}

void TakvimModeli::git(QString odak, std::optional<TakvimGorunumu> gorunum)
{
    odak_ = std::move(odak);
    if (gorunum) {
        gorunum_ = *gorunum;
        tercihler_.yaz(gorunumAnahtari, hamDeger(gorunum_));
    }
    gunler_ = gunlereDagit(gorunurOrnekler_, gorunurAralik());
    yukle();
    Q_EMIT gidildi();
}

void TakvimModeli::gorunumSec(TakvimGorunumu gorunum)
{
    git(odak_, gorunum);
}

void TakvimModeli::kaydir(int adim)
{
    git(odagiKaydir(odak_, gorunum_, adim));
}

void TakvimModeli::buguneGit()
{
    saatiTazele();
    git(bugun_);
}

void TakvimModeli::gunSec(const QString& gun)
{
    if (gorunum_ == TakvimGorunumu::ay || gorunum_ == TakvimGorunumu::liste)
        guneGir(gun);
    else
        git(gun);
}

void TakvimModeli::guneGir(const QString& gun)
{
    git(gun, TakvimGorunumu::gun);
}

void TakvimModeli::pencereAc(std::optional<EtkinlikAcilisi> acilis)
{
    if (acilis == pencere_)
        return;
    pencere_ = std::move(acilis);
    Q_EMIT degisti();
}

void TakvimModeli::yeniEtkinlikAc()
{
    saatiTazele();
    const bool baskaAy = gorunum_ == TakvimGorunumu::ay && ayBasi(odak_) != ayBasi(bugun_);
    pencereAc(YeniEtkinlik{baskaAy ? odak_ : bugun_});
}

void TakvimModeli::ornekAc(const TakvimEtkinligi& etkinlik)
{
    const auto o = TakvimOrnegi::etkinlikten(etkinlik);
    git(gunAnahtari(gunTarihi(ilkGunAnahtari(o))));
    pencereAc(o);
}

void TakvimModeli::pencereyiKapat(const QString& ileti)
{
    pencere_.reset();
    bildir(ileti);
    yukle();
}

void TakvimModeli::bildir(const QString& metin)
{
    bildirim_ = metin;
    bildirimSuresi_.degistir(bildirimiTemizle());
    Q_EMIT degisti();
}

Gorev<void> TakvimModeli::bildirimiTemizle()
{
    co_await saat_.bekle(bildirimMs);
    bildirim_.reset();
    Q_EMIT degisti();
}

void TakvimModeli::tatilGosterAyarla(bool goster)
{
    tercihler_.yaz(tatilAnahtari, goster);
    if (std::exchange(tatilGoster_, goster) != goster)
        suz();
}

void TakvimModeli::gorunurlukDegistir(const QString& takvimId)
{
    const auto takvim = std::ranges::find(kayitliTakvimler_, takvimId, &Takvim::id);
    if (takvim == kayitliTakvimler_.end())
        return;
    const bool yolda = istenenGorunurluk_.contains(takvimId);
    istenenGorunurluk_.insert(takvimId, !istenenGorunurluk_.value(takvimId, takvim->gorunur));
    takvimleriYayimla();
    if (!yolda)
        kapsam_.baslat(gorunurlukKaydet(takvimId));
}

// One request at a time for a calendar, so that the server ends with the last tick.
Gorev<void> TakvimModeli::gorunurlukKaydet(QString takvimId)
{
    try {
        for (std::optional<bool> giden; giden != istenenGorunurluk_.value(takvimId);) {
            giden = istenenGorunurluk_.value(takvimId);
            co_await servisler_.takvimGuncelle(takvimId, {.gorunur = giden});
            const auto takvim = std::ranges::find(kayitliTakvimler_, takvimId, &Takvim::id);
            if (takvim != kayitliTakvimler_.end())
                takvim->gorunur = *giden;
        }
    } catch (const std::exception& hata) {
        bildir(panelHataMetni(hata));
    }
    istenenGorunurluk_.remove(takvimId);
    takvimleriYayimla();
}

Gorev<void> TakvimModeli::takvimKaydet(std::optional<QString> id, QString ad, QString renk)
{
    if (id)
        co_await servisler_.takvimGuncelle(*id, {.ad = ad, .renk = renk});
    else
        co_await servisler_.takvimOlustur(ad, renk);
    co_await hepsiniYukle();
}

Gorev<void> TakvimModeli::takvimSil(QString id)
{
    co_await servisler_.takvimSil(id);
    bildir(u"Takvim ve etkinlikleri silindi."_s);
    co_await hepsiniYukle();
}

void TakvimModeli::saatiTazele()
{
    const qint64 an = saat_.simdiMs();
    if (std::exchange(simdi_, an) / dakikaMs == an / dakikaMs)
        return;
    const QString dun = std::exchange(bugun_, yerelGunAnahtari(an));
    Q_EMIT degisti();
    if (dun != bugun_ && odak_ == dun)
        git(bugun_);
    // Hearings are moved while the page stands beside other work.
    if (dun != bugun_ || std::abs(an - yuklemeAni_) >= omurMs)
        baslat();
}

void TakvimModeli::geriDonuldu()
{
    saatiTazele();
    // A clock that was set back must not keep an old page.
    if (std::abs(saat_.simdiMs() - yuklemeAni_) > dakikaMs)
        baslat();
}

Gorev<void> TakvimModeli::saatiIslet()
{
    for (;;) {
        co_await saat_.uykudaDaBekle(dakikaMs - saat_.simdiMs() % dakikaMs);
        saatiTazele();
    }
}

} // namespace kovenar::arayuz
