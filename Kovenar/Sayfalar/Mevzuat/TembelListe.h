#pragma once

#include <QAbstractScrollArea>

#include <functional>
#include <map>

namespace kovenar::arayuz {

// A scrolling column of rows of any height, of which only those near the view exist. The others count with
// an estimate until they have been seen.
class TembelListe : public QAbstractScrollArea
{
    Q_OBJECT
public:
    struct Satirlar
    {
        int adet = 0;
        std::function<QWidget*(int sira)> olustur;
        std::function<int(int sira, int genislik)> tahminiBoy;
    };

    TembelListe(int enGenis, int yanPay);

    // Begins at the top.
    void goster(Satirlar satirlar);

protected:
    void resizeEvent(QResizeEvent* olay) override;
    void showEvent(QShowEvent* olay) override;
    void scrollContentsBy(int dx, int dy) override;
    void keyPressEvent(QKeyEvent* olay) override;
    bool focusNextPrevChild(bool ileri) override;

private:
    void tahminEt();
    void yerlestir();
    // Makes the rows around the view, and gives its top as it is with their true heights.
    int satirlariYap(int ust, bool sonda);
    void satirYap(int sira);
    void satirSil(QWidget* satir);
    void sekmeSirasiniKur();
    int yer(int sira) const;

    const int enGenis_, yanPay_;
    int en_ = 0;
    Satirlar satirlar_;
    QList<int> boylar_;
    std::map<int, QWidget*> canlilar_;
    bool yerlesiyor_ = false;
};

} // namespace kovenar::arayuz
