#include "KovenarAlan/Yanit/YazmaHukmu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"

#include <algorithm>

namespace kovenar {

namespace {

using enum YazmaHukmu;

bool retMi(int durum)
{
    return durum >= 400 && durum < 500;
}

bool basariliMi(int durum)
{
    return durum >= 200 && durum < 300;
}

// Only these say nothing: an empty list or a bare value is an answer.
bool susuyor(const JSONDegeri& yanit)
{
    return yanit.nullMu() || yanit == JSONDegeri(JSONDegeri::Nesne()) || yanit == JSONDegeri(QString());
}

// In maintenance, and without a session, the portal may have taken it all the same.
bool acikBirakir(const QString& sinif)
{
    return sinif == "BAKIM"_L1 || sinif == "OTURUM"_L1;
}

// What a failure on this side of the portal proves: its marks, or a refusal, which sends nothing.
std::optional<YazmaHukmu> isaretten(const QString& kod, int durum, bool belirsizdir, bool gonderilmemistir)
{
    if (belirsizdir || kod == "BELIRSIZ"_L1)
        return belirsiz;
    return gonderilmemistir || retMi(durum) ? std::optional(gonderilmedi) : std::nullopt;
}

} // namespace

YazmaHukmu yazmaHukmu(int durum, const std::optional<JSONDegeri>& govde, const QString& hataSinifi)
{
    if (retMi(durum))
        return reddedildi;
    const JSONDegeri yanit = govde.value_or(nullptr);
    const qint64 icteki = yanit[u"status"].tamsayiDegeri().value_or(0);
    if (!basariliMi(durum) || (icteki >= 500 && icteki < 600) || susuyor(yanit) || acikBirakir(hataSinifi))
        return belirsiz;
    if (!YanitBicimi::hata(yanit) && hataSinifi.isEmpty() && yanit != JSONDegeri(false))
        return yapildi;
    // Both a success and an error prove nothing.
    return yanit[u"success"] == JSONDegeri(true) ? belirsiz : reddedildi;
}

YazmaHukmu yazmaHukmu(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(nullptr);
    if (const auto hukum = isaretten(metinYaDaBos(govde[u"code"]), yanit.durum, bayrak(govde[u"belirsiz"]),
                                     bayrak(govde[u"gonderilmedi"])))
        return *hukum;
    if (!basariliMi(yanit.durum))
        return belirsiz;
    if (const auto& tekler = govde[u"sonuclar"].nesne(); !tekler.isEmpty()) {
        YazmaHukmu enIyisi = belirsiz;
        for (const auto& [ad, tek] : tekler)
            enIyisi = std::min(enIyisi, yazmaHukmu(YerelYanit::tamam(tek)));
        return enIyisi;
    }
    // The pass-through route calls the portal's own answer "json".
    const auto portalin = uyeVarsa(govde, govde.uye(u"json") ? u"json" : u"data");
    const auto durum = govde[u"status"].tamsayiDegeri();
    if (!portalin && !durum)
        return govde[u"ok"] == JSONDegeri(false) ? reddedildi : yapildi;
    return yazmaHukmu(int(durum.value_or(200)), portalin, metinYaDaBos(govde[u"uyapHata"][u"kod"]));
}

YazmaHukmu yazmaHukmu(const std::exception& hata)
{
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    if (!bizim)
        return belirsiz;
    const auto isaretli = [&](const QString& ad) { return bizim->ayrinti.value(ad) == "true"_L1; };
    return isaretten(bizim->kod, bizim->httpDurum, isaretli(u"belirsiz"_s), isaretli(u"gonderilmedi"_s))
        .value_or(belirsiz);
}

} // namespace kovenar
