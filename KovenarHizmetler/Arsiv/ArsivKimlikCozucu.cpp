/*
 * Finds out who is connected to each portal and has the archive open that person's folder. A
 * connection asks the source in `sor`, `yerlestir` gets the folder, and `cozuldu` stores the
 * outcome, wakes the waiters and tells the listeners. The session number `oturum.no` ties these
 * steps together: after an await, a result whose number is no longer current is dropped.
 * `cozuluyor` is set before a placing starts, and readers wait in `cozulmesiniBekle` until it is
 * cleared.
 */
#include "KovenarHizmetler/Arsiv/ArsivKimlikCozucu.h"

#include "KovenarHizmetler/Arsiv/YerelArsiv.h"

namespace kovenar::hizmet {

void ArsivKimlikCozucu::bagliIsaretle(ArsivTuru tur, bool bagli)
{
    Durum& d = durum(tur);
    const bool bagliydi = std::exchange(d.oturum.bagli, bagli);
    arsiv_.bagliIsaretle(tur, bagli);
    // Only the change from unconnected to connected starts a new session. A disconnect leaves the
    // identity and its folder in place.
    if (!bagli || bagliydi)
        return;
    d.birakildi = false;
    d.cozuluyor = true;
    kapsam_.baslat(kaynagaSor(tur, ++d.oturum.no));
}

Gorev<std::optional<ArsivKimligi>> ArsivKimlikCozucu::sor(ArsivTuru tur)
{
    try {
        // The local copy stays in the coroutine's frame, so the callable outlives the await even
        // if the stored one is replaced.
        if (const Kaynak kaynak = durum(tur).kaynak)
            co_return co_await kaynak();
    } catch (const std::exception&) {
        // Nobody is known then.
    }
    co_return std::nullopt;
}

Gorev<void> ArsivKimlikCozucu::tazele(ArsivTuru tur)
{
    co_await cozulmesiniBekle(tur);
    const qint64 no = durum(tur).oturum.no;
    const auto kimlik = co_await sor(tur);
    Durum& d = durum(tur);
    // The comparison takes in the name as well as `girdi`, so a corrected name is placed again
    // under the same number. No answer leaves the known identity as it is.
    if (!d.oturum.bagli || d.birakildi || no != d.oturum.no || !kimlik || kimlik == d.oturum.kimlik)
        co_return;
    d.cozuluyor = true;
    co_await yerlestir(tur, no, kimlik);
}

void ArsivKimlikCozucu::hesapAyarla(const std::optional<QString>& hesap)
{
    arsiv_.hesapAyarla(hesap);
    for (const ArsivTuru tur : butunDegerler<ArsivTuru>()) {
        if (!hesap)
            kimligiUnut(tur);
        else if (durum(tur).oturum.kimlik)
            yenidenYerlestir(tur);
    }
}

Gorev<void> ArsivKimlikCozucu::kaynagaSor(ArsivTuru tur, qint64 no)
{
    const auto kimlik = co_await sor(tur);
    // A dropped result need not clear `cozuluyor`: whoever raised the number brings its own call
    // of `cozuldu`.
    if (no == durum(tur).oturum.no)
        co_await yerlestir(tur, no, kimlik);
}

Gorev<void> ArsivKimlikCozucu::yerlestir(ArsivTuru tur, qint64 no, std::optional<ArsivKimligi> kimlik)
{
    // Whoever it is may have gone meanwhile.
    const auto suruyor = [this, tur, no] { return no == durum(tur).oturum.no; };
    std::optional<QString> klasor;
    if (kimlik)
        klasor = co_await arsiv_.kimlikKaydet(*kimlik, suruyor);
    // Runs without an identity or a folder too, since the waiters must be released on failure as
    // well.
    if (suruyor())
        cozuldu(tur, kimlik, klasor);
}

void ArsivKimlikCozucu::cozuldu(ArsivTuru tur, std::optional<ArsivKimligi> kimlik,
                                std::optional<QString> klasor)
{
    // The previous person's archive is hidden also when the new one's cannot be opened. Who is not known
    // yet is nobody else.
    if (kimlik && !klasor)
        arsiv_.etkinKimligiGizle(tur);
    Durum& d = durum(tur);
    // Another vain try is no news: a listener that asks for the folder would start the next.
    const bool yeni = std::exchange(d.cozulenNo, d.oturum.no) != d.oturum.no || klasor != d.oturum.klasor;
    d.oturum.kimlik = std::move(kimlik);
    d.oturum.klasor = std::move(klasor);
    d.cozuluyor = false;
    // `cozuluyor` is already false here, otherwise a woken waiter would go back to waiting. Taking
    // the list out first keeps the loop clear of waiters that register meanwhile.
    for (const auto& bekleyen : std::exchange(d.bekleyenler, {}))
        bekleyen.coz();
    // With number 3, a first failure is told, a second one is not, and a folder found on the third
    // try is told again.
    if (!yeni)
        return;
    for (const auto& dinleyici : dinleyiciler_)
        dinleyici(tur);
}

void ArsivKimlikCozucu::kimligiUnut(ArsivTuru tur)
{
    // Keeps `tazele` from bringing the identity back before the next connection; the raised number
    // discards a placing still under way.
    durum(tur).birakildi = true;
    ++durum(tur).oturum.no;
    cozuldu(tur, std::nullopt, std::nullopt);
}

void ArsivKimlikCozucu::kimligiBirak(ArsivTuru tur)
{
    arsiv_.etkinKimligiBirak(tur);
    kimligiUnut(tur);
}

void ArsivKimlikCozucu::yenidenYerlestir(ArsivTuru tur)
{
    Durum& d = durum(tur);
    d.cozuluyor = true;
    // Keeps the session number, so listeners hear of it only if the folder changes.
    kapsam_.baslat(yerlestir(tur, d.oturum.no, d.oturum.kimlik));
}

Gorev<void> ArsivKimlikCozucu::cozulmesiniBekle(ArsivTuru tur)
{
    // A loop, because another placing may have begun by the time the waiter resumes.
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
    // Asked again after the await, as another caller may have started a placing or the identity
    // may be gone. There is one retry for each call, so the session can still come back without a
    // folder.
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
        // If the session changed between the two awaits, the answer may belong to the previous
        // person, so both are asked again.
        if (no == durum(tur).oturum.no)
            co_return kimlik;
    }
}

Gorev<void> ArsivKimlikCozucu::avukatKimligiAyarla(ArsivKimligi kimlik)
{
    constexpr auto tur = ArsivTuru::avukat;
    if (const Oturum& o = durum(tur).oturum; o.klasor && o.kimlik && o.kimlik->girdi == kimlik.girdi)
        co_return;
    const qint64 no = durum(tur).oturum.no;
    // A guest's session leaves the archive with the lawyer whose it is.
    const bool misafir = co_await arsiv_.sahibininMi(tur, kimlik) == false;
    co_await cozulmesiniBekle(tur);
    Oturum& oturum = durum(tur).oturum;
    // A connected portal names its own person, and a number that moved during the awaits means a
    // newer decision; neither is overridden.
    if (oturum.bagli || misafir || oturum.no != no)
        co_return;
    // The same person without a folder keeps the number and is merely tried again.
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
    // Places the known identity again only when the archive has no active one while the portal is
    // connected.
    if (!var && d.oturum.bagli && d.oturum.kimlik)
        yenidenYerlestir(tur);
    co_await cozulmesiniBekle(tur);
}

} // namespace kovenar::hizmet
