/*
 * Reads the grants of a shared signature from JSON and derives from them what the screens show. A
 * grant without its identifier is dropped by coz(), so the lists built from it hold only grants
 * that can be addressed. Both grant types share the helpers for the status text, which keeps
 * "waiting" the same for the owner and for the colleague. The types are plain values: a switch is
 * worked out on a copy of the rights and changes no grant.
 */
#include "KovenarAlan/Ortak/OrtakYetki.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar {

static bool beklemede(const QString& durum)
{
    return durum == "beklemede"_L1;
}

// A status that is no text counts as accepted, so such a grant is not shown as waiting.
static QString durumOku(const JSONDegeri& deger)
{
    return duzMetin(deger[u"durum"]).value_or(u"kabul"_s);
}

std::optional<OrtakYetkiSatiri> OrtakYetkiSatiri::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return OrtakYetkiSatiri{
        .id = *id,
        .ad = duzMetin(deger[u"ad"]),
        .eposta = metinYaDaBos(deger[u"eposta"]),
        .rol = metinYaDaBos(deger[u"rol"]),
        .sorgu = bayrak(deger[u"sorgu"]),
        .imza = bayrak(deger[u"imza"]),
        .durum = durumOku(deger),
        .uzak = bayrak(deger[u"uzak"]),
    };
}

bool OrtakYetkiSatiri::bekliyorMu() const
{
    return beklemede(durum);
}

QString OrtakYetkiSatiri::rolMetni() const
{
    static const QHash<QString, QString> roller{{u"uye"_s, u"Üye"_s},
                                                {u"kurum_yonetici"_s, u"Büro yöneticisi"_s},
                                                {u"avukat"_s, u"Avukat"_s},
                                                {u"sekreter"_s, u"Sekreter"_s}};
    // A role that the table lacks is shown as its raw code.
    return roller.value(rol, rol);
}

// Keeps the rule that signing includes querying. From {sorgu, imza} = {true, true}, switching
// sorgu off gives {false, false}, as signing cannot stay alone; switching imza off gives {true,
// false}. From {false, false}, switching imza on gives {true, true}.
OrtakYetkiSatiri::Yetkiler OrtakYetkiSatiri::yeniYetkiler(OrtakYetkiAlani alan, bool acik) const
{
    if (alan == OrtakYetkiAlani::sorgu)
        return {acik, acik && imza};
    return {acik || sorgu, acik};
}

bool OrtakYetkiSatiri::yetkisizKalirMi(OrtakYetkiAlani alan, bool acik) const
{
    return yeniYetkiler(alan, acik) == Yetkiler{};
}

std::optional<OrtakVerilenYetki> OrtakVerilenYetki::coz(const JSONDegeri& deger)
{
    const auto sahipId = duzMetin(deger[u"sahipId"]);
    if (!sahipId)
        return std::nullopt;
    return OrtakVerilenYetki{
        .sahipId = *sahipId,
        .sahipAd = duzMetin(deger[u"sahipAd"]),
        .sahipEposta = duzMetin(deger[u"sahipEposta"]),
        .sorgu = bayrak(deger[u"sorgu"]),
        .imza = bayrak(deger[u"imza"]),
        .uzak = bayrak(deger[u"uzak"]),
        .durum = durumOku(deger),
    };
}

int OrtakVerilenYetki::bekleyenSayisi(const QList<OrtakVerilenYetki>& yetkiler)
{
    return int(std::ranges::count_if(yetkiler, &OrtakVerilenYetki::bekliyorMu));
}

bool OrtakVerilenYetki::bekliyorMu() const
{
    return beklemede(durum);
}

QString OrtakVerilenYetki::gorunenAd() const
{
    return sahipAd.value_or(sahipEposta.value_or(u"Adı girilmemiş hesap"_s));
}

QString OrtakVerilenYetki::yetkiMetni() const
{
    return (imza ? u"Sorgu, imza ve gönderim"_s : u"Yalnız sorgu"_s) + (uzak ? u" · uzaktan"_s : QString());
}

OrtakBanaVerilen OrtakBanaVerilen::coz(const JSONDegeri& deger)
{
    OrtakBanaVerilen sonuc{
        .kartSahibiOlabilir = bayrak(deger[u"kartSahibiOlabilir"]),
        .yetkiler = nesneDizisi<OrtakVerilenYetki>(deger.diziDegeri() ? deger : deger[u"yetkiler"]),
    };
    // The partition is stable, so the order of the answer survives within the waiting grants and
    // within the rest.
    std::ranges::stable_partition(sonuc.yetkiler, &OrtakVerilenYetki::bekliyorMu);
    return sonuc;
}

bool epostaGecerliMi(const QString& eposta)
{
    static const QRegularExpression kural(uR"k(\A[^\s@<>()",;:]+@[^\s@<>()",;:]+\.[A-Za-z]{2,}\z)k"_s,
                                          QRegularExpression::UseUnicodePropertiesOption);
    return eposta.contains(kural);
}

} // namespace kovenar
