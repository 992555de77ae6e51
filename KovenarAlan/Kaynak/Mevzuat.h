#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

struct Kanun
{
    QString no;
    QString ad;
    std::optional<QString> kisaltma;
    qint64 maddeSayisi = 0;

    static std::optional<Kanun> coz(const JSONDegeri& deger);
    QString bilgiSatiri() const;
    bool operator==(const Kanun&) const = default;
};

struct KanunMaddesi
{
    QString id;
    QString maddeNo; // "49", "68/a"
    std::optional<QString> baslik;
    QString icerik;

    static std::optional<KanunMaddesi> coz(const JSONDegeri& deger);
    QString baslikMetni() const;
    bool operator==(const KanunMaddesi&) const = default;
};

struct KanunAyrintisi
{
    Kanun kanun;
    QList<KanunMaddesi> maddeler;

    static std::optional<KanunAyrintisi> coz(const JSONDegeri& deger);
    bool operator==(const KanunAyrintisi&) const = default;
};

// One hit of the article search.
struct MaddeAramaSonucu
{
    QString id;
    QString kanunNo;
    QString kanunAd;
    std::optional<QString> kisaltma;
    QString maddeNo;
    std::optional<QString> baslik;
    QString ozet;
    std::optional<double> skor;

    static std::optional<MaddeAramaSonucu> coz(const JSONDegeri& deger);
    QString baslikMetni() const;
    QString kanunMetni() const;
    bool operator==(const MaddeAramaSonucu&) const = default;
};

// The text of one article.
struct MaddeMetni
{
    QString id;
    QString kanunNo;
    QString kanunAd;
    std::optional<QString> kisaltma;
    QString maddeNo;
    std::optional<QString> baslik;
    QString icerik;

    // `yedekId` stands in when the answer has no identifier of its own.
    static std::optional<MaddeMetni> coz(const JSONDegeri& deger, const QString& yedekId);
    QString baslikMetni() const;
    QString kanunSatiri() const;
    QString atif() const;
    bool operator==(const MaddeMetni&) const = default;
};

// "Türk Borçlar Kanunu (6098) m.49"
QString maddeAtfi(const QString& kanunAd, const QString& kanunNo, const QString& maddeNo);

// What the detail pane opens: a decision, or an article by its identifier or as "TBK:49".
struct KaynakRef
{
    enum class Tur { karar, madde };

    Tur tur = Tur::karar;
    QString id;
    bool operator==(const KaynakRef&) const = default;
};

inline size_t qHash(const KaynakRef& ref, size_t tohum = 0)
{
    return qHashMulti(tohum, int(ref.tur), ref.id);
}

} // namespace kovenar
