#include "KovenarUyap/HataYaniti.h"

#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "KovenarUyap/WebOturumu/AgHatasi.h"
#include "KovenarUyap/Yanit/UyapHataSinifi.h"

namespace kovenar::uyap {

namespace {

struct Kural
{
    int durum = 500;
    QString isaret;
};

// Never 401, which tells a caller of the local API to pair again.
Kural kodKurali(const QString& kod)
{
    static const QString gonderilmedi = u"gonderilmedi"_s;
    static const QMap<QString, Kural> kurallar{
        {u"OTURUM_YOK"_s, {409, gonderilmedi}},
        {u"OTURUM_DEGISTI"_s, {409, gonderilmedi}},
        {u"UC_TARIFI_YOK"_s, {409, gonderilmedi}},
        {u"EXPIRED"_s, {409, {}}},
        {u"UETS_OTURUM_YOK"_s, {409, {}}},
        {u"VATANDAS_OTURUM_YOK"_s, {409, {}}},
        {u"VATANDAS_OTURUM_DUSTU"_s, {409, {}}},
        {u"PORTAL_ULASILAMADI"_s, {503, {}}},
        {u"PORTAL_HATA"_s, {502, {}}},
        {u"GIRDI"_s, {400, {}}},
        {u"GIRIS_IPTAL"_s, {409, {}}},
        {HataKodlari::mcpYazmaYasak, {403, gonderilmedi}},
        {u"UC_YOK"_s, {403, gonderilmedi}},
        {HataKodlari::istemciAyrildi, {499, gonderilmedi}},
        {u"GONDERILMEDI_SURE"_s, {504, gonderilmedi}},
        {u"BELIRSIZ"_s, {500, u"belirsiz"_s}},
        {u"ZAMAN_ASIMI"_s, {504, {}}},
        {u"UYAP_ULASILAMADI"_s, {503, {}}},
        {u"KOTA"_s, {503, {}}},
        {u"ROBOT"_s, {503, {}}},
        {u"BAKIM"_s, {503, {}}},
        {u"COK_OTURUM"_s, {503, {}}},
        {u"DOSYA_OKUNAMADI"_s, {400, gonderilmedi}},
        {u"TARIF_GECERSIZ"_s, {400, {}}},
    };
    return kurallar.value(kod);
}

// The status and the text of an error that has no code.
std::pair<int, QString> kodsuzHata(const QString& ileti)
{
    if (ileti == UyapHatalari::zamanAsimiMesaji || AgHatasi::zamanAsimiMi(ileti))
        return {504, UyapHatalari::zamanAsimiMesaji};
    if (ileti == UyapHatalari::ulasilamadiMesaji || AgHatasi::agHatasiMi(ileti))
        return {503, UyapHatalari::ulasilamadiMesaji};
    return {500, ileti};
}

// Connecting is the lawyer's business, and so is the portal's window.
QString asistana(const UyapHatasi& hata)
{
    static const QMap<QString, QString> iletiler{
        {u"OTURUM_YOK"_s, u"UYAP oturumu yok. Avukattan Kovenar'da UYAP'a bağlanmasını isteyin."_s},
        {SinifKodu::belgeDegil,
         u"UYAP belge yerine bir bilgi sayfası döndürdü. evrakId'yi dosyanın evrak listesinden yeniden alın; sorun sürerse avukata söyleyin."_s}};
    return iletiler.value(*hata.kod, hata.ileti);
}

} // namespace

UyapYaniti hataYaniti(const UyapHatasi& hata, YerelIstek::Kapsam isteyen)
{
    UyapJSON::Nesne govde = hata.ekler;
    govde.ayarla(u"ok"_s, false);
    if (!hata.kod) {
        const auto [durum, ileti] = kodsuzHata(hata.ileti);
        govde.ayarla(u"error"_s, ileti);
        return {durum, govde};
    }
    const Kural kural = kodKurali(*hata.kod);
    govde.ayarla(u"error"_s, isteyen == YerelIstek::Kapsam::mcp ? asistana(hata) : hata.ileti);
    govde.ayarla(u"code"_s, *hata.kod);
    if (!kural.isaret.isEmpty())
        govde.ayarla(kural.isaret, true);
    return {kural.durum, govde};
}

} // namespace kovenar::uyap
