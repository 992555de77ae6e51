#include "KovenarAltyapi/YerelApi/UcTablosu.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QHash>
#include <QSet>

namespace kovenar::altyapi {

namespace {

// What only reads and takes no body; everything else is POST.
const QSet<QString>& okumalar()
{
    static const QSet<QString> yollar{
        u"/uyap/session"_s,
        u"/uyap/captured"_s,
        u"/uyap/kullanici-bilgileri"_s,
        u"/uyap/tarif/durum"_s,
        u"/uyap/onbellek/durum"_s,
        u"/uyap/malvarligi/tipler"_s,
        u"/uyap/icra/iller"_s,
        u"/uyap/icra/adliyeler"_s,
        u"/uyap/icra/barokart"_s,
        u"/uyap/icra/odeme-tipleri"_s,
        u"/esign/detect"_s,
        u"/esign/preflight"_s,
        u"/esign/discover"_s,
        u"/esign/pin/status"_s,
        u"/esign/pin/kart-durum"_s,
        u"/ortak/durum"_s,
        u"/ortak/istasyon/kayit"_s,
        u"/ortak/sira"_s,
        u"/ortak/uyap-oturumlar"_s,
        u"/uets/status"_s,
        u"/uets/folders"_s,
        u"/uets/unread"_s,
        u"/vatandas/oturum"_s,
        u"/vatandas/dosyalar"_s,
    };
    return yollar;
}

template <class Islem>
void ekle(std::vector<Uc>& uclar)
{
    for (const auto islem : butunDegerler<Islem>()) {
        const auto yol = hamDeger(islem);
        uclar.push_back({okumalar().contains(yol) ? u"GET"_s : u"POST"_s, yol, islem});
    }
}

std::vector<Uc> kur()
{
    std::vector<Uc> uclar;
    ekle<UyapIslemi>(uclar);
    ekle<ImzaIslemi>(uclar);
    ekle<UetsIslemi>(uclar);
    ekle<VatandasIslemi>(uclar);
    uclar.insert(uclar.end(), {{u"GET"_s, u"/health"_s, KendiUcu::saglik},
                               {u"POST"_s, u"/eslesme/iste"_s, KendiUcu::eslesmeIste},
                               {u"POST"_s, u"/eslesme/uygulama"_s, KendiUcu::eslesmeUygulama},
                               {u"POST"_s, u"/hesap/mcp-onay"_s, KendiUcu::mcpOnay},
                               {u"POST"_s, u"/hesap/web-giris"_s, KendiUcu::webGiris},
                               {u"POST"_s, u"/rele/belirtec"_s, KendiUcu::releBelirtec},
                               {u"GET"_s, u"/rele/durum"_s, KendiUcu::releDurum},
                               {u"POST"_s, u"/rele/durum"_s, KendiUcu::releDurum}});
    return uclar;
}

const QMultiHash<QString, const Uc*>& dizin()
{
    static const auto yollar = [] {
        QMultiHash<QString, const Uc*> sonuc;
        for (const auto& uc : UcTablosu::tum())
            sonuc.insert(uc.yol, &uc);
        return sonuc;
    }();
    return yollar;
}

} // namespace

const std::vector<Uc>& UcTablosu::tum()
{
    static const auto uclar = kur();
    return uclar;
}

const Uc* UcTablosu::bul(const QString& yontem, const QString& yol)
{
    const auto [ilk, son] = dizin().equal_range(yol);
    const auto uc = std::find_if(ilk, son, [&](const Uc* u) { return u->yontem == yontem; });
    return uc == son ? nullptr : *uc;
}

std::optional<UcHedefi> UcTablosu::hedef(const QString& yol)
{
    const auto uc = dizin().constFind(yol);
    return uc == dizin().constEnd() ? std::nullopt : std::optional((*uc)->hedef);
}

} // namespace kovenar::altyapi
