#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Bulut/BulutIzleyici.h"

namespace kovenar::arayuz {

// An identity that this computer or the cloud knows.
struct BulutSatiri
{
    QString tcMaske;
    std::optional<QString> ad;
    hizmet::ArsivTuru tur;
    // None while it is not in the cloud.
    std::optional<QString> kimlikId;
    QString durum;
    bool operator==(const BulutSatiri&) const = default;
};

// This computer's identities, then those that only the synchronisation or only the server knows.
QList<BulutSatiri> bulutSatirlari(const QList<hizmet::ArsivKimlikBilgisi>& yerel,
                                  const hizmet::BulutOzeti& ozet);

// The settings of the cloud archive: the switch, the quota, whose data it holds, and deleting it.
class BulutArsivBolumu : public Bolge
{
    Q_OBJECT
public:
    explicit BulutArsivBolumu(const ArayuzOrtami& ortam);

private:
    void yenile();
    QList<Oge> durumSatirlari();
    Oge kimlikSatiri(const BulutSatiri& satir);
    Gorev<void> yereliIzle();
    Gorev<void> sil(BulutSatiri satir);

    QList<hizmet::ArsivKimlikBilgisi> yerel_;
    std::optional<QString> hata_;
    QSet<QString> silinenler_; // on their way
    bool sunucuSoruldu_ = false;
    BulutIzleyici ozet_;
    GorevKapsami kapsam_;
};

// Null without an archive.
QWidget* bulutArsivBolumu(const ArayuzOrtami& ortam);

} // namespace kovenar::arayuz
