#pragma once

#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Kart/KartPortu.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"

#include <QDateTime>

namespace kovenar::deneme {

// A card without a driver: the test says what is on it, and reads which PINs reached it.
class KurguKart : public imza::KartPortu
{
public:
    // Adds a certificate; all share one key.
    void ekle(const QString& id, const SertifikaBilgileri& bilgiler = {})
    {
        sertifikalar.append(imza::KartSertifikasi::oku(sertifikaYap(anahtar(), bilgiler), id, id,
                                                       QDateTime::currentMSecsSinceEpoch()));
    }
    static const Anahtar& anahtar()
    {
        static const Anahtar tek = anahtarUret();
        return tek;
    }

    QList<imza::Surucu> suruculer() const override { return {surucu}; }
    std::optional<imza::Surucu> aktifSurucu() const override { return surucu; }
    Gorev<imza::PinBayraklari> pinBayraklari(Sahip sahip) override
    {
        auto okunan =
            sahip && sahip != this->sahip() ? imza::PinBayraklari::okunmadi(u"BASKA_KART"_s) : bayraklar;
        okunan.sahip = this->sahip();
        co_return okunan;
    }
    Gorev<std::optional<QList<Sahip>>> sahipler() override { co_return QList{sahip()}; }
    Sahip sahip() const { return imza::kartSahibi(sertifikalar); }

    imza::Surucu surucu{u"/yok/libkart.so"_s, u"AKIS"_s, {}, {}};
    imza::PinBayraklari bayraklar = imza::PinBayraklari::okunan(0);
    QList<imza::KartSertifikasi> sertifikalar;
    QString pin = u"123456"_s;
    QStringList gelenPinler;

protected:
    Gorev<void> oturumdaCalistir(std::optional<KartPini> gelen, bool, Islem islem) override
    {
        if (gelen)
            gelenPinler.append(gelen->karta(sahip(), KartYolu::surucu));
        if (gelen && gelenPinler.last() != pin)
            throw imza::Pkcs11Hatalari::hata(0xa0, u"C_Login"_s);
        Oturum oturum(*this);
        co_await islem(oturum);
    }

private:
    struct Oturum : imza::KartOturumu
    {
        explicit Oturum(KurguKart& kurguKart)
            : kurgu(kurguKart)
        {}
        const imza::KartKimligi& kart() const override { return kimlik; }
        const imza::Surucu& surucu() const override { return kurgu.surucu; }
        Gorev<QList<imza::KartSertifikasi>> sertifikalar() override { co_return kurgu.sertifikalar; }
        Gorev<QByteArray> imzala(QByteArray veri, imza::KartSertifikasi) override
        {
            co_return hamImza(anahtar(), veri);
        }

        KurguKart& kurgu;
        imza::KartKimligi kimlik{u"DENEME KARTI"_s, u"Deneme"_s, u"1"_s, u"42"_s};
    };
};

} // namespace kovenar::deneme
