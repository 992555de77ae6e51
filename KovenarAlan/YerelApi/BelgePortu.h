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

    BelgeliYanit(YerelYanit yanit_,
                 std::optional<QByteArray> belge_ = {}) // NOLINT(google-explicit-constructor)
        : yanit(std::move(yanit_))
        , belge(std::move(belge_))
    {}

    // The body's JSON text, with the bytes in their place.
    QByteArray govdeMetni() const;
};

// A portal's port may also be this.
class BelgePortu
{
public:
    virtual ~BelgePortu() = default;
    // The port's request for one document.
    virtual Gorev<BelgeliYanit> belgeIste(JSONDegeri govde, IstekBaglami baglam) = 0;

protected:
    // The same answer for those who call `isle`.
    Gorev<YerelYanit> belgeyiMetinleIste(JSONDegeri govde, IstekBaglami baglam);
};

} // namespace kovenar
