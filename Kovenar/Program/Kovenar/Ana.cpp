/*
 * Starts the program, handing kovenariCalistir the version and a factory that builds the root from
 * the preferences.
 */
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kok/UygulamaKoku.h"

using namespace kovenar::arayuz;

int main(int argc, char** argv)
{
    return kovenariCalistir(argc, argv, QStringLiteral(KOVENAR_SURUM), [](KullaniciTercihleri& tercihler) {
        return std::make_unique<UygulamaKoku>(tercihler);
    });
}
