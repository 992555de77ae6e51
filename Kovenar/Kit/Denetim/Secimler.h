#pragma once

#include "Kovenar/Kit/Tema/Yazi.h"

#include <QCheckBox>
#include <QRadioButton>

#include <functional>

namespace kovenar::arayuz {

// The switch: a tick box that looks like one.
class Anahtar : public QCheckBox
{
    Q_OBJECT
public:
    Anahtar(const QString& ad, bool acik);

    QSize sizeHint() const override { return {38, 22}; }
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    bool hitButton(const QPoint& yer) const override { return rect().contains(yer); }
    void paintEvent(QPaintEvent* olay) override;
};

Anahtar* anahtar(const QString& ad, bool acik, std::function<void(bool)> degisti = {});
QCheckBox* onayKutusu(const QString& yazi, bool secili, std::function<void(bool)> degisti = {},
                      Yazi bicim = Yazi::aciklama);
// A box or switch without a state of its own: a click only asks for the other value.
QCheckBox* istekKutusu(QCheckBox* kutu, bool etkin, std::function<void(bool)> istendi);
QRadioButton* secenek(const QString& yazi, bool secili, std::function<void()> secildi = {});

// Joined buttons of which one is chosen: few views or values that stand beside each other.
class SecimSeridi : public QWidget
{
    Q_OBJECT
public:
    SecimSeridi(const QString& ad, const QStringList& yazilar, int secili, bool genis);

    int secili() const { return secili_; }
    void sec(int sira);

Q_SIGNALS:
    // Only for the user's own choices.
    void secildi(int sira);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QList<QRadioButton*> dilimler_;
    int secili_ = -1;
};

// `genis`: the segments share the whole width.
SecimSeridi* secimSeridi(const QString& ad, const QStringList& yazilar, int secili,
                         std::function<void(int)> secildi = {}, bool genis = false);

} // namespace kovenar::arayuz
