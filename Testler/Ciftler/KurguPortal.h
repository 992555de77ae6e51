#pragma once

#include "KovenarAlan/Portlar.h"

#include <deque>

namespace kovenar::deneme {

// The lawyer portal behind its port, without a web page: several lawyers, ids that hold for one session,
// and failures on request.
class KurguPortal final : public UyapIstemciPortu
{
public:
    struct Evrak
    {
        int sira = 0; // unique in the whole portal
        QString tur;
        QString tarih = {};
        QString no = {};
        QString gonderen = {};
    };
    struct Dosya
    {
        QString no;
        QList<Evrak> evraklar = {};
        bool acik = true;
    };
    struct Istek
    {
        UyapIslemi islem;
        JSONDegeri govde;
        IstekBaglami baglam;
        qint64 zaman;
    };

    // Identity numbers with valid check digits.
    static inline const QString ayse = u"10000000146"_s;
    static inline const QString mehmet = u"20000000282"_s;
    // How the portal refuses an identifier of an earlier log-in.
    static inline const QString eskiDosya = u"PRTL_GNL_10001"_s;
    // Every case lies with this unit.
    static inline const QString birimKodu = u"0920"_s;
    static inline const QString birimId = u"1053"_s;
    static inline const QString birimAdi = u"Ankara 4. Asliye Hukuk Mahkemesi"_s;

    explicit KurguPortal(SaatPortu& saat)
        : saat_(saat)
    {}

    void baglan(const QString& tc);
    // A log-in that nobody here hears of, as at a station.
    void yenidenGir() { ++oturum_; }
    void kop();
    const std::optional<QString>& bagli() const { return bagli_; }

    // Ids of the current session.
    QString dosyaId(qsizetype yer) const;
    QString evrakId(int sira) const;
    static int evrakSirasi(const QString& evrakId);
    static QByteArray icerik(const QString& tc, int sira);
    // A document list's "data".
    JSONDegeri evrakListesi(const Dosya& dosya) const;

    static YerelYanit sinir(const QString& kod) { return YerelYanit::hata(503, kod, u"Sınır."_s); }
    static YerelYanit ulasilamadi() { return YerelYanit::hata(503, u"UYAP_ULASILAMADI"_s, u"Ağ yok."_s); }
    qsizetype kacKez(UyapIslemi islem) const;

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Akis<BilesenOlayi> durumAkisi() override { return durumlar_.akis(); }

    QMap<QString, QList<Dosya>> dosyalar; // by lawyer
    // The next requests are answered with these; none lets one through.
    std::deque<std::optional<YerelYanit>> arizalar;
    // The portal's own limit to a page of cases.
    qint64 enCokSatir = 500;
    // No request gets through, while the session stays.
    bool agYok = false;
    // The next request waits for this before the portal sees it, cancelled or not.
    std::optional<Bekleyis<void>> kapi;
    QList<Istek> istekler;

private:
    QString oturumImi() const { return u"oturum %1"_s.arg(oturum_); }
    YerelYanit dosyaAra(const JSONDegeri& govde);
    YerelYanit dosyadan(UyapIslemi islem, const JSONDegeri& govde) const;

    SaatPortu& saat_;
    std::optional<QString> bagli_;
    int oturum_ = 0;
    DurumYayini<BilesenOlayi> durumlar_;
};

} // namespace kovenar::deneme
