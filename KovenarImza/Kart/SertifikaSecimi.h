#pragma once

#include "KovenarAlan/Hesap/KartHedefi.h"
#include "KovenarImza/Kart/SertifikaBilgisi.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar::imza {

// Which of the card's certificates signs.
class SertifikaSecimi
{
public:
    // Those fit for signing, in their order.
    static QList<KartSertifikasi> imzaSertifikalari(const QList<KartSertifikasi>& sertifikalar);
    // The best one without asking anybody; nothing only for an empty list.
    static std::optional<KartSertifikasi> sec(const QList<KartSertifikasi>& sertifikalar);
    // The certificates of authorities that stand beside the signer's, as DER.
    static QList<QByteArray> zincirSertifikalari(const QList<KartSertifikasi>& sertifikalar,
                                                 const KartSertifikasi& imzaci);
};

// Asks the user to choose.
class SertifikaSecimPortu
{
public:
    // How long whoever asks waits.
    static constexpr qint64 sureMs = 60'000;

    virtual ~SertifikaSecimPortu() = default;
    // The place of the chosen person's card; nothing when the user cancelled.
    virtual Gorev<std::optional<qsizetype>> kartSec(QList<KartHedefi> kartlar) = 0;
    // The id of the chosen item; nothing when the user cancelled.
    virtual Gorev<std::optional<QString>> sec(QList<SertifikaOgesi> adaylar) = 0;
};

// The holder's national identity number in a certificate: eleven digits, or nothing.
Sahip tcKimlikCikar(const QByteArray& sertifikaDer);

} // namespace kovenar::imza
