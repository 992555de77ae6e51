/*
 * Turns requests under "/taslaklar" into calls on a TaslakDefteri. isle picks out its own paths
 * and makes an HTTP answer of a thrown KovenarHatasi, yanitla splits the path into id and step,
 * and degistir reads from the body what a step on one draft needs. The book starts with two sample
 * drafts.
 */
#include "Deneme/Sunucu/TaslaklarBolumu.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "Deneme/Sunucu/DenemeSunucusu.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/KovenarHatasi.h"

#include <QUrl>

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

KovenarHatasi gecersiz()
{
    return {u"GIRDI"_s, u"İstek okunamadı."_s, 400};
}

// A value that kesinOku cannot read becomes a 400. Arguments are read before the call they are
// for, so the book is not touched then.
template <class X>
X oku(const JSONDegeri& deger)
{
    const auto okunan = kesinOku<X>(deger);
    if (!okunan)
        throw gecersiz();
    return *okunan;
}

Taslak mazeretDilekcesi()
{
    Taslak taslak;
    taslak.baslik = u"Duruşma mazereti"_s;
    taslak.evrakTuru = u"Mazeret Dilekçesi"_s;
    taslak.dosya = {u"Ankara 12. İş Mahkemesi"_s, u"2025/77"_s, u"hukuk"_s, {}};
    taslak.metin =
        u"# ANKARA 12. İŞ MAHKEMESİ'NE\n\n**DOSYA NO:** 2025/77 Esas\n\nAynı gün ve saatte başka bir "
        u"ildeki duruşmada bulunacağımızdan mazeretimizin kabulünü talep ederiz."_s;
    return taslak;
}

} // namespace

Taslak TaslaklarBolumu::beyanDilekcesi()
{
    Taslak taslak;
    taslak.baslik = u"Cevaba karşı beyanlar"_s;
    taslak.evrakTuru = u"Beyan Dilekçesi"_s;
    taslak.dosya = {u"Ankara 7. Asliye Hukuk Mahkemesi"_s, u"2025/412"_s, u"hukuk"_s, {}};
    taslak.metin =
        u"# ANKARA 7. ASLİYE HUKUK MAHKEMESİ'NE\n\n**DOSYA NO:** 2025/412 Esas\n**DAVACI:** Ayşe "
        u"Yıldız\n**DAVALI:** Örnek Yapı A.Ş.\n**KONU:** Cevap dilekçesine karşı beyanlarımızdır.\n\n"
        u"## AÇIKLAMALAR\n\n1. Davalının mücbir sebep savunması hiçbir belgeye dayanmamaktadır.\n"
        u"2. Sözleşmede kararlaştırılan teslim günü *kesin vade* niteliğindedir.\n\n"
        u"## SONUÇ VE İSTEM\n\nAçıklanan nedenlerle davamızın kabulünü talep ederiz."_s;
    return taslak;
}

TaslaklarBolumu::TaslaklarBolumu(const SaatPortu& saat)
    : defter(saat, DenemeSunucusu::sifre)
{
    defter.ekle(mazeretDilekcesi());
    const auto ek = SahtePortalVerileri::belge(u"710002"_s, u"9007199254740993"_s, false);
    // Added last, so it heads the list, which ekle fills from the front.
    defter.ekle(beyanDilekcesi(), {{u"Tensip zaptı.pdf"_s, ek->tur, ek->veri}});
}

std::optional<Cevap> TaslaklarBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    // The path begins with a slash, so section 0 is empty and section 1 is the first name.
    if (istek.yol().section(u'/', 1, 1) != "taslaklar"_L1)
        return std::nullopt;
    // Copied on each request, so a password changed in the account counts from the next one.
    if (sahip)
        defter.sifreAyarla(sahip->sifre);
    try {
        return Cevap{200, yanitla(istek, govde)};
    } catch (const KovenarHatasi& hata) {
        return ret(hata.httpDurum, hata.kod, hata.ileti);
    }
}

JSONDegeri TaslaklarBolumu::yanitla(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    // "/taslaklar/tsl-1/ekler/0" splits into an empty part, "taslaklar", "tsl-1", "ekler" and "0".
    // value() gives an empty string where a part is absent.
    const QStringList yol = istek.yol().split(u'/');
    // Decoded after the split, so a slash that decoding yields stays inside the id.
    const QString id = QUrl::fromPercentEncoding(yol.value(2).toUtf8());
    if (istek.yontem == "DELETE"_L1) {
        defter.sil(id);
        return Nesne{};
    }
    if (istek.yontem == "POST"_L1) {
        // Without an id this adds a draft: from the body if it has a metin, else the sample
        // statement.
        const Taslak taslak =
            id.isEmpty() ? defter.ekle(govde.uye(u"metin") ? hosgoruluOku<Taslak>(govde) : beyanDilekcesi())
                         : degistir(id, yol.value(3), govde);
        return Nesne{{u"taslak"_s, jsonYap(taslak)}};
    }
    if (id.isEmpty())
        return jsonYap(defter.liste(istek.sorgu().value(u"adet"_s, u"50"_s).toInt()));
    if (yol.value(3) == "ekler"_L1)
        return jsonYap(defter.ek(id, yol.value(4).toLongLong()));
    return jsonYap(defter.ayrinti(id));
}

Taslak TaslaklarBolumu::degistir(const QString& id, const QString& adim, const JSONDegeri& govde)
{
    const auto metin = [&govde](QStringView ad) { return oku<QString>(govde[ad]); };
    if (adim == "red"_L1)
        return defter.reddet(id, metin(u"neden"));
    // Rejecting needs no digest and is handled above; from here on a body without one gives 400,
    // even for an unknown step.
    const QString ozet = metin(u"icerik_sha256");
    if (adim == "onay"_L1)
        return defter.onayla(id, metin(u"sifre"), metin(u"beyan_surum"), ozet);
    if (adim == "duzenle"_L1)
        return defter.duzenle(id, metin(u"baslik"), metin(u"evrakTuru"), metin(u"metin"), ozet);
    if (adim == "gonderim-basla"_L1)
        return defter.baslat(id, ozet);
    if (adim == "gonderim-sonucu"_L1)
        return defter.sonucYaz(id, oku<GonderimSonucuGovdesi>(govde));
    if (adim == "belirsiz-karar"_L1)
        return defter.kararYaz(id, metin(u"sifre"), oku<BelirsizKarar>(govde[u"karar"]), ozet,
                               govde[u"is_emri_no"].metinDegeri());
    throw gecersiz();
}

} // namespace kovenar::deneme
