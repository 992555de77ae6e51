/*
 * Keeps the state of one draft and tells apart what is shown from what has been read. Server
 * answers from oku() and yeniTaslak() both end in benimse(), which compares digests and sets the
 * flags. metniOkundu() gets there only when the whole draft is shown and its digest differs. A
 * list copy passes through yenisiVar() and merely marks the shown text as outdated.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"

namespace kovenar::arayuz {

namespace {

QString yuklemeHatasi(const std::exception& hata)
{
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    if (bizim && bizim->httpDurum == 403)
        return u"Bu taslak hesabınıza ait değil."_s;
    if (bizim && bizim->httpDurum == 404)
        return u"Taslak bulunamadı."_s;
    return bizim ? bizim->ileti : panelHataMetni(hata);
}

} // namespace

TaslakAyrintiModeli::TaslakAyrintiModeli(PanelServisleri& panel, const SaatPortu& saat, QString kimlik,
                                         std::optional<Taslak> taslak)
    : servisler(panel)
    , id(std::move(kimlik))
    , saat_(saat)
{
    ata(&Durum::taslak, std::move(taslak));
}

bool TaslakAyrintiModeli::gonderimTakildi() const
{
    const auto& taslak = durum().taslak;
    // A draft without an update time does not count as stuck, nor does one exactly at the limit.
    return taslak && taslak->durum == TaslakDurumu::gonderiliyor && taslak->guncelleme &&
           saat_.simdiMs() - *taslak->guncelleme > gonderimTakilmaMs;
}

Gorev<bool> TaslakAyrintiModeli::yukle()
{
    yukleme_.degistir(oku());
    co_await yukleme_.bosalinca();
    // Read from the state, so an older whole draft beside a fresh error gives false.
    co_return durum().tam && !durum().hata;
}

Gorev<void> TaslakAyrintiModeli::oku()
{
    std::optional<TaslakAyrintisi> ayrinti;
    std::optional<QString> hata;
    try {
        ayrinti = co_await servisler.taslakAyrintisi(id);
    } catch (const std::exception& h) {
        hata = yuklemeHatasi(h);
    }
    // A failed load sets the error and leaves the draft, declaration and evidence as they were; a
    // good one clears the error.
    degistir([&](Durum& d) {
        d.hata = hata;
        if (!ayrinti)
            return;
        benimse(d, ayrinti->taslak);
        d.beyan = ayrinti->beyan;
        d.kanit = ayrinti->kanit;
    });
}

void TaslakAyrintiModeli::yeniTaslak(const Taslak& taslak)
{
    // An answer still under way could otherwise replace this version with an older one.
    yukleme_.iptal();
    degistir([&](Durum& d) { benimse(d, taslak); });
}

void TaslakAyrintiModeli::yenisiVar(const Taslak& taslak)
{
    // Needs a draft in the state, since it is dereferenced unchecked.
    ata(&Durum::eskidi, taslak.icerikSha256 != durum().taslak->icerikSha256);
}

void TaslakAyrintiModeli::metniOkundu(const Taslak& taslak)
{
    // Later calls copy three fields, so a difference in any other digested field still raises
    // `degisti` in benimse().
    if (!okunan_)
        okunan_ = taslak;
    okunan_->metin = taslak.metin;
    okunan_->baslik = taslak.baslik;
    okunan_->evrakTuru = taslak.evrakTuru;
    degistir([&](Durum& d) {
        d.degisti = false;
        // What she corrected there stands here before the server's answer.
        if (d.tam && d.taslak->icerikSha256 != taslak.icerikSha256)
            benimse(d, taslak);
    });
}

void TaslakAyrintiModeli::benimse(Durum& d, const Taslak& taslak)
{
    const QString ozet = TaslakIcerikOzeti::ozet(taslak);
    // Compared before `okunan_` is overwritten. Once set, the flag stays until metniOkundu()
    // clears it.
    d.degisti |= okunan_ && TaslakIcerikOzeti::ozet(*okunan_) != ozet;
    okunan_ = taslak;
    d.eskidi = false;
    d.taslak = taslak;
    d.tam = true;
    d.ozetUyumlu = taslak.icerikSha256.value_or(QString()).toLower() == ozet;
}

} // namespace kovenar::arayuz
