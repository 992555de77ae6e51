// A PKCS#11 driver over SoftHSM that behaves more like a reader with cards: it shows those that are in, in
// their order, counts wrong PINs, locks a card after the third, and ends the sessions of a card that is out.
#include "Deneme/Kart/KartSayaci.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <sstream>
#include <vector>

#include <dlfcn.h>
#include <p11-kit/pkcs11.h>

namespace {

using kovenar::deneme::KartSayaci;

// A card that is in: its serial number without padding, and the counter of its wrong PINs.
struct Takili
{
    std::string seriNo;
    KartSayaci sayac;
};

// Log-in and signing name only the session, so the slot is remembered here when the session opens,
// to look up whether its card is still in.
std::map<CK_SESSION_HANDLE, CK_SLOT_ID> oturumlar;

// Loads SoftHSM at the first call and keeps it for the life of the process. Without it no answer
// is possible, so the process stops.
const CK_FUNCTION_LIST& kart()
{
    static const CK_FUNCTION_LIST* const liste = [] {
        CK_FUNCTION_LIST* l = nullptr;
        void* const tutamac = dlopen(KOVENAR_SOFTHSM, RTLD_NOW | RTLD_LOCAL);
        const auto ver =
            tutamac ? reinterpret_cast<CK_C_GetFunctionList>(dlsym(tutamac, "C_GetFunctionList")) : nullptr;
        if (!ver || ver(&l) != CKR_OK)
            std::abort();
        return l;
    }();
    return *liste;
}

// What is in the reader, beside SoftHSM's configuration: a line with number and counter for each card.
std::vector<Takili> takililar()
{
    // Read afresh at each call, so a rewritten list takes effect at the next PKCS#11 call, with no
    // restart.
    const char* const ayar = std::getenv("SOFTHSM2_CONF");
    const std::string yol = ayar ? ayar : "";
    // "/a/softhsm2.conf" gives "/a/takili". Without a slash rfind yields npos, npos + 1 is 0, and
    // the name is looked up in the working directory. A file that cannot be opened means an empty
    // reader.
    std::ifstream dosya(yol.substr(0, yol.rfind('/') + 1) + "takili");
    std::vector<Takili> liste;
    for (Takili t; dosya >> t.seriNo && std::getline(dosya >> std::ws, t.sayac.dosya);)
        liste.push_back(t);
    return liste;
}

// Its place in the reader; the end when it is out.
std::vector<Takili>::const_iterator bul(const std::vector<Takili>& liste, CK_SLOT_ID yuva)
{
    CK_TOKEN_INFO bilgi{};
    if (kart().C_GetTokenInfo(yuva, &bilgi) != CKR_OK)
        return liste.end();
    // The field has a fixed length, is padded with blanks and has no closing null, while the list
    // holds the trimmed number; hence the explicit length and the comparison by beginning.
    const std::string seriNo(reinterpret_cast<const char*>(bilgi.serialNumber), sizeof bilgi.serialNumber);
    return std::find_if(liste.begin(), liste.end(),
                        [&](const Takili& t) { return seriNo.starts_with(t.seriNo); });
}

// The caller's wish to see empty slots too is not heeded: only slots with a listed card are given.
CK_RV yuvalar(CK_BBOOL, CK_SLOT_ID* hedef, CK_ULONG* sayi)
{
    CK_ULONG hepsi = 0;
    if (const CK_RV rv = kart().C_GetSlotList(CK_TRUE, nullptr, &hepsi); rv != CKR_OK)
        return rv;
    std::vector<CK_SLOT_ID> liste(hepsi);
    kart().C_GetSlotList(CK_TRUE, liste.data(), &hepsi);
    const auto takili = takililar();
    std::erase_if(liste, [&](CK_SLOT_ID yuva) { return bul(takili, yuva) == takili.end(); });
    // Slots without a place are gone by now, so both positions are real ones. If the list names
    // card B before card A, B's slot comes first.
    std::sort(liste.begin(), liste.end(),
              [&](CK_SLOT_ID a, CK_SLOT_ID b) { return bul(takili, a) < bul(takili, b); });
    if (hedef && *sayi < liste.size())
        return CKR_BUFFER_TOO_SMALL;
    // With a null target the caller asks for the number alone.
    if (hedef)
        std::copy(liste.begin(), liste.end(), hedef);
    *sayi = liste.size();
    return CKR_OK;
}

CK_RV bilgiVer(CK_SLOT_ID yuva, CK_TOKEN_INFO* bilgi)
{
    const auto takili = takililar();
    const auto yer = bul(takili, yuva);
    if (yer == takili.end())
        return CKR_TOKEN_NOT_PRESENT;
    const CK_RV rv = kart().C_GetTokenInfo(yuva, bilgi);
    const int yanlis = yer->sayac.yanlislar();
    // SoftHSM's own PIN flags give way to those of the counter. If hak is 3, two wrong PINs set
    // both the low count and the final try.
    bilgi->flags &= ~CK_FLAGS(CKF_USER_PIN_COUNT_LOW | CKF_USER_PIN_FINAL_TRY | CKF_USER_PIN_LOCKED);
    bilgi->flags |= (yanlis > 0 ? CKF_USER_PIN_COUNT_LOW : 0) |
                    (yanlis == KartSayaci::hak - 1 ? CKF_USER_PIN_FINAL_TRY : 0) |
                    (yer->sayac.kilitli() ? CKF_USER_PIN_LOCKED : 0);
    return rv;
}

CK_RV oturumAc(CK_SLOT_ID yuva, CK_FLAGS bayrak, void* uygulama, CK_NOTIFY bildir, CK_SESSION_HANDLE* oturum)
{
    const auto takili = takililar();
    if (bul(takili, yuva) == takili.end())
        return CKR_TOKEN_NOT_PRESENT;
    const CK_RV rv = kart().C_OpenSession(yuva, bayrak, uygulama, bildir, oturum);
    // Only a session that really opened has a handle to remember.
    if (rv == CKR_OK)
        oturumlar[*oturum] = yuva;
    return rv;
}

CK_RV girisYap(CK_SESSION_HANDLE oturum, CK_USER_TYPE kim, CK_UTF8CHAR* pin, CK_ULONG boy)
{
    const auto takili = takililar();
    const auto yer = bul(takili, oturumlar[oturum]);
    if (yer == takili.end())
        return CKR_DEVICE_REMOVED;
    // Decided before SoftHSM is asked, so even the right PIN does not open a locked card.
    if (yer->sayac.kilitli())
        return CKR_PIN_LOCKED;
    const CK_RV rv = kart().C_Login(oturum, kim, pin, boy);
    // Only an answer about the PIN itself counts; another error, such as a user already logged in,
    // leaves the counter alone.
    if (rv == CKR_OK || rv == CKR_PIN_INCORRECT)
        yer->sayac.isle(rv == CKR_OK);
    return rv;
}

// The list is read again here, so a card taken out after the log-in can no longer begin a
// signature.
CK_RV imzayaBasla(CK_SESSION_HANDLE oturum, CK_MECHANISM* yontem, CK_OBJECT_HANDLE anahtar)
{
    const auto takili = takililar();
    return bul(takili, oturumlar[oturum]) == takili.end() ? CKR_DEVICE_REMOVED
                                                          : kart().C_SignInit(oturum, yontem, anahtar);
}

} // namespace

// Hands out a copy of SoftHSM's table with five entries replaced; calls through the others go
// straight to SoftHSM. The table is static because callers keep the pointer.
extern "C" __attribute__((visibility("default"))) CK_RV C_GetFunctionList(CK_FUNCTION_LIST** liste)
{
    static CK_FUNCTION_LIST bizim = [] {
        CK_FUNCTION_LIST l = kart();
        l.C_GetSlotList = yuvalar;
        l.C_GetTokenInfo = bilgiVer;
        l.C_OpenSession = oturumAc;
        l.C_Login = girisYap;
        l.C_SignInit = imzayaBasla;
        return l;
    }();
    *liste = &bizim;
    return CKR_OK;
}
