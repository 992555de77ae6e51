#include "Portal.h"

#include <QWidget>

namespace kovenar::uyap::test {

void Pencereler::goster(WebKitOturumu& oturum)
{
    oturum.gorunum()->resize(800, 600);
    oturum.gorunum()->show();
}

void Pencereler::gizle(WebKitOturumu& oturum)
{
    oturum.gorunum()->hide();
}

PortalTesti::PortalTesti()
    : sunucu_([this](HTTPIstegi istek) -> Gorev<HTTPYaniti> {
        istekler.push_back(istek);
        if (const auto isleyici = yollar_.value(istek.yol()))
            return isleyici(std::move(istek));
        return []() -> Gorev<HTTPYaniti> { co_return HTTPYaniti{404, {}, {}}; }();
    })
{
    sunucu_.baslat();
    sayfa(u"/"_s, "<title>Portal</title>");
    yol(u"/yavas"_s, [](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_await SistemSaati().bekle(20'000);
        co_return HTTPYaniti();
    });
}

PortalTesti::~PortalTesti()
{
    for (const auto& zayif : acilanlar_) {
        if (const auto oturum = zayif.lock())
            oturum->kapat();
    }
    deneme::dondur();
}

void PortalTesti::sayfa(const QString& yolu, const QByteArray& html, int durum,
                        QMap<QString, QString> basliklar)
{
    if (!basliklar.contains(u"content-type"_s))
        basliklar[u"content-type"_s] = u"text/html; charset=utf-8"_s;
    const HTTPYaniti yanit{durum, basliklar, html};
    yol(yolu, [yanit](HTTPIstegi) { return [](HTTPYaniti y) -> Gorev<HTTPYaniti> { co_return y; }(yanit); });
}

std::shared_ptr<WebKitOturumu> PortalTesti::ac(WebOturumuTuru tur, const QString& yolu)
{
    auto oturum = std::dynamic_pointer_cast<WebKitOturumu>(deneme::bekle(fabrika.oturumAc(tur, false)));
    acilanlar_.push_back(oturum);
    if (!yolu.isEmpty())
        deneme::bekle(oturum->adresAc(adres(yolu), 10'000));
    return oturum;
}

Gorev<void> PortalTesti::istekYap(std::shared_ptr<WebKitOturumu> oturum, QUrl adres,
                                  std::optional<SayfaHatasi>& hata)
{
    SayfaIstegi istek;
    istek.url = adres;
    try {
        co_await oturum->istekYap(istek);
    } catch (const SayfaHatasi& h) {
        hata = h;
    }
}

} // namespace kovenar::uyap::test
