#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <exception>
#include <memory>

namespace kovenar {

// A filing that did not happen; `ileti` says what became of the document.
class GonderimHatasi : public std::exception
{
public:
    enum class Kod {
        girdi,
        ozet,
        dosyaYok,
        cokluEslesme,
        baskaDosya,
        izinYok,
        turYok,
        harcli,
        harcOkunamadi,
        imza,
        red,
        gonderilmedi,
        ek,
        oturum,
        mukerrer,
    };

    GonderimHatasi(Kod kodu, QString iletisi, QString nedeni = {})
        : kod(kodu)
        , ileti(std::move(iletisi))
        , neden(std::move(nedeni))
        , ne_(ileti.toUtf8())
    {}
    const char* what() const noexcept override { return ne_.constData(); }
    bool operator==(const GonderimHatasi& diger) const { return kod == diger.kod && ileti == diger.ileti; }

    Kod kod;
    QString ileti;
    // The code with which the card's answer refused.
    QString neden;

private:
    QByteArray ne_;
};

// A case file as UYAP just found it; its texts are UYAP's own.
struct DogrulanmisDosya
{
    QString dosyaId;
    QString birimId;
    QString birimAdi;
    QString dosyaNo;
    QString evrakTipi;
    QString dosyaTur;
    QString dosyaTurKod;
    bool kapali = false;
    // The log-in that gave the identifier, in which alone it means this case, and whose that is.
    std::optional<QString> oturum = {};
    Sahip sahip = {};

    // What tells it from the other cases of its court.
    QString tanim() const;
    // Its identifier may have changed with the session.
    bool ayniMi(const DogrulanmisDosya& diger) const;
    bool operator==(const DogrulanmisDosya&) const = default;
};

// Several cases of the court and number that were typed. Empty where nothing tells them apart.
struct CokluDosyaHatasi : GonderimHatasi
{
    CokluDosyaHatasi(const GonderimHatasi& hata, QList<DogrulanmisDosya> adaylar)
        : GonderimHatasi(hata)
        , dosyalar(std::move(adaylar))
    {}
    QList<DogrulanmisDosya> dosyalar;
};

struct SecilebilirTur
{
    QString turKodu;
    QString aciklama;
    QString kategori;
    bool harcli = false; // asks for a fee: never filed from here

    // As a draft names it.
    bool adiMi(const QString& ad) const;
    bool operator==(const SecilebilirTur&) const = default;
};

struct GonderimHedefi
{
    DogrulanmisDosya dosya;
    QList<SecilebilirTur> turler;
    // In whose name an office station's card will sign. Absent: the card is this computer's.
    std::optional<QString> imzalayan = {};
    bool operator==(const GonderimHedefi&) const = default;
};

// What the lawyer has confirmed: nothing else is filed.
struct GonderimOnayi
{
    DogrulanmisDosya dosya;
    // The earlier filing of which she was warned, by its `kimlik`.
    std::optional<QString> mukerrer = {};
    // The type's code: a draft has only its name.
    std::optional<QString> turKodu = {};
    bool operator==(const GonderimOnayi&) const = default;
};

struct GonderimSonucu
{
    enum class Tur { gonderildi, belirsiz };

    Tur sonuc = Tur::belirsiz;
    QStringList isEmriNolari;
    QString mesaj;                 // UYAP's answer
    bool dosyaUyusmazligi = false; // the answer names another case
    DogrulanmisDosya dosya;
    SecilebilirTur tur;
    QString dosyaAdi;
    qint64 zaman = 0;          // milliseconds since 1970
    bool kayitYazildi = false; // the outcome was recorded
    bool operator==(const GonderimSonucu&) const = default;
};

// One line of this computer's own log of filings.
struct YerelGonderimKaydi
{
    using Sonuc = YazmaHukmu;

    QString kimlik;
    qint64 zaman = 0; // milliseconds since 1970
    QString birimAdi;
    QString dosyaNo;
    QString turKodu;
    QString dosyaAdi;
    Sonuc sonuc = Sonuc::belirsiz;
    std::optional<QString> isEmriNo = {};
    // The draft's identifier: what she says of it settles the filing.
    std::optional<QString> taslakId = {};
    // A panel's filing: digests of what was sent, and of that with the case's identifier.
    std::optional<QString> belge = {};
    std::optional<QString> istek = {};
    // Not recorded: more than a day ago.
    bool eski = false;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"kimlik", x.kimlik);
        alan(u"zaman", x.zaman);
        alan(u"birimAdi", x.birimAdi);
        alan(u"dosyaNo", x.dosyaNo);
        alan(u"turKodu", x.turKodu);
        alan(u"dosyaAdi", x.dosyaAdi);
        alan(u"sonuc", x.sonuc);
        alan(u"isEmriNo", x.isEmriNo);
        alan(u"taslakId", x.taslakId);
        alan(u"belge", x.belge);
        alan(u"istek", x.istek);
    }
    bool operator==(const YerelGonderimKaydi&) const = default;
};

// A filing that has been silent for longer may be settled by the lawyer, and repeated.
inline constexpr qint64 gonderimTakilmaMs = 600'000;

// The server's side of filing a draft.
class TaslakGonderimSunucusu
{
public:
    virtual ~TaslakGonderimSunucusu() = default;
    // The same for the person who is signed in now, also when she has left.
    virtual std::shared_ptr<const TaslakGonderimSunucusu> kisiyle() const
    {
        return {std::shared_ptr<void>(), this};
    }
    virtual Gorev<TaslakEkIcerigi> ekAl(QString id, qint64 sira) const = 0;
    // Nothing is filed unless this succeeded.
    virtual Gorev<Taslak> gonderimBaslat(QString id, QString icerikSha256) const = 0;
    virtual Gorev<Taslak> gonderimSonucuBildir(QString id, GonderimSonucuGovdesi sonuc) const = 0;
};

} // namespace kovenar
