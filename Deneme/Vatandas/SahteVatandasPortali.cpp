#include "Deneme/Vatandas/SahteVatandasPortali.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Deneme/Portal/SahteTarama.h"
#include "KovenarUyap/Vatandas/VatandasUclari.h"

#include <span>

namespace kovenar::deneme {

namespace {

namespace Uclar = uyap::VatandasUclari;
using Nesne = JSONDegeri::Nesne;

// Their members are in the order of the client's tables.
struct Dosya
{
    QStringList uyeler;
    QList<QStringList> evraklar;

    const QString& id() const { return uyeler[0]; }
};

QList<Dosya> dosyalar(const QString& kimlik)
{
    const auto bol = [](const char16_t* metin) { return QString::fromUtf16(metin).split(u'|'); };
    const QList<Dosya> hepsi{
        {bol(u"5001|Hukuk|2025/214|Örnekkent 2. Tüketici Mahkemesi|Davacı|Açık|Hukuk Dava Dosyası"),
         {bol(u"81|Dava dilekçesi.udf|Dilekçe|12.03.2025"),
          bol(u"82|Tensip zaptı.pdf|Tensip Zaptı|18.03.2025"),
          bol(u"83|Cevap dilekçesi.udf|Dilekçe|09.04.2025"),
          bol(u"84|Bilirkişi raporu.pdf|Bilirkişi Raporu|22.09.2025"),
          bol(u"85|Duruşma tutanağı.pdf|Duruşma Zaptı|14.10.2025"),
          bol(u"86|Tebligat mazbatası.tif|Tebligat Mazbatası|20.10.2025")}},
        {bol(u"5002|İcra|2024/9315|Örnekkent 4. İcra Dairesi|Alacaklı|Açık|İcra Dosyası"),
         {bol(u"91|Takip talebi.udf|Takip Talebi|05.11.2024"),
          bol(u"92|Ödeme emri.pdf|Ödeme Emri|07.11.2024")}},
        {bol(u"5003|Hukuk|2023/77|Denemeli 1. Sulh Hukuk Mahkemesi|Davalı|Kapalı|Hukuk Dava Dosyası"),
         {bol(u"71|Gerekçeli karar.pdf|Gerekçeli Karar|20.02.2024"),
          bol(u"72|Kesinleşme şerhi.pdf|Kesinleşme Şerhi|02.04.2024")}},
        {bol(u"5004|Arabuluculuk|2025/1180|Örnekkent Arabuluculuk Bürosu|Başvurucu|Kapalı|Arabuluculuk "
             u"Dosyası"),
         {bol(u"61|Son tutanak.udf|Tutanak|28.02.2025")}},
        {bol(u"5005|İdari|2025/640|Denemeli 3. İdare Mahkemesi|Davacı|Açık|İdari Dava Dosyası"), {}},
    };
    return kimlik == SahteSite::ornekKimlik ? hepsi : hepsi.mid(1, 1);
}

// The portal writes its identifiers as numbers.
JSONDegeri satir(std::span<const Uclar::Uye> adlar, const QStringList& degerler)
{
    Nesne nesne{{adlar[0].second.toString(), degerler[0].toLongLong()}};
    for (std::size_t i = 1; i < adlar.size(); ++i)
        nesne.ayarla(adlar[i].second.toString(), degerler[qsizetype(i)]);
    return nesne;
}

bool udfMi(const QStringList& evrak)
{
    return evrak[1].endsWith(u".udf");
}

QByteArray icerik(const QString& kimlik, const Dosya& dosya, const QStringList& evrak)
{
    const QString metin = u"%1 tarihli bu evrak, kimlik numarası %2 ile biten taraf için deneme amacıyla "
                          u"uydurulmuştur."_s.arg(evrak[3], kimlik.right(4));
    if (evrak[1].endsWith(u".tif"))
        return sahteTarama({{dosya.uyeler[3], dosya.uyeler[2] + u"  "_s + evrak[2]},
                            {u"Tebliğ tarihi: "_s + evrak[3], u"Muhatap: ...%1"_s.arg(kimlik.right(4))}});
    return udfMi(evrak) ? SahtePortalVerileri::ornekUdf(dosya.uyeler[3] + u" · "_s + evrak[2], metin)
                        : SahtePortalVerileri::ornekPdf(
                              {dosya.uyeler[3], dosya.uyeler[2] + u"  "_s + evrak[2]}, metin);
}

} // namespace

QByteArray SahteVatandasPortali::belge(const QString& kimlik, const QString& dosyaId, const QString& evrakId)
{
    for (const Dosya& d : dosyalar(kimlik)) {
        for (const QStringList& evrak : d.evraklar) {
            if (d.id() == dosyaId && evrak[0] == evrakId)
                return icerik(kimlik, d, evrak);
        }
    }
    return {};
}

HTTPYaniti SahteVatandasPortali::yanitla(const Cagri& cagri)
{
    if (cagri.kimlik.isEmpty())
        return hata(401, u"Oturum gerekli."_s);
    if (cagri.yol == Uclar::cikis && cagri.yontem == u"POST")
        return oturumuBitir(cagri);
    if (cagri.yol == Uclar::ben)
        return json(Nesne{{Uclar::tcKimlikNo, cagri.kimlik}});

    JSONDegeri::Dizi dosyaSatirlari;
    for (const Dosya& d : dosyalar(cagri.kimlik)) {
        dosyaSatirlari.append(satir(Uclar::dosyaUyeleri, d.uyeler));
        JSONDegeri::Dizi evrakSatirlari;
        for (const QStringList& evrak : d.evraklar) {
            evrakSatirlari.append(satir(Uclar::evrakUyeleri, evrak));
            if (esle(Uclar::evrak, cagri.yol) == QStringList{d.id(), evrak[0]})
                return dosya(evrak[1],
                             evrak[1].endsWith(u".pdf") ? u"application/pdf"_s
                                                        : u"application/octet-stream"_s,
                             icerik(cagri.kimlik, d, evrak));
        }
        if (esle(Uclar::evraklar, cagri.yol) == QStringList{d.id()})
            return json(Nesne{{Uclar::evrakListesi, evrakSatirlari}});
    }
    return cagri.yol == Uclar::dosyalar ? json(Nesne{{Uclar::dosyaListesi, dosyaSatirlari}})
                                        : hata(404, u"Kayıt bulunamadı."_s);
}

} // namespace kovenar::deneme
