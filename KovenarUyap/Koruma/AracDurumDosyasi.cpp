#include "KovenarUyap/Koruma/AracDurumDosyasi.h"

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar::uyap::AracDurumDosyasi {

namespace {
const QString dosyaAdi = u"arac-durum.json"_s;
}

Icerik oku(const UyapDepoPortu& depo)
{
    const auto veri = depo.oku(dosyaAdi).varsa();
    const auto json = veri ? UyapJSON::ayristir(QByteArrayView(*veri)) : std::nullopt;
    return json ? kesinOku<Icerik>(*json).value_or(Icerik()) : Icerik();
}

bool kaydet(const Icerik& icerik, UyapDepoPortu& depo)
{
    return depo.yaz(dosyaAdi, jsonYap(icerik).veri());
}

} // namespace kovenar::uyap::AracDurumDosyasi
