#pragma once

#include "KovenarAlan/Hesap/GirisKayitlari.h"
#include "KovenarAlan/Hesap/PanelHesabi.h"
#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAlan/Tebligat/Uets.h"

#include <functional>

namespace kovenar::arayuz {

// The screens' one way to the account server, to the panel's data, to this computer's notification box and to
// its filings. On the main thread; every task may throw a KovenarHatasi, those that file also a
// GonderimHatasi. Instants are milliseconds since 1970.
class PanelServisleri
{
public:
    // Receives the name of the step that begins.
    using AdimBildirimi = std::function<void(QString)>;

    virtual ~PanelServisleri() = default;

    // Sign-in and sign-up. A finished sign-in is adopted before the answer arrives, and also when nobody
    // waits for it any more.
    virtual bool appleGirisiAcikMi() const = 0;
    virtual bool googleGirisiAcikMi() const = 0;
    virtual Gorev<GirisSonucu> epostaIleGirisYap(QString eposta, QString sifre) = 0;
    // The user's part of it, in the browser. Cancel the task to give it up; throws IptalEdildi when the user
    // declined there.
    virtual Gorev<SosyalGirdi> saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici) = 0;
    virtual Gorev<GirisSonucu> sosyalGirisYap(SosyalGirdi girdi) = 0;
    virtual Gorev<GirisSonucu> kayitOl(KayitGirdisi girdi) = 0;
    virtual Gorev<void> kayitDogrula(QString eposta, QString kod) = 0;
    virtual Gorev<void> kodYenidenGonder(QString eposta) = 0;
    virtual Gorev<void> sifreSifirlamaIste(QString eposta) = 0;

    // Saved notifications and the account's synchronisation.
    virtual Gorev<QList<Tebligat>> kayitliTebligatlar() = 0;
    virtual Gorev<EsitlemeDurumu> esitlemeDurumu() = 0;
    virtual Gorev<void> esitlemeAyariKaydet(bool acik) = 0;
    virtual Gorev<EsitlemeSonucu> simdiEsitle() = 0;

    // The notification box of this computer; without one its tasks throw UETS_YOK.
    virtual bool uetsVarMi() const = 0;
    virtual Gorev<UetsOturumu> uetsDurumu() = 0;
    virtual Gorev<UetsOturumu> uetsBaglan() = 0;
    virtual Gorev<UetsOturumu> uetsEimzaIleGiris() = 0;
    // The same, never asking for the PIN.
    virtual Gorev<UetsOturumu> uetsEimzaIleGirisDene() = 0;
    virtual bool uyapBagliMi() const = 0;
    virtual Gorev<UetsOturumu> uetsBaglantiyiKes() = 0;
    virtual Gorev<UetsGelenKutusu> uetsTebligatlariListele() = 0;
    // Opening counts as legal service: refused without the user's consent.
    virtual Gorev<UetsTebligatDetayi> uetsTebligatAc(QString id, bool onay) = 0;
    virtual Gorev<QList<UetsDelilOlayi>> uetsDelilleri(QString id) = 0;
    virtual Gorev<UetsParcaIcerigi> uetsBelgeIndir(QString id, UetsParcasi parca) = 0;

    // Calendars.
    virtual Gorev<TakvimListesi> takvimleriGetir() = 0;
    virtual Gorev<Takvim> takvimOlustur(QString ad, QString renk) = 0;
    virtual Gorev<Takvim> takvimGuncelle(QString id, TakvimDegisikligi degisiklik) = 0;
    virtual Gorev<void> takvimSil(QString id) = 0;
    virtual Gorev<QList<TakvimOrnegi>> etkinlikleriGetir(qint64 bas, qint64 son, bool tatil) = 0;
    virtual Gorev<QList<TakvimEtkinligi>> etkinlikAra(QString metin) = 0;
    virtual Gorev<TakvimEtkinligi> etkinlikGetir(QString id) = 0;
    virtual Gorev<TakvimEtkinligi> etkinlikOlustur(EtkinlikGirdisi girdi) = 0;
    virtual Gorev<void> etkinlikGuncelle(QString id, EtkinlikGirdisi girdi,
                                         std::optional<EtkinlikKapsami> kapsam,
                                         std::optional<QString> ornek) = 0;
    virtual Gorev<void> etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                                    std::optional<QString> ornek) = 0;
    virtual Gorev<TakvimAboneligi> abonelikGetir() = 0;
    virtual Gorev<TakvimAboneligi> abonelikOlustur() = 0;
    virtual Gorev<void> abonelikSil() = 0;

    // Drafts of the assistants, and filing in UYAP. `icerikSha256` is the content that the caller saw.
    virtual Gorev<TaslakListesi> taslaklariListele() = 0;
    virtual Gorev<TaslakAyrintisi> taslakAyrintisi(QString id) = 0;
    virtual Gorev<QByteArray> belgeImzala(QByteArray icerik) = 0;
    virtual Gorev<TaslakEkIcerigi> taslakEki(QString id, qint64 sira) = 0;
    virtual Gorev<Taslak> taslakOnayla(QString id, QString sifre, QString beyanSurum,
                                       QString icerikSha256) = 0;
    virtual Gorev<Taslak> taslakReddet(QString id, QString neden) = 0;
    virtual Gorev<void> taslakSil(QString id) = 0;
    virtual Gorev<Taslak> taslakDuzenle(QString id, QString baslik, QString evrakTuru, QString metin,
                                        QString icerikSha256) = 0;
    virtual Gorev<GonderimSonucu> taslakGonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim) = 0;
    virtual Gorev<Taslak> belirsizKararVer(QString id, QString sifre, BelirsizKarar karar,
                                           QString icerikSha256, std::optional<QString> isEmriNo) = 0;
    virtual Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya) = 0;
    // With the draft's type alone. Fails where a filing would be refused for what the draft says.
    virtual Gorev<GonderimHedefi> taslakHedefiBul(Taslak taslak) = 0;
    virtual Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray icerik, QString ad, TaslakDosyasi dosya,
                                                   QString turKodu, GonderimOnayi onay,
                                                   AdimBildirimi adim) = 0;
    // A filing of the last day to the same case with the same type. Never fails.
    virtual Gorev<std::optional<YerelGonderimKaydi>> mukerrerGonderimBul(QString birim, QString dosyaNo,
                                                                         QString turKodu) = 0;

    // The account.
    virtual Gorev<PanelHesapOzeti> hesapOzeti() = 0;
    virtual Gorev<void> hesapGuncelle(QString ad) = 0;
    virtual Gorev<HesapTercihleri> hesapTercihleri() = 0;
    virtual Gorev<void> hesapTercihleriKaydet(bool epostaBildirim) = 0;
    virtual Gorev<void> hesapTuruDegistir(HesapTuru tur) = 0;
    virtual Gorev<QList<SosyalBaglanti>> sosyalHesaplar() = 0;
    virtual Gorev<void> sosyalHesabiKaldir(QString saglayici) = 0;
    virtual Gorev<void> sifreDegistir(QString eski, QString yeni) = 0;
    virtual Gorev<void> epostaDegistir(QString yeniEposta, QString sifre) = 0;
    virtual Gorev<void> epostaDegisikliginiDogrula(QString kod) = 0;
    virtual Gorev<void> dogrulamaEpostasiGonder() = 0;
    virtual Gorev<void> tumOturumlariKapat() = 0;
    // Signs this computer out when it has succeeded.
    virtual Gorev<void> hesabiSil(QString sifre, QString onay) = 0;
};

} // namespace kovenar::arayuz
