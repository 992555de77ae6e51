#include "KovenarHizmetler/Bulut/BulutSenkron.h"

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Arsiv/YerelArsiv.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/SiraVer.h"

namespace kovenar::hizmet {

namespace {

using Tur = BulutIs::Tur;

constexpr qsizetype enCokIsci = 4;
constexpr qint64 durumAraligiMs = 60'000;

QList<BulutKimligi> kimlikleri(const QStringList& anahtarlar)
{
    QList<BulutKimligi> kimlikler;
    for (const QString& anahtar : anahtarlar)
        kimlikler << *BulutKimligi::coz(anahtar);
    return kimlikler;
}

} // namespace

BulutSenkron::BulutSenkron(YerelArsiv& arsiv, SaatPortu& saat)
    : arsiv_(arsiv)
    , saat_(saat)
    , defter_(arsiv.kok() + u"/bulut.json"_s, saat)
    , isci_({arsiv, defter_, kuyruk_, saat, [this] { return istekSirasiBekle(); }})
{}

void BulutSenkron::baslat(BulutIstemciPortu& istemci, GunlukPortu* gunluk)
{
    if (dinleyici_.dolu())
        return;
    istemci_ = &istemci;
    gunluk_ = gunluk;
    dinleyici_.degistir(dinle(arsiv_.degisimAkisi()));
}

Gorev<void> BulutSenkron::durdur()
{
    dinleyici_.iptal();
    istemci_ = nullptr;
    isler_.iptalEt();
    co_await defter_.bosalt();
}

bool BulutSenkron::calisabilir() const
{
    return esitlenebilir() && !oturum_.duraklatildi && !oturum_.kotaIletisi && !oturum_.hesapYok &&
           silme_ == 0;
}

// What starts uploads

Gorev<void> BulutSenkron::dinle(Akis<ArsivDegisimi> degisimler)
{
    co_await defter_.hazirla();
    yayinla();
    while (const auto degisim = co_await degisimler.sonraki())
        degisimIsle(*degisim);
}

void BulutSenkron::degisimIsle(const ArsivDegisimi& degisim)
{
    std::optional<BulutIs> is;
    if (degisim.tur == ArsivDegisimi::Tur::kimlik) {
        is = {Tur::kimlik, {degisim.klasor, degisim.kimlik.tur}};
        oturum_.kimlikler[is->kimlik.anahtar()] = degisim.kimlik;
    } else {
        is = BulutYukleri::degisimIsi(degisim);
    }
    if (is && is->tur == Tur::dosyalar)
        isci_.dosyalarDegisti(is->kimlik);
    // The registration of the others ends with a look at their folder.
    if (!is || !esitlenebilir() || (is->tur != Tur::kimlik && !defter_.bul(is->kimlik)))
        return;
    kuyruk_.ekle(*is);
    calistir();
}

void BulutSenkron::izinGuncelle(std::optional<Hesap> hesap)
{
    if (hesap)
        hesap->id = ArsivKurallari::sha256Hex(hesap->id).first(32);
    if (hesap_ && (!hesap || hesap->id != hesap_))
        oturumuBitir();
    hesap_ = hesap ? std::optional(hesap->id) : std::nullopt;
    kapsam_.baslat(hesabiUygula(std::move(hesap)));
}

void BulutSenkron::oturumuBitir()
{
    ++oturumNo_;
    izin_.reset();
    oturum_ = {};
    kuyruk_.bosalt();
    kuyruk_.geriCekilmeyiBitir();
    calisanIsler_.clear();
    isler_.iptalEt();
}

Gorev<void> BulutSenkron::hesabiUygula(std::optional<Hesap> hesap)
{
    const qint64 oturumNo = oturumNo_;
    co_await defter_.hazirla();
    if (oturumNo != oturumNo_)
        co_return;
    if (hesap && defter_->hesap != hesap->id) {
        const bool kayitli = !std::exchange(defter_->kimlikler, {}).isEmpty() || defter_->acik;
        // It was the former account that agreed to the uploads.
        if (std::exchange(defter_->hesap, hesap->id)) {
            oturumuBitir();
            defter_->acik = false;
        }
        if (kayitli)
            defter_.kaydet();
    }
    const auto izin = hesap ? hesap->izin : std::nullopt;
    const bool degisti = std::exchange(izin_, izin) != izin;
    if (std::exchange(oturum_.hesapYok, false) || degisti) {
        if (defter_->acik || !defter_->kimlikler.isEmpty())
            durumYenile();
        bastanTara();
    }
    yayinla();
}

Gorev<void> BulutSenkron::acKapa(bool acik)
{
    co_await defter_.hazirla();
    if (std::exchange(defter_->acik, acik) != acik)
        defter_.kaydet();
    if (acik) {
        devamEt();
        co_return;
    }
    kuyruk_.bosalt();
    uyandirma_.yayinla({});
    yayinla();
}

void BulutSenkron::duraklat()
{
    oturum_.duraklatildi = true;
    uyandirma_.yayinla({});
    yayinla();
}

void BulutSenkron::devamEt()
{
    oturum_.duraklatildi = false;
    oturum_.hesapYok = false;
    oturum_.kotaIletisi.reset();
    kuyruk_.geriCekilmeyiBitir();
    uyandirma_.yayinla({});
    if (kuyruk_.boyut() == 0)
        bastanTara();
    calistir();
}

// A registration ends with a look at its identity's folder; the others get one here.
void BulutSenkron::bastanTara()
{
    if (!esitlenebilir())
        return;
    for (const BulutKimligi& kimlik : kimlikleri(oturum_.kimlikler.keys()))
        kuyruk_.ekle({Tur::kimlik, kimlik});
    QStringList digerleri = defter_->kimlikler.keys();
    digerleri.removeIf([this](const QString& anahtar) { return oturum_.kimlikler.contains(anahtar); });
    kapsam_.baslat(tara(kimlikleri(digerleri)));
}

// Only lists: their answers tell which documents the server lacks.
Gorev<void> BulutSenkron::tara(QList<BulutKimligi> kimlikler)
{
    ++tarama_;
    for (const BulutKimligi& kimlik : kimlikler) {
        const QStringList listeler = co_await arsiv_.belgeAdlari(
            kimlik.klasor,
            kimlik.tur == ArsivTuru::avukat ? ArsivAdi::evraklar : ArsivAdi::vatandasEvraklari);
        if (!esitlenebilir() || !defter_.bul(kimlik))
            continue;
        kuyruk_.ekle({Tur::dosyalar, kimlik});
        for (const QString& ad : listeler)
            kuyruk_.ekle({Tur::evraklar, kimlik, ad});
        if (kimlik.tur == ArsivTuru::avukat)
            kuyruk_.ekle({Tur::tebligatlar, kimlik});
    }
    --tarama_;
    calistir();
}

// The server's side

Gorev<void> BulutSenkron::durumuOku()
{
    if (!kullanilabilir())
        co_return;
    const qint64 oturumNo = oturumNo_;
    sonDurumYenileme_ = saat_.simdiMs();
    try {
        const BulutSunucuDurumu sunucu = co_await istemci_->durum();
        if (oturumNo == oturumNo_)
            oturum_.sunucu = sunucu;
    } catch (const BulutHatasi& hata) {
        if (oturumNo == oturumNo_ && hata.sinif() == BulutHatasi::Sinif::yetki)
            oturum_.hesapYok = true;
    }
    yayinla();
}

Gorev<void> BulutSenkron::kimlikSil(QString kimlikId)
{
    co_await kapsam_.yurut(iptalsiz(sil(std::move(kimlikId))));
}

// No upload runs meanwhile: one that found the identity gone would register it again.
Gorev<void> BulutSenkron::sil(QString kimlikId)
{
    const qint64 oturumNo = oturumNo_;
    ++silme_;
    std::exception_ptr hata;
    try {
        co_await defter_.hazirla();
        co_await isler_.bitir();
        if (!istemci_ || oturumNo != oturumNo_)
            throw BulutHatasi(503, u"BULUT_YAPILANDIRILMADI"_s, u"Bulut arşiv kullanılamıyor."_s);
        co_await istemci_->kimlikSil(kimlikId);
        for (const BulutKimligi& kimlik : kimlikleri(defter_->kimlikler.keys())) {
            if (defter_.bul(kimlik)->kimlikId != kimlikId)
                continue;
            oturum_.kimlikler.remove(kimlik.anahtar());
            oturum_.kimlikHatalari.remove(kimlik.anahtar());
            kimligiUnut(kimlik);
        }
        if (gunluk_)
            gunluk_->bilgi(u"Bulut arşiv: bir kimlik buluttan silindi."_s);
    } catch (...) {
        hata = std::current_exception();
    }
    --silme_;
    calistir();
    if (hata)
        std::rethrow_exception(hata);
    co_await durumuOku();
}

Gorev<void> BulutSenkron::unut()
{
    oturumuBitir();
    co_await defter_.sil();
    yayinla();
}

void BulutSenkron::kimligiUnut(const BulutKimligi& kimlik)
{
    defter_->kimlikler.remove(kimlik.anahtar());
    kuyruk_.kimligiCikar(kimlik);
    oturum_.atlananlar.removeIf([&](const BulutIs& is) { return is.kimlik == kimlik; });
    defter_.kaydet();
}

// The uploads

void BulutSenkron::calistir()
{
    while (calisabilir() && calisanIsler_.size() < enCokIsci) {
        const auto is = kuyruk_.al(calisanIsler_);
        if (!is)
            break;
        calisanIsler_ << *is;
        isler_.baslat(isCalistir(*is));
    }
    yayinla();
}

Gorev<void> BulutSenkron::isCalistir(BulutIs is)
{
    const qint64 oturumNo = oturumNo_;
    std::optional<BulutHatasi> hata;
    bool yuklendi = false, bitti = false;
    QString kimlikId;
    try {
        co_await siraVer();
        const auto* kayit = defter_.bul(is.kimlik);
        kimlikId = kayit ? kayit->kimlikId : QString();
        if (kayit && is.tur != Tur::kimlik)
            yuklendi = co_await isci_.yap(is, kimlikId);
        else if (is.tur == Tur::kimlik)
            co_await kimlikGonder(is.kimlik);
        bitti = true;
    } catch (const BulutHatasi& h) {
        hata = h;
    } catch (const IptalEdildi&) {
        // It goes back into the queue.
    }
    if (oturumNo != oturumNo_)
        co_return;
    calisanIsler_.removeOne(is);
    oturum_.yuklenen += yuklendi ? 1 : 0;
    if (bitti) {
        kuyruk_.agDuzeldi();
        oturum_.atlananlar.remove(is);
    }
    // What the server said of a registration that has been replaced since is stale.
    const auto* kayit = defter_.bul(is.kimlik);
    if (hata && (is.tur == Tur::kimlik || (kayit && kayit->kimlikId == kimlikId)))
        hataIsle(*hata, is);
    else if (!bitti)
        kuyruk_.basaEkle(is);
    if (!defter_->acik)
        kuyruk_.bosalt();
    // What was held up has arrived.
    if (bos() && oturum_.atlananlar.isEmpty())
        oturum_.sonHata.reset();
    defter_.gerekirseKaydet(bos());
    if (bos() && calisabilir() && saat_.simdiMs() - sonDurumYenileme_ >= durumAraligiMs)
        durumYenile();
    calistir();
}

Gorev<void> BulutSenkron::kimlikGonder(BulutKimligi kimlik)
{
    const auto bagli = oturum_.kimlikler.constFind(kimlik.anahtar());
    if (bagli == oturum_.kimlikler.cend())
        co_return;
    const ArsivKimligi kisi = *bagli;
    const qint64 oturumNo = oturumNo_;
    BulutIstemciPortu* istemci = co_await istekSirasiBekle();
    // To its end, so that a deletion comes after it.
    const QString kimlikId =
        co_await iptalsiz(istemci->kimlikKaydet(kisi.girdi, kisi.ad, hamDeger(kimlik.tur)));
    if (oturumNo != oturumNo_)
        co_return;
    auto& kayit = defter_->kimlikler[kimlik.anahtar()];
    if (kayit.kimlikId != kimlikId)
        kayit = {kimlikId, {}};
    kayit.tcMaske = kisi.tcMaske;
    if (kisi.ad && !kisi.ad->isEmpty())
        kayit.ad = kisi.ad;
    oturum_.kimlikHatalari.remove(kimlik.anahtar());
    defter_.kaydet();
    kapsam_.baslat(tara({kimlik}));
}

Gorev<BulutIstemciPortu*> BulutSenkron::istekSirasiBekle()
{
    for (;;) {
        co_await iptalNoktasi();
        if (!calisabilir())
            throw IptalEdildi();
        const qint64 beklemeMs = kuyruk_.istekSirasi(saat_.simdiMs());
        if (beklemeMs == 0)
            co_return istemci_;
        auto uyandirma = uyandirma_.akis(1);
        co_await ilkBiten(saat_.bekle(beklemeMs), uyandirma.sonraki());
        yayinla();
    }
}

void BulutSenkron::hataIsle(const BulutHatasi& hata, const BulutIs& is)
{
    using enum BulutHatasi::Sinif;
    const QString anahtar = is.kimlik.anahtar();
    const auto uyar = [this](const QString& metin) {
        if (gunluk_)
            gunluk_->uyari(u"Bulut arşiv: "_s + metin);
    };
    switch (hata.sinif()) {
    case ag:
        kuyruk_.agHatasi(saat_.simdiMs());
        oturum_.sonHata = hata.ileti;
        break;
    case kota:
        oturum_.kotaIletisi =
            hata.ileti.isEmpty()
                ? u"Bulut arşiv kotası doldu. Mevcut veriler korunur; yeni belge yüklenmez."_s
                : hata.ileti;
        uyar(u"kota doldu, yükleme durdu."_s);
        durumYenile();
        break;
    case yetki:
        oturum_.hesapYok = true;
        break;
    case yapilandirilmadi:
        izin_ = BulutIzni{false};
        break;
    case kimlikYok:
        kimligiUnut(is.kimlik);
        if (oturum_.kimlikler.contains(anahtar) && is.tur != Tur::kimlik)
            kuyruk_.ekle({Tur::kimlik, is.kimlik});
        else
            oturum_.kimlikHatalari[anahtar] =
                u"Bulut kaydı bulunamadı; bu kimlikle yeniden bağlanınca eklenir."_s;
        return;
    case ortakYetki:
        oturum_.kimlikHatalari[anahtar] = hata.ileti;
        kuyruk_.kimligiCikar(is.kimlik);
        return;
    case gecersiz:
        oturum_.atlananlar.insert(is);
        oturum_.sonHata = hata.ileti;
        uyar(u"bir öğe atlandı (%1)."_s.arg(hata.description()));
        return;
    case kayitYok:
        return;
    }
    kuyruk_.basaEkle(is);
}

// The summary

BulutOzeti::Durum BulutSenkron::durum() const
{
    using enum BulutOzeti::Durum;
    if (!istemci_ || !izin_)
        return hazirDegil;
    if (!izin_->kullanilabilir())
        return kilitli;
    if (oturum_.hesapYok)
        return hesapYok;
    if (!defter_->acik)
        return kapali;
    if (oturum_.kotaIletisi)
        return kotaDoldu;
    if (oturum_.duraklatildi)
        return duraklatildi;
    if (bos())
        return bosta;
    return kuyruk_.geriCekilme(saat_.simdiMs()) ? agBekliyor : calisiyor;
}

QList<BulutKimlikOzeti> BulutSenkron::kimlikOzetleri() const
{
    QList<BulutKimlikOzeti> satirlar;
    // While nobody is signed in, the records are a former account's.
    if (!izin_)
        return satirlar;
    const auto& hatalar = oturum_.kimlikHatalari;
    for (const auto& [anahtar, k] : defter_->kimlikler.asKeyValueRange())
        satirlar.append({*BulutKimligi::coz(anahtar), k.kimlikId, k.tcMaske, k.ad, k.sonSenkron,
                         k.bulutta.size(),
                         hatalar.contains(anahtar) ? std::optional(hatalar[anahtar]) : std::nullopt});
    for (const auto& [anahtar, hata] : hatalar.asKeyValueRange()) {
        const ArsivKimligi kisi = oturum_.kimlikler.value(anahtar);
        if (!defter_->kimlikler.contains(anahtar))
            satirlar.append({*BulutKimligi::coz(anahtar), {}, kisi.tcMaske, kisi.ad, {}, 0, hata});
    }
    return satirlar;
}

BulutOzeti BulutSenkron::ozet() const
{
    BulutOzeti o{.durum = durum(),
                 .izin = izin_,
                 .acik = defter_->acik,
                 .kuyrukta = kuyruk_.boyut() + calisanIsler_.size(),
                 .yuklenen = oturum_.yuklenen,
                 .atlanan = oturum_.atlananlar.size(),
                 .sonHata = oturum_.sonHata,
                 .sunucu = oturum_.sunucu,
                 .kimlikler = kimlikOzetleri()};
    if (o.durum == BulutOzeti::Durum::kilitli || o.durum == BulutOzeti::Durum::kotaDoldu)
        o.ileti = izin_->kilitMetni().value_or(oturum_.kotaIletisi.value_or(QString()));
    o.sonrakiDeneme = kuyruk_.geriCekilme(saat_.simdiMs()).value_or(0);
    if (!calisanIsler_.isEmpty())
        o.etkinlik = calisanIsler_.front().etkinlik();
    for (const BulutKimlikOzeti& kimlik : std::as_const(o.kimlikler)) {
        o.toplamBulutta += kimlik.belgeSayisi;
        o.sonSenkron = std::max(o.sonSenkron, kimlik.sonSenkron);
    }
    return o;
}

Akis<BulutOzeti> BulutSenkron::ozetAkisi()
{
    const AkisYazari<BulutOzeti> yazar(1);
    yazar.yaz(ozet());
    return gozlemciler_.ekle(yazar);
}

} // namespace kovenar::hizmet
