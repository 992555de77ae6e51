#pragma once

#include <QByteArrayView>
#include <QString>

// What the bytes of a document tell of themselves, whatever the answer that brought them says.
namespace kovenar::BelgeBicimi {

// Whether they begin as a document does. Only such bytes are stored, counted and passed on as one.
bool taninir(QByteArrayView veri);
// Their media type; empty where several formats begin alike, as archives do.
QString icerikTuru(QByteArrayView veri);
// Whether they are a document whose end is there too. For answers in which nothing else would show a cut.
bool butun(QByteArrayView veri);

} // namespace kovenar::BelgeBicimi
