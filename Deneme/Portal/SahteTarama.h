#pragma once

#include <QStringList>

namespace kovenar::deneme {

// A black-and-white TIFF with a fax's two resolutions, as from a typewriter that has only capitals. Each
// list of lines is a page.
QByteArray sahteTarama(const QList<QStringList>& sayfalar);

} // namespace kovenar::deneme
