#include "KovenarImza/Istemci/MuhurluCagri.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakKripto.h"

namespace kovenar::imza {

namespace {

std::optional<OrtakIleti> muhurluIleti(const QByteArray& govde)
{
    try {
        const OrtakIleti ileti = OrtakIleti::govdeCoz(govde);
        if (bayrak(ileti[u"ok"]) && ileti.zarfli())
            return ileti;
    } catch (const KovenarHatasi&) {
    }
    return std::nullopt;
}

// Whether an unsealed answer is a refusal that tells the call's end.
bool kesinRet(int durum, const JSONDegeri& yanit, bool buluttan)
{
    const auto kod = yanit[u"code"].metinDegeri();
    if (!kod || yanit[u"ok"] != JSONDegeri(false))
        return false;
    // On the office network anyone can write such an answer, and a station never says "not sent" that way.
    if (bayrak(yanit[u"gonderilmedi"]) || durum == 404)
        return buluttan;
    // The unexpected may have happened after the work.
    if (*kod == OrtakHatalari::beklenmedik().kod || !(kod->startsWith("ORTAK_"_L1) || *kod == "BELIRSIZ"_L1))
        return false;
    // A repetition means that the call had arrived before. The relay calls an answer too large, not a
    // request.
    return *kod != OrtakHatalari::tekrar().kod && !(buluttan && *kod == OrtakHatalari::buyuk().kod);
}

OrtakTasimaSonucu sonuc(qint64 kod, JSONDegeri json)
{
    if (json[u"code"].metinDegeri() == "BELIRSIZ"_L1)
        json.ayarla(u"belirsiz"_s, true);
    return {kod >= 100 && kod <= 999 ? int(kod) : 502, std::move(json)};
}

} // namespace

QByteArray MuhurluCagri::muhurle(qint64 zaman, const QByteArray& nonce) const
{
    JsonDeger::Nesne duz{{u"id"_s, id},
                         {u"zaman"_s, zaman},
                         {u"yol"_s, yol},
                         {u"method"_s, method},
                         {u"govde"_s, JsonDeger::coz(govde)},
                         {u"belirtec"_s, JsonDeger::metinYaDaNull(belirtec)}};
    if (arkaPlan)
        duz.append({u"arkaPlan"_s, true});
    return OrtakKripto::muhurluGovde({{u"c"_s, cihazId}}, anahtar, OrtakKripto::Ek::istek(cihazId),
                                     JsonDeger(duz).veri(), nonce);
}

OrtakTasimaSonucu MuhurluCagri::ac(const HttpYanit& yanit) const
{
    if (const auto ileti = muhurluIleti(yanit.govde)) {
        JSONDegeri duz;
        try {
            duz = JSONDegeri::ayristir(ileti->ac(anahtar, OrtakKripto::Ek::yanit(cihazId, id)))
                      .value_or(nullptr);
        } catch (const KovenarHatasi&) {
            if (!etkili)
                throw;
        }
        if (etkili && !duz.nesneDegeri())
            throw belirsiz();
        return sonuc(duz[u"kod"].tamsayiDegeri().value_or(200), duz[u"json"]);
    }
    JSONDegeri json = JSONDegeri::ayristir(yanit.govde).value_or(nullptr);
    if (etkili && !kesinRet(yanit.durum, json, buluttan))
        throw belirsiz();
    if (!json.nesneDegeri())
        json = JSONDegeri::Nesne{{u"ok"_s, false}, {u"code"_s, OrtakHatalari::beklenmedik().kod}};
    return sonuc(yanit.durum >= 400 ? yanit.durum : 502, std::move(json));
}

KovenarHatasi MuhurluCagri::belirsiz()
{
    return OrtakHatalari::belirsiz(u"İstasyonla bağlantı işlem sırasında koptu; işlemin sonucu bilinmiyor. "
                                   u"Tekrarlamadan önce UYAP'tan kontrol edin."_s);
}

} // namespace kovenar::imza
