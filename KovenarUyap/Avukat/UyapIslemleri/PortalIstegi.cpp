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

Gorev<UyapJSON> PortalIstegi::standartYanit(Gorev<UyapHamYanit> istek)
{
    co_return (co_await std::move(istek)).yanitJSON();
}

Gorev<UyapJSON> PortalIstegi::oku(const UyapCagrisi& cagri, const QString& anahtar,
                                  std::initializer_list<QStringView> uyeler, std::optional<QString> referer)
{
    return standartYanit(
        cagri.avukat.fetch(tarifle(cagri.avukat, anahtar, secilen(cagri.govde, uyeler), std::move(referer))));
}

Gorev<UyapJSON> PortalIstegi::getir(const UyapCagrisi& cagri, const QString& anahtar, const QString& ek)
{
    return standartYanit(
        cagri.avukat.fetch(UyapFetchGirdisi(cagri.avukat.tarif().yol(anahtar) + ek, u"GET"_s)));
}

Gorev<void> PortalIstegi::isindir(UyapAvukatIstemcisi& avukat, QString yol, UyapJSON govde)
{
    try {
        co_await avukat.fetch(UyapFetchGirdisi(std::move(yol), u"POST"_s, std::move(govde)));
    } catch (const UyapHatasi&) {
        co_return;
    }
}

Gorev<void> PortalIstegi::dosyaSec(UyapAvukatIstemcisi& avukat, UyapJSON dosyaId)
{
    if (dosyaId.jsDogru())
        co_await isindir(avukat, avukat.tarif().yol(u"dosyaAyrinti"_s), Nesne{{u"dosyaId"_s, dosyaId}});
}

UyapJSON PortalIstegi::onbellekYaniti(const UyapOnbellegi::Kayit& kayit)
{
    return Nesne{{u"ok"_s, true}, {u"data"_s, kayit.data}, {u"onbellek"_s, true}, {u"ts"_s, kayit.ts}};
}

UyapJSON PortalIstegi::hataYaniti(const QString& mesaj)
{
    return Nesne{{u"ok"_s, false}, {u"mesaj"_s, mesaj}};
}

bool PortalIstegi::onayVar(const UyapCagrisi& cagri)
{
    return cagri.govde[u"onay"].mantiksalDegeri() == true;
}

UyapJSON PortalIstegi::onayGerekliYaniti()
{
    return Nesne{{u"ok"_s, false},
                 {u"onayGerekli"_s, true},
                 {u"mesaj"_s, u"Bu işlem için açık onay (onay:true) gerekli."_s}};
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
