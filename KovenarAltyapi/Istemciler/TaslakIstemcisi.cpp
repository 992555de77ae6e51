/*
 * Lists and reads drafts, and moves a draft from step to step on the server. Steps that answer
 * with the changed draft go through `degistir`, which posts to a path below the draft and unwraps
 * the answer. Several of them send `icerik_sha256`, which ties the step to the content that the
 * caller saw. No draft state is kept here: the returned draft is the caller's new one.
 */
#include "KovenarAltyapi/Istemciler/TaslakIstemcisi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::altyapi {

namespace {

// What every change of a draft answers.
struct TaslakYaniti
{
    Taslak taslak;

    // Names the key under which the decoder finds the draft.
    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"taslak", x.taslak);
    }
};

// Only the identifier is encoded. `ek` is appended as it stands, so its slashes keep separating:
// `7` with `/ekler/2` gives `/taslaklar/7/ekler/2`.
QString taslakYolu(const QString& id, const QString& ek = {})
{
    return u"/taslaklar/"_s + yolParcasiKodla(id) + ek;
}

} // namespace

std::shared_ptr<const TaslakGonderimSunucusu> TaslakIstemcisi::kisiyle() const
{
    // A new client over another connection; this one keeps using its own. Shared ownership lets
    // the result outlive this client.
    return std::make_shared<TaslakIstemcisi>(b_.kisiyle());
}

Gorev<TaslakListesi> TaslakIstemcisi::taslaklariListele(int adet) const
{
    // A count out of range is corrected, not refused: 0 asks for 1 and 200 asks for 50.
    return b_.al<TaslakListesi>(u"GET"_s, u"/taslaklar?adet=%1"_s.arg(std::clamp(adet, 1, 50)));
}

Gorev<TaslakAyrintisi> TaslakIstemcisi::taslakAl(QString id) const
{
    return b_.al<TaslakAyrintisi>(u"GET"_s, taslakYolu(id));
}

Gorev<TaslakEkIcerigi> TaslakIstemcisi::ekAl(QString id, qint64 sira) const
{
    return b_.al<TaslakEkIcerigi>(u"GET"_s, taslakYolu(id, u"/ekler/%1"_s.arg(sira)));
}

Gorev<Taslak> TaslakIstemcisi::onayla(QString id, QString sifre, QString beyanSurum,
                                      QString icerikSha256) const
{
    return degistir(id, u"/onay"_s,
                    JSONDegeri::Nesne{{u"sifre"_s, sifre},
                                      {u"beyan_surum"_s, beyanSurum},
                                      {u"icerik_sha256"_s, icerikSha256}});
}

Gorev<Taslak> TaslakIstemcisi::reddet(QString id, QString neden) const
{
    // The reason is bounded to 1000 by `ilkGorunur`; the texts of `duzenle` are sent as given.
    return degistir(id, u"/red"_s, JSONDegeri::Nesne{{u"neden"_s, ilkGorunur(neden, 1000)}});
}

Gorev<void> TaslakIstemcisi::sil(QString id) const
{
    // Deleting leaves no draft to return, so this goes around `degistir`, which expects one in the
    // answer.
    co_await b_.yap(u"DELETE"_s, taslakYolu(id));
}

Gorev<Taslak> TaslakIstemcisi::duzenle(QString id, QString baslik, QString evrakTuru, QString metin,
                                       QString icerikSha256) const
{
    return degistir(id, u"/duzenle"_s,
                    JSONDegeri::Nesne{{u"baslik"_s, baslik},
                                      {u"evrakTuru"_s, evrakTuru},
                                      {u"metin"_s, metin},
                                      {u"icerik_sha256"_s, icerikSha256}});
}

Gorev<Taslak> TaslakIstemcisi::gonderimBaslat(QString id, QString icerikSha256) const
{
    return degistir(id, u"/gonderim-basla"_s, JSONDegeri::Nesne{{u"icerik_sha256"_s, icerikSha256}});
}

Gorev<Taslak> TaslakIstemcisi::gonderimSonucuBildir(QString id, GonderimSonucuGovdesi sonuc) const
{
    return degistir(id, u"/gonderim-sonucu"_s, jsonYap(sonuc));
}

Gorev<Taslak> TaslakIstemcisi::belirsizKararBildir(QString id, QString sifre, BelirsizKarar karar,
                                                   QString icerikSha256,
                                                   std::optional<QString> isEmriNo) const
{
    JSONDegeri::Nesne govde{
        {u"sifre"_s, sifre}, {u"karar"_s, hamDeger(karar)}, {u"icerik_sha256"_s, icerikSha256}};
    // The number goes along only with the decision `gitti`. With another decision it is dropped
    // silently, and an empty one counts as absent, so the server never gets an empty `is_emri_no`
    // from here.
    if (karar == BelirsizKarar::gitti && isEmriNo && !isEmriNo->isEmpty())
        govde.ayarla(u"is_emri_no"_s, *isEmriNo);
    return degistir(id, u"/belirsiz-karar"_s, govde);
}

Gorev<Taslak> TaslakIstemcisi::degistir(QString id, QString adim, JSONDegeri govde) const
{
    // The values are held by the coroutine's frame until the answer arrives; then just the draft
    // inside it is handed on.
    co_return (co_await b_.al<TaslakYaniti>(u"POST"_s, taslakYolu(id, adim), govde)).taslak;
}

} // namespace kovenar::altyapi
