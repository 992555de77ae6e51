#pragma once

#include <QTextEdit>

namespace kovenar::arayuz {

// A text to read and to quote from, with the mouse or the keyboard. A quotation takes neither marks nor the
// reading font and its wide lines into a petition or a mail.
class OkunanMetin : public QTextEdit
{
    Q_OBJECT
public:
    OkunanMetin();

protected:
    QMimeData* createMimeDataFromSelection() const override;
};

} // namespace kovenar::arayuz
