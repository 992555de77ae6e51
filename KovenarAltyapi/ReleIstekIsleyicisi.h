#pragma once

#include "KovenarAlan/IstekBaglami.h"
#include "KovenarAltyapi/ReleCerceveleri.h"
#include "KovenarTemel/GorevKapsami.h"

#include <map>

namespace kovenar::altyapi {

// The calls that run for frames of the relay, by the frame's identifier.
class ReleCagrilari
{
public:
    bool suruyorMu(const QString& id) const { return aktif_.contains(id); }
    std::size_t sayi() const { return aktif_.size(); }
    // Runs the call and resolves `yanit` with its answer; the identifier stays taken until the call ends.
    GorevTutamaci baslat(const QString& id, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit);
    // Frees all identifiers at once; the calls end when they can.
    void tumunuIptalEt();

private:
    struct Is
    {
        quint64 no = 0;
        GorevTutamaci tutamac;
    };
    Gorev<void> yurut(QString id, quint64 no, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit);

    std::map<QString, Is> aktif_;
    quint64 sonNo_ = 0;
    GorevKapsami kapsam_;
};

// Runs the requests that the maker's server pushes down the relay against the local API: two at once,
// and only what an assistant connection may do.
class ReleIstekIsleyicisi
{
public:
    // Path with query, body (POST) or none (GET), background flag.
    using YerelCagri =
        std::function<Gorev<YerelYanit>(QString yol, std::optional<JSONDegeri> govde, bool arkaPlan)>;

    ReleIstekIsleyicisi(SaatPortu& saat, qint64 zamanAsimi, YerelCagri yerelCagri);

    // Nothing when the frame has no usable identifier: no answer goes back.
    Gorev<std::optional<GidenCerceve>> isle(JSONDegeri cerceve);
    void tumunuIptalEt() { cagrilar_.tumunuIptalEt(); }
    std::size_t aktifSayisi() const { return cagrilar_.sayi(); }

    // The answer in place of one that is too large for the relay.
    static const YerelYanit& yanitBuyuk();

private:
    std::optional<YerelYanit> kabulEt(const QString& id, const JSONDegeri& cerceve) const;
    Gorev<YerelYanit> zamanliCagir(QString id, JSONDegeri cerceve);

    SaatPortu& saat_;
    qint64 zamanAsimi_;
    YerelCagri yerelCagri_;
    ReleCagrilari cagrilar_;
};

// The same for the office station's traffic: four paths, no time limit.
class ReleOrtakIsleyicisi
{
public:
    using Islem = std::function<Gorev<YerelYanit>(QString yol, std::optional<JSONDegeri> govde)>;

    // None closes the station to the relay; running requests keep the operation they started with.
    void isleyiciAyarla(Islem islem) { isleyici_ = std::move(islem); }
    Gorev<std::optional<GidenCerceve>> isle(JSONDegeri cerceve);
    void tumunuIptalEt() { cagrilar_.tumunuIptalEt(); }
    std::size_t aktifSayisi() const { return cagrilar_.sayi(); }

private:
    std::optional<YerelYanit> kabulEt(const QString& id, const JSONDegeri& cerceve) const;

    Islem isleyici_;
    ReleCagrilari cagrilar_;
};

} // namespace kovenar::altyapi
