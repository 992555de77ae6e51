#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;

// One assistant, the button that connects it, and what came of that. `kisa`: without its last use.
class AsistanSatiri : public QWidget
{
    Q_OBJECT
public:
    AsistanSatiri(const ArayuzOrtami& ortam, AsistanTuru tur, bool kisa);

private:
    struct Gorunum
    {
        AsistanDurumu durum;
        std::optional<AsistanTuru> calisan;
        std::optional<AsistanEylemSonucu> sonuc;
        bool operator==(const Gorunum&) const = default;
    };

    void goster();
    QString ayrinti() const;
    QWidget* eylemDugmesi();

    UygulamaModeli& model_;
    SaatPortu& saat_;
    const AsistanTuru tur_;
    const bool kisa_;
    Bolge* bolge_;
    std::optional<Gorunum> gosterilen_;
};

QWidget* asistanKarti(const ArayuzOrtami& ortam, const QList<AsistanTuru>& turler, bool kisa);

} // namespace kovenar::arayuz
