#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kok/UygulamaKoku.h"
#include "YapimNo.h"

#include <cstdio>
#include <string_view>

using namespace kovenar::arayuz;

int main(int argc, char** argv)
{
    // The updater and the packaging ask this, and see by it that the program's libraries are there.
    if (argc == 2 && argv[1] == std::string_view("--surum"))
        return std::puts(KOVENAR_SURUM) < 0;
    const ProgramSurumu surum{QStringLiteral(KOVENAR_SURUM), QStringLiteral(KOVENAR_YAPIM_NO),
                              QStringLiteral(KOVENAR_GUNCELLEME_AKISI),
                              QStringLiteral(KOVENAR_GUNCELLEME_ANAHTARI)};
    return kovenariCalistir(argc, argv, surum, [](KullaniciTercihleri& tercihler) {
        return std::make_unique<UygulamaKoku>(tercihler);
    });
}
