#include "Deneme/Onizleme/OnizlemeTebligatlari.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::ornekler {

OnizlemeTebligatlari::OnizlemeTebligatlari(SaatPortu& saat)
    : saat_(saat)
{
    using enum TebligatDurumu;
    using Tur = UetsTebligati::Tur;
    constexpr qint64 gun = 86'400'000;
    const qint64 simdi = saat.simdiMs();
    const auto ekle = [&](const QString& merci, const QString& no, const QString& konu, Tur tur, int yas,
                          TebligatDurumu durum) {
        const QString id = QString::number(kutu.size() + 1), barkod = u"RR00000000%1TR"_s.arg(id);
        const qint64 gelis = simdi - yas * gun;
        const auto okunma = durum == okundu ? std::optional(istanbulTarihSaati(gelis + gun)) : std::nullopt;
        kutu.append({id, konu, merci, merci, no, tur, barkod, istanbulTarihSaati(gelis), okunma, durum});
        if (durum == okunmadi || durum == sayildi)
            kayitlilar.append(
                {u"k"_s + id, konu, merci, merci, no, hamDeger(tur), barkod, gelis, {}, {}, durum, gelis});
    };
    ekle(u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, u"Duruşma gün ve saati bildirimi"_s, Tur::dava,
         1, okunmadi);
    ekle(u"Örnekkent 5. Noterliği"_s, u"2026/3150"_s, u"İhtarname"_s, Tur::noter, 2, bilinmiyor);
    ekle(u"Bursa 2. Aile Mahkemesi"_s, u"2025/903"_s, u"Gerekçeli karar"_s, Tur::dava, 3, okundu);
    ekle(u"İstanbul 9. İcra Dairesi"_s, u"2025/7781"_s, u"Ödeme emri"_s, Tur::icra, 6, sayildi);
    ekle(u"İzmir 4. İş Mahkemesi"_s, u"2026/77"_s,
         u"Bilirkişi raporunun tebliği; iki haftalık itiraz süresi hatırlatması"_s, Tur::dava, 12, sayildi);
    esitleme = {true,
                true,
                u"0.2.0"_s,
                {simdi - gun / 48, simdi - gun / 48, u"tamam"_s, 12},
                {simdi - gun / 24, simdi - gun / 24, u"tamam"_s, kayitlilar.size()}};
}

Gorev<void> OnizlemeTebligatlari::cagri(QString ad)
{
    cagrilar << ad;
    co_await saat_.bekle(gecikmeler.value(ad));
    if (const auto hata = hatalar.constFind(ad); hata != hatalar.cend())
        throw KovenarHatasi(*hata);
}

UetsTebligati& OnizlemeTebligatlari::bul(const QString& id)
{
    const auto bulunan = std::ranges::find(kutu, id, &UetsTebligati::id);
    if (bulunan == kutu.end())
        throw KovenarHatasi(u"PORTAL_HATA"_s, u"Tebligat bulunamadı."_s, 502);
    return *bulunan;
}

Gorev<QList<Tebligat>> OnizlemeTebligatlari::kayitli()
{
    co_await cagri(u"kayitli"_s);
    co_return kayitlilar;
}

Gorev<EsitlemeDurumu> OnizlemeTebligatlari::esitlemeDurumu()
{
    co_await cagri(u"esitleme"_s);
    co_return esitleme;
}

Gorev<void> OnizlemeTebligatlari::esitlemeAyari(bool acik)
{
    co_await cagri(u"ayar"_s);
    esitleme.acik = acik;
}

Gorev<EsitlemeSonucu> OnizlemeTebligatlari::esitle()
{
    co_await cagri(u"esitle"_s);
    for (EsitlemeParcasi* parca : {&esitleme.durusma, &esitleme.uets})
        parca->sonBasari = parca->sonDeneme = saat_.simdiMs();
    co_return EsitlemeSonucu{u"tamam"_s, u"tamam"_s};
}

Gorev<UetsOturumu> OnizlemeTebligatlari::durum()
{
    co_await cagri(u"durum"_s);
    co_return oturum;
}

Gorev<UetsOturumu> OnizlemeTebligatlari::oturumDegistir(QString ad, UetsOturumu yeni)
{
    co_await cagri(ad);
    oturum = {yeni.durum};
    co_return yeni;
}

Gorev<UetsGelenKutusu> OnizlemeTebligatlari::listele()
{
    const UetsGelenKutusu istendiginde{kutu, kutu.size(), {}};
    co_await cagri(u"listele"_s);
    co_return istendiginde;
}

Gorev<UetsTebligatDetayi> OnizlemeTebligatlari::ac(QString id, bool onay)
{
    if (!onay)
        throw KovenarHatasi(u"ONAY_GEREKLI"_s, u"Önce onay verilmeli."_s, 428);
    co_await cagri(u"ac "_s + id);
    UetsTebligati& tebligat = bul(id);
    tebligat.durum = TebligatDurumu::okundu;
    tebligat.okunma = tebligat.okunma.value_or(istanbulTarihSaati(saat_.simdiMs()));
    co_return UetsTebligatDetayi{tebligat,
                                 {{u"1"_s, u"Tebligat zarfı.pdf"_s, 48'200, u"application/pdf"_s},
                                  {u"2"_s, tebligat.konu, 1'340'000, u"application/pdf"_s}}};
}

Gorev<QList<UetsDelilOlayi>> OnizlemeTebligatlari::deliller(QString id)
{
    co_await cagri(u"deliller "_s + id);
    const UetsTebligati& t = bul(id);
    co_return QList<UetsDelilOlayi>{{0, u"Gönderi sisteme kabul edildi"_s, t.gonderim},
                                    {1, u"Elektronik tebligat adresine ulaştı"_s, t.gonderim},
                                    {2, u"Muhatap tarafından açıldı (tebellüğ)"_s, t.okunma}};
}

Gorev<UetsParcaIcerigi> OnizlemeTebligatlari::indir(QString id)
{
    co_await cagri(u"indir "_s + id);
    co_return UetsParcaIcerigi{
        deneme::SahtePortalVerileri::ornekPdf({bul(id).gonderen}, bul(id).konu), u"application/pdf"_s, {}};
}

} // namespace kovenar::ornekler
