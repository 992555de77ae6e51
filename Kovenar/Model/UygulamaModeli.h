#pragma once

#include "Kovenar/Model/BildirimGosterici.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Servisler/UygulamaServisleri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

#include <QTimer>

namespace kovenar::arayuz {

// What a component's card offers.
enum class BilesenEylemi { baglan, yenidenBaglan, kartTak, etkinYap, ortakImza };

// The state that every screen reads: pages, components, account, prompts and settings. `degisti` comes once
// after any number of changes, from the event loop; who needs to know at once listens to the field.
class UygulamaModeli : public QObject
{
    Q_OBJECT
public:
    UygulamaModeli(UygulamaServisleri& uygulamaServisleri, KullaniciTercihleri& tercihler,
                   BildirimGosterici& gosterici, SaatPortu& saat);

    UygulamaServisleri& servisler;
    BildirimGosterici& bildirimGosterici;
    // Brings the main window forward.
    std::function<void()> pencereyiOneGetir = [] {};
    // The same for a question that the user may not expect: false when the keyboard stays elsewhere.
    std::function<bool()> soruyuGetir = [] { return false; };
    // Does a sheet lie over the main window? Nothing changes below it.
    std::function<bool()> sayfacikAcik = [] { return false; };

    Gozlenen<Sayfa> secilenSayfa{Sayfa::durum};
    // A draft that a link asked for: whoever opens it empties this.
    Gozlenen<std::optional<QString>> istenenTaslak;
    Gozlenen<BilesenHaritasi> bilesenler;
    Gozlenen<std::optional<HesapGorunumu>> hesap;
    Gozlenen<std::optional<OzelDurum>> ozelDurum;
    // Why other programs can't reach this one: the status page shows it.
    Gozlenen<std::optional<KovenarHatasi>> sunucuHatasi;
    // Shown over the main window until the user closes it.
    Gozlenen<std::optional<QString>> hataIletisi;
    Gozlenen<bool> sihirbazGorunur;
    Gozlenen<SihirbazAdimi> sihirbazAdimi{SihirbazAdimi::giris};
    Gozlenen<QSet<SihirbazAdimi>> atlananAdimlar;
    Gozlenen<std::optional<PinIstegi>> pinIstegi;
    Gozlenen<std::optional<McpOnayIstegi>> mcpOnayi;
    // The PIN sheet opens with its remember choice ticked.
    Gozlenen<bool> pinHatirlaOnerisi;
    Gozlenen<bool> pinDogrulaniyor;
    Gozlenen<UyapBilgisi> uyap;
    // Of the last job of the lawyer portal: its page guides the user out of it.
    Gozlenen<std::optional<KovenarHatasi>> uyapHatasi;
    Gozlenen<EimzaBilgisi> eimza;
    Gozlenen<QList<AsistanDurumu>> asistanlar;
    Gozlenen<QMap<AsistanTuru, AsistanEylemSonucu>> asistanSonuclari;
    Gozlenen<std::optional<AsistanTuru>> calisanAsistan;
    Gozlenen<QSet<Bilesen>> mesgulBilesenler;
    Gozlenen<std::optional<UygulamaAyarlari>> ayarlar;

    // Reads the first state and follows the agent from then on. A second call does nothing.
    Gorev<void> baslat();

    // Empty when nobody is signed in.
    QString kullaniciId() const { return *hesap ? (*hesap)->kullaniciId : QString(); }

    // Components.
    BilesenDurumu bilesenDurumu(Bilesen bilesen) const;
    // Is there a card to connect and to sign with? What waits for one asks here.
    bool kartTakili() const;
    // Days until the card's certificate ends: negative once it has, very many where nobody knows.
    qint64 sertifikaKalanGun() const;
    // Those of the account.
    QList<Bilesen> gorunurBilesenler() const;
    bool sorunVar() const;
    BaglantiDurumu genelDurum() const;
    // Runs the job while the component counts as busy, and reports its failure. False: the component was
    // busy, the job is dropped.
    bool bilesenIsiCalistir(Bilesen bilesen, Gorev<void> is);
    std::optional<BilesenEylemi> bilesenEylemi(Bilesen bilesen) const;
    void bilesenEyleminiUygula(Bilesen bilesen, BilesenEylemi eylem);
    void bilesenYenidenBaglan(Bilesen bilesen);
    bool uyapaBaglanilabilir() const;

    // Set-up wizard.
    QList<SihirbazAdimi> sihirbazAdimlari() const;
    bool adimTamamMi(SihirbazAdimi adim) const;
    // Skipped steps that this account has and that are still open.
    QList<SihirbazAdimi> atlananGecerliAdimlar() const;
    bool kurulumuAtlandiMi(Bilesen bilesen) const;
    void sihirbaziGoster(SihirbazAdimi adim);
    void sonrakiAdim();
    void adimiAtla();
    void sihirbaziBitir();

    // Pages and links.
    bool sayfaIzinliMi(Sayfa sayfa) const;
    // The pages on offer: those of the account.
    QList<Sayfa> izinliSayfalar() const;
    QString baglantiGrubuBasligi() const;
    // False: a sheet is open, and the page that the link asks for has to wait.
    bool baglantiAc(const QUrl& adres);
    void bilesenSayfasiniAc(std::optional<Bilesen> bilesen);

    // The card's PIN.
    void pinGonder(const QString& pin, bool hatirla);
    void pinIsteginiKapat(bool zamanAsimi);
    void pinHatirlamaAyarla(bool hatirla);

    // What is started here runs to its end, also when the screen that awaits it goes.
    // The message to show when the answer did not arrive.
    Gorev<std::optional<QString>> mcpOnayiniYanitla(McpOnayIstegi istek, bool onay);
    AsistanDurumu asistanDurumu(AsistanTuru tur) const;
    void asistanEylemiBaslat(AsistanTuru tur);
    void ayarlariKaydet(const UygulamaAyarlari& yeni);
    Gorev<void> cikisYap();
    Gorev<void> baslatmayiYenidenDene();

Q_SIGNALS:
    void degisti();
    // At once, when the account that was shown has gone or made way for another.
    void kisiAyrildi();

private:
    Gorev<void> durumlariIzle();
    void durumlariIsle(const BilesenHaritasi& yeni);
    Gorev<void> olaylariIzle();
    void isle(const OzelDurumDegisti& olay);
    void isle(const PinIstegi& istek);
    void isle(const YerelBildirim& bildirim);
    void isle(const HesapDegisti& olay);
    void isle(const McpOnayIstegi& istek);
    void isle(const PinKapandi& olay);
    void isle(const SunucuHatasiDegisti& olay);
    void isle(const IslemYarimKaldi& olay);
    void isle(const UyapIslemleriDegisti& olay);
    void hesabiAyarla(const std::optional<HesapGorunumu>& yeni);
    void dogrulanmamisHesabiDenetle();
    void kisiyiIzle();
    void tamamlananAdimlariUnut();

    // Inside a catch block.
    void hatayiGoster();
    Gorev<void> uyapiOku();
    Gorev<void> kartiOku();
    Gorev<void> asistanlariOku();
    Gorev<void> bilesenIsi(Bilesen bilesen, Gorev<void> is);
    Gorev<void> pinHatirlayarakBaglan();
    Gorev<void> pinHatirlamayiKapat();
    Gorev<void> onayIsteginiGetir(QString kimlik);
    Gorev<std::optional<QString>> onayiIlet(McpOnayIstegi istek, bool onay);
    Gorev<void> asistanEylemi(AsistanTuru tur);
    Gorev<void> ayarlariIlet(UygulamaAyarlari yeni);
    Gorev<void> cikisYapIc();

    KullaniciTercihleri& tercihler_;
    SaatPortu& saat_;
    QTimer haber_;
    std::vector<Abonelik> abonelikler_;
    bool basladi_ = false;
    // The account is the remembered one, or the agent has already let go of it: the component's next state
    // decides.
    bool hesapDogrulanmadi_ = false;
    QString sonKullanici_;
    // Told to whoever it concerns, also when she has signed out.
    std::optional<QString> yarimKalan_;
    GorevKutusu onayGorevi_;
    GorevKutusu uyapOkumasi_, kartOkumasi_, asistanOkumasi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
