#pragma once

#include <fstream>
#include <string>

namespace kovenar::deneme {

// The wrong PINs that a card has got since the last right one. In a file: the driver and the signing
// application reach the same card. Without Qt, for the driver.
struct KartSayaci
{
    static constexpr int hak = 3;

    std::string dosya;

    int yanlislar() const
    {
        int sayi = 0;
        std::ifstream(dosya) >> sayi;
        return sayi;
    }
    bool kilitli() const { return yanlislar() >= hak; }
    void isle(bool dogru) const
    {
        const int yeni = dogru ? 0 : yanlislar() + 1;
        std::ofstream(dosya) << yeni;
    }
};

} // namespace kovenar::deneme
