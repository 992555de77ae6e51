/*
 * Plays a smart card behind KartPortu. A test fills it through ekle() and sets its state in the
 * public fields; oturumdaCalistir() then notes and checks an incoming PIN and runs the operation
 * on a session, which signs with the shared key and notes the certificate used.
 */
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
    // The key is made on first use and serves all cards in the process, not just one object.
    static const Anahtar& anahtar()
    {
        static const Anahtar tek = anahtarUret();
        return tek;
    }

    QList<imza::Surucu> suruculer() const override { return {surucu}; }
    std::optional<imza::Surucu> aktifSurucu() const override { return surucu; }
    Gorev<imza::PinBayraklari> pinBayraklari() override { co_return bayraklar; }
    Gorev<QList<imza::TakiliKart>> takililar() override
    {
        // A missing card ends the task with an error instead of giving an empty list.
        if (!takili)
            throw imza::Pkcs11Hatalari::kartYok();
        co_return QList{imza::TakiliKart{hedef(), bayraklar}};
    }
    KartHedefi hedef() const
    {
        const auto sertifika = imza::SertifikaSecimi::sec(sertifikalar);
        // Without a selected certificate the identity number is absent and the name empty, while
        // "42" stays, the same value that the session's kimlik carries.
        return {KartYolu::surucu, u"42"_s, sertifika ? imza::tcKimlikCikar(sertifika->der) : std::nullopt,
                sertifika ? sertifika->bilgi.cn.value_or(QString()) : QString()};
    }

    imza::Surucu surucu{u"/yok/libkart.so"_s, u"AKIS"_s, {}, {}};
    imza::PinBayraklari bayraklar = imza::PinBayraklari::okunan(0);
    QList<imza::KartSertifikasi> sertifikalar;
    // Else only the signing application may have a card.
    bool takili = true;
    QString pin = u"123456"_s;
    QStringList gelenPinler;
    // The certificates that have signed, in order.
    QStringList imzalayanlar;

protected:
    // The PIN is noted before it is compared, so refused ones are listed too: with pin "123456",
    // an incoming "000000" is added to gelenPinler and then ends the task with the C_Login error.
    // Without a PIN the operation runs unchecked.
    Gorev<void> oturumdaCalistir(std::optional<KartPini> gelen, bool, Islem islem) override
    {
        if (gelen)
            gelenPinler.append(gelen->karta(hedef()));
        if (gelen && gelenPinler.last() != pin)
            throw imza::Pkcs11Hatalari::hata(0xa0, u"C_Login"_s);
        // The session lives in this coroutine's frame, so the operation may use it only until it
        // finishes.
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
        Gorev<QByteArray> imzala(QByteArray veri, imza::KartSertifikasi sertifika) override
        {
            // Since one key signs for all certificates, this list is what tells which one was
            // chosen.
            kurgu.imzalayanlar.append(sertifika.id);
            co_return hamImza(anahtar(), veri);
        }

        KurguKart& kurgu;
        imza::KartKimligi kimlik{u"DENEME KARTI"_s, u"Deneme"_s, u"1"_s, u"42"_s};
    };
};

} // namespace kovenar::deneme
