#pragma once

#include "KovenarImza/Istasyon/OrtakIstasyon.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

class QUdpSocket;

namespace kovenar {
class HTTPSunucusu;
}

namespace kovenar::imza {

// One request a connection, on every address of this computer; and on the same port number over UDP the
// answer to clients that look for the station.
class OrtakIstasyonKapisi final : public OrtakAgKapisi
{
public:
    // `sabir`: how long a caller may take over its head, or keep quiet in its body.
    OrtakIstasyonKapisi(OrtakIstasyon& istasyon, const OrtakAyarKaynagi& kaynak,
                        std::chrono::milliseconds sabir = std::chrono::seconds(30));
    ~OrtakIstasyonKapisi() override;

    std::optional<quint16> port() const override;
    void ac(quint16 port) override;
    void kapat() override;
    Gorev<void> bosalmasiniBekle() override { return kapananlar_.bitir(); }

private:
    void kesifAc(quint16 port);
    void kesifYanitla();

    OrtakIstasyon& istasyon_;
    const OrtakAyarKaynagi& kaynak_;
    const std::chrono::milliseconds sabir_;
    std::unique_ptr<HTTPSunucusu> sunucu_;
    std::unique_ptr<QUdpSocket> kesif_;
    GorevKapsami kapananlar_;
};

} // namespace kovenar::imza
