#include "Deneme/Site/SiteHuylari.h"

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::deneme {

namespace {

const QString resimYolu = u"/sayac-resmi"_s;
const QString disYol = u"/haberler/giris"_s;

// The same server under the name of another host.
QString disSite(quint16 port)
{
    return u"http://localhost:%1"_s.arg(port);
}

} // namespace

QString SiteHuylari::disAdres(quint16 port)
{
    return disSite(port) + disYol;
}

Gorev<std::optional<HTTPYaniti>> SiteHuylari::onceki(QString yol, SaatPortu& saat) const
{
    if (yol == resimYolu)
        co_await Bekleyis<void>();
    if (yol == disYol)
        co_return HTTPYaniti{200,
                             {{u"content-type"_s, u"text/html;charset=UTF-8"_s}},
                             "<!DOCTYPE html><title>Baro Haberleri (deneme)</title><p>Üye girişi</p>"};
    if (yavasGiris && yol == u"/giris")
        co_await saat.bekle(3'000);
    co_return std::nullopt;
}

void SiteHuylari::sayfayaEkle(HTTPYaniti& yanit, quint16 port) const
{
    const qsizetype son = yanit.govde ? yanit.govde->lastIndexOf("</body>") : -1;
    if (son < 0)
        return;
    if (disBaglantilar)
        yanit.govde->insert(son, u"<p><a href=\"%1\">Baro Haberleri</a></p>"_s.arg(disAdres(port)).toUtf8());
    if (gelmeyenResim)
        yanit.govde->insert(son, u"<img src=\"%1\" alt=\"\">"_s.arg(disSite(port) + resimYolu).toUtf8());
}

} // namespace kovenar::deneme
