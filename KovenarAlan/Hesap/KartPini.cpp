#include "KovenarAlan/Hesap/KartPini.h"

#include <algorithm>

namespace kovenar {

KovenarHatasi baskaKisininKarti()
{
    return {u"BASKA_KISI"_s,
            u"Takılı kart, açık oturumun sahibine ait değil; PIN gönderilmedi ve imza atılmadı. Oturum "
            u"sahibinin kartını takın ya da çıkış yapıp bu kartla yeniden bağlanın."_s,
            409};
}

QString KartPini::karta(const Sahip& kart) const
{
    if (baskasiMi(imzaci_, kart))
        throw baskaKisininKarti();
    if (!elle_ && (!kart || kart != sahip_))
        throw pinKorumaHatasi(u"Kayıtlı PIN başka bir karta ait — takılı kartın deneme hakkı azalmasın diye "
                              u"gönderilmedi. Bu kartın PIN'ini girin."_s,
                              u"BASKA_KART"_s);
    if (!gidis_)
        return metin_;
    if (std::ranges::any_of(gidis_->reddedenler, [&](const Sahip& s) { return !baskasiMi(s, kart); }))
        throw pinKorumaHatasi(
            u"Bu PIN kart tarafından az önce reddedildi — kartınızın kilitlenmemesi için yeniden "
            u"gönderilmedi. Lütfen PIN'inizi kontrol edip doğru PIN'i girin."_s,
            u"AYNI_YANLIS_PIN"_s);
    gidis_->gitti = true;
    gidis_->kart = kart;
    return metin_;
}

KartPini KartPini::yolaCikar(Sahip imzaci, QList<Sahip> reddedenler) const
{
    KartPini pin = *this;
    pin.imzaci_ = std::move(imzaci);
    pin.gidis_ = std::make_shared<Gidis>(Gidis{std::move(reddedenler)});
    return pin;
}

KovenarHatasi pinKorumaHatasi(const QString& ileti, const QString& sebep)
{
    return {u"PIN_KORUMA"_s, ileti, 500, {{u"sebep"_s, sebep}, {u"pinKoruma"_s, u"true"_s}}};
}

} // namespace kovenar
