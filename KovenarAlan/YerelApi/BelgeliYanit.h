#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// An answer whose "base64" may still be bytes: as text in a JSON value, a document takes nearly three times
// its size before it is written out once more.
struct BelgeliYanit
{
    YerelYanit yanit;
    std::optional<QByteArray> belge;

    BelgeliYanit(YerelYanit yanit_, std::optional<QByteArray> belge_ = {})
        : yanit(std::move(yanit_))
        , belge(std::move(belge_))
    {}

    // The body's JSON text, with the bytes in their place.
    QByteArray govdeMetni() const;
};

// The same answer with the document as text.
Gorev<YerelYanit> metinle(Gorev<BelgeliYanit> istek);

} // namespace kovenar
