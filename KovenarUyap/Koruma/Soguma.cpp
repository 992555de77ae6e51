#include "KovenarUyap/Koruma/Soguma.h"

#include "KovenarUyap/Yanit/UyapHataSinifi.h"

#include <algorithm>

namespace kovenar::uyap {

namespace {

constexpr qint64 gun = 86'400'000;
constexpr qint64 enUzunSeri = 10;
// A clock that is only put right must not end a rest.
constexpr qint64 saatPayi = 300'000;

// 0 for every other code. The longest that a robot check can ask for is a day.
qint64 enUzun(const QString& kod)
{
    if (kod == SinifKodu::kota)
        return 3'600'000;
    if (kod == SinifKodu::robot)
        return gun;
    return kod == SinifKodu::bakim || kod == SinifKodu::cokOturum ? 900'000 : 0;
}

} // namespace

Soguma::Soguma(const std::optional<Kayit>& kayit)
{
    if (!kayit)
        return;
    if (kayit->kod && sogutur(*kayit->kod) && kayit->bitis > 0) {
        kod = kayit->kod;
        bitis = kayit->bitis;
        baslangic = kayit->baslangic;
    }
    if (kayit->robotSeri.value_or(0) > 0 && kayit->robotSon.value_or(0) > 0) {
        robotSeri = std::min(*kayit->robotSeri, enUzunSeri);
        robotSon = *kayit->robotSon;
    }
}

Soguma::Kayit Soguma::kayit() const
{
    Kayit kayit{kod, bitis, baslangic, {}, {}};
    if (robotSeri > 0) {
        kayit.robotSeri = robotSeri;
        kayit.robotSon = robotSon;
    }
    return kayit;
}

bool Soguma::sogutur(const QString& kod)
{
    return enUzun(kod) > 0;
}

bool Soguma::uygula(const QString& yeniKod, qint64 simdi)
{
    if (!sogutur(yeniKod))
        return false;
    const Soguma onceki = *this;
    const bool suruyor = aktifMi(simdi);
    qint64 sure = enUzun(yeniKod);
    if (yeniKod == SinifKodu::robot) {
        if (!suruyor || kod != yeniKod) {
            robotSeri = simdi - robotSon > gun ? 1 : std::min(robotSeri + 1, enUzunSeri);
            robotSon = simdi;
        }
        sure = std::min(qint64(1'800'000) << (robotSeri - 1), gun);
    }
    const bool oncekiKalir = suruyor && kod != yeniKod && bitis > simdi + sure;
    if (!oncekiKalir) {
        if (!suruyor || kod != yeniKod)
            baslangic = simdi;
        kod = yeniKod;
        bitis = simdi + sure;
    }
    return *this != onceki;
}

bool Soguma::aktifMi(qint64 simdi)
{
    if (kod && simdi < bitis && bitis - simdi <= enUzun(*kod) + saatPayi)
        return true;
    kod.reset();
    bitis = baslangic = 0;
    return false;
}

} // namespace kovenar::uyap
