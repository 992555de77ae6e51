#include "Kovenar/Sayfalar/Dosyalar/DosyalarimModeli.h"

#include "Kovenar/Model/ArayuzOrtami.h"
#include "KovenarAlan/Portal/VatandasKaynakPortu.h"

namespace kovenar::arayuz {

namespace {

namespace kurallar = VatandasKurallari;
using Evraklar = Yukleme<VatandasEvrakListesi>;

const QString cikisAnahtari = u"dosyalarim.vatandas.cikildi"_s;

QString evrakBasligi(const VatandasEvraki& evrak)
{
    return !evrak.tur.isEmpty() ? evrak.tur : !evrak.ad.isEmpty() ? evrak.ad : u"Evrak"_s;
}

} // namespace

DosyalarimModeli::DosyalarimModeli(const ArayuzOrtami& ortam)
    : DosyaTarayiciModeli(ortam, Bilesen::uyapVatandas)
    , kaynak_(servisler_.vatandas())
    , kayit_(ortam.tercihler)
{}

void DosyalarimModeli::sayfaAcildi()
{
    ++sayfalar_;
    // The archive may have been deleted or hidden meanwhile.
    if (saklanan())
        listeyiUnut();
    yoklamayiBaslat();
}

void DosyalarimModeli::sayfaKapandi()
{
    if (--sayfalar_ == 0)
        yoklama_.iptal();
}

void DosyalarimModeli::oturumDegisti()
{
    // Also a log-in that began on another page ends the wish to see nothing.
    if (DosyaTarayiciModeli::bagli())
        kayit_.sil(cikisAnahtari);
    listeyiUnut();
    yoklamayiBaslat();
}

void DosyalarimModeli::listeyiUnut()
{
    unut();
    yoklama_.iptal();
    d_.liste.reset();
    d_.tur.clear();
    evraklar_.clear();
}

void DosyalarimModeli::listeyiAl(const VatandasDosyaListesi& liste)
{
    d_.liste = liste;
    if (!kurallar::turler(liste.dosyalar).contains(d_.tur))
        d_.tur.clear();
}

void DosyalarimModeli::yoklamayiBaslat()
{
    if (sayfalar_ > 0)
        yoklama_.degistir(yokla());
}

Gorev<void> DosyalarimModeli::yokla()
{
    const qint64 son = saat_.simdiMs() + kurallar::girisSuresiMs;
    try {
        for (;;) {
            d_.oturum = co_await kaynak_.oturum();
            Q_EMIT degisti();
            if (!d_.oturum.baglaniyor() || saat_.simdiMs() >= son)
                break;
            co_await saat_.bekle(kurallar::yoklamaAraligiMs);
        }
        if (!bagli() && d_.oturum.hata)
            hata_ = d_.oturum.hata;
        co_await listeyiGetir();
    } catch (const KovenarHatasi& hata) {
        // Silence would read as "no files".
        if (d_.oturum.bagli() && !d_.liste)
            hata_ = hata.ileti;
    }
    Q_EMIT degisti();
}

Gorev<void> DosyalarimModeli::listeyiGetir()
{
    if (bagli())
        kayit_.sil(cikisAnahtari);
    else if (d_.oturum.baglaniyor() || kayit_.acikMi(cikisAnahtari))
        co_return;
    const VatandasDosyaListesi liste = co_await kaynak_.dosyalar();
    if (bagli() || liste.saklanan)
        listeyiAl(liste);
}

Gorev<void> DosyalarimModeli::yenile()
{
    const int onceki = donem();
    const VatandasDosyaListesi liste = co_await kaynak_.yenile();
    if (onceki != donem())
        co_return;
    listeyiAl(liste);
    evraklar_.clear();
    if (acikDosya_)
        evraklariYukle(*acikDosya_);
}

Gorev<void> DosyalarimModeli::oturumuOku()
{
    const int onceki = donem();
    try {
        const VatandasOturumu oturum = co_await kaynak_.oturum();
        if (onceki == donem())
            d_.oturum = oturum;
    } catch (const KovenarHatasi&) {
        // The last known state stays.
    }
    Q_EMIT degisti();
}

void DosyalarimModeli::baslat(Islem islem)
{
    if (!mesgul())
        kapsam_.baslat(calistir(islem));
}

Gorev<void> DosyalarimModeli::calistir(Islem islem)
{
    if (islem == Islem::baglan)
        listeyiUnut();
    d_.islem = islem;
    hata_.reset();
    Q_EMIT degisti();
    try {
        if (islem == Islem::baglan) {
            d_.oturum = co_await kaynak_.baglan();
            yoklamayiBaslat();
        } else if (islem == Islem::cikis) {
            kayit_.yaz(cikisAnahtari, true);
            d_.oturum = co_await kaynak_.cikis();
            listeyiUnut();
        } else {
            co_await yenile();
        }
    } catch (const std::exception& hata) {
        hata_ = hataMetni(hata);
    }
    if (hata_)
        co_await oturumuOku();
    // A log-in that could not begin has taken the stored list away.
    if (hata_ && islem == Islem::baglan)
        yoklamayiBaslat();
    d_.islem.reset();
    Q_EMIT degisti();
}

void DosyalarimModeli::turSec(const QString& tur)
{
    d_.tur = tur;
    dosyaSiniri_ = adim;
    Q_EMIT degisti();
}

SatirKesiti<DosyaSatiri> DosyalarimModeli::gorunenDosyalar() const
{
    if (!d_.liste)
        return {};
    const auto& hepsi = d_.liste->dosyalar;
    return kesit(kurallar::dosyaAra(hepsi, suzgec(), d_.tur), hepsi.size(), dosyaSiniri_,
                 [](const VatandasDosyasi& d) {
                     return DosyaSatiri{.id = d.dosyaId,
                                        .birim = d.birimAdi,
                                        .no = d.esasNo,
                                        .tur = d.tur,
                                        .rol = d.rol,
                                        .durum = d.durum};
                 });
}

Yukleme<SatirKesiti<EvrakSatiri>> DosyalarimModeli::gorunenEvraklar() const
{
    return evrakKesiti(evraklar_, kurallar::evrakAra, [](const VatandasEvraki& evrak) {
        return EvrakSatiri{evrak.evrakId, evrakBasligi(evrak), evrak.tarih.value_or(QString())};
    });
}

void DosyalarimModeli::evraklariYukle(const QString& dosyaId)
{
    if (evraklarGerekli(evraklar_, dosyaId))
        kapsam_.baslat(evraklariGetir(dosyaId));
}

Gorev<void> DosyalarimModeli::evraklariGetir(QString dosyaId)
{
    const int onceki = donem();
    evraklar_[dosyaId] = Evraklar::yukleniyor();
    Evraklar sonuc;
    try {
        sonuc = Evraklar::hazir(co_await kaynak_.evraklar(dosyaId));
    } catch (const std::exception& hata) {
        sonuc = Evraklar::hata(evrakListesiHatasi(hata));
    }
    if (onceki != donem())
        co_return;
    evraklar_[dosyaId] = sonuc;
    evraklarGeldi(dosyaId);
    Q_EMIT degisti();
    if (!sonuc.deger())
        co_await oturumuOku();
}

void DosyalarimModeli::evrakAc(const QString& evrakId)
{
    const Evraklar evraklar = evraklar_.value(acikDosya_.value_or(QString()));
    if (!d_.liste || !evraklar.deger())
        return;
    const auto dosya = std::ranges::find(d_.liste->dosyalar, *acikDosya_, &VatandasDosyasi::dosyaId);
    const auto evrak = std::ranges::find(*evraklar.deger(), evrakId, &VatandasEvraki::evrakId);
    if (dosya != d_.liste->dosyalar.end() && evrak != evraklar.deger()->end())
        kapsam_.baslat(evrakiGetir(*dosya, *evrak));
}

Gorev<void> DosyalarimModeli::evrakiGetir(VatandasDosyasi dosya, VatandasEvraki evrak)
{
    if (!co_await onizle(evrak.evrakId, kaynak_.evrak(dosya.dosyaId, evrak.evrakId, evrak.ad),
                         evrakBasligi(evrak), {dosya.birimAdi, dosya.esasNo}))
        co_await oturumuOku();
}

} // namespace kovenar::arayuz
