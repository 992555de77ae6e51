#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayiciModeli.h"

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

// By its time, so that two sessions differ even when the state between them was never seen.
std::optional<SaatPortu::An> oturumBasi(const UygulamaModeli& uygulama, Bilesen bilesen)
{
    const BilesenDurumu durum = uygulama.bilesenDurumu(bilesen);
    return durum.durum == BaglantiDurumu::bagli ? std::optional(durum.degisim) : std::nullopt;
}

} // namespace

DosyaTarayiciModeli::DosyaTarayiciModeli(const ArayuzOrtami& ortam, Bilesen bilesen)
    : servisler_(ortam.kaynakDeposu.servisler())
    , saat_(ortam.saat)
    , oturumBasi_(oturumBasi(ortam.model, bilesen))
    , abonelik_(ortam.model.bilesenler.dinle([this, &uygulama = ortam.model, bilesen] {
        const auto yeni = oturumBasi(uygulama, bilesen);
        const auto onceki = std::exchange(oturumBasi_, yeni);
        if (onceki == yeni)
            return;
        const QString aranan = suzgec_;
        const auto okunan = onizlenen_;
        unut();
        // Where none was before, she goes on searching and reading.
        if (!onceki) {
            suzgec_ = aranan;
            onizlenen_ = okunan;
            suzgecDegisti();
        }
        oturumDegisti();
        Q_EMIT degisti();
    }))
{}

QString DosyaTarayiciModeli::hataMetni(const std::exception& hata)
{
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    // Its own words are for whoever has just found the case.
    if (bizim && bizim->kod == u"OTURUM_DEGISTI")
        return u"Bu liste UYAP'ın önceki oturumundan kalma. Listeyi yenileyip yeniden deneyin."_s;
    return bizim ? bizim->ileti : u"İşlem tamamlanamadı."_s;
}

QString DosyaTarayiciModeli::evrakListesiHatasi(const std::exception& hata) const
{
    return cevrimdisi() ? u"Bu dosyanın evrak listesi bu bilgisayarda yok; görmek için UYAP'a bağlanın."_s
                        : hataMetni(hata);
}

hizmet::YerelArsivHizmeti* DosyaTarayiciModeli::arsiv() const
{
    return servisler_.arsiv();
}

QString DosyaTarayiciModeli::saklananMetni(const SaklananVeri& veri) const
{
    const QString neden = bagli() ? veri.neden : u"Bağlantı yok"_s;
    return neden + (neden.endsWith(u'.') ? u" "_s : u" — "_s) +
           u"%1 itibarıyla bu bilgisayarda saklanan veriler (TC %2)"_s.arg(istanbulTarihSaati(veri.zaman),
                                                                           veri.tcMaske);
}

void DosyaTarayiciModeli::unut()
{
    ++donem_;
    suzgec_.clear();
    dosyaSiniri_ = adim;
    acikDosya_.reset();
    evrakGorunumleri_.clear();
    acilanEvrak_.reset();
    onizlenen_.reset();
    hata_.reset();
}

void DosyaTarayiciModeli::suzgecAyarla(const QString& suzgec)
{
    suzgec_ = suzgec;
    dosyaSiniri_ = adim;
    suzgecDegisti();
    Q_EMIT degisti();
}

void DosyaTarayiciModeli::dahaFazlaDosya()
{
    dosyaSiniri_ += adim;
    Q_EMIT degisti();
}

void DosyaTarayiciModeli::dosyaAcKapa(const QString& id)
{
    acikDosya_ = acikDosya_ == id ? std::nullopt : std::optional(id);
    if (acikDosya_)
        evraklariYukle(*acikDosya_);
    Q_EMIT degisti();
}

void DosyaTarayiciModeli::evrakSuzgecAyarla(const QString& suzgec)
{
    evrakGorunumleri_[acikDosya_.value_or(QString())] = {suzgec};
    Q_EMIT degisti();
}

void DosyaTarayiciModeli::dahaFazlaEvrak()
{
    evrakGorunumleri_[acikDosya_.value_or(QString())].sinir += adim;
    Q_EMIT degisti();
}

void DosyaTarayiciModeli::onizlemeyiKapat()
{
    if (std::exchange(onizlenen_, nullptr))
        Q_EMIT degisti();
}

void DosyaTarayiciModeli::hatayiKapat()
{
    hata_.reset();
    Q_EMIT degisti();
}

Gorev<bool> DosyaTarayiciModeli::onizle(QString evrakId, Gorev<VatandasBelgesi> indirme, QString baslik,
                                        QStringList altBaslik)
{
    if (mesgul())
        co_return true;
    const int donem = donem_;
    acilanEvrak_ = evrakId;
    hata_.reset();
    Q_EMIT degisti();
    altBaslik.removeAll(QString());
    std::shared_ptr<const OnizlenenEvrak> evrak;
    std::optional<QString> hata;
    try {
        VatandasBelgesi belge = co_await std::move(indirme);
        // Every case has a "Dava Dilekçesi 1".
        if (!altBaslik.isEmpty())
            belge.ad = altBaslik.last() + u' ' + belge.ad;
        evrak = co_await OnizlenenEvrak::hazirla(std::move(belge), baslik, altBaslik.join(u' '));
    } catch (const std::exception& h) {
        hata = cevrimdisi() ? u"Bu evrak bu bilgisayara indirilmemiş; açmak için UYAP'a bağlanın."_s
                            : hataMetni(h);
    }
    if (donem != donem_)
        co_return true;
    acilanEvrak_.reset();
    onizlenen_ = evrak;
    hata_ = hata;
    Q_EMIT degisti();
    co_return !hata;
}

} // namespace kovenar::arayuz
