#pragma once

#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarTemel/Metin/EnumAdlari.h"

#include <QStringList>

namespace kovenar::hizmet {

// Which case files a download covers.
enum class IndirmeKapsami { acik, kapali, tumu };
QString kapsamBasligi(IndirmeKapsami kapsam);
// The second fields of the list keys that it covers.
QStringList listeDurumlari(IndirmeKapsami kapsam);

// Where a bulk download stands; stored as "indirme". A "damga" is the archive's session stamp: the portal's
// ids hold for one session.
struct IndirmePlani
{
    enum class Durum { calisiyor, duraklatildi, sinirBekliyor, tempoBekliyor, oturumBekliyor, durdu, bitti };

    struct Dosya
    {
        QString dosyaId;
        QString birimId;
        QString birimAdi;
        QString dosyaNo;

        static Dosya dan(const AvukatDosyasi& dosya);
        // The files of a case list's "data".
        static QList<Dosya> listeden(const JSONDegeri& satirlar);
        ArsivKurallari::Dosya arsivde() const { return {birimId, birimAdi, dosyaNo}; }

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"dosyaId", x.dosyaId);
            alan(u"birimId", x.birimId);
            alan(u"birimAdi", x.birimAdi);
            alan(u"dosyaNo", x.dosyaNo);
        }
        bool operator==(const Dosya&) const = default;
    };

    struct Evrak
    {
        QString evrakId;
        QString anahtar;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"evrakId", x.evrakId);
            alan(u"anahtar", x.anahtar);
        }
        bool operator==(const Evrak&) const = default;
    };

    struct Is
    {
        enum class Tur { dosyaListesi, evrakListesi, belge };

        Tur tur = Tur::dosyaListesi;
        QString listeAnahtari = {};
        Dosya dosya = {};
        Evrak evrak = {};
        bool operator==(const Is&) const = default;
    };

    // What a case's document list leaves to do.
    struct Liste
    {
        QList<Evrak> eksik;
        qint64 mevcut = 0;
        qint64 saklanamaz = 0; // they share a key, so the archive takes none of them
    };

    struct Sonuc
    {
        enum class Tur {
            dosyalar,
            liste,
            sinir,
            tempo,
            belgeIndirildi,
            belgeMevcut,
            oturumYok,
            saklanamaz, // the archive takes nothing at all
            hata
        };

        Tur tur = Tur::hata;
        QList<Dosya> dosyalar = {};
        Liste liste = {};
        QString kod = {};   // of the limit, or why nothing is stored
        qint64 bitis = 0;   // of the portal client's pacing
        bool yarim = false; // the case list has more pages
    };

    QString klasor;
    QList<Dosya> dosyalar = {};
    qint64 siradaki = 0;
    QList<Evrak> kuyruk = {}; // of the current file
    bool listeAlindi = false;
    qint64 listeDamgasi = 0;
    qint64 dosyaDamgasi = -1;
    qint64 sayilanDosya = -1;
    qint64 toplamEvrak = 0;
    qint64 tamamlanan = 0;
    qint64 indirilen = 0;
    qint64 atlanan = 0;
    Durum durum = Durum::calisiyor;
    std::optional<QString> sebep = {};
    qint64 bekleBitis = 0;
    qint64 ardisikSinir = 0;
    qint64 sonIstek = 0;
    QList<qint64> istekler = {}; // of the last hour, oldest first
    bool kullaniciDuraklatti = false;
    std::optional<QStringList> taranacak = {}; // case lists to fetch first
    std::optional<qint64> taranan = {};
    std::optional<IndirmeKapsami> kapsam = {};
    // Lists that are older than this are fetched again.
    std::optional<qint64> baslangic = {};
    // Case lists that are not whole and files that were passed over: their documents are in no other figure.
    std::optional<qint64> atlananListe = {};
    std::optional<qint64> atlananDosya = {};

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"klasor", x.klasor);
        alan(u"dosyalar", x.dosyalar);
        alan(u"siradaki", x.siradaki);
        alan(u"kuyruk", x.kuyruk);
        alan(u"listeAlindi", x.listeAlindi);
        alan(u"listeDamgasi", x.listeDamgasi);
        alan(u"dosyaDamgasi", x.dosyaDamgasi);
        alan(u"sayilanDosya", x.sayilanDosya);
        alan(u"toplamEvrak", x.toplamEvrak);
        alan(u"tamamlanan", x.tamamlanan);
        alan(u"indirilen", x.indirilen);
        alan(u"atlanan", x.atlanan);
        alan(u"durum", x.durum);
        alan(u"sebep", x.sebep);
        alan(u"bekleBitis", x.bekleBitis);
        alan(u"ardisikSinir", x.ardisikSinir);
        alan(u"sonIstek", x.sonIstek);
        alan(u"istekler", x.istekler);
        alan(u"kullaniciDuraklatti", x.kullaniciDuraklatti);
        alan(u"taranacak", x.taranacak);
        alan(u"taranan", x.taranan);
        alan(u"kapsam", x.kapsam);
        alan(u"baslangic", x.baslangic);
        alan(u"atlananListe", x.atlananListe);
        alan(u"atlananDosya", x.atlananDosya);
    }
    // Stamps begin anew with each run, so a stored plan trusts none of its ids.
    static std::optional<IndirmePlani> kayittan(const JSONDegeri& kayit);
    void oturumuUnut();

    // None when the plan is finished.
    std::optional<Is> siradakiIs(qint64 damga);
    void uygula(const Sonuc& sonuc, const Is& is, qint64 simdi, qint64 damga);

    // The earliest time of the next request; `ek` is a random addition to the gap, and `adet` how many the
    // portal gets of it.
    qint64 sonrakiIstek(qint64 simdi, qint64 ek, qsizetype adet = 1) const;
    void istekKaydet(qint64 simdi, qsizetype adet = 1);

    void duraklat();
    void devamEt();
    bool bittiMi() const { return durum == Durum::bitti; }
    bool calismali() const { return calisir(durum); }
    static bool calisir(Durum d)
    {
        return d != Durum::duraklatildi && d != Durum::durdu && d != Durum::bitti;
    }
    qint64 kalanDosya() const { return std::max<qint64>(dosyalar.size() - siradaki, 0); }
    bool taraniyor() const { return taranacak && taranan.value_or(0) < taranacak->size(); }
    std::optional<qint64> bekleBitisi(qint64 simdi) const;
    // Appends those with a number that it does not have yet.
    void dosyaEkle(const QList<Dosya>& yeniler);

    bool operator==(const IndirmePlani&) const = default;

private:
    void listeyiAl(const Liste& liste, qint64 damga);
    void sinirGeldi(const QString& kod, qint64 simdi);
    void evrakBitti();
    void dosyaBitti();
    void atla(const Is& is);
};

} // namespace kovenar::hizmet

namespace kovenar {

template <>
inline constexpr auto enumAdlari<hizmet::IndirmeKapsami> = adlar(u"acik", u"kapali", u"tumu");
template <>
inline constexpr auto enumAdlari<hizmet::IndirmePlani::Durum> = adlar(
    u"calisiyor", u"duraklatildi", u"sinirBekliyor", u"tempoBekliyor", u"oturumBekliyor", u"durdu", u"bitti");

} // namespace kovenar
