#pragma once

#include "KovenarImza/Istasyon/HataSayaci.h"
#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar::imza {

// The station's side of pairing: one code at a time, for ten minutes, one computer and five wrong proofs.
class IstasyonEslesmesi
{
public:
    IstasyonEslesmesi(const IstasyonOrtami& ortam, HataSayaci& hatalar)
        : ortam_(ortam)
        , hatalar_(hatalar)
    {}

    JSONDegeri eslesmeKoduUret();
    void geriCek() { eslesme_.reset(); }
    // When the code on offer expires; nothing when there is none.
    std::optional<qint64> bitis() const;

    JsonDeger eslesmeBaslat(const QString& istasyonId, const QString& uzak);
    Gorev<JsonDeger> eslesmeTamamla(OrtakIleti ileti, QString uzak, OrtakKaynak kaynak);

private:
    struct Eslesme
    {
        QString kod;
        QByteArray tuz;
        QByteArray ozel;
        QByteArray acikSpki;
        qint64 bitis = 0;
        int deneme = 0;
        QByteArray kodAnahtari; // derived once, however many try
    };

    Gorev<void> kodAnahtariTuret(std::shared_ptr<Eslesme> eslesme);
    KovenarHatasi hataliKod(const QString& uzak);
    void cihazEkle(const OrtakCihazKaydi& cihaz);

    const IstasyonOrtami& ortam_;
    HataSayaci& hatalar_;
    std::shared_ptr<Eslesme> eslesme_;
    SeriKilit turetme_;
};

} // namespace kovenar::imza
