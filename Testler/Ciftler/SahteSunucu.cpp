/*
 * Answers HTTP requests from scripts that a test queues per request name, and keeps every request
 * for later questions. An arriving request is recorded, its name picks the next script, and ver
 * turns that into a reply, a dropped connection or silence.
 */
#include "Testler/Ciftler/SahteSunucu.h"

#include <algorithm>

namespace kovenar::deneme {

namespace {

QString ad(const HTTPIstegi& istek)
{
    return istek.yontem + u' ' + istek.hedef;
}

} // namespace

SahteSunucu::SahteSunucu()
    : http_([this](HTTPIstegi istek) {
        // Recorded before the answer is chosen, so requests that get a 404, a closed connection or
        // no answer count too.
        istekler.push_back(istek);
        return ver(sec(ad(istek)));
    })
{
    http_.baslat();
}

void SahteSunucu::yanitla(const QString& istek, int durum, const JSONDegeri& govde)
{
    yanitla(istek, HTTPYaniti{durum, {{u"content-type"_s, u"application/json"_s}}, govde.veri()});
}

void SahteSunucu::yanitla(const QString& istek, HTTPYaniti yanit)
{
    yanitlar_[istek].push_back({Yanit::Tur::var, std::move(yanit)});
}

void SahteSunucu::degistir(const QString& istek, int durum, const JSONDegeri& govde)
{
    // The whole queue goes, along with answers not yet given.
    yanitlar_.remove(istek);
    yanitla(istek, durum, govde);
}

void SahteSunucu::kapat(const QString& istek)
{
    yanitlar_[istek].push_back({Yanit::Tur::kapat, {}});
}

void SahteSunucu::sus(const QString& istek)
{
    yanitlar_[istek].push_back({Yanit::Tur::sus, {}});
}

SahteSunucu::Yanit SahteSunucu::sec(const QString& istek)
{
    const auto sira = yanitlar_.find(istek);
    if (sira == yanitlar_.end())
        return {Yanit::Tur::var, {404, {}, {}}};
    Yanit yanit = sira->front();
    // With 500 and then 200 queued, the first request gets 500, the second and all later ones 200.
    // The queue never becomes empty, which front above relies on.
    if (sira->size() > 1)
        sira->pop_front();
    return yanit;
}

Gorev<HTTPYaniti> SahteSunucu::ver(Yanit yanit)
{
    if (yanit.tur == Yanit::Tur::kapat)
        throw IptalEdildi();
    if (yanit.tur == Yanit::Tur::sus) {
        // Nobody can resolve this wait, so the request stays open.
        const Bekleyis<void> hic;
        co_await hic;
    }
    co_return yanit.yanit;
}

int SahteSunucu::sayi(const QString& istek) const
{
    return int(
        std::count_if(istekler.begin(), istekler.end(), [&](const auto& i) { return ad(i) == istek; }));
}

JSONDegeri SahteSunucu::sonGovde() const
{
    // Needs at least one request to have come; a body that isn't JSON gives an empty value.
    return JSONDegeri::ayristir(son().govde.bayt).value_or(JSONDegeri());
}

} // namespace kovenar::deneme
