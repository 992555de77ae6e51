#pragma once

#include "KovenarTemel/Dosya/UyapDepoPortu.h"

namespace kovenar {

// Plain files in one folder. A name may lead into a folder below it, which must exist, but never out.
class DosyaDeposu : public UyapDepoPortu
{
public:
    // Makes the folder; a failure shows at the first write.
    explicit DosyaDeposu(QString klasor);

    const QString& klasor() const { return klasor_; }

    DepoOkuma oku(const QString& ad) const override;
    bool yaz(const QString& ad, const QByteArray& veri) override;
    bool sil(const QString& ad) override;

private:
    std::optional<QString> yol(const QString& ad) const;

    QString klasor_;
};

} // namespace kovenar
