#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"

namespace kovenar::arayuz {

// The event editor. It is rejected when it closes without a change, which it can't while a request runs.
class EtkinlikPenceresi : public SayfaPenceresi
{
    Q_OBJECT
public:
    EtkinlikPenceresi(QWidget* ust, PanelServisleri& servisler, EtkinlikAcilisi acilis,
                      QList<Takvim> takvimler);
    ~EtkinlikPenceresi() override;

    const EtkinlikModeli& model() const { return model_; }
    void reject() override;

Q_SIGNALS:
    // Saved or deleted, with the notice for the page.
    void degisti(const QString& ileti);

private:
    void goster();
    void formuGoster();

    EtkinlikModeli model_;
    QWidget* kapat_;
    Bolge* icerik_;
    std::optional<EtkinlikModeli::Durum> gosterilen_;
};

} // namespace kovenar::arayuz
