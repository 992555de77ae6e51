#include "Deneme/Baslatici/UcbirimOnayi.h"

#include <cstdio>

#include <unistd.h>

namespace kovenar::deneme {

UcbirimOnayi::UcbirimOnayi()
    : giris_(STDIN_FILENO, QSocketNotifier::Read)
{
    QObject::connect(&giris_, &QSocketNotifier::activated, &giris_, [this] {
        char satir[256];
        const auto okunan = ::read(STDIN_FILENO, satir, sizeof satir);
        if (okunan <= 0)
            giris_.setEnabled(false);
        else if (bekleyen_)
            bekleyen_->coz(satir[0] == 'e' || satir[0] == 'E');
    });
}

Gorev<bool> UcbirimOnayi::onayIste(EslesmeTalebi talep)
{
    std::printf("\n%s\n%s\n\n%s\n\nOnaylıyor musunuz? [e/h] ", qPrintable(talep.baslik()),
                qPrintable(talep.ileti()), qPrintable(talep.ayrinti()));
    std::fflush(stdout);
    bekleyen_ = Bekleyis<bool>();
    co_return co_await *bekleyen_;
}

} // namespace kovenar::deneme
