#include "KovenarUyap/Avukat/UcTarifi.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

#include <algorithm>

namespace kovenar::uyap {

namespace {

const QStringList okumalar{
    u"dosyaAyrinti"_s,     u"taraflar"_s,         u"borcluList"_s,      u"tahsilatReddiyat"_s,
    u"islemTurleri"_s,     u"harcMasrafHesabi"_s, u"yargiBirimleri"_s,  u"dosyaAra"_s,
    u"durusmaSorgula"_s,   u"evrakListeSayfa"_s,  u"evrakIndir"_s,      u"safahat"_s,
    u"kisiSorgula"_s,      u"kurumSorgula"_s,     u"iller"_s,           u"adliyeler"_s,
    u"barokartBakiyesi"_s, u"odemeTipleri"_s,     u"bankaHacziParams"_s};
const QStringList yazmalar{u"evrakGonder"_s, u"davaAcilisEvrakGonder"_s, u"davaAcilisOdeme"_s, u"tevzi"_s};

bool yolKullanilir(const QString& yol)
{
    const auto yasak = [](QChar c) {
        return c == u'\\' || c.isSpace() || c.category() == QChar::Other_Control;
    };
    return yol.startsWith(u'/') && !yol.startsWith("//"_L1) && !yol.contains(".."_L1) &&
           std::none_of(yol.begin(), yol.end(), yasak);
}

UyapJSON metinler(const QMap<QString, QString>& eslem)
{
    UyapJSON::Nesne nesne;
    for (auto uye = eslem.cbegin(); uye != eslem.cend(); ++uye)
        nesne.ayarla(uye.key(), uye.value());
    return nesne;
}

} // namespace

std::optional<UcTarifi> UcTarifi::coz(const UyapJSON& deger)
{
    UcTarifi tarif;
    for (const auto& [anahtar, yol] : deger[u"ep"].nesne()) {
        if (const auto metin = yol.metinDegeri(); metin && yolKullanilir(*metin))
            tarif.ep.insert(anahtar, *metin);
    }
    if (tarif.ep.isEmpty())
        return std::nullopt;
    tarif.malSablon = deger[u"malSablon"].metinDegeri();
    for (const auto& [tur, ek] : deger[u"mal"].nesne()) {
        const auto metin = ek.metinDegeri();
        if (!metin)
            continue;
        tarif.mal.insert(tur, *metin);
        if (!yolKullanilir(tarif.malYolu(tur).value_or(QString())))
            tarif.mal.remove(tur);
    }
    tarif.yuklu = true;
    tarif.surum = deger[u"surum"];
    tarif.sahip = deger[u"sahip"].metinDegeri();
    tarif.kaynak = deger[u"kaynak"].metinDegeri();
    return tarif;
}

UyapJSON UcTarifi::jsonDegeri() const
{
    return UyapJSON::Nesne::olanlar({{u"ep"_s, metinler(ep)},
                                     {u"malSablon"_s, malSablon},
                                     {u"mal"_s, metinler(mal)},
                                     {u"surum"_s, surum},
                                     {u"sahip"_s, sahip},
                                     {u"kaynak"_s, kaynak}});
}

QString UcTarifi::yol(const QString& anahtar) const
{
    return ep.value(anahtar, u"undefined"_s);
}

std::optional<QString> UcTarifi::malYolu(const QString& tur) const
{
    const auto ek = mal.constFind(tur);
    if (!malSablon || ek == mal.cend())
        return std::nullopt;
    return QString(*malSablon).replace("{suffix}"_L1, *ek);
}

QString UcTarifi::indirmeYolu() const
{
    const QString indirme = yalinYol(ep.value(u"evrakIndir"_s));
    return indirme.startsWith(u'/') ? indirme : u"/download_document_brd.uyap"_s;
}

QStringList UcTarifi::eksikler() const
{
    QStringList adlar = okumalar + yazmalar;
    adlar.removeIf([this](const QString& ad) { return ep.contains(ad); });
    return adlar;
}

bool UcTarifi::yalnizOkur(const QString& portalYolu) const
{
    static const QStringList sabitOkumalar{kisiselBilgiler, tamamlanmayanDosyalar, yoklama};
    const QString aranan = yalinYol(portalYolu);
    bool okuyan = sabitOkumalar.contains(aranan), baska = false;
    const auto bak = [&](const QString& adres, bool okur) {
        if (yalinYol(adres) == aranan)
            (okur ? okuyan : baska) = true;
    };
    for (const auto& [ad, adres] : ep.asKeyValueRange())
        bak(adres, okumalar.contains(ad));
    for (const QString& tip : mal.keys())
        bak(malYolu(tip).value_or(QString()), !UyapSiniflama::ucretliMi(tip));
    return !aranan.isEmpty() && okuyan && !baska;
}

} // namespace kovenar::uyap
