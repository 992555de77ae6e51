#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Bilesen.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"
#include "KovenarAlan/Portal/VatandasKayitlari.h"
#include "KovenarTemel/Gorev/Gorev.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

#include <QHash>

namespace kovenar::hizmet {
class YerelArsivHizmeti;
}

namespace kovenar::arayuz {

struct ArayuzOrtami;
class KaynakServisleri;
struct OnizlenenEvrak;

// What the rows of either portal show; an empty text takes no room.
struct DosyaSatiri
{
    QString id;
    QString birim;
    QString no;
    QString rozet;
    QString tur;
    QString rol;
    QString durum;
    bool operator==(const DosyaSatiri&) const = default;
};

struct EvrakSatiri
{
    QString id;
    QString baslik;
    QString tarih;
    bool operator==(const EvrakSatiri&) const = default;
};

// The first rows of a list that the user can search.
template <class S>
struct SatirKesiti
{
    QList<S> gosterilen;
    qsizetype uyan = 0;
    qsizetype toplam = 0;
    std::optional<SaklananVeri> saklanan = {};
};

// What the browsers of both portals have in common: search texts, limits, the one open case and the document
// in the preview. None of it outlives the portal session to which it belongs.
class DosyaTarayiciModeli : public DegisenModel
{
public:
    static constexpr int adim = VatandasKurallari::sayfaBoyu;

    virtual bool bagli() const { return oturumBasi_.has_value(); }
    // Set while the case list on the page is an archive's: without a session, or because the portal failed.
    virtual std::optional<SaklananVeri> saklanan() const = 0;
    bool cevrimdisi() const { return saklanan() && !bagli(); }
    QString saklananMetni(const SaklananVeri& veri) const;

    virtual SatirKesiti<DosyaSatiri> gorunenDosyalar() const = 0;
    const QString& suzgec() const { return suzgec_; }
    void suzgecAyarla(const QString& suzgec);
    // What is said where the search finds no case.
    virtual QString bulunamadiMetni() const { return u"Aramaya uyan dosya yok."_s; }
    void dahaFazlaDosya();

    const std::optional<QString>& acikDosya() const { return acikDosya_; }
    void dosyaAcKapa(const QString& id);

    // These are of the open case.
    virtual Yukleme<SatirKesiti<EvrakSatiri>> gorunenEvraklar() const = 0;
    // What the list lacks; empty when it is whole.
    virtual QString evrakEksigi() const { return {}; }
    QString evrakSuzgeci() const { return evrakGorunumu().suzgec; }
    void evrakSuzgecAyarla(const QString& suzgec);
    void dahaFazlaEvrak();
    virtual void evrakAc(const QString& evrakId) = 0;

    // The document that is being fetched.
    const std::optional<QString>& acilanEvrak() const { return acilanEvrak_; }
    virtual bool mesgul() const { return acilanEvrak_.has_value(); }
    const std::shared_ptr<const OnizlenenEvrak>& onizlenen() const { return onizlenen_; }
    void onizlemeyiKapat();
    const std::optional<QString>& hata() const { return hata_; }
    void hatayiKapat();

protected:
    // Follows the portal's component, whether or not the page is shown.
    DosyaTarayiciModeli(const ArayuzOrtami& ortam, Bilesen bilesen);

    static QString hataMetni(const std::exception& hata);
    // Without a session the portal's own words would not say what is missing.
    QString evrakListesiHatasi(const std::exception& hata) const;
    // A session has begun or ended, or another has taken its place. The common state is empty by now, but for
    // the search and the preview where none was before.
    virtual void oturumDegisti() = 0;
    virtual void suzgecDegisti() {}
    // Unless they came a moment ago.
    virtual void evraklariYukle(const QString& dosyaId) = 0;
    template <class L>
    bool evraklarGerekli(const QHash<QString, Yukleme<L>>& evraklar, const QString& dosyaId) const
    {
        const auto yukleme = evraklar.value(dosyaId);
        if (const L* liste = yukleme.deger())
            return liste->saklanan || std::abs(saat_.simdiMs() - evrakZamanlari_.value(dosyaId)) >=
                                          AvukatDosyaOnbellegi::varsayilanOmurMs;
        return yukleme.durum() != Yukleme<L>::Durum::yukleniyor;
    }
    void evraklarGeldi(const QString& dosyaId) { evrakZamanlari_[dosyaId] = saat_.simdiMs(); }

    // Whatever is still on its way is dropped when it comes.
    void unut();
    int donem() const { return donem_; }
    // Null on a computer without one.
    hizmet::YerelArsivHizmeti* arsiv() const;
    // Fetches a document into the preview. False when that failed.
    Gorev<bool> onizle(QString evrakId, Gorev<VatandasBelgesi> indirme, QString baslik,
                       QStringList altBaslik);

    template <class K, class F>
    static auto kesit(const QList<K>& uyanlar, qsizetype toplam, qsizetype sinir, F satir)
    {
        SatirKesiti<std::invoke_result_t<F, K>> sonuc{{}, uyanlar.size(), toplam};
        for (qsizetype i = 0; i < std::min(sinir, uyanlar.size()); ++i)
            sonuc.gosterilen.append(satir(uyanlar[i]));
        return sonuc;
    }
    // The open case's entry, searched with `ara` and cut to its limit.
    template <class L, class A, class F>
    Yukleme<SatirKesiti<EvrakSatiri>> evrakKesiti(const QHash<QString, Yukleme<L>>& evraklar, A ara,
                                                  F satir) const
    {
        using Sonuc = Yukleme<SatirKesiti<EvrakSatiri>>;
        const auto yukleme = evraklar.value(acikDosya_.value_or(QString()));
        if (const L* liste = yukleme.deger()) {
            auto satirlar = kesit(ara(*liste, evrakSuzgeci()), liste->size(), evrakGorunumu().sinir, satir);
            satirlar.saklanan = liste->saklanan;
            return Sonuc::hazir(satirlar);
        }
        return yukleme.durum() == Yukleme<L>::Durum::hata ? Sonuc::hata(yukleme.ileti())
                                                          : Sonuc::yukleniyor();
    }

    KaynakServisleri& servisler_;
    SaatPortu& saat_;
    qsizetype dosyaSiniri_ = adim;
    std::optional<QString> acikDosya_;
    std::optional<QString> hata_;

private:
    struct EvrakGorunumu
    {
        QString suzgec;
        qsizetype sinir = VatandasKurallari::ilkEvrakSayisi;
    };
    EvrakGorunumu evrakGorunumu() const { return evrakGorunumleri_.value(acikDosya_.value_or(QString())); }

    QString suzgec_;
    QHash<QString, EvrakGorunumu> evrakGorunumleri_;
    QHash<QString, qint64> evrakZamanlari_;
    std::optional<QString> acilanEvrak_;
    std::shared_ptr<const OnizlenenEvrak> onizlenen_;
    int donem_ = 0;
    std::optional<SaatPortu::An> oturumBasi_;
    Abonelik abonelik_;
};

} // namespace kovenar::arayuz
