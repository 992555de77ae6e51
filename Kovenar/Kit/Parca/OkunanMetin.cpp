/*
 * Makes a frameless, transparent text view that allows only selection and passes on plain text
 * when copied or dragged.
 */
#include "Kovenar/Kit/Parca/OkunanMetin.h"

#include <QMimeData>
#include <QTextDocumentFragment>

namespace kovenar::arayuz {

OkunanMetin::OkunanMetin()
{
    setReadOnly(true);
    setFrameShape(QFrame::NoFrame);
    // Has to follow `setReadOnly`, which sets these flags itself and would leave out the keyboard.
    setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    viewport()->setAutoFillBackground(false);
}

QMimeData* OkunanMetin::createMimeDataFromSelection() const
{
    auto* veri = new QMimeData;
    veri->setText(textCursor().selection().toPlainText());
    return veri;
}

} // namespace kovenar::arayuz
