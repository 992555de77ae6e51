#include "KovenarAlan/Hesap/KartPini.h"

#include <algorithm>

namespace kovenar {

namespace {

const QString baskaKart = u"BASKA_KART"_s;

Sahip ilkBilinen(const QList<Sahip>& sahipler)
{
    const auto bilinen = std::ranges::find_if(sahipler, &Sahip::has_value);
    return bilinen == sahipler.end() ? std::nullopt : *bilinen;
}

KovenarHatasi kartDegisti()
{
    return pinKorumaHatasi(u"Kart değişti; PIN yeni karta gönderilmedi. Bu kartın PIN'ini girin."_s,
                           baskaKart);
}

} // namespace

Sahip sahipOku(const std::optional<QString>& no)
{
    const auto rakam = [](QChar c) { return c >= u'0' && c <= u'9'; };
    return no && no->size() == 11 && std::ranges::all_of(*no, rakam) ? no : std::nullopt;
}

bool birKisininMi(const QList<Sahip>& sahipler)
{
    const Sahip biri = ilkBilinen(sahipler);
    return std::ranges::none_of(sahipler, [&](const Sahip& s) { return baskasiMi(s, biri); });
}

Sahip tekSahip(const QList<Sahip>& sahipler)
{
    return birKisininMi(sahipler) ? ilkBilinen(sahipler) : std::nullopt;
}

KovenarHatasi baskaKisininKarti()
{
    return {u"BASKA_KISI"_s,
            u"Takılı kart, açık oturumun sahibine ait değil; işlem yapılmadı. Oturum sahibinin kartını takın "
            u"ya da çıkış yapıp bu kartla yeniden bağlanın."_s,
            409};
}

KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep)
{
    return {u"PIN_KORUMA"_s, ileti, 500, {{u"sebep"_s, sebep}, {u"pinKoruma"_s, u"true"_s}}};
}

KovenarHatasi baskaKartinPini(const Sahip& pininSahibi)
{
    const QString neden = pininSahibi ? u"Kayıtlı PIN başka bir karta ait"_s
                                      : u"Kayıtlı PIN'in takılı karta ait olduğu bilinmiyor"_s;
    return pinKorumaHatasi(neden + u" — takılı kartın deneme hakkı azalmasın diye gönderilmedi. Bu kartın "
                                   u"PIN'ini girin."_s,
                           baskaKart);
}

bool baskaKartMetniMi(const QString& ileti)
{
    return ileti == baskaKartinPini({}).ileti || ileti == baskaKartinPini(QString()).ileti ||
           ileti == kartDegisti().ileti;
}

QString KartPini::karta(const Sahip& kart, KartYolu yol) const
{
    if (baskasiMi(imzaci_, kart))
        throw baskaKisininKarti();
    if (!elle_ && (!kart || kart != sahip_))
        throw baskaKartinPini(sahip_);
    if (!gidis_)
        return metin_;
    gidis_->kart = kart;
    if (takililar_)
        yazilaninKartiOlmali(kart, yol);
    if (std::ranges::any_of(gidis_->reddedenler, [&](const Sahip& s) { return !baskasiMi(s, kart); }))
        throw pinKorumaHatasi(
            u"Bu PIN kart tarafından az önce reddedildi — kartınızın kilitlenmemesi için yeniden "
            u"gönderilmedi. Lütfen PIN'inizi kontrol edip doğru PIN'i girin."_s,
            u"AYNI_YANLIS_PIN"_s);
    gidis_->gitti = true;
    return metin_;
}

void KartPini::yazilaninKartiOlmali(const Sahip& kart, KartYolu yol) const
{
    Sahip beklenen = sahip_;
    // Between several persons' cards it is the one whose signature is wanted, else the one that the user
    // chose, unless the PIN must be another's.
    if (!beklenen && !gidis_->baskaPinliler.contains(kart)) {
        if (imzaci_)
            beklenen = actigi_ || takililar_->belirsiz ? actigi_ : imzaci_;
        else if (yol == KartYolu::uygulama)
            beklenen = takililar_->uygulamada;
    }
    if (!beklenen && !birKisininMi(takililar_->hepsi))
        throw KovenarHatasi(
            u"COK_KART"_s,
            u"Birden çok kişinin kartı takılı; PIN'in hangisine ait olduğu bilinmediği için gönderilmedi. "
            u"Yalnız kendi kartınızı takılı bırakıp yeniden deneyin. Öteki kart Adalet E-İmza'da hâlâ "
            u"görünüyorsa o uygulamayı kapatıp açın."_s,
            409);
    if (baskasiMi(beklenen, kart) || (!beklenen && takililar_->belirsiz))
        throw kartDegisti();
}

KartPini KartPini::yazilirken(TakiliKartlar takililar, const Sahip& actigi) const
{
    KartPini pin = *this;
    pin.actigi_ = actigi;
    if (birKisininMi(takililar.hepsi))
        pin.sahip_ = actigi || takililar.belirsiz ? actigi : tekSahip(takililar.hepsi);
    if (actigi ? baskasiMi(actigi, takililar.uygulamada) : takililar.belirsiz)
        takililar.uygulamada.reset();
    pin.takililar_ = std::move(takililar);
    return pin;
}

KartPini KartPini::yolaCikar(Sahip imzaci, QList<Sahip> reddedenler, QList<Sahip> baskaPinliler) const
{
    KartPini pin = *this;
    pin.imzaci_ = std::move(imzaci);
    pin.gidis_ = std::make_shared<Gidis>(
        Gidis{.reddedenler = std::move(reddedenler), .baskaPinliler = std::move(baskaPinliler)});
    return pin;
}

} // namespace kovenar
