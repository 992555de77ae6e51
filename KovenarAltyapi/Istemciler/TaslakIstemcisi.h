#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

namespace kovenar::altyapi {

// The drafts that assistants write. The server owns them and their states: a refused step reaches the
// caller with the server's code. `icerikSha256` is the content that the caller saw.
class TaslakIstemcisi final : public TaslakGonderimSunucusu
{
public:
    explicit TaslakIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    // As the person who is signed in now, also when she has left.
    std::shared_ptr<const TaslakGonderimSunucusu> kisiyle() const override;

    // At most 50.
    Gorev<TaslakListesi> taslaklariListele(int adet) const;
    Gorev<TaslakAyrintisi> taslakAl(QString id) const;
    Gorev<TaslakEkIcerigi> ekAl(QString id, qint64 sira) const override;

    Gorev<Taslak> onayla(QString id, QString sifre, QString beyanSurum, QString icerikSha256) const;
    Gorev<Taslak> reddet(QString id, QString neden) const;
    Gorev<void> sil(QString id) const;
    Gorev<Taslak> duzenle(QString id, QString baslik, QString evrakTuru, QString metin,
                          QString icerikSha256) const;

    Gorev<Taslak> gonderimBaslat(QString id, QString icerikSha256) const override;
    Gorev<Taslak> gonderimSonucuBildir(QString id, GonderimSonucuGovdesi sonuc) const override;
    Gorev<Taslak> belirsizKararBildir(QString id, QString sifre, BelirsizKarar karar, QString icerikSha256,
                                      std::optional<QString> isEmriNo) const;

private:
    Gorev<Taslak> degistir(QString id, QString adim, JSONDegeri govde) const;

    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
