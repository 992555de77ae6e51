#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Metin/Base64.h"

#include <libsecret/secret.h>

namespace kovenar::altyapi {

namespace {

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

KovenarHatasi kasaHatasi(int durum)
{
    return {u"NO_DPAPI"_s,
            u"Bu bilgisayarda şifreli saklama kullanılamıyor (Anahtar Zinciri hatası %1)."_s.arg(durum), 503};
}

void basarmali(GError* hata)
{
    if (const GHata sahip{hata})
        throw kasaHatasi(sahip->code);
}

struct ListeBirak
{
    void operator()(GList* liste) const { g_list_free_full(liste, g_object_unref); }
};

struct DegerBirak
{
    void operator()(SecretValue* deger) const { secret_value_unref(deger); }
};

} // namespace

void AnahtarZinciriKasasi::kapali(AnahtarlikDurumu durum, bool israrli)
{
    acici_.iste(israrli);
    throw kasaHatasi(durum == AnahtarlikDurumu::kilitli ? SECRET_ERROR_IS_LOCKED
                                                        : SECRET_ERROR_NO_SUCH_OBJECT);
}

std::optional<QByteArray> AnahtarZinciriKasasi::ara(const QString& hesap)
{
    GError* hata = nullptr;
    const std::unique_ptr<GList, ListeBirak> bulunan(secret_password_search_sync(
        &sema, SECRET_SEARCH_LOAD_SECRETS, nullptr, &hata, "servis", servis_.toUtf8().constData(), "hesap",
        hesap.toUtf8().constData(), nullptr));
    basarmali(hata);
    if (!bulunan) {
        // Some keyrings show none of their items while they are locked.
        if (anahtarlikDurumu() == AnahtarlikDurumu::kilitli)
            kapali(AnahtarlikDurumu::kilitli, false);
        return std::nullopt;
    }
    if (SECRET_IS_ITEM(bulunan->data) && secret_item_get_locked(SECRET_ITEM(bulunan->data)))
        kapali(AnahtarlikDurumu::kilitli, false);
    const std::unique_ptr<SecretValue, DegerBirak> deger(
        secret_retrievable_retrieve_secret_sync(SECRET_RETRIEVABLE(bulunan->data), nullptr, &hata));
    basarmali(hata);
    const char* metin = deger ? secret_value_get_text(deger.get()) : nullptr;
    auto veri = metin ? base64Coz(QString::fromUtf8(metin)) : std::nullopt;
    if (!veri)
        throw kasaHatasi(SECRET_ERROR_PROTOCOL);
    return veri;
}

std::optional<QByteArray> AnahtarZinciriKasasi::oku(const QString& hesap)
{
    const std::scoped_lock tut(kilit_);
    const auto bilinen = bilinen_.find(hesap);
    if (bilinen != bilinen_.end())
        return bilinen->second;
    return bilinen_[hesap] = ara(hesap);
}

void AnahtarZinciriKasasi::yaz(const QByteArray& veri, const QString& hesap)
{
    const std::scoped_lock tut(kilit_);
    bilinen_.erase(hesap);
    if (const auto durum = anahtarlikDurumu(); durum != AnahtarlikDurumu::acik)
        kapali(durum, true);
    GError* hata = nullptr;
    secret_password_store_sync(&sema, SECRET_COLLECTION_DEFAULT,
                               ("Kovenar: "_L1 + hesap).toUtf8().constData(),
                               base64Yaz(veri).toUtf8().constData(), nullptr, &hata, "servis",
                               servis_.toUtf8().constData(), "hesap", hesap.toUtf8().constData(), nullptr);
    basarmali(hata);
    bilinen_[hesap] = veri;
}

void AnahtarZinciriKasasi::sil(const QString& hesap)
{
    const std::scoped_lock tut(kilit_);
    bilinen_.erase(hesap);
    // The library passes over locked items without a word; the search finds them.
    if (ara(hesap)) {
        GError* hata = nullptr;
        secret_password_clear_sync(&sema, nullptr, &hata, "servis", servis_.toUtf8().constData(), "hesap",
                                   hesap.toUtf8().constData(), nullptr);
        basarmali(hata);
    }
    bilinen_[hesap] = std::nullopt;
}

} // namespace kovenar::altyapi
