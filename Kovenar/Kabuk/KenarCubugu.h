#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

class KenarCubuguSatiri;

// The pages on offer, in their groups, and the account below them.
class KenarCubugu : public QWidget
{
    Q_OBJECT
public:
    static constexpr int genislik = 232;
    static constexpr int darGenislik = 48;

    explicit KenarCubugu(const ArayuzOrtami& ortam);

    // A rail of symbols, where the page needs the room.
    void darAyarla(bool dar);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    struct Grup
    {
        SayfaGrubu grup;
        QString baslik;
        QList<Sayfa> sayfalar;
        bool operator==(const Grup&) const = default;
    };
    struct Yapi
    {
        QList<Grup> gruplar;
        std::optional<HesapGorunumu> hesap;
        bool dar = false;
        bool operator==(const Yapi&) const = default;
    };

    void goster();
    Yapi yapi() const;
    void kur();
    QLayout* grupDuzeni(const Grup& grup);
    QWidget* hesapParcasi();

    ArayuzOrtami ortam_;
    bool dar_ = false;
    std::optional<Yapi> kurulu_;
    QList<KenarCubuguSatiri*> satirlar_;
    Bolge* bolge_;
    Abonelik yetkiAboneligi_;
};

} // namespace kovenar::arayuz
