#pragma once

#include "Kovenar/Sayfalar/Belge/SayfaKaynagi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QAbstractScrollArea>
#include <QHash>
#include <QImage>

namespace kovenar::arayuz {

// Pages below each other, as wide as the view until they are enlarged. Only those in sight are drawn, beside
// the main thread, and only they and their neighbours are kept.
class HizliBakis : public QAbstractScrollArea
{
    Q_OBJECT
public:
    explicit HizliBakis(std::shared_ptr<const SayfaKaynagi> kaynak);

    // Everything in sight has been drawn.
    bool hazir() const { return !eksikSayfa(); }
    // 1: as wide as the view. What stands in the middle stays there.
    void buyut(double buyutme);

    int sayfaSayisi() const { return int(kaynak_->boyutlar().size()); }
    // The one in the middle of the view.
    int sayfa() const;
    void sayfayaGit(int sayfa);
    // Read beside the main thread.
    Gorev<QString> sayfaMetni(int sayfa) const;

protected:
    void paintEvent(QPaintEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;
    void keyPressEvent(QKeyEvent* olay) override;
    void wheelEvent(QWheelEvent* olay) override;
    void mouseDoubleClickEvent(QMouseEvent* olay) override;
    bool viewportEvent(QEvent* olay) override;

private:
    QSize sinir() const;
    void yerlestir();
    // In the view; the second is behind the last.
    std::pair<int, int> gorunenler() const;
    std::optional<int> eksikSayfa() const;
    Gorev<void> eksikleriCiz();
    void sayfaNoYaz(QPainter& ressam) const;

    const std::shared_ptr<const SayfaKaynagi> kaynak_;
    QList<QRect> yerler_;
    QHash<int, QImage> resimler_, kucukler_;
    QSize sinir_;
    double buyutme_ = 1;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
