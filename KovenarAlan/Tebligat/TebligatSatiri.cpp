#include "KovenarAlan/Tebligat/TebligatSatiri.h"

#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QRegularExpression>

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

// A time before the day of arrival stands for "not known".
std::optional<qint64> acilma(const TebligatSatiri& satir)
{
    const auto gelis = satir.dusme();
    const qint64 enErken = gelis ? istanbulGunBasi(istanbulda(*gelis).date()) : 1;
    if (satir.kayitli && satir.kayitli->okunma >= enErken)
        return satir.kayitli->okunma;
    const auto canli = satir.canli ? TebligatKutusu::tarihCoz(satir.canli->okunma) : std::nullopt;
    return canli >= enErken ? canli : std::nullopt;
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
    return canli ? TebligatKutusu::tarihCoz(canli->gonderim) : std::nullopt;
}

std::optional<qint64> TebligatSatiri::tebligSayilma() const
{
    auto sayilma = kayitli ? kayitli->tebligSayilma : std::nullopt;
    if (const auto gelis = sayilma ? std::nullopt : dusme())
        sayilma = TebligatKutusu::tebligSayilmaTarihi(*gelis);
    // Without the fifth day, a late opening would pass for the service.
    const auto acildi = sayilma && durum() == TebligatDurumu::okundu ? acilma(*this) : std::nullopt;
    return acildi ? std::min(acildi, sayilma) : sayilma;
}

QString TebligatSatiri::altBaslik() const
{
    const QString kim = merci().value_or(gonderen().value_or(u"—"_s));
    const auto no = dosyaNo();
    return no ? kim + u" · "_s + *no : kim;
}

std::optional<qint64> TebligatKutusu::tarihCoz(const std::optional<QString>& metin)
{
    static const QRegularExpression desen(uR"(\A(\d{1,2})\.(\d{1,2})\.(\d{4}) (\d{1,2}):(\d{1,2})\z)"_s);
    const auto eslesme = desen.match(metin.value_or(QString()).trimmed());
    const auto sayi = [&](int sira) { return eslesme.capturedView(sira).toInt(); };
    const QDate gun(sayi(3), sayi(2), sayi(1));
    const QTime saat(sayi(4), sayi(5));
    if (!eslesme.hasMatch() || !gun.isValid() || !saat.isValid())
        return std::nullopt;
    return QDateTime(gun, saat, istanbulDilimi()).toMSecsSinceEpoch();
}

qint64 TebligatKutusu::tebligSayilmaTarihi(qint64 dusme)
{
    return istanbulGunBasi(istanbulda(dusme).date()) + 518'399'000;
}

} // namespace kovenar
