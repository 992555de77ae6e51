/*
 * Searches, stores and deletes secrets through libsecret, as Base64 text under the attributes
 * "servis" and "hesap". After each library call basarmali turns a GError into a KovenarHatasi. A
 * closed keyring ends in kapali, which may have acici_ ask the user and then throws without
 * awaiting the reply. Writing checks the keyring's state first, and deleting relies on the search
 * to notice locked items.
 */
#include "KovenarAltyapi/Depo/Anahtarlik.h"

#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Depo/GNesnesi.h"
#include "KovenarTemel/Metin/Base64.h"

#include <libsecret/secret.h>

namespace kovenar::altyapi {

namespace {

// The schema name and both attributes take part in the lookup, so items stored under other ones
// would no longer be found.
const SecretSchema sema = {
    "example.kovenar.Sir",
    SECRET_SCHEMA_NONE,
    {{"servis", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"hesap", SECRET_SCHEMA_ATTRIBUTE_STRING}},
    0,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr};

KovenarHatasi kasaHatasi(const QString& neden)
{
    return {u"NO_DPAPI"_s, u"Bu bilgisayarda şifreli saklama kullanılamıyor: "_s + neden, 503};
}

KovenarHatasi kilitli()
{
    return kasaHatasi(u"anahtarlık kilitli. Masaüstünün sorduğu parolayla kilidi açın."_s);
}

KovenarHatasi anahtarlikYok()
{
    return kasaHatasi(
        u"anahtarlık bulunamadı. Masaüstü yeni bir anahtarlık için parola soruyorsa yanıtlayın; sormuyorsa "
        u"gnome-keyring paketini kurup oturumunuzu yeniden açın."_s);
}

// Takes ownership of the error and does nothing for null. The exception is built before sahip
// frees the error, so reading its code there is sound.
void basarmali(GError* hata)
{
    const GHata sahip{hata};
    if (!hata)
        return;
    if (g_error_matches(hata, SECRET_ERROR, SECRET_ERROR_IS_LOCKED))
        throw kilitli();
    if (g_error_matches(hata, G_IO_ERROR, G_IO_ERROR_TIMED_OUT))
        throw Anahtarlik::yanitVermiyor();
    // An error from another domain, such as one from D-Bus, is reported as a missing keyring.
    throw hata->domain == SECRET_ERROR ? kasaHatasi(u"anahtarlık hatası %1."_s.arg(hata->code))
                                       : anahtarlikYok();
}

// The search hands over the list together with a reference to each item, so both are released.
struct ListeBirak
{
    void operator()(GList* liste) const { g_list_free_full(liste, g_object_unref); }
};

struct DegerBirak
{
    void operator()(SecretValue* deger) const { secret_value_unref(deger); }
};

} // namespace

KovenarHatasi Anahtarlik::yanitVermiyor()
{
    return kasaHatasi(u"anahtarlık yanıt vermiyor. Oturumunuzu kapatıp yeniden açın."_s);
}

// A pending yenidenSor is used up here and outranks the caller's wish: after it, even a write with
// `sor` false has the user asked, once. With birKez the question is dropped if one was put before.
void Anahtarlik::kapali(AnahtarlikDurumu durum, Soru soru)
{
    if (yenidenSor_.exchange(false))
        soru = Soru::herSefer;
    if (soru != Soru::sorma)
        acici_.iste(soru == Soru::herSefer);
    throw durum == AnahtarlikDurumu::kilitli ? kilitli() : anahtarlikYok();
}

std::optional<QByteArray> Anahtarlik::ara(const QString& hesap)
{
    GError* hata = nullptr;
    // Without the unlock flag the search prompts nobody and returns a locked item as it is.
    // Without the flag for all matches it returns one item at most.
    const std::unique_ptr<GList, ListeBirak> bulunan(secret_password_search_sync(
        &sema, SECRET_SEARCH_LOAD_SECRETS, nullptr, &hata, "servis", servis_.toUtf8().constData(), "hesap",
        hesap.toUtf8().constData(), nullptr));
    basarmali(hata);
    if (!bulunan) {
        // Some keyrings show none of their items while they are locked.
        if (anahtarlikDurumu() == AnahtarlikDurumu::kilitli)
            kapali(AnahtarlikDurumu::kilitli, Soru::birKez);
        return std::nullopt;
    }
    // The library's file backend returns objects that are not a SecretItem, hence the type check
    // before the lock is queried.
    if (SECRET_IS_ITEM(bulunan->data) && secret_item_get_locked(SECRET_ITEM(bulunan->data)))
        kapali(AnahtarlikDurumu::kilitli, Soru::birKez);
    // The variable can be used again because basarmali would have thrown had the search set it.
    const std::unique_ptr<SecretValue, DegerBirak> deger(
        secret_retrievable_retrieve_secret_sync(SECRET_RETRIEVABLE(bulunan->data), nullptr, &hata));
    basarmali(hata);
    const char* metin = deger ? secret_value_get_text(deger.get()) : nullptr;
    auto veri = metin ? base64Coz(QString::fromUtf8(metin)) : std::nullopt;
    // An item without text or with broken Base64 is an error, not nullopt, so that a damaged
    // secret is not taken for one that was never stored.
    if (!veri)
        throw kasaHatasi(u"anahtarlıktaki kayıt okunamadı."_s);
    return veri;
}

void Anahtarlik::yaz(const QByteArray& veri, const QString& hesap, bool sor)
{
    // Checked beforehand because the library's own store may prompt for a closed keyring and block
    // until the user replies.
    if (const auto durum = anahtarlikDurumu(); durum != AnahtarlikDurumu::acik)
        kapali(durum, sor ? Soru::herSefer : Soru::sorma);
    GError* hata = nullptr;
    // The library takes the secret as zero-terminated text; Base64 lets it hold any bytes, zeros
    // included.
    secret_password_store_sync(&sema, SECRET_COLLECTION_DEFAULT,
                               ("Kovenar: "_L1 + hesap).toUtf8().constData(),
                               base64Yaz(veri).toUtf8().constData(), nullptr, &hata, "servis",
                               servis_.toUtf8().constData(), "hesap", hesap.toUtf8().constData(), nullptr);
    basarmali(hata);
}

void Anahtarlik::sil(const QString& hesap)
{
    // The library passes over locked items without a word; the search finds them.
    if (ara(hesap)) {
        GError* hata = nullptr;
        secret_password_clear_sync(&sema, nullptr, &hata, "servis", servis_.toUtf8().constData(), "hesap",
                                   hesap.toUtf8().constData(), nullptr);
        basarmali(hata);
    }
}

} // namespace kovenar::altyapi
