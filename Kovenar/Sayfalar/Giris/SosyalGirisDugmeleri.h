#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "KovenarAlan/Hesap/GirisKayitlari.h"

#include <QAbstractButton>
#include <QSet>

#include <functional>

namespace kovenar::arayuz {

// "… ile devam et", with the provider's own mark and colours.
class SaglayiciDugmesi : public QAbstractButton
{
    Q_OBJECT
public:
    explicit SaglayiciDugmesi(SosyalGirdi::Saglayici saglayici);

    // Disabled, with the spinner in place of the mark.
    void mesgulAyarla(bool mesgul);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;

private:
    int icerikEni() const;

    SosyalGirdi::Saglayici saglayici_;
    QWidget* bekleme_ = nullptr;
};

// The buttons of the providers on offer; under one whose page is open in the browser, the way to give up.
class SosyalGirisDugmeleri : public QWidget
{
    Q_OBJECT
public:
    using Eylem = std::function<void(SosyalGirdi::Saglayici)>;

    SosyalGirisDugmeleri(const QList<SosyalGirdi::Saglayici>& saglayicilar, const Eylem& baslat,
                         const Eylem& vazgec);
    void goster(const QSet<SosyalGirdi::Saglayici>& tarayicida);

private:
    struct Satir
    {
        SosyalGirdi::Saglayici saglayici;
        SaglayiciDugmesi* dugme;
        QWidget* bekleyen;
    };
    QList<Satir> satirlar_;
};

} // namespace kovenar::arayuz
