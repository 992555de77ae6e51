/*
 * Seals each file before it reaches the disk and opens it on reading, with a key fetched from the
 * vault each time. Reading never makes a key; the first write does.
 */
#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "KovenarTemel/Kripto/Rastgele.h"

#include <mutex>

namespace kovenar::hizmet {

std::optional<QByteArray> KasaSifreliDepo::anahtar(bool olustur) const
{
    // Static, so it covers all stores in the process: two first writes at once would otherwise
    // each make a key, and one file would be sealed with the key that was overwritten.
    static std::mutex kilit;
    const std::scoped_lock tut(kilit);
    const auto kayitli = kasa_.oku(KasaHesabi::uyapDepoAnahtari);
    if (kayitli && kayitli->size() == aesGcmAnahtar)
        return kayitli;
    if (!olustur)
        return std::nullopt;
    const QByteArray yeni = rastgeleBaytlar(aesGcmAnahtar);
    // While the user types: a question would take the keyboard.
    kasa_.sormadanYaz(yeni, KasaHesabi::uyapDepoAnahtari);
    return yeni;
}

DepoOkuma KasaSifreliDepo::oku(const QString& ad) const
{
    DepoOkuma kutu = dosyalar_.oku(ad);
    if (kutu.durum != DepoOkuma::Durum::veri)
        return kutu;
    try {
        const auto acan = anahtar(false);
        auto veri = acan ? aesGcmAc(*acan, std::move(kutu.veri)) : std::nullopt;
        // A missing key or failed opening means bozuk; an exception means erisilemedi.
        return veri ? DepoOkuma(std::move(*veri)) : DepoOkuma(DepoOkuma::Durum::bozuk);
    } catch (const KovenarHatasi&) {
        return DepoOkuma::Durum::erisilemedi;
    } catch (const KriptoHatasi&) {
        return DepoOkuma::Durum::erisilemedi;
    }
}

bool KasaSifreliDepo::yaz(const QString& ad, const QByteArray& veri)
{
    try {
        // With `true` the key is there or an exception is thrown, so it can be dereferenced.
        return dosyalar_.yaz(ad, aesGcmMuhurle(*anahtar(true), veri));
    } catch (const KovenarHatasi&) {
        return false;
    } catch (const KriptoHatasi&) {
        return false;
    }
}

} // namespace kovenar::hizmet
