/*
 * Turns each account action into one request over the connection `b_`. Reads go out as GET and
 * come back decoded into the type named in the call. Changes build a small JSON object and pass
 * through `gonder`, which posts it and gives the caller no result beyond completion. Nothing here
 * catches an error, so one thrown while a request is awaited reaches the caller.
 */
#include "KovenarAltyapi/Istemciler/PanelHesapIstemcisi.h"

namespace kovenar::altyapi {

using Nesne = JSONDegeri::Nesne;

Gorev<PanelHesapOzeti> PanelHesapIstemcisi::hesapOzetiAl() const
{
    return b_.al<PanelHesapOzeti>(u"GET"_s, u"/uygulama/ben"_s);
}

Gorev<void> PanelHesapIstemcisi::guncelle(QString ad) const
{
    return gonder(u"/hesap/guncelle"_s, Nesne{{u"ad"_s, ad}});
}

Gorev<HesapTercihleri> PanelHesapIstemcisi::tercihleriAl() const
{
    return b_.al<HesapTercihleri>(u"GET"_s, u"/hesap/tercih"_s);
}

Gorev<void> PanelHesapIstemcisi::tercihleriKaydet(bool epostaBildirim) const
{
    return gonder(u"/hesap/tercih"_s, Nesne{{u"epostaBildirim"_s, epostaBildirim}});
}

Gorev<void> PanelHesapIstemcisi::hesapTuruAyarla(HesapTuru tur) const
{
    return gonder(u"/hesap/tur"_s, Nesne{{u"hesapTuru"_s, hamDeger(tur)}});
}

Gorev<QList<SosyalBaglanti>> PanelHesapIstemcisi::sosyalBaglantilariAl() const
{
    // The list arrives wrapped in an object, so the answer is awaited here to take it out; the
    // other reads just pass their task on.
    co_return (co_await b_.al<SosyalBaglantilar>(u"GET"_s, u"/hesap/sosyal"_s)).baglantilar;
}

Gorev<void> PanelHesapIstemcisi::sosyalBaglantiKaldir(QString saglayici) const
{
    return gonder(u"/hesap/sosyal/kaldir"_s, Nesne{{u"saglayici"_s, saglayici}});
}

Gorev<void> PanelHesapIstemcisi::sifreDegistir(QString eski, QString yeni) const
{
    return gonder(u"/hesap/sifre-degistir"_s, Nesne{{u"eski"_s, eski}, {u"yeni"_s, yeni}});
}

Gorev<void> PanelHesapIstemcisi::epostaDegistir(QString yeniEposta, QString sifre) const
{
    return gonder(u"/hesap/eposta-degistir"_s, Nesne{{u"yeniEposta"_s, yeniEposta}, {u"sifre"_s, sifre}});
}

Gorev<void> PanelHesapIstemcisi::epostaDegisikliginiDogrula(QString kod) const
{
    return gonder(u"/hesap/eposta-degistir-dogrula"_s, Nesne{{u"kod"_s, kod}});
}

Gorev<void> PanelHesapIstemcisi::dogrulamaGonder() const
{
    // The post carries an empty JSON object, as the action has no input.
    return gonder(u"/hesap/dogrulama-gonder"_s, Nesne());
}

Gorev<void> PanelHesapIstemcisi::tumOturumlariKapat() const
{
    return gonder(u"/hesap/tum-oturumlari-kapat"_s, Nesne());
}

Gorev<void> PanelHesapIstemcisi::hesabiSil(QString sifre, QString onay) const
{
    return gonder(u"/hesap/sil"_s, Nesne{{u"sifre"_s, sifre}, {u"onay"_s, onay}});
}

// The path and body are taken by value because this is a coroutine: its frame owns them while the
// request is suspended, where references to the callers' temporaries would dangle.
Gorev<void> PanelHesapIstemcisi::gonder(QString yol, JSONDegeri govde) const
{
    co_await b_.yap(u"POST"_s, yol, govde);
}

} // namespace kovenar::altyapi
