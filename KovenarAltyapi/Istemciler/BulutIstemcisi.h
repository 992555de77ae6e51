#pragma once

#include "KovenarAlan/Bulut/BulutIstemciPortu.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::altyapi {

// The cloud archive on the maker's server: one request for each call, every failure a BulutHatasi.
class BulutIstemcisi final : public BulutIstemciPortu
{
public:
    // Asked before every request.
    using BelirtecKaynagi = std::function<std::optional<QString>()>;

    // `ag` must outlive this.
    BulutIstemcisi(const AgIstemcisi& ag, BelirtecKaynagi belirtec);
    BulutIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa);

    Gorev<BulutSunucuDurumu> durum() override;
    Gorev<QString> kimlikKaydet(QString girdi, std::optional<QString> ad, QString tur) override;
    Gorev<void> dosyalar(QString kimlikId, Satirlar satirlar) override;
    Gorev<std::optional<QStringList>> evraklar(QString kimlikId, QString dosyaAnahtari, JSONDegeri dosya,
                                               Satirlar satirlar) override;
    Gorev<bool> belgeYukle(QString kimlikId, QString belgeAnahtari, QByteArray veri,
                           QString icerikTuru) override;
    Gorev<std::optional<QList<BulutParcaAnahtari>>> tebligatlar(QString kimlikId, Satirlar satirlar) override;
    Gorev<void> parcaYukle(QString kimlikId, BulutParcaAnahtari parca, QByteArray veri,
                           QString icerikTuru) override;
    Gorev<void> kimlikSil(QString kimlikId) override;

private:
    Gorev<JSONDegeri> istek(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt);
    Gorev<JSONDegeri> yukle(QString yol, QString kimlikId, QByteArray veri, QString icerikTuru);
    QString gerekliBelirtec() const;

    const AgIstemcisi& ag_;
    BelirtecKaynagi belirtec_;
};

} // namespace kovenar::altyapi
