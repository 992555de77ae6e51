#pragma once

#include <QByteArrayView>
#include <QString>

// What the bytes of a document tell of themselves, whatever the answer that brought them says.
namespace kovenar::BelgeBicimi {

// Whether they are certainly a document, and neither a page nor a message in its place. Only such bytes are
// stored unasked.
bool taninir(QByteArrayView veri);
// Whether they read as plain text, markup included: a document, a page or a message.
bool metinMi(QByteArrayView veri);
// Their media type; empty where several formats begin alike, as archives do.
QString icerikTuru(QByteArrayView veri);
// Whether the end of a document is certainly missing. For answers in which nothing else would show a cut.
bool yarim(QByteArrayView veri);
// Whether it would show when the end was missing.
bool sonuBelli(QByteArrayView veri);

} // namespace kovenar::BelgeBicimi
