#pragma once

#include <QByteArray>
#include <QList>

#include <optional>

namespace kovenar::imza {

// Takes CMS signatures apart, checks them and embeds their content. Certificates are not validated.
class CmsDogrulama
{
public:
    struct Imzaci
    {
        // The whole element of signed attributes, as it stands in the input.
        QByteArray imzaliOzniteliklerHam;
        std::optional<QByteArray> mesajOzeti;
        QByteArray imza;
        // How the signer names its certificate, as it stands in the input.
        QByteArray kimlik;
        bool operator==(const Imzaci&) const = default;
    };

    struct Parcalar
    {
        QList<QByteArray> sertifikalar;
        QList<Imzaci> imzacilar;
        bool operator==(const Parcalar&) const = default;
    };

    struct Sonuc
    {
        bool valid = false;
        // Also true when no content was given.
        bool digestMatch = false;
        int signerCount = 0;
        bool operator==(const Sonuc&) const = default;
    };

    // Throws DerHatasi or CadesHatasi.
    static Parcalar parcala(QByteArrayView cms);

    // A card's bare RSA signature, against the certificate that it is to go out with.
    static bool hamImzaGecerli(const QByteArray& sertifikaDer, QByteArrayView digestInfo,
                               QByteArrayView imza);
    // The first signer, by the algorithms that the signature names, over the content when it is given.
    static Sonuc dogrula(QByteArrayView cms, std::optional<QByteArrayView> icerik = std::nullopt);
    // The certificate that the first signer names.
    static std::optional<QByteArray> imzaciSertifikasi(QByteArrayView cms);
    // The same signature with its content inside, `parcali`: as a constructed OCTET STRING. Throws
    // CadesHatasi also when the signature is not over this content.
    static QByteArray icerikEkle(QByteArrayView cms, const QByteArray& icerik, bool parcali);
};

} // namespace kovenar::imza
