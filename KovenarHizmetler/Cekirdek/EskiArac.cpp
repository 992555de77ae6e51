/*
 * Asks a local port for its health answer and judges from the JSON fields whether an older agent
 * is running there. ara makes the request and passes the parsed body to tani; a refused port
 * check, a transport error, an oversized body or unreadable JSON all give nullopt.
 */
#include "KovenarHizmetler/Cekirdek/EskiArac.h"

#include "KovenarAltyapi/UygulamaKimligi.h"
#include "KovenarTemel/Http/YerelKarsiUc.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::hizmet {

namespace {

// Any program may listen there, and what it says fills the window.
constexpr qsizetype enUzunYanit = 1024 * 1024;
constexpr int enUzunSurum = 40;

} // namespace

Gorev<std::optional<QString>> EskiArac::ara(HTTPIstemciPortu& http, int port)
{
    // Another user's agent is not in this one's way.
    if (!yerelPortGuvenilir(quint16(port)))
        co_return std::nullopt;
    GidenIstek istek;
    istek.adres = u"http://127.0.0.1:%1/health?probe=0"_s.arg(port);
    // The total limit also ends an answer that trickles in without ever falling silent.
    istek.sessizlikSiniri = istek.toplamSinir = std::chrono::seconds(2);
    try {
        const auto yanit = co_await http.gonder(istek);
        const auto govde =
            yanit.govde.size() <= enUzunYanit ? JSONDegeri::ayristir(yanit.govde) : std::nullopt;
        co_return govde ? tani(*govde) : std::nullopt;
    } catch (const TasimaHatasi&) {
        co_return std::nullopt;
    }
}

std::optional<QString> EskiArac::tani(const JSONDegeri& yanit)
{
    // The family name alone is not enough: an answer that also carries either of these two marks
    // is not taken for an older agent.
    if (yanit[u"name"].metinDegeri() != altyapi::UygulamaKimligi::urunAilesi ||
        yanit[u"uygulama"].metinDegeri() == u"kovenar"_s || yanit[u"marka"].metinDegeri() == u"tarsimvel"_s)
        return std::nullopt;
    const auto surum = yanit[u"version"].metinDegeri();
    return surum ? u"Kovenar Aracı "_s + ilkGorunur(*surum, enUzunSurum).toString() : u"Kovenar Aracı"_s;
}

} // namespace kovenar::hizmet
