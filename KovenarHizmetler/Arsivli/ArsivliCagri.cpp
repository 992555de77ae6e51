/*
 * Takes one request from a snapshot of the session, through the live answer, to what is stored and
 * sent back. A factory settles whose folder applies and how to tell that the session is still the
 * same; sor then files the answer or its error, and what follows, storing, falling back or
 * marking, goes by that outcome. A known identity is enough for reading, while writing also needs
 * proof that the folder is the connected person's. Because the session can change during a wait,
 * reads check it again afterwards.
 */
#include "KovenarHizmetler/Arsivli/ArsivliCagri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::hizmet {

JSONDegeri uyeYaDa(const JSONDegeri& deger, QStringView ad, JSONDegeri yoksa)
{
    return uyeVarsa(deger, ad).value_or(std::move(yoksa));
}

Gorev<ArsivliCagri> ArsivliCagri::portalIcin(YerelArsivHizmeti& hizmet, ArsivTuru tur)
{
    ArsivliCagri cagri(hizmet, ArsivVerisi::dosya);
    cagri.portal_ = tur;
    co_await cagri.sahibiniOgren(tur);
    const ArsivKimlikCozucu* cozucu = &hizmet.cozucu;
    cagri.bagliydi_ = cozucu->bagliMi(tur);
    // The test captures the resolver and not the call, which is moved out on return and would
    // leave a dangling pointer. If the number was 3 here and is 4 when asked, the session is
    // another one.
    cagri.ayniOturum_ = [cozucu, tur, no = cozucu->oturumNo(tur)] { return cozucu->oturumNo(tur) == no; };
    co_return cagri;
}

Gorev<void> ArsivliCagri::sahibiniOgren(ArsivTuru tur)
{
    kimlik_ = co_await hizmet_->cozucu.etkinKimlik(tur);
    co_await iptalNoktasi();
    const ArsivKimlikCozucu::Oturum& oturum = hizmet_->cozucu.simdiki(tur);
    // Beside the answers of a session nobody's stored ones stand while it isn't known whose it is.
    if (oturum.bagli && !oturum.kimlik)
        kimlik_.reset();
    // Without a session kimlik_ stays, so stored answers can still be shown, but nothing is
    // written. With one, the active folder must also be the session's own.
    beslenir_ = oturum.bagli && kimlik_ && oturum.klasor == kimlik_->klasor;
}

Gorev<ArsivliCagri> ArsivliCagri::uetsIcin(YerelArsivHizmeti& hizmet, OturumOku uets)
{
    ArsivliCagri cagri(hizmet, ArsivVerisi::tebligat);
    if (const auto kimlik = ArsivKimligi::sahibin(uets().sahip, {}, ArsivTuru::avukat))
        co_await hizmet.cozucu.avukatKimligiAyarla(*kimlik);
    cagri.kimlik_ = co_await hizmet.cozucu.etkinKimlik(ArsivTuru::avukat);
    const auto avukat = co_await hizmet.cozucu.oturum(ArsivTuru::avukat);
    co_await iptalNoktasi();
    // Read again after the waits, since the log-in may have changed meanwhile; everything below
    // rests on this one snapshot.
    const PortalOturumBilgisi oturum = uets();
    cagri.bagliydi_ = oturum.durum == BaglantiDurumu::bagli;
    // Two matches are needed: the lawyer's session has the same number as the UETS holder, and its
    // folder is the active one.
    const bool kendisi = oturum.sahip && avukat.kimlik && avukat.kimlik->tcNumarasi() == oturum.sahip &&
                         cagri.kimlik_ && avukat.klasor == cagri.kimlik_->klasor;
    cagri.beslenir_ = cagri.bagliydi_ && kendisi;
    // Somebody else's log-in closes the folder for reading too; without a log-in it stays readable
    // but is not written.
    if (cagri.bagliydi_ && !kendisi)
        cagri.kimlik_.reset();
    // One that has ended leaves no doubt about whose it was.
    cagri.ayniOturum_ = [uets, no = oturum.no] {
        // Begun with number 4, this holds while 4 is connected and after it has ended, but not
        // once 5 is connected.
        const PortalOturumBilgisi simdiki = uets();
        return simdiki.durum != BaglantiDurumu::bagli || simdiki.no == no;
    };
    co_return cagri;
}

qint64 ArsivliCagri::simdi() const
{
    return hizmet_->saat.simdiMs();
}

Gorev<JSONDegeri> ArsivliCagri::oku(QString ad) const
{
    if (!kimlik_)
        co_return JSONDegeri();
    const auto deger = co_await hizmet_->arsiv.oku(kimlik_->klasor, ad);
    co_await iptalNoktasi();
    // No identity, no document and a changed session all give the same null, so callers have one
    // case to handle.
    co_return (deger && ayniOturum()) ? *deger : JSONDegeri();
}

Gorev<std::optional<ArsivBelgesi>> ArsivliCagri::belgeOku(QString ad, Nesne kunye) const
{
    if (!kimlik_)
        co_return std::nullopt;
    auto belge = co_await hizmet_->arsiv.belgeOku(kimlik_->klasor, ad, kunye);
    co_await iptalNoktasi();
    co_return ayniOturum() ? std::move(belge) : std::nullopt;
}

bool ArsivliCagri::yazilir() const
{
    // beslenir_ is set only together with a kimlik_, which is why the writers use kimlik_ without
    // testing it themselves.
    return beslenir_ && ayniOturum() && hizmet_->arsiv.saklaniyor(veri_);
}

Gorev<void> ArsivliCagri::yaz(QString ad, JSONDegeri deger) const
{
    if (yazilir() && !baskaArsivden())
        co_await hizmet_->arsiv.yaz(kimlik_->klasor, ad, deger);
}

Gorev<void> ArsivliCagri::guncelle(QString ad, std::function<JSONDegeri(JSONDegeri)> degisiklik) const
{
    if (yazilir() && !baskaArsivden())
        co_await hizmet_->arsiv.guncelle(kimlik_->klasor, ad, std::move(degisiklik));
}

Gorev<void> ArsivliCagri::belgeYaz(QString ad, QByteArray veri, Nesne meta) const
{
    meta.ayarla(u"boyut"_s, veri.size());
    meta.ayarla(u"ts"_s, simdi());
    if (yazilir())
        co_await hizmet_->arsiv.belgeYaz(kimlik_->klasor, ad, {veri, meta});
}

Gorev<void> ArsivliCagri::gelenBelgeyiYaz(QString ad, Nesne meta) const
{
    if (!yazilir())
        co_return;
    // Decoding leaves this thread, so belgeYaz asks yazilir again before it stores anything.
    const auto veri =
        co_await arkaPlanda([metin = metinYaDaBos(govde()[u"base64"])] { return base64Coz(metin); });
    if (!veri || veri->isEmpty())
        co_return;
    // A recognised format is not enough: an answer that says it may be cut short is not kept as a
    // document.
    if (BelgeBicimi::taninir(*veri) && !bayrak(govde()[u"yarimOlabilir"]))
        co_await belgeYaz(ad, *veri, meta);
    else if ((co_await hizmet_->arsiv.belgeMetasi(kimlik_->klasor, ad)).nullMu())
        co_await belgeYaz(ad, {}, meta); // says only that it came
}

Gorev<void> ArsivliCagri::sor(Gorev<YerelYanit> canli)
{
    try {
        // A failure is kept instead of thrown, so that the caller can try the archive first;
        // canliYanit throws it later if nothing stands in. A cancellation passes through, since it
        // is no failure that a stored copy should cover.
        yanit_ = co_await std::move(canli);
        sonuc_ = ArsivKurallari::sonuc(yanit_.durum, yanit_.govde);
    } catch (const IptalEdildi&) {
        throw;
    } catch (const std::exception&) {
        hata_ = std::current_exception();
        sonuc_ = ArsivKurallari::hataSonucu(hata_);
    }
    // After a log-in in the portal's window it may have become known meanwhile.
    if (portal_ && bagliydi_ && !kimlik_ && ayniOturum())
        co_await sahibiniOgren(*portal_);
}

const JSONDegeri& ArsivliCagri::govde() const
{
    // A shared null gives the returned reference something to point to when the answer has no
    // body.
    static const JSONDegeri yok;
    return yanit_.govde ? *yanit_.govde : yok;
}

bool ArsivliCagri::baskaArsivden() const
{
    return basarili() && bayrak(govde()[u"onbellek"]);
}

bool ArsivliCagri::arsivYanitlar(const IstekBaglami& baglam) const
{
    // A request can refuse stored answers with its query parameter, whatever the failure was.
    return baglam.sorgu.value(ArsivKurallari::yalnizCanli) != "1"_L1 &&
           ArsivKurallari::karar(sonuc_, kimlik_ && ayniOturum()).tur == ArsivKurallari::Karar::Tur::arsiv;
}

YerelYanit ArsivliCagri::canliYanit() const
{
    // A kept exception goes to isaretliYanit to be thrown there; a failure that came as an answer
    // is returned without marks.
    return basarili() || hata_ ? isaretliYanit() : yanit_;
}

YerelYanit ArsivliCagri::isaretliYanit() const
{
    if (hata_)
        std::rethrow_exception(hata_);
    // The marks go on a copy, so govde() still gives the body as it came. A station's stored
    // answer keeps its own "onbellek" and "ts".
    YerelYanit yanit = yanit_;
    if (yanit.govde && !baskaArsivden()) {
        yanit.govde->ayarla(u"onbellek"_s, false);
        yanit.govde->ayarla(u"ts"_s, simdi());
    }
    return yanit;
}

JSONDegeri ArsivliCagri::kimlikDegeri() const
{
    if (!kimlik_)
        return {};
    return Nesne{{u"tcMaske"_s, kimlik_->tcMaske}, {u"ad"_s, JSONDegeri::metinYaDaNull(kimlik_->ad)}};
}

YerelYanit ArsivliCagri::arsivYaniti(const Nesne& uyeler, const JSONDegeri& kayit) const
{
    const auto sinir = sonuc_.kod.isEmpty() ? std::nullopt : std::optional(sonuc_.kod);
    // The warning and its code come from the live failure in sonuc_, so sor has to run first. A
    // record without a "ts" gives 0.
    return YerelYanit::tamam(
        JSONDegeri(uyeler).birlestir(Nesne::olanlar({{u"ok"_s, true},
                                                     {u"onbellek"_s, true},
                                                     {u"ts"_s, kayit[u"ts"].tamsayiDegeri().value_or(0)},
                                                     {u"kimlik"_s, nullDegilse(kimlikDegeri())},
                                                     {u"uyari"_s, ArsivKurallari::karar(sonuc_, true).uyari},
                                                     {u"uyariKodu"_s, sinir}})));
}

} // namespace kovenar::hizmet
