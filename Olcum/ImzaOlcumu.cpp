/*
 * Times building and checking a CAdES signature at three content sizes, beside OpenSSL's own CMS
 * signing of the same bytes. Both use one key and certificate, made once. Our side gets a raw
 * signature computed before the loop, while OpenSSL's time includes the private key operation, so
 * the two figures do not cover equal work.
 */
#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/CmsDogrulama.h"

#include <benchmark/benchmark.h>

#include <openssl/cms.h>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

struct Imzaci
{
    // The key stands first because the certificate is made from it.
    deneme::Anahtar anahtar = deneme::anahtarUret();
    QByteArray sertifika = deneme::sertifikaYap(anahtar);
};

const Imzaci& imzaci()
{
    static const Imzaci tek;
    return tek;
}

// The sizes are 4096, 262,144 and 4,194,304 bytes.
void boylar(benchmark::internal::Benchmark* olcum)
{
    olcum->Arg(4 << 10)->Arg(256 << 10)->Arg(4 << 20)->Unit(benchmark::kMicrosecond);
}

// Everything but the card's own RSA: both phases and the check of the result.
void imzaKurVeDenetle(benchmark::State& durum)
{
    CadesBes::Girdi girdi{imzaci().sertifika, QByteArray(durum.range(0), 'x'), {}, 1'760'000'000'000};
    girdi.ayrik = true;
    // One signature serves every pass because the content and the time are fixed. The data to be
    // signed must come out the same for each copy below, or the check fails.
    const QByteArray imza =
        deneme::hamImza(imzaci().anahtar, digestInfo(girdi.ozet, CadesBes::imzalanacakVeri(girdi)));
    for ([[maybe_unused]] auto _ : durum) {
        CadesBes::Girdi g = girdi;
        g.mesajOzeti = ozetle(g.ozet, *g.icerik);
        benchmark::DoNotOptimize(CadesBes::imzalanacakVeri(g));
        const QByteArray cms = CadesBes::paketle(g, imza);
        if (!CmsDogrulama::dogrula(cms).valid)
            durum.SkipWithError("The signature does not verify");
    }
}
BENCHMARK(imzaKurVeDenetle)->Apply(boylar);

// The yardstick: what `openssl cms -sign -binary` does with the same bytes.
void opensslCmsSign(benchmark::State& durum)
{
    const QByteArray icerik(durum.range(0), 'x');
    const auto* der = reinterpret_cast<const unsigned char*>(imzaci().sertifika.constData());
    X509* sertifika = d2i_X509(nullptr, &der, long(imzaci().sertifika.size()));
    for ([[maybe_unused]] auto _ : durum) {
        // The BIO reads icerik in place without copying, so the array must outlive it.
        BIO* girdi = BIO_new_mem_buf(icerik.constData(), int(icerik.size()));
        CMS_ContentInfo* cms = CMS_sign(sertifika, imzaci().anahtar.get(), nullptr, girdi,
                                        CMS_BINARY | CMS_DETACHED | CMS_CADES);
        // Starting from null makes OpenSSL allocate the output, which is why it is freed below.
        unsigned char* cikti = nullptr;
        if (i2d_CMS_ContentInfo(cms, &cikti) <= 0)
            durum.SkipWithError("OpenSSL made no signature");
        OPENSSL_free(cikti);
        CMS_ContentInfo_free(cms);
        BIO_free(girdi);
    }
    X509_free(sertifika);
}
BENCHMARK(opensslCmsSign)->Apply(boylar);

} // namespace
