/*
 * Reads, writes and watches the one file behind a document that others may write to as well.
 * bilinen_ is what the file is believed to hold, and a text on the disk that differs from it
 * counts as somebody else's. Disk work runs in lambdas that get copies of the members; the members
 * change after the co_await. bak and geriVer take sira_ themselves, while yaz relies on its caller
 * to hold it.
 */
#include "Kovenar/Sayfalar/Editor/BelgeDosyasi.h"

#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QDir>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

std::optional<UdfBelge> belgesi(const QByteArray& udf)
{
    // Passed through yazilan, as the model does with what it opens, so that tutar compares like
    // with like.
    const auto belge = UdfBelgeOkuyucu::okuUdf(udf);
    return belge ? std::optional(UdfXmlYazici::yazilan(*belge)) : std::nullopt;
}

// Nothing when it is as known, or no document.
std::optional<BelgeDosyasi::Surum> baskaHali(const QByteArray& veri, const BilinenDosya& bilinen)
{
    const auto belge = veri == bilinen.veri ? std::nullopt : belgesi(veri);
    return belge ? std::optional(BelgeDosyasi::Surum{veri, *belge, UdfDosyasi::imza(veri)}) : std::nullopt;
}

// Nor is the text there when somebody's save has failed half-way.
bool yerindeDegil(const std::error_code& hata)
{
    return hata == std::errc::no_such_file_or_directory || hata == std::errc::bad_message ||
           UdfDosyasi::uzaktaMi(hata);
}

} // namespace

BelgeDosyasi::BelgeDosyasi(std::optional<QString> yol, const OkunanUdf& okunan)
    : yol_(std::move(yol))
    , gercekYol_(yol_ && okunan.gercekYol.isEmpty() ? QDir::cleanPath(*yol_) : okunan.gercekYol)
    , asil_(okunan.veri)
    , bilinen_{okunan.veri}
    , istenen_(okunan.veri)
{}

std::shared_ptr<BelgeDosyasi> BelgeDosyasi::yeniYerde(const QString& yol, const QString& gercekYol) const
{
    // Starts with nothing known of the new place, but with the same asil_ for paketle to build on.
    auto yeni = std::make_shared<BelgeDosyasi>(yol, OkunanUdf({}, gercekYol));
    yeni->asil_ = asil_;
    // She may choose the file that had gone, under its new name.
    if (kayip_)
        yeni->bilinen_ = bilinen_;
    return yeni;
}

bool BelgeDosyasi::tutar(const UdfBelge& belge) const
{
    return belgesi(bilinen_.veri) == belge;
}

Gorev<std::optional<UdfDosyasi::Kopya>> BelgeDosyasi::yaz(UdfBelge belge, Yazma yazma)
{
    struct Yazilan
    {
        QByteArray udf;
        std::optional<UdfDosyasi::Kopya> kopya;
        std::optional<Surum> catisan;
    };
    // After one collision the next unasked save looks first; if that one goes through, resting
    // ends. From the second collision on karsilasma_ stays above 1, and it looks before every
    // unasked save.
    const bool dinlenir = yazma == Yazma::kendiliginden && (karsilasti_ || karsilasma_ > 1);
    try {
        const auto [udf, kopya, catisan] = co_await diskte(
            [belge = std::move(belge), yazma, yol = *yol_, bilinen = bilinen_, asil = asil_, dinlenir] {
                // Under its old name it would be there twice.
                const auto yok = yazma == Yazma::yeniYere ? std::error_code() : UdfDosyasi::yoklugu(yol);
                if (yok)
                    throw std::system_error(yok);
                if (auto surum = dinlenir ? baskaHali(UdfDosyasi::oku(yol), bilinen) : std::nullopt)
                    return Yazilan{.catisan = std::move(surum)};
                const QByteArray yeni = UdfDosyasi::paketle(belge, asil);
                return Yazilan{yeni, UdfDosyasi::yaz(yeni, yol, bilinen)};
            });
        kayip_ = {};
        catisan_ = catisan;
        // bilinen_ stays as it was, so the next save finds the same difference again.
        if (catisan)
            co_return std::nullopt;
        bilinen_ = {udf, true};
        karsilasti_ = kopya && kopya->baskasinin;
        karsilasma_ += karsilasti_;
        co_return kopya;
    } catch (const std::system_error& hata) {
        kayip_ = yerindeDegil(hata.code()) ? hata.code() : std::error_code();
        throw;
    }
}

Gorev<std::optional<BelgeDosyasi::Surum>> BelgeDosyasi::bak()
{
    const KilitTutamaci kilit = co_await sira_.al();
    try {
        auto surum = co_await diskte([yol = *yol_, bilinen = bilinen_] {
            const QByteArray veri = UdfDosyasi::oku(yol);
            auto baska = baskaHali(veri, bilinen);
            // Bytes that are new but no document count as not there: yerindeDegil lists
            // bad_message for this.
            if (!baska && veri != bilinen.veri)
                throw std::system_error(std::make_error_code(std::errc::bad_message));
            return baska;
        });
        kayip_ = {};
        co_return surum;
    } catch (const std::system_error& hata) {
        if (yerindeDegil(hata.code()))
            kayip_ = hata.code();
    }
    co_return std::nullopt;
}

void BelgeDosyasi::yuklendi(const Surum& surum)
{
    catisan_.reset();
    // What was known until now is kept for yuklemeGeriAlindi before the new bytes take its place.
    oncekiHali_ = std::exchange(bilinen_, {surum.veri}).veri;
    asil_ = istenen_ = surum.veri;
}

Gorev<bool> BelgeDosyasi::geriVer()
{
    const KilitTutamaci kilit = co_await sira_.al();
    const bool verildi =
        istenen_ != bilinen_.veri && co_await diskte([yol = *yol_, bilinen = bilinen_, istenen = istenen_] {
            if (UdfDosyasi::oku(yol) != bilinen.veri)
                return false;
            UdfDosyasi::yaz(istenen, yol, bilinen);
            return true;
        });
    if (verildi) {
        // A second call goes the other way: with A wanted and B typed, the file gets A and
        // istenen_ becomes B, then the reverse.
        std::swap(istenen_, bilinen_.veri);
        geriVerildi_ = !geriVerildi_;
    }
    co_return verildi;
}

} // namespace kovenar::arayuz
