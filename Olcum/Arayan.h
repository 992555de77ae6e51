#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace kovenar::olcum {

// One caller of a server on this computer, with as little work of its own as can be.
class Arayan
{
public:
    explicit Arayan(std::uint16_t port)
        : port_(port)
    {}
    Arayan(Arayan&& diger) noexcept;
    Arayan& operator=(Arayan&&) = delete;
    ~Arayan() { birak(); }

    // Connects first when there is no connection. False when the server does not take it all.
    bool gonder(std::string_view bayt);
    // The next answer; its body is in `govde`. 0 when there is none.
    int yanitOku();
    // Leaves, whatever is on its way.
    void birak();

    std::string govde;

private:
    bool baglan();
    bool oku();

    std::uint16_t port_;
    int soket_ = -1;
    std::string gelen_;
};

// `ek` are further header lines, each with its line end.
std::string istekBasligi(std::string_view yontem, std::string_view hedef, std::string_view ek,
                         std::size_t govdeBoyu = 0);

} // namespace kovenar::olcum
