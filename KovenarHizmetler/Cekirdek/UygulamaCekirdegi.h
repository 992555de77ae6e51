#pragma once

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAltyapi/Rele/ReleIstemcisi.h"
#include "KovenarAltyapi/YerelApi/YerelApiIsleyicisi.h"
#include "KovenarAltyapi/YerelApi/YerelSunucu.h"
#include "KovenarHizmetler/Cekirdek/CekirdekKayitlari.h"
#include "KovenarHizmetler/Cekirdek/DurumMerkezi.h"
#include "KovenarHizmetler/Cekirdek/HesapHizmeti.h"
#include "KovenarHizmetler/Cekirdek/TarifYukleyici.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar::hizmet {

// The agent core: builds and owns the local API, the relay, the account and the status of every
// component, and tells the interface what changes. Its operations run to their end when whoever asked
// for them has gone.
class UygulamaCekirdegi
{
public:
    UygulamaCekirdegi(CekirdekPortlari portlar, CekirdekYapilandirmasi yapilandirma);

    Gorev<void> baslat();
    // Until the keyring has been read. Whoever needs it at the start waits here, not in the event loop.
    Gorev<void> kasayiBekle();
    // Call after the modules have stopped: they end the portal sessions, not the core.
    Gorev<void> durdur();

    Akis<CekirdekOlayi> olaylar() { return olaylar_.akis(); }
    DurumMerkezi& durumMerkezi() { return durumMerkezi_; }
    altyapi::YerelApiIsleyicisi& yerelApi() { return yerelApi_; }
    altyapi::ReleOrtakIsleyicisi& ortakIsleyici() { return ortakIsleyici_; }
    altyapi::HesapIstemcisi& hesapIstemcisi() { return hesapIstemcisi_; }
    altyapi::AgIstemcisi& ag() { return ag_; }
    altyapi::EslesmeDeposu& eslesmeler() { return depo_; }
    // Every paired browser has to pair again. Throws when the vault refuses.
    void tarayiciEslesmesiniYenile() { depo_.sifirla(); }

    Gozlenen<std::optional<HesapBilgisi>> hesap;
    // Whose all is that this computer keeps, as a digest of the account: known as soon as the token is, from
    // the last reading. Nothing while nobody is signed in or it isn't known who.
    Gozlenen<std::optional<QString>> kisi;
    // The account was signed in before `kisi` was kept: what this computer holds without an owner's mark is
    // hers. Told once, before `kisi`.
    std::function<void(const QString& kisi)> sahipsizlerinSahibi;
    // After every reading of the account, changed or not, with the token that it was read with.
    std::function<void(const HesapBilgisi&, const QString& belirtec)> hesapOkununca;
    // Whoever was signed in has gone, in whatever way; also one whose account was never read in this run.
    std::function<void()> kisiAyrilinca;
    // Awaited before the server hears of a sign-out: what the person had under way reports its end as hers.
    std::function<Gorev<void>()> isleriBitsin;
    // Is this computer's station open to callers that come through the relay?
    std::function<bool()> istasyonBulutta;
    // The account has stopped being a lawyer's.
    std::function<void()> avukatlikBitince;
    // How the panel's documents are filed.
    void panelGonderimiAyarla(decltype(altyapi::YerelApiBaglantilari::evrakGonder) gonder);
    Gozlenen<std::optional<OzelDurum>> ozelDurum;
    Gozlenen<ReleDurumOzeti> releDurumu;
    // Why the local server did not open.
    Gozlenen<std::optional<KovenarHatasi>> sunucuHatasi;
    Gozlenen<bool> eskiAracCalisiyor{false};
    Gozlenen<bool> guncellemeGerekli{false};

    Ayarlar ayarlar() const { return portlar_.ayarlar.oku(); }
    void ayarlariKaydet(const Ayarlar& yeni);
    void releAcikAyarla(bool acik) { releDurumu.ata(rele_.acikAyarla(acik)); }
    bool yerelIstekSuruyor() const { return yerelApi_.istekSuruyorMu(); }
    QString gunlukKlasoru() const { return yapilandirma_.gunlukKlasoru; }

    // Account and sign-in.
    Gorev<void> hesabiYenile() { return kapsam_.yurut(hesabiYenileIc()); }
    Gorev<std::optional<HesapBilgisi>> oturumuUygula(std::optional<JSONDegeri> yanit);
    Gorev<CihazBaglanmaIstegi> girisBaslat();
    Gorev<std::optional<HesapBilgisi>> girisTamamla(std::optional<CihazBaglanmaIstegi> istek = std::nullopt);
    void girisIptal();
    Gorev<void> cikisYap() { return kapsam_.yurut(cikisYapIc()); }
    Gorev<WebGirisKodu> webGirisKodu() { return hesapIstemcisi_.webGirisKodu(); }
    // The web panel's sign-in address with a fresh code; `sonra` is the path opened afterwards.
    Gorev<QUrl> webGirisAdresi(QString sonra);
    Gorev<McpOnayIstegi> mcpOnayIstegiGetir(QString kimlik);
    Gorev<void> mcpOnayYanitla(McpOnayIstegi istek, bool onay);
    bool belirtecVar() const { return hesapIstemcisi_.belirtec().has_value(); }
    QUrl webAdresi() const;
    QUrl mcpAdresi() const;

    // Ways out of a special state.
    Gorev<void> baslatmayiYenidenDene() { return kapsam_.yurut(baslatmayiYenidenDeneIc()); }
    void buBilgisayariEtkinYap();

private:
    altyapi::YerelApiBaglantilari yerelApiBaglantilari();
    Gorev<WebGirisKodu> yerelWebGirisKodu();
    Gorev<void> yerelMcpOnayIste(QString kimlik);
    Gorev<void> yerelBelirtecKaydet(std::optional<QString> belirtec);
    void hesapGerekli(const QString& ileti) const;

    Gorev<void> baslatIc();
    Gorev<void> kasayiOku();
    Gorev<void> kasaninAcilmasiniBekle();
    Gorev<void> sunucuyuBaslat();
    Gorev<void> eskiAracYokla();
    Gorev<void> baslatmayiYenidenDeneIc();
    void bilesenleriIzle();
    Gorev<void> bileseniIzle(Akis<BilesenOlayi> akis);
    Gorev<void> releyiIzle();
    void releOlayiIsle(const altyapi::ReleOlayi& olay);
    void releBileseniGuncelle(const ReleDurumOzeti& ozet);
    bool releyiGeriAl();
    Gorev<void> kopuslariIzle();
    Gorev<void> hesabiIzle();

    Gorev<void> hesabiYenileIc();
    Gorev<std::optional<HesapBilgisi>> oturumAcildi();
    Gorev<std::optional<HesapBilgisi>> girisTamamlaIc(CihazBaglanmaIstegi istek);
    Gorev<void> cikisYapIc();
    Gorev<void> cikisYapildiIsle();
    Gorev<void> cihazKaldirildiIsle();
    // False when the device token may work again after a restart.
    Gorev<bool> belirtecsizKal(bool kaldirildi = false);
    Gorev<QString> belirtecinSahibi(QString belirtec);
    void baskasiysaBirak(const std::optional<QString>& eski, const QString& kullaniciId);
    void kisiyiHatirla();
    void kisiyiYaz(const HesapBilgisi& bilgi, const QString& belirtec);

    // What the account told when it was last read, in the vault beside the token. Account and token are
    // digests.
    inline static const QString sonHesapKaydi = u"son-hesap"_s;
    struct SonHesap
    {
        QString kisi;
        QString belirtec;
        QStringList ozellikler;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"kisi", x.kisi);
            alan(u"belirtec", x.belirtec);
            alan(u"ozellikler", x.ozellikler);
        }
        bool operator==(const SonHesap&) const = default;
    };
    Gorev<void> kisiyiBirak(bool kaldirildi = false);
    Gorev<void> oturumlariBitir(std::set<Bilesen> kalanlar);
    void hesaptanGideniBitir(const HesapBilgisi& yeni);
    void bilesenleriGuncelle(const HesapBilgisi& bilgi);
    void guncellemeDenetle(const HesapBilgisi& bilgi);
    void ozelDurumBiterse(OzelDurum::Tur tur);

    CekirdekPortlari portlar_;
    CekirdekYapilandirmasi yapilandirma_;
    Yayin<CekirdekOlayi> olaylar_;
    altyapi::AgIstemcisi ag_;
    altyapi::HesapIstemcisi hesapIstemcisi_;
    TarifYukleyici tarifYukleyici_;
    DurumMerkezi durumMerkezi_;
    altyapi::EslesmeDeposu depo_;
    altyapi::KokenKurallari kokenler_;
    altyapi::Eslestirme eslestirme_;
    altyapi::YerelApiIsleyicisi yerelApi_;
    altyapi::ReleIstekIsleyicisi releIsleyici_;
    altyapi::ReleOrtakIsleyicisi ortakIsleyici_;
    altyapi::ReleIstemcisi rele_;
    altyapi::YerelSunucu sunucu_;
    Abonelik hesapAboneligi_;
    Abonelik ozelDurumAboneligi_;
    std::optional<CihazBaglanmaIstegi> bekleyenGiris_;
    GorevTutamaci girisGorevi_;
    std::optional<SonHesap> sonHesap_;
    std::optional<QString> kayitsizBelirtec_; // found at the start without a record of its account
    bool kasaKapali_ = false;
    // The closed keyring does not tell whether anybody is signed in.
    bool kisiBelirsiz_ = false;
    SeriKilit kasaKilidi_;  // until the keyring has been read
    GorevKutusu redSorusu_; // whether a refused token ends the session
    // Full for a while after the relay was taken back.
    GorevKutusu geriAlmaArasi_;
    GorevKapsami izleyiciler_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
