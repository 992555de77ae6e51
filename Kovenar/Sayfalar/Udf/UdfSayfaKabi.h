#pragma once

#include "Kovenar/Sayfalar/Udf/UdfMetinAlani.h"

#include <QGraphicsView>
#include <QTimer>

namespace kovenar::arayuz {

// A document on one sheet that grows with its text, with header and footer, in an area that scrolls and
// magnifies. The body is a text field as tall as its text.
class UdfSayfaKabi : public QGraphicsView
{
    Q_OBJECT
public:
    // Takes the field over. `cevre`: the least room around the paper, in points.
    UdfSayfaKabi(UdfMetinAlani* alan, int cevre);

    // Page format, header and footer; the body is in the field's text already.
    void sayfaAyarla(const uyap::UdfBelge& belge);

    UdfMetinAlani* alan() const { return alan_; }
    // In points, from the top left corner of all that scrolls.
    QRectF kagit() const;
    QRectF govde() const;

    double buyutme() const { return buyutme_; }
    void buyut(double buyutme);
    // As large as real paper where there is room, until the user magnifies.
    void gercekBoyaSigdir();

protected:
    void drawBackground(QPainter* ressam, const QRectF& alan) override;
    void resizeEvent(QResizeEvent* olay) override;
    void wheelEvent(QWheelEvent* olay) override;
    void focusInEvent(QFocusEvent* olay) override;
    void keyPressEvent(QKeyEvent* olay) override;
    void inputMethodEvent(QInputMethodEvent* olay) override;
    void mousePressEvent(QMouseEvent* olay) override;
    void contextMenuEvent(QContextMenuEvent* olay) override;
    bool event(QEvent* olay) override;
    bool viewportEvent(QEvent* olay) override;

private:
    void olcekle(double buyutme);
    void yerlestir();
    void imleciGoster();
    void sayfaAtla(int yon, bool secerek);

    UdfMetinAlani* alan_;
    QGraphicsProxyWidget* vekil_;
    const int cevre_;
    uyap::UdfSayfa sayfa_;
    std::unique_ptr<UdfMetni> ust_, alt_;
    QRectF kagit_;
    double metinBoyu_ = 0;
    double buyutme_ = 1;
    bool sigdiriliyor_ = false;
    // Both wait for the event loop: the text tells of its changes in the middle of its layout.
    QTimer yerlesim_, imlecIzi_;
};

} // namespace kovenar::arayuz
