/*
 * Speaks HTTP/1.1 to a port of this computer over one blocking connection. gonder connects when
 * there is none, and yanitOku takes one answer at a time; bytes beyond it wait in gelen_ for the
 * next call. birak closes the socket and drops them, so the next gonder starts afresh.
 */
#include "Arayan.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <utility>

namespace kovenar::olcum {

// The source keeps -1, so its birak can't close the socket that now belongs here.
Arayan::Arayan(Arayan&& diger) noexcept
    : port_(diger.port_)
    , soket_(std::exchange(diger.soket_, -1))
{}

bool Arayan::baglan()
{
    soket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in adres{};
    adres.sin_family = AF_INET;
    adres.sin_port = htons(port_);
    adres.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // Short requests leave at once instead of waiting to be joined.
    const int acik = 1;
    ::setsockopt(soket_, IPPROTO_TCP, TCP_NODELAY, &acik, sizeof acik);
    return ::connect(soket_, reinterpret_cast<const sockaddr*>(&adres), sizeof adres) == 0;
}

bool Arayan::gonder(std::string_view bayt)
{
    if (soket_ < 0 && !baglan())
        return false;
    while (!bayt.empty()) {
        // MSG_NOSIGNAL makes a closed peer an error instead of a deadly SIGPIPE.
        const ssize_t giden = ::send(soket_, bayt.data(), bayt.size(), MSG_NOSIGNAL);
        if (giden <= 0)
            return false;
        bayt.remove_prefix(std::size_t(giden));
    }
    return true;
}

bool Arayan::oku()
{
    std::array<char, 16 * 1024> tampon;
    const ssize_t okunan = ::recv(soket_, tampon.data(), tampon.size(), 0);
    if (okunan <= 0)
        return false;
    gelen_.append(tampon.data(), std::size_t(okunan));
    return true;
}

int Arayan::yanitOku()
{
    constexpr std::string_view boyAdi = "ength: "; // of "content-length", however it is written
    std::size_t baslikSonu = 0;
    while ((baslikSonu = gelen_.find("\r\n\r\n")) == std::string::npos) {
        if (!oku())
            return 0;
    }
    const std::size_t boyYeri = gelen_.find(boyAdi);
    // A match in the body, or none (npos), isn't before baslikSonu and gives length 0.
    const std::size_t boy = boyYeri < baslikSonu ? std::stoul(gelen_.substr(boyYeri + boyAdi.size(), 12)) : 0;
    // In "HTTP/1.1 200 OK" the three digits begin at index 9.
    const int durum = std::stoi(gelen_.substr(9, 3));
    while (gelen_.size() < baslikSonu + 4 + boy) {
        if (!oku())
            return 0;
    }
    govde.assign(gelen_, baslikSonu + 4, boy);
    gelen_.erase(0, baslikSonu + 4 + boy);
    return durum;
}

void Arayan::birak()
{
    if (soket_ >= 0)
        ::close(std::exchange(soket_, -1));
    gelen_.clear();
}

// Each line in `ek` must bring its own "\r\n".
std::string istekBasligi(std::string_view yontem, std::string_view hedef, std::string_view ek,
                         std::size_t govdeBoyu)
{
    std::string baslik(yontem);
    baslik.append(" ").append(hedef).append(" HTTP/1.1\r\n").append(ek);
    if (govdeBoyu > 0)
        baslik += "content-type: application/json\r\ncontent-length: " + std::to_string(govdeBoyu) + "\r\n";
    return baslik + "\r\n";
}

} // namespace kovenar::olcum
