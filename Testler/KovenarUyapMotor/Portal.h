#pragma once

#include "Deneme/Dongu.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"
#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"
#include "KovenarUyap/WebOturumu/WebKitOturumu.h"

#include <gtest/gtest.h>

namespace kovenar::uyap::test {

// Windows without an application around them: the bare view.
class Pencereler final : public WebPenceresiDenetcisi
{
public:
    void goster(WebKitOturumu& oturum) override;
    void gizle(WebKitOturumu& oturum) override;
    void kapat(WebKitOturumu&) override { ++kapanan; }

    int kapanan = 0;
};

// A portal on a loopback address, and the pages that the tests open on it. "/yavas" never answers in time.
class PortalTesti : public ::testing::Test
{
protected:
    using Isleyici = std::function<Gorev<HTTPYaniti>(HTTPIstegi)>;

    PortalTesti();
    ~PortalTesti() override;

    void yol(const QString& yol, Isleyici isleyici) { yollar_[yol] = std::move(isleyici); }
    // A route with a fixed answer.
    void sayfa(const QString& yol, const QByteArray& html, int durum = 200,
               QMap<QString, QString> basliklar = {});
    QUrl adres(const QString& yol) const { return QUrl(koken() + yol); }
    QString koken() const { return u"http://127.0.0.1:%1"_s.arg(sunucu_.port()); }

    std::shared_ptr<WebKitOturumu> ac(WebOturumuTuru tur = WebOturumuTuru::uyapAvukat,
                                      const QString& yol = u"/"_s);

    // A request made by the page; `hata` says how it failed.
    static Gorev<void> istekYap(std::shared_ptr<WebKitOturumu> oturum, QUrl adres,
                                std::optional<SayfaHatasi>& hata);

    std::vector<HTTPIstegi> istekler;
    std::shared_ptr<Pencereler> pencereler = std::make_shared<Pencereler>();
    WebKitOturumFabrikasi fabrika{pencereler};

private:
    QMap<QString, Isleyici> yollar_;
    HTTPSunucusu sunucu_;
    std::vector<std::weak_ptr<WebKitOturumu>> acilanlar_;
};

// The error with which a task ends.
template <class T>
std::optional<SayfaHatasi> hatasi(Gorev<T> gorev)
{
    try {
        deneme::bekle(std::move(gorev));
    } catch (const SayfaHatasi& hata) {
        return hata;
    }
    return std::nullopt;
}

} // namespace kovenar::uyap::test
