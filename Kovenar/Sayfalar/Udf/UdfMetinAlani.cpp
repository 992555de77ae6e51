#include "Kovenar/Sayfalar/Udf/UdfMetinAlani.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QEvent>
#include <QMimeData>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

// Written out only when somebody pastes: on X11 every change of the selection is a copy.
class Kopya : public QMimeData
{
public:
    explicit Kopya(QList<UdfBlok> bloklar)
        : bloklar_(std::move(bloklar))
    {}
    QStringList formats() const override { return {UdfMetinAlani::panoTuru, u"text/plain"_s}; }

protected:
    QVariant retrieveData(const QString& tur, QMetaType) const override
    {
        if (tur == UdfMetinAlani::panoTuru)
            return UdfXmlYazici::yaz({.bloklar = bloklar_}).toUtf8();
        return tur == u"text/plain" ? UdfMetinCozucu::duzMetin(bloklar_) : QVariant();
    }

private:
    QList<UdfBlok> bloklar_;
};

} // namespace

UdfMetinAlani::UdfMetinAlani(UdfMetni& metin)
    : metin_(metin)
{
    setAccessibleName(u"Belge metni"_s);
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setContextMenuPolicy(Qt::NoContextMenu);
    setMinimumSize(1, 1);
    QPalette renkler;
    renkler.setColor(QPalette::Base, Qt::white);
    renkler.setColor(QPalette::Window, Qt::white);
    renkler.setColor(QPalette::Text, Qt::black);
    renkler.setColor(QPalette::Highlight, QColor::fromRgbF(0.93F, 0.78F, 0.82F));
    renkler.setColor(QPalette::HighlightedText, Qt::black);
    setPalette(renkler);
    // At the text's own width, or all of it would be laid out twice.
    setLineWrapMode(QTextEdit::FixedPixelWidth);
    setLineWrapColumnOrWidth(qRound(metin.textWidth()));
    setDocument(&metin);
    setCursorWidth(int(udfBirimi));
}

QMimeData* UdfMetinAlani::createMimeDataFromSelection() const
{
    return new Kopya(UdfMetinCozucu::secilenBloklar(textCursor()));
}

void UdfMetinAlani::changeEvent(QEvent* olay)
{
    // Qt would make the interface's font the text's.
    if (olay->type() != QEvent::FontChange && olay->type() != QEvent::ApplicationFontChange)
        QTextEdit::changeEvent(olay);
}

} // namespace kovenar::arayuz
