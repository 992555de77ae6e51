/*
 * Simulates a PKCS#11 driver by filling a CK_FUNCTION_LIST with lambdas and wrapping it in a
 * Pkcs11Kutuphanesi. The C interface takes plain function pointers, so the lambdas can capture
 * nothing and all state is static, shared by every library that kutuphane() returns. A test calls
 * sifirla() first, sets the slots, objects and answers it wants, runs the code, and then reads
 * cagrilar, pin and imzalanan.
 */
#pragma once

#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"

#include <QStringList>

#include <functional>
#include <map>
#include <mutex>

namespace kovenar::imza {

// A PKCS#11 driver that answers as the test says and writes down what it is asked.
struct SahteSurucu
{
    struct Nesne
    {
        CK_OBJECT_CLASS sinif;
        std::map<CK_ATTRIBUTE_TYPE, QByteArray> ozellikler;
    };

    // The card's thread may still be finishing when its answer is there.
    static inline std::mutex kilit;
    static inline QStringList cagrilar;
    // By call name; what is not there succeeds.
    static inline std::map<QString, CK_RV> yanitlar;
    // The answer of C_GetTokenInfo for each slot.
    static inline std::vector<CK_RV> yuvalar;
    // Slots without a card, counted only when the caller asks for all slots. With one entry in
    // yuvalar and 2 here, that gives 3 instead of 1, and C_GetTokenInfo answers
    // CKR_TOKEN_NOT_PRESENT for the slots 1 and 2.
    static inline CK_ULONG bosYuvalar;
    // It looks for readers only when it is asked how many there are.
    static inline bool sorulmadanBakmaz;
    static inline std::vector<Nesne> nesneler;
    static inline char seriNo[17];
    // Called as a session opens.
    static inline std::function<void()> acilirken;
    static inline QByteArray pin;
    static inline QByteArray imzalanan;
    static inline QByteArray atilanImza;

    // Has to run before a session is opened, since acilirken is empty until then and calling it
    // would throw. pin, imzalanan and atilanImza keep their values.
    static void sifirla()
    {
        cagrilar.clear();
        yanitlar.clear();
        yuvalar = {CKR_OK};
        bosYuvalar = 0;
        sorulmadanBakmaz = false;
        nesneler.clear();
        strcpy(seriNo, "00 42");
        acilirken = [] {};
    }

    // The answer is looked up by the full text that is logged, suffix included: a failure for a
    // read-only session must be set under "C_OpenSession:ro".
    static CK_RV yaz(const QString& cagri)
    {
        const std::scoped_lock tut(kilit);
        cagrilar.append(cagri);
        const auto yanit = yanitlar.find(cagri);
        return yanit == yanitlar.end() ? CKR_OK : yanit->second;
    }

    static std::shared_ptr<const Pkcs11Kutuphanesi> kutuphane()
    {
        CK_FUNCTION_LIST l{};
        l.C_Initialize = [](void*) { return yaz(u"C_Initialize"_s); };
        l.C_Finalize = [](void*) { return yaz(u"C_Finalize"_s); };
        l.C_GetSlotList = [](CK_BBOOL kartli, CK_SLOT_ID* liste, CK_ULONG* sayi) {
            // The flag falls with the first call that passes no list, that is, one that asks for
            // the number. Until then a caller with a ready list is told that there are no slots.
            sorulmadanBakmaz = sorulmadanBakmaz && liste;
            *sayi = sorulmadanBakmaz ? 0 : yuvalar.size() + (kartli ? 0 : bosYuvalar);
            for (CK_ULONG i = 0; liste && i < *sayi; ++i)
                liste[i] = i;
            return CK_RV(CKR_OK);
        };
        l.C_GetTokenInfo = [](CK_SLOT_ID yuva, CK_TOKEN_INFO* bilgi) {
            cagrilar.append(u"C_GetTokenInfo:%1"_s.arg(yuva));
            // PKCS#11 pads these fields with blanks and does not end them with a zero, hence the
            // 32 characters and memcpy.
            memcpy(bilgi->label, "AKIS                            ", 32);
            memcpy(bilgi->serialNumber, seriNo, 16);
            bilgi->flags = 0x10000 | 0x80000 | CKF_TOKEN_INITIALIZED;
            return yuva < yuvalar.size() ? yuvalar[yuva] : CK_RV(CKR_TOKEN_NOT_PRESENT);
        };
        l.C_OpenSession = [](CK_SLOT_ID, CK_FLAGS bayrak, void*, CK_NOTIFY, CK_SESSION_HANDLE* oturum) {
            *oturum = 7;
            // Runs before yaz() looks up the answer, so the hook can still change what this very
            // call returns.
            acilirken();
            // 6 is CKF_RW_SESSION (2) plus CKF_SERIAL_SESSION (4); other flags are logged as
            // read-only.
            return yaz(bayrak == 6 ? u"C_OpenSession"_s : u"C_OpenSession:ro"_s);
        };
        l.C_Login = [](CK_SESSION_HANDLE, CK_USER_TYPE, CK_BYTE* veri, CK_ULONG boy) {
            // Kept before the answer is chosen, so a test sees the PIN of a refused log-in as
            // well.
            pin = QByteArray(reinterpret_cast<char*>(veri), qsizetype(boy));
            return yaz(u"C_Login"_s);
        };
        l.C_Logout = [](CK_SESSION_HANDLE) { return yaz(u"C_Logout"_s); };
        l.C_CloseSession = [](CK_SESSION_HANDLE) { return yaz(u"C_CloseSession"_s); };
        nesneIslevleri(l);
        l.C_SignInit = [](CK_SESSION_HANDLE, CK_MECHANISM*, CK_OBJECT_HANDLE anahtar) {
            return yaz(u"C_SignInit:%1"_s.arg(anahtar));
        };
        l.C_Sign = [](CK_SESSION_HANDLE, CK_BYTE* veri, CK_ULONG boy, CK_BYTE* imza, CK_ULONG* imzaBoyu) {
            imzalanan = QByteArray(reinterpret_cast<char*>(veri), qsizetype(boy));
            // The caller's buffer must have room for the whole of atilanImza, as the length that
            // is passed in is not consulted.
            memcpy(imza, atilanImza.constData(), size_t(atilanImza.size()));
            *imzaBoyu = CK_ULONG(atilanImza.size());
            return yaz(u"C_Sign"_s);
        };
        return std::make_shared<Pkcs11Kutuphanesi>(l);
    }

private:
    static inline std::vector<CK_OBJECT_HANDLE> bulunanlar;

    static void nesneIslevleri(CK_FUNCTION_LIST& l)
    {
        l.C_FindObjectsInit = [](CK_SESSION_HANDLE, CK_ATTRIBUTE* sablon, CK_ULONG sayi) {
            bulunanlar.clear();
            // Runs backwards because C_FindObjects takes from the end: if the objects 0 and 2
            // match, 2 and 0 are stored, and 0 is handed out first.
            for (std::size_t i = nesneler.size(); i-- > 0;) {
                const QByteArray id(static_cast<char*>(sablon[1].pValue),
                                    qsizetype(sayi > 1 ? sablon[1].ulValueLen : 0));
                // The template is read by position: the class must come first and CKA_ID second.
                // With one entry the class alone decides.
                const bool uyar = nesneler[i].sinif == *static_cast<CK_OBJECT_CLASS*>(sablon[0].pValue) &&
                                  (sayi == 1 || nesneler[i].ozellikler[CKA_ID] == id);
                if (uyar)
                    bulunanlar.push_back(i);
            }
            return CK_RV(CKR_OK);
        };
        // Gives one handle for each call, whatever the caller has room for, so all are found only
        // by calling until the count is 0.
        l.C_FindObjects = [](CK_SESSION_HANDLE, CK_OBJECT_HANDLE* nesne, CK_ULONG, CK_ULONG* sayi) {
            *sayi = bulunanlar.empty() ? 0 : 1;
            if (*sayi) {
                *nesne = bulunanlar.back();
                bulunanlar.pop_back();
            }
            return CK_RV(CKR_OK);
        };
        // Answers for the first attribute only. Without a buffer it reports just the length, as
        // callers ask before they allocate.
        l.C_GetAttributeValue = [](CK_SESSION_HANDLE, CK_OBJECT_HANDLE nesne, CK_ATTRIBUTE* ozellik,
                                   CK_ULONG) {
            const auto& hepsi = nesneler[nesne].ozellikler;
            const auto deger = hepsi.find(ozellik->type);
            if (deger == hepsi.end())
                return CK_RV(CKR_ATTRIBUTE_TYPE_INVALID);
            if (ozellik->pValue)
                memcpy(ozellik->pValue, deger->second.constData(), size_t(deger->second.size()));
            ozellik->ulValueLen = CK_ULONG(deger->second.size());
            return CK_RV(CKR_OK);
        };
    }
};

} // namespace kovenar::imza
