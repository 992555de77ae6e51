/*
 * Runs an action under mesgulken and turns its text or its exception into the section's message,
 * refusing a second action meanwhile.
 */
#include "Kovenar/Sayfalar/Hesap/BolumIslemi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Model/Mesgulken.h"

namespace kovenar::arayuz {

void BolumIslemi::mesajAyarla(std::optional<BolumMesaji> mesaj)
{
    ata(mesaj_, std::move(mesaj));
}

void BolumIslemi::calistir(Gorev<QString> islem)
{
    if (!mesgul_)
        kapsam_.baslat(yurut(std::move(islem)));
}

Gorev<void> BolumIslemi::yurut(Gorev<QString> islem)
{
    // Cleared first, because an action that returns an empty text sets no message and the old one
    // would stay.
    mesaj_.reset();
    const auto mesgul = [this](bool simdi) { ata(mesgul_, simdi); };
    const auto hata = [this] { mesaj_ = BolumMesaji::hata(yakalananHataMetni()); };
    co_await mesgulken(yap(std::move(islem)), mesgul, hata, tazele_);
}

Gorev<void> BolumIslemi::yap(Gorev<QString> islem)
{
    if (QString metin = co_await std::move(islem); !metin.isEmpty())
        mesaj_ = BolumMesaji::tamam(std::move(metin));
}

} // namespace kovenar::arayuz
