#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QStringList>

class QFileDialog;

namespace kovenar::arayuz {

// Opens the dialog over its window, and deletes it when it is done. Empty when the user gave up.
Gorev<QStringList> secilenDosyalar(QFileDialog* secici);

// The same for saving, with the file name `oneri`: a path that ends in `uzanti`, and may be replaced.
// "Cevap 2025/412" means no folder "Cevap 2025".
Gorev<std::optional<QString>> kayitYeriSor(QFileDialog* secici, QString oneri, QString uzanti = {});

} // namespace kovenar::arayuz
