/*
 * Joins the parts of a signing station behind one class: settings, pairing, permissions, the job
 * queue and the network door. The owner's calls change the settings through kaynak, then bring the
 * queue, the pairing code or the door in line and save. Requests of other computers come in by
 * agIstegi or bulutIstegi, which hand the same kind of record to giris and differ in the source it
 * names. Saving comes after the change, so a failed save leaves the new settings in force.
 */
#include "KovenarImza/Istasyon/OrtakIstasyon.h"

#include "KovenarImza/Istasyon/IstasyonAcilisi.h"
#include "KovenarImza/Istasyon/IstasyonGirisi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

namespace kovenar::imza {

namespace {

// Without its key and its address.
JSONDegeri cihazOzeti(const OrtakCihazKaydi& cihaz)
{
    return JSONDegeri::Nesne{
        {u"id"_s, cihaz.id},
        {u"ad"_s, cihaz.ad},
        {u"eklendi"_s, cihaz.eklendi},
        {u"sonGorulme"_s, JSONDegeri::metinYaDaNull(cihaz.sonGorulme)},
        {u"kaynak"_s, JSONDegeri::metinYaDaNull(cihaz.kaynak)},
        {u"dogrulama"_s,
         OrtakKripto::dogrulamaKodu(OrtakKripto::base64Coz(cihaz.anahtar).value_or(QByteArray()))}};
}

} // namespace

// Members are built in the order they stand and take references to earlier ones, so the order
// matters: ortam comes first, and dagitici before giris. kapsam comes last and is therefore
// destroyed first, while the parts that its requests use still stand.
struct OrtakIstasyon::Parcalar
{
    IstasyonOrtami ortam;
    HataSayaci hatalar{ortam.b.saat};
    IstasyonEslesmesi eslesme{ortam, hatalar};
    YetkiDenetimi yetki{ortam};
    IstasyonIsleri isler{ortam};
    IstemciPencereleri pencereler{ortam, yetki, isler};
    IstekDagitici dagitici{ortam, yetki, isler, pencereler};
    IstasyonGirisi giris{ortam, hatalar, eslesme, dagitici};
    GorevKapsami kapsam;
};

OrtakIstasyon::OrtakIstasyon(OrtakAyarKaynagi& kaynak, OrtakIcCagriPortu& icCagri,
                             std::shared_ptr<OrtakKayitPortu> kayit, OrtakIstasyonBaglantilari b)
    : p_(new Parcalar{{kaynak, icCagri, std::move(kayit), std::move(b)}})
{}

OrtakIstasyon::~OrtakIstasyon() = default;

Gorev<JSONDegeri> OrtakIstasyon::istasyonAc(JSONDegeri govde)
{
    // Read before istasyonuKur, which may put another station in its place.
    const auto onceki = p_->ortam.kaynak.ayar().istasyon;
    const OrtakIstasyonAyari istasyon = co_await istasyonuKur(p_->ortam, p_->yetki, govde);
    p_->ortam.olayYaz(u"istasyon-acildi"_s,
                      {{u"kullaniciId"_s, *istasyon.sahipId}, {u"kullanici"_s, *istasyon.sahipAd}});
    // A code that the last owner showed must not let anyone in at the new one's station.
    if (onceki && onceki->id != istasyon.id)
        p_->eslesme.geriCek();
    p_->isler.yenidenDenetle();
    // Saved before the door opens: when the port is taken, ac throws, but the station is already
    // saved for istasyonuSurdur to open at the next start.
    p_->ortam.kaynak.kaydet();
    kapiAc(istasyon.port);
    co_return istasyonDurumu();
}

void OrtakIstasyon::istasyonuSurdur()
{
    if (const auto istasyon = p_->ortam.acikIstasyon())
        kapiAc(istasyon->port);
}

void OrtakIstasyon::istasyonuDurdur()
{
    // The mode is left as it is, so istasyonuSurdur finds the station open at the next start.
    if (kapi_)
        kapi_->kapat();
    p_->isler.durdur();
}

Gorev<void> OrtakIstasyon::yanitlariBekle()
{
    if (kapi_)
        co_await kapi_->bosalmasiniBekle();
}

void OrtakIstasyon::kapiAc(qint64 port)
{
    // A closed door has no port and so never equals the one asked for. A door that listens on the
    // right port is left alone; on another it is closed first, as ac does nothing while it
    // listens.
    if (!kapi_ || kapi_->port() == port)
        return;
    kapi_->kapat();
    // Values out of range go to the nearest end: 70000 becomes 65535, and -5 becomes 0, which
    // takes any free port.
    kapi_->ac(quint16(std::clamp<qint64>(port, 0, 65'535)));
}

JSONDegeri OrtakIstasyon::istasyonKapat(bool cihazlariSil)
{
    if (!p_->ortam.acikIstasyon())
        return istasyonDurumu();
    // Without cihazlariSil only the mode changes, and the record with its paired computers is
    // kept.
    p_->ortam.kaynak.degistir([cihazlariSil](OrtakAyar& ayar) {
        ayar.mod = OrtakMod::kapali;
        if (cihazlariSil)
            ayar.istasyon.reset();
    });
    // Door, code and queue are dealt with before the save, so they are shut even if saving throws.
    // A job that is already running is not in the queue, and tumunuIptal does not touch it.
    if (kapi_)
        kapi_->kapat();
    p_->eslesme.geriCek();
    p_->isler.sira().tumunuIptal(OrtakHatalari::kapatildi());
    p_->isler.yenidenDenetle();
    p_->ortam.olayYaz(u"istasyon-kapandi"_s);
    p_->ortam.kaynak.kaydet();
    return istasyonDurumu();
}

JSONDegeri OrtakIstasyon::istasyonDurumu() const
{
    const IstasyonOrtami& ortam = p_->ortam;
    JSONDegeri durum = ortam.kaynak.durum();
    const auto istasyon = ortam.acikIstasyon();
    if (!istasyon)
        return durum;
    JSONDegeri::Dizi cihazlar;
    for (const OrtakCihazKaydi& cihaz : istasyon->cihazlar)
        cihazlar.append(cihazOzeti(cihaz));
    const auto bitis = p_->eslesme.bitis();
    durum.ayarla(u"istasyon"_s,
                 JSONDegeri::Nesne{{u"id"_s, istasyon->id},
                                   {u"ad"_s, istasyon->ad},
                                   {u"port"_s, istasyon->port},
                                   {u"tenantId"_s, JSONDegeri::metinYaDaNull(istasyon->tenantId)},
                                   {u"sahipId"_s, JSONDegeri::metinYaDaNull(istasyon->sahipId)},
                                   {u"sahipAd"_s, JSONDegeri::metinYaDaNull(istasyon->sahipAd)},
                                   {u"dinliyor"_s, kapi_ && kapi_->dinliyor()},
                                   {u"adresler"_s, ortam.adresler(istasyon->port)},
                                   {u"cihazlar"_s, cihazlar},
                                   {u"bulut"_s, istasyon->bulut == true},
                                   {u"bulutAdres"_s, OrtakBulutAdresi::adres(istasyon->id)},
                                   {u"uzakOnay"_s, istasyon->uzakOnay == true},
                                   {u"eslesme"_s, bitis ? JSONDegeri(JSONDegeri::Nesne{{u"bitis"_s, *bitis}})
                                                        : JSONDegeri()},
                                   {u"pinVar"_s, ortam.b.pinVar()}});
    return durum;
}

JSONDegeri OrtakIstasyon::durumVeSira() const
{
    JSONDegeri durum = istasyonDurumu();
    // istasyonDurumu adds this object for an open station; without it there is nowhere to put the
    // queue.
    if (durum[u"istasyon"].nesneDegeri())
        durum.ayarla(u"istasyon"_s, durum[u"istasyon"].birlestir({{u"sira"_s, siraDurumu()}}));
    return durum;
}

JSONDegeri OrtakIstasyon::bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay)
{
    if (!p_->ortam.acikIstasyon())
        throw OrtakHatalari::acilmamis();
    // An argument left empty keeps its setting as it was. A change of uzakOnay alone writes no
    // event.
    p_->ortam.kaynak.degistir([&](OrtakAyar& ayar) {
        if (acik)
            ayar.istasyon->bulut = acik;
        if (uzakOnay)
            ayar.istasyon->uzakOnay = uzakOnay;
    });
    p_->isler.yenidenDenetle();
    if (acik)
        p_->ortam.olayYaz(*acik ? u"bulut-acildi"_s : u"bulut-kapandi"_s);
    p_->ortam.kaynak.kaydet();
    return istasyonDurumu();
}

JSONDegeri OrtakIstasyon::eslesmeKoduUret()
{
    return p_->eslesme.eslesmeKoduUret();
}

JSONDegeri OrtakIstasyon::cihazKaldir(const QString& cihazId)
{
    const auto istasyon = p_->ortam.acikIstasyon();
    if (!istasyon)
        throw KovenarHatasi(OrtakHatalari::acilmamis().kod, u"İstasyon kapalı."_s, 409);
    const auto cihaz = istasyon->cihaz(cihazId);
    if (!cihaz)
        return *YerelYanit::hata(200, u"ORTAK_CIHAZ_YOK"_s, u"Bilgisayar bulunamadı."_s).govde;
    // The record goes first, and then the computer's waiting jobs. One that has started is outside
    // sira_, so cihazIsleriniIptal leaves it.
    p_->ortam.kaynak.degistir([&](OrtakAyar& ayar) {
        ayar.istasyon->cihazlar.removeIf([&](const OrtakCihazKaydi& c) { return c.id == cihazId; });
    });
    p_->isler.sira().cihazIsleriniIptal(cihazId);
    p_->isler.yenidenDenetle();
    p_->pencereler.unut(cihazId);
    p_->ortam.olayYaz(u"cihaz-kaldirildi"_s, {{u"cihazId"_s, cihazId}, {u"cihaz"_s, cihaz->ad}});
    p_->ortam.kaynak.kaydet();
    return JSONDegeri::Nesne{{u"ok"_s, true}};
}

JSONDegeri OrtakIstasyon::siraDurumu() const
{
    return p_->isler.sira().durum().jsonDegeri();
}

JSONDegeri OrtakIstasyon::siradanCikar(const QString& isId)
{
    // No computer is named, so a waiting job of any of them can be taken out.
    return p_->isler.sira().iptal(isId).jsonDegeri();
}

Gorev<JSONDegeri> OrtakIstasyon::kayitlariOku(std::optional<qint64> sinir)
{
    return p_->isler.kayitlariOku(sinir);
}

std::optional<OrtakAgYaniti> OrtakIstasyon::onDenetim(const QString& uzak) const
{
    return p_->giris.onDenetim(uzak);
}

Gorev<OrtakAgYaniti> OrtakIstasyon::agIstegi(QString yontem, QString hedef, QByteArray govde, QString uzak)
{
    co_return co_await p_->kapsam.yurut(p_->giris.isle(
        {yontem, yalinYol(hedef), std::move(govde), uzak, OrtakKaynak::lan, p_->ortam.simdi()}));
}

Gorev<OrtakAgYaniti> OrtakIstasyon::bulutIstegi(QString yol, QByteArray govde)
{
    // Requests by this road bring no method, so it follows from the path: merhaba is a GET,
    // whatever else a POST.
    const QString yontem = yol == OrtakYollar::merhaba ? u"GET"_s : u"POST"_s;
    // There is no caller's address either; these requests share the name of their source as uzak.
    co_return co_await p_->kapsam.yurut(
        p_->giris.isle({yontem, yol, std::move(govde), hamDeger(OrtakKaynak::bulut), OrtakKaynak::bulut,
                        p_->ortam.simdi()}));
}

} // namespace kovenar::imza
