#pragma once

#include "KovenarImza/JsonDeger.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QHash>
#include <QStringList>

#include <mutex>

namespace kovenar::imza {

// What the station did for whom. For any thread; nothing throws, and null members are left out.
class OrtakKayitPortu
{
public:
    virtual ~OrtakKayitPortu() = default;
    virtual void yaz(JsonDeger::Nesne uyeler) = 0;
    // Oldest first.
    virtual QList<JSONDegeri> oku() = 0;

    // A refusal, or a job that never began: nothing came of it.
    static bool etkisizMi(const JSONDegeri& kayit);
};

// Pairs the beginnings of jobs with their ends, which come first: the log is read backwards.
class BitenIsler
{
public:
    // With the keys of those that still run.
    explicit BitenIsler(const QStringList& surenler = {});
    // True for the beginning of a job whose end was here already.
    bool basiMi(const JSONDegeri& kayit);

private:
    // An identifier is the client's choice, and may come again.
    QHash<QString, int> bitenler_;
};

// One JSON object a line, with the time "z" in front. Past 5 MiB the older file takes over what was done, and
// the rest is forgotten; past its own limit that one counts what is old by the day. Nobody can push their
// deeds out.
class DosyaOrtakKayit final : public OrtakKayitPortu
{
public:
    inline static const QString dosyaAdi = u"ortak-imza-kayit.jsonl"_s;

    // Ten busy colleagues write 25 MB of deeds a year, and one who does nothing else 1 MB an hour.
    DosyaOrtakKayit(QString dosya, SaatPortu& saat, qint64 eskiSiniri = 64 << 20)
        : dosya_(std::move(dosya))
        , saat_(saat)
        , eskiSiniri_(eskiSiniri)
    {}
    void yaz(JsonDeger::Nesne uyeler) override;
    QList<JSONDegeri> oku() override;

private:
    QString eskiDosya() const { return dosya_ + u".1"_s; }
    void devret() const;

    const QString dosya_;
    SaatPortu& saat_;
    const qint64 eskiSiniri_;
    std::mutex kilit_;
    // What was done while the disk was full.
    QByteArray yazilamayan_;
};

class BellekOrtakKayit final : public OrtakKayitPortu
{
public:
    void yaz(JsonDeger::Nesne uyeler) override;
    QList<JSONDegeri> oku() override;

private:
    std::mutex kilit_;
    QList<JSONDegeri> satirlar_;
};

} // namespace kovenar::imza
