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
    , d_{std::move(taslak)}
{}

bool TaslakAyrintiModeli::gonderimTakildi() const
{
    return d_.taslak && d_.taslak->durum == TaslakDurumu::gonderiliyor && d_.taslak->guncelleme &&
           saat_.simdiMs() - *d_.taslak->guncelleme > gonderimTakilmaMs;
}

Gorev<bool> TaslakAyrintiModeli::yukle()
{
    yukleme_.degistir(oku());
    co_await yukleme_.bosalinca();
    co_return d_.tam && !d_.hata;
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
    d_.hata = hata;
    if (ayrinti) {
        benimse(ayrinti->taslak);
        d_.beyan = ayrinti->beyan;
        d_.kanit = ayrinti->kanit;
    }
    Q_EMIT degisti();
}

void TaslakAyrintiModeli::yeniTaslak(const Taslak& taslak)
{
    yukleme_.iptal();
    benimse(taslak);
    Q_EMIT degisti();
}

void TaslakAyrintiModeli::yenisiVar(const Taslak& taslak)
{
    const bool baska = taslak.icerikSha256 != d_.taslak->icerikSha256;
    if (std::exchange(d_.eskidi, baska) != baska)
        Q_EMIT degisti();
}

void TaslakAyrintiModeli::metniOkundu(const Taslak& taslak)
{
    if (!okunan_)
        okunan_ = taslak;
    okunan_->metin = taslak.metin;
    okunan_->baslik = taslak.baslik;
    d_.degisti = false;
}

void TaslakAyrintiModeli::benimse(const Taslak& taslak)
{
    const QString ozet = TaslakIcerikOzeti::ozet(taslak);
    d_.degisti |= okunan_ && TaslakIcerikOzeti::ozet(*okunan_) != ozet;
    okunan_ = taslak;
    d_.eskidi = false;
    d_.taslak = taslak;
    d_.tam = true;
    d_.ozetUyumlu = taslak.icerikSha256.value_or(QString()).toLower() == ozet;
}

} // namespace kovenar::arayuz
