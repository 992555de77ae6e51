/*
 * Answers the panel's calls from four in-memory parts: hesap, takvim, taslaklar and tebligatlar. A
 * typical method asks a part for a task and wraps it in sonra, which first waits as long as a
 * server might and then returns the part's result. One optional, senaryo_, governs this: while it
 * is empty, sonra adds no wait or failure, and after senaryoAyarla the scenario decides both.
 * Background work is held in kapsam_.
 */
#pragma once

#include "Deneme/Onizleme/OnizlemeHesabi.h"
#include "Deneme/Onizleme/OnizlemeServisleri.h"
#include "Deneme/Onizleme/OnizlemeTakvimi.h"
#include "Deneme/Onizleme/OnizlemeTaslaklari.h"
#include "Deneme/Onizleme/OnizlemeTebligatlari.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::ornekler {

// Keep the order in step with the list of names at the end of the file.
enum class PanelSenaryosu { olagan, bos, hata, yavas };

// The panel's side of the sample agent.
class OnizlemePanelServisleri : public PanelServisleri
{
public:
    // Both references are kept, here and in the parts, so they must outlive this object.
    OnizlemePanelServisleri(OnizlemeServisleri& uygulama, SaatPortu& saat);

    // From now on it takes as long as a server does, and is empty, away or slow. Until then tests and
    // pictures steer its parts one by one.
    void senaryoAyarla(PanelSenaryosu senaryo);

    // The sample account signs in with any password but this one. An address that begins with "yeni" has to
    // be verified first.
    inline static const QString yanlisSifre = u"yanlis"_s;

    // Both provider sign-ins are offered only until a scenario is set.
    bool appleGirisiAcikMi() const override { return !senaryo_; }
    bool googleGirisiAcikMi() const override { return !senaryo_; }
    Gorev<GirisSonucu> epostaIleGirisYap(QString eposta, QString sifre) override;
    Gorev<SosyalGirdi> saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici) override;
    Gorev<GirisSonucu> sosyalGirisYap(SosyalGirdi girdi) override;
    Gorev<GirisSonucu> kayitOl(KayitGirdisi girdi) override;
    Gorev<void> kayitDogrula(QString eposta, QString kod) override;
    // The address is ignored: the call only waits, and fails in the failing scenario. Without a
    // scenario it still waits, because bekle is called directly and not through sonra.
    Gorev<void> kodYenidenGonder(QString) override { return bekle(350); }
    Gorev<void> sifreSifirlamaIste(QString) override { return bekle(350); }

    Gorev<QList<Tebligat>> kayitliTebligatlar() override { return sonra(350, tebligatlar.kayitli()); }
    Gorev<EsitlemeDurumu> esitlemeDurumu() override { return sonra(200, tebligatlar.esitlemeDurumu()); }
    Gorev<void> esitlemeAyariKaydet(bool acik) override
    {
        return sonra(200, tebligatlar.esitlemeAyari(acik));
    }
    Gorev<EsitlemeSonucu> simdiEsitle() override { return sonra(1500, tebligatlar.esitle()); }
    bool uetsVarMi() const override { return true; }
    Gorev<UetsOturumu> uetsDurumu() override { return sonra(200, tebligatlar.durum()); }
    Gorev<UetsOturumu> uetsBaglan() override;
    Gorev<UetsOturumu> uetsEimzaIleGiris() override
    {
        // The outcome is whatever tebligatlar.girisSonucu holds, so a failed signature can be
        // prepared beforehand. The attempt below uses the same outcome and differs only in its
        // tag, "oto".
        return sonra(1200, tebligatlar.oturumDegistir(u"eimza"_s, tebligatlar.girisSonucu));
    }
    Gorev<UetsOturumu> uetsEimzaIleGirisDene() override
    {
        return sonra(1200, tebligatlar.oturumDegistir(u"oto"_s, tebligatlar.girisSonucu));
    }
    // Answered directly from the part, with no wait, since the result is not a task.
    bool uyapBagliMi() const override { return tebligatlar.uyapBagli; }
    Gorev<UetsOturumu> uetsBaglantiyiKes() override
    {
        // The empty value resets the session to its default state.
        return sonra(300, tebligatlar.oturumDegistir(u"kes"_s, {}));
    }
    Gorev<UetsGelenKutusu> uetsTebligatlariListele() override { return sonra(600, tebligatlar.listele()); }
    Gorev<UetsTebligatDetayi> uetsTebligatAc(QString id, bool onay) override
    {
        return sonra(500, tebligatlar.ac(id, onay));
    }
    Gorev<QList<UetsDelilOlayi>> uetsDelilleri(QString id) override
    {
        return sonra(400, tebligatlar.deliller(id));
    }
    Gorev<UetsParcaIcerigi> uetsBelgeIndir(QString id, UetsParcasi) override
    {
        // The part asked for is ignored; the content depends on the id alone.
        return sonra(400, tebligatlar.indir(id));
    }

    Gorev<TakvimListesi> takvimleriGetir() override
    {
        // The calendar calls share this form: a name for the request, the book's method that does
        // the work, then that method's arguments. A new call needs its arguments in the order of
        // the book's method.
        return sonra(200, takvim.iste(u"takvimleriGetir"_s, &deneme::TakvimDefteri::liste));
    }
    Gorev<Takvim> takvimOlustur(QString ad, QString renk) override
    {
        return sonra(200, takvim.iste(u"takvimOlustur"_s, &deneme::TakvimDefteri::takvimOlustur, ad, renk));
    }
    Gorev<Takvim> takvimGuncelle(QString id, TakvimDegisikligi degisiklik) override
    {
        return sonra(
            150, takvim.iste(u"takvimGuncelle"_s, &deneme::TakvimDefteri::takvimGuncelle, id, degisiklik));
    }
    Gorev<void> takvimSil(QString id) override
    {
        return sonra(200, takvim.iste(u"takvimSil"_s, &deneme::TakvimDefteri::takvimSil, id));
    }
    Gorev<QList<TakvimOrnegi>> etkinlikleriGetir(qint64 bas, qint64 son, bool tatil) override
    {
        return sonra(250,
                     takvim.iste(u"etkinlikleriGetir"_s, &deneme::TakvimDefteri::ornekler, bas, son, tatil));
    }
    Gorev<QList<TakvimEtkinligi>> etkinlikAra(QString sorgu) override
    {
        return sonra(200, takvim.iste(u"etkinlikAra"_s, &deneme::TakvimDefteri::ara, sorgu));
    }
    Gorev<TakvimEtkinligi> etkinlikGetir(QString id) override
    {
        return sonra(150, takvim.iste(u"etkinlikGetir"_s, &deneme::TakvimDefteri::etkinlik, id));
    }
    Gorev<TakvimEtkinligi> etkinlikOlustur(EtkinlikGirdisi girdi) override
    {
        return sonra(300, takvim.iste(u"etkinlikOlustur"_s, &deneme::TakvimDefteri::olustur, girdi));
    }
    Gorev<void> etkinlikGuncelle(QString id, EtkinlikGirdisi girdi, std::optional<EtkinlikKapsami> kapsam,
                                 std::optional<QString> ornek) override
    {
        // An absent kapsam or ornek is passed on as an empty optional, leaving it to the book to
        // decide what that means.
        return sonra(300, takvim.iste(u"etkinlikGuncelle"_s, &deneme::TakvimDefteri::guncelle, id, girdi,
                                      kapsam, ornek));
    }
    Gorev<void> etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                            std::optional<QString> ornek) override
    {
        return sonra(200, takvim.iste(u"etkinlikSil"_s, &deneme::TakvimDefteri::sil, id, kapsam, ornek));
    }
    Gorev<TakvimAboneligi> abonelikGetir() override
    {
        return sonra(200, takvim.iste(u"abonelikGetir"_s, &deneme::TakvimDefteri::abonelik));
    }
    Gorev<TakvimAboneligi> abonelikOlustur() override
    {
        return sonra(400, takvim.iste(u"abonelikOlustur"_s, &deneme::TakvimDefteri::abonelikOlustur));
    }
    Gorev<void> abonelikSil() override
    {
        return sonra(300, takvim.iste(u"abonelikSil"_s, &deneme::TakvimDefteri::abonelikSil));
    }

    Gorev<TaslakListesi> taslaklariListele() override
    {
        return sonra(350, taslaklar.iste(&Defter::liste, 50));
    }
    Gorev<TaslakAyrintisi> taslakAyrintisi(QString id) override
    {
        return sonra(250, taslaklar.iste(&Defter::ayrinti, id));
    }
    Gorev<QByteArray> belgeImzala(QByteArray) override
    {
        // Waits even without a scenario and then always throws, so no signed document ever comes
        // back from here.
        co_await saat_.bekle(300);
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede e-imza yok."_s, 404);
    }
    Gorev<TaslakEkIcerigi> taslakEki(QString id, qint64 sira) override
    {
        return sonra(300, taslaklar.iste(&Defter::ek, id, sira));
    }
    Gorev<Taslak> taslakOnayla(QString id, QString sifre, QString surum, QString ozet) override
    {
        // Unlike the other draft calls, the approval is wrapped in iptalsiz and run in kapsam_,
        // the scope that also holds the background sign-in of uetsBaglan.
        return kapsam_.yurut(iptalsiz(sonra(600, taslaklar.iste(&Defter::onayla, id, sifre, surum, ozet))));
    }
    Gorev<Taslak> taslakReddet(QString id, QString neden) override
    {
        return sonra(400, taslaklar.iste(&Defter::reddet, id, neden));
    }
    // Not wrapped in sonra, so the scenario adds no wait or failure to a deletion.
    Gorev<void> taslakSil(QString id) override { return taslaklar.iste(&Defter::sil, id); }
    Gorev<Taslak> taslakDuzenle(QString id, QString baslik, QString tur, QString metin, QString ozet) override
    {
        return sonra(400, taslaklar.iste(&Defter::duzenle, id, baslik, tur, metin, ozet));
    }
    Gorev<GonderimSonucu> taslakGonder(Taslak taslak, GonderimOnayi, AdimBildirimi adim) override
    {
        // No sonra here: the pace comes from taslaklar.adimYolu, which senaryoAyarla sets to wait
        // 700 ms per step. Wrapping it would add a further wait before the first step.
        return taslaklar.gonder(taslak, adim);
    }
    Gorev<Taslak> belirsizKararVer(QString id, QString sifre, BelirsizKarar karar, QString ozet,
                                   std::optional<QString> isEmriNo) override
    {
        // The order number is optional, and is handed to the book together with the decision.
        return sonra(500, taslaklar.iste(&Defter::kararYaz, id, sifre, karar, ozet, isEmriNo));
    }
    Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya) override
    {
        return sonra(600, taslaklar.hedefBul(dosya));
    }
    Gorev<GonderimHedefi> taslakHedefiBul(Taslak taslak) override
    {
        return sonra(600, taslaklar.taslakHedefiBul(taslak));
    }
    Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray, QString ad, TaslakDosyasi dosya, QString turKodu,
                                           GonderimOnayi, AdimBildirimi adim) override;
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerGonderimBul(QString, QString dosyaNo,
                                                                 QString turKodu) override
    {
        // The first argument is ignored, so a repeat is looked for by case number and kind only.
        // It is answered without the scenario's wait.
        return taslaklar.mukerrerBul(dosyaNo, turKodu);
    }

    Gorev<PanelHesapOzeti> hesapOzeti() override { return sonra(350, hesap.ozet()); }
    // The account has a failure of its own, hesap.kopuk, which works without a scenario. With one,
    // the wait and failure of bekle come on top.
    Gorev<void> hesapGuncelle(QString ad) override { return sonra(300, hesap.adDegistir(ad)); }
    Gorev<HesapTercihleri> hesapTercihleri() override { return sonra(150, hesap.tercihler()); }
    Gorev<void> hesapTercihleriKaydet(bool acik) override { return sonra(200, hesap.tercihKaydet(acik)); }
    Gorev<void> hesapTuruDegistir(HesapTuru tur) override;
    Gorev<QList<SosyalBaglanti>> sosyalHesaplar() override { return sonra(200, hesap.sosyalHesaplar()); }
    Gorev<void> sosyalHesabiKaldir(QString saglayici) override
    {
        return sonra(300, hesap.sosyalKaldir(saglayici));
    }
    Gorev<void> sifreDegistir(QString eski, QString yeni) override
    {
        return sonra(500, hesap.sifreDegistir(eski, yeni));
    }
    Gorev<void> epostaDegistir(QString yeni, QString sifre) override
    {
        return sonra(500, hesap.epostaDegistir(yeni, sifre));
    }
    Gorev<void> epostaDegisikliginiDogrula(QString kod) override
    {
        return sonra(400, hesap.epostaDogrula(kod));
    }
    // Changes nothing in the account; the request is only added to hesap.istekler, as is the one
    // below.
    Gorev<void> dogrulamaEpostasiGonder() override { return sonra(400, hesap.iste(u"dogrulama"_s)); }
    Gorev<void> tumOturumlariKapat() override { return sonra(500, hesap.iste(u"oturumlar"_s)); }
    Gorev<void> hesabiSil(QString sifre, QString onay) override { return sonra(600, hesap.sil(sifre, onay)); }

    // The parts are public so that their content and failures can be set, and their requests read,
    // from outside.
    OnizlemeHesabi hesap;
    OnizlemeTakvimi takvim;
    OnizlemeTaslaklari taslaklar;
    OnizlemeTebligatlari tebligatlar;

private:
    using Defter = deneme::TaslakDefteri;

    // Waits for the given time, eight times as long in the slow scenario, and throws afterwards in
    // the failing one.
    Gorev<void> bekle(qint64 ms);
    // For kayitliTebligatlar, ms is 350: no wait without a scenario, 350 ms in olagan and 2800 ms
    // in yavas. If bekle throws, the part's task is never awaited and its result is lost to the
    // caller.
    template <class T>
    Gorev<T> sonra(qint64 ms, Gorev<T> islem)
    {
        if (senaryo_)
            co_await bekle(ms);
        // The task is a parameter held by this coroutine, so it stays alive through the wait and
        // can be moved from here. This also works when T is void.
        co_return co_await std::move(islem);
    }
    GirisSonucu girisYap();
    Gorev<void> uetsGirisiniBitir();

    OnizlemeServisleri& uygulama_;
    SaatPortu& saat_;
    // Empty is not the same as olagan: empty means no added waits in sonra, while olagan waits for
    // the normal times.
    std::optional<PanelSenaryosu> senaryo_;
    // Declared last, so it is destroyed before the parts and references that its tasks use.
    GorevKapsami kapsam_;
};

} // namespace kovenar::ornekler

// Stands outside the namespace above because it specialises a template of kovenar. These are the
// texts that the panelSenaryosu preference is matched against, so renaming one makes a stored
// preference fall back to olagan.
template <>
inline constexpr auto kovenar::enumAdlari<kovenar::ornekler::PanelSenaryosu> =
    kovenar::adlar(u"olagan", u"bos", u"hata", u"yavas");
