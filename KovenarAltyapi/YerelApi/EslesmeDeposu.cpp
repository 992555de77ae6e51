#include "KovenarAltyapi/YerelApi/EslesmeDeposu.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/SirSilme.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Onaltilik.h"

#include <algorithm>

namespace kovenar::altyapi {

namespace {

constexpr qsizetype enUzunAd = 80;
constexpr qint64 yenidenOkumaAraligi = 5000;

bool anahtarGecerli(const QString& anahtar)
{
    return anahtar.size() == 64 && std::all_of(anahtar.begin(), anahtar.end(), [](QChar c) {
               return (c >= u'0' && c <= u'9') || (c >= u'a' && c <= u'f');
           });
}

template <class X>
std::optional<X> kayitCoz(const QByteArray& veri)
{
    try {
        auto kayit = kesinOku<X>(JSONDegeri::oku(veri));
        return kayit && kayit->v == X().v ? kayit : std::nullopt;
    } catch (const JSONOkumaHatasi&) {
        return std::nullopt;
    }
}

// Callers hear only that secrets cannot be kept, not the vault's own error.
template <class F>
auto kasadan(F islem)
{
    try {
        return islem();
    } catch (const KovenarHatasi&) {
        throw KovenarHatasi(u"NO_DPAPI"_s, u"Bu bilgisayarda şifreli saklama kullanılamıyor."_s, 503);
    }
}

QString anahtarUret()
{
    return onaltilikYaz(rastgeleBaytlar(32));
}

// The time it takes tells nothing of the key, not even its length.
bool ayniAnahtar(QStringView a, QStringView b)
{
    return sabitSureliEsit(sha256(a.toUtf8()), sha256(b.toUtf8()));
}

QStringView bearersiz(QStringView baslik)
{
    constexpr auto onek = "Bearer"_L1;
    if (!baslik.startsWith(onek, Qt::CaseInsensitive))
        return baslik;
    const QStringView kalan = baslik.sliced(onek.size());
    const auto ilk = std::find_if_not(kalan.begin(), kalan.end(), [](QChar c) { return c.isSpace(); });
    return ilk == kalan.begin() ? baslik : kalan.sliced(ilk - kalan.begin());
}

} // namespace

EslesmeDeposu::EslesmeDeposu(KasaPortu& kasa, const SaatPortu& saat, GunlukPortu& gunluk)
    : kasa_(kasa)
    , saat_(saat)
    , gunluk_(gunluk)
    , tarayici_{.anahtar = anahtarUret(), .yapildi = true}
    , releIcAnahtari_(anahtarUret())
{}

void EslesmeDeposu::oku()
{
    {
        const std::scoped_lock tut(kilit_);
        okunmayanlariOku();
        if (!tarayiciOkundu_)
            gunluk_.uyari(u"eşleştirme kaydı okunamadı; geçici anahtar kullanılıyor"_s);
    }
    gizlileriBildir();
}

// Takes over the stored record. Only the vault's word that there is none leads to a new one.
void EslesmeDeposu::tarayiciOku()
{
    const auto veri = kasa_.oku(KasaHesabi::eslesme);
    tarayiciOkundu_ = true;
    const bool var = veri && !veri->isEmpty();
    const auto kayit = var ? kayitCoz<TarayiciKaydi>(*veri) : std::nullopt;
    if (kayit && anahtarGecerli(kayit->anahtar)) {
        tarayici_ = *kayit;
        return;
    }
    if (var)
        gunluk_.uyari(u"eşleştirme kaydı bozuk; yeni anahtar üretildi"_s);
    tarayici_.yapildi = false;
    try {
        tarayiciYaz(tarayici_);
    } catch (const KovenarHatasi&) {
        // The next pairing writes it.
    }
}

void EslesmeDeposu::mcpOku()
{
    const auto veri = kasa_.oku(KasaHesabi::uygulamaAnahtari);
    mcpOkundu_ = true;
    const auto kayit = veri ? kayitCoz<McpKaydi>(*veri) : std::nullopt;
    if (kayit && anahtarGecerli(kayit->mcp.anahtar))
        mcp_ = kayit->mcp;
}

void EslesmeDeposu::okunmayanlariOku()
{
    sonOkuma_ = saat_.simdiMs();
    try {
        if (!tarayiciOkundu_)
            tarayiciOku();
        if (!mcpOkundu_)
            mcpOku();
    } catch (const KovenarHatasi&) {
        // A later question tries again.
    }
}

void EslesmeDeposu::tarayiciYaz(const TarayiciKaydi& kayit)
{
    kasa_.yaz(jsonYap(kayit).veri(), KasaHesabi::eslesme);
}

void EslesmeDeposu::gizlileriBildir()
{
    QStringList gizliler;
    {
        const std::scoped_lock tut(kilit_);
        gizliler << tarayici_.anahtar << releIcAnahtari_;
        if (mcp_)
            gizliler << mcp_->anahtar;
    }
    for (const QString& gizli : gizliler)
        gunluk_.gizliEkle(gizli);
}

std::optional<KimlikTuru> EslesmeDeposu::anahtarSahibi(QStringView anahtar) const
{
    std::unique_lock tut(kilit_);
    const QString tarayici = tarayici_.anahtar;
    const auto mcp = mcp_ ? std::optional(mcp_->anahtar) : std::nullopt;
    tut.unlock();
    if (ayniAnahtar(anahtar, tarayici))
        return KimlikTuru::tarayici;
    if (ayniAnahtar(anahtar, releIcAnahtari_))
        return KimlikTuru::rele;
    if (mcp && ayniAnahtar(anahtar, *mcp))
        return KimlikTuru::uygulama;
    return std::nullopt;
}

std::optional<KimlikTuru> EslesmeDeposu::kimlik(const std::optional<QString>& authorization)
{
    const QStringView anahtar = authorization ? bearersiz(*authorization) : QStringView();
    if (anahtar.isEmpty())
        return std::nullopt;
    const auto sahip = anahtarSahibi(anahtar);
    if (sahip)
        return sahip;
    {
        const std::scoped_lock tut(kilit_);
        if ((tarayiciOkundu_ && mcpOkundu_) || saat_.simdiMs() - sonOkuma_ < yenidenOkumaAraligi)
            return std::nullopt;
        okunmayanlariOku();
    }
    gizlileriBildir();
    return anahtarSahibi(anahtar);
}

bool EslesmeDeposu::yapildi() const
{
    const std::scoped_lock tut(kilit_);
    return tarayici_.yapildi;
}

QString EslesmeDeposu::tarayiciAnahtari() const
{
    const std::scoped_lock tut(kilit_);
    return tarayici_.anahtar;
}

std::optional<QString> EslesmeDeposu::mcpAdi() const
{
    const std::scoped_lock tut(kilit_);
    return mcp_ ? std::optional(mcp_->ad) : std::nullopt;
}

void EslesmeDeposu::yapildiIsaretle()
{
    {
        const std::scoped_lock tut(kilit_);
        kasadan([this] {
            if (!tarayiciOkundu_)
                tarayiciOku();
            tarayiciYaz({.anahtar = tarayici_.anahtar, .yapildi = true});
        });
        tarayici_.yapildi = true;
    }
    gizlileriBildir();
}

void EslesmeDeposu::sifirla()
{
    const TarayiciKaydi yeni{.anahtar = anahtarUret(), .yapildi = true};
    {
        const std::scoped_lock tut(kilit_);
        kasadan([this, &yeni] { tarayiciYaz(yeni); });
        tarayici_ = yeni;
        tarayiciOkundu_ = true;
    }
    gizlileriBildir();
}

QString EslesmeDeposu::mcpUret(const QString& ad)
{
    using namespace std::chrono;
    QString anahtar;
    {
        const std::scoped_lock tut(kilit_);
        mcp_ = kasadan([this, &ad] {
            if (!mcpOkundu_)
                mcpOku();
            const auto simdi = duration_cast<milliseconds>(saat_.simdi().time_since_epoch());
            Mcp kayit = mcp_ ? *mcp_ : Mcp{anahtarUret(), {}, simdi.count()};
            kayit.ad = ilkGorunur(ad, enUzunAd).toString();
            kasa_.yaz(jsonYap(McpKaydi{.mcp = kayit}).veri(), KasaHesabi::uygulamaAnahtari);
            return kayit;
        });
        anahtar = mcp_->anahtar;
    }
    gizlileriBildir();
    return anahtar;
}

bool EslesmeDeposu::mcpKaldir()
{
    const std::scoped_lock tut(kilit_);
    mcp_.reset();
    mcpOkundu_ = true;
    if (sirriSil(kasa_, KasaHesabi::uygulamaAnahtari))
        return true;
    gunluk_.uyari(u"uygulama anahtarı kasadan silinemedi; yeniden başlatınca geçerli olabilir"_s);
    return false;
}

} // namespace kovenar::altyapi
