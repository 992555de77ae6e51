#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kok/UygulamaKoku.h"
#include "YapimNo.h"

using namespace kovenar::arayuz;

int main(int argc, char** argv)
{
    const ProgramSurumu surum{QStringLiteral(KOVENAR_SURUM), QStringLiteral(KOVENAR_YAPIM_NO)};
    return kovenariCalistir(argc, argv, surum, [](KullaniciTercihleri& tercihler) {
        return std::make_unique<UygulamaKoku>(tercihler);
    });
}
