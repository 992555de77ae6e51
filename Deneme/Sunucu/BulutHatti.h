#pragma once

#include "Deneme/Sunucu/BulutBolumu.h"
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Istemciler/BulutIstemcisi.h"

#include <QUrl>

namespace kovenar::deneme {

// The real client on the server's cloud section, without a socket between them.
class BulutHatti : private HTTPIstemciPortu, private AyarlarPortu
{
public:
    explicit BulutHatti(SaatPortu& saat)
        : sunucu(saat)
    {}

    BulutBolumu::Hesap& hesap() { return sunucu.hesap(belirtec); }

    BulutBolumu sunucu;
    QString belirtec = u"birinci"_s;
    // "PUT /bulut/belge/…"
    QStringList istekler;
    // Sees each request before the server does; it may wait, answer in its place, or throw a TasimaHatasi.
    std::function<Gorev<std::optional<Cevap>>(HTTPIstegi)> araya;

private:
    altyapi::AgIstemcisi ag_{*this, *this, altyapi::UygulamaKimligi::paket()};

public:
    altyapi::BulutIstemcisi istemci{ag_, [this] { return belirtec; }};

private:
    Ayarlar oku() const override { return {}; }
    void guncelle(const std::function<void(Ayarlar&)>&) override {}
    Gorev<GelenYanit> gonder(GidenIstek giden) override
    {
        QMap<QString, QString> basliklar;
        for (const auto& [ad, deger] : giden.basliklar)
            basliklar.insert(QString::fromLatin1(ad).toLower(), QString::fromLatin1(deger));
        const HTTPIstegi istek(QString::fromLatin1(giden.yontem),
                               giden.adres.mid(giden.adres.indexOf(u"/bulut/")), basliklar,
                               GovdeDurumu::veri(giden.govde.value_or(QByteArray())));
        istekler << istek.yontem + u' ' + istek.yol();
        std::optional<Cevap> cevap;
        if (const auto kanca = araya)
            cevap = co_await kanca(istek);
        if (!cevap)
            cevap = sunucu.isle(istek, JSONDegeri::ayristir(istek.govde.bayt).value_or(JSONDegeri()));
        co_return GelenYanit{cevap->durum, {}, cevap->govde.veri(), giden.adres, {}};
    }
};

} // namespace kovenar::deneme
