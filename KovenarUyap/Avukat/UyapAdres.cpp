#include "KovenarUyap/Avukat/UyapAdres.h"

#include "KovenarTemel/Http/HTTPAdresi.h"

#include <QRegularExpression>

namespace kovenar::uyap {

namespace {

QString koken(const QUrl& adres)
{
    return adres.toString(QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment);
}

} // namespace

UyapAdres::UyapAdres(const PortalAdresleri& adresler)
    : guncel_(adresler.uyap)
{
    if (adresler.uyapAyarli) {
        yalniz_ = QUrl(adresler.uyap);
        return;
    }
    digerleri_ = {u"https://avukat.uyap.gov.tr"_s, u"https://avukatbeta.uyap.gov.tr"_s};
    digerleri_.removeAll(guncel_);
}

bool UyapAdres::uyapAdresiMi(const QUrl& adres) const
{
    if (!adres.isValid() || !adres.userInfo().isEmpty() || adres.host().isEmpty())
        return false;
    if (yalniz_)
        return ayniKoken(adres, *yalniz_);
    return adres.scheme() == "https"_L1 &&
           (adres.host() == "uyap.gov.tr"_L1 || adres.host().endsWith(".uyap.gov.tr"_L1));
}

std::optional<QString> UyapAdres::avukatKokeni(const QUrl& adres) const
{
    static const QRegularExpression sunucu(
        QRegularExpression::anchoredPattern(uR"(avukat[a-z0-9-]{0,20}\.uyap\.gov\.tr)"_s));
    if (!uyapAdresiMi(adres))
        return std::nullopt;
    if (yalniz_)
        return guncel_;
    return adres.port() < 0 && sunucu.match(adres.host()).hasMatch() ? std::optional(koken(adres))
                                                                     : std::nullopt;
}

bool UyapAdres::guncelle(const QUrl& adres)
{
    const auto yeni = avukatKokeni(adres);
    if (!yeni || *yeni == guncel_)
        return false;
    digerleri_.removeAll(*yeni);
    digerleri_.prepend(std::exchange(guncel_, *yeni));
    return true;
}

} // namespace kovenar::uyap
