// Feeds arbitrary bytes to everything that reads what others wrote. The first byte chooses the reader.
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Http/HTTPAyristirici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <cstdlib>

using namespace kovenar;

namespace {

void belge(const QByteArray& xml)
{
    // Refusing the bytes is a good outcome. Only a document that was accepted goes on to be
    // written and read again.
    const auto okunan = uyap::UdfBelgeOkuyucu::oku(xml);
    // What could be read must be readable again after it was saved.
    if (okunan && !uyap::UdfBelgeOkuyucu::oku(uyap::UdfXmlYazici::yaz(*okunan)))
        std::abort();
}

// The results are dropped: these readers take the same container, and what counts is that each one
// comes back from any bytes.
void kapsayici(const QByteArray& udf)
{
    imza::Udf::dosyalar(udf);
    uyap::UdfOkuyucu::duzMetin(udf);
    uyap::UdfBelgeOkuyucu::okuUdf(udf);
    uyap::udfImzaBoyutu(udf);
}

// These say by an exception that they cannot read it.
void imzalar(const QByteArray& der)
{
    // The first refusal ends this block, so the later calls see only what the earlier ones let
    // through.
    try {
        imza::CmsDogrulama::dogrula(der);
        imza::CmsDogrulama::imzaciSertifikasi(der);
        imza::CmsDogrulama::icerikEkle(der, "içerik", true);
    } catch (const std::exception&) {
    }
    // A block of its own, so that bytes refused as a signature still reach the certificate reader.
    try {
        imza::X509Ayrintisi::oku(der);
    } catch (const std::exception&) {
    }
}

void json(const QByteArray& metin)
{
    // The comparison is with the first written form and not with the input, whose spacing may
    // differ. Writing what was read from our own output must give the same bytes.
    if (const auto deger = JSONDegeri::ayristir(metin)) {
        const QByteArray yazilan = deger->veri();
        if (JSONDegeri::oku(yazilan).veri() != yazilan)
            std::abort();
    }
}

// In pieces, as a socket gives it.
void istek(const QByteArray& baytlar)
{
    using Durum = http_ic::HTTPAyristirici::Durum;
    // The body's limit is set only once the header is complete, as a server would do.
    http_ic::HTTPAyristirici ayristirici(2048, 20);
    QByteArray gelen;
    Durum durum = Durum::eksik;
    // Steps of 61 bytes cut lines at odd places: 130 bytes come as 61, 61 and 8. The loop ends as
    // soon as the request is complete or refused.
    for (qsizetype yer = 0; yer < baytlar.size() && durum == Durum::eksik; yer += 61) {
        durum = ayristirici.oku(gelen += baytlar.mid(yer, 61));
        // The piece that ended the header may hold the start of the body, or all of it, so the
        // parser is asked again before more bytes are added.
        if (durum == Durum::baslikTamam) {
            ayristirici.govdeSiniri(512);
            durum = ayristirici.oku(gelen);
        }
        // Header and body together may not pass 4096 bytes while the parser still asks for more;
        // otherwise a sender could make the buffer grow without end.
        if (durum == Durum::eksik && gelen.size() > 4096)
            std::abort();
    }
    if (durum == Durum::tamam && ayristirici.istegiAl().govde.bayt.size() > 512)
        std::abort();
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* veri, size_t boy)
{
    // Without a first byte there is nothing to choose a reader by.
    if (boy == 0)
        return 0;
    const QByteArray girdi(reinterpret_cast<const char*>(veri + 1), qsizetype(boy - 1));
    // The remainder lets every first byte reach a reader: 7 % 5 is 2, which is `imzalar`.
    switch (veri[0] % 5) {
    case 0:
        belge(girdi);
        break;
    case 1:
        kapsayici(girdi);
        break;
    case 2:
        imzalar(girdi);
        break;
    case 3:
        json(girdi);
        break;
    case 4:
        istek(girdi);
        break;
    }
    return 0;
}
