#include "KovenarUyap/Avukat/UyapIslemleri/PortalIstegi.h"

namespace kovenar::uyap {

using Nesne = UyapJSON::Nesne;

UyapJSON PortalIstegi::secilen(const UyapJSON& govde, std::initializer_list<QStringView> uyeler)
{
    Nesne sonuc;
    for (const QStringView ad : uyeler) {
        if (const UyapJSON* uye = govde.uye(ad))
            sonuc.ayarla(ad.toString(), *uye);
    }
    return sonuc;
}

QString PortalIstegi::metin(const UyapJSON& govde, QStringView ad, const QString& yoksa)
{
    const UyapJSON* uye = govde.uye(ad);
    return uye ? uye->metinHali() : yoksa;
}

UyapFetchGirdisi PortalIstegi::tarifle(const UyapAvukatIstemcisi& avukat, const QString& anahtar,
                                       UyapJSON govde, std::optional<QString> referer)
{
    return UyapFetchGirdisi(avukat.tarif().yol(anahtar), u"POST"_s, std::move(govde), std::move(referer));
}

Gorev<UyapHamYanit> PortalIstegi::iste(const UyapCagrisi& cagri, UyapFetchGirdisi girdi)
{
    girdi.sira = cagri.sira;
    girdi.oturum = cagri.oturum;
    girdi.oncelik = cagri.oncelik();
    return cagri.avukat.fetch(std::move(girdi));
}

Gorev<UyapJSON> PortalIstegi::standartYanit(Gorev<UyapHamYanit> istek)
{
    co_return (co_await std::move(istek)).yanitJSON();
}

Gorev<UyapJSON> PortalIstegi::oku(const UyapCagrisi& cagri, const QString& anahtar,
                                  std::initializer_list<QStringView> uyeler, std::optional<QString> referer)
{
    return standartYanit(
        iste(cagri, tarifle(cagri.avukat, anahtar, secilen(cagri.govde, uyeler), std::move(referer))));
}

Gorev<UyapJSON> PortalIstegi::getir(const UyapCagrisi& cagri, const QString& anahtar, const QString& ek)
{
    return standartYanit(iste(cagri, UyapFetchGirdisi(cagri.avukat.tarif().yol(anahtar) + ek, u"GET"_s)));
}

Gorev<void> PortalIstegi::sirayiTut(UyapCagrisi& cagri)
{
    cagri.sira = co_await cagri.avukat.sirayiTut(cagri.oncelik(), cagri.istek.istemciAyrildi);
}

Gorev<bool> PortalIstegi::isindir(UyapCagrisi cagri, QString yol, UyapJSON govde)
{
    try {
        co_return (co_await iste(cagri, UyapFetchGirdisi(std::move(yol), u"POST"_s, std::move(govde))))
            .basarili();
    } catch (const UyapHatasi&) {
        co_return false;
    }
}

Gorev<bool> PortalIstegi::dosyaSec(UyapCagrisi cagri)
{
    const UyapJSON id = cagri.govde[u"dosyaId"];
    co_return !id.jsDogru() ||
        co_await isindir(cagri, cagri.avukat.tarif().yol(u"dosyaAyrinti"_s), Nesne{{u"dosyaId"_s, id}});
}

void PortalIstegi::dosyaGerekli(const UyapCagrisi& cagri)
{
    // Without a session a stored list may answer, which the case's other names find.
    if (cagri.avukat.durum() == UyapOturumDurumu::bagli && !cagri.govde[u"dosyaId"].jsDogru())
        throw UyapHatasi(u"GIRDI"_s, u"dosyaId gerekli."_s);
}

Gorev<UyapHamYanit> PortalIstegi::secipListele(UyapCagrisi cagri, UyapFetchGirdisi liste, bool isinir)
{
    dosyaGerekli(cagri);
    const UyapJSON id = cagri.govde[u"dosyaId"];
    const auto baskasiMi = [&] { return cagri.avukat.baskaDosyaSecili(id); };
    for (int kalan = 3;; --kalan) {
        // The last time nobody passes: she may open case after case.
        const bool yolVerir = kalan > 0 && cagri.istek.arkaPlanda();
        const auto gecsinler = [&] { return cagri.avukat.yolVer(yolVerir ? cagri.sira : nullptr); };
        if (cagri.sira)
            co_await gecsinler();
        else
            co_await sirayiTut(cagri);
        UyapHamYanit secim;
        std::exception_ptr hata;
        try {
            secim = co_await iste(
                cagri, tarifle(cagri.avukat, u"dosyaAyrinti"_s, secilen(cagri.govde, {u"dosyaId"})));
        } catch (const UyapHatasi&) {
            hata = std::current_exception();
        }
        if (!secim.basarili() && baskasiMi()) {
            if (hata)
                std::rethrow_exception(hata);
            co_return secim;
        }
        if (isinir) {
            co_await gecsinler();
            co_await isindir(cagri, *liste.path, *liste.body);
        }
        co_await gecsinler();
        // The user may have opened another case meanwhile, here or in the portal's window.
        if (!baskasiMi()) {
            UyapHamYanit yanit = co_await iste(cagri, liste);
            if (!baskasiMi())
                co_return yanit;
        }
        if (kalan == 0)
            throw UyapHatasi(std::nullopt,
                             u"UYAP penceresinde başka bir dosya açıldı. Birazdan tekrar deneyin."_s);
        if (yolVerir)
            cagri.sira.reset();
        co_await cagri.saat.bekle(1'000);
    }
}

UyapJSON PortalIstegi::onbellekYaniti(const UyapOnbellegi::Kayit& kayit)
{
    return Nesne{{u"ok"_s, true}, {u"data"_s, kayit.data}, {u"onbellek"_s, true}, {u"ts"_s, kayit.ts}};
}

UyapJSON PortalIstegi::hataYaniti(const QString& mesaj)
{
    return Nesne{{u"ok"_s, false}, {u"mesaj"_s, mesaj}, {u"gonderilmedi"_s, true}};
}

bool PortalIstegi::onayVar(const UyapCagrisi& cagri)
{
    return cagri.govde[u"onay"].mantiksalDegeri() == true;
}

UyapJSON PortalIstegi::onayGerekliYaniti()
{
    return hataYaniti(u"Bu işlem için açık onay (onay:true) gerekli."_s)
        .birlestir({{u"onayGerekli"_s, true}});
}

UyapJSON PortalIstegi::sunulmuyor(const QString& mesaj)
{
    return Nesne{{u"ok"_s, false},
                 {u"notImplemented"_s, true},
                 {u"error"_s, mesaj},
                 {u"code"_s, u"NOT_IMPLEMENTED"_s},
                 {u"gonderilmedi"_s, true}};
}

} // namespace kovenar::uyap
