#include "EkranOrnegi.h"

#include "Deneme/Dongu.h"

#include <QLabel>
#include <QLineEdit>
#include <QTimer>

namespace kovenar::ornekler {

namespace {

std::unique_ptr<OnizlemeOrtami>& ortamYeri()
{
    static std::unique_ptr<OnizlemeOrtami> onizleme;
    return onizleme;
}

template <class P, class F>
P* bul(const QWidget* pencere, F uyar)
{
    for (P* aday : pencere->findChildren<P*>()) {
        if (aday->isVisible() && aday->isEnabled() && uyar(*aday))
            return aday;
    }
    return nullptr;
}

template <class F>
auto gelince(const QString& ad, F ara)
{
    deneme::dondur();
    if (!QTest::qWaitFor([&] { return ara() != nullptr; }, 30'000))
        qCritical().noquote() << "Not on the screen:" << ad;
    return ara();
}

} // namespace

OnizlemeOrtami& ortamKur(Senaryo senaryo, SaatPortu* saat)
{
    return *(ortamYeri() = std::make_unique<OnizlemeOrtami>(senaryo, saat));
}

OnizlemeOrtami& acikOrtam()
{
    return *ortamYeri();
}

QWidget* sayfaPenceresi(Sayfa sayfa, Senaryo senaryo, const Hazirlik& hazirla)
{
    auto& onizleme = ortamKur(senaryo);
    if (hazirla)
        hazirla(onizleme);
    onizleme.model.secilenSayfa.ata(sayfa);
    onizleme.baslat();
    return new AnaPencere(onizleme.ortam);
}

std::function<QWidget*()> sayfada(Sayfa sayfa, Hazirlik hazirla, Senaryo senaryo)
{
    return [=] { return sayfaPenceresi(sayfa, senaryo, hazirla); };
}

void bas(QWidget* pencere, const QString& ad)
{
    const auto adiBu = [&](const QAbstractButton& d) { return d.accessibleName() == ad || d.text() == ad; };
    const auto boyleBaslar = [&](const QAbstractButton& d) {
        return d.accessibleName().startsWith(ad) || d.text().startsWith(ad);
    };
    auto* dugme = gelince(ad, [&] {
        auto* tam = bul<QAbstractButton>(pencere, adiBu);
        return tam ? tam : bul<QAbstractButton>(pencere, boyleBaslar);
    });
    if (dugme)
        dugme->click();
}

std::function<void(QWidget*)> sirayla(QStringList dugmeler)
{
    return [=](QWidget* pencere) {
        for (const QString& ad : dugmeler)
            bas(pencere, ad);
    };
}

void doldur(QWidget* pencere, const QString& alan, const QString& yazi)
{
    const auto adiBu = [&](const QLineEdit& aday) { return aday.accessibleName() == alan; };
    if (auto* bulunan = gelince(alan, [&] { return bul<QLineEdit>(pencere, adiBu); }))
        bulunan->setText(yazi);
}

std::function<void(QWidget*)> yazincaya(QString yazi)
{
    return [=](QWidget* pencere) {
        gelince(yazi, [&] {
            return bul<QLabel>(pencere, [&](const QLabel& e) { return e.text().contains(yazi); });
        });
    };
}

void sayfacigaGec(QWidget* pencere)
{
    QTimer::singleShot(60, pencere, [pencere] {
        if (auto* sayfacik = pencere->findChild<SayfaPenceresi*>())
            sayfacik->activateWindow();
    });
}

} // namespace kovenar::ornekler
