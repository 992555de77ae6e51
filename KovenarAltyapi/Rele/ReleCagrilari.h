#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarAltyapi/Rele/ReleCerceveleri.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <map>

namespace kovenar::altyapi {

// The calls that run for frames of the relay, by the frame's identifier.
class ReleCagrilari
{
public:
    // The refusal of an identifier whose call still runs.
    std::optional<YerelYanit> tekrarRetti(const QString& id) const;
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

// The refusal of a frame whose body is no object.
std::optional<YerelYanit> govdeRetti(const JSONDegeri& cerceve);
// The frame of the answer, or of `buyuk` when that one is longer than `sinir`.
GidenCerceve sinirliYanit(const QString& id, YerelYanit yanit, qint64 sinir, const YerelYanit& buyuk);

} // namespace kovenar::altyapi
