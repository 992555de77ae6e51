#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QCache>
#include <QImage>
#include <QTextObjectInterface>

namespace kovenar::arayuz {

// The images in a text. Each carries its bytes in its own format, so Qt never looks for a file, and is
// decoded when it is first drawn. One that can't be decoded is an empty frame and keeps its bytes.
class UdfGorseli : public QObject, public QTextObjectInterface
{
    Q_OBJECT
    Q_INTERFACES(QTextObjectInterface)
public:
    static constexpr int nesneTuru = QTextFormat::UserObject;

    using QObject::QObject;

    // Drawn at most `enGenislik` points wide; the run keeps its size.
    static QTextCharFormat bicim(const uyap::UdfRun& run, double enGenislik);
    static uyap::UdfRun run(const QTextCharFormat& bicim);
    // For an image that is being put in: as large as asked for, or as it is, but no wider than the text.
    // Nothing for bytes that are no image.
    static std::optional<uyap::UdfRun> yeniRun(const QByteArray& veri, uyap::UdfBoyut istenen,
                                               double enGenislik);
    static QByteArray png(const QImage& resim);

    QSizeF intrinsicSize(QTextDocument* metin, int yer, const QTextFormat& bicim) override;
    void drawObject(QPainter* ressam, const QRectF& alan, QTextDocument* metin, int yer,
                    const QTextFormat& bicim) override;

private:
    QImage resim(const QTextFormat& bicim);
    bool bekler(QTextDocument& metin, const QTextFormat& bicim);

    QCache<quint64, QImage> resimler_{96 << 20};
    qint64 cozmeMs_ = 0; // since the window last moved on
};

} // namespace kovenar::arayuz
