#include "KovenarHizmetler/Ortak/OrtakUyapPencereleri.h"

#include "KovenarHizmetler/Ortak/OrtakPencereHatasi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <algorithm>

namespace kovenar::hizmet {

using Nesne = JSONDegeri::Nesne;

namespace {

constexpr qint64 kalpAraligiMs = 60'000;
constexpr qint64 topluCikisSiniriMs = 3'000;
constexpr qint64 sonBildirimSiniriMs = 1'000;

Gorev<void> hepsiniBekle(std::vector<Gorev<void>> baslamislar)
{
    for (auto& gorev : baslamislar)
        co_await std::move(gorev);
}

} // namespace

OrtakUyapPencereleri::OrtakUyapPencereleri(Ortam ortam)
    : ortam_(std::move(ortam))
{
    while (ortam_.uyapKoku.endsWith(u'/'))
        ortam_.uyapKoku.chop(1);
}

Gorev<JSONDegeri> OrtakUyapPencereleri::ac(QString belirtec)
{
    if (aciliyor_)
        throw OrtakPencereHatasi(u"UYAP_AC_SURUYOR"_s, u"UYAP penceresi zaten açılıyor; lütfen bekleyin."_s,
                                 409);
    if (const auto acik = std::ssize(pencereler_); acik >= sinir)
        throw OrtakPencereHatasi(
            u"UYAP_OTURUM_SINIRI"_s,
            u"Bu bilgisayarda %1 UYAP penceresi açık (en çok %2). Önce bir pencereyi kapatın."_s.arg(acik)
                .arg(sinir),
            409, Nesne{{u"yerel"_s, acik}, {u"sinir"_s, sinir}});
    co_return co_await kapsam_.yurut(acIc(std::move(belirtec)), &acma_);
}

Gorev<JSONDegeri> OrtakUyapPencereleri::acIc(QString belirtec)
{
    aciliyor_ = true;
    const auto bitince = qScopeGuard([this] {
        aciliyor_ = false;
        girisYapan_.reset();
    });
    const QString id = onaltilikYaz(rastgeleBaytlar(16));
    Pencere pencere;
    try {
        pencere = co_await girisliPencere(id, std::move(belirtec));
    } catch (...) {
        if (std::exchange(girisYapan_, std::nullopt))
            kapsam_.baslat(sessizceBildir());
        throw;
    }
    pencere->acilis = ortam_.saat.simdiMs();
    pencereler_.push_back(pencere);
    girisYapan_.reset();
    kapsam_.baslat(olaylariIzle(pencere));
    if (!kalp_.dolu())
        kalp_.degistir(kalpAt());

    co_await pencere->goster();
    const JSONDegeri oturum = co_await bildir();
    co_return Nesne{{u"ok"_s, true},
                    {u"pencereId"_s, id},
                    {u"yerel"_s, pencereler_.size()},
                    {u"sinir"_s, sinir},
                    {u"oturum"_s, oturum}};
}

Gorev<OrtakUyapPencereleri::Pencere> OrtakUyapPencereleri::girisliPencere(QString id, QString belirtec)
{
    auto pencere = co_await OrtakUyapPenceresi::ac(ortam_.web, id, ortam_.uyapKoku);
    girisYapan_ = id;
    // A list without this window may still be on its way.
    co_await bildirimSirasi_.al();
    auto imza = co_await ortam_.imzaIste(id, std::move(belirtec));
    co_await iptalNoktasi();
    co_await pencere->girisYap(std::move(imza));
    co_return pencere;
}

Gorev<JSONDegeri> OrtakUyapPencereleri::durum()
{
    const JSONDegeri oturum = co_await bildir();
    JSONDegeri::Dizi liste;
    for (const auto& pencere : pencereler_)
        liste << Nesne{{u"id"_s, pencere->id}, {u"acilis"_s, isoZamanYaz(pencere->acilis)}};
    co_return Nesne{{u"ok"_s, true},          {u"yerel"_s, liste.size()},
                    {u"sinir"_s, sinir},      {u"aciliyor"_s, aciliyor_},
                    {u"pencereler"_s, liste}, {u"oturum"_s, oturum}};
}

Gorev<void> OrtakUyapPencereleri::olaylariIzle(Pencere pencere)
{
    if (co_await pencere->kapanmasiniBekle())
        co_await kapatVeBildir(pencere);
}

Gorev<void> OrtakUyapPencereleri::kapat(QString pencereId)
{
    const auto yer = std::ranges::find(pencereler_, pencereId, &OrtakUyapPenceresi::id);
    if (yer != pencereler_.end())
        co_await kapsam_.yurut(iptalsiz(kapatVeBildir(*yer)));
}

Gorev<void> OrtakUyapPencereleri::kapatVeBildir(Pencere pencere)
{
    if (pencere->kapaniyor)
        co_return;
    co_await sonlandir(std::move(pencere));
    co_await bildir();
}

Gorev<void> OrtakUyapPencereleri::tumunuKapat()
{
    acma_.iptalEt();
    const auto kapanacaklar = pencereler_;
    if (kapanacaklar.empty())
        co_return;
    std::vector<Gorev<void>> cikislar;
    for (const auto& pencere : kapanacaklar) {
        if (!pencere->kapaniyor)
            cikislar.push_back(kapsam_.yurut(sonlandir(pencere)));
    }
    co_await sinirla(kapsam_, ortam_.saat, hepsiniBekle(std::move(cikislar)), topluCikisSiniriMs);
    for (const auto& pencere : kapanacaklar)
        unut(pencere);
    co_await sinirla(kapsam_, ortam_.saat, sessizceBildir(), sonBildirimSiniriMs);
}

Gorev<void> OrtakUyapPencereleri::sonlandir(Pencere pencere)
{
    pencere->kapaniyor = true;
    co_await pencere->oturumuSonlandir(ortam_.http);
    unut(pencere);
}

void OrtakUyapPencereleri::unut(const Pencere& pencere)
{
    pencere->kapat();
    std::erase(pencereler_, pencere);
    if (pencereler_.empty())
        kalp_.iptal();
}

Gorev<void> OrtakUyapPencereleri::kalpAt()
{
    for (;;) {
        co_await ortam_.saat.bekle(kalpAraligiMs);
        for (const auto acik = pencereler_; const auto& pencere : acik)
            co_await pencere->cerezleriYenile();
        co_await bildir();
    }
}

Gorev<JSONDegeri> OrtakUyapPencereleri::bildir()
{
    const auto sira = co_await bildirimSirasi_.al();
    QStringList acik;
    for (const auto& pencere : pencereler_)
        acik << pencere->id;
    if (girisYapan_)
        acik << *girisYapan_;
    try {
        co_return co_await ortam_.bildir(std::move(acik));
    } catch (const KovenarHatasi&) {
        co_return JSONDegeri();
    }
}

Gorev<void> OrtakUyapPencereleri::sessizceBildir()
{
    co_await bildir();
}

} // namespace kovenar::hizmet
