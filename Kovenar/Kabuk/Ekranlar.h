#pragma once

#include "Kovenar/Kabuk/ArayuzOrtami.h"

class QWidget;

namespace kovenar::arayuz {

class SayfaPenceresi;

// What the shell shows over or in place of the pages. Each is defined in a file of its own, beside its
// screen; the plain ones in Ekranlar/ stand in for those that are not written yet.

SayfaPenceresi* pinSayfasi(const ArayuzOrtami& ortam, const PinIstegi& istek, QWidget* ust);
// Closes only once its request has an answer.
SayfaPenceresi* mcpOnaySayfasi(const ArayuzOrtami& ortam, const McpOnayIstegi& istek, QWidget* ust);

QWidget* sihirbazEkrani(const ArayuzOrtami& ortam);
QWidget* ozelDurumEkrani(const ArayuzOrtami& ortam, const OzelDurum& durum);
QWidget* girisEkrani(const ArayuzOrtami& ortam, const QString& aciklama);

// Opens a document of the user's in an editor window.
void udfBelgesiniAc(const ArayuzOrtami& ortam, const QString& dosya);
// Before the program ends. False: the user wants to go on working. Without `sor` nobody is asked: what has a
// place is saved.
Gorev<bool> belgePencereleriniKapat(bool sor);

} // namespace kovenar::arayuz
