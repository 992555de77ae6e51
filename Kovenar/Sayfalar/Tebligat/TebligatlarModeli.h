#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatEkranDurumu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QPointer>
#include <QTimer>

namespace kovenar::hizmet {
class YerelArsivHizmeti;
}

namespace kovenar::arayuz {

// The notification page's state and all that it does. Opening is legal service: a notification that may
// be unread is opened by `acmayiYanitla(true)` and by nothing else. Its polls end with it. `degisti` comes
// once after any number of changes.
class TebligatlarModeli : public DegisenModel
{
public:
    using Yol = TebligatKutusu::BaglanmaYolu;

    explicit TebligatlarModeli(const ArayuzOrtami& ortam);

    bool uetsVarMi() const;
    const UetsBaglantisi& baglanti() const { return baglanti_; }
    const TebligatKaynaklari& kaynaklar() const { return kaynaklar_; }
    const TebligatKaynaklari::Birlesim& birlesim() const { return birlesim_; }
    const EsitlemeGorunumu& esitleme() const { return esitleme_; }
    const AcikTebligat& acik() const { return acik_; }
    const std::optional<UetsTebligati>& uetsOnayBekleyen() const { return uetsOnayBekleyen_; }
    // In a session whose list has neither come nor been refused.
    bool canliBekleniyor() const
    {
        return baglanti_.uetsBagli() && !kaynaklar_.canli && !baglanti_.baglanHata;
    }

    void baslat();
    // The session has changed behind the page's back.
    void oturumDegisti();
    // Another lawyer's archive may have taken the place of the one that is shown.
    void arsivDegisti() { kapsam_.baslat(yerelYukle()); }
    // Something has arrived.
    void tebligatGeldi();

    // The list.
    TebligatFiltresi filtre() const { return filtre_; }
    bool filtreli() const { return !arama_.trimmed().isEmpty() || filtre_ != TebligatFiltresi::tumu; }
    qint64 okunmamisSayisi() const;
    ListeSayfasi listeSayfasi() const { return {suzulen_.size(), sayfa_, TebligatKutusu::sayfaBoyutu}; }
    QList<TebligatSatiri> sayfaSatirlari() const;
    void ara(const QString& arama);
    void filtreSec(TebligatFiltresi filtre);
    void sayfayaGit(qint64 sayfa);
    void kayitliyiYenile() { kapsam_.baslat(kayitliYukle()); }
    void yenile() { kapsam_.baslat(hepsiniYenile()); }

    void baglan(Yol yol) { kapsam_.baslat(baglanti(yol)); }
    void baglantiyiKes() { kapsam_.baslat(oturumuKapat()); }

    void esitlemeAyarla(bool acik) { kapsam_.baslat(esitlemeEylemi(acik)); }
    void simdiEsitle() { kapsam_.baslat(esitlemeEylemi(std::nullopt)); }

    // Opening, and the opened one.
    void satirAc(const TebligatSatiri& satir);
    void acmayiIste(const UetsTebligati& tebligat);
    void acmayiYanitla(bool onay);
    void delilleriYukle() { kapsam_.baslat(delilleriGetir()); }
    // Saves it into the Downloads folder; then opens it, or shows it there, also when the page has gone.
    void parcaIndir(const UetsParcasi& parca, bool ac);
    void uetsSayfasiniKapat();

private:
    using Eylem = UetsBaglantisi::Eylem;

    template <class T, class D>
    bool yaz(T& alan, D&& deger);
    template <class T, class D>
    void kaynakYaz(T& alan, D&& deger);
    void suz();

    Gorev<void> ilkYukleme();
    Gorev<void> kayitliYukle();
    Gorev<void> yerelYukle();
    Gorev<void> canliYukle();
    Gorev<void> hepsiniYenile();

    Gorev<void> esitlemeIzle();
    Gorev<void> esitlemeDurumunuOku();
    Gorev<void> esitlemeEylemi(std::optional<bool> acik);

    Gorev<std::optional<UetsOturumu>> oturumuOku();
    void oturumYaz(const std::optional<UetsOturumu>& oturum);
    void listeyiBirak();
    Gorev<void> baglandi();
    Gorev<void> uetsDurumuYenile();
    void otomatikBaglan();
    Gorev<void> baglanti(Yol yol);
    Gorev<void> sonucuIsle(UetsOturumu sonuc, bool otomatik);
    Gorev<void> yokla();
    Gorev<void> oturumuKapat();
    Gorev<void> eylemHatasi(QString ileti);
    void eylemiBitir();

    Gorev<void> arsivdenAc(TebligatSatiri satir);
    Gorev<void> arsivdekiniGoster(TebligatSatiri satir);
    void acmayiBekle(const TebligatSatiri& satir);
    void bekleyenAcmayiSurdur();
    void bekleyenAcmayiBirak();
    void sorYaDaAc(const UetsTebligati& tebligat);
    Gorev<void> tebligatiAc(UetsTebligati tebligat);
    Gorev<void> delilleriGetir();
    static Gorev<void> parcayiKaydet(ArayuzOrtami ortam, QPointer<TebligatlarModeli> model, UetsParcasi parca,
                                     bool ac);

    const ArayuzOrtami ortam_;
    PanelServisleri& servisler_;
    hizmet::YerelArsivHizmeti* const arsiv_;
    SaatPortu& saat_;

    UetsBaglantisi baglanti_;
    TebligatKaynaklari kaynaklar_;
    EsitlemeGorunumu esitleme_;
    AcikTebligat acik_;
    std::optional<UetsTebligati> uetsOnayBekleyen_;
    QString arama_;
    TebligatFiltresi filtre_ = TebligatFiltresi::tumu;
    qint64 sayfa_ = 1;
    TebligatKaynaklari::Birlesim birlesim_;
    QList<TebligatSatiri> suzulen_;

    bool otoDenendi_ = false;
    bool otoDurdu_ = false;
    bool oturumOkunacak_ = false;
    std::optional<TebligatSatiri> bekleyenAcma_;
    // These only grow: a late answer of an earlier session or sheet is dropped.
    qint64 oturumNo_ = 0;
    qint64 acmaNo_ = 0;
    qint64 sonCanliMs_ = 0;

    QTimer haber_;
    GorevKutusu yoklama_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
