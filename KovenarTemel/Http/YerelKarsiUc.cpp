#include "KovenarTemel/Http/YerelKarsiUc.h"

#include <linux/inet_diag.h>
#include <linux/netlink.h>
#include <linux/sock_diag.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <optional>

namespace kovenar {

namespace {

AgUcu ucOku(int soket, int (*oku)(int, sockaddr*, socklen_t*))
{
    sockaddr_storage ham{};
    socklen_t boy = sizeof ham;
    if (oku(soket, reinterpret_cast<sockaddr*>(&ham), &boy) != 0)
        return {};
    // The port stands at the same place in both families.
    return {QHostAddress(reinterpret_cast<const sockaddr*>(&ham)),
            ntohs(reinterpret_cast<const sockaddr_in&>(ham).sin_port)};
}

// An IPv4 address may come inside an IPv6 one.
sa_family_t adresYaz(const QHostAddress& adres, __be32 (&alan)[4])
{
    bool dort = false;
    alan[0] = htonl(adres.toIPv4Address(&dort));
    if (dort)
        return AF_INET;
    const Q_IPV6ADDR alti = adres.toIPv6Address();
    std::memcpy(alan, &alti, sizeof alan);
    return AF_INET6;
}

// What the system knows of one socket; it takes as long with thousands of others. With nobody at the other
// end it is the one that waits for callers. Nothing: there is none.
std::optional<inet_diag_msg> sor(const AgUcu& kendi, const AgUcu& karsi = {})
{
    struct
    {
        nlmsghdr baslik;
        inet_diag_req_v2 soru;
    } istek{};
    istek.baslik = {sizeof istek, SOCK_DIAG_BY_FAMILY, NLM_F_REQUEST, 0, 0};
    auto& kimlik = istek.soru.id;
    if (karsi.port != 0)
        adresYaz(karsi.adres, kimlik.idiag_dst);
    istek.soru.sdiag_family = quint8(adresYaz(kendi.adres, kimlik.idiag_src));
    istek.soru.sdiag_protocol = IPPROTO_TCP;
    kimlik.idiag_sport = htons(kendi.port);
    kimlik.idiag_dport = htons(karsi.port);
    kimlik.idiag_cookie[0] = kimlik.idiag_cookie[1] = INET_DIAG_NOCOOKIE;

    struct
    {
        nlmsghdr baslik;
        inet_diag_msg uc;
    } yanit{};
    const int soket = ::socket(AF_NETLINK, SOCK_DGRAM | SOCK_CLOEXEC, NETLINK_SOCK_DIAG);
    const bool geldi = ::send(soket, &istek, sizeof istek, 0) == sizeof istek &&
                       ::recv(soket, &yanit, sizeof yanit, MSG_DONTWAIT) == sizeof yanit;
    ::close(soket);
    const bool buUc = geldi && yanit.baslik.nlmsg_type == SOCK_DIAG_BY_FAMILY &&
                      yanit.uc.id.idiag_dport == kimlik.idiag_dport;
    return buUc ? std::optional(yanit.uc) : std::nullopt;
}

// A system that was built without these answers denies every socket, also one that waits here.
bool sistemSoyler()
{
    static const bool soyler = [] {
        const int soket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in adres{};
        adres.sin_family = AF_INET;
        adres.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const bool bekliyor =
            ::bind(soket, reinterpret_cast<sockaddr*>(&adres), sizeof adres) == 0 && ::listen(soket, 1) == 0;
        const bool sonuc = !bekliyor || sor(ucOku(soket, ::getsockname));
        ::close(soket);
        return sonuc;
    }();
    return soyler;
}

// An end that no program holds reads as root's.
bool guvenilir(const inet_diag_msg& uc)
{
    return uc.idiag_inode != 0 && (uc.idiag_uid == ::getuid() || uc.idiag_uid == 0);
}

} // namespace

bool yerelKarsiUcGuvenilir(const AgUcu& yerel, const AgUcu& karsi)
{
    auto uc = sor(karsi, yerel);
    // Until it is taken in, a call belongs to whoever waits for it.
    if (uc && uc->idiag_inode == 0 && (uc->idiag_state == TCP_ESTABLISHED || uc->idiag_state == TCP_SYN_RECV))
        uc = sor(karsi);
    return uc ? guvenilir(*uc) : !sistemSoyler();
}

bool yerelKarsiUcGuvenilir(int soket)
{
    return yerelKarsiUcGuvenilir(ucOku(soket, ::getsockname), ucOku(soket, ::getpeername));
}

bool yerelPortGuvenilir(quint16 port)
{
    const auto bekleyen = sor({QHostAddress(QHostAddress::LocalHost), port});
    return !bekleyen || guvenilir(*bekleyen);
}

} // namespace kovenar
