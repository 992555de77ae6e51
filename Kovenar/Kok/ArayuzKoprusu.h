#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

// How the services reach the user: notifications and questions for the card's PIN become events of the
// interface. One PIN request at a time; a newer one ends the older.
class ArayuzKoprusu final : public BildirimPortu, public PinPortu
{
public:
    explicit ArayuzKoprusu(SaatPortu& saat)
        : saat_(saat)
    {}

    // Begins with the given events.
    Akis<UygulamaOlayi> olayAkisi(const QList<UygulamaOlayi>& ilkOlaylar);
    void yayinla(const UygulamaOlayi& olay) { yayin_.yayinla(olay); }

    Gorev<void> bildir(Bildirim bildirim) override;
    // Ends by itself after 120 seconds, also when nobody listens.
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata) override;

    // Both only reach the request with this id.
    void pinGir(const QUuid& id, const QString& pin, bool hatirla);
    void pinIstegiKapat(const QUuid& id, bool zamanAsimi);
    bool pinBekliyorMu() const { return bekleyen_.has_value(); }

private:
    struct Bekleyen
    {
        QUuid id;
        Bekleyis<PinYaniti> yanit;
    };
    void bitir(const QUuid& id, const std::function<void(const Bekleyis<PinYaniti>&)>& yanitla);

    SaatPortu& saat_;
    Yayin<UygulamaOlayi> yayin_;
    std::optional<Bekleyen> bekleyen_;
};

} // namespace kovenar::arayuz
