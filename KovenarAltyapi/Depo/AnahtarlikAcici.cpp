#include "KovenarAltyapi/Depo/AnahtarlikAcici.h"

#include <libsecret/secret.h>

#include <QByteArray>

namespace kovenar::altyapi {

namespace {

GNesnesi<SecretService> servis(GCancellable* iptal)
{
    return GNesnesi<SecretService>(secret_service_get_sync(SECRET_SERVICE_NONE, iptal, nullptr));
}

GNesnesi<SecretCollection> varsayilan(SecretService* servis, GCancellable* iptal)
{
    return GNesnesi<SecretCollection>(secret_collection_for_alias_sync(
        servis, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, iptal, nullptr));
}

void ac(GCancellable* iptal)
{
    const auto kaynak = servis(iptal);
    if (!kaynak)
        return;
    if (const auto anahtarlik = varsayilan(kaynak.get(), iptal)) {
        GList tek{anahtarlik.get(), nullptr, nullptr};
        secret_service_unlock_sync(kaynak.get(), &tek, iptal, nullptr, nullptr);
    } else if (!g_cancellable_is_cancelled(iptal)) {
        const GNesnesi<SecretCollection> yeni(
            secret_collection_create_sync(kaynak.get(), "Kovenar", SECRET_COLLECTION_DEFAULT,
                                          SECRET_COLLECTION_CREATE_NONE, iptal, nullptr));
    }
}

} // namespace

AnahtarlikDurumu anahtarlikDurumu()
{
    // The library then keeps its own encrypted file, which has no lock.
    if (qgetenv("SECRET_BACKEND") == "file")
        return AnahtarlikDurumu::acik;
    const auto kaynak = servis(nullptr);
    const auto anahtarlik = kaynak ? varsayilan(kaynak.get(), nullptr) : nullptr;
    if (!anahtarlik)
        return AnahtarlikDurumu::yok;
    return secret_collection_get_locked(anahtarlik.get()) ? AnahtarlikDurumu::kilitli
                                                          : AnahtarlikDurumu::acik;
}

AnahtarlikAcici::AnahtarlikAcici()
    : iptal_(g_cancellable_new())
{}

AnahtarlikAcici::~AnahtarlikAcici()
{
    g_cancellable_cancel(iptal_.get());
    if (parcacik_.joinable())
        parcacik_.join();
}

void AnahtarlikAcici::iste(bool israrli)
{
    if ((soruldu_ && !israrli) || soruyor_.exchange(true))
        return;
    soruldu_ = true;
    if (parcacik_.joinable())
        parcacik_.join();
    parcacik_ = std::thread([this] {
        ac(iptal_.get());
        soruyor_ = false;
    });
}

} // namespace kovenar::altyapi
