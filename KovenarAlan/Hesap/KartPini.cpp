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

} // namespace

bool birKisininMi(const QList<Sahip>& sahipler)
{
    const Sahip biri = ilkBilinen(sahipler);
    return std::ranges::none_of(sahipler, [&](const Sahip& s) { return baskasiMi(s, biri); });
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
    return ileti == baskaKartinPini({}).ileti || ileti == baskaKartinPini(QString()).ileti;
}

QString KartPini::karta(const Sahip& kart, KartYolu yol) const
{
    if (baskasiMi(imzaci_, kart))
        throw baskaKisininKarti();
    if (!elle_ && (!kart || kart != sahip_))
        throw baskaKartinPini(sahip_);
    if (!gidis_)
        return metin_;
    if (elle_ && !imzaci_)
        elleYazilanaUymali(kart, yol);
    if (std::ranges::any_of(gidis_->reddedenler, [&](const Sahip& s) { return !baskasiMi(s, kart); }))
        throw pinKorumaHatasi(
            u"Bu PIN kart tarafından az önce reddedildi — kartınızın kilitlenmemesi için yeniden "
            u"gönderilmedi. Lütfen PIN'inizi kontrol edip doğru PIN'i girin."_s,
            u"AYNI_YANLIS_PIN"_s);
    gidis_->gitti = true;
    gidis_->kart = kart;
    return metin_;
}

void KartPini::elleYazilanaUymali(const Sahip& kart, KartYolu yol) const
{
    const auto& takililar = gidis_->takililar;
    const Sahip beklenen = sahip_ || yol == KartYolu::surucu ? sahip_ : takililar.uygulamada;
    if (!beklenen && !birKisininMi(takililar.hepsi))
        throw KovenarHatasi(
            u"COK_KART"_s,
            u"Birden çok kişinin kartı takılı; PIN'in hangisine ait olduğu bilinmediği için gönderilmedi. "
            u"Yalnız kendi kartınızı takılı bırakıp yeniden deneyin."_s,
            409);
    if (baskasiMi(beklenen, kart))
        throw pinKorumaHatasi(u"Kart değişti; PIN yeni karta gönderilmedi. Bu kartın PIN'ini girin."_s,
                              baskaKart);
}

KartPini KartPini::yolaCikar(Sahip imzaci, QList<Sahip> reddedenler, TakiliKartlar takililar) const
{
    KartPini pin = *this;
    if (elle_ && birKisininMi(takililar.hepsi))
        pin.sahip_ = ilkBilinen(takililar.hepsi);
    pin.imzaci_ = std::move(imzaci);
    pin.gidis_ = std::make_shared<Gidis>(Gidis{std::move(reddedenler), std::move(takililar)});
    return pin;
}

} // namespace kovenar
