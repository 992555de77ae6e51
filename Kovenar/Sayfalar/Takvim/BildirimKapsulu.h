#pragma once

#include <QVariantAnimation>
#include <QWidget>

class QLabel;

namespace kovenar::arayuz {

// A short notice that slides in at the bottom of a page.
class BildirimKapsulu : public QWidget
{
    Q_OBJECT
public:
    explicit BildirimKapsulu(QWidget* sayfa);

    // The empty text takes it away.
    void goster(const QString& ileti);
    // After the page has changed its size.
    void yerlestir();

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString ileti_;
    QLabel* yazi_;
    QVariantAnimation gecis_;
};

} // namespace kovenar::arayuz
