#include "KovenarHizmetler/Arsiv/ArsivKimlikCozucu.h"

#include "KovenarHizmetler/Arsiv/YerelArsiv.h"

namespace kovenar::hizmet {

void ArsivKimlikCozucu::bagliIsaretle(ArsivTuru tur, bool bagli)
{
    Durum& d = durum(tur);
    const bool bagliydi = std::exchange(d.oturum.bagli, bagli);
    arsiv_.bagliIsaretle(tur, bagli);
    if (!bagli || bagliydi)
        return;
    d.cozuluyor = true;
    kapsam_.baslat(kaynagaSor(tur, ++d.oturum.no));
}

Gorev<void> ArsivKimlikCozucu::kaynagaSor(ArsivTuru tur, qint64 no)
{
    std::optional<ArsivKimligi> kimlik;
    try {
        if (const Kaynak kaynak = durum(tur).kaynak)
            kimlik = co_await kaynak();
    } catch (const std::exception&) {
        // Nobody is known then.
    }
    if (no == durum(tur).oturum.no)
        co_await yerlestir(tur, no, kimlik);
}

Gorev<void> ArsivKimlikCozucu::yerlestir(ArsivTuru tur, qint64 no, std::optional<ArsivKimligi> kimlik)
{
    std::optional<QString> klasor;
    if (kimlik)
        klasor = co_await arsiv_.kimlikKaydet(*kimlik);
    Durum& d = durum(tur);
    if (no != d.oturum.no)
        co_return;
    // The previous person's archive is hidden also when the new one's cannot be opened.
    if (!klasor)
        arsiv_.etkinKimligiBirak(tur);
    d.oturum.kimlik = kimlik;
    d.oturum.klasor = klasor;
    d.cozuluyor = false;
    const auto bekleyenler = std::exchange(d.bekleyenler, {});
    for (const auto& dinleyici : dinleyiciler_)
        dinleyici(tur);
    for (const auto& bekleyen : bekleyenler)
        bekleyen.coz();
}

void ArsivKimlikCozucu::yenidenYerlestir(ArsivTuru tur)
{
    Durum& d = durum(tur);
    d.cozuluyor = true;
    kapsam_.baslat(yerlestir(tur, d.oturum.no, d.oturum.kimlik));
}

Gorev<void> ArsivKimlikCozucu::cozulmesiniBekle(ArsivTuru tur)
{
    while (durum(tur).cozuluyor) {
        const Bekleyis<void> cozuldu;
        durum(tur).bekleyenler.push_back(cozuldu);
        co_await cozuldu;
    }
}

Gorev<ArsivKimlikCozucu::Oturum> ArsivKimlikCozucu::oturum(ArsivTuru tur)
{
    co_await cozulmesiniBekle(tur);
    // The keyring was locked or the disk full when this person connected.
    const auto klasorsuz = [this, tur] {
        const Durum& d = durum(tur);
        return d.oturum.kimlik && !d.oturum.klasor && !d.cozuluyor;
    };
    if (klasorsuz() && co_await arsiv_.kullanilabilir() && klasorsuz())
        yenidenYerlestir(tur);
    co_await cozulmesiniBekle(tur);
    co_return durum(tur).oturum;
}

Gorev<std::optional<QString>> ArsivKimlikCozucu::cozumle(ArsivTuru tur)
{
    co_return (co_await oturum(tur)).klasor;
}

Gorev<std::optional<ArsivEtkinKimlik>> ArsivKimlikCozucu::etkinKimlik(ArsivTuru tur)
{
    for (;;) {
        const qint64 no = (co_await oturum(tur)).no;
        auto kimlik = co_await arsiv_.etkinKimlik(tur);
        if (no == durum(tur).oturum.no)
            co_return kimlik;
    }
}

Gorev<void> ArsivKimlikCozucu::avukatKimligiAyarla(ArsivKimligi kimlik)
{
    constexpr auto tur = ArsivTuru::avukat;
    co_await cozulmesiniBekle(tur);
    Oturum& oturum = durum(tur).oturum;
    if (oturum.bagli)
        co_return;
    if (!oturum.kimlik || oturum.kimlik->girdi != kimlik.girdi)
        ++oturum.no;
    kimlik.tur = tur;
    oturum.kimlik = kimlik;
    yenidenYerlestir(tur);
    co_await cozulmesiniBekle(tur);
}

Gorev<void> ArsivKimlikCozucu::klasoruGeriGetir(ArsivTuru tur)
{
    const bool var = (co_await etkinKimlik(tur)).has_value();
    const Durum& d = durum(tur);
    if (!var && d.oturum.bagli && d.oturum.kimlik)
        yenidenYerlestir(tur);
    co_await cozulmesiniBekle(tur);
}

} // namespace kovenar::hizmet
