#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"

namespace kovenar::uyap {

namespace {

using namespace PortalIstegi;
using Nesne = UyapJSON::Nesne;

const QString belirsiz = u"BELIRSIZ"_s;
const QString belirsizUcretliMesaji =
    u"Ücretli sorgunun yanıtı alınamadı — UYAP ücreti almış olabilir; otomatik tekrar YAPILMADI. Sonucu görmek için bir süre sonra elle tekrar sorgulayın."_s;

Nesne ekAlanlar(const QString& tip)
{
    return tip == "egm"_L1 ? Nesne{{u"pageIndex"_s, 0}} : Nesne();
}

Gorev<UyapJSON> tipler(UyapCagrisi c)
{
    UyapJSON::Dizi liste;
    for (const QString& tip : c.avukat.tarif().mal.keys())
        liste.append(Nesne{{u"tip"_s, tip}, {u"ucretli"_s, UyapSiniflama::ucretliMi(tip)}});
    co_return liste;
}

Gorev<UyapJSON> sorgula(UyapCagrisi c)
{
    const QString tip = metin(c.govde, u"tip");
    const auto yol = c.avukat.tarif().malYolu(tip);
    if (!yol)
        co_return hataYaniti(u"Bilinmeyen sorgu tipi: "_s + tip);
    if (!c.govde[u"kisiKurumId"].jsDogru())
        co_return hataYaniti(u"kisiKurumId gerekli."_s);
    const bool ucretli = UyapSiniflama::ucretliMi(tip);
    co_await sirayiTut(c);
    // It would be made, and paid for, in another client's case.
    if (!co_await dosyaSec(c) && (ucretli || c.avukat.baskaDosyaSecili(c.govde[u"dosyaId"])))
        co_return hataYaniti(u"Dosya UYAP'ta açılamadı; sorgu yapılmadı. Birazdan tekrar deneyin."_s);

    const Nesne ekler{{u"tip"_s, tip}, {u"ucretli"_s, ucretli}};
    const UyapJSON govde = secilen(c.govde, {u"kisiKurumId", u"dosyaId"}).birlestir(ekAlanlar(tip));
    // What costs money is never sent twice.
    UyapFetchGirdisi girdi(*yol, u"POST"_s, govde, {}, ucretli);
    girdi.isteyen(c.istek);
    try {
        co_return (co_await iste(c, girdi)).yanitJSON().birlestir(ekler);
    } catch (const UyapHatasi& h) {
        if (!ucretli || h.kod != belirsiz)
            throw;
        co_return UyapJSON(h.ekler).birlestir(ekler).birlestir(
            {{u"ok"_s, false}, {u"belirsiz"_s, true}, {u"mesaj"_s, belirsizUcretliMesaji}});
    }
}

// An answer after which further queries would only cost money or the portal's patience.
std::optional<UyapHatasi> durduran(const UyapJSON& sonuc)
{
    if (sonuc[u"belirsiz"].jsDogru())
        return UyapHatasi(belirsiz, belirsizUcretliMesaji);
    const UyapJSON& hata = sonuc[u"uyapHata"];
    if (const QString kod = hata[u"kod"].metinHali(); Soguma::sogutur(kod))
        return UyapHatasi(kod, hata[u"mesaj"].metinHali());
    return std::nullopt;
}

// Each kind once. The first failure ends it, but what was paid for until then is answered.
Gorev<UyapJSON> toplu(UyapCagrisi c)
{
    Nesne sonuclar;
    for (const UyapJSON& tip : c.govde[u"tipler"].dizi()) {
        const QString ad = tip.metinHali();
        if (sonuclar.var(ad))
            continue;
        UyapCagrisi tek = c;
        tek.govde = secilen(c.govde, {u"dosyaId", u"kisiKurumId"}).birlestir({{u"tip"_s, tip}});
        std::optional<UyapHatasi> hata;
        try {
            sonuclar.ayarla(ad, co_await sorgula(std::move(tek)));
            hata = durduran(sonuclar[ad]);
        } catch (const UyapHatasi& h) {
            if (sonuclar.isEmpty())
                throw;
            hata = h;
        }
        if (hata)
            co_return Nesne::olanlar({{u"ok"_s, false},
                                      {u"error"_s, hata->ileti},
                                      {u"code"_s, hata->kod},
                                      {u"sonuclar"_s, sonuclar}});
    }
    co_return Nesne{{u"ok"_s, true}, {u"sonuclar"_s, sonuclar}};
}

} // namespace

UyapUclari::Tablo UyapUclari::malvarligi()
{
    return {{"GET"_L1, UyapIslemi::malvarligiTipler, tipler},
            {"POST"_L1, UyapIslemi::malvarligiSorgula, sorgula},
            {"POST"_L1, UyapIslemi::malvarligiToplu, toplu}};
}

} // namespace kovenar::uyap
