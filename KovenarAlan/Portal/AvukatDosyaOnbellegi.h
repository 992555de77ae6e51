#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QHash>

namespace kovenar {

// The last answers of the case-file search, for a short while and in memory only. For the main thread.
class AvukatDosyaOnbellegi
{
public:
    static constexpr qint64 varsayilanOmurMs = 900'000;

    // The clock must outlive it.
    explicit AvukatDosyaOnbellegi(const SaatPortu& saat, qint64 omurMs = varsayilanOmurMs);
    // The one of the case-file screens.
    static AvukatDosyaOnbellegi& paylasilan();

    std::optional<AvukatDosyaListesi> bul(YargiTuru tur, const QString& birimKodu, bool acik);
    void kaydet(AvukatDosyaListesi liste, YargiTuru tur, const QString& birimKodu, bool acik);
    void unut(YargiTuru tur, const QStringList& birimKodlari, bool acik);
    // Nothing of one lawyer may be left for the next: call it whenever the portal's session ends.
    void temizle();
    // Changes with `temizle`: what was asked for before belongs to the former session.
    quint64 donem() const { return donem_; }

private:
    struct Kayit
    {
        qint64 zaman;
        AvukatDosyaListesi liste;
    };
    static QString anahtar(YargiTuru tur, const QString& birimKodu, bool acik);

    const SaatPortu& saat_;
    qint64 omurMs_;
    QHash<QString, Kayit> kayitlar_;
    quint64 donem_ = 0;
};

} // namespace kovenar
