/*
 * Gathers what the card page shows by asking the signature module for the card's state, its
 * driver, its certificates and the PIN in turn. When a ready card yields no certificate, the one
 * from adaletSertifikasi takes its place. Both sources end in ozetle, which makes the short form
 * of a certificate.
 */
#include "Kovenar/Kok/KartOzeti.h"

#include "KovenarImza/Kart/MachOMimarisi.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <algorithm>

namespace kovenar::arayuz {

namespace {

std::optional<SertifikaOzeti> ozetle(const QString& sahip, const QString& veren,
                                     const std::optional<QString>& bitis)
{
    // A missing or unreadable end date gives no summary at all, even when the names are known.
    const auto an = bitis ? isoZamanCoz(*bitis) : std::nullopt;
    return an ? std::optional(SertifikaOzeti{sahip, veren, *an}) : std::nullopt;
}

} // namespace

std::optional<SertifikaOzeti> sertifikaOzeti(const QList<imza::SertifikaOgesi>& sertifikalar)
{
    // For an empty list max_element would return the end, which must not be dereferenced. The pair
    // compares nonRepudiation first and notAfter second, so a signing certificate that ends in
    // 2026 beats another kind that ends in 2030.
    if (sertifikalar.isEmpty())
        return std::nullopt;
    // The renewed one of two.
    const auto& secilen = *std::ranges::max_element(
        sertifikalar, {}, [](const auto& s) { return std::pair(s.nonRepudiation, s.notAfter); });
    return ozetle(secilen.cn.value_or(secilen.subject.value_or(QString())),
                  secilen.issuer.value_or(QString()), secilen.notAfter);
}

Gorev<EimzaBilgisi> kartOzeti(hizmet::ModulKurulumu& moduller)
{
    using Hal = imza::KartDurumu::Hal;
    auto& imza = moduller.imza();
    // No answer becomes a default KartDurumu, so the steps below need no case for it.
    const auto kart = (co_await imza.kartDurumu()).value_or(imza::KartDurumu());
    const auto surucu = imza.surucuAlgila().driver;
    EimzaBilgisi bilgi;
    bilgi.kartTakili = kart.hazir();
    if (kart.hal == Hal::sorunlu || kart.hal == Hal::surucuEksik)
        bilgi.kartSorunu = kart.metin;
    if (surucu && kart.hal != Hal::surucuEksik) {
        // A driver that the environment names has no maker's name.
        if (surucu->brand != u"CUSTOM")
            bilgi.surucuAd = surucu->brand;
        bilgi.surucuYolu = surucu->path;
        bilgi.surucuMimariUyusmazligi = !imza::MachOMimarisi::surucuUyumluMu(surucu->path);
    }
    if (bilgi.kartTakili && !bilgi.surucuMimariUyusmazligi) {
        const auto liste = co_await imza.kartSertifikalari();
        bilgi.sertifika = sertifikaOzeti(liste.certs.value_or(QList<imza::SertifikaOgesi>()));
    }
    // Also reached when the driver's architecture doesn't match: the list above was then not read,
    // and the certificate is still empty.
    if (bilgi.kartTakili && !bilgi.sertifika) {
        if (const auto s = co_await moduller.adaletSertifikasi()) {
            bilgi.sertifika = ozetle(s->sahip, s->veren, s->bitis);
            bilgi.adaletEimzaAcik = true;
            // The driver that was found is another card's.
            if (!bilgi.surucuMimariUyusmazligi)
                bilgi.surucuAd = bilgi.surucuYolu = std::nullopt;
        }
    }
    bilgi.pinHatirlaniyor = (co_await imza.pinDurum()).varMi;
    // Replaces the value set above, so with such a driver this answer alone decides.
    if (bilgi.surucuMimariUyusmazligi)
        bilgi.adaletEimzaAcik = co_await moduller.adaletEimzaCalisiyorMu();
    bilgi.ortakIstemci = moduller.ortak().istemciMi();
    co_return bilgi;
}

} // namespace kovenar::arayuz
