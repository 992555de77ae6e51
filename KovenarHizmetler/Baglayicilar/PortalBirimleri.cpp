/*
 * Collects court codes and names from the lawyer portal's answers and keeps them in a file for
 * later runs. The constructor refills the shared `YargiBirimTablosu` from that file; `ogren` then
 * waits for a connection and has `sor` ask for each jurisdiction, and `kaydet` writes the table's
 * additions when something new came in. The file and the portal's answers are both read by `oku`.
 */
#include "KovenarHizmetler/Baglayicilar/PortalBirimleri.h"

#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"

#include <QFile>
#include <QRegularExpression>

namespace kovenar::hizmet {

namespace {

// The user's own first requests go before it.
constexpr qint64 girisSonrasiMs = 30'000;

// Goes by the values and not by their keys: the first text of four digits is the code, and the
// longest other text with a letter in it is the name. So "0123", "Ek" and "Asliye Mahkemesi" give
// 0123 with "Asliye Mahkemesi". Without both there is no court.
std::optional<YargiBirimi> birimOku(const JSONDegeri& oge)
{
    static const QRegularExpression kodDeseni(u"\\A[0-9]{4}\\z"_s), harf(u"\\p{L}"_s);
    YargiBirimi birim;
    for (const auto& uye : oge.nesne()) {
        const QString metin = uye.deger.metinDegeri().value_or(QString()).trimmed();
        if (birim.kod.isEmpty() && kodDeseni.match(metin).hasMatch())
            birim.kod = metin;
        else if (metin.size() > birim.ad.size() && harf.match(metin).hasMatch())
            birim.ad = metin;
    }
    return birim.kod.isEmpty() || birim.ad.isEmpty() ? std::nullopt : std::optional(birim);
}

} // namespace

PortalBirimleri::PortalBirimleri(UyapIstemciPortu& uyap, SaatPortu& saat, const QString& klasor)
    : uyap_(uyap)
    , saat_(saat)
    , dosya_(klasor + u"/mahkeme-turleri.json"_s)
{
    QFile dosya(dosya_);
    const auto kayit = dosya.open(QIODevice::ReadOnly) ? JSONDegeri::ayristir(dosya.readAll()) : std::nullopt;
    for (const YargiTuru tur : butunDegerler<YargiTuru>()) {
        // The additions belong to the table and not to this object, so they are emptied first. A
        // missing or unreadable file then leaves them empty.
        YargiBirimTablosu::eklenenler(tur).clear();
        YargiBirimTablosu::ekle(tur, oku(kayit.value_or(nullptr)[hamDeger(tur)]));
    }
}

Gorev<void> PortalBirimleri::ogren(Akis<QMap<Bilesen, BilesenDurumu>> durumlar)
{
    bool bagliydi = false;
    while (const auto durum = co_await durumlar.sonraki()) {
        const bool bagli = durum->value(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
        // Only the step from not connected to connected counts. For the states off, on, on, off,
        // on it asks at the second and, if that failed, again at the fifth.
        if (std::exchange(bagliydi, bagli) || !bagli)
            continue;
        co_await saat_.bekle(girisSonrasiMs);
        if (co_await sor())
            co_return;
    }
}

Gorev<bool> PortalBirimleri::sor()
{
    IstekBaglami baglam = kaynakBaglami(u"POST"_s, hamDeger(UyapIslemi::dosyaBirimler));
    baglam.arkaPlan = true;
    bool yeni = false;
    try {
        for (const YargiTuru tur : butunDegerler<YargiTuru>()) {
            const auto yanit = co_await uyap_.isle(
                UyapIslemi::dosyaBirimler, JSONDegeri::Nesne{{u"yargiTuru"_s, yargiTuruKodu(tur)}}, baglam);
            yeni |= YargiBirimTablosu::ekle(tur, oku(UyapSorgusu::govde(yanit)));
        }
    } catch (const KovenarHatasi&) {
        co_return false;
    }
    if (yeni)
        kaydet();
    co_return true;
}

QList<YargiBirimi> PortalBirimleri::oku(const JSONDegeri& yanit)
{
    // Its code and message would pass for a court.
    if (YanitBicimi::hata(yanit))
        return {};
    // An object that is itself a court is not searched further. Otherwise arrays and objects are
    // walked to any depth, and a plain value ends the walk with an empty list.
    if (const auto birim = birimOku(yanit))
        return {*birim};
    QList<YargiBirimi> birimler;
    for (const JSONDegeri& oge : yanit.dizi())
        birimler += oku(oge);
    for (const auto& uye : yanit.nesne())
        birimler += oku(uye.deger);
    return birimler;
}

void PortalBirimleri::kaydet() const
{
    JSONDegeri::Nesne kayit;
    for (const YargiTuru tur : butunDegerler<YargiTuru>()) {
        JSONDegeri::Dizi satirlar;
        for (const YargiBirimi& birim : YargiBirimTablosu::eklenenler(tur))
            satirlar.append(JSONDegeri::Nesne{{u"kod"_s, birim.kod}, {u"ad"_s, birim.ad}});
        // One array for each jurisdiction, under the same key that the constructor looks up.
        kayit.ayarla(hamDeger(tur), satirlar);
    }
    // A failed write only costs the next run its memory: the table in use is already filled.
    try {
        AtomikYazici::yaz(JSONDegeri(kayit).veri(), dosya_);
    } catch (const std::system_error& hata) {
        qWarning("The portal's court kinds could not be stored: %s", hata.what());
    }
}

} // namespace kovenar::hizmet
