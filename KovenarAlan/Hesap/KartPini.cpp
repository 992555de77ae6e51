/*
 * Decides whether a PIN may go to the card in the reader, and words the refusals. `karta` asks
 * `gidebilirMi`, which leans on the card comparisons of KartHedefi, and throws the error of
 * `baskaKartinPini` before the text is handed out. That error carries one of three fixed texts, by
 * which `baskaKartMetniMi` later knows it again.
 */
#include "KovenarAlan/Hesap/KartPini.h"

namespace kovenar {

namespace {

const QString baskaKart = u"BASKA_KART"_s;
const QString kartDegisti = u"Kart değişti; PIN yeni karta gönderilmedi. Bu kartın PIN'ini girin."_s;
// Must stand above the two texts that append it: globals of one file are initialised from top to
// bottom.
const QString gonderilmedi =
    u" — takılı kartın deneme hakkı azalmasın diye gönderilmedi. Bu kartın PIN'ini girin."_s;
const QString baskaKartinki = u"Kayıtlı PIN başka bir karta ait"_s + gonderilmedi;
const QString kimininBelirsiz = u"Kayıtlı PIN'in takılı karta ait olduğu bilinmiyor"_s + gonderilmedi;

} // namespace

KovenarHatasi baskaKisininKarti()
{
    return {u"BASKA_KISI"_s,
            u"Takılı kart, açık oturumun sahibine ait değil; işlem yapılmadı. Oturum sahibinin kartını takın "
            u"ya da çıkış yapıp bu kartla yeniden bağlanın."_s,
            409};
}

KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep)
{
    return {u"PIN_KORUMA"_s, ileti, 500, {{u"sebep"_s, sebep}, {u"pinKoruma"_s, u"true"_s}}};
}

KovenarHatasi baskaKartinPini(const KartPini& pin)
{
    return pinKorumaHatasi(pin.elleMi()  ? kartDegisti
                           : pin.sahip() ? baskaKartinki
                                         : kimininBelirsiz,
                           baskaKart);
}

bool baskaKartMetniMi(const QString& ileti)
{
    // Compares whole texts, so a message with anything added is not recognised.
    return ileti == kartDegisti || ileti == baskaKartinki || ileti == kimininBelirsiz;
}

bool KartPini::gidebilirMi(const KartHedefi& kart) const
{
    // Without a target an empty card is compared, which is neither certainly the same nor
    // certainly another: a typed PIN passes, an automatic one is refused.
    const KartHedefi kendi = hedef_.value_or(KartHedefi());
    return elle_ ? !baskaKartMi(kendi, kart) : ayniKartMi(kendi, kart);
}

QString KartPini::karta(const KartHedefi& kart) const
{
    if (!gidebilirMi(kart))
        throw baskaKartinPini(*this);
    *alan_ = kart;
    return metin_;
}

} // namespace kovenar
