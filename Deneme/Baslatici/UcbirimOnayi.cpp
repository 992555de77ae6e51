/*
 * Turns yes-or-no questions into tasks that a line from standard input completes. A question is
 * printed and kept as pending; the notifier reads the next line and resolves it, and lines that
 * resolve nothing go to artan. Where nobody can answer, the question is refused at once.
 */
#include "Deneme/Baslatici/UcbirimOnayi.h"

#include <csignal>
#include <cstdio>

#include <unistd.h>

namespace kovenar::deneme {

UcbirimOnayi::UcbirimOnayi()
    : giris_(STDIN_FILENO, QSocketNotifier::Read)
{
    // In the background, reading the terminal would stop the whole world; so it only fails.
    std::signal(SIGTTIN, SIG_IGN);
    QObject::connect(&giris_, &QSocketNotifier::activated, &giris_, [this] {
        char satir[256];
        const auto okunan = ::read(STDIN_FILENO, satir, sizeof satir);
        // At the end of input the descriptor stays readable, so the notifier would fire without
        // pause. Once it is off, kimseVar turns false and later questions are refused too.
        if (okunan <= 0) {
            giris_.setEnabled(false);
            reddet();
        } else if (!bekleyen_ || !bekleyen_->coz(satir[0] == 'e' || satir[0] == 'E'))
            artan(QByteArray(satir, okunan));
    });
}

bool UcbirimOnayi::kimseVar() const
{
    // Input from a pipe has no foreground group and counts as somebody.
    const bool arkaPlanda = isatty(STDIN_FILENO) && tcgetpgrp(STDIN_FILENO) != getpgrp();
    return giris_.isEnabled() && !arkaPlanda;
}

void UcbirimOnayi::reddet()
{
    if (!bekleyen_ || !bekleyen_->coz(false))
        return;
    std::puts("h\nUçbirimde yanıt verecek kimse yok: soruya \"hayır\" denildi.");
    std::fflush(stdout);
}

Gorev<bool> UcbirimOnayi::onayIste(EslesmeTalebi talep)
{
    return sor(talep.baslik() + u'\n' + talep.ileti() + u"\n\n"_s + talep.ayrinti());
}

Gorev<bool> UcbirimOnayi::uzaktanImza(QString isteyen, QString islem)
{
    return sor(u"Uzaktan imza onayı\n%1: %2"_s.arg(isteyen, islem));
}

Gorev<bool> UcbirimOnayi::sor(QString soru)
{
    std::printf("\n%s\n\nOnaylıyor musunuz? [e/h] ", qPrintable(soru));
    std::fflush(stdout);
    const Bekleyis<bool> yanit;
    // Stored before the check, because reddet resolves the pending question.
    bekleyen_ = yanit;
    if (!kimseVar())
        reddet();
    co_return co_await yanit;
}

} // namespace kovenar::deneme
