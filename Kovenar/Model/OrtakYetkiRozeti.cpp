/*
 * Counts the grants that await an answer and notifies when the count rises above the one stored in
 * the preferences. izle keeps one watcher task for the current user, which looks, waits for the
 * interval or for the application to become active, and looks again. A successful look ends in
 * bekleyenAyarla, which brings the shown and the stored count together, so the comparison has to
 * come before it.
 */
#include "Kovenar/Model/OrtakYetkiRozeti.h"

#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QGuiApplication>

namespace kovenar::arayuz {

namespace {

// Five minutes.
constexpr qint64 araMs = 300'000;
const QString bildirimKimligi = u"ortak-yetki-bekliyor"_s;

Gorev<void> uygulamaOneGelene()
{
    const Bekleyis<void> geldi;
    // The context of the connection: when the coroutine's frame goes, the handler is disconnected.
    QObject baglanti;
    QObject::connect(qApp, &QGuiApplication::applicationStateChanged, &baglanti,
                     [geldi](Qt::ApplicationState durum) {
                         if (durum == Qt::ApplicationActive)
                             geldi.coz();
                     });
    co_await geldi;
}

} // namespace

OrtakYetkiRozeti::OrtakYetkiRozeti(KullaniciTercihleri& tercihler, KaynakServisleri& servisler,
                                   BildirimGosterici& gosterici, SaatPortu& saat)
    : tercihler_(tercihler)
    , servisler_(servisler)
    , gosterici_(gosterici)
    , saat_(saat)
{}

void OrtakYetkiRozeti::bekleyenAyarla(int sayi)
{
    bekleyen.ata(std::max(sayi, 0));
    if (*bekleyen == 0)
        gosterici_.geriCek(bildirimKimligi);
    // A fall is stored too: after 3 drops to 1, a later 2 counts as a rise. Equal counts are
    // skipped, since yaz goes to the disk.
    if (tercihler_.tamsayi(TercihAnahtari::sonGorulenYetki).value_or(0) != *bekleyen)
        tercihler_.yaz(TercihAnahtari::sonGorulenYetki, *bekleyen);
}

void OrtakYetkiRozeti::izle(const std::optional<QString>& kullaniciId)
{
    if (kullaniciId && kullaniciId == izlenen_)
        return;
    gorev_.iptal();
    // The first user after a start keeps the stored count, so grants told before the restart are
    // not told again. A change of user or a sign-out sets it to 0.
    if (std::exchange(izlenen_, kullaniciId) || !kullaniciId)
        bekleyenAyarla(0);
    if (kullaniciId)
        gorev_.degistir(izleyici());
}

Gorev<void> OrtakYetkiRozeti::izleyici()
{
    for (;;) {
        co_await denetle();
        co_await ilkBiten(saat_.bekle(araMs), uygulamaOneGelene());
    }
}

Gorev<void> OrtakYetkiRozeti::denetle()
{
    // A failed look returns before this 0 is used; passed on, it would withdraw the notification
    // and forget what was seen.
    int sayi = 0;
    try {
        sayi = co_await servisler_.baglanti().ortakBekleyenYetkiSayisi();
    } catch (const KovenarHatasi&) {
        // The next look may succeed.
        co_return;
    }
    // With 1 stored, 3 is told and then stored; another 3 stays silent.
    if (sayi > tercihler_.tamsayi(TercihAnahtari::sonGorulenYetki).value_or(0)) {
        const QString govde =
            sayi == 1 ? u"Bir kart sahibi size e-imza yetkisi verdi. Hesabım'da kabul edin ya da reddedin."_s
                      : QString::number(sayi) +
                            u" e-imza yetkisi onayınızı bekliyor. Hesabım'da kabul edin ya da reddedin."_s;
        gosterici_.goster({.baslik = u"Ortak e-İmza yetkisi onayınızı bekliyor"_s,
                           .govde = govde,
                           .bilesen = Bilesen::hesap,
                           .yenidenBaglanEylemi = false,
                           .kimlik = bildirimKimligi});
    }
    bekleyenAyarla(sayi);
}

} // namespace kovenar::arayuz
