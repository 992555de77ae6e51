#include "Deneme/Sunucu/TebligatBolumu.h"

#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::deneme {

TebligatBolumu::TebligatBolumu(const SahteUets& uets, SaatPortu& saat)
    : uets_(uets)
    , saat_(saat)
{
    esitle();
}

void TebligatBolumu::esitle()
{
    kayitli_.tebligatlar.clear();
    for (const SahteUets::Tebligat& t : uets_.kutu())
        kayitli_.tebligatlar.append(t.kayit());
    const qint64 simdi = saat_.simdiMs();
    durum_.uets = {simdi, simdi, u"tamam"_s, kayitli_.tebligatlar.size()};
    durum_.durusma = {simdi, simdi, u"tamam"_s, {}};
}

std::optional<Cevap> TebligatBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const QString uc = istek.yontem + u' ' + istek.yol();
    if (uc == u"GET /tebligat/kayitli")
        return Cevap{200, jsonYap(kayitli_)};
    if (uc == u"GET /esitleme/durum")
        return Cevap{200, jsonYap(durum_)};
    if (uc == u"PUT /esitleme/ayar") {
        // Stored and reported alone; a request to synchronise runs whatever its value.
        durum_.acik = bayrak(govde[u"acik"]);
        return Cevap{};
    }
    // nullopt tells the caller that the request is not for this section.
    if (uc != u"POST /esitleme/simdi")
        return std::nullopt;
    esitle();
    return Cevap{200, jsonYap(EsitlemeSonucu{u"tamam"_s, u"tamam"_s})};
}

} // namespace kovenar::deneme
