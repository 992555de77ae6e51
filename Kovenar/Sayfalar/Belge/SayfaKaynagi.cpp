#include "Kovenar/Sayfalar/Belge/SayfaKaynagi.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QBuffer>
#include <QImageReader>
#include <QPdfDocument>
#include <QPdfSelection>

#include <mutex>

namespace kovenar::arayuz {

namespace {

constexpr int enCokSayfa = 10'000;
constexpr int enUzunMetin = 100'000;
// Qt's own limit refuses a black-and-white A4 scan of 600 dpi.
constexpr int enCokBellekMb = 256;

// Qt works on one PDF at a time, and cannot be stopped in a page that takes minutes. Its own lock has no
// time limit.
std::timed_mutex pdfKilidi;

QSize sigdir(QSizeF boyut, QSize sinir)
{
    return boyut.scaled(sinir, Qt::KeepAspectRatio).toSize().expandedTo({1, 1});
}

class PdfSayfalari final : public SayfaKaynagi
{
public:
    explicit PdfSayfalari(const QByteArray& veri)
    {
        tampon_.setData(veri);
        tampon_.open(QIODevice::ReadOnly);
        belge_.load(&tampon_);
        const int adet = belge_.status() == QPdfDocument::Status::Ready ? belge_.pageCount() : 0;
        for (int i = 0; i < adet && adet <= enCokSayfa; ++i)
            boyutlar_.append(belge_.pagePointSize(i).expandedTo({1, 1}));
        // It is drawn and destroyed on other threads.
        tampon_.moveToThread(nullptr);
        belge_.moveToThread(nullptr);
    }
    QImage ciz(int sayfa, QSize sinir) const override
    {
        QPdfDocumentRenderOptions secenekler;
        // Stamps and visible signatures are annotations.
        secenekler.setRenderFlags(QPdfDocumentRenderOptions::RenderFlag::Annotations);
        const std::lock_guard kilit(pdfKilidi);
        return belge_.render(sayfa, sigdir(boyutlar_[sayfa], sinir), secenekler);
    }
    QString metin(int sayfa) const override
    {
        const std::lock_guard kilit(pdfKilidi);
        // The library's mark of a word that was divided at the end of a line.
        return belge_.getAllText(sayfa).text().left(enUzunMetin).remove(QChar(0xFFFE));
    }

private:
    QBuffer tampon_;
    mutable QPdfDocument belge_;
};

class ResimSayfalari final : public SayfaKaynagi
{
public:
    ResimSayfalari(QByteArray veri, QByteArray bicim)
        : veri_(std::move(veri))
        , bicim_(std::move(bicim))
    {
        QImageReader::setAllocationLimit(enCokBellekMb);
        Okuyucu okuyucu(*this);
        // Before the size, or many pages count as one.
        const int adet = std::max(1, okuyucu.resim.imageCount());
        if (const QSize ilk = okuyucu.resim.size(); !ilk.isEmpty() && adet <= enCokSayfa)
            boyutlar_.fill(ilk, adet);
    }
    QImage ciz(int sayfa, QSize sinir) const override
    {
        Okuyucu okuyucu(*this);
        if (sayfa > 0 && !okuyucu.resim.jumpToImage(sayfa))
            return {};
        const QImage resim = okuyucu.resim.read();
        if (resim.isNull())
            return {};
        // A fax has twice as many dots across as down.
        QSizeF boyut = resim.size();
        if (const double oran = double(resim.dotsPerMeterX()) / std::max(1, resim.dotsPerMeterY());
            oran > 0.2 && oran < 5)
            boyut.rheight() *= oran;
        sinir.setWidth(std::min(sinir.width(), 2 * resim.width()));
        return resim.scaled(sigdir(boyut, sinir), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    QString metin(int) const override { return {}; }

private:
    struct Okuyucu
    {
        explicit Okuyucu(const ResimSayfalari& kaynak)
            : resim(&tampon, kaynak.bicim_)
        {
            tampon.setData(kaynak.veri_);
            tampon.open(QIODevice::ReadOnly);
            // Foreign bytes reach no other decoder.
            resim.setAutoDetectImageFormat(false);
            resim.setAutoTransform(true);
        }
        QBuffer tampon;
        QImageReader resim;
    };

    const QByteArray veri_;
    const QByteArray bicim_;
};

} // namespace

std::shared_ptr<SayfaKaynagi> SayfaKaynagi::ac(const QByteArray& veri, const QString& tur)
{
    std::unique_lock kilit(pdfKilidi, std::defer_lock);
    if (tur == "pdf"_L1 && !kilit.try_lock_for(std::chrono::seconds(5)))
        throw KovenarHatasi(u"MESGUL"_s, u"Daha önce açılan bir PDF hâlâ işleniyor."_s, 503);
    std::shared_ptr<SayfaKaynagi> kaynak;
    if (tur == "pdf"_L1)
        kaynak = std::make_shared<PdfSayfalari>(veri);
    else
        kaynak = std::make_shared<ResimSayfalari>(veri, tur.toLatin1());
    return kaynak->boyutlar().isEmpty() ? nullptr : kaynak;
}

} // namespace kovenar::arayuz
