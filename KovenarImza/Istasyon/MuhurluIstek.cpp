/*
 * Opens a computer's message with the key stored at its pairing, and seals the answer with the
 * same key. The computer's id goes into both operations, and the request's id into the answer's,
 * which ties an answer to its request.
 */
#include "KovenarImza/Istasyon/MuhurluIstek.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"

namespace kovenar::imza {

namespace {

// Of a call's body, whose large parts are single texts.
constexpr qsizetype enCokDeger = 50'000;

QByteArray kanalAnahtari(const OrtakCihazKaydi& cihaz)
{
    return OrtakKripto::base64Coz(cihaz.anahtar).value_or(QByteArray());
}

} // namespace

MuhurluIstek MuhurluIstek::ac(const OrtakIleti& ileti, const OrtakIstasyonAyari& istasyon)
{
    const auto cihazId = ileti[u"c"].metinDegeri();
    const auto cihaz = cihazId ? istasyon.cihaz(*cihazId) : std::nullopt;
    if (!cihaz)
        throw OrtakHatalari::eslesmemis();
    const QByteArray metin = ileti.ac(kanalAnahtari(*cihaz), OrtakKripto::Ek::istek(cihaz->id));
    // Values are counted on the raw text, so an overcrowded one is refused before a tree is built
    // from it.
    auto duz = OrtakIleti::kalabalik(metin, enCokDeger) ? std::nullopt : JSONDegeri::ayristir(metin);
    if (!duz || !duz->nesneDegeri())
        throw OrtakHatalari::zarf();
    // The size is that of the decrypted text, which later limits measure.
    return {*cihaz, *std::move(duz), metin.size()};
}

JsonDeger MuhurluIstek::yanitla(const OrtakIcYanit& yanit, const QByteArray& nonce) const
{
    return JsonDeger::ham(OrtakKripto::muhurluGovde(
        {{u"ok"_s, true}}, kanalAnahtari(cihaz), OrtakKripto::Ek::yanit(cihaz.id, metinYaDaBos(duz[u"id"])),
        yanit.jsonDegeri().veri(), nonce));
}

} // namespace kovenar::imza
