/*
 * Opens real loopback TCP connections within the test process and asks whether the other end of a
 * socket, or the listener on a port, belongs to a trusted user. A Hat connects a client to a
 * listener on construction; kabulEt then takes the accepted end, after which either side can be
 * asked about the other. Another user is played by changing a socket's owner with fchown, which
 * needs root.
 */
#include "KovenarTemel/Http/YerelKarsiUc.h"
#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QTcpServer>
#include <QTcpSocket>

#include <unistd.h>

using namespace kovenar;

namespace {

// Must differ from 0, the only user id under which the last test runs.
constexpr uid_t yabanci = 65'533;

struct Hat
{
    explicit Hat(QHostAddress::SpecialAddress dinlenen, QHostAddress::SpecialAddress aranan)
    {
        EXPECT_TRUE(sunucu.listen(dinlenen));
        arayan.connectToHost(QHostAddress(aranan), sunucu.serverPort());
        // The kernel completes the handshake from the listen backlog, so this succeeds before
        // kabulEt is called.
        EXPECT_TRUE(arayan.waitForConnected());
    }
    void kabulEt()
    {
        EXPECT_TRUE(sunucu.waitForNewConnection(5000));
        kabul.reset(sunucu.nextPendingConnection());
    }
    static bool guvenilir(const QAbstractSocket& soket)
    {
        return yerelKarsiUcGuvenilir(int(soket.socketDescriptor()));
    }

    QTcpServer sunucu;
    QTcpSocket arayan;
    // The server is the QObject parent of the socket it hands out. Declared after sunucu, this
    // pointer is destroyed first and deletes the socket while its parent lives; in the other order
    // both would delete it.
    std::unique_ptr<QTcpSocket> kabul;
};

} // namespace

TEST(YerelKarsiUc, BuKullanicininProgramiHerAdrestenGuvenilir)
{
    // Any listens on IPv4 and IPv6 at once, so the same listener is reached through both loopback
    // addresses.
    for (const auto& [dinlenen, aranan] : {std::pair{QHostAddress::LocalHost, QHostAddress::LocalHost},
                                           {QHostAddress::LocalHostIPv6, QHostAddress::LocalHostIPv6},
                                           {QHostAddress::Any, QHostAddress::LocalHost},
                                           {QHostAddress::Any, QHostAddress::LocalHostIPv6}}) {
        SCOPED_TRACE(testing::Message() << int(dinlenen) << " " << int(aranan));
        Hat hat(dinlenen, aranan);
        EXPECT_TRUE(Hat::guvenilir(hat.arayan)) << "not accepted yet";
        hat.kabulEt();
        EXPECT_TRUE(Hat::guvenilir(hat.arayan));
        EXPECT_TRUE(Hat::guvenilir(*hat.kabul));
    }
}

// The system writes root as the owner of such an end.
TEST(YerelKarsiUc, KapananUcKimseninDegildir)
{
    Hat hat(QHostAddress::LocalHost, QHostAddress::LocalHost);
    hat.kabulEt();
    // abort closes the descriptor at once, without the wait for pending data that an orderly close
    // allows.
    hat.arayan.abort();
    EXPECT_FALSE(Hat::guvenilir(*hat.kabul));
}

TEST(YerelKarsiUc, BaskaKullanicininProgramiGuvenilmez)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "Only root can hand a socket to another user.";
    // A group of -1 leaves the group as it is and changes the owner only.
    const auto ver = [](qintptr soket) { ASSERT_EQ(::fchown(int(soket), yabanci, gid_t(-1)), 0); };

    Hat hat(QHostAddress::LocalHost, QHostAddress::LocalHost);
    EXPECT_TRUE(yerelPortGuvenilir(hat.sunucu.serverPort()));
    ver(hat.sunucu.socketDescriptor());
    EXPECT_FALSE(yerelPortGuvenilir(hat.sunucu.serverPort()));
    // Nobody has accepted yet, so the answer rests on the listener, which was just given away.
    EXPECT_FALSE(Hat::guvenilir(hat.arayan)) << "not accepted yet";
    hat.kabulEt();
    // The accepted socket has a descriptor of its own and is handed over separately. The client
    // still belongs to this user, so the accepted end goes on trusting it until the client is
    // given away too.
    ver(hat.kabul->socketDescriptor());
    EXPECT_FALSE(Hat::guvenilir(hat.arayan));
    EXPECT_TRUE(Hat::guvenilir(*hat.kabul));
    ver(hat.arayan.socketDescriptor());
    EXPECT_FALSE(Hat::guvenilir(*hat.kabul));

    // This user's own connection between the same ports, at another address, vouches for nobody.
    QTcpSocket komsu;
    // Both connections now share the client port and the server port and differ only in the client
    // address. A lookup by ports alone would find this one and wrongly trust the other.
    ASSERT_TRUE(komsu.bind(QHostAddress(u"127.0.0.2"_s), hat.arayan.localPort()));
    komsu.connectToHost(QHostAddress(QHostAddress::LocalHost), hat.sunucu.serverPort());
    ASSERT_TRUE(komsu.waitForConnected());
    EXPECT_FALSE(Hat::guvenilir(*hat.kabul));
}
