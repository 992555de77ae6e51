#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

#include <variant>

namespace kovenar {

// What a new event begins with.
struct YeniEtkinlik
{
    QString baslangicTarih;
    std::optional<QString> baslangicSaat;
    std::optional<QString> bitisTarih;
    std::optional<QString> bitisSaat;
    bool tumGun = false;
    std::optional<QString> takvimId;

    // From a drag between two quarter hours of a day, in minutes. One that did not move is an hour long.
    static YeniEtkinlik surukleyerek(const QString& gun, int bas, int son);
    bool operator==(const YeniEtkinlik&) const = default;
};

using EtkinlikAcilisi = std::variant<YeniEtkinlik, TakvimOrnegi>;

struct EtkinlikFormHatasi
{
    QString ileti;
    bool operator==(const EtkinlikFormHatasi&) const = default;
};

// An event as the user types it: day keys, "HH:mm" and reminders as texts.
struct EtkinlikFormu
{
    enum class BitisTuru { hic, tarih, adet };
    inline static const EtkinlikFormHatasi tarihHatasi{u"Tarihleri kontrol edin."_s};
    inline static const EtkinlikFormHatasi saatHatasi{u"Saatleri SS:DD biçiminde girin."_s};

    QString baslik;
    QString takvimId;
    bool tumGun = false;
    QString basT;
    QString basS = u"09:00"_s;
    QString bitT; // of an all-day event: its last day
    QString bitS = u"10:00"_s;
    std::optional<TekrarSikligi> siklik;
    qint64 aralik = 1;
    QList<qint64> gunler; // as chosen when the event began on the weekday below; empty: that one
    qint64 gunlerinGunu = 0;
    BitisTuru bitisTur = BitisTuru::hic;
    QString tekrarBitis;
    qint64 adet = 10;
    QStringList hat{QString()}; // minutes before the start; empty for "Yok"
    QString konum;
    QString dosya;
    QString url;
    QString notlar;
    // An event that was stored with more raises them, so that saving it does not change its series.
    int enBuyukAralik = 99;
    int enBuyukAdet = 999;
    // A bit for each group of fields that the user has touched, be it that they are again as they were.
    quint32 dokunulan = 0;

    static EtkinlikFormu yeniden(const YeniEtkinlik& yeni, const QString& varsayilanTakvimId);
    // As it is stored, moved to the day of the opened occurrence.
    static EtkinlikFormu etkinlikten(const TakvimEtkinligi& e, const std::optional<QString>& gun = {});
    static qint64 zaman(QStringView gun, QStringView saat);

    // After the user has changed something.
    void dokunuldu(const EtkinlikFormu& onceki);
    // What she has never touched becomes what it is now; days with hours, and recurrence, each as a whole.
    void tazele(const EtkinlikFormu& simdiki);
    bool zamanaDokunuldu() const;
    bool zamaniAyni(const EtkinlikFormu& diger) const;
    // As if she had never touched it.
    void zamaniAl(const EtkinlikFormu& simdiki);
    // "9 Mart 2025 Pazar 10:00–11:00"
    QString zamanMetni() const;
    // The end follows, so that the event keeps its length.
    void baslangicAyarla(QString tarih, QString saat);
    // The start's weekday moves with the start.
    QList<qint64> seciliGunler() const;
    // The last chosen weekday stays.
    void gunDegistir(qint64 gun);
    QString tekrarOzeti() const;

    // The first rule that fails is the answer.
    std::variant<EtkinlikGirdisi, EtkinlikFormHatasi> girdiyeCevir() const;

    bool operator==(const EtkinlikFormu&) const = default;
};

// "günde", "haftada", …
QString tekrarBirimi(TekrarSikligi siklik);

struct HatirlatmaSecenegi
{
    QString deger;
    QString etiket;
};
const QList<HatirlatmaSecenegi>& hatirlatmaSecenekleri();
QString hatirlatmaEtiketi(qint64 dakika);

} // namespace kovenar
