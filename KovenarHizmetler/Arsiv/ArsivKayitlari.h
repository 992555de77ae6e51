#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/EnumAdlari.h"

namespace kovenar {

namespace hizmet {
// The lawyer portal with UETS, and the citizen portal.
enum class ArsivTuru { avukat, vatandas };
} // namespace hizmet

template <>
inline constexpr auto enumAdlari<hizmet::ArsivTuru> = adlar(u"avukat", u"vatandas");

} // namespace kovenar

namespace kovenar::hizmet {

// Whose archive. The folder depends on `girdi` alone: a lawyer and a citizen with one number share it.
struct ArsivKimligi
{
    QString girdi; // "tc:" and the number, or "ortak:" and a station's owner; never stored or shown
    QString tcMaske;
    std::optional<QString> ad;
    ArsivTuru tur = ArsivTuru::avukat;

    static ArsivKimligi tc(const QString& numara, std::optional<QString> ad, ArsivTuru tur);
    // None for a number that cannot be one.
    static std::optional<ArsivKimligi> sahibin(const std::optional<QString>& numara,
                                               std::optional<QString> ad, ArsivTuru tur);
    static ArsivKimligi ortak(const QString& sahipId, std::optional<QString> ad);

    // None for a station's owner.
    std::optional<QString> tcNumarasi() const;
    bool operator==(const ArsivKimligi&) const = default;
};

struct ArsivDegisimi
{
    enum class Tur {
        kimlik, // an identity has connected
        belge,  // a JSON document was written
        ikili,  // a binary document and its sidecar are on the disk
    };

    Tur tur = Tur::belge;
    QString klasor;
    QString ad = {};
    ArsivKimligi kimlik = {};
    bool operator==(const ArsivDegisimi&) const = default;
};

struct ArsivAyarlari
{
    bool tebligat = true;
    bool dosya = true;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"tebligat", x.tebligat);
        alan(u"dosya", x.dosya);
    }
    bool operator==(const ArsivAyarlari&) const = default;
};

// What one of the two switches keeps.
enum class ArsivVerisi { tebligat, dosya };

struct ArsivEtkinKimlik
{
    QString klasor;
    QString tcMaske;
    std::optional<QString> ad;
    bool operator==(const ArsivEtkinKimlik&) const = default;
};

// One identity's folder in figures.
struct ArsivKimlikBilgisi
{
    QString klasor;
    QString tcMaske;
    std::optional<QString> ad;
    std::optional<qint64> son;
    qint64 boyut = 0;
    qint64 dosyaSayisi = 0;
    qint64 evrakSayisi = 0;
    qint64 tebligatSayisi = 0;
    bool etkin = false;
    bool operator==(const ArsivKimlikBilgisi&) const = default;
};

// A binary document with its sidecar.
struct ArsivBelgesi
{
    QByteArray veri;
    JSONDegeri meta;
    bool operator==(const ArsivBelgesi&) const = default;
};

// Under a document's key there may lie another's copy, or only word that it came and can't be kept.
enum class ArsivKopyasi { yok, baskasinin, saklanamayan, kendisinin };

// The names in an identity's folder.
namespace ArsivAdi {
inline const QString meta = u"meta"_s;
inline const QString dosyalar = u"dosyalar"_s;
inline const QString vatandasDosyalari = u"v-dosyalar"_s;
inline const QString tebligatlar = u"tebligatlar"_s;
inline const QString indirme = u"indirme"_s;
inline const QString indirmeKapsami = u"indirmeKapsami"_s;
// Sub-folders.
inline const QString evraklar = u"evraklar"_s;
inline const QString belgeler = u"belgeler"_s;
inline const QString tebligatBelgeleri = u"tebligat-belgeleri"_s;
inline const QString vatandasEvraklari = u"v-evraklar"_s;
inline const QString vatandasBelgeleri = u"v-belgeler"_s;

const QString& dosyaListesi(ArsivTuru tur);
QString evrakListesi(ArsivTuru tur, const QString& dosyaAnahtari);
QString belge(ArsivTuru tur, const QString& belgeAnahtari);
QString tebligatParcasi(const QString& uetsId, const QString& parcaId);
} // namespace ArsivAdi

} // namespace kovenar::hizmet
