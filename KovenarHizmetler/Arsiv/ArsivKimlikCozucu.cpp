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
    if (no == durum(tur).oturum.no)
        cozuldu(tur, kimlik, klasor);
    else if (!durum(tur).cozuluyor && !durum(tur).oturum.klasor)
        arsiv_.etkinKimligiBirak(tur);
}

void ArsivKimlikCozucu::cozuldu(ArsivTuru tur, std::optional<ArsivKimligi> kimlik,
                                std::optional<QString> klasor)
{
    // The previous person's archive is hidden also when the new one's cannot be opened.
    if (!klasor)
        arsiv_.etkinKimligiBirak(tur);
    Durum& d = durum(tur);
    // Another vain try is no news: a listener that asks for the folder would start the next.
    const bool yeni = std::exchange(d.cozulenNo, d.oturum.no) != d.oturum.no || klasor != d.oturum.klasor;
    d.oturum.kimlik = std::move(kimlik);
    d.oturum.klasor = std::move(klasor);
    d.cozuluyor = false;
    for (const auto& bekleyen : std::exchange(d.bekleyenler, {}))
        bekleyen.coz();
    if (!yeni)
        return;
    for (const auto& dinleyici : dinleyiciler_)
        dinleyici(tur);
}

void ArsivKimlikCozucu::kimligiBirak(ArsivTuru tur)
{
    ++durum(tur).oturum.no;
    cozuldu(tur, std::nullopt, std::nullopt);
}

void ArsivKimlikCozucu::kimlikleriBirak()
{
    for (const ArsivTuru tur : butunDegerler<ArsivTuru>())
        kimligiBirak(tur);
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
        const Bekleyis<void> bitti;
        durum(tur).bekleyenler.push_back(bitti);
        co_await bitti;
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
    // A guest's session leaves the archive with the lawyer whose it is.
    const bool misafir = co_await arsiv_.baskasininMi(tur, kimlik);
    co_await cozulmesiniBekle(tur);
    Oturum& oturum = durum(tur).oturum;
    if (oturum.bagli || misafir)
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
