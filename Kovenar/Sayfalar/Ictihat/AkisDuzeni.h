#pragma once

#include <QLayout>
#include <QWidget>

namespace kovenar::arayuz {

// Places its things from left to right in their own size, and goes on in the next line when the width ends.
class AkisDuzeni : public QLayout
{
public:
    explicit AkisDuzeni(int aralik);
    ~AkisDuzeni() override;

    void addItem(QLayoutItem* oge) override { ogeler_ << oge; }
    int count() const override { return int(ogeler_.size()); }
    QLayoutItem* itemAt(int sira) const override { return ogeler_.value(sira); }
    QLayoutItem* takeAt(int sira) override;

    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int genislik) const override { return olc(genislik).boyut.height(); }
    QSize sizeHint() const override { return olc(QWIDGETSIZE_MAX).boyut; }
    // What is too wide sticks out.
    QSize minimumSize() const override { return {0, sizeHint().height()}; }
    Qt::Orientations expandingDirections() const override { return Qt::Horizontal; }
    void setGeometry(const QRect& alan) override;

private:
    struct Olcu
    {
        QList<QRect> yerler;
        QSize boyut{0, 0};
    };
    Olcu olc(int genislik) const;

    int aralik_;
    QList<QLayoutItem*> ogeler_;
};

} // namespace kovenar::arayuz
