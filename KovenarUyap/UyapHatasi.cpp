/*
 * Carries errors between the layers: hatadan() turns whatever was thrown into one type, and
 * kovenarHatasi() leads back to the general one.
 */
#include "KovenarUyap/UyapHatasi.h"

#include "KovenarTemel/Gorev/Baglam.h"

namespace kovenar::uyap {

// ne_ is made from the member, as the parameter has been moved from by then; ileti must be
// initialised first.
UyapHatasi::UyapHatasi(std::optional<QString> kodu, QString iletisi, UyapJSON::Nesne ekleri)
    : kod(std::move(kodu))
    , ileti(std::move(iletisi))
    , ekler(std::move(ekleri))
    , ne_(ileti.toUtf8())
{}

UyapHatasi UyapHatasi::hatadan(const std::exception_ptr& hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const UyapHatasi& h) {
        return h;
    } catch (const KovenarHatasi& h) {
        UyapJSON::Nesne ekler;
        // Details are text there; only exactly "true" becomes true. Details other than these two
        // are dropped.
        if (const auto korunan = h.ayrinti.constFind(u"pinKoruma"_s); korunan != h.ayrinti.cend())
            ekler.ayarla(u"pinKoruma"_s, *korunan == "true"_L1);
        if (const auto sebep = h.ayrinti.constFind(u"sebep"_s); sebep != h.ayrinti.cend())
            ekler.ayarla(u"sebep"_s, *sebep);
        return UyapHatasi(h.kod, h.ileti, ekler);
    } catch (const IptalEdildi&) {
        return UyapHatasi(u"GIRIS_IPTAL"_s, u"İstek iptal edildi."_s);
    } catch (const std::exception& h) {
        return UyapHatasi(std::nullopt, QString::fromUtf8(h.what()));
    } catch (...) {
        return UyapHatasi(std::nullopt, u"Bilinmeyen hata."_s);
    }
}

KovenarHatasi UyapHatasi::kovenarHatasi() const
{
    QMap<QString, QString> ayrinti;
    for (const auto& [anahtar, deger] : ekler)
        ayrinti[anahtar] = deger.metinHali();
    // A missing code becomes "INTERNAL", so an error converted there and back no longer equals the
    // one it came from.
    return KovenarHatasi(kod.value_or(u"INTERNAL"_s), ileti, 500, ayrinti);
}

bool UyapHatasi::operator==(const UyapHatasi& diger) const
{
    return kod == diger.kod && ileti == diger.ileti && ekler == diger.ekler;
}

} // namespace kovenar::uyap
