/*
 * Builds the identities that decide an archive folder, and the relative names under which lists
 * and documents lie in it. Lawyer and citizen entries get separate names, since one number leads
 * both to the same folder.
 */
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"

#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"

namespace kovenar::hizmet {

namespace {
constexpr QStringView tcOneki = u"tc:";
}

ArsivKimligi ArsivKimligi::tc(const QString& numara, std::optional<QString> ad, ArsivTuru tur)
{
    return {tcOneki.toString() + numara, ArsivKurallari::maske(numara), std::move(ad), tur};
}

std::optional<ArsivKimligi> ArsivKimligi::sahibin(const std::optional<QString>& numara,
                                                  std::optional<QString> ad, ArsivTuru tur)
{
    // The check has to come first, as `tc` itself takes any text.
    return numara && ArsivKurallari::tcGecerli(*numara) ? std::optional(tc(*numara, std::move(ad), tur))
                                                        : std::nullopt;
}

ArsivKimligi ArsivKimligi::ortak(const QString& sahipId, std::optional<QString> ad)
{
    return {u"ortak:"_s + sahipId, u"Ortak e-İmza"_s, std::move(ad), ArsivTuru::avukat};
}

std::optional<QString> ArsivKimligi::tcNumarasi() const
{
    return girdi.startsWith(tcOneki) ? std::optional(girdi.sliced(tcOneki.size())) : std::nullopt;
}

const QString& ArsivAdi::dosyaListesi(ArsivTuru tur)
{
    return tur == ArsivTuru::avukat ? dosyalar : vatandasDosyalari;
}

QString ArsivAdi::evrakListesi(ArsivTuru tur, const QString& dosyaAnahtari)
{
    // For the key "k" a lawyer's list is "evraklar/k" and a citizen's "v-evraklar/k".
    return (tur == ArsivTuru::avukat ? evraklar : vatandasEvraklari) + u'/' + dosyaAnahtari;
}

QString ArsivAdi::belge(ArsivTuru tur, const QString& belgeAnahtari)
{
    return (tur == ArsivTuru::avukat ? belgeler : vatandasBelgeleri) + u'/' + belgeAnahtari;
}

QString ArsivAdi::tebligatParcasi(const QString& uetsId, const QString& parcaId)
{
    // The bar keeps the pairs "a", "bc" and "ab", "c" apart. The first 32 hex digits hold 128 bits
    // of the hash.
    return tebligatBelgeleri + u'/' + ArsivKurallari::sha256Hex(uetsId + u'|' + parcaId).first(32);
}

} // namespace kovenar::hizmet
