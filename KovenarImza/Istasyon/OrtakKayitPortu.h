#pragma once

#include "KovenarImza/JsonDeger.h"
#include "KovenarTemel/Zaman/SaatPortu.h"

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
};

// One JSON object a line, with the time "z" in front; past 5 MiB the file becomes the one older file.
class DosyaOrtakKayit final : public OrtakKayitPortu
{
public:
    inline static const QString dosyaAdi = u"ortak-imza-kayit.jsonl"_s;

    DosyaOrtakKayit(QString dosya, SaatPortu& saat)
        : dosya_(std::move(dosya))
        , saat_(saat)
    {}
    void yaz(JsonDeger::Nesne uyeler) override;
    QList<JSONDegeri> oku() override;

private:
    QString eskiDosya() const { return dosya_ + u".1"_s; }

    const QString dosya_;
    SaatPortu& saat_;
    std::mutex kilit_;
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
