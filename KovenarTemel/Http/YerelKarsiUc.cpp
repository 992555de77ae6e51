#include "KovenarTemel/Http/YerelKarsiUc.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QFile>
#include <QtEndian>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <optional>
#include <vector>

namespace kovenar {

namespace {

// The system hands its list out in pieces: a row can slip through while others come and go.
constexpr int enCokBakis = 3;

struct Satir
{
    AgUcu kendi;
    AgUcu karsi;
    int durum = 0;
    uid_t sahip = 0;
    bool tutuluyor = false; // by a program; without one the owner reads as root
};

// An IPv4 address may come inside an IPv6 one.
AgUcu yalin(AgUcu uc)
{
    bool dort = false;
    const quint32 v4 = uc.adres.toIPv4Address(&dort);
    if (dort)
        uc.adres = QHostAddress(v4);
    uc.adres.setScopeId({});
    return uc;
}

// "0100007F:1CCD": the address in words of 32 bits, each as this machine reads it.
AgUcu ucOku(const QByteArray& metin)
{
    const auto ayrac = metin.indexOf(':');
    const quint16 port = metin.mid(ayrac + 1).toUShort(nullptr, 16);
    std::array<quint8, 16> adres{};
    for (qsizetype i = 0; i * 8 < ayrac && i < 4; ++i) {
        const quint32 kelime = metin.mid(i * 8, 8).toUInt(nullptr, 16);
        std::memcpy(&adres[std::size_t(i) * 4], &kelime, sizeof kelime);
    }
    if (ayrac == 8)
        return {QHostAddress(qFromBigEndian<quint32>(adres.data())), port};
    return yalin({QHostAddress(adres.data()), port});
}

const std::array tablolar{u"/proc/net/tcp"_s, u"/proc/net/tcp6"_s};

std::vector<Satir> oku(const QString& tablo)
{
    QFile dosya(tablo);
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    std::vector<Satir> satirlar;
    for (const auto& satir : dosya.readAll().split('\n').mid(1)) {
        const auto alan = satir.simplified().split(' ');
        if (alan.size() > 9)
            satirlar.push_back({ucOku(alan[1]), ucOku(alan[2]), alan[3].toInt(nullptr, 16), alan[7].toUInt(),
                                alan[9] != "0"});
    }
    return satirlar;
}

bool ayni(const AgUcu& a, const AgUcu& b)
{
    return a.port == b.port && a.adres == b.adres;
}

bool guvenilir(const Satir& satir)
{
    return satir.tutuluyor && (satir.sahip == ::getuid() || satir.sahip == 0);
}

// Nothing: nobody waits for callers there.
std::optional<bool> bekleyenGuvenilir(const std::vector<Satir>& satirlar, const AgUcu& uc)
{
    const auto bekliyor = [&uc](const Satir& satir) {
        const auto& adres = satir.kendi.adres;
        return satir.durum == TCP_LISTEN && satir.kendi.port == uc.port &&
               (adres == uc.adres || adres == QHostAddress(QHostAddress::AnyIPv4) ||
                adres == QHostAddress(QHostAddress::AnyIPv6));
    };
    const auto bulunan = std::find_if(satirlar.begin(), satirlar.end(), bekliyor);
    return bulunan == satirlar.end() ? std::nullopt : std::optional(guvenilir(*bulunan));
}

// Nothing: the connection isn't listed there.
std::optional<bool> karsisiGuvenilir(const std::vector<Satir>& satirlar, const AgUcu& yerel,
                                     const AgUcu& karsi)
{
    const auto satir = std::find_if(satirlar.begin(), satirlar.end(), [&](const Satir& s) {
        return ayni(s.kendi, karsi) && ayni(s.karsi, yerel);
    });
    if (satir == satirlar.end())
        return std::nullopt;
    // Until it is taken in, a call belongs to whoever waits for it.
    const bool alinmadi =
        !satir->tutuluyor && (satir->durum == TCP_ESTABLISHED || satir->durum == TCP_SYN_RECV);
    return alinmadi ? bekleyenGuvenilir(satirlar, karsi).value_or(false) : guvenilir(*satir);
}

} // namespace

bool yerelKarsiUcGuvenilir(const AgUcu& yerel, const AgUcu& karsi)
{
    bool bos = true;
    for (int i = 0; i < enCokBakis; ++i) {
        for (const auto& tablo : tablolar) {
            const auto satirlar = oku(tablo);
            bos = bos && satirlar.empty();
            if (const auto sonuc = karsisiGuvenilir(satirlar, yalin(yerel), yalin(karsi)))
                return *sonuc;
        }
    }
    return bos;
}

bool yerelKarsiUcGuvenilir(int soket)
{
    const auto uc = [soket](auto islev) {
        sockaddr_storage ham{};
        socklen_t boy = sizeof ham;
        if (islev(soket, reinterpret_cast<sockaddr*>(&ham), &boy) != 0)
            return AgUcu{};
        // The port stands at the same place in both families.
        return AgUcu{QHostAddress(reinterpret_cast<const sockaddr*>(&ham)),
                     ntohs(reinterpret_cast<const sockaddr_in&>(ham).sin_port)};
    };
    return yerelKarsiUcGuvenilir(uc(::getsockname), uc(::getpeername));
}

bool yerelPortGuvenilir(quint16 port)
{
    const AgUcu uc{QHostAddress(QHostAddress::LocalHost), port};
    return std::ranges::all_of(
        tablolar, [&uc](const QString& tablo) { return bekleyenGuvenilir(oku(tablo), uc).value_or(true); });
}

} // namespace kovenar
