#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"
#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/GorevKapsami.h"

namespace kovenar::arayuz {

// The way from the services to the user: notifications, and the question for the card's PIN. Lives longer
// than everyone who asks through it.
class ArayuzKoprusu : public BildirimPortu, public PinPortu
{
public:
    explicit ArayuzKoprusu(SaatPortu& saat);

    // Begins with the given events.
    Akis<UygulamaOlayi> olayAkisi(const QList<UygulamaOlayi>& ilkOlaylar);
    void yayinla(const UygulamaOlayi& olay) { olaylar_.yayinla(olay); }

    Gorev<void> bildir(Bildirim bildirim) override;

    // A newer request ends the one that waits. Ends by itself after two minutes, whether anyone shows it or
    // not.
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata) override;
    bool pinBekliyor() const { return bekleyenPin_.has_value(); }
    // Both act on the request with this id only: a late answer never reaches a newer one.
    void pinYanitla(QUuid id, const QString& pin, bool hatirla);
    void pinIstegiKapat(QUuid id, bool zamanAsimi);
    void bekleyenPiniBitir(const KovenarHatasi& hata);

private:
    struct BekleyenPin
    {
        QUuid id;
        Bekleyis<PinYaniti> yanit;
    };

    std::optional<Bekleyis<PinYaniti>> bekleyeniAl();
    Gorev<void> sureDolunca(QUuid id);

    SaatPortu& saat_;
    Yayin<UygulamaOlayi> olaylar_;
    std::optional<BekleyenPin> bekleyenPin_;
    GorevKutusu sure_;
};

} // namespace kovenar::arayuz
