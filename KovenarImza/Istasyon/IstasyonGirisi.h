/*
 * Joins the error counter, the pairing and the dispatcher behind one call: isle() takes a whole
 * request and gives back its answer. These parts are held by reference, so they must outlive this
 * object.
 */
#pragma once

#include "KovenarImza/Istasyon/IstasyonEslesmesi.h"
#include "KovenarImza/Istasyon/IstekDagitici.h"

namespace kovenar::imza {

// The four routes of the protocol, and what every request passes before them, by either road.
class IstasyonGirisi
{
public:
    struct Gelen
    {
        QString yontem;
        QString yol;
        QByteArray govde;
        QString uzak;
        OrtakKaynak kaynak;
        // Handed to the dispatcher unchanged, so the time spent on reading a large body isn't lost
        // from the count.
        qint64 gelis;
    };

    IstasyonGirisi(const IstasyonOrtami& ortam, HataSayaci& hatalar, IstasyonEslesmesi& eslesme,
                   IstekDagitici& dagitici)
        : ortam_(ortam)
        , hatalar_(hatalar)
        , eslesme_(eslesme)
        , dagitici_(dagitici)
    {}

    std::optional<OrtakAgYaniti> onDenetim(const QString& uzak) const;
    Gorev<OrtakAgYaniti> isle(Gelen gelen);

private:
    Gorev<OrtakAgYaniti> yonlendir(Gelen gelen);
    JsonDeger merhaba(const OrtakIstasyonAyari& istasyon) const;
    Gorev<JsonDeger> muhurluIstek(Gelen gelen, OrtakIstasyonAyari istasyon);
    template <class F>
    Gorev<std::invoke_result_t<F>> oku(qsizetype boy, F okuyucu);

    const IstasyonOrtami& ortam_;
    HataSayaci& hatalar_;
    IstasyonEslesmesi& eslesme_;
    IstekDagitici& dagitici_;
    // Held while a body above the small limit is opened, so one at a time is in work.
    SeriKilit buyukOkuma_;
};

} // namespace kovenar::imza
