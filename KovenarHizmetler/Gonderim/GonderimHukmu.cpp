/*
 * Turns what came back from a filing, an answer or an exception, into one verdict with the text
 * for the lawyer. yazmaHukmu decides which kind it is; the code here adds the message, the work
 * order numbers and the error. An error is set only for a refusal or a filing that never went out.
 * Everything unclear stays without one, so that it isn't taken for a certain failure and filed
 * twice.
 */
#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::hizmet {

namespace {

QString kisalt(const QString& metin, qsizetype adet = 300)
{
    return ilkGorunur(metin, adet).toString();
}

// For a missing session the given text is dropped in favour of the fixed one, which also tells the
// lawyer to connect first.
GonderimHatasi gitmemeNedeni(const QString& kod, const QString& ileti)
{
    return kod == "OTURUM_YOK"_L1 ? GonderimHatalari::oturum() : GonderimHatalari::gonderilmedi(ileti);
}

// Goes from the most specific source to the least: the portal's own message, the general fields in
// their order, the expiry flag, then a fixed sentence. The fixed ones end in a full stop because
// gonderilmedi adds a sentence.
QString hataMetni(const JSONDegeri& govde)
{
    if (const auto metin = duzMetin(govde[u"uyapHata"][u"mesaj"]))
        return *metin;
    if (const auto metin = ilkOkunan(govde, {u"neden", u"error", u"mesaj"}, duzMetin))
        return *metin;
    return bayrak(govde[u"expired"]) ? u"UYAP oturumu sona ermiş."_s : u"UYAP'ın yanıtı okunamadı."_s;
}

QStringList isEmirleri(const JSONDegeri& deger)
{
    QStringList nolar;
    // A single value is treated as a list of one, so "15" and ["15"] give the same result. Entries
    // that can't be read as text become empty and are dropped below with the blank ones.
    for (const JSONDegeri& no : deger.diziDegeri() ? deger.dizi() : JSONDegeri::Dizi(1, deger))
        nolar.append(duzMetin(no).value_or(QString()).trimmed());
    nolar.removeAll(QString());
    return nolar;
}

QString redMetni(const JSONDegeri& govde)
{
    const auto hata = YanitBicimi::hata(govde[u"data"]);
    const QString neden =
        hata && !hata->ileti.isEmpty() ? hata->ileti : metinYaDaBos(govde[u"uyapHata"][u"mesaj"]);
    return neden.isEmpty() ? u"Neden bildirilmedi."_s : kisalt(neden);
}

} // namespace

GonderimHukmu GonderimHukmu::yanittan(const YerelYanit& yanit)
{
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    const JSONDegeri& veri = govde[u"data"];
    GonderimHukmu hukum{.sonuc = yazmaHukmu(yanit)};
    if (hukum.sonuc == YazmaHukmu::yapildi) {
        hukum.mesaj = kisalt(metinYaDaBos(veri[u"message"]));
        hukum.isEmriNolari = isEmirleri(veri[u"isEmriNo"]);
    } else if (hukum.sonuc == YazmaHukmu::reddedildi) {
        // The message holds the bare reason, while the error wraps it in the full sentence about
        // the refusal.
        hukum.mesaj = redMetni(govde);
        hukum.hata = GonderimHatalari::red(hukum.mesaj);
    } else if (hukum.sonuc == YazmaHukmu::gonderilmedi) {
        // Replaces the whole verdict, which is why the raw summary may be set only after these
        // branches.
        hukum = gitmedi(gitmemeNedeni(metinYaDaBos(govde[u"code"]), hataMetni(govde)));
    } else {
        // No error is set here: the document may have reached the court.
        hukum.mesaj = kisalt(hataMetni(govde));
    }
    if (!veri.nullMu())
        hukum.hamOzet = kisalt(veri.jsonMetni(), 500);
    return hukum;
}

GonderimHukmu GonderimHukmu::hatadan(const std::exception& hata)
{
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    const QString ileti = bizim ? bizim->ileti : QString::fromUtf8(hata.what());
    if (yazmaHukmu(hata) == YazmaHukmu::gonderilmedi)
        return gitmedi(gitmemeNedeni(bizim->kod, ileti));
    // The verdict keeps its default, belirsiz, because an exception alone doesn't prove that the
    // request never arrived.
    return {.mesaj = kisalt(ileti)};
}

GonderimHukmu GonderimHukmu::gitmedi(const GonderimHatasi& hata)
{
    return {.sonuc = YazmaHukmu::gonderilmedi, .mesaj = hata.ileti, .hata = hata};
}

std::optional<QString> GonderimHukmu::isEmriNo() const
{
    return isEmriNolari.isEmpty() ? std::nullopt : std::optional(isEmriNolari.join(u", "_s));
}

} // namespace kovenar::hizmet
