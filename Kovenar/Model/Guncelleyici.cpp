/*
 * Looks for updates, downloads them and puts them in place while quitting. asama_ steers it: a
 * check starts from bos or guncel, passes denetleniyor and indiriliyor, and ends in hazir, or in
 * guncel when there is nothing newer; a failure leads back to bos. izle() starts checks by the
 * clock and kullaniciDenetimi() by hand, both through denetle(). Nothing is activated before
 * cikarkenKur(). What the next process must know is left in tercihler_, where its kur() picks it
 * up.
 */
#include "Kovenar/Model/Guncelleyici.h"

#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Model/PaketYoneticisiNotu.h"
#include "Kovenar/Servisler/ArayuzKayitlari.h"
#include "KovenarAlan/Bildirim.h"
#include "KovenarHizmetler/Cekirdek/GuncellemePolitikasi.h"
#include "KovenarHizmetler/Guncelleme/KurulumKlasoru.h"
#include "KovenarHizmetler/Guncelleme/SurumAkisi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Metin/Base64.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>
#include <QVariant>

#include <filesystem>

namespace kovenar::arayuz {

using hizmet::KurulumKlasoru;

namespace {

const QString otomatikAnahtari = u"guncellemeOtomatik"_s;
const QString hazirOlmaAnahtari = u"guncellemeHazirOlma"_s;
// What failed while quitting is told at the next start.
const QString kurulumHatasiAnahtari = u"guncellemeHatasi"_s;
// The restart ended the watch for new notifications.
const QString izlemeBittiAnahtari = u"guncellemeTebligatIzlemesiniBitirdi"_s;
constexpr qint64 denetimAraligiMs = 86'400'000;
constexpr auto yapimOzelligi = "yapimNo";

QString bilinenYaDaSoru(const QString& deger)
{
    return deger.isEmpty() ? u"?"_s : deger;
}

// Has the package manager put another program in the running one's place, or she a newer archive's beside it?
bool yerineBaskasiKuruldu(const QString& programYolu)
{
    if (const auto klasor = KurulumKlasoru::bul(programYolu))
        return QFileInfo(klasor->program()).exists() &&
               QFileInfo(klasor->program()) != QFileInfo(programYolu);
    // /proc/self/exe still leads to the file that was started, even when its path now holds
    // another one. The comparison is by file identity, so it notices a replacement under the same
    // name.
    std::error_code hata;
    const auto program = QFileInfo(programYolu).filesystemFilePath();
    return std::filesystem::exists(program, hata) &&
           !std::filesystem::equivalent(program, "/proc/self/exe", hata);
}

} // namespace

void surumuKur(const ProgramSurumu& surum)
{
    QCoreApplication::setApplicationVersion(surum.surum);
    qApp->setProperty(yapimOzelligi, surum.yapimNo);
}

QString uygulamaSurumu()
{
    return bilinenYaDaSoru(QCoreApplication::applicationVersion());
}

QString surumEtiketi()
{
    return u"%1 (%2)"_s.arg(uygulamaSurumu(), bilinenYaDaSoru(qApp->property(yapimOzelligi).toString()));
}

Guncelleyici::Guncelleyici(KullaniciTercihleri& tercihler, SaatPortu& saat)
    : tercihler_(tercihler)
    , saat_(saat)
{}

Guncelleyici::~Guncelleyici() = default;

void Guncelleyici::kur(Baglar baglar)
{
    // Has to come first, since engel() and baslat() read the program's path and feed from it.
    baglar_ = std::move(baglar);
    if (!engel())
        baslat();
    // Only after baslat(), which would clear hata_ again. The entry is removed as it is read, so
    // the failure is told once.
    if (const auto ileti = tercihler_.metin(kurulumHatasiAnahtari)) {
        tercihler_.sil(kurulumHatasiAnahtari);
        hata_ = ileti;
        baglar_.bildir(
            {.baslik = u"Güncelleme kurulamadı"_s, .govde = *ileti, .kimlik = u"guncelleme-hatasi"_s});
        Q_EMIT degisti();
    }
    // Removed even when notifications are off, so that a later start doesn't report a session that
    // ended long ago.
    if (tercihler_.acikMi(izlemeBittiAnahtari)) {
        tercihler_.sil(izlemeBittiAnahtari);
        if (tercihler_.acikMi(TercihAnahtari::bildirimler, true)) {
            const Bildirim kopus = *BildirimMetinleri::baglantiKoptu(Bilesen::uets);
            baglar_.bildir({.baslik = kopus.baslik,
                            .govde = kopus.govde,
                            .bilesen = kopus.bilesen,
                            .yenidenBaglanEylemi = true,
                            .kimlik = kopus.kimlik});
        }
    }
}

std::optional<QString> Guncelleyici::engel() const
{
    const auto klasor = KurulumKlasoru::bul(baglar_.programYolu);
    if (!klasor || !klasor->yazilabilir())
        return paketYoneticisiNotu;
    if (baglar_.surum.akis.isEmpty() || baglar_.surum.akisAnahtari.isEmpty())
        return u"Bu kurulum için bir güncelleme adresi tanımlanmamış."_s;
    return std::nullopt;
}

// May be called repeatedly: once klasor_ is set, the obstacles aren't looked at again and no
// second izle() starts; only an old error is cleared.
bool Guncelleyici::baslat()
{
    const auto neden = klasor_ ? std::nullopt : engel();
    // Told apart by the text itself, so engel() must return exactly this constant for a program
    // that the package manager looks after.
    sistemde_ = neden == paketYoneticisiNotu;
    hata_ = neden ? std::optional(u"Güncelleme denetimi başlatılamadı: "_s + *neden) : std::nullopt;
    if (!neden && !klasor_) {
        klasor_ = std::make_unique<KurulumKlasoru>(*KurulumKlasoru::bul(baglar_.programYolu));
        // An update that an earlier run unpacked but didn't activate goes straight to hazir,
        // without a download. If there is none, a leftover time is removed, as hazirOldu() would
        // otherwise take it for the next update's.
        if (const auto bekleyen = klasor_->bekleyen())
            hazirOldu(bekleyen->toString());
        else
            tercihler_.sil(hazirOlmaAnahtari);
        kapsam_.baslat(izle());
    }
    Q_EMIT degisti();
    return !neden;
}

bool Guncelleyici::otomatikDenetim() const
{
    return tercihler_.acikMi(otomatikAnahtari, true);
}

void Guncelleyici::otomatikDenetimAyarla(bool acik)
{
    tercihler_.yaz(otomatikAnahtari, acik);
    Q_EMIT degisti();
}

void Guncelleyici::guncelle()
{
    if (yerineBaskasiKuruldu(baglar_.programYolu))
        yenidenBasla(true);
    else
        kullaniciDenetimi();
}

void Guncelleyici::kullaniciDenetimi()
{
    if (guncellemeHazir())
        return yenidenBasla(true);
    if (!baslat())
        return;
    // If a check is already running, denetle() returns at once, and the signal still brings the
    // user to its progress.
    kapsam_.baslat(denetle());
    Q_EMIT denetimIstendi();
}

void Guncelleyici::simdiKur()
{
    if (guncellemeHazir())
        yenidenBasla(true);
}

void Guncelleyici::yenidenBasla(bool sor)
{
    // By the last step of quitting the session has ended.
    tebligatIzleniyordu_ = baglar_.tebligatIzleniyor();
    baglar_.yenidenBaslat(sor);
}

void Guncelleyici::cikarkenKur(bool yenidenBaslat)
{
    if (guncellemeHazir()) {
        try {
            klasor_->etkinlestir(hizmet::surumOku(yeniSurum_));
        } catch (const KovenarHatasi& hata) {
            hataOldu(hata);
            tercihler_.yaz(kurulumHatasiAnahtari, hata.ileti);
        }
        // Also after a failure, which must not restart the program every ten minutes of the night.
        tercihler_.sil(hazirOlmaAnahtari);
    }
    if (yenidenBaslat && tebligatIzleniyordu_)
        tercihler_.yaz(izlemeBittiAnahtari, true);
    // It waits until this process has ended.
    const auto klasor = KurulumKlasoru::bul(baglar_.programYolu);
    // Detached, so that the new process outlives this one. Without an installation folder the same
    // path is started again, with whatever program now stands there.
    if (yenidenBaslat && !QProcess::startDetached(klasor ? klasor->program() : baglar_.programYolu, {}))
        baglar_.uyar(u"güncelleme: program yeniden başlatılamadı"_s);
}

void Guncelleyici::asamayaGec(Asama asama)
{
    asama_ = asama;
    Q_EMIT degisti();
}

void Guncelleyici::hataOldu(const KovenarHatasi& hata)
{
    // The same failure in a row is logged once, however often the check repeats. yenisiniGetir()
    // clears hata_ after reading the feed, so a download that fails later is logged each time.
    if (std::exchange(hata_, hata.ileti) != hata.ileti)
        baglar_.uyar(u"güncelleme: "_s + hata.ileti);
}

void Guncelleyici::hazirOldu(const QString& surum)
{
    yeniSurum_ = surum;
    // Kept from the first time on. If the time were written anew at every start, an update that
    // waits across restarts would always look fresh to the policy in izle().
    if (!tercihler_.tamsayi(hazirOlmaAnahtari))
        tercihler_.yaz(hazirOlmaAnahtari, saat_.simdiMs());
    baglar_.bildir({.baslik = u"Kovenar %1 hazır"_s.arg(surum),
                    .govde = u"Güncelleme, Kovenar'dan çıktığınızda kurulacak."_s,
                    .kimlik = u"guncelleme"_s,
                    .yenidenBaslatEylemi = true});
    asamayaGec(Asama::hazir);
}

Gorev<void> Guncelleyici::izle()
{
    for (;;) {
        const qint64 simdi = saat_.simdiMs();
        // Measured without sign, so a clock set back by more than a day leads to a check instead
        // of silence until it has caught up. The check runs as a task of its own, and the loop
        // goes on during a download.
        if (otomatikDenetim() && (!sonDenetim_ || std::abs(simdi - *sonDenetim_) >= denetimAraligiMs))
            kapsam_.baslat(denetle());
        co_await saat_.bekle(hizmet::GuncellemePolitikasi::kontrolAraligi);
        const auto hazirOlma = guncellemeHazir() ? tercihler_.tamsayi(hazirOlmaAnahtari) : std::nullopt;
        if (hazirOlma &&
            hizmet::GuncellemePolitikasi::kurulabilirMi(andanMs(*hazirOlma), saat_.simdi(), baglar_.mesgul()))
            yenidenBasla(false);
    }
}

Gorev<void> Guncelleyici::denetle()
{
    // Lets one check run at a time, and none while an update waits to be installed.
    if (asama_ != Asama::bos && asama_ != Asama::guncel)
        co_return;
    asamayaGec(Asama::denetleniyor);
    try {
        // The background work gets its own copy of the folder object and doesn't touch members of
        // this one.
        co_await arkaPlanda([klasor = *klasor_] { klasor.temizle(); });
        co_await yenisiniGetir();
    } catch (const KovenarHatasi& hata) {
        hataOldu(hata);
        asamayaGec(Asama::bos);
    }
}

Gorev<void> Guncelleyici::yenisiniGetir()
{
    HTTPIstemcisi http;
    const auto akis = co_await hizmet::SurumAkisi::oku(
        http, baglar_.surum.akis, base64Coz(baglar_.surum.akisAnahtari).value_or(QByteArray()));
    // Set only once the feed has been read. After a failure before this point the old time stands,
    // and izle() tries again at its next round instead of a day later.
    sonDenetim_ = saat_.simdiMs();
    hata_.reset();
    // With 2.4 running, a feed that offers 2.3 is an error, 2.4 ends in guncel, and only 2.5 is
    // downloaded.
    if (akis.surum < klasor_->calisan())
        throw hizmet::guncellemeHatasi(
            u"Sunucudaki sürüm (%1) kurulu sürümden eski; kurulmadı."_s.arg(akis.surum.toString()));
    if (akis.surum == klasor_->calisan())
        co_return asamayaGec(Asama::guncel);

    yeniSurum_ = akis.surum.toString();
    yuzde_ = 0;
    asamayaGec(Asama::indiriliyor);
    const auto inen = std::make_shared<std::atomic<qint64>>();
    // ilerlemeyiIzle() has no end of its own, so it belongs to a scope local to this download and
    // not to kapsam_.
    GorevKapsami gosterge;
    gosterge.baslat(ilerlemeyiIzle(inen, akis.boyut));
    const QByteArray arsiv = co_await akis.indir(http, inen);
    // Unpacking has to succeed before hazirOldu(); if it throws, denetle() goes back to bos and
    // nothing is offered for installing.
    co_await arkaPlanda([klasor = *klasor_, arsiv, surum = akis.surum] { klasor.ac(arsiv, surum); });
    hazirOldu(yeniSurum_);
}

Gorev<void> Guncelleyici::ilerlemeyiIzle(std::shared_ptr<std::atomic<qint64>> inen, qint64 boyut)
{
    for (;;) {
        co_await saat_.bekle(250);
        // Rounded down: 3 of 8 million bytes give 37. The cap keeps it at 100 if more arrives than
        // announced, and `boyut` must be above zero as the divisor.
        const int yuzde = int(100 * std::min<qint64>(*inen, boyut) / boyut);
        if (std::exchange(yuzde_, yuzde) != yuzde)
            Q_EMIT degisti();
    }
}

} // namespace kovenar::arayuz
