#pragma once

#include <QImage>
#include <QList>

#include <memory>

namespace kovenar::arayuz {

// The pages of a PDF, a scan or a picture. For any thread; drawing takes long.
class SayfaKaynagi
{
public:
    // Nothing when the bytes are no readable document of this kind. Throws KovenarHatasi while another PDF
    // keeps the library busy.
    static std::shared_ptr<SayfaKaynagi> ac(const QByteArray& veri, const QString& tur);
    virtual ~SayfaKaynagi() = default;

    // In any unit. A scan's true shape is known only once it is drawn.
    const QList<QSizeF>& boyutlar() const { return boyutlar_; }
    // As large as fits into `sinir`; null when the page is damaged.
    virtual QImage ciz(int sayfa, QSize sinir) const = 0;
    // What can be read of it aloud; nothing of a scan.
    virtual QString metin(int sayfa) const = 0;

protected:
    QList<QSizeF> boyutlar_;
};

} // namespace kovenar::arayuz
