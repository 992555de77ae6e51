#include "Kovenar/Sayfalar/Hesap/BolumIslemi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"

namespace kovenar::arayuz {

void BolumIslemi::mesajAyarla(std::optional<BolumMesaji> mesaj)
{
    if (mesaj == mesaj_)
        return;
    mesaj_ = std::move(mesaj);
    Q_EMIT degisti();
}

void BolumIslemi::calistir(Gorev<QString> islem)
{
    if (mesgul_)
        return;
    mesgul_ = true;
    mesaj_.reset();
    Q_EMIT degisti();
    kapsam_.baslat(yurut(std::move(islem)));
}

Gorev<void> BolumIslemi::yurut(Gorev<QString> islem)
{
    try {
        if (QString metin = co_await std::move(islem); !metin.isEmpty())
            mesaj_ = BolumMesaji::tamam(std::move(metin));
    } catch (...) {
        mesaj_ = BolumMesaji::hata(yakalananHataMetni());
    }
    mesgul_ = false;
    Q_EMIT degisti();
}

} // namespace kovenar::arayuz
