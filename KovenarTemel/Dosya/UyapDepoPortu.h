#pragma once

#include <QByteArray>
#include <QString>

#include <optional>
#include <utility>

namespace kovenar {

// What reading a stored file gave. Only `yok` means that nothing was ever stored.
struct DepoOkuma
{
    enum class Durum { veri, yok, erisilemedi, bozuk };

    Durum durum = Durum::yok;
    QByteArray veri;

    DepoOkuma(Durum neden)
        : durum(neden)
    {}
    DepoOkuma(QByteArray okunan)
        : durum(Durum::veri)
        , veri(std::move(okunan))
    {}
    // For callers that need not know why there are none.
    std::optional<QByteArray> varsa() const
    {
        return durum == Durum::veri ? std::optional(veri) : std::nullopt;
    }
    bool operator==(const DepoOkuma&) const = default;
};

// Files by name, for any thread. Nothing throws; writing and removing answer whether they worked, and
// removing what is not there does.
class UyapDepoPortu
{
public:
    virtual ~UyapDepoPortu() = default;
    virtual DepoOkuma oku(const QString& ad) const = 0;
    virtual bool yaz(const QString& ad, const QByteArray& veri) = 0;
    virtual bool sil(const QString& ad) = 0;
};

} // namespace kovenar
