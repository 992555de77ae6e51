#pragma once

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Ortak/OrtakEylem.h"

// What the shared signature's sections are built of.
namespace kovenar::arayuz {

// Asks in a sheet over the widget's window.
Onay onaySayfasi(QWidget* ust);

// `ad` tells screen readers, and the focus, which of several buttons with one text this is.
Dugme* kucukDugme(const QString& yazi, const QString& simge, DugmeTuru tur, bool etkin,
                  std::function<void()> eylem, const QString& ad = {});

Etiket* ipucuMetni(const QString& yazi);
// Rows with hairlines between them.
QLayout* cizgiliListe(const QList<Oge>& satirlar);
// Set in, behind a bar in the brand colour.
QLayout* cubuklu(QLayout* icerik);
// Headings, a hairline, rows of cells. The first column takes the room that is left.
QLayout* tablo(const QStringList& basliklar, const QList<QList<Oge>>& satirlar);

} // namespace kovenar::arayuz
