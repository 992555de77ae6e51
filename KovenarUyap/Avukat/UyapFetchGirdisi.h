#pragma once

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarTemel/Gorev/SeriKilit.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"
#include "KovenarUyap/Yanit/UyapHataSinifi.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// Who waits for the portal: the lawyer's requests in front of the background's, and of those the route that
// has begun.
enum class PortalOnceligi { avukat, surenArkaPlan, arkaPlan };

// The portal, held by a route of several steps: all are the same session's, and nobody's request comes
// between them that the route doesn't let pass.
struct PortalSirasi
{
    KilitTutamaci kilit;
    qint64 oturumNo = 0;
    // Of the disconnects before it.
    qint64 kesmeNo = 0;
};

// One request to the lawyer portal on behalf of a caller.
struct UyapFetchGirdisi
{
    UyapFetchGirdisi() = default;
    UyapFetchGirdisi(std::optional<QString> yol, const QString& yontem, std::optional<UyapJSON> govde = {},
                     std::optional<QString> refererYolu = {}, bool yazmaIstegi = false);
    // What the pass-through route was given, with the paths that only read.
    UyapFetchGirdisi(const UyapJSON& govde, const YerelIstek& istek,
                     const UyapSiniflama::OkumaYolu& okumaYolu);

    // Takes over who asked, and whether they still wait.
    UyapFetchGirdisi& isteyen(const YerelIstek& istek);

    // "/…" below the portal's address, or a full address.
    std::optional<QString> path;
    // Upper case.
    QString method = u"GET"_s;
    // A text goes out as it is, nothing for null, everything else as JSON.
    std::optional<UyapJSON> body;
    // Form fields; with them `body` is not used.
    std::optional<UyapJSON::Nesne> multipart;
    std::optional<QString> referer;
    // A write is never sent twice, and never for an assistant.
    bool yazma = false;
    // The operation or the recipe names it as a read. Whatever neither names may write.
    bool okur = false;
    // Between 60 000 and 240 000.
    qint64 zamanAsimiMs = 0;
    // After this time the request must not leave any more; 0: no such limit.
    qint64 sonGecerlilik = 0;
    // The log-in whose identifiers it carries: to another session they mean other cases.
    std::optional<QString> oturum;
    std::shared_ptr<PortalSirasi> sira;
    PortalOnceligi oncelik = PortalOnceligi::avukat;
    YerelIstek::Kapsam kapsam = YerelIstek::Kapsam::tarayici;
    std::function<bool()> istemciAyrildi = [] { return false; };

    // Whether it is known to write, by what it says or by its name alone.
    bool yazmaMi() const;
    // Whether it may have changed something when no answer came.
    bool degistirebilir() const { return yazma || multipart || !okur; }
};

// The multipart body's fields, by ascending key. One with a text "base64" is a file.
SayfaIstegi::Alanlar cokParcaliAlanlar(const UyapJSON::Nesne& alanlar);

// The portal's answer to one request.
struct UyapHamYanit
{
    // 401 also when the log-in page came in its place, or the page was closed.
    int status = 0;
    // Absent when the body is no JSON or null, and when the session has ended.
    std::optional<UyapJSON> json;
    std::optional<QString> text;
    bool expired = false;
    std::optional<UyapHataSinifi> uyapHata;
    // The whole body when it is no JSON.
    std::optional<QString> hamMetin;

    // A portal error comes as JSON too, often with status 200.
    bool basarili() const;
    // The pass-through route's answer.
    UyapJSON hamJSON() const;
    // Every other operation's: {"ok": true, "data"}, also with the "status" of a refusal, or {"ok": false,
    // "expired", "status", "raw"}.
    UyapJSON yanitJSON() const;

    bool operator==(const UyapHamYanit&) const = default;
};

} // namespace kovenar::uyap
