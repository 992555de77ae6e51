/*
 * Gathers the stores, clients, windows, modules and the agent core of one computer as members of a
 * single object and serves the interface from them. The order of the members is the order of their
 * construction: first configuration, clock and stores, then windows and modules, then the ports,
 * the core and the services that need it. After construction baslat() has to be called, and
 * durdur() should be awaited before the object goes. The accessors lend out members, so what they
 * return is valid only as long as the object lives.
 */
#pragma once

#include "Kovenar/Kabuk/WebOturumPencereleri.h"
#include "Kovenar/Kok/ArayuzKoprusu.h"
#include "Kovenar/Kok/MasaustuUykusu.h"
#include "Kovenar/Sayfalar/Onay/EslesmeOnayPenceresi.h"
#include "Kovenar/Sayfalar/Onay/SertifikaSecimPenceresi.h"
#include "Kovenar/Sayfalar/Onay/UzaktanImzaSorusu.h"
#include "Kovenar/Servisler/UygulamaServisleri.h"
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"
#include "KovenarAltyapi/Depo/DosyaAyarDeposu.h"
#include "KovenarAltyapi/Depo/SozluKasa.h"
#include "KovenarAltyapi/Gunluk/DosyaGunlugu.h"
#include "KovenarAltyapi/Istemciler/TaslakIstemcisi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Asistan/KomutCalistirici.h"
#include "KovenarHizmetler/Baglayicilar/PortalBirimleri.h"
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"
#include "KovenarHizmetler/Gonderim/PanelGonderimi.h"
#include "KovenarHizmetler/Kurulum/BulutKurulumu.h"
#include "KovenarHizmetler/Kurulum/ModulKurulumu.h"
#include "KovenarHizmetler/Kurulum/OrtakHesapBaglantisi.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"

namespace kovenar::arayuz {

class KullaniciTercihleri;

// Each field has a default, so an empty KokAyari gives the ordinary program. The onay pointer is
// borrowed and has to outlive the services; when it is null, onayPenceresi_ takes its place.
struct KokAyari
{
    // TZ_AGENT_PORT, where it is set: for a second program on one computer.
    static int ortamdakiPort();

    // Read anew for each KokAyari that is created without a port, not once for the program.
    int port = ortamdakiPort();
    // Asks about pairing in place of the window.
    OnayPortu* onay = nullptr;
    std::function<Gorev<bool>(QString isteyen, QString islem)> uzaktanImzaOnayi = uzaktanImzaOnayiIste;
};

// The composition root: builds every store, client and module of this computer around the agent core, and
// serves the interface as its one way to them.
class CekirdekServisleri final : public UygulamaServisleri
{
public:
    // Keeps only a reference to the preferences, which must therefore outlive this object. The
    // events of the core are relayed from here on, but the core itself waits for baslat().
    explicit CekirdekServisleri(KullaniciTercihleri& tercihler, KokAyari ayar = {});
    ~CekirdekServisleri() override;

    // Starts the core and the modules; what comes of it arrives as events.
    void baslat();
    // After the server has deleted the account.
    Gorev<void> hesapSilindi();
    // Until the server's answer to the deletion is known, and when it is lost: if the account refuses this
    // computer then, the user is asked about the rest, also after a restart.
    void hesapSilmeBelirsiz(bool belirsiz);

    hizmet::UygulamaCekirdegi& cekirdek() { return cekirdek_; }
    hizmet::OnayGonderimi& gonderim() { return gonderim_; }
    // Comes out of moduller_, like ortak() below, and not from a member of its own.
    hizmet::YerelArsivHizmeti& arsiv() { return moduller_.arsiv(); }
    hizmet::OrtakKurulumu& ortak() { return moduller_.ortak(); }
    hizmet::UetsKutusu& uetsKutusu() { return uetsKutusu_; }
    // The wrapped store and not the bare keyring, so callers share the one that also remembers
    // pending deletions.
    KasaPortu& kasa() { return kasa_; }
    // Called from outside, and also by the hook for retries that the constructor sets.
    void anahtarligiYenidenSor() { anahtarlik_.yenidenSor(); }
    AyarlarPortu& ayarlar() { return ayarlar_; }
    SaatPortu& saat() { return saat_; }
    HTTPIstemciPortu& http() { return http_; }
    const hizmet::CekirdekPortlari& portlar() const { return portlar_; }
    const hizmet::CekirdekYapilandirmasi& yapilandirma() const { return yapilandirma_; }
    WebOturumPencereleri& webPencereleri() { return *webPencereleri_; }

    Gorev<BaslangicDurumu> baslangicDurumu() override;
    Akis<BilesenHaritasi> durumlar() override;
    Akis<UygulamaOlayi> olaylar() override;
    Gorev<void> baslatmayiYenidenDene() override { return cekirdek_.baslatmayiYenidenDene(); }
    Gorev<void> durdur() override;
    bool mesgulMu() const override;
    // Differs from mesgulMu() in both directions: PIN questions and logins do not count here, but
    // the filings of panelGonderimi_ do.
    bool gonderimSuruyorMu() const override { return gonderim_.suruyor() || panelGonderimi_.suruyor(); }

    Gorev<void> cikisYap() override;
    Gorev<void> buBilgisayariEtkinYap() override;
    Gorev<void> yenidenBaglan(Bilesen bilesen) override;

    Gorev<void> uyapBaglan() override;
    Gorev<void> uyapOturumuKapat() override;
    Gorev<UyapBilgisi> uyapBilgisi() override;

    Gorev<EimzaBilgisi> eimzaBilgisi() override;
    // The PIN goes straight to the bridge; this class neither keeps nor logs it. The id says which
    // request is being answered.
    void pinGir(QUuid id, QString pin, bool hatirla) override { kopru_.pinGir(id, pin, hatirla); }
    void pinIstegiKapat(QUuid id, bool zamanAsimi) override { kopru_.pinIstegiKapat(id, zamanAsimi); }
    Gorev<void> pinHatirlamaAyarla(bool hatirla) override;

    Gorev<void> mcpOnayYanitla(McpOnayIstegi istek, bool onay) override;
    Gorev<McpOnayIstegi> mcpOnayIstegiGetir(QString id) override { return cekirdek_.mcpOnayIstegiGetir(id); }
    QUrl mcpAdresi() const override { return cekirdek_.mcpAdresi(); }
    Gorev<QList<AsistanDurumu>> asistanDurumlari() override;
    Gorev<AsistanEylemSonucu> asistanEylemiCalistir(AsistanTuru tur) override;
    std::optional<QString> eslesenUygulama() override { return cekirdek_.eslesmeler().mcpAdi(); }
    bool uygulamaEslesmesiniKaldir() override { return cekirdek_.eslesmeler().mcpKaldir(); }
    void tarayiciEslesmesiniYenile() override { cekirdek_.tarayiciEslesmesiniYenile(); }

    QUrl webAdresi() const override { return cekirdek_.webAdresi(); }
    Gorev<UygulamaAyarlari> ayarlariOku() override;
    Gorev<void> ayarlariKaydet(UygulamaAyarlari ayarlar) override;
    // Turns the plain path into a file URL, which a bare path handed to QUrl would not become.
    QUrl gunlukKlasoru() const override { return QUrl::fromLocalFile(cekirdek_.gunlukKlasoru()); }

private:
    Gorev<void> olaylariAktar(Akis<hizmet::CekirdekOlayi> akis);
    Gorev<void> modulleriBaslat();
    Gorev<void> sirlariSil();
    void silinmisseSor();
    Gorev<void> silinenHesabiSor();
    Gorev<void> kayitliGiris(Gorev<void> giris, QString basariMetni);
    std::optional<HesapGorunumu> hesapGorunumu() const;
    void islemKaydet(const QString& aciklama, std::optional<bool> basarili);
    hizmet::CekirdekPortlari portlariKur(OnayPortu* onay);
    // What this computer talks to, and the variables that change it.
    void adresleriYaz();

    KullaniciTercihleri& tercihler_;
    // Stands before gunluk_, which takes its folder from here, and before cekirdek_.
    hizmet::CekirdekYapilandirmasi yapilandirma_;
    // Handed to the log, the bridge, the modules and several services, so it has to exist before
    // all of them.
    SistemSaati saat_;
    HTTPIstemcisi http_;
    altyapi::AnahtarZinciriKasasi anahtarlik_;
    // Wraps the keyring above and holds back deletions that a closed keyring did not allow;
    // sirlariSil() carries them out later. The ports get this one, not anahtarlik_.
    altyapi::SozluKasa kasa_;
    altyapi::DosyaAyarDeposu ayarlar_;
    altyapi::DosyaGunlugu gunluk_;
    hizmet::SurecKomutCalistirici komutlar_;
    ArayuzKoprusu kopru_;
    // Built in any case, but used only when KokAyari brings no onay of its own.
    EslesmeOnayPenceresi onayPenceresi_;
    SertifikaSecimPenceresi sertifikaPenceresi_;
    // Shared with the factory for web sessions that the modules receive, so the windows last as
    // long as either needs them.
    std::shared_ptr<WebOturumPencereleri> webPencereleri_;
    MasaustuUykusu uyku_{tercihler_};
    // Gets pointers to the bridge, the certificate window and uyku_, which is why those stand
    // above it.
    hizmet::ModulKurulumu moduller_;
    hizmet::CekirdekPortlari portlar_;
    hizmet::UygulamaCekirdegi cekirdek_;
    // The initialisers written here run at this place in the order. Moved above moduller_ or
    // cekirdek_, this member would take hold of something not yet built.
    hizmet::BulutKurulumu bulut_{cekirdek_, moduller_.arsiv().bulut, gunluk_};
    hizmet::OrtakHesapBaglantisi ortakHesap_{moduller_.ortak().modul(), cekirdek_, kasa_, saat_};
    // Dereferences portlar_.uets, so portlariKur() must have completed the ports; it does so while
    // portlar_ is being built.
    hizmet::UetsKutusu uetsKutusu_{*portlar_.uets, {&kopru_, portlar_.imza, moduller_.kartSecici()}};
    hizmet::PortalBirimleri birimler_{*portlar_.uyap, saat_, altyapi::DosyaAyarDeposu::varsayilanKlasor()};
    altyapi::TaslakIstemcisi taslaklar_;
    hizmet::OnayGonderimi gonderim_;
    // Writes to the same filing journal as gonderim_ and therefore has to follow it.
    hizmet::PanelGonderimi panelGonderimi_{*portlar_.uyap, gonderim_.gunluk(), moduller_.arsiv().harita,
                                           saat_};
    // Both subscriptions stand below the core and are destroyed before it, so neither outlasts the
    // value it listens to.
    Abonelik sunucuAboneligi_;
    Abonelik kisiAboneligi_;
    // A counter and not a flag, since logins to UYAP and UETS can run at the same time.
    int uiIslemleri_ = 0;
    // Newest first, at most enCokIslem entries, emptied when the person leaves.
    QList<UyapIslemKaydi> islemler_;
    // Holds the one question about a deleted account: degistir() puts a new one in its place,
    // iptal() ends it.
    GorevKutusu silmeSorusu_;
    // For what baslat() starts; durdur() cancels it as its first step.
    GorevKapsami baslatma_;
    // For work that goes on while the program is stopping, such as the relay of events. It is
    // declared last and so destroyed first, while the members its tasks use are still there.
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
