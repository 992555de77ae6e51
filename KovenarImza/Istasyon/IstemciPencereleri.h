#pragma once

#include "KovenarImza/Istasyon/IstasyonIsleri.h"
#include "KovenarImza/Istasyon/YetkiDenetimi.h"

namespace kovenar::imza {

// The portal windows that client computers have logged in with this card. The portal allows one lawyer only a
// few sessions, the station's own among them.
class IstemciPencereleri
{
public:
    IstemciPencereleri(const IstasyonOrtami& ortam, YetkiDenetimi& yetki, IstasyonIsleri& isler)
        : ortam_(ortam)
        , yetki_(yetki)
        , isler_(isler)
    {}

    // A client's report of its open windows; it never adds one.
    Gorev<OrtakIcYanit> pencereleriEsitle(IstasyonIstegi istek);
    // Signs the portal's log-in sentence, and nothing else.
    Gorev<OrtakIcYanit> girisImzasiIstegi(IstasyonIstegi istek);
    void unut(const QString& cihazId) { pencereler_.remove(cihazId); }

private:
    struct Pencere
    {
        qint64 son = 0;
        QString kullanici;
    };
    struct Sayim
    {
        qsizetype pencere = 0;
        qsizetype buCihaz = 0;
        bool istasyonOturumu = false;

        qsizetype toplam() const { return pencere + (istasyonOturumu ? 1 : 0); }
        JsonDeger jsonDegeri() const;
        // The refusal, when no further session fits.
        std::optional<YerelYanit> oturumSiniriYaniti() const;
    };

    Gorev<Sayim> uyapOturumSayimi(QString cihazId);
    Gorev<YerelYanit> sirasiGelince(IstasyonIstegi istek, QString pencereId);
    Gorev<YerelYanit> girisImzasiAl() const;

    const IstasyonOrtami& ortam_;
    YetkiDenetimi& yetki_;
    IstasyonIsleri& isler_;
    QMap<QString, QMap<QString, Pencere>> pencereler_; // by computer and window
};

} // namespace kovenar::imza
