#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>

#include <memory>
#include <optional>
#include <vector>

#include <p11-kit/pkcs11.h>

namespace kovenar::imza {

// A loaded PKCS#11 driver. Its calls block: they belong on the card thread. Failures are KovenarHatasi
// with the name of the return value.
class Pkcs11Kutuphanesi
{
public:
    // Stays loaded as long as the program runs.
    static std::shared_ptr<const Pkcs11Kutuphanesi> yukle(const QString& yol);
    explicit Pkcs11Kutuphanesi(const CK_FUNCTION_LIST& liste)
        : liste_(liste)
    {}

    // One start serves all that use the driver at a time; each that got CKR_OK calls `bitir`.
    CK_RV baslat() const;
    void bitir() const;

    // Also the empty ones: what is in a slot its token's information tells.
    std::vector<CK_SLOT_ID> yuvalar() const;
    CK_RV tokenBilgisi(CK_SLOT_ID yuva, CK_TOKEN_INFO& bilgi) const;

    CK_SESSION_HANDLE oturumAc(CK_SLOT_ID yuva, bool yazilabilir) const;
    void girisYap(CK_SESSION_HANDLE oturum, const QString& pin) const;
    void oturumKapat(CK_SESSION_HANDLE oturum, bool girisYapildi) const;

    // At most 256; an empty id matches every object of the class.
    std::vector<CK_OBJECT_HANDLE> nesneleriBul(CK_SESSION_HANDLE oturum, CK_OBJECT_CLASS sinif,
                                               const QByteArray& id = {}) const;
    // Empty when it is missing or cannot be read.
    QByteArray ozellikOku(CK_SESSION_HANDLE oturum, CK_OBJECT_HANDLE nesne, CK_ATTRIBUTE_TYPE tur) const;
    // RSA PKCS#1 v1.5 over the bytes as they are.
    QByteArray imzala(CK_SESSION_HANDLE oturum, CK_OBJECT_HANDLE anahtar, const QByteArray& veri) const;

private:
    // A driver may leave entries of its table empty.
    template <class F, class... A>
    CK_RV cagir(F CK_FUNCTION_LIST::*giris, A... a) const
    {
        const F islev = liste_.*giris;
        return islev ? islev(a...) : CKR_FUNCTION_NOT_SUPPORTED;
    }

    CK_FUNCTION_LIST liste_;
    mutable int kullananlar_ = 0;
};

} // namespace kovenar::imza
