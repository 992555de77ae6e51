#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/Portal/SaklananVeri.h"

#include <QStringList>

// The user's own case files, from the citizen portal.
namespace kovenar {

struct VatandasOturumu
{
    // A raw text of UyapOturumDurumu.
    QString status = u"DISCONNECTED"_s;
    // While connecting: "OTURUM" an earlier session is tried, "DOSYALAR" the files come, none the user logs
    // in.
    std::optional<QString> asama;
    std::optional<qint64> dosyaSayisi;
    std::optional<JSONDegeri> sonGuncelleme;
    std::optional<QString> hata;

    static VatandasOturumu coz(const JSONDegeri& yanit);
    bool bagli() const { return status == "CONNECTED"_L1; }
    bool baglaniyor() const { return status == "CONNECTING"_L1; }
    QString durumMetni(qsizetype eldekiDosyalar) const;
    bool operator==(const VatandasOturumu&) const = default;
};

struct VatandasDosyasi
{
    QString tur;
    QString dosyaId;
    QString esasNo;
    QString birimAdi;
    QString rol; // the user's
    QString durum;
    std::optional<QString> dosyaTuru;

    static std::optional<VatandasDosyasi> coz(const JSONDegeri& deger);
    bool operator==(const VatandasDosyasi&) const = default;
};

struct VatandasDosyaListesi
{
    QList<VatandasDosyasi> dosyalar;
    std::optional<JSONDegeri> sonGuncelleme;
    // None for the portal's.
    std::optional<SaklananVeri> saklanan = {};

    static VatandasDosyaListesi coz(const JSONDegeri& yanit);
    bool operator==(const VatandasDosyaListesi&) const = default;
};

struct VatandasEvraki
{
    QString evrakId;
    QString ad;
    QString tur;
    std::optional<QString> tarih;

    static std::optional<VatandasEvraki> coz(const JSONDegeri& deger);
    bool operator==(const VatandasEvraki&) const = default;
};

using VatandasEvrakListesi = KaynakliListe<VatandasEvraki>;

struct VatandasBelgesi
{
    QString ad;
    QString mime;
    QByteArray veri;

    // `yedekAd`: the name of a document that comes without one.
    static std::optional<VatandasBelgesi> coz(const JSONDegeri& yanit, const QString& yedekAd);
    bool operator==(const VatandasBelgesi&) const = default;
};

namespace VatandasKurallari {

// While the user logs in, the state is asked for this often, and for no longer than this.
inline constexpr qint64 yoklamaAraligiMs = 3'000;
inline constexpr qint64 girisSuresiMs = 360'000;
// Shown at first, and added with each step.
inline constexpr int sayfaBoyu = 50;
inline constexpr int ilkEvrakSayisi = 25;

inline const QString kaynakMetni =
    u"Taraf olduğunuz dava, icra ve arabuluculuk dosyalarınız UYAP Vatandaş'tan, e-Devlet girişinizle gelir. Kovenar yalnız okur; şifreniz Kovenar'a gelmez."_s;
inline const QString girisMetni =
    u"Bu bilgisayarda açılan pencerede e-Devlet'e T.C. kimlik numaranız ve şifrenizle giriş yapın; gerekiyorsa telefonunuzdan onaylayın. Giriş bitince pencere kendiliğinden kapanır ve dosyalarınız buraya gelir."_s;
inline const QString tanitimMetni =
    u"Taraf olduğunuz dava, icra ve arabuluculuk dosyalarınızı UYAP Vatandaş'tan getirir. Giriş bu bilgisayarda, e-Devlet'in kendi sayfasında yapılır; şifreniz Kovenar'a gelmez. Yalnız okuma yapılır."_s;
inline const QString oturumKontrolMetni =
    u"Bu bilgisayarda açık kalan e-Devlet oturumunuz kontrol ediliyor; geçerliyse dosyalarınız kendiliğinden gelir. Süresi dolmuşsa yeniden giriş yapmanız istenir."_s;
inline const QString asistanMetni =
    u"Asistanınıza “UYAP Vatandaş dosyalarımı listele” ya da “şu dosyadaki son kararı oku” diyebilirsiniz; asistanınız yalnız okur."_s;

// The kinds that occur, for the filter.
QStringList turler(const QList<VatandasDosyasi>& dosyalar);
// An empty kind means all.
QList<VatandasDosyasi> dosyaAra(const QList<VatandasDosyasi>& dosyalar, const QString& sorgu,
                                const QString& tur);
QList<VatandasEvraki> evrakAra(const QList<VatandasEvraki>& evraklar, const QString& sorgu);

} // namespace VatandasKurallari

} // namespace kovenar
