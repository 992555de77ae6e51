#include "KovenarHizmetler/Kurulum/KartSahibi.h"

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarImza/Hizmet/AdaletEImzaIstemcisi.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"

#include <algorithm>

namespace kovenar::hizmet {

namespace {

std::optional<QString> doluysa(const QString& metin)
{
    const QString ad = metin.trimmed();
    return ad.isEmpty() ? std::nullopt : std::optional(ad);
}

} // namespace

std::optional<QString> konudakiAd(const QString& konu)
{
    for (const QString& parca : konu.split(u',')) {
        if (const QString duz = parca.trimmed(); duz.startsWith("CN="_L1, Qt::CaseInsensitive))
            return doluysa(duz.sliced(3));
    }
    return doluysa(konu);
}

Gorev<std::optional<QString>> kartSahibiAdi(imza::ImzaHizmeti& imza, const imza::AdaletEImzaIstemcisi& adalet)
{
    auto sertifikalar = (co_await imza.kartSertifikalari()).certs.value_or(QList<imza::SertifikaOgesi>());
    std::ranges::stable_partition(sertifikalar, &imza::SertifikaOgesi::nonRepudiation);
    if (auto ad = doluysa(sertifikalar.value(0).cn.value_or(QString())))
        co_return ad;
    try {
        const auto bilgi = co_await adalet.sertifikaBilgisi(PortalAdresleri::guncel().uyap);
        co_return bilgi ? konudakiAd(bilgi->sahip) : std::nullopt;
    } catch (const KovenarHatasi&) {
        co_return std::nullopt;
    }
}

} // namespace kovenar::hizmet
