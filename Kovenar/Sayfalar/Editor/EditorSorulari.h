#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QStringList>

class QWidget;

// What the editor asks the user, each over the window of `ust`.
namespace kovenar::arayuz {

// A path that ends in ".udf", and may be replaced; nothing when the user gave up.
Gorev<std::optional<QString>> udfKayitYeriSor(QWidget* ust, QString baslik, QString oneri);
Gorev<QStringList> acilacakUdfleriSor(QWidget* ust, QString klasor);

enum class KapatmaKarari { kaydet, kaydetme, vazgec };
Gorev<KapatmaKarari> kapatmadanSor(QWidget* ust, QString belgeAdi);

// Stays until the user closes it.
void uyariGoster(QWidget* ust, const QString& baslik, const QString& metin);

} // namespace kovenar::arayuz
