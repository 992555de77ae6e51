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
    enum class Senaryo { ilkAcilis, olagan, kopuk, eskiArac, baskaBilgisayar, kaldirildi, sorunlu };

    // Always wrong; every other PIN is right.
    inline static const QString yanlisPin = u"0000"_s;

    explicit OnizlemeServisleri(Senaryo senaryo, SaatPortu& saat)
        : saat_(saat)
        , kopru_(saat)
    {
        ayarlar_.apiKoku = QUrl(u"https://api.kovenar.example"_s);
        kur(senaryo);
    }

    static HesapGorunumu ornekHesap(std::optional<HesapTuru> tur = HesapTuru::avukat)
    {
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
    std::optional<OzelDurum> ozel;
    EimzaBilgisi eimza;
    UyapBilgisi uyap;
    QMap<AsistanTuru, qint64> bagliAsistanlar;
    std::optional<QString> eslesen = u"Masaüstü asistanı"_s;

    void bilesenAyarla(Bilesen bilesen, BaglantiDurumu durum, std::optional<QString> ayrinti = {})
    {
        bilesenler.insert(bilesen, {durum, std::move(ayrinti), saat_.simdi()});
        durumlar_.yayinla(bilesenler);
    }
    void yayinla(const UygulamaOlayi& olay) { kopru_.yayinla(olay); }
    void girisYap(const HesapGorunumu& yeni = ornekHesap())
    {
        hesap = yeni;
        bilesenAyarla(Bilesen::hesap, BaglantiDurumu::bagli, yeni.eposta);
        yayinla(HesapDegisti{hesap});
    }
    void hesapTuruDegistir(HesapTuru tur)
    {
        if (!hesap)
            return;
        hesap->hesapTuru = tur;
        hesap->ozellikler = HesapOzellikleri::turden(hamDeger(tur));
        yayinla(HesapDegisti{hesap});
    }
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata = {})
    {
        return kopru_.pinIste(std::move(gerekce), std::move(hata));
    }

    Gorev<BaslangicDurumu> baslangicDurumu() override { co_return BaslangicDurumu{hesap, ozel, bilesenler}; }
    Akis<BilesenHaritasi> durumlar() override
    {
        AkisYazari<BilesenHaritasi> yazar(1);
        yazar.yaz(bilesenler);
        return durumlar_.ekle(std::move(yazar));
    }
    Akis<UygulamaOlayi> olaylar() override
    {
        return kopru_.olayAkisi({OzelDurumDegisti{ozel}, HesapDegisti{hesap}});
    }
    Gorev<void> baslatmayiYenidenDene() override
    {
        co_await saat_.bekle(1200);
        ozelAyarla(std::nullopt);
    }
    Gorev<void> durdur() override { return saat_.bekle(200); }
    bool mesgulMu() const override { return kopru_.pinBekliyorMu(); }

    Gorev<void> cikisYap() override
    {
        co_await saat_.bekle(600);
        hesap = std::nullopt;
        eimza.pinHatirlaniyor = false;
        bagliAsistanlar.clear();
        for (const Bilesen bilesen : butunDegerler<Bilesen>()) {
            if (bilesen != Bilesen::eimza)
                bilesenAyarla(bilesen, BaglantiDurumu::kapali);
        }
        yayinla(HesapDegisti{});
    }
    Gorev<void> buBilgisayariEtkinYap() override
    {
        bilesenAyarla(Bilesen::rele, BaglantiDurumu::baglaniyor);
        co_await saat_.bekle(1400);
        bilesenAyarla(Bilesen::rele, BaglantiDurumu::bagli, u"Web ve telefondan erişilebilir"_s);
        ozelAyarla(std::nullopt);
    }
    Gorev<void> yenidenBaglan(Bilesen bilesen) override
    {
        if (bilesen == Bilesen::uyapAvukat) {
            co_await uyapBaglan();
            co_return;
        }
        bilesenAyarla(bilesen, BaglantiDurumu::baglaniyor);
        co_await saat_.bekle(1600);
        bilesenAyarla(bilesen, BaglantiDurumu::bagli,
                      bilesen == Bilesen::esitleme ? u"Son tur az önce · başarılı"_s : u"Az önce bağlandı"_s);
    }

    Gorev<void> uyapBaglan() override
    {
        if (!eimza.kartTakili)
            throw KovenarHatasi(HataKodlari::eimzaKartYok, u"e-İmza kartı takılı değil."_s, 400);
        if (!uyap.adaletEimzaCalisiyor)
            throw KovenarHatasi(HataKodlari::adaletEimzaKapali, u"Adalet E-İmza uygulamasına ulaşılamadı."_s,
                                503);
        const auto onceki = bilesenler.value(Bilesen::uyapAvukat).durum;
        bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::baglaniyor);
        try {
            if (!eimza.pinHatirlaniyor)
                co_await pinDenemeleri();
            co_await saat_.bekle(1800);
        } catch (...) {
            bilesenAyarla(Bilesen::uyapAvukat, onceki);
            throw;
        }
        bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::bagli, u"e-İmza ile"_s);
        islemEkle(u"Oturum açıldı · e-İmza ile"_s);
    }
    Gorev<void> uyapOturumuKapat() override
    {
        co_await saat_.bekle(700);
        bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kapali, u"Oturum kapatıldı"_s);
        islemEkle(u"Oturum kapatıldı"_s);
    }
    Gorev<UyapBilgisi> uyapBilgisi() override { co_return uyap; }
    Gorev<EimzaBilgisi> eimzaBilgisi() override { co_return eimza; }

    void pinGir(QUuid id, QString pin, bool hatirla) override { kopru_.pinGir(id, pin, hatirla); }
    void pinIstegiKapat(QUuid id, bool zamanAsimi) override { kopru_.pinIstegiKapat(id, zamanAsimi); }
    Gorev<void> pinHatirlamaAyarla(bool hatirla) override
    {
        co_await saat_.bekle(300);
        eimza.pinHatirlaniyor = hatirla;
    }

    Gorev<void> mcpOnayYanitla(McpOnayIstegi, bool) override { return saat_.bekle(400); }
    Gorev<McpOnayIstegi> mcpOnayIstegiGetir(QString) override
    {
        co_await iptalNoktasi();
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede bağlantı isteği yok."_s, 404);
    }
    QUrl mcpAdresi() const override { return QUrl(u"https://kovenar.example/mcp"_s); }
    Gorev<QList<AsistanDurumu>> asistanDurumlari() override
    {
        QList<AsistanDurumu> liste;
        for (const AsistanTuru tur : butunDegerler<AsistanTuru>()) {
            const bool bagli = bagliAsistanlar.contains(tur);
            liste.append({tur, bagli, bagli ? std::optional(bagliAsistanlar.value(tur)) : std::nullopt});
        }
        co_return liste;
    }
    Gorev<AsistanEylemSonucu> asistanEylemiCalistir(AsistanTuru tur) override
    {
        co_await saat_.bekle(tur == AsistanTuru::claudeCode ? 1400 : 500);
        switch (tur) {
        case AsistanTuru::claude:
        case AsistanTuru::chatgpt:
            co_return KopyalandiVeAcildi{u"Açılan sayfada adresi yapıştırın."_s};
        case AsistanTuru::claudeCode:
            bagliAsistanlar.insert(tur, saat_.simdiMs());
            co_return KomutCalisti{u"claude mcp add"_s,
                                   u"Added HTTP MCP server kovenar with URL: "_s + mcpAdresi().toString() +
                                       u" to user config"_s,
                                   true};
        case AsistanTuru::geminiCli:
            co_return KomutBulunamadi{u"gemini mcp add kovenar "_s + mcpAdresi().toString()};
        case AsistanTuru::cursor:
        case AsistanTuru::vsCode:
            break;
        }
        co_return DerinBaglantiAcildi();
    }

    std::optional<QString> eslesenUygulama() override { return eslesen; }
    bool uygulamaEslesmesiniKaldir() override
    {
        eslesen.reset();
        return true;
    }

    QUrl webAdresi() const override { return QUrl(u"https://kovenar.example"_s); }
    Gorev<UygulamaAyarlari> ayarlariOku() override { co_return ayarlar_; }
    Gorev<void> ayarlariKaydet(UygulamaAyarlari yeni) override
    {
        co_await saat_.bekle(200);
        ayarlar_ = yeni;
    }
    QUrl gunlukKlasoru() const override { return QUrl::fromLocalFile(QDir::tempPath()); }

private:
    void kur(Senaryo senaryo)
    {
        using enum BaglantiDurumu;
        const auto koy = [this](Bilesen bilesen, BaglantiDurumu durum, const QString& ayrinti,
                                qint64 dakika) {
            bilesenler.insert(bilesen, {durum, ayrinti, saat_.simdi() - std::chrono::minutes(dakika)});
        };
        for (const Bilesen bilesen : butunDegerler<Bilesen>())
            bilesenler.insert(bilesen, {kapali, {}, saat_.simdi()});
        eimza.kartTakili = true;
        eimza.adaletEimzaAcik = true;
        if (senaryo == Senaryo::ilkAcilis)
            return;
        if (senaryo == Senaryo::kaldirildi) {
            koy(Bilesen::hesap, kopuk, u"Yeniden giriş yapın."_s, 3);
            ozel = OzelDurum{OzelDurum::Tur::baglantiKaldirildi, {}};
            return;
        }
        hesap = ornekHesap();
        const bool kopukMu = senaryo == Senaryo::kopuk || senaryo == Senaryo::sorunlu;
        koy(Bilesen::hesap, bagli, u"Bu bilgisayarın hesabınıza bağı"_s, 1500);
        koy(Bilesen::rele, bagli, u"Web ve telefondan erişilebilir"_s, 120);
        koy(Bilesen::uyapAvukat, kopukMu ? kopuk : bagli,
            kopukMu ? u"Oturum düştü; yeniden bağlanın."_s : u"e-İmza ile 09:14'ten beri"_s, 4);
        koy(Bilesen::eimza, bagli, u"Kart ve sürücü"_s, 120);
        koy(Bilesen::uets, kopukMu ? baglaniyor : bagli, u"Elektronik tebligat"_s, 0);
        koy(Bilesen::asistanlar, kapali, u"Yapay zekâ bağlantıları"_s, 10080);
        koy(Bilesen::esitleme, bagli, u"Son tur az önce · başarılı"_s, 1);
        islemEkle(u"Oturum açıldı · e-İmza ile"_s);
        if (kopukMu)
            islemEkle(u"Oturum düştü · portal oturumu kapattı"_s, false);
        if (senaryo == Senaryo::sorunlu) {
            uyap.adaletEimzaCalisiyor = false;
            eimza.adaletEimzaAcik = false;
            koy(Bilesen::esitleme, kopuk, u"Son tur başarısız"_s, 30);
        }
        if (senaryo == Senaryo::eskiArac)
            ozel = OzelDurum{OzelDurum::Tur::eskiAracCalisiyor, u"Kovenar Aracı 3.2"_s};
        if (senaryo == Senaryo::baskaBilgisayar)
            ozel = OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, u"Ev dizüstü"_s};
    }

    void ozelAyarla(std::optional<OzelDurum> yeni)
    {
        ozel = std::move(yeni);
        yayinla(OzelDurumDegisti{ozel});
    }
    void islemEkle(const QString& aciklama, bool basarili = true)
    {
        uyap.sonIslemler.prepend({QUuid::createUuid(), saat_.simdiMs(), aciklama, basarili});
    }

    Gorev<void> pinDenemeleri()
    {
        std::optional<QString> hata;
        for (int kalan = 2; kalan >= 0; --kalan) {
            const PinYaniti yanit = co_await pinIste(u"UYAP'a bağlanmak için"_s, hata);
            co_await saat_.bekle(900);
            if (yanit.pin != yanlisPin) {
                eimza.pinHatirlaniyor = yanit.hatirla;
                co_return;
            }
            hata = u"PIN hatalı. Kalan deneme: "_s + QString::number(kalan);
        }
        throw KovenarHatasi(u"PIN_HATALI"_s, u"PIN hatalı."_s, 401);
    }

    SaatPortu& saat_;
    ArayuzKoprusu kopru_;
    Yayin<BilesenHaritasi> durumlar_;
    UygulamaAyarlari ayarlar_;
};

} // namespace kovenar::ornekler
