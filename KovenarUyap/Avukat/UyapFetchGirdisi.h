#pragma once

#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"
#include "KovenarUyap/Yanit/UyapHataSinifi.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// One request to the lawyer portal on behalf of a caller.
struct UyapFetchGirdisi
{
    UyapFetchGirdisi() = default;
    UyapFetchGirdisi(std::optional<QString> yol, const QString& yontem, std::optional<UyapJSON> govde = {},
                     std::optional<QString> refererYolu = {}, bool yazmaIstegi = false);
    // What the pass-through route was given.
    UyapFetchGirdisi(const UyapJSON& govde, const YerelIstek& istek);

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
    // Between 60 000 and 240 000.
    qint64 zamanAsimiMs = 0;
    // After this time the request must not leave any more; 0: no such limit.
    qint64 sonGecerlilik = 0;
    YerelIstek::Kapsam kapsam = YerelIstek::Kapsam::tarayici;
    std::function<bool()> istemciAyrildi = [] { return false; };

    // The read that shows whether the session lives; its name only sounds like a payment.
    static inline const QString yoklamaYolu = u"/odeme_tipleri_sorgula.ajx"_s;

    // Whether it may change something at the portal, said or not.
    bool yazmaMi() const;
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

    // The pass-through route's answer.
    UyapJSON hamJSON() const;
    // Every other operation's: {"ok": true, "data"} or {"ok": false, "expired", "status", "raw"}.
    UyapJSON yanitJSON() const;

    bool operator==(const UyapHamYanit&) const = default;
};

} // namespace kovenar::uyap
