#pragma once

#include "KovenarAlan/Hesap/HesapTuru.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"

#include <QSet>

namespace kovenar::arayuz {

// The signed-in account as the interface shows and remembers it.
struct HesapGorunumu
{
    QString ad; // the e-mail address when the account has no name
    QString eposta;
    QString cihazAd;
    std::optional<HesapTuru> hesapTuru;
    QSet<QString> ozellikler; // "uyap", "vatandas", "arac", …
    QString kullaniciId;

    // For the account card: at most two letters, titles left out.
    QString basHarfler() const;
    KaynakHesapBaglami kaynakBaglami() const;

    static std::optional<HesapGorunumu> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const HesapGorunumu&) const = default;
};

} // namespace kovenar::arayuz
