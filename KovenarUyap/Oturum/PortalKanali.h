#pragma once

#include "KovenarUyap/UyapHatasi.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

#include <span>

namespace kovenar::uyap {

// What tells UETS and the citizen portal apart.
struct PortalTanimi
{
    WebOturumuTuru tur;
    QString kok;
    QString benYolu;
    QString cikisYolu;
    // The cookie whose value goes along as a bearer token; empty for none.
    QString belirtecCerezi;
    UyapHatasi oturumYok;
    UyapHatasi oturumDustu;
    // The sentences of PORTAL_ULASILAMADI, and of PORTAL_HATA when the service has none.
    QString ulasilamadi;
    QString tamamlanamadi;
    QString okunamadi;
};

using ListeAdlari = std::span<const QStringView>;

struct PortalCagrisi
{
    // Below the origin's "/api", with its query.
    QString yol;
    QString yontem = u"GET"_s;
    std::optional<UyapJSON> govde = {};
    bool ikili = false;
    // It leaves once; when its outcome stays unknown, that is this error.
    std::optional<UyapHatasi> belirsiz = {};
    qint64 sinirMs = 60'000;
    // Where the answer has its list; none for one that needs no list.
    ListeAdlari liste = {};
};

// An identifier as one segment of a path. Throws GIRDI for what would be none.
QString yolKimligi(const QString& kimlik);
// A text or a number as a trimmed text; nothing when that is empty.
std::optional<QString> uyeMetni(const UyapJSON& deger);

// One page of a service, and how requests and answers go through it. A copy is the same page.
class PortalKanali
{
public:
    PortalKanali(std::shared_ptr<WebOturumuPortu> sayfasi, PortalTanimi tanim)
        : sayfa(std::move(sayfasi))
        , tanim_(std::move(tanim))
    {}

    // Whether the page shows the service's own site.
    bool portalda() const;
    bool girisSayfasinda() const;
    // Those that the service's host gets.
    Gorev<std::vector<WebCerezi>> cerezler() const;

    // Throws SayfaHatasi.
    Gorev<SayfaYaniti> gonder(PortalCagrisi cagri) const;
    bool oturumsuzMu(const SayfaYaniti& yanit) const;
    // Both throw PORTAL_HATA, with the service's own words when it has some: for an error status, and for a
    // body that is no object or array, tells of an error or has no list under these names.
    void basariliOlmali(const SayfaYaniti& yanit) const;
    UyapJSON jsonOku(const SayfaYaniti& yanit, ListeAdlari adlar = {}) const;
    UyapHatasi ulasilamadi() const;
    UyapHatasi portalHatasi(const QString& ileti = {}) const;

    // The steps of a log-in, which fail as UyapHatasi.
    Gorev<SayfaYaniti> giristeGonder(PortalCagrisi cagri) const;
    // Who is logged in; nothing when nobody is.
    Gorev<std::optional<UyapJSON>> benKimim() const;

    std::shared_ptr<WebOturumuPortu> sayfa;

private:
    PortalTanimi tanim_;
};

} // namespace kovenar::uyap
