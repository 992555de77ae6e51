/*
 * Turns the return values of PKCS#11 calls into errors that carry a code and a Turkish text for
 * the user. A number first becomes a name, and the name then selects the text, so both tables must
 * spell it alike. A separate ranking by code decides which of several errors is kept, and the two
 * yes/no questions about drivers and cards rest on the same ranks.
 */
#include "KovenarImza/Kart/Pkcs11Hatalari.h"

#include <QHash>

namespace kovenar::imza {

namespace {

const QHash<unsigned long, QString>& adlar()
{
    static const QHash<unsigned long, QString> tablo{
        {0x7, u"CKR_ARGUMENTS_BAD"_s},
        {0xa0, u"CKR_PIN_INCORRECT"_s},
        {0xa4, u"CKR_PIN_LOCKED"_s},
        {0xa3, u"CKR_PIN_EXPIRED"_s},
        {0xa1, u"CKR_PIN_INVALID"_s},
        {0xa2, u"CKR_PIN_LEN_RANGE"_s},
        {0x100, u"CKR_USER_ALREADY_LOGGED_IN"_s},
        {0xe0, u"CKR_TOKEN_NOT_PRESENT"_s},
        {0x101, u"CKR_USER_NOT_LOGGED_IN"_s},
        {0x11, u"CKR_ATTRIBUTE_TYPE_INVALID"_s},
        {0x12, u"CKR_ATTRIBUTE_VALUE_INVALID"_s},
        {0x13, u"CKR_ATTRIBUTE_SENSITIVE"_s},
        {0xe1, u"CKR_TOKEN_NOT_RECOGNIZED"_s},
        {0x30, u"CKR_DEVICE_ERROR"_s},
        // CKR_GENERAL_ERROR, as when a card is drawn while it signs.
        {0x5, u"CKR_DEVICE_ERROR"_s},
        {0x32, u"CKR_DEVICE_REMOVED"_s},
        {0x3, u"CKR_SLOT_ID_INVALID"_s},
        {0x60, u"CKR_KEY_HANDLE_INVALID"_s},
        {0x70, u"CKR_MECHANISM_INVALID"_s},
        {0x82, u"CKR_OBJECT_HANDLE_INVALID"_s},
    };
    return tablo;
}

// Keyed by name, not number, so that 0x5 and 0x30, which share a name, also share a text. The
// table copies kartYokMesaji at the first call, which must therefore come after that constant has
// been initialised.
const QHash<QString, QString>& mesajlar()
{
    static const QHash<QString, QString> tablo{
        {u"CKR_PIN_INCORRECT"_s,
         u"PIN yanlış. Lütfen tekrar deneyin. ⚠ Üst üste birkaç yanlış girişte kartınız "
         u"KİLİTLENEBİLİR."_s},
        {u"CKR_PIN_LOCKED"_s,
         u"Kartınız KİLİTLENDİ (çok sayıda yanlış PIN). PUK kodu ile açın veya kartı veren "
         u"kuruma / Adalet Bakanlığına başvurun."_s},
        {u"CKR_PIN_EXPIRED"_s, u"Kart PIN süresi dolmuş — PIN kartın kendi aracıyla değiştirilmeli."_s},
        {u"CKR_PIN_INVALID"_s, u"PIN geçersiz. Lütfen doğru PIN'i girin."_s},
        {u"CKR_PIN_LEN_RANGE"_s, u"PIN uzunluğu hatalı. Kartınızın PIN kuralına uygun girin."_s},
        {u"CKR_TOKEN_NOT_PRESENT"_s, Pkcs11Hatalari::kartYokMesaji},
        {u"CKR_TOKEN_NOT_RECOGNIZED"_s,
         u"Takılı e-imza kartı bu bilgisayardaki kart sürücüsü tarafından tanınmadı. Kartı çıkarıp yeniden "
         u"takın; okuyucuda başka bir kart varsa çıkarın. Sorun sürerse kartınızın güncel sürücüsünü (AKİS / "
         u"e-Tuğra / e-Güven / TürkTrust) kurup bilgisayarı yeniden başlatın."_s},
        {u"CKR_DEVICE_ERROR"_s,
         u"Kart okuyucu yanıt vermedi. Okuyucuyu çıkarıp yeniden takın ve tekrar deneyin."_s},
        {u"CKR_DEVICE_REMOVED"_s, u"Kart işlem sırasında çıkarıldı. Kartı takıp tekrar deneyin."_s},
        {u"CKR_USER_NOT_LOGGED_IN"_s, u"Karta giriş yapılamadı. PIN'i girip tekrar deneyin."_s},
    };
    return tablo;
}

} // namespace

const QString Pkcs11Hatalari::kartYokMesaji =
    u"Kart okuyucuda kart görünmüyor. Kartı takıp tekrar deneyin."_s;

QString Pkcs11Hatalari::ckrAdi(unsigned long rv)
{
    const auto ad = adlar().constFind(rv);
    // The cast keeps the low 32 bits, so the result has eight hex digits: 0x80000001 gives
    // "0x80000001".
    return ad != adlar().cend() ? *ad : u"0x%1"_s.arg(quint32(rv), 8, 16, QChar(u'0'));
}

KovenarHatasi Pkcs11Hatalari::hata(unsigned long rv, const QString& islem)
{
    const QString kod = ckrAdi(rv);
    // A name without a text of its own shows the call instead: 0x70 from C_SignInit gives
    // "C_SignInit -> CKR_MECHANISM_INVALID". The number goes along as `rv`, since 0x5 can't be
    // told from 0x30 by the code.
    return {kod, mesajlar().value(kod, islem + u" -> "_s + kod), 500, {{u"rv"_s, QString::number(rv)}}};
}

KovenarHatasi Pkcs11Hatalari::hata(const QString& kod, const QString& varsayilan)
{
    // The caller's text counts only for a code that mesajlar() doesn't hold.
    return {kod, mesajlar().value(kod, varsayilan), 500};
}

KovenarHatasi Pkcs11Hatalari::kartYok()
{
    return hata(u"NO_TOKEN"_s, kartYokMesaji);
}

bool Pkcs11Hatalari::surucuAcilmadiMi(const QString& kod)
{
    return oncelik(kod) == 1;
}

bool Pkcs11Hatalari::kartTaninmadiMi(const QString& kod)
{
    // An unknown card has rank 5, not 2, so it has to be named here. Changing a rank in oncelik()
    // also changes this answer and that of surucuAcilmadiMi().
    return kod == u"CKR_TOKEN_NOT_RECOGNIZED" || oncelik(kod) == 2;
}

int Pkcs11Hatalari::oncelik(const QString& kod)
{
    static const QHash<QString, int> sira{
        {u"CKR_TOKEN_NOT_RECOGNIZED"_s, 5}, {u"CKR_DEVICE_ERROR"_s, 4},
        {u"CKR_DEVICE_REMOVED"_s, 4},       {u"NO_TOKEN"_s, 2},
        {u"CKR_TOKEN_NOT_PRESENT"_s, 2},    {u"SURUCU_YUKLENEMEDI"_s, 1},
        {u"SURUCU_BASLAMADI"_s, 1},         {u"EIMZA_SURUCU_MIMARI"_s, 1},
    };
    // Other codes, such as CKR_PIN_INCORRECT, come in the middle: above an empty reader (2), below
    // a device error (4).
    return sira.value(kod, 3);
}

void Pkcs11Hatalari::dahaAnlamli(std::optional<KovenarHatasi>& eldeki, const KovenarHatasi& yeni)
{
    // With CKR_DEVICE_ERROR (4) held, CKR_TOKEN_NOT_RECOGNIZED (5) replaces it, and a later
    // NO_TOKEN (2) changes nothing.
    if (!eldeki || oncelik(yeni.kod) > oncelik(eldeki->kod))
        eldeki = yeni;
}

} // namespace kovenar::imza
