#pragma once

#include "Kovenar/Model/Sayfa.h"

#include <QAbstractButton>

namespace kovenar::arayuz {

class DurumNoktasi;

// A page in the sidebar: symbol, title, how many things wait there, and its component's state. In the narrow
// rail only the symbol with the state at its corner.
class KenarCubuguSatiri : public QAbstractButton
{
    Q_OBJECT
public:
    KenarCubuguSatiri(Sayfa sayfa, bool dar);

    Sayfa sayfa() const { return sayfa_; }
    bool secili() const { return secili_; }
    void goster(bool secili, std::optional<BaglantiDurumu> durum, int bekleyen);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;

private:
    void yerlestir();

    Sayfa sayfa_;
    bool dar_;
    bool secili_ = false;
    std::optional<BaglantiDurumu> durum_;
    int bekleyen_ = 0;
    DurumNoktasi* nokta_;
    QWidget* sayi_ = nullptr;
};

// Who is signed in; a click opens the account's page.
class HesapKarti : public QAbstractButton
{
    Q_OBJECT
public:
    HesapKarti(const QString& ad, const QString& eposta, const QString& basHarfler, bool dar);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString ad_, eposta_, basHarfler_;
    bool dar_;
};

} // namespace kovenar::arayuz
