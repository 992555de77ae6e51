#pragma once

#include <QString>

namespace kovenar::hizmet {

// An advisory lock on a folder, which goes with this object or with its process.
class KlasorKilidi
{
public:
    enum class Tur {
        ortak,   // waits for a sole holder
        tek,     // waits for every holder
        bossaTek // does not wait
    };

    KlasorKilidi(const QString& klasor, Tur tur);
    KlasorKilidi(const KlasorKilidi&) = delete;
    KlasorKilidi& operator=(const KlasorKilidi&) = delete;
    ~KlasorKilidi();

    // False also where the file system knows no locks.
    bool baskasinda() const { return baskasinda_; }

private:
    int fd_;
    bool baskasinda_;
};

} // namespace kovenar::hizmet
