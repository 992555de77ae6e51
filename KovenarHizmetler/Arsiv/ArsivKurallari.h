#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"

#include <exception>

// How the archive reads the portals' answers, and the keys under which it keeps them. For any thread.
namespace kovenar::hizmet::ArsivKurallari {

// A request with "1" for this in its query gets no stored list in place of a failure.
inline const QString yalnizCanli = u"_yalnizCanli"_s;

struct Sonuc
{
    enum class Tur {
        sinir,
        basarili,
        oturumYok,
        oturumDegisti, // the request's identifier is an earlier log-in's
        diger,
    };

    Tur tur = Tur::diger;
    QString kod = {}; // of a limit

    bool basarili() const { return tur == Tur::basarili; }
    bool operator==(const Sonuc&) const = default;
};

// Which answer a caller gets: the live one, the stored one, or the failure.
struct Karar
{
    enum class Tur { canli, arsiv, hata };

    Tur tur = Tur::hata;
    std::optional<QString> uyari = {};
    bool operator==(const Karar&) const = default;
};

Sonuc sonuc(int durum, const std::optional<JSONDegeri>& govde);
// A cancellation is `diger`: it is never answered from the archive.
Sonuc hataSonucu(const std::exception_ptr& hata);
Karar karar(const Sonuc& sonuc, bool arsivVar);
QString sinirNedeni(const QString& sinirKodu);
QString uyari(const QString& sinirKodu);

bool tcGecerli(QStringView metin);
QString maske(const QString& metin);

QString sha256Hex(const QString& metin);
QString dosyaAnahtari(const QString& birim, const QString& dosyaNo);
QString belgeAnahtari(const QString& dosyaAnahtari, const QString& stabilKimlik);
QString listeAnahtari(const QString& yargiTuru, bool acik, const QString& birim, qint64 sayfa = 1);
// The key of the page behind the one with this key.
QString sonrakiSayfa(const QString& listeAnahtari);
// Whether the portal's list ends with the page under this key, for which `boy` rows were asked.
bool sonSayfaMi(const JSONDegeri& listeler, const QString& listeAnahtari, qint64 boy);
QString klasorAdi(const QByteArray& arsivAnahtari, const QString& girdi);

// A case file by what outlasts a portal session.
struct Dosya
{
    QString birimId; // the unit's name, when the portal gives no id
    QString birimAdi;
    QString dosyaNo;

    static Dosya dan(const AvukatDosyasi& dosya);
    QString anahtar() const { return dosyaAnahtari(birimId, dosyaNo); }
    // Tells case files apart as `anahtar` does, without the digest.
    QString ayirtEdici() const { return birimId + u'|' + dosyaNo; }
    bool operator==(const Dosya&) const = default;
};

// A document as its list shows it.
struct EvrakKimligi
{
    QString tur;
    QString tarih;
    QString no;
    QString aciklama;
    QString gonderen;
    std::optional<int> kimlikSira; // among those that nothing else tells apart, from 1
    QString evrakId;               // holds for one portal session
    bool operator==(const EvrakKimligi&) const = default;
};

// The documents of the lawyer portal's list, each once.
QList<EvrakKimligi> evrakKimlikleri(const JSONDegeri& liste);
// One row of the citizen portal's list.
EvrakKimligi belgeMetasi(const JSONDegeri& satir);
// The documents of either portal's list.
QList<EvrakKimligi> listedekiEvraklar(ArsivTuru tur, const JSONDegeri& liste);
QString stabilKimlik(const QString& birimAdi, const QString& dosyaNo, const EvrakKimligi& evrak);
// Whether the stable identity rests on the live id.
bool oynak(const EvrakKimligi& evrak);

// A document with its key.
struct Belge
{
    EvrakKimligi kimlik;
    QString anahtar;
    // The key is another document's too: neither is stored, and a copy under it may be either's.
    bool cakisiyor = false;

    // What the copy's sidecar says beside, because the key may be another document's in the next list: the
    // live id of a row that only its place tells apart, sender and description of one without a number.
    JSONDegeri::Nesne kunye() const;
    bool operator==(const Belge&) const = default;
};

// The keys of one whole list, in its order.
QList<Belge> belgeAnahtarlari(const Dosya& dosya, const QList<EvrakKimligi>& evraklar);
// Whether the copy with this sidecar is the document's, given its `kunye`.
bool kopyasiMi(const JSONDegeri& meta, const JSONDegeri::Nesne& kunye);

} // namespace kovenar::hizmet::ArsivKurallari
