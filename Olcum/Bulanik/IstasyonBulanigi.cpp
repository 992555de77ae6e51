// Feeds arbitrary bytes to what a station and its client read from the network. The first byte chooses the
// reader.
#include "KovenarImza/Istasyon/MuhurluIstek.h"
#include "KovenarImza/Istemci/MuhurluCagri.h"
#include "KovenarImza/Kanal/KesifIletisi.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarImza/Kanal/OrtakUzakKurallari.h"
#include "KovenarTemel/Metin/Base64.h"

#include <cstdlib>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

// Key and nonce are fixed, so that an input which fails once fails again in the same way.
const QByteArray anahtar(32, 'k');
const QByteArray nonce(12, 'n');
const QString cihazId = u"c"_s;

// Unlike assert, it also stops a build that has NDEBUG.
void sart(bool kosul)
{
    if (!kosul)
        std::abort();
}

// The readers refuse by this error and no other.
template <class F>
bool kabul(F okuyucu)
{
    // Any other exception passes through and ends the run, which is how a wrong kind of refusal is
    // noticed.
    try {
        okuyucu();
        return true;
    } catch (const KovenarHatasi&) {
        return false;
    }
}

void datagram(const QByteArray& veri)
{
    const QString gonderen = u"10.0.0.1"_s;
    // Our own answer, when there is one, must be understood by the side that asked. After that the
    // same bytes are tried as an answer themselves.
    if (const auto yanit = KesifIletisi::kesifYaniti(veri, gonderen, u"i"_s, 7711))
        sart(KesifIletisi::bulunanAdres(*yanit, gonderen, u"i"_s).has_value());
    KesifIletisi::bulunanAdres(veri, gonderen, u"i"_s);
}

bool istekAcilir(const QByteArray& govde)
{
    // Made once, at the first call. It knows a single computer, with the key that `istek` seals
    // with.
    static const OrtakIstasyonAyari istasyon{.cihazlar = {{.id = cihazId, .anahtar = base64Yaz(anahtar)}}};
    return kabul([&] { MuhurluIstek::ac(OrtakIleti::govdeCoz(govde), istasyon); });
}

void istek(const QByteArray& veri)
{
    // Nothing made up opens; sealed by a paired computer, every JSON object does.
    sart(!istekAcilir(veri));
    const auto json = JSONDegeri::ayristir(veri);
    // Holds in both directions: with {"a":1} both sides are true, while [1] or broken text must be
    // refused although its seal is right.
    sart(istekAcilir(OrtakKripto::muhurluGovde({{u"c"_s, cihazId}}, anahtar, OrtakKripto::Ek::istek(cihazId),
                                               veri, nonce)) == (json && json->nesneDegeri()));
}

void yanit(const QByteArray& veri)
{
    const MuhurluCagri cagri{.cihazId = cihazId, .anahtar = anahtar, .etkili = true};
    try {
        // Nothing made up passes for a success.
        kabul([&] {
            // The length steers the first argument too, so that it varies with the input: 25 bytes
            // give 400. Whatever comes out must be an error code, as the bytes were not sealed
            // with the key.
            sart(cagri.ac({200, OrtakUzakKurallari::bulutYanitiCoz(int(veri.size()) * 16, veri)}).kod >= 400);
        });
    } catch (const HttpHatasi&) {
    }
    // Sealed with the right key, the bytes get past the seal to the code that reads the content.
    // Here there is no catch for HttpHatasi, so that error would end the run.
    kabul([&] {
        cagri.ac({200, OrtakKripto::muhurluGovde({{u"ok"_s, true}}, anahtar,
                                                 OrtakKripto::Ek::yanit(cihazId, {}), veri, nonce)});
    });
}

void belirtec(const QByteArray& veri)
{
    static const QList<YetkiBelirteci::AcikAnahtar> anahtarlar{
        {u"k"_s, base64Yaz(QByteArray::fromHex("302a300506032b6570032100") + QByteArray(32, '\x66'))}};
    // First the bytes as they are, then as the content of a token in the right form, which gets
    // further into the check. The 86 letters stand for a signature of 64 bytes; neither text may
    // be accepted.
    for (const QString& metin :
         {QString::fromUtf8(veri), QString(base64UrlYaz(veri) + u'.' + QString(86, u'A'))})
        sart(!kabul([&] { YetkiBelirteci::dogrula(metin, anahtarlar, 0); }));
}

void base64(const QByteArray& veri)
{
    QByteArray metin;
    base64Ekle(metin, veri);
    // Qt is the measure for the usual alphabet. The URL form has to come back as the bytes it was
    // made from.
    sart(metin == veri.toBase64() && OrtakKripto::base64Coz(base64UrlYaz(veri)) == veri);
    QByteArray okunan;
    // Compared only when our reader accepts the text, because Qt's skips letters that are not
    // base64 instead of refusing them.
    if (base64CozEkle(okunan, veri))
        sart(okunan == QByteArray::fromBase64(veri));
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* veri, size_t boy)
{
    // The place in this table is the choice made by the first byte: 7 % 5 is 2, so `yanit`.
    // Another order would send stored inputs to other readers.
    constexpr void (*okuyucular[])(const QByteArray&) = {datagram, istek, yanit, belirtec, base64};
    if (boy > 0)
        okuyucular[veri[0] % std::size(okuyucular)](
            QByteArray(reinterpret_cast<const char*>(veri + 1), qsizetype(boy - 1)));
    return 0;
}
