/*
 * Times the first CAdES signature of a freshly built signing service on a test card and splits the
 * time into the driver's part and the rest. The driver's function table is copied and chosen
 * entries are replaced with wrappers that time the real call. The card object gets the function
 * that does this as its way to load a driver. The wrappers add to one global sum, which the
 * benchmark reads when the answer is there.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteKart.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarHizmetler/Baglayicilar/ImzaBaglayicisi.h"
#include "KovenarHizmetler/Kasa/KasaPinKasasi.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"

#include <benchmark/benchmark.h>

#include <QLibrary>

using namespace kovenar;

namespace {

using Saat = std::chrono::steady_clock;

// The real driver, with a watch on each call.
CK_FUNCTION_LIST asilSurucu;
// Adding is a load followed by a store, so the sum is right only while driver calls do not
// overlap.
std::atomic<Saat::duration> karttaGecen;

template <auto Giris>
struct Saatli;
// Takes the argument types from the table entry itself, so that cagir has exactly the signature
// the entry needs.
template <class... A, CK_RV (*CK_FUNCTION_LIST::*Giris)(A...)>
struct Saatli<Giris>
{
    // The table holds plain C function pointers with no room for context; the wrapper is therefore
    // static and finds the real driver in asilSurucu.
    static CK_RV cagir(A... a)
    {
        const auto bas = Saat::now();
        const CK_RV rv = (asilSurucu.*Giris)(a...);
        karttaGecen = karttaGecen.load() + (Saat::now() - bas);
        return rv;
    }
};

template <auto... Girisler>
void saatTak(CK_FUNCTION_LIST& liste)
{
    ((liste.*Girisler = &Saatli<Girisler>::cagir), ...);
}

// Loading the library counts as card time too. The path must name a driver that can be loaded and
// exports C_GetFunctionList, as the resolved pointer is called directly.
std::shared_ptr<const imza::Pkcs11Kutuphanesi> saatliSurucu(const QString& yol)
{
    using L = CK_FUNCTION_LIST;
    const auto bas = Saat::now();
    CK_FUNCTION_LIST* liste = nullptr;
    reinterpret_cast<CK_C_GetFunctionList>(QLibrary::resolve(yol, "C_GetFunctionList"))(&liste);
    karttaGecen = karttaGecen.load() + (Saat::now() - bas);
    // The untouched copy must be in place before a wrapper runs. There is only one, so a second
    // driver would replace the first for all wrappers.
    asilSurucu = *liste;
    CK_FUNCTION_LIST saatli = *liste;
    // Entries not named here go straight to the driver, and their time falls into the rest.
    saatTak<&L::C_Initialize, &L::C_Finalize, &L::C_GetSlotList, &L::C_GetTokenInfo, &L::C_OpenSession,
            &L::C_CloseSession, &L::C_Login, &L::C_Logout, &L::C_FindObjectsInit, &L::C_FindObjects,
            &L::C_FindObjectsFinal, &L::C_GetAttributeValue, &L::C_SignInit, &L::C_Sign>(saatli);
    return std::make_shared<imza::Pkcs11Kutuphanesi>(saatli);
}

// One run, as right after the program's start: what "/esign/cades" takes, and how much of it the card takes.
void ilkCades(benchmark::State& durum)
{
    const deneme::SahteKart token;
    SistemSaati saat;
    altyapi::BellekKasasi kasa;
    HTTPIstemcisi http;
    imza::DogrudanTasiyici tasiyici(http);
    imza::AdaletEImzaIstemcisi adalet(tasiyici);
    imza::Pkcs11Kart kart(imza::SurucuKesfi::sistem(), saat, saatliSurucu);
    const QTemporaryDir klasor;
    imza::ImzaHizmeti hizmet({.kart = kart,
                              .adalet = adalet,
                              .kasa = std::make_shared<hizmet::KasaPinKasasi>(kasa),
                              .korumaDosyasi = klasor.filePath(u"pin-koruma.json"_s),
                              .saat = saat});
    hizmet::ImzaBaglayicisi baglayici(hizmet);
    // 65,536 times 'A' is valid Base64 for 49,152 zero bytes.
    const JSONDegeri istek =
        JSONDegeri::Nesne{{u"pin"_s, token.pin()}, {u"dataBase64"_s, QString(64 << 10, u'A')}};
    for ([[maybe_unused]] auto _ : durum) {
        const auto bas = Saat::now();
        const auto yanit = deneme::bekle(baglayici.isle(ImzaIslemi::cades, istek, {}));
        const std::chrono::duration<double, std::milli> hepsi = Saat::now() - bas;
        const std::chrono::duration<double, std::milli> karttaki = karttaGecen.load();
        durum.counters["kart_ms"] = karttaki.count();
        // If the whole takes 300 ms and the driver 180, this shows 120.
        durum.counters["fazlasi_ms"] = (hepsi - karttaki).count();
        if ((*yanit.govde)[u"ok"] != JSONDegeri(true))
            durum.SkipWithError("There is no signature");
    }
}
// The sum is never set back to zero and only the first signature is wanted, so there must be just
// one pass.
BENCHMARK(ilkCades)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
