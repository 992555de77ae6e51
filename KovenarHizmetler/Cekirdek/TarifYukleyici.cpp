/*
 * Fetches the recipe from the server and applies it to the module, remembering for which user and
 * when this last succeeded. yukle decides whether a fetch is needed and turns failures into a
 * logged warning and false, while getirVeUygula does the two steps and throws if either answers
 * with an unsuitable status.
 */
#include "KovenarHizmetler/Cekirdek/TarifYukleyici.h"

#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

namespace kovenar::hizmet {

namespace {

constexpr std::chrono::hours tazelik(6);

struct TarifHatasi : std::exception
{
    explicit TarifHatasi(const QString& m)
        : metin(m)
    {}
    QString metin;
};

} // namespace

TarifYukleyici::TarifYukleyici(altyapi::AgIstemcisi& ag, GunlukPortu& gunluk)
    : ag_(ag)
    , gunluk_(gunluk)
{}

Gorev<bool> TarifYukleyici::yukle(UyapIstemciPortu* uyap, std::optional<QString> belirtec,
                                  QString kullaniciId, SaatPortu::An simdi)
{
    if (!uyap || !belirtec)
        co_return false;
    // Another user's recipe does not count, however fresh it is.
    if (son_ && son_->kullaniciId == kullaniciId && simdi - son_->zaman < tazelik)
        co_return true;
    QString hata;
    try {
        co_await getirVeUygula(uyap, *belirtec);
        // Set only after both steps have succeeded, so a failed attempt is repeated at the next
        // call.
        son_ = {kullaniciId, simdi};
        co_return true;
    } catch (const IptalEdildi&) {
        // Must stand before the std::exception handler, so that a cancellation reaches the caller
        // and is not logged as a failed fetch.
        throw;
    } catch (const TarifHatasi& h) {
        hata = h.metin;
    } catch (const std::exception& h) {
        hata = u"UYAP tarifi alınamadı: "_s + QString::fromUtf8(h.what());
    }
    gunluk_.uyari(hata);
    co_return false;
}

Gorev<void> TarifYukleyici::getirVeUygula(UyapIstemciPortu* uyap, QString belirtec)
{
    const auto yanit = co_await ag_.istek(u"GET"_s, u"/agent/tarif"_s, std::nullopt, belirtec);
    if (yanit.durum != 200 || !yanit.govde)
        throw TarifHatasi(u"UYAP tarifi alınamadı: HTTP %1"_s.arg(yanit.durum));
    const auto sonuc = co_await uyap->isle(UyapIslemi::tarif, *yanit.govde,
                                           kaynakBaglami(u"POST"_s, hamDeger(UyapIslemi::tarif)));
    if (sonuc.durum < 200 || sonuc.durum > 299)
        throw TarifHatasi(u"UYAP tarifi uygulanamadı: HTTP %1"_s.arg(sonuc.durum));
}

} // namespace kovenar::hizmet
