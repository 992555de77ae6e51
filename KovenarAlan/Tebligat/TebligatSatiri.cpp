#include "KovenarAlan/Tebligat/TebligatSatiri.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarTemel/Zaman/PortalZamani.h"

namespace kovenar {

namespace {

std::optional<QString> dolu(const std::optional<QString>& metin)
{
    const QString kirpik = metin.value_or(QString()).trimmed();
    return kirpik.isEmpty() ? std::nullopt : std::optional(kirpik);
}

template <class Metin>
std::optional<QString> ilkDolu(const TebligatSatiri& satir, Metin UetsTebligati::*canli,
                               std::optional<QString> Tebligat::*kayitli)
{
    if (auto metin = satir.canli ? dolu(*satir.canli.*canli) : std::nullopt)
        return metin;
    return satir.kayitli ? dolu(*satir.kayitli.*kayitli) : std::nullopt;
}

std::optional<qint64> zamani(const std::optional<QString>& metin)
{
    return metin ? portalZamaniCoz(*metin) : std::nullopt;
}

} // namespace

QString TebligatSatiri::id() const
{
    return canli ? canli->id : kayitli ? kayitli->id : QString();
}

std::optional<QString> TebligatSatiri::konu() const
{
    return ilkDolu(*this, &UetsTebligati::konu, &Tebligat::konu);
}

std::optional<QString> TebligatSatiri::gonderen() const
{
    return ilkDolu(*this, &UetsTebligati::gonderen, &Tebligat::gonderen);
}

std::optional<QString> TebligatSatiri::merci() const
{
    return ilkDolu(*this, &UetsTebligati::merci, &Tebligat::merci);
}

std::optional<QString> TebligatSatiri::dosyaNo() const
{
    return ilkDolu(*this, &UetsTebligati::dosyaNo, &Tebligat::dosyaNo);
}

std::optional<QString> TebligatSatiri::barkod() const
{
    return ilkDolu(*this, &UetsTebligati::barkod, &Tebligat::barkod);
}

TebligatDurumu TebligatSatiri::durum() const
{
    return canli ? canli->durum : kayitli ? kayitli->durum : TebligatDurumu::bilinmiyor;
}

UetsTebligati::Tur TebligatSatiri::tur() const
{
    using Tur = UetsTebligati::Tur;
    if (canli && canli->tur != Tur::bilinmiyor)
        return canli->tur;
    return kayitli && kayitli->tur ? hamdan<Tur>(*kayitli->tur).value_or(Tur::bilinmiyor) : Tur::bilinmiyor;
}

std::optional<qint64> TebligatSatiri::dusme() const
{
    if (kayitli && kayitli->dusme)
        return kayitli->dusme;
    return canli ? zamani(canli->gonderim) : std::nullopt;
}

std::optional<qint64> TebligatSatiri::tebligSayilma() const
{
    if (kayitli && kayitli->tebligSayilma)
        return kayitli->tebligSayilma;
    const auto gelis = dusme();
    return gelis ? std::optional(TebligatKutusu::tebligSayilmaTarihi(*gelis)) : std::nullopt;
}

std::optional<qint64> TebligatSatiri::acilma() const
{
    if (durum() != TebligatDurumu::okundu)
        return std::nullopt;
    // A time before the day of arrival stands for "not known".
    const auto gelis = dusme();
    const qint64 enErken = gelis ? istanbulGunBasi(istanbulda(*gelis).date()) : 1;
    if (kayitli && kayitli->okunma >= enErken)
        return kayitli->okunma;
    const auto acilis = canli ? zamani(canli->okunma) : std::nullopt;
    return acilis >= enErken ? acilis : std::nullopt;
}

QString TebligatSatiri::altBaslik() const
{
    const QString kim = merci().value_or(gonderen().value_or(u"—"_s));
    const auto no = dosyaNo();
    return no ? kim + u" · "_s + *no : kim;
}

qint64 TebligatKutusu::tebligSayilmaTarihi(qint64 dusme)
{
    return istanbulGunBasi(istanbulda(dusme).date()) + 518'399'000;
}

} // namespace kovenar
