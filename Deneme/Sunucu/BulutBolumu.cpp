#include "Deneme/Sunucu/BulutBolumu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QUuid>

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;
using Kimlik = BulutBolumu::Kimlik;

qint64 kullanim(const BulutBolumu::Hesap& hesap)
{
    qint64 bayt = 0;
    for (const Kimlik& kimlik : hesap) {
        for (const QByteArray& icerik : kimlik.icerikler)
            bayt += icerik.size();
    }
    return bayt;
}

Cevap kaydet(BulutBolumu::Hesap& hesap, const JSONDegeri& govde)
{
    const Kimlik yeni{govde[u"tc"].metinDegeri().value_or(metinYaDaBos(govde[u"ortakSahipId"])),
                      metinYaDaBos(govde[u"tur"]), govde[u"ad"].metinDegeri()};
    auto kayit = std::find_if(hesap.begin(), hesap.end(),
                              [&](const Kimlik& k) { return k.tc == yeni.tc && k.tur == yeni.tur; });
    if (kayit == hesap.end())
        kayit = hesap.insert(QUuid::createUuid().toString(QUuid::WithoutBraces), yeni);
    return {200, Nesne{{u"kimlikId"_s, kayit.key()}}};
}

bool eksikMi(Kimlik& kimlik, const QString& anahtar)
{
    kimlik.bilinenler.insert(anahtar);
    return !kimlik.icerikler.contains(anahtar);
}

Cevap liste(Kimlik& kimlik, const QString& tur, const JSONDegeri& govde)
{
    JSONDegeri::Dizi belgeler, parcalar;
    for (const JSONDegeri& satir : govde[u"satirlar"].dizi()) {
        if (tur == u"dosyalar")
            kimlik.dosyalar.insert(metinYaDaBos(satir[u"dosyaAnahtari"]));
        if (tur == u"evraklar") {
            const QString anahtar = metinYaDaBos(satir[u"belgeAnahtari"]);
            kimlik.satirlar.insert(anahtar, satir);
            if (eksikMi(kimlik, anahtar))
                belgeler << anahtar;
        }
        for (const JSONDegeri& parca : satir[u"parcalar"].dizi()) {
            const qint64 no = parca[u"parcaNo"].tamsayiDegeri().value_or(0);
            if (eksikMi(kimlik, metinYaDaBos(satir[u"uetsId"]) + u'/' + QString::number(no)))
                parcalar.append(Nesne{{u"uetsId"_s, satir[u"uetsId"]}, {u"parcaNo"_s, no}});
        }
    }
    return {200, Nesne{{u"eksikBelgeler"_s, belgeler}, {u"eksikParcalar"_s, parcalar}}};
}

} // namespace

std::optional<Cevap> BulutBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    if (!istek.yol().startsWith("/bulut/"_L1))
        return std::nullopt;
    Hesap& hesap = hesaplar_[istek.baslik(u"authorization").value_or(QString())];
    const QString uc = istek.yol().section(u'/', 2, 2);
    const QString kalan = yuzdeCoz(istek.yol().section(u'/', 3));
    if (uc == u"durum")
        return durum(hesap);
    if (uc == u"kimlik" && istek.yontem == u"POST")
        return kaydet(hesap, govde);

    const auto kimlik = hesap.find(
        uc == u"kimlik" ? kalan : istek.baslik(u"x-kimlik").value_or(metinYaDaBos(govde[u"kimlikId"])));
    if (kimlik == hesap.end())
        return ret(404, u"BULUT_KIMLIK_YOK"_s, u"Bulutta böyle bir kimlik yok."_s);
    if (uc == u"kimlik") {
        hesap.erase(kimlik);
        return Cevap{};
    }
    kimlik->sonSenkron = saat_.simdiMs();
    return uc == u"senkron" ? liste(*kimlik, kalan, govde) : yukle(hesap, *kimlik, kalan, istek);
}

Cevap BulutBolumu::durum(const Hesap& hesap) const
{
    JSONDegeri::Dizi kimlikler;
    for (const auto& [id, k] : hesap.asKeyValueRange())
        kimlikler.append(Nesne::olanlar(
            {{u"kimlikId"_s, id},
             {u"tcMaske"_s, QString(k.tc.left(3) + u"******"_s + k.tc.right(2))},
             {u"ad"_s, k.ad},
             {u"tur"_s, k.tur},
             {u"sonSenkron"_s, k.sonSenkron ? std::optional(isoZamanYaz(*k.sonSenkron)) : std::nullopt}}));
    return {200, Nesne{{u"acik"_s, true},
                       {u"yapilandirildi"_s, true},
                       {u"kota"_s, kota},
                       {u"kullanim"_s, Nesne{{u"bayt"_s, kullanim(hesap)}}},
                       {u"kimlikler"_s, kimlikler}}};
}

Cevap BulutBolumu::yukle(Hesap& hesap, Kimlik& kimlik, const QString& anahtar, const HTTPIstegi& istek) const
{
    const QByteArray& veri = istek.govde.bayt;
    if (!kimlik.bilinenler.contains(anahtar))
        return ret(404, u"BULUT_EVRAK_YOK"_s, u"Bu evrak listelerde yok."_s);
    if (istek.baslik(u"x-sha256") != onaltilikYaz(sha256(veri)))
        return ret(400, u"BULUT_OZET"_s, u"Belgenin özeti tutmuyor."_s);
    const QByteArray onceki = kimlik.icerikler.value(anahtar);
    if (kullanim(hesap) - onceki.size() + veri.size() > kota)
        return ret(413, u"BULUT_KOTA"_s, u"Bulut arşiv kotanız doldu."_s);
    kimlik.icerikler.insert(anahtar, veri);
    return {200, Nesne{{u"tekrar"_s, onceki == veri}}};
}

} // namespace kovenar::deneme
