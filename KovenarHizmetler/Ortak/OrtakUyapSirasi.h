#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <functional>
#include <memory>

namespace kovenar::hizmet {

// The station's one line to the lawyer portal: a request at a time, spaced, the foreground first and in it
// owner and colleagues by turns. A document, and the background, hold up nobody else on their way. When the
// portal reports a limit, the other computers' requests are refused for a while; the owner's go on.
class OrtakUyapSirasi
{
public:
    struct Duraklama
    {
        QString kod;
        qint64 kalanMs = 0;
        bool operator==(const Duraklama&) const = default;
    };

    explicit OrtakUyapSirasi(SaatPortu& saat, qint64 aralikMs = 1'200, qint64 duraklamaMs = 1'800'000);

    // `ortakIc` of `baglam`: the request is a client computer's.
    Gorev<YerelYanit> sirayla(IstekBaglami baglam, std::function<Gorev<YerelYanit>()> islem);
    // What still waits never leaves: whoever asked for it has signed out.
    void bekleyenleriGeriCevir();
    std::size_t bekleyenSayisi() const;
    std::optional<Duraklama> duraklamaDurumu() const;

private:
    struct Hat;
    class Yer;

    Gorev<void> aralikBekle();
    void sinirsaDuraklat(const QString& kod);
    YerelYanit sinirYaniti() const;

    SaatPortu& saat_;
    const qint64 aralikMs_;
    const qint64 duraklamaMs_;
    // Shared with the callers' frames, which may be destroyed later than this.
    const std::shared_ptr<Hat> hat_;
    std::optional<qint64> sonBaslangic_;
    qint64 duraklamaBitisi_ = 0;
    QString duraklamaKodu_ = u"KOTA"_s;
};

} // namespace kovenar::hizmet
