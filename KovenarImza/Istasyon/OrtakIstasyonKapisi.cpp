/*
 * Opens the station to the office network: an HTTP server for requests and, on the same port
 * number, a UDP socket for clients that look for it. A request passes basiDenetle on its head,
 * then yanitla, which hands the body to agIstegi and turns the answer into HTTP. ac builds both
 * and kapat drops both, but a closed server lives on in kapananlar_ until it has drained, which
 * bosalmasiniBekle waits for.
 */
#include "KovenarImza/Istasyon/OrtakIstasyonKapisi.h"

#include "KovenarImza/Kanal/KesifIletisi.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <QNetworkDatagram>
#include <QNetworkProxy>
#include <QUdpSocket>

namespace kovenar::imza {

namespace {

HTTPYaniti yanitYaz(const OrtakAgYaniti& yanit)
{
    return {yanit.durum,
            {{u"content-type"_s, u"application/json; charset=utf-8"_s},
             {u"cache-control"_s, u"no-store"_s},
             {u"connection"_s, u"close"_s}},
            yanit.govde.veri()};
}

// Serves both the server's own refusals and basiDenetle: the status differs, the body is the same
// envelope error.
HTTPYaniti gecersizIstek(int durum)
{
    return yanitYaz({durum, ortakHataUyeleri(OrtakHatalari::zarf())});
}

QByteArray durumMetni(int durum)
{
    static const QHash<int, QByteArray> metinler{{200, "OK"},
                                                 {400, "Bad Request"},
                                                 {401, "Unauthorized"},
                                                 {403, "Forbidden"},
                                                 {404, "Not Found"},
                                                 {405, "Method Not Allowed"},
                                                 {409, "Conflict"},
                                                 {411, "Length Required"},
                                                 {413, "Payload Too Large"},
                                                 {429, "Too Many Requests"},
                                                 {431, "Request Header Fields Too Large"},
                                                 {503, "Service Unavailable"}};
    // A status missing from the table still gets a phrase: 418 gives "Status", 502 "Internal
    // Server Error".
    return metinler.value(durum, durum < 500 ? "Status" : "Internal Server Error");
}

// An empty result lets the request through. istek is taken by value because a coroutine may
// outlive the caller's copy.
Gorev<std::optional<HTTPYaniti>> basiDenetle(const OrtakIstasyon& istasyon, HTTPIstegi istek)
{
    // A page in a colleague's browser asks in her name: its failures are not hers.
    if (istek.baslik(u"origin") || istek.baslik(u"sec-fetch-site"))
        co_return gecersizIstek(403);
    // A chunked body does not state its length ahead, so such requests are turned away with 411,
    // Length Required.
    if (istek.baslik(u"transfer-encoding"))
        co_return gecersizIstek(411);
    if (const auto ret = istasyon.onDenetim(istek.uzakAdres))
        co_return yanitYaz(*ret);
    co_return std::nullopt;
}

Gorev<HTTPYaniti> yanitla(OrtakIstasyon& istasyon, HTTPIstegi istek)
{
    // A body that came only in part must not reach the station as if it were whole; it ends as a
    // cancelled request, with no answer written here.
    if (istek.govde.tur == GovdeDurumu::Tur::yarim)
        throw IptalEdildi();
    if (istek.govde.tur == GovdeDurumu::Tur::buyuk)
        co_return yanitYaz(OrtakAgYaniti::hata(OrtakHatalari::buyuk()));
    co_return yanitYaz(
        co_await istasyon.agIstegi(istek.yontem, istek.hedef, std::move(istek.govde.bayt), istek.uzakAdres));
}

// The coroutine's frame owns the server, which keeps it alive until bosalt is done.
Gorev<void> bosalt(std::unique_ptr<HTTPSunucusu> sunucu)
{
    co_await iptalsiz(sunucu->bosalt());
}

KovenarHatasi portHatasi(quint16 port, bool dolu)
{
    return {u"ORTAK_PORT"_s,
            dolu ? u"İstasyon kapısı açılamadı: %1 numaralı port başka bir program tarafından kullanılıyor."_s
                       .arg(port)
                 : u"İstasyon kapısı açılamadı. Güvenlik duvarı ya da yerel ağ izni engelliyor olabilir."_s,
            500};
}

} // namespace

OrtakIstasyonKapisi::OrtakIstasyonKapisi(OrtakIstasyon& istasyon, const OrtakAyarKaynagi& kaynak,
                                         std::chrono::milliseconds sabir)
    : istasyon_(istasyon)
    , kaynak_(kaynak)
    , sabir_(sabir)
{}

OrtakIstasyonKapisi::~OrtakIstasyonKapisi() = default;

std::optional<quint16> OrtakIstasyonKapisi::port() const
{
    return sunucu_ ? std::optional(sunucu_->port()) : std::nullopt;
}

void OrtakIstasyonKapisi::ac(quint16 port)
{
    if (sunucu_)
        return;
    HTTPSunucuAyari ayar;
    ayar.adres = QHostAddress::Any;
    ayar.port = port;
    ayar.govdeSiniri = [](const HTTPIstegi&) { return ortakGovdeSiniri; };
    ayar.redYaniti = gecersizIstek;
    ayar.durumMetni = durumMetni;
    ayar.onDenetim = [this](HTTPIstegi istek) { return basiDenetle(istasyon_, std::move(istek)); };
    ayar.baslikSiniri = 65'536;
    ayar.adresBasinaBaglanti = 64;
    ayar.toplamIstekSiniri = 3 * ortakGovdeSiniri;
    ayar.eksikIstekSiniri = sabir_;
    // Held in a local until it listens: when baslat throws, sunucu_ stays empty, port() still says
    // closed and ac can be tried again.
    auto sunucu = std::make_unique<HTTPSunucusu>(
        [this](HTTPIstegi istek) { return yanitla(istasyon_, std::move(istek)); }, std::move(ayar));
    try {
        sunucu->baslat();
    } catch (const DinlemeHatasi& hata) {
        throw portHatasi(port, hata.portDolu);
    }
    sunucu_ = std::move(sunucu);
    // The server's own number, not the argument, which may be 0 for any free port.
    kesifAc(sunucu_->port());
}

void OrtakIstasyonKapisi::kapat()
{
    kesif_.reset();
    // Moving the server out empties sunucu_ at once: port() reports closed and ac can start a new
    // one while the old one drains.
    if (sunucu_)
        kapananlar_.baslat(bosalt(std::move(sunucu_)));
}

// Without it the station still serves whoever knows its address.
void OrtakIstasyonKapisi::kesifAc(quint16 port)
{
    auto soket = std::make_unique<QUdpSocket>();
    soket->setProxy(QNetworkProxy::NoProxy);
    if (!soket->bind(QHostAddress::AnyIPv4, port, QAbstractSocket::ShareAddress))
        return;
    // The socket is also the context, so the connection goes when kesif_ is reset.
    QObject::connect(soket.get(), &QUdpSocket::readyRead, soket.get(), [this] { kesifYanitla(); });
    kesif_ = std::move(soket);
}

// One datagram in each turn of the event loop, so that a flood cannot hold it.
void OrtakIstasyonKapisi::kesifYanitla()
{
    // Read before the station is looked up: a datagram left unread would keep readyRead from
    // coming again.
    const QNetworkDatagram gelen = kesif_->receiveDatagram(KesifIletisi::tampon);
    const auto istasyon = kaynak_.ayar().istasyon;
    if (!istasyon)
        return;
    if (const auto yanit = KesifIletisi::kesifYaniti(gelen.data(), gelen.senderAddress().toString(),
                                                     istasyon->id, kesif_->localPort()))
        kesif_->writeDatagram(*yanit, gelen.senderAddress(), quint16(gelen.senderPort()));
}

} // namespace kovenar::imza
