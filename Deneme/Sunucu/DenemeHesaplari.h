#pragma once

#include "KovenarTemel/Http/HTTPIletisi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <array>

namespace kovenar::deneme {

struct DenemeHesabi
{
    QString id;
    QString ad;
    QString eposta;
    QString sifre;
    // The token of an earlier run stays good, so that the application finds itself signed in.
    QString belirtec;
    bool oturumAcik = true;
    QString tur = u"avukat"_s;
    bool silindi = false; // until it is registered anew
};

// The office of the trial world: the lawyer who has the card, and a colleague.
class DenemeHesaplari
{
public:
    inline static const QString avukatEpostasi = u"avukat@deneme.example"_s;
    inline static const QString meslektasEpostasi = u"meslektas@deneme.example"_s;
    inline static const QString ilkSifre = u"deneme1234"_s;

    DenemeHesabi& avukat() { return hesaplar_[0]; }
    DenemeHesabi& meslektas() { return hesaplar_[1]; }

    // The account with this value in that field: bul(&DenemeHesabi::eposta, …).
    DenemeHesabi* bul(QString DenemeHesabi::*alan, const QString& deger);
    // The signed-in account that an "authorization" header, or a request's, names.
    DenemeHesabi* arayan(const QString& yetkiBasligi);
    DenemeHesabi* arayan(const HTTPIstegi& istek);

private:
    std::array<DenemeHesabi, 2> hesaplar_{
        {{u"deneme"_s, u"Av. Deniz Örnek"_s, avukatEpostasi, ilkSifre, u"deneme-belirteci-0"_s},
         {u"meslektas"_s, u"Av. Ece Misal"_s, meslektasEpostasi, ilkSifre, u"deneme-belirteci-1"_s}}};
};

} // namespace kovenar::deneme
