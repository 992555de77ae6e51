#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

// The one request for something that counts. The one before it ends where it waits, and none of its code
// runs any more, whenever its answer comes.
class SonIstek
{
public:
    void baslat(Gorev<void> istek) { kapsam_.emplace().baslat(std::move(istek)); }
    void birak() { kapsam_.reset(); }
    bool suruyor() const { return kapsam_ && !kapsam_->bos(); }

private:
    std::optional<GorevKapsami> kapsam_;
};

// Inside a catch block: the server's error, or one with this message.
inline KovenarHatasi yakalananHata(const QString& yedekIleti)
{
    try {
        throw;
    } catch (const KovenarHatasi& hata) {
        return hata;
    } catch (...) {
        return {u"AG"_s, yedekIleti, 500};
    }
}

} // namespace kovenar::arayuz
