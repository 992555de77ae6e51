#pragma once

#include "Deneme/Dongu.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

#include <QAbstractButton>
#include <QClipboard>
#include <QGuiApplication>
#include <QLineEdit>
#include <QTest>

// What a user does on a screen, by the names that the screen gives its controls.

namespace kovenar::deneme {

// The shown control with this accessible name or, for a button, this text; null when there is none.
template <class P = QAbstractButton>
P* parcaBul(const QWidget* nerede, const QString& ad = {})
{
    for (P* aday : nerede->findChildren<P*>()) {
        const auto* dugme = qobject_cast<const QAbstractButton*>(aday);
        if (aday->isVisible() &&
            (ad.isEmpty() || aday->accessibleName() == ad || (dugme && dugme->text() == ad)))
            return aday;
    }
    return nullptr;
}

template <class P = QAbstractButton>
P& parca(const QWidget* nerede, const QString& ad = {})
{
    if (P* bulunan = parcaBul<P>(nerede, ad))
        return *bulunan;
    throw std::runtime_error("Not on the screen: " + ad.toStdString());
}

inline void tikla(const QWidget* nerede, const QString& ad)
{
    parca(nerede, ad).click();
    dondur();
}

inline void doldur(const QWidget* nerede, const QString& ad, const QString& yazi)
{
    parca<QLineEdit>(nerede, ad).setText(yazi);
    dondur();
}

inline void doldurVeGonder(const QWidget* nerede, const QString& ad, const QString& yazi)
{
    doldur(nerede, ad, yazi);
    QTest::keyClick(&parca<QLineEdit>(nerede, ad), Qt::Key_Return);
    dondur();
}

// Answers the sheet that is open, and gives what it asked.
inline QString yanitla(const QWidget* pencere, const QString& dugme)
{
    auto& sayfa = parca<arayuz::SayfaPenceresi>(pencere);
    const QString soru = sayfa.accessibleName();
    tikla(&sayfa, dugme);
    return soru;
}

inline QString pano()
{
    return QGuiApplication::clipboard()->text();
}

} // namespace kovenar::deneme
