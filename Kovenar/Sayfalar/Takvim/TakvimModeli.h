#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Takvim/EtkinlikFormu.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QHash>
#include <QSet>

namespace kovenar {
class SaatPortu;
}

namespace kovenar::arayuz {

class KullaniciTercihleri;
class PanelServisleri;

// What has been read of one account's calendar since the program began: a later visit, or a computer without
// internet, has it at once.
struct TakvimBellegi
{
    struct Gun
    {
        qint64 okunma = 0;
        QList<TakvimOrnegi> ornekler;
    };

    // As the server has them.
    std::optional<QList<Takvim>> takvimler;
    // Her ticks that the server has not confirmed yet.
    QHash<QString, bool> istenenGorunurluk;
    QHash<QString, Gun> gunler;
};

// The state of the calendar page, for one visit. Whatever moves the visible range also loads it.
class TakvimModeli : public DegisenModel
{
    Q_OBJECT
public:
    // Holidays, and events of a calendar that is not listed.
    inline static const QString notrRenk = u"#6B7280"_s;

    TakvimModeli(PanelServisleri& servisler, KullaniciTercihleri& tercihler, TakvimBellegi& bellek,
                 SaatPortu& saat);

    PanelServisleri& servisler() const { return servisler_; }
    SaatPortu& saat() const { return saat_; }

    TakvimGorunumu gorunum() const { return gorunum_; }
    const QString& odak() const { return odak_; }
    const Yukleme<QList<Takvim>>& takvimler() const { return takvimler_; }
    bool tatilGoster() const { return tatilGoster_; }
    bool yukleniyor() const { return yukleniyor_; }
    std::optional<QString> hata() const { return aralikHatasi_ ? aralikHatasi_ : takvimHatasi_; }
    bool basarisiz() const { return hata() || takvimler_.durum() == Yukleme<QList<Takvim>>::Durum::hata; }
    // What the page lacks although it shows something, or the empty text.
    QString eksikler() const;
    const std::optional<QString>& bildirim() const { return bildirim_; }
    const std::optional<EtkinlikAcilisi>& pencere() const { return pencere_; }
    // Of the current minute.
    qint64 simdi() const { return simdi_; }
    const QString& bugun() const { return bugun_; }

    QStringList gorunurAralik() const { return gorunumGunleri(odak_, gorunum_); }
    // Of the visible range and the month around it.
    const QList<TakvimOrnegi>& gorunurOrnekler() const { return gorunurOrnekler_; }
    // The same, day by day of the visible range alone.
    const QList<TakvimGunu>& gunler() const { return gunler_; }
    // Those of them and of the month around them that have been read: any other may hold whatever it will.
    const QStringList& okunanGunler() const { return okunanGunler_; }
    // The key of the first day of the small month; its days, as far as they have been read, and whether an
    // event of the user's begins on each.
    const QString& kucukAy() const { return kucukAy_; }
    const QHash<QString, bool>& kucukAyGunleri() const { return kucukAyGunleri_; }
    // A text for hexRenk.
    QString renk(const QString& takvimId) const;

    // Loads the calendars, then the visible range.
    void baslat();
    // What has failed.
    void yenidenDene();
    // What is old is loaded anew, and where today was shown it still is.
    void saatiTazele();
    // The user has come back to the window.
    void geriDonuldu();

    void gorunumSec(TakvimGorunumu gorunum);
    void kaydir(int adim);
    void kucukAyiKaydir(int adim);
    void buguneGit();
    // From the small month: the day and week views stay.
    void gunSec(const QString& gun);
    void guneGir(const QString& gun);

    void pencereAc(std::optional<EtkinlikAcilisi> acilis);
    void yeniEtkinlikAc();
    void ornekAc(const TakvimEtkinligi& etkinlik);
    // After the editor has changed something.
    void pencereyiKapat(const QString& ileti);
    void bildir(const QString& metin);

    void tatilGosterAyarla(bool goster);
    void gorunurlukDegistir(const QString& takvimId);
    // These two throw what the server answers.
    Gorev<void> takvimKaydet(std::optional<QString> id, QString ad, QString renk);
    Gorev<void> takvimSil(QString id);

Q_SIGNALS:
    // A range has been opened, be it the same one: its beginning belongs in sight.
    void gidildi();

private:
    void git(QString odak, std::optional<TakvimGorunumu> gorunum = {});
    void yukle();
    QStringList sayfaGunleri() const;
    Gorev<QList<TakvimOrnegi>> gunleriGetir(QStringList gunler);
    std::optional<qint64> gorunenlerinOkunmasi() const;
    Gorev<void> araligiOku();
    Gorev<void> kucukAyiOku();
    Gorev<void> esitlemeyiOku();
    Gorev<void> takvimleriYukle();
    Gorev<void> hepsiniYukle();
    Gorev<void> gorunurlukKaydet(QString takvimId);
    Gorev<void> gorunurluguGonder(QString takvimId);
    Gorev<void> bildirimiTemizle();
    Gorev<void> saatiIslet();
    // Null for one that the server hasn't told of.
    Takvim* kayitliTakvim(const QString& id) const;
    void takvimleriYayimla();
    void suz();

    PanelServisleri& servisler_;
    KullaniciTercihleri& tercihler_;
    TakvimBellegi& bellek_;
    SaatPortu& saat_;

    qint64 simdi_;
    QString bugun_;
    TakvimGorunumu gorunum_;
    QString odak_;
    bool tatilGoster_;

    QSet<QString> gorunurluguYolda_;
    int kaydedilenIsaretler_ = 0;
    // With her ticks.
    Yukleme<QList<Takvim>> takvimler_;

    QStringList okunanGunler_;
    QString kucukAy_;
    QHash<QString, bool> kucukAyGunleri_;
    EsitlemeParcasi durusmaEsitleme_;
    qsizetype okunamayan_ = 0;
    QList<TakvimOrnegi> gorunurOrnekler_;
    QList<TakvimGunu> gunler_;
    bool yukleniyor_ = false;
    qint64 yuklemeAni_ = 0;
    std::optional<QString> aralikHatasi_, takvimHatasi_, bildirim_;
    std::optional<EtkinlikAcilisi> pencere_;

    GorevKutusu aralikOkuma_, kucukAyOkuma_, esitlemeOkuma_, bildirimSuresi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
