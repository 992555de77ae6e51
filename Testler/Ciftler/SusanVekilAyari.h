#pragma once

#include <QByteArray>

#include <chrono>
#include <future>
#include <thread>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace kovenar::deneme {

// An automatic proxy address in the environment that takes the question and never answers. It goes after
// `omur`, by a thread of its own: whoever asks may hold the main one.
class SusanVekilAyari
{
public:
    explicit SusanVekilAyari(std::chrono::milliseconds omur)
        : kapi_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
    {
        sockaddr_in adres{};
        adres.sin_family = AF_INET;
        adres.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t boy = sizeof adres;
        auto* const genel = reinterpret_cast<sockaddr*>(&adres);
        ::bind(kapi_, genel, boy);
        ::listen(kapi_, 16);
        ::getsockname(kapi_, genel, &boy);
        qputenv("http_proxy",
                "pac+http://127.0.0.1:" + QByteArray::number(ntohs(adres.sin_port)) + "/vekil.pac");
        bitis_ = std::thread([this, omur] {
            bitir_.get_future().wait_for(omur);
            ::close(kapi_);
        });
    }
    SusanVekilAyari(const SusanVekilAyari&) = delete;
    SusanVekilAyari& operator=(const SusanVekilAyari&) = delete;
    ~SusanVekilAyari()
    {
        bitir_.set_value();
        bitis_.join();
        qunsetenv("http_proxy");
    }

private:
    const int kapi_;
    std::promise<void> bitir_;
    std::thread bitis_;
};

} // namespace kovenar::deneme
