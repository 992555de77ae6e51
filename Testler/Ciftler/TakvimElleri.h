/*
 * Lets tests work widgets through their accessible names, the mouse and the keyboard, instead of
 * through pointers to private controls. Most helpers run the event loop after acting, so the
 * effects of a press are there when they return.
 */
#pragma once

#include "Deneme/Dongu.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QAbstractButton>
#include <QAccessible>
#include <QApplication>
#include <QTest>

namespace kovenar::deneme {

// Finds and presses things as a user does: by what they say.

inline QString okunanAd(const QWidget* parca)
{
    const auto* dugme = qobject_cast<const QAbstractButton*>(parca);
    // An accessible name wins over a button's text; no widget gives an empty name, which covers
    // the case that nothing has the focus.
    return !parca                                       ? QString()
           : dugme && parca->accessibleName().isEmpty() ? dugme->text()
                                                        : parca->accessibleName();
}

template <class P>
P* gorunen(const QWidget* ust, const QString& ad = {})
{
    for (P* aday : ust->findChildren<P*>()) {
        // Hidden matches are skipped, and without a name the first visible widget of the type will
        // do.
        if (aday->isVisible() && (ad.isEmpty() || okunanAd(aday) == ad))
            return aday;
    }
    return nullptr;
}

// What a screen reader finds in a painted view.
inline QList<QAccessibleInterface*> okunanlar(QWidget* yuzey, const QString& adinBasi = {})
{
    QList<QAccessibleInterface*> ogeler;
    const auto* erisim = QAccessible::queryAccessibleInterface(yuzey);
    // Only direct children are looked at; without a prefix all of them are returned.
    for (int sira = 0; erisim && sira < erisim->childCount(); ++sira) {
        if (erisim->child(sira)->text(QAccessible::Name).startsWith(adinBasi))
            ogeler << erisim->child(sira);
    }
    return ogeler;
}

inline void ustuneTikla(QWidget* yuzey, const QAccessibleInterface* oge)
{
    // The element's rectangle is in screen coordinates, while the click needs the widget's own.
    QTest::mouseClick(yuzey, Qt::LeftButton, {}, yuzey->mapFromGlobal(oge->rect().center()));
    dondur();
}

// These go to whatever has the keyboard.
inline void tusla(Qt::Key tus, Qt::KeyboardModifiers ek = {})
{
    QTest::keyClick(QApplication::focusWidget(), tus, ek);
    dondur();
}

inline void yaz(const char* harfler)
{
    for (; *harfler; ++harfler)
        QTest::keyClick(QApplication::focusWidget(), *harfler);
    dondur();
}

// Tab, until that control has the keyboard.
inline bool sekmeyleGit(const QString& ad)
{
    // The limit of 80 keeps a name that can't be reached from looping for good; the result then is
    // false.
    for (int adim = 0; adim < 80 && okunanAd(QApplication::focusWidget()) != ad; ++adim)
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    dondur();
    return okunanAd(QApplication::focusWidget()) == ad;
}

} // namespace kovenar::deneme
