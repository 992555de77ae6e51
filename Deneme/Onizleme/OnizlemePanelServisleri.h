#pragma once

#include "Deneme/Onizleme/OnizlemeHesabi.h"
#include "Deneme/Onizleme/OnizlemeServisleri.h"
#include "Deneme/Onizleme/OnizlemeTakvimi.h"
#include "Deneme/Onizleme/OnizlemeTaslaklari.h"
#include "Deneme/Onizleme/OnizlemeTebligatlari.h"
#include "Kovenar/Servisler/PanelServisleri.h"

namespace kovenar::ornekler {

// The panel's side of the sample agent. What no sample screen has needed yet fails with a plain message.
class OnizlemePanelServisleri : public PanelServisleri
{
public:
    OnizlemePanelServisleri(OnizlemeServisleri& uygulama, SaatPortu& saat)
        : hesap(uygulama)
        , uygulama_(uygulama)
        , saat_(saat)
    {}

    // The sample account signs in with any password but this one.
    inline static const QString yanlisSifre = OnizlemeHesabi::yanlisSifre;

    bool appleGirisiAcikMi() const override { return true; }
    bool googleGirisiAcikMi() const override { return true; }
    Gorev<GirisSonucu> epostaIleGirisYap(QString, QString sifre) override
    {
        co_await saat_.bekle(900);
        if (sifre == yanlisSifre)
            throw KovenarHatasi(u"GIRIS_HATALI"_s, u"E-posta adresi ya da şifre hatalı."_s, 401);
        co_return girisYap();
    }
    Gorev<SosyalGirdi> saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici) override
    {
        co_await saat_.bekle(4000);
        co_return SosyalGirdi{.saglayici = saglayici, .jeton = u"ornek"_s, .nonce = u"ornek"_s};
    }
    Gorev<GirisSonucu> sosyalGirisYap(SosyalGirdi girdi) override
    {
        co_await saat_.bekle(600);
        if (!girdi.onay)
            throw KovenarHatasi(u"SOZLESME_GEREKLI"_s, u"Koşulların onaylanması gerekiyor."_s, 409);
        co_return girisYap();
    }
    Gorev<GirisSonucu> kayitOl(KayitGirdisi girdi) override
    {
        co_await saat_.bekle(900);
        co_return DogrulamaGerekli{girdi.eposta};
    }
    Gorev<void> kayitDogrula(QString, QString) override
    {
        co_await saat_.bekle(900);
        girisYap();
    }
    Gorev<void> kodYenidenGonder(QString) override { return saat_.bekle(600); }
    Gorev<void> sifreSifirlamaIste(QString) override { return saat_.bekle(600); }
    Gorev<QList<Tebligat>> kayitliTebligatlar() override { return tebligatlar.kayitli(); }
    Gorev<EsitlemeDurumu> esitlemeDurumu() override { return tebligatlar.esitlemeDurumu(); }
    Gorev<void> esitlemeAyariKaydet(bool acik) override { return tebligatlar.esitlemeAyari(acik); }
    Gorev<EsitlemeSonucu> simdiEsitle() override { return tebligatlar.esitle(); }
    bool uetsVarMi() const override { return true; }
    Gorev<UetsOturumu> uetsDurumu() override { return tebligatlar.durum(); }
    Gorev<UetsOturumu> uetsBaglan() override
    {
        return tebligatlar.oturumDegistir(u"pencere"_s, {UetsOturumu::Durum::baglaniyor});
    }
    Gorev<UetsOturumu> uetsEimzaIleGiris() override
    {
        return tebligatlar.oturumDegistir(u"eimza"_s, tebligatlar.girisSonucu);
    }
    Gorev<UetsOturumu> uetsEimzaIleGirisDene() override
    {
        return tebligatlar.oturumDegistir(u"oto"_s, tebligatlar.girisSonucu);
    }
    bool uyapBagliMi() const override { return tebligatlar.uyapBagli; }
    Gorev<UetsOturumu> uetsBaglantiyiKes() override { return tebligatlar.oturumDegistir(u"kes"_s, {}); }
    Gorev<UetsGelenKutusu> uetsTebligatlariListele() override { return tebligatlar.listele(); }
    Gorev<UetsTebligatDetayi> uetsTebligatAc(QString id, bool onay) override
    {
        return tebligatlar.ac(id, onay);
    }
    Gorev<QList<UetsDelilOlayi>> uetsDelilleri(QString id) override { return tebligatlar.deliller(id); }
    Gorev<UetsParcaIcerigi> uetsBelgeIndir(QString id, QString) override { return tebligatlar.indir(id); }
    Gorev<TakvimListesi> takvimleriGetir() override
    {
        return takvim.iste(u"takvimleriGetir"_s, &deneme::TakvimDefteri::liste);
    }
    Gorev<Takvim> takvimOlustur(QString ad, QString renk) override
    {
        return takvim.iste(u"takvimOlustur"_s, &deneme::TakvimDefteri::takvimOlustur, ad, renk);
    }
    Gorev<Takvim> takvimGuncelle(QString id, TakvimDegisikligi degisiklik) override
    {
        return takvim.iste(u"takvimGuncelle"_s, &deneme::TakvimDefteri::takvimGuncelle, id, degisiklik);
    }
    Gorev<void> takvimSil(QString id) override
    {
        return takvim.iste(u"takvimSil"_s, &deneme::TakvimDefteri::takvimSil, id);
    }
    Gorev<QList<TakvimOrnegi>> etkinlikleriGetir(qint64 bas, qint64 son, bool tatil) override
    {
        return takvim.iste(u"etkinlikleriGetir"_s, &deneme::TakvimDefteri::ornekler, bas, son, tatil);
    }
    Gorev<QList<TakvimEtkinligi>> etkinlikAra(QString sorgu) override
    {
        return takvim.iste(u"etkinlikAra"_s, &deneme::TakvimDefteri::ara, sorgu);
    }
    Gorev<TakvimEtkinligi> etkinlikGetir(QString id) override
    {
        return takvim.iste(u"etkinlikGetir"_s, &deneme::TakvimDefteri::etkinlik, id);
    }
    Gorev<TakvimEtkinligi> etkinlikOlustur(EtkinlikGirdisi girdi) override
    {
        return takvim.iste(u"etkinlikOlustur"_s, &deneme::TakvimDefteri::olustur, girdi);
    }
    Gorev<void> etkinlikGuncelle(QString id, EtkinlikGirdisi girdi, std::optional<EtkinlikKapsami> kapsam,
                                 std::optional<QString> ornek) override
    {
        return takvim.iste(u"etkinlikGuncelle"_s, &deneme::TakvimDefteri::guncelle, id, girdi, kapsam, ornek);
    }
    Gorev<void> etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                            std::optional<QString> ornek) override
    {
        return takvim.iste(u"etkinlikSil"_s, &deneme::TakvimDefteri::sil, id, kapsam, ornek);
    }
    Gorev<TakvimAboneligi> abonelikGetir() override
    {
        return takvim.iste(u"abonelikGetir"_s, &deneme::TakvimDefteri::abonelik);
    }
    Gorev<TakvimAboneligi> abonelikOlustur() override
    {
        return takvim.iste(u"abonelikOlustur"_s, &deneme::TakvimDefteri::abonelikOlustur);
    }
    Gorev<void> abonelikSil() override
    {
        return takvim.iste(u"abonelikSil"_s, &deneme::TakvimDefteri::abonelikSil);
    }
    Gorev<TaslakListesi> taslaklariListele() override { return taslaklar.iste(&Defter::liste, 50); }
    Gorev<TaslakAyrintisi> taslakAyrintisi(QString id) override
    {
        return taslaklar.iste(&Defter::ayrinti, id);
    }
    Gorev<QByteArray> belgeImzala(QByteArray) override
    {
        co_await iptalNoktasi();
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede e-imza yok."_s, 404);
    }
    Gorev<TaslakEkIcerigi> taslakEki(QString id, qint64 sira) override
    {
        return taslaklar.iste(&Defter::ek, id, sira);
    }
    Gorev<Taslak> taslakOnayla(QString id, QString sifre, QString surum, QString ozet) override
    {
        return taslaklar.iste(&Defter::onayla, id, sifre, surum, ozet);
    }
    Gorev<Taslak> taslakReddet(QString id, QString neden) override
    {
        return taslaklar.iste(&Defter::reddet, id, neden);
    }
    Gorev<void> taslakSil(QString id) override { return taslaklar.iste(&Defter::sil, id); }
    Gorev<Taslak> taslakDuzenle(QString id, QString baslik, QString tur, QString metin, QString ozet) override
    {
        return taslaklar.iste(&Defter::duzenle, id, baslik, tur, metin, ozet);
    }
    Gorev<GonderimSonucu> taslakGonder(Taslak taslak, AdimBildirimi adim) override
    {
        return taslaklar.gonder(taslak, adim);
    }
    Gorev<Taslak> belirsizKararVer(QString id, QString sifre, BelirsizKarar karar, QString ozet,
                                   std::optional<QString> isEmriNo) override
    {
        return taslaklar.iste(&Defter::kararYaz, id, sifre, karar, ozet, isEmriNo);
    }
    Gorev<GonderimHedefi> gonderimHedefiBul(TaslakDosyasi dosya) override
    {
        return taslaklar.hedefBul(dosya);
    }
    Gorev<GonderimSonucu> yerelBelgeGonder(QByteArray, QString ad, TaslakDosyasi dosya, QString turKodu,
                                           AdimBildirimi adim) override
    {
        return taslaklar.yerelGonder(ad, dosya, turKodu, adim);
    }
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerGonderimBul(QString, QString dosyaNo,
                                                                 QString turKodu) override
    {
        return taslaklar.mukerrerBul(dosyaNo, turKodu);
    }
    OnizlemeHesabi hesap;

    Gorev<PanelHesapOzeti> hesapOzeti() override { return hesap.ozet(); }
    Gorev<void> hesapGuncelle(QString ad) override { return hesap.adDegistir(ad); }
    Gorev<HesapTercihleri> hesapTercihleri() override { return hesap.tercihler(); }
    Gorev<void> hesapTercihleriKaydet(bool acik) override { return hesap.tercihKaydet(acik); }
    Gorev<void> hesapTuruDegistir(HesapTuru tur) override
    {
        co_await saat_.bekle(600);
        uygulama_.hesapTuruDegistir(tur);
    }
    Gorev<QList<SosyalBaglanti>> sosyalHesaplar() override { return hesap.sosyalHesaplar(); }
    Gorev<void> sosyalHesabiKaldir(QString saglayici) override { return hesap.sosyalKaldir(saglayici); }
    Gorev<void> sifreDegistir(QString eski, QString yeni) override { return hesap.sifreDegistir(eski, yeni); }
    Gorev<void> epostaDegistir(QString yeni, QString sifre) override
    {
        return hesap.epostaDegistir(yeni, sifre);
    }
    Gorev<void> epostaDegisikliginiDogrula(QString kod) override { return hesap.epostaDogrula(kod); }
    Gorev<void> dogrulamaEpostasiGonder() override { return hesap.iste(u"dogrulama"_s); }
    Gorev<void> tumOturumlariKapat() override { return hesap.iste(u"oturumlar"_s); }
    Gorev<void> hesabiSil(QString sifre, QString onay) override { return hesap.sil(sifre, onay); }

private:
    GirisSonucu girisYap()
    {
        uygulama_.girisYap();
        return GirisTamam{};
    }
    template <class T>
    static Gorev<T> yok()
    {
        co_await iptalNoktasi();
        throw KovenarHatasi(u"ONIZLEME"_s, u"Önizlemede bu işlem yok."_s, 404);
    }

    OnizlemeServisleri& uygulama_;
    SaatPortu& saat_;

    using Defter = deneme::TaslakDefteri;

public:
    OnizlemeTakvimi takvim{saat_};
    OnizlemeTaslaklari taslaklar{saat_};
    OnizlemeTebligatlari tebligatlar{saat_};
};

} // namespace kovenar::ornekler
