/*
 * Loads a PKCS#11 driver from a file and wraps its C function list in calls that take and return
 * Qt and standard types. A driver is loaded once, started with a use count, asked for its slots
 * and tokens, and then used through a session: open, log in, find objects, read attributes or
 * sign, close. Most failures become exceptions named after the C call; starting and token queries
 * hand back the raw value, and an unreadable attribute is just empty.
 */
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"

#include "KovenarImza/Kart/MachOMimarisi.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"

#include <QFile>

#include <openssl/crypto.h>

#include <algorithm>

#include <dlfcn.h>

namespace kovenar::imza {

namespace {

// Ends the search even with a driver that keeps on reporting objects.
constexpr std::size_t enCokNesne = 256;
constexpr CK_ULONG enUzunOzellik = 100'000'000;
// In bytes, enough for an RSA key of 8192 bits (8192 / 8 = 1024).
constexpr qsizetype enUzunImza = 1024;

void denetle(CK_RV rv, const QString& islem)
{
    if (rv != CKR_OK)
        throw Pkcs11Hatalari::hata(rv, islem);
}

KovenarHatasi yuklenemedi(const QString& ileti)
{
    return {u"SURUCU_YUKLENEMEDI"_s, ileti, 500};
}

QByteArray pinBaytlari(const QString& pin)
{
    // One character from U+0100 on switches the whole PIN to UTF-8: "é" alone is the byte E9, but
    // beside "ş" (U+015F) it takes two. Digits are the same bytes either way.
    const bool latin1 = std::all_of(pin.begin(), pin.end(), [](QChar c) { return c.unicode() < 0x100; });
    return latin1 ? pin.toLatin1() : pin.toUtf8();
}

CK_BYTE* bayt(QByteArray& veri)
{
    return reinterpret_cast<CK_BYTE*>(veri.data());
}

} // namespace

std::shared_ptr<const Pkcs11Kutuphanesi> Pkcs11Kutuphanesi::yukle(const QString& yol)
{
    // Asked before dlopen, so that a driver for another processor gets an error that names the
    // architectures. Where they can't be told, dlopen decides.
    if (const auto mimariler = MachOMimarisi::dosyaMimarileri(yol);
        mimariler && !mimariler->contains(MachOMimarisi::surecMimarisi))
        throw MachOMimarisi::mimariHatasi(yol, *mimariler);

    // Drivers export the same C_ names, which RTLD_LOCAL keeps apart. RTLD_NOW makes a missing
    // symbol fail here and not in the middle of a later call. The function list points into the
    // library, which must stay loaded while the object is in use.
    void* tutamac = dlopen(QFile::encodeName(yol).constData(), RTLD_NOW | RTLD_LOCAL);
    if (!tutamac) {
        const char* neden = dlerror();
        throw yuklenemedi(u"Kart sürücüsü yüklenemedi: "_s +
                          (neden ? QString::fromLocal8Bit(neden) : u"bilinmeyen"_s));
    }
    const auto listeyiVer = reinterpret_cast<CK_C_GetFunctionList>(dlsym(tutamac, "C_GetFunctionList"));
    if (!listeyiVer)
        throw yuklenemedi(u"Kart sürücüsü PKCS#11 değil (C_GetFunctionList yok)."_s);
    CK_FUNCTION_LIST* liste = nullptr;
    const CK_RV rv = listeyiVer(&liste);
    if (rv != CKR_OK || !liste)
        throw yuklenemedi(u"C_GetFunctionList -> "_s + Pkcs11Hatalari::ckrAdi(rv));
    return std::make_shared<Pkcs11Kutuphanesi>(*liste);
}

CK_RV Pkcs11Kutuphanesi::baslat() const
{
    // Only the first user reaches C_Initialize. A driver that is already initialised counts as
    // started; after any other error the count stays as it was, so no bitir() may follow.
    const CK_RV rv = kullananlar_ ? CKR_OK : cagir(&CK_FUNCTION_LIST::C_Initialize, nullptr);
    if (rv != CKR_OK && rv != CKR_CRYPTOKI_ALREADY_INITIALIZED)
        return rv;
    ++kullananlar_;
    return CKR_OK;
}

void Pkcs11Kutuphanesi::bitir() const
{
    // Needs exactly one successful baslat() before each call. After two starts, the first bitir()
    // only counts down and the second finalises the driver.
    if (--kullananlar_ == 0)
        cagir(&CK_FUNCTION_LIST::C_Finalize, nullptr);
}

std::vector<CK_SLOT_ID> Pkcs11Kutuphanesi::yuvalar() const
{
    // With room for the answer: at each call some drivers put all their questions to a card that they don't
    // know.
    std::vector<CK_SLOT_ID> liste(32);
    CK_ULONG sayi = 0;
    const auto oku = [&] {
        // The driver reads the room from `sayi` and overwrites it with the count, so it is set
        // anew before each read.
        sayi = liste.size();
        return cagir(&CK_FUNCTION_LIST::C_GetSlotList, CK_BBOOL(CK_FALSE), liste.data(), &sayi);
    };
    CK_RV rv = oku();
    // Others look for readers only when they are asked how many there are.
    if (rv == CKR_BUFFER_TOO_SMALL || (rv == CKR_OK && sayi == 0)) {
        cagir(&CK_FUNCTION_LIST::C_GetSlotList, CK_BBOOL(CK_FALSE), nullptr, &sayi);
        // With 40 slots the first read fails, the count says 40 and the list grows to fit. It
        // doesn't shrink below 32, so a count of 0 still leaves room for the second read, whose
        // result is the one that counts.
        liste.resize(std::max<std::size_t>(liste.size(), sayi));
        rv = oku();
    }
    denetle(rv, u"C_GetSlotList"_s);
    liste.resize(std::min<std::size_t>(liste.size(), sayi));
    return liste;
}

CK_RV Pkcs11Kutuphanesi::tokenBilgisi(CK_SLOT_ID yuva, CK_TOKEN_INFO& bilgi) const
{
    // Not turned into an exception, because the caller must tell an empty slot from a card that
    // the driver doesn't know.
    return cagir(&CK_FUNCTION_LIST::C_GetTokenInfo, yuva, &bilgi);
}

CK_SESSION_HANDLE Pkcs11Kutuphanesi::oturumAc(CK_SLOT_ID yuva, bool yazilabilir) const
{
    // PKCS#11 demands CKF_SERIAL_SESSION for every session, also a read-only one.
    const CK_FLAGS bayraklar = CKF_SERIAL_SESSION | (yazilabilir ? CKF_RW_SESSION : 0);
    CK_SESSION_HANDLE oturum = 0;
    denetle(cagir(&CK_FUNCTION_LIST::C_OpenSession, yuva, bayraklar, nullptr, nullptr, &oturum),
            u"C_OpenSession"_s);
    return oturum;
}

void Pkcs11Kutuphanesi::girisYap(CK_SESSION_HANDLE oturum, const QString& pin) const
{
    QByteArray baytlar = pinBaytlari(pin);
    const CK_RV rv = cagir(&CK_FUNCTION_LIST::C_Login, oturum, CK_USER_TYPE(CKU_USER), bayt(baytlar),
                           CK_ULONG(baytlar.size()));
    // Before the check, which may throw: the copy of the PIN is wiped after a failed login, too.
    OPENSSL_cleanse(baytlar.data(), std::size_t(baytlar.size()));
    // The login belongs to the application and the token, not to one session, so an existing one
    // will do.
    if (rv != CKR_USER_ALREADY_LOGGED_IN)
        denetle(rv, u"C_Login"_s);
}

void Pkcs11Kutuphanesi::oturumKapat(CK_SESSION_HANDLE oturum, bool girisYapildi) const
{
    // Logging out needs the open session, so it comes first. Neither result is checked, and a
    // failed logout doesn't keep the session from being closed.
    if (girisYapildi)
        cagir(&CK_FUNCTION_LIST::C_Logout, oturum);
    cagir(&CK_FUNCTION_LIST::C_CloseSession, oturum);
}

std::vector<CK_OBJECT_HANDLE> Pkcs11Kutuphanesi::nesneleriBul(CK_SESSION_HANDLE oturum, CK_OBJECT_CLASS sinif,
                                                              const QByteArray& id) const
{
    QByteArray aranan = id;
    CK_ATTRIBUTE sablon[] = {{CKA_CLASS, &sinif, sizeof sinif},
                             {CKA_ID, bayt(aranan), CK_ULONG(aranan.size())}};
    // An empty `id` leaves the second attribute out, and the search then finds every object of the
    // class.
    denetle(cagir(&CK_FUNCTION_LIST::C_FindObjectsInit, oturum, &sablon[0], CK_ULONG(id.isEmpty() ? 1 : 2)),
            u"C_FindObjectsInit"_s);
    std::vector<CK_OBJECT_HANDLE> nesneler;
    CK_RV rv = CKR_OK;
    while (nesneler.size() < enCokNesne) {
        CK_OBJECT_HANDLE nesne = 0;
        CK_ULONG sayi = 0;
        rv = cagir(&CK_FUNCTION_LIST::C_FindObjects, oturum, &nesne, CK_ULONG(1), &sayi);
        if (rv != CKR_OK || sayi == 0)
            break;
        nesneler.push_back(nesne);
    }
    // Also after an error, and before it is thrown: a search left open would make the next
    // C_FindObjectsInit in this session fail.
    cagir(&CK_FUNCTION_LIST::C_FindObjectsFinal, oturum);
    denetle(rv, u"C_FindObjects"_s);
    return nesneler;
}

QByteArray Pkcs11Kutuphanesi::ozellikOku(CK_SESSION_HANDLE oturum, CK_OBJECT_HANDLE nesne,
                                         CK_ATTRIBUTE_TYPE tur) const
{
    CK_ATTRIBUTE ozellik{tur, nullptr, 0};
    const auto oku = [&] {
        return cagir(&CK_FUNCTION_LIST::C_GetAttributeValue, oturum, nesne, &ozellik, CK_ULONG(1)) ==
                   CKR_OK &&
               ozellik.ulValueLen <= enUzunOzellik; // the marker for "unavailable" is the largest number
    };
    // The first read has no buffer and only asks for the length; the second one fills the buffer.
    // Missing, unreadable, too long and empty attributes all come back as an empty array.
    if (!oku() || ozellik.ulValueLen == 0)
        return {};
    QByteArray deger(qsizetype(ozellik.ulValueLen), '\0');
    ozellik.pValue = deger.data();
    if (!oku())
        return {};
    // The second read may report fewer bytes than the first one announced.
    deger.truncate(qsizetype(ozellik.ulValueLen));
    return deger;
}

QByteArray Pkcs11Kutuphanesi::imzala(CK_SESSION_HANDLE oturum, CK_OBJECT_HANDLE anahtar,
                                     const QByteArray& veri) const
{
    // This mechanism adds the PKCS#1 v1.5 padding but doesn't hash, so `veri` must already be the
    // encoded DigestInfo: for SHA-256, 19 bytes of prefix and 32 of hash, 51 in all.
    CK_MECHANISM yontem{CKM_RSA_PKCS, nullptr, 0};
    denetle(cagir(&CK_FUNCTION_LIST::C_SignInit, oturum, &yontem, anahtar), u"C_SignInit"_s);
    QByteArray girdi = veri;
    QByteArray imza(enUzunImza, '\0');
    // Room on the way in, length on the way out: a 2048-bit key sets it to 256, and the array is
    // cut from 1024 to that.
    CK_ULONG boy = enUzunImza;
    denetle(cagir(&CK_FUNCTION_LIST::C_Sign, oturum, bayt(girdi), CK_ULONG(girdi.size()), bayt(imza), &boy),
            u"C_Sign"_s);
    imza.truncate(qsizetype(boy));
    return imza;
}

} // namespace kovenar::imza
