#pragma once

#include "KovenarAlan/Bulut/BulutIstemciPortu.h"
#include "KovenarHizmetler/Bulut/BulutDefteri.h"
#include "KovenarHizmetler/Bulut/BulutYukleri.h"

#include <functional>

namespace kovenar::hizmet {

class YerelArsiv;

// Carries out the uploads of registered identities and records what the server then holds. Nothing that
// is known to be there is sent again.
class BulutIscisi
{
public:
    struct Ortam
    {
        YerelArsiv& arsiv;
        BulutDefteri& defter;
        // Takes the uploads that an answer calls for.
        BulutKuyrugu& kuyruk;
        SaatPortu& saat;
        // The client, once one request may leave. Throws IptalEdildi when uploading has stopped.
        std::function<Gorev<BulutIstemciPortu*>()> sira;
    };

    explicit BulutIscisi(Ortam ortam)
        : o_(std::move(ortam))
    {}

    // Throws what the server's calls throw. True when a document or a part went up.
    Gorev<bool> yap(BulutIs is, QString kimlikId);
    void dosyalarDegisti(const BulutKimligi& kimlik) { yerler_.remove(kimlik.anahtar()); }

private:
    struct Is : BulutIs
    {
        QString kimlikId;
    };
    struct Liste
    {
        JSONDegeri belge;
        QString ozet;
        bool gonderilmis = false;
    };
    using Yerler = std::optional<QHash<QString, BulutYukleri::DosyaYeri>>;

    Gorev<void> dosyalariGonder(Is is);
    Gorev<void> evraklariGonder(Is is);
    Gorev<QSet<QString>> bekleyenler(Is is, BulutYukleri::EvrakYuku& yuk);
    Gorev<QSet<QString>> eksikleriSor(Is is, BulutYukleri::EvrakYuku yuk, QSet<QString> bekleyen);
    Gorev<bool> belgeGonder(Is is);
    Gorev<void> tebligatlariGonder(Is is);
    Gorev<bool> parcaGonder(Is is);

    Gorev<std::optional<Liste>> listeOku(Is is, QString ad);
    // The copies that the archive holds, by the documents' keys.
    Gorev<QHash<QString, ArsivKopyasi>> kopyalar(Is is, QList<ArsivKurallari::Belge> belgeler);
    Gorev<BulutYukleri::DosyaYeri> dosyaYeri(BulutKimligi kimlik, QString dosyaAnahtari);
    BulutKaliciDurum::Kimlik& kayit(const Is& is);
    BulutKaliciDurum::Kimlik& gitti(const Is& is);

    Ortam o_;
    // Read once for all document lists of an identity.
    QHash<QString, std::shared_ptr<Yerler>> yerler_;
    SeriKilit yerKilidi_;
    // By identity and document key, the lists whose row was left out for another document's copy.
    QHash<QString, QString> birakilanlar_;
};

} // namespace kovenar::hizmet
