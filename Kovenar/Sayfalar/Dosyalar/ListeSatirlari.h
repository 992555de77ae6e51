#pragma once

#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayiciModeli.h"

#include <QAbstractButton>

// The browsers' rows paint themselves and are filled anew in place: a key in the search makes no widgets.
namespace kovenar::arayuz {

class Dugme;
class Etiket;

class ListeSatiri : public QAbstractButton
{
    Q_OBJECT
public:
    explicit ListeSatiri(int boy);

protected:
    void zeminiCiz(QPainter& ressam, const QRect& yer) const;
    void keyPressEvent(QKeyEvent* olay) override;
};

class DosyaDugmesi : public ListeSatiri
{
    Q_OBJECT
public:
    explicit DosyaDugmesi(bool ilk);

    const DosyaSatiri& satir() const { return satir_; }
    void ayarla(const DosyaSatiri& satir, bool acik);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    const bool ilk_;
    DosyaSatiri satir_;
    bool acik_ = false;
};

class EvrakDugmesi : public ListeSatiri
{
    Q_OBJECT
public:
    EvrakDugmesi();

    const EvrakSatiri& satir() const { return satir_; }
    void ayarla(const EvrakSatiri& satir, bool aciliyor, bool kilitli);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    EvrakSatiri satir_;
    bool kilitli_ = false;
    QWidget* bekleme_ = nullptr;
};

// Under a list: how much of it is shown, and the button for more.
class SayfaAltBilgisi : public QWidget
{
    Q_OBJECT
public:
    // `birim`: what is counted.
    SayfaAltBilgisi(QString birim, std::function<void()> dahaFazla);

    void ayarla(qsizetype gosterilen, qsizetype toplam, const QString& bulunamadi);

private:
    void soyle();

    const QString birim_;
    Etiket* sayi_;
    Dugme* daha_;
    QString soylenen_;
};

} // namespace kovenar::arayuz
