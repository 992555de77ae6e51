#pragma once

#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"

#include <QObject>

namespace kovenar::arayuz {

// What every screen is given: the services, and what the account opens. The main window alone writes the
// account's context.
class KaynakDeposu : public QObject
{
    Q_OBJECT

public:
    explicit KaynakDeposu(KaynakServisleri& servisler)
        : servisler_(servisler)
    {}

    KaynakServisleri& servisler() const { return servisler_; }
    const KaynakHesapBaglami& hesap() const { return hesap_; }
    void hesapAyarla(KaynakHesapBaglami hesap)
    {
        if (hesap == hesap_)
            return;
        hesap_ = std::move(hesap);
        Q_EMIT degisti();
    }

Q_SIGNALS:
    void degisti();

private:
    KaynakServisleri& servisler_;
    KaynakHesapBaglami hesap_;
};

} // namespace kovenar::arayuz
