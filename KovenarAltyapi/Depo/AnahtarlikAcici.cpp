/*
 * Tells whether the default keyring is open, locked or absent, and puts the question to the user
 * on a detached thread. Both the state query and the question look up the service and the default
 * collection afresh, so neither relies on an older state. iste decides whether a question starts
 * at all: one may not be running already, and after the first only an insistent call gets another.
 */
#include "KovenarAltyapi/Depo/AnahtarlikAcici.h"

#include "KovenarAltyapi/Depo/GNesnesi.h"

#include <libsecret/secret.h>

#include <QByteArray>

#include <thread>

namespace kovenar::altyapi {

namespace {

GNesnesi<SecretService> servis()
{
    return GNesnesi<SecretService>(secret_service_get_sync(SECRET_SERVICE_NONE, nullptr, nullptr));
}

// Null when no collection has the default alias, and also when the lookup fails, since no error is
// asked for.
GNesnesi<SecretCollection> varsayilan(SecretService* servis)
{
    return GNesnesi<SecretCollection>(secret_collection_for_alias_sync(
        servis, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, nullptr, nullptr));
}

void ac()
{
    const auto kaynak = servis();
    if (!kaynak)
        return;
    if (const auto anahtarlik = varsayilan(kaynak.get())) {
        // A list of one on the stack; the collection still belongs to anahtarlik, so the list must
        // not be freed.
        GList tek{anahtarlik.get(), nullptr, nullptr};
        secret_service_unlock_sync(kaynak.get(), &tek, nullptr, nullptr, nullptr);
    } else {
        // Only the local reference is dropped at once; the new collection stays in the keyring.
        const GNesnesi<SecretCollection> yeni(
            secret_collection_create_sync(kaynak.get(), "Kovenar", SECRET_COLLECTION_DEFAULT,
                                          SECRET_COLLECTION_CREATE_NONE, nullptr, nullptr));
    }
}

} // namespace

AnahtarlikDurumu anahtarlikDurumu()
{
    // The library then keeps its own encrypted file, which has no lock.
    if (qgetenv("SECRET_BACKEND") == "file")
        return AnahtarlikDurumu::acik;
    const auto kaynak = servis();
    const auto anahtarlik = kaynak ? varsayilan(kaynak.get()) : nullptr;
    if (!anahtarlik)
        return AnahtarlikDurumu::yok;
    return secret_collection_get_locked(anahtarlik.get()) ? AnahtarlikDurumu::kilitli
                                                          : AnahtarlikDurumu::acik;
}

void AnahtarlikAcici::iste(bool israrli)
{
    // The order matters: a call turned away by soruldu_ never reaches the exchange, which would
    // otherwise leave soruyor_ set with no thread to clear it.
    if ((soruldu_ && !israrli) || soruyor_->exchange(true))
        return;
    soruldu_ = true;
    // The thread holds its own share of the flag, since the object may be gone before the user
    // replies.
    std::thread([soruyor = soruyor_] {
        ac();
        *soruyor = false;
    }).detach();
}

} // namespace kovenar::altyapi
