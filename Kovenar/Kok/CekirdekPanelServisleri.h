/*
 * Declares the panel side of the interface as one class that puts two network clients and a struct
 * of links into the running core behind a common base class. Callers await the returned tasks and
 * never see the clients. Where an answer bears on the session or on the account as a whole, the
 * callbacks of the struct are the way back to the core, so that the class needs no reference to
 * the core itself. The clients and the struct are held by value, while the services behind the
 * struct's pointers are only borrowed.
 */
#pragma once

#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAltyapi/Istemciler/GirisIstemcisi.h"
#include "KovenarAltyapi/Istemciler/PanelIstemcisi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {
class OnayGonderimi;
class UetsKutusu;
} // namespace kovenar::hizmet

namespace kovenar::arayuz {

class SaglayiciGirisi;

// The live panel facade: the maker's server, and what the agent core has to do with its answers.
class CekirdekPanelServisleri final : public PanelServisleri
{
public:
    // Filled in by whoever builds the facade. The std::function members have no defaults, and
    // calling one that was left empty throws std::bad_function_call; only the three pointers have
    // a defined "none".
    struct Cekirdek
    {
        std::function<Gorev<void>(JSONDegeri)> oturumuUygula; // adopts the session of a sign-in answer
        std::function<Gorev<void>()> hesabiYenile;
        std::function<Gorev<bool>()> hesapGitti;   // whether the server says that it knows it no longer
        std::function<Gorev<void>()> hesapSilindi; // signs this computer out, and deletes what it keeps
        // Whether to offer the same when the account is found gone later.
        std::function<void(bool)> hesapSilmeBelirsiz;
        // A plain bool and not a task: uyapBagliMi() below is no coroutine either and could not
        // await an answer.
        std::function<bool()> uyapBagliMi;
        // Borrowed like the two pointers below it, so the box has to outlive the facade.
        hizmet::UetsKutusu* uets = nullptr;
        SaglayiciGirisi* saglayicilar = nullptr;   // none: only e-mail signs in
        hizmet::OnayGonderimi* gonderim = nullptr; // none: nothing is signed or filed
    };

    // Takes all three by value. The copy of the struct still points to the caller's own services.
    CekirdekPanelServisleri(altyapi::PanelIstemcisi istemci, altyapi::GirisIstemcisi giris,
                            Cekirdek cekirdek);

    bool appleGirisiAcikMi() const override;
    bool googleGirisiAcikMi() const override;
    // Strings and structs come by value here and below: a coroutine can outlive the expression
    // that called it, and a reference to a temporary would dangle after the first suspension.
    Gorev<GirisSonucu> epostaIleGirisYap(QString eposta, QString sifre) override;
    // First of two steps: the SosyalGirdi it yields is what sosyalGirisYap() takes.
    Gorev<SosyalGirdi> saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici) override;
    Gorev<GirisSonucu> sosyalGirisYap(SosyalGirdi girdi) override;
    Gorev<GirisSonucu> kayitOl(KayitGirdisi girdi) override;
    Gorev<void> kayitDogrula(QString eposta, QString kod) override;
    Gorev<void> kodYenidenGonder(QString eposta) override;
    Gorev<void> sifreSifirlamaIste(QString eposta) override;

    Gorev<QList<Tebligat>> kayitliTebligatlar() override;
    Gorev<EsitlemeDurumu> esitlemeDurumu() override;
    Gorev<void> esitlemeAyariKaydet(bool acik) override;
    Gorev<EsitlemeSonucu> simdiEsitle() override;

    bool uetsVarMi() const override;
    Gorev<UetsOturumu> uetsDurumu() override;
    Gorev<UetsOturumu> uetsBaglan() override;
    Gorev<UetsOturumu> uetsEimzaIleGiris() override;
    Gorev<UetsOturumu> uetsEimzaIleGirisDene() override;
    bool uyapBagliMi() const override;
    Gorev<UetsOturumu> uetsBaglantiyiKes() override;
    Gorev<UetsGelenKutusu> uetsTebligatlariListele() override;
    Gorev<UetsTebligatDetayi> uetsTebligatAc(QString id, bool onay) override;
    Gorev<QList<UetsDelilOlayi>> uetsDelilleri(QString id) override;
    Gorev<UetsParcaIcerigi> uetsBelgeIndir(QString id, UetsParcasi parca) override;

    Gorev<TakvimListesi> takvimleriGetir() override;
    Gorev<Takvim> takvimOlustur(QString ad, QString renk) override;
    Gorev<Takvim> takvimGuncelle(QString id, TakvimDegisikligi degisiklik) override;
    Gorev<void> takvimSil(QString id) override;
    Gorev<QList<TakvimOrnegi>> etkinlikleriGetir(qint64 bas, qint64 son, bool tatil) override;
    Gorev<QList<TakvimEtkinligi>> etkinlikAra(QString metin) override;
    Gorev<TakvimEtkinligi> etkinlikGetir(QString id) override;
    Gorev<TakvimEtkinligi> etkinlikOlustur(EtkinlikGirdisi girdi) override;
    Gorev<void> etkinlikGuncelle(QString id, EtkinlikGirdisi girdi, std::optional<EtkinlikKapsami> kapsam,
                                 std::optional<QString> ornek) override;
    Gorev<void> etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                            std::optional<QString> ornek) override;
    Gorev<TakvimAboneligi> abonelikGetir() override;
    Gorev<TakvimAboneligi> abonelikOlustur() override;
    Gorev<void> abonelikSil() override;

    Gorev<TaslakListesi> taslaklariListele() override;
    Gorev<TaslakAyrintisi> taslakAyrintisi(QString id) override;
    Gorev<QByteArray> belgeImzala(QByteArray icerik) override;
    Gorev<TaslakEkIcerigi> taslakEki(QString id, qint64 sira) override;
    // The calls that approve, edit or settle a draft carry icerikSha256 beside the id, while
    // taslakReddet() and taslakSil() do not. A caller has to keep the hash together with the draft
    // it shows.
    Gorev<Taslak> taslakOnayla(QString id, QString sifre, QString beyanSurum, QString icerikSha256) override;
    Gorev<Taslak> taslakReddet(QString id, QString neden) override;
    Gorev<void> taslakSil(QString id) override;
    Gorev<Taslak> taslakDuzenle(QString id, QString baslik, QString evrakTuru, QString metin,
                                QString icerikSha256) override;
    Gorev<GonderimSonucu> taslakGonder(Taslak taslak, GonderimOnayi onay, AdimBildirimi adim) override;
    Gorev<Taslak> belirsizKararVer(QString id, QString sifre, BelirsizKarar karar, QString icerikSha256,
                                   std::optional<QString> isEmriNo) override;
    // Takes the same TaslakDosyasi as yerelBelgeGonder(), as taslakHedefiBul() takes the same
    // Taslak as taslakGonder(): the target can be looked up with the very value that is filed
    // afterwards.
    Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya) override;
    Gorev<GonderimHedefi> taslakHedefiBul(Taslak taslak) override;
    Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray icerik, QString ad, TaslakDosyasi dosya,
                                           QString turKodu, GonderimOnayi onay, AdimBildirimi adim) override;
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerGonderimBul(QString birim, QString dosyaNo,
                                                                 QString turKodu) override;

    Gorev<PanelHesapOzeti> hesapOzeti() override;
    Gorev<void> hesapGuncelle(QString ad) override;
    Gorev<HesapTercihleri> hesapTercihleri() override;
    Gorev<void> hesapTercihleriKaydet(bool epostaBildirim) override;
    Gorev<void> hesapTuruDegistir(HesapTuru tur) override;
    Gorev<QList<SosyalBaglanti>> sosyalHesaplar() override;
    Gorev<void> sosyalHesabiKaldir(QString saglayici) override;
    Gorev<void> sifreDegistir(QString eski, QString yeni) override;
    Gorev<void> epostaDegistir(QString yeniEposta, QString sifre) override;
    Gorev<void> epostaDegisikliginiDogrula(QString kod) override;
    Gorev<void> dogrulamaEpostasiGonder() override;
    Gorev<void> tumOturumlariKapat() override;
    Gorev<void> hesabiSil(QString sifre, QString onay) override;

private:
    // Returns a reference, which cannot be null, although the pointer in the struct can.
    hizmet::UetsKutusu& uets() const;
    // Wraps a sign-in that is still a task and yields the same result type, so it fits around each
    // of the sign-in methods above.
    Gorev<GirisSonucu> benimse(Gorev<GirisSonucu> giris);
    // The answer comes as JSONDegeri, the type that oturumuUygula takes.
    Gorev<void> dogrulamayiBenimse(Gorev<JSONDegeri> dogrulama);
    Gorev<void> hesabiKesinSil(QString sifre, QString onay);
    // The follow-up is a function and not a ready task, so that it need not exist before the
    // request has ended. hesabiYenile has exactly this type.
    Gorev<void> ardindan(Gorev<void> istek, std::function<Gorev<void>()> sonraki);
    // Only declared here: the definition has to be visible where the template is instantiated, or
    // the instance has to be made explicitly.
    template <class T>
    Gorev<T> sonunaKadar(Gorev<T> gorev);

    altyapi::PanelIstemcisi istemci_;
    altyapi::GirisIstemcisi giris_;
    Cekirdek cekirdek_;
    // Lost when the program ends, unlike the state that CekirdekServisleri::hesapSilmeBelirsiz()
    // writes to the preferences.
    bool hesapSilinmisOlabilir_ = false;
    // Declared last and so destroyed first, while the clients and callbacks that its tasks may use
    // still exist.
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
