#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

#include <QSocketNotifier>

namespace kovenar::deneme {

// Asks on the terminal, where there is no screen.
class UcbirimOnayi : public OnayPortu
{
public:
    UcbirimOnayi();
    Gorev<bool> onayIste(EslesmeTalebi talep) override;
    Gorev<bool> uzaktanImza(QString isteyen, QString islem);

    // Gets the lines that answer no question of this program.
    std::function<void(const QByteArray&)> artan = [](const QByteArray&) {};

private:
    Gorev<bool> sor(QString soru);
    bool kimseVar() const;
    // What nobody can answer.
    void reddet();

    QSocketNotifier giris_;
    std::optional<Bekleyis<bool>> bekleyen_;
};

} // namespace kovenar::deneme
