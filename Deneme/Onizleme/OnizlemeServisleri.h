#pragma once

#include "Kovenar/Kok/ArayuzKoprusu.h"
#include "Kovenar/Servisler/UygulamaServisleri.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"

#include <QDir>

namespace kovenar::ornekler {

using namespace kovenar::arayuz;

// An agent that only exists in memory: lets every screen run without a card, a portal or a server.
class OnizlemeServisleri : public UygulamaServisleri
{
public:
    // The names at the end of the file are listed in this same order; a new scenario needs its
    // name at the same place there.
    enum class Senaryo { ilkAcilis, olagan, kopuk, eskiArac, baskaBilgisayar, kaldirildi, sorunlu };

    // Always wrong; every other PIN is right.
    inline static const QString yanlisPin = u"0000"_s;

    // The clock is kept by reference and must outlive this object. `kur` runs in the body, when
    // all members exist, because it reads the clock and fills several of them.
    explicit OnizlemeServisleri(Senaryo senaryo, SaatPortu& saat)
        : saat_(saat)
        , kopru_(saat)
    {
        ayarlar_.apiKoku = QUrl(u"https://api.kovenar.example"_s);
        kur(senaryo);
    }

    static HesapGorunumu ornekHesap(std::optional<HesapTuru> tur = HesapTuru::avukat)
    {
        // Without a type the account has no features either; the empty set keeps the two in step.
        return {
            .ad = u"Av. Elif Şahinoğlu"_s,
            .eposta = u"elif@sahinoglu.example"_s,
            .cihazAd = u"Büro bilgisayarı"_s,
            .hesapTuru = tur,
            .ozellikler = tur ? HesapOzellikleri::turden(hamDeger(*tur)) : QSet<QString>(),
            .kullaniciId = u"ornek"_s,
        };
    }

    // What the sample can be told from outside.
    BilesenHaritasi bilesenler;
    std::optional<HesapGorunumu> hesap;
    // Read by `girisYap()` without arguments. `hesapTuruDegistir` changes the account that is
    // signed in and leaves this as it is.
    std::optional<HesapTuru> hesapTuru = HesapTuru::avukat; // of whoever signs in
    std::optional<OzelDurum> ozel;
    EimzaBilgisi eimza;
    // The card's state can't be read before this.
    std::optional<Bekleyis<void>> kartMesgul;
    UyapBilgisi uyap;
    // When each connected assistant was connected, in milliseconds; an assistant without an entry
    // counts as not connected.
    QMap<AsistanTuru, qint64> bagliAsistanlar;
    std::optional<QString> eslesen = u"Masaüstü asistanı"_s;
    // Counts the calls of `tarayiciEslesmesiniYenile`, which does nothing else.
    int tarayiciYenilemeleri = 0;

    void bilesenAyarla(Bilesen bilesen, BaglantiDurumu durum, std::optional<QString> ayrinti = {});
    // Sends the event only; the caller has to change the matching field first.
    void yayinla(const UygulamaOlayi& olay) { kopru_.yayinla(olay); }
    void girisYap() { girisYap(ornekHesap(hesapTuru)); }
    void girisYap(const HesapGorunumu& yeni);
    void hesapTuruDegistir(HesapTuru tur);
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata = {});

    Gorev<BaslangicDurumu> baslangicDurumu() override { co_return BaslangicDurumu{hesap, ozel, bilesenler}; }
    Akis<BilesenHaritasi> durumlar() override;
    Akis<UygulamaOlayi> olaylar() override;
    Gorev<void> baslatmayiYenidenDene() override;
    Gorev<void> durdur() override;
    // Busy means that a PIN question is open; the waits of other requests don't count.
    bool mesgulMu() const override { return kopru_.pinBekliyorMu(); }
    bool gonderimSuruyorMu() const override { return false; }

    Gorev<void> cikisYap() override;
    Gorev<void> buBilgisayariEtkinYap() override;
    Gorev<void> yenidenBaglan(Bilesen bilesen) override;

    Gorev<void> uyapBaglan() override;
    Gorev<void> uyapOturumuKapat() override;
    Gorev<UyapBilgisi> uyapBilgisi() override { co_return uyap; }
    Gorev<EimzaBilgisi> eimzaBilgisi() override
    {
        // The awaitable is copied, so the field may be cleared or replaced during the wait. The
        // card is read only afterwards and so includes changes made meanwhile.
        if (const auto bitis = kartMesgul)
            co_await *bitis;
        co_return eimza;
    }

    void pinGir(QUuid id, QString pin, bool hatirla) override { kopru_.pinGir(id, pin, hatirla); }
    void pinIstegiKapat(QUuid id, bool zamanAsimi) override { kopru_.pinIstegiKapat(id, zamanAsimi); }
    Gorev<void> pinHatirlamaAyarla(bool hatirla) override;

    // Passes on the clock's own task; neither the request nor the answer is looked at.
    Gorev<void> mcpOnayYanitla(McpOnayIstegi, bool) override { return saat_.bekle(400); }
    Gorev<McpOnayIstegi> mcpOnayIstegiGetir(QString) override;
    QUrl mcpAdresi() const override { return QUrl(u"https://kovenar.example/mcp"_s); }
    Gorev<QList<AsistanDurumu>> asistanDurumlari() override;
    Gorev<AsistanEylemSonucu> asistanEylemiCalistir(AsistanTuru tur) override;

    std::optional<QString> eslesenUygulama() override { return eslesen; }
    bool uygulamaEslesmesiniKaldir() override;
    void tarayiciEslesmesiniYenile() override { ++tarayiciYenilemeleri; }

    QUrl webAdresi() const override { return QUrl(u"https://kovenar.example"_s); }
    Gorev<UygulamaAyarlari> ayarlariOku() override { co_return ayarlar_; }
    Gorev<void> ayarlariKaydet(UygulamaAyarlari yeni) override;
    QUrl gunlukKlasoru() const override { return QUrl::fromLocalFile(QDir::tempPath()); }

private:
    void kur(Senaryo senaryo);

    void ozelAyarla(std::optional<OzelDurum> yeni);
    void islemEkle(const QString& aciklama, bool basarili = true);

    Gorev<void> pinDenemeleri();

    // Declared before the bridge, as members are initialised in this order.
    SaatPortu& saat_;
    ArayuzKoprusu kopru_;
    Yayin<BilesenHaritasi> durumlar_;
    UygulamaAyarlari ayarlar_;
};

} // namespace kovenar::ornekler

// Has to stand outside the class and its namespace block, since it specialises a template of the
// enclosing namespace `kovenar`.
template <>
inline constexpr auto kovenar::enumAdlari<kovenar::ornekler::OnizlemeServisleri::Senaryo> = kovenar::adlar(
    u"ilkAcilis", u"olagan", u"kopuk", u"eskiArac", u"baskaBilgisayar", u"kaldirildi", u"sorunlu");
