#include "KovenarHizmetler/Bulut/BulutYukleri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Onaltilik.h"

namespace kovenar::hizmet::BulutYukleri {

namespace {

using ArsivKurallari::Dosya;
using Nesne = JSONDegeri::Nesne;

constexpr qsizetype istekBoyu = 2000;
constexpr qsizetype enCokParca = 100;

bool sigarMi(const QString& metin, qsizetype sinir)
{
    return metin.size() <= sinir || gorunurUzunluk(metin) <= sinir;
}

std::optional<JSONDegeri> kisalt(const std::optional<QString>& metin, qsizetype sinir)
{
    if (!metin)
        return std::nullopt;
    return sigarMi(*metin, sinir) ? *metin : ilkGorunur(*metin, sinir).toString();
}

bool gecerliMi(const Dosya& dosya)
{
    const auto duzgun = [](const QString& metin, qsizetype sinir) {
        return !metin.isEmpty() && sigarMi(metin, sinir) && metin.trimmed() == metin;
    };
    return duzgun(dosya.birimId, 100) && duzgun(dosya.dosyaNo, 60) && sigarMi(dosya.birimAdi, 300);
}

// The portal's own rows by their identifiers, wherever its answer keeps them.
void hamSatirlariTopla(const JSONDegeri& deger, int derinlik, QHash<QString, JSONDegeri>& satirlar)
{
    static constexpr std::array<QStringView, 10> kaplar{u"data",     u"list",       u"liste", u"rows",
                                                        u"dosyalar", u"durusmalar", u"items", u"content",
                                                        u"sonuc",    u"result"};
    const auto kimlik = ilkOkunan(deger, {u"dosyaId", u"dosyaID"}, &JSONDegeri::esnekMetin);
    if (kimlik && !satirlar.contains(*kimlik))
        satirlar.insert(*kimlik, deger);
    if (derinlik == 0 || !(deger.diziDegeri() || deger.nesneDegeri()))
        return;
    for (const JSONDegeri& oge : deger.dizi())
        hamSatirlariTopla(oge, derinlik - 1, satirlar);
    for (const QStringView kap : kaplar)
        hamSatirlariTopla(deger[kap], derinlik - 1, satirlar);
}

struct DosyaKaydi
{
    Dosya dosya;
    DosyaYeri yer;
    qint64 ts = 0;
    JSONDegeri satir;
};

// Each case once, from the list whose name comes first.
QList<DosyaKaydi> dosyaKayitlari(const JSONDegeri& listeler, ArsivTuru tur)
{
    QList<DosyaKaydi> kayitlar;
    QSet<QString> gorulen;
    const auto ekle = [&](const DosyaKaydi& kayit) {
        if (gecerliMi(kayit.dosya) && !gorulen.contains(kayit.dosya.ayirtEdici()))
            kayitlar << kayit;
        gorulen.insert(kayit.dosya.ayirtEdici());
    };
    for (const auto& [ad, liste] : listeler.nesne()) {
        const qint64 ts = liste[u"ts"].tamsayiDegeri().value_or(0);
        if (tur == ArsivTuru::vatandas) {
            for (const JSONDegeri& satir : liste[u"satirlar"].dizi()) {
                const QString birim = metinYaDaBos(satir[u"birimAdi"]);
                ekle({{birim, birim, metinYaDaBos(satir[u"esasNo"])}, {}, ts, satir});
            }
            continue;
        }
        const QStringList parcalar = ad.split(u'|');
        const DosyaYeri yer{parcalar[0], parcalar.value(1, u"acik"_s) == u"acik"};
        QHash<QString, JSONDegeri> hamlar;
        hamSatirlariTopla(liste[u"satirlar"], 4, hamlar);
        for (const AvukatDosyasi& dosya : AvukatDosyaAyristirici::dosyalar(liste[u"satirlar"]))
            ekle({Dosya::dan(dosya), yer, ts, hamlar.value(dosya.kimlik.metinHali())});
    }
    return kayitlar;
}

JSONDegeri evrakSatiri(const ArsivKurallari::Belge& belge, const QString& stabilKimlik)
{
    const ArsivKurallari::EvrakKimligi& e = belge.kimlik;
    return Nesne::olanlar({{u"belgeAnahtari"_s, belge.anahtar},
                           {u"stabilKimlik"_s, stabilKimlik},
                           {u"tur"_s, kisalt(e.tur, 300)},
                           {u"tarih"_s, kisalt(e.tarih, 60)},
                           {u"no"_s, kisalt(e.no, 60)},
                           {u"aciklama"_s, kisalt(e.aciklama, 1000)},
                           {u"gonderen"_s, kisalt(e.gonderen, 300)},
                           {u"ad"_s, kisalt(e.aciklama.trimmed().isEmpty() ? e.tur : e.aciklama, 300)},
                           {u"oynak"_s, ArsivKurallari::oynak(e)},
                           {u"kimlikSira"_s, e.kimlikSira <= 100'000 ? e.kimlikSira : std::nullopt}});
}

bool tebligatKimligiMi(const QString& id)
{
    return !id.isEmpty() && sigarMi(id, 100);
}

// None for a notification that has not been opened.
std::optional<UetsTebligatDetayi> ayrinti(const JSONDegeri& tebligatlar, const QString& id)
{
    const JSONDegeri* detay = tebligatlar[u"detaylar"][id].uye(u"detay");
    return detay ? std::optional(UetsKutusu::ayrintiCoz(*detay, id)) : std::nullopt;
}

JSONDegeri tebligatSatiri(const UetsTebligati& t, const std::optional<UetsTebligatDetayi>& detay)
{
    JSONDegeri::Dizi parcalar;
    for (const UetsParcasi& p : detay ? detay->parcalar.mid(0, enCokParca) : QList<UetsParcasi>())
        parcalar << Nesne::olanlar({{u"parcaNo"_s, parcalar.size()},
                                    {u"ad"_s, kisalt(p.ad, 300)},
                                    {u"tur"_s, kisalt(p.icerikTuru, 100)}});
    return Nesne::olanlar({{u"uetsId"_s, t.id},
                           {u"acildi"_s, detay.has_value()},
                           {u"konu"_s, kisalt(t.konu, 1000)},
                           {u"gonderen"_s, kisalt(t.gonderen, 300)},
                           {u"durum"_s, hamDeger(t.durum)},
                           {u"parcalar"_s, parcalar},
                           {u"barkod"_s, kisalt(t.barkod, 100)},
                           {u"merci"_s, kisalt(t.merci, 300)},
                           {u"dosyaNo"_s, kisalt(t.dosyaNo, 60)},
                           {u"gonderim"_s, t.gonderim},
                           {u"okunma"_s, t.okunma}});
}

} // namespace

std::optional<BulutIs> degisimIsi(const ArsivDegisimi& degisim)
{
    using Tur = BulutIs::Tur;
    const QString& ad = degisim.ad;
    const bool ikili = degisim.tur == ArsivDegisimi::Tur::ikili;
    if (ikili ? ad.startsWith(ArsivAdi::tebligatBelgeleri + u'/') : ad == ArsivAdi::tebligatlar)
        return BulutIs{Tur::tebligatlar, {degisim.klasor, ArsivTuru::avukat}};
    for (const ArsivTuru tur : butunDegerler<ArsivTuru>()) {
        const BulutKimligi kimlik{degisim.klasor, tur};
        if (const QString onek = ArsivAdi::belge(tur, {}); ikili && ad.startsWith(onek))
            return BulutIs{Tur::belge, kimlik, ad.mid(onek.size())};
        if (!ikili && ad == ArsivAdi::dosyaListesi(tur))
            return BulutIs{Tur::dosyalar, kimlik};
        if (!ikili && ad.startsWith(ArsivAdi::evrakListesi(tur, {})))
            return BulutIs{Tur::evraklar, kimlik, ad};
    }
    return std::nullopt;
}

QString icerikOzeti(const JSONDegeri& belge)
{
    return onaltilikYaz(sha256(belge.veri()).first(16));
}

QList<Satirlar> parcala(const Satirlar& satirlar)
{
    QList<Satirlar> parcalar;
    for (qsizetype bas = 0; bas == 0 || bas < satirlar.size(); bas += istekBoyu)
        parcalar.append(satirlar.mid(bas, istekBoyu));
    return parcalar;
}

Nesne dosyaSatiri(const Dosya& dosya, const DosyaYeri& yer)
{
    return Nesne::olanlar({{u"dosyaAnahtari"_s, dosya.anahtar()},
                           {u"birimId"_s, dosya.birimId},
                           {u"birimAdi"_s, dosya.birimAdi},
                           {u"dosyaNo"_s, dosya.dosyaNo},
                           {u"acik"_s, yer.acik},
                           {u"yargiTuru"_s, kisalt(yer.yargiTuru, 40)}});
}

Satirlar dosyaSatirlari(const JSONDegeri& listeler, ArsivTuru tur)
{
    Satirlar satirlar;
    for (const DosyaKaydi& kayit : dosyaKayitlari(listeler, tur)) {
        Nesne satir = dosyaSatiri(kayit.dosya, kayit.yer);
        if (kayit.ts > 0)
            satir.ayarla(u"ts"_s, kayit.ts);
        // The portal's identifier holds for one session only.
        for (const auto& [ad, deger] : kayit.satir.nesne()) {
            if (!satir.var(ad) && !deger.nullMu() && ad != u"dosyaId" && ad != u"dosyaID")
                satir.ayarla(ad, deger);
        }
        satirlar << satir;
    }
    return satirlar;
}

QHash<QString, DosyaYeri> dosyaYerleri(const JSONDegeri& listeler, ArsivTuru tur)
{
    QHash<QString, DosyaYeri> yerler;
    for (const DosyaKaydi& kayit : dosyaKayitlari(listeler, tur))
        yerler.insert(kayit.dosya.anahtar(), kayit.yer);
    return yerler;
}

std::optional<EvrakYuku> evrakYuku(const JSONDegeri& liste, ArsivTuru tur)
{
    const Dosya dosya{metinYaDaBos(liste[u"birimId"]), metinYaDaBos(liste[u"birimAdi"]),
                      metinYaDaBos(liste[u"dosyaNo"])};
    if (!gecerliMi(dosya))
        return std::nullopt;
    const auto evraklar = ArsivKurallari::listedekiEvraklar(tur, liste[u"satirlar"]);
    EvrakYuku yuk{dosya, ArsivKurallari::belgeAnahtarlari(dosya, evraklar)};
    QHash<QString, bool> gorulen;
    yuk.belgeler.removeIf([&](const ArsivKurallari::Belge& belge) {
        return belge.cakisiyor || std::exchange(gorulen[belge.anahtar], true) ||
               !sigarMi(ArsivKurallari::stabilKimlik(dosya.birimAdi, dosya.dosyaNo, belge.kimlik), 1000);
    });
    return yuk;
}

Satirlar EvrakYuku::satirlar() const
{
    Satirlar satirlar;
    for (const ArsivKurallari::Belge& belge : belgeler)
        satirlar << evrakSatiri(belge,
                                ArsivKurallari::stabilKimlik(dosya.birimAdi, dosya.dosyaNo, belge.kimlik));
    return satirlar;
}

Satirlar tebligatSatirlari(const JSONDegeri& tebligatlar)
{
    Satirlar satirlar;
    QSet<QString> gorulen;
    const auto ekle = [&](const UetsTebligati& t) {
        if (tebligatKimligiMi(t.id) && !gorulen.contains(t.id))
            satirlar << tebligatSatiri(t, ayrinti(tebligatlar, t.id));
        gorulen.insert(t.id);
    };
    for (const JSONDegeri& oge : tebligatlar[u"liste"].dizi())
        ekle(UetsKutusu::ogeOzeti(oge));
    for (const auto& [id, kayit] : tebligatlar[u"detaylar"].nesne()) {
        if (auto detay = gorulen.contains(id) ? std::nullopt : ayrinti(tebligatlar, id)) {
            detay->tebligat.id = id;
            ekle(detay->tebligat);
        }
    }
    return satirlar;
}

QList<std::pair<BulutParcaAnahtari, QString>> parcaListesi(const JSONDegeri& tebligatlar)
{
    QList<std::pair<BulutParcaAnahtari, QString>> liste;
    for (const auto& [id, kayit] : tebligatlar[u"detaylar"].nesne()) {
        const auto detay = tebligatKimligiMi(id) ? ayrinti(tebligatlar, id) : std::nullopt;
        for (qint64 no = 0; detay && no < std::min(detay->parcalar.size(), enCokParca); ++no)
            liste.append({{id, no}, ArsivAdi::tebligatParcasi(id, detay->parcalar[no].id)});
    }
    return liste;
}

std::optional<QString> parcaYolu(const JSONDegeri& tebligatlar, const BulutParcaAnahtari& parca)
{
    const auto detay = ayrinti(tebligatlar, parca.uetsId);
    if (!detay || parca.parcaNo < 0 || parca.parcaNo >= detay->parcalar.size())
        return std::nullopt;
    return ArsivAdi::tebligatParcasi(parca.uetsId, detay->parcalar[parca.parcaNo].id);
}

} // namespace kovenar::hizmet::BulutYukleri
