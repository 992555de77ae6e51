#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::hizmet {

namespace {

QString kisalt(const QString& metin, qsizetype adet = 300)
{
    return ilkGorunur(metin, adet).toString();
}

GonderimHukmu basarisiz(const KovenarHatasi& hata, bool gonderilmedi)
{
    const bool gitmedi = gonderilmedi || hata.kod == "UC_YOK"_L1 || hata.kod == HataKodlari::mcpYazmaYasak ||
                         hata.httpDurum == 404;
    if (!gitmedi || hata.kod == "BELIRSIZ"_L1)
        return {.mesaj = kisalt(hata.ileti)};
    return GonderimHukmu::gitmedi(hata.kod == "OTURUM_YOK"_L1 ? GonderimHatalari::oturum()
                                                              : GonderimHatalari::gonderilmedi(hata.ileti));
}

QString hataMetni(const JSONDegeri& govde)
{
    if (const auto metin = duzMetin(govde[u"uyapHata"][u"mesaj"]))
        return *metin;
    if (const auto metin = ilkOkunan(govde, {u"error", u"mesaj"}, duzMetin))
        return *metin;
    return bayrak(govde[u"expired"]) ? u"UYAP oturumu sona ermiş."_s : u"UYAP'ın yanıtı okunamadı."_s;
}

QStringList isEmirleri(const JSONDegeri& deger)
{
    QStringList nolar;
    for (const JSONDegeri& no : deger.diziDegeri() ? deger.dizi() : JSONDegeri::Dizi(1, deger))
        nolar.append(duzMetin(no).value_or(QString()).trimmed());
    nolar.removeAll(QString());
    return nolar;
}

// The portal's own yes or no, when it gave one.
std::optional<GonderimHukmu> portalinSozu(const JSONDegeri& govde)
{
    const JSONDegeri& veri = govde[u"data"];
    if (!bayrak(govde[u"ok"]))
        return std::nullopt;
    const auto basari = veri[u"success"].mantiksalDegeri();
    const auto veriHatasi = AvukatDosyaAyristirici::veriHatasi(veri);
    const QString mesaj = kisalt(veriHatasi.value_or(metinYaDaBos(veri[u"message"])));
    if (basari == true && !veriHatasi)
        return GonderimHukmu{GonderimHukmu::Sonuc::gonderildi, mesaj, isEmirleri(veri[u"isEmriNo"])};
    const QString sinif = metinYaDaBos(govde[u"uyapHata"][u"kod"]);
    if (basari == true || (!basari && !veriHatasi) || sinif == "BAKIM"_L1 || sinif == "OTURUM"_L1)
        return std::nullopt;
    return GonderimHukmu{.sonuc = GonderimHukmu::Sonuc::reddedildi,
                         .mesaj = mesaj,
                         .hata = GonderimHatalari::red(mesaj.isEmpty() ? u"Neden bildirilmedi."_s : mesaj)};
}

} // namespace

GonderimHukmu GonderimHukmu::yanittan(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    GonderimHukmu hukum = basarisiz({metinYaDaBos(govde[u"code"]), hataMetni(govde), yanit.durum},
                                    bayrak(govde[u"gonderilmedi"]));
    // Whoever fails with such a status may have taken it.
    if (!hukum.hata && yanit.durum < 500)
        hukum = portalinSozu(govde).value_or(hukum);
    if (const JSONDegeri* veri = govde.uye(u"data"))
        hukum.hamOzet = kisalt(veri->jsonMetni(), 500);
    return hukum;
}

GonderimHukmu GonderimHukmu::hatadan(const std::exception& hata)
{
    if (const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata))
        return basarisiz(*bizim, bizim->ayrinti.value(u"gonderilmedi"_s) == "true"_L1);
    return {.mesaj = kisalt(QString::fromUtf8(hata.what()))};
}

GonderimHukmu GonderimHukmu::gitmedi(const GonderimHatasi& hata)
{
    return {.sonuc = Sonuc::gonderilmedi, .mesaj = hata.ileti, .hata = hata};
}

std::optional<QString> GonderimHukmu::isEmriNo() const
{
    return isEmriNolari.isEmpty() ? std::nullopt : std::optional(isEmriNolari.join(u", "_s));
}

} // namespace kovenar::hizmet
