/*
 * Keeps the header names of an outgoing request unique when they are set through baslikKoy, and
 * turns each kind of transport failure into a sentence for the user.
 */
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar {

void GidenIstek::baslikKoy(const QByteArray& ad, const QByteArray& deger)
{
    // A replaced header keeps its place in the sending order and the spelling of its name; the
    // value alone changes. A linear search preserves that order, which a map would not.
    for (auto& [varolan, eskiDeger] : basliklar) {
        if (varolan.compare(ad, Qt::CaseInsensitive) == 0) {
            eskiDeger = deger;
            return;
        }
    }
    basliklar.emplace_back(ad, deger);
}

const char* TasimaHatasi::what() const noexcept
{
    switch (tur) {
    case Tur::gecersizIstek:
        return "İstek adresi ya da başlığı geçersiz.";
    case Tur::baglanilamadi:
        return "Sunucuya bağlanılamadı.";
    case Tur::guvenliDegil:
        return "Sunucuyla güvenli bağlantı kurulamadı.";
    case Tur::zamanAsimi:
        return "Sunucu zamanında yanıt vermedi.";
    case Tur::baglantiKoptu:
        return "Ağ bağlantısı koptu.";
    case Tur::gecersizYanit:
        return "Sunucudan geçersiz yanıt geldi.";
    }
    // Reached only by a value outside the enumeration, since each kind returns above.
    return "";
}

QString TasimaHatasi::aciklama() const
{
    return QString::fromUtf8(what());
}

} // namespace kovenar
