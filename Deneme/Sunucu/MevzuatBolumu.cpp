/*
 * Keeps a fixed set of laws with made-up article texts, built once on first use, and answers
 * listing, reading and search from it. Reading one article and searching both go through maddeler,
 * which walks all laws in order and takes those that meet a condition, up to a limit. No request
 * changes anything, so one instance can serve every account.
 */
#include "Deneme/Sunucu/MevzuatBolumu.h"

#include "Deneme/Sunucu/MetinArama.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Kaynak/Mevzuat.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;
using Dizi = JSONDegeri::Dizi;

// The number is text, since an article can be called "68/a".
struct Madde
{
    QString no, baslik, icerik;
};

// An article's id is the law's number and the article's position, counted from 1, not its own
// number: "68/a" is second in law 2004, so its id is "2004-2". Inserting an article therefore
// shifts the ids of those after it.
KanunAyrintisi kanunYap(const QString& no, const QString& ad, const QString& kisaltma,
                        const QList<Madde>& maddeler)
{
    KanunAyrintisi kanun{{no, ad, kisaltma, maddeler.size()}, {}};
    for (const Madde& madde : maddeler) {
        kanun.maddeler.append({u"%1-%2"_s.arg(no).arg(kanun.maddeler.size() + 1), madde.no, madde.baslik,
                               madde.icerik + u"\n(Deneme metnidir; yürürlükteki hüküm değildir.)"_s});
    }
    return kanun;
}

// The text length varies so that articles differ in height: the sentence is repeated (no * 7) % 5
// + 1 times, which gives 3 for article 1, 5 for article 2 and 1 for article 5.
QList<Madde> cokMadde(int adet)
{
    const QString fikra =
        u"Bu maddede sayılan işlemler, ilgilinin yazılı başvurusu üzerine ve başvuru tarihinden "
        u"başlayarak otuz gün içinde sonuçlandırılır; süre, haklı nedenlerin varlığında bir kez "
        u"uzatılabilir. "_s;
    QList<Madde> maddeler;
    for (int no = 1; no <= adet; ++no)
        maddeler.append({QString::number(no), u"Örnek hüküm"_s, fikra.repeated(1 + no * 7 % 5).trimmed()});
    return maddeler;
}

// The order here is the order of the list and of search results. The long law is last, so its 1500
// articles come after the ten of the other laws and cannot crowd them out of a limited result.
const QList<KanunAyrintisi>& kanunlar()
{
    static const QList<KanunAyrintisi> hepsi{
        kanunYap(
            u"6098"_s, u"Türk Borçlar Kanunu"_s, u"TBK"_s,
            {{u"1"_s, u"Sözleşmenin kurulması"_s,
              u"Tarafların birbirine uyan açıklamaları bir araya geldiğinde sözleşme doğar. Açıklama sözle, yazıyla ya da davranışla yapılabilir."_s},
             {u"49"_s, u"Sorumluluk"_s,
              u"Haksız fiil ile başkasını zarara uğratan kişi, kusuru ölçüsünde bu zararı karşılar. Zararı ve kusuru, zarar gören ortaya koyar."_s},
             {u"72"_s, u"Zamanaşımı"_s,
              u"Haksız fiil nedeniyle tazminat istemi, zararın ve sorumlunun öğrenilmesinden sonra belirli bir süre geçmekle zamanaşımına uğrar."_s},
             {u"315"_s, u"Kiracının temerrüdü"_s,
              u"Kira bedeli gününde ödenmezse kiraya veren kiracıya yazılı olarak süre tanır; bu sürede de ödeme yapılmazsa sözleşmeyi sona erdirebilir."_s}}),
        kanunYap(
            u"6100"_s, u"Hukuk Muhakemeleri Kanunu"_s, u"HMK"_s,
            {{u"107"_s, u"Belirsiz alacak davası"_s,
              u"Alacağının tutarını dava gününde belirleyemeyen alacaklı, en az bir tutar göstererek dava açabilir."_s},
             {u"119"_s, u"Dava dilekçesi"_s,
              u"Dilekçede mahkeme, taraflar, olaylar, deliller ve istem açıkça gösterilir."_s}}),
        kanunYap(
            u"2004"_s, u"İcra ve İflas Kanunu"_s, u"İİK"_s,
            {{u"68"_s, u"İtirazın kesin kaldırılması"_s,
              u"Alacağı imzası tanınmış bir belgeye dayanan alacaklı, itirazın kaldırılmasını icra mahkemesinden isteyebilir."_s},
             {u"68/a"_s, u"İtirazın geçici kaldırılması"_s,
              u"Borçlu adi senetteki imzayı tanımazsa alacaklı itirazın geçici olarak kaldırılmasını isteyebilir; mahkeme imzayı inceletir."_s},
             {u"72"_s, u"Menfi tespit"_s,
              u"Borçlu, takipten önce ya da takip sırasında borçlu olmadığının saptanmasını dava edebilir."_s}}),
        kanunYap(
            u"4857"_s, u"İş Kanunu"_s, u"İK"_s,
            {{u"18"_s, u"Geçerli neden"_s,
              u"İş güvencesinden yararlanan işçinin sözleşmesini fesheden işveren geçerli bir neden göstermek zorundadır."_s}}),
        kanunYap(MevzuatBolumu::uzunKanun, u"Örnek İşlemlerin Düzenlenmesi Hakkında Deneme Kanunu"_s, u"DK"_s,
                 cokMadde(1500))};
    return hepsi;
}

// The short name is dereferenced unchecked, so every law must have one; kanunYap always sets it.
Nesne kanunJson(const Kanun& kanun)
{
    return {{u"no"_s, kanun.no},
            {u"ad"_s, kanun.ad},
            {u"kisaltma"_s, *kanun.kisaltma},
            {u"maddeSayisi"_s, kanun.maddeSayisi}};
}

// The heading must be set as well, which kanunYap does for each article.
JSONDegeri maddeJson(const KanunMaddesi& madde)
{
    return Nesne{{u"id"_s, madde.id},
                 {u"maddeNo"_s, madde.maddeNo},
                 {u"baslik"_s, *madde.baslik},
                 {u"icerik"_s, madde.icerik}};
}

// Adds the law's number and names, because an article found on its own has to say where it
// belongs.
JSONDegeri maddeJson(const Kanun& kanun, const KanunMaddesi& madde)
{
    return maddeJson(madde).birlestir(
        {{u"kanunNo"_s, kanun.no}, {u"kanunAd"_s, kanun.ad}, {u"kisaltma"_s, *kanun.kisaltma}});
}

// The articles of all laws for which the condition holds, at most so many.
template <class F>
Dizi maddeler(qsizetype sinir, F kosul)
{
    Dizi bulunanlar;
    for (const auto& [kanun, hepsi] : kanunlar()) {
        for (const KanunMaddesi& madde : hepsi) {
            // The limit is tested first, so once it is reached the condition is not run again. A
            // limit of 0 or below gives an empty list.
            if (bulunanlar.size() < sinir && kosul(kanun, madde))
                bulunanlar << maddeJson(kanun, madde);
        }
    }
    return bulunanlar;
}

Cevap kanunAl(const QString& no)
{
    for (const auto& [kanun, hepsi] : kanunlar()) {
        if (kanun.no != no)
            continue;
        // These articles go without the law's fields, which stand once beside the list.
        Dizi liste;
        for (const KanunMaddesi& madde : hepsi)
            liste << maddeJson(madde);
        return {200, Nesne{{u"kanun"_s, kanunJson(kanun)}, {u"maddeler"_s, liste}}};
    }
    return {404, Nesne{{u"hata"_s, u"Kanun bulunamadı."_s}}};
}

Cevap maddeAl(const HTTPIstegi& istek)
{
    // Two forms of address are served: "/mevzuat/madde/2004-2" gives the id, while a path without
    // a fourth field gives an empty one, which no article has, and the query's law and number
    // decide.
    const QString id = istek.yol().section(u'/', 3);
    // Short names are stored in capitals and article letters in small ones, so the query is
    // brought to the same form: "tbk" finds TBK and "68/A" finds "68/a".
    const QString ad = trBuyuk(istek.sorgu().value(u"kanun"_s));
    const QString no = trKucuk(istek.sorgu().value(u"no"_s));
    const Dizi bulunan = maddeler(1, [&](const Kanun& kanun, const KanunMaddesi& madde) {
        // The number counts only together with its law, given by number or short name, because
        // article 72 exists in two of them.
        return madde.id == id || ((kanun.no == ad || kanun.kisaltma == ad) && madde.maddeNo == no);
    });
    return bulunan.isEmpty() ? Cevap{404} : Cevap{200, bulunan.first()};
}

Cevap ara(const JSONDegeri& govde)
{
    const MetinArama arama(metinYaDaBos(govde[u"sorgu"]));
    const auto kanunNo = govde[u"kanunNo"].metinDegeri();
    // Without a limit in the request, at most 30 articles are returned.
    Dizi sonuclar = maddeler(govde[u"limit"].tamsayiDegeri().value_or(30),
                             [&](const Kanun& kanun, const KanunMaddesi& madde) {
                                 // A missing law number falls back to the law at hand, so every
                                 // law passes. More than half of the words must be found in the
                                 // heading and text together: one of two is not enough, two of
                                 // three are. An empty query matches everything, up to the limit.
                                 return kanunNo.value_or(kanun.no) == kanun.no &&
                                        arama.uyum(*madde.baslik + u' ' + madde.icerik) > 0.5;
                             });
    // The summary is made from the text alone, so an article found only by its heading shows its
    // beginning with nothing marked.
    for (JSONDegeri& sonuc : sonuclar)
        sonuc.ayarla(u"ozet"_s, arama.ozet(metinYaDaBos(sonuc[u"icerik"])));
    return {200, Nesne{{u"sonuclar"_s, sonuclar}}};
}

} // namespace

std::optional<Cevap> MevzuatBolumu::isle(const HTTPIstegi& istek, const JSONDegeri& govde)
{
    const QString yol = istek.yol();
    if (yol == u"/mevzuat/kanunlar") {
        Dizi liste;
        for (const KanunAyrintisi& ayrinti : kanunlar())
            liste << kanunJson(ayrinti.kanun);
        return Cevap{200, Nesne{{u"kanunlar"_s, liste}}};
    }
    // The closing slash keeps "/mevzuat/kanunlar" apart from a single law; field 3 of
    // "/mevzuat/kanun/6098" is "6098".
    if (yol.startsWith(u"/mevzuat/kanun/"))
        return kanunAl(yol.section(u'/', 3));
    // No closing slash here, so that the form with the law and number in the query is caught too.
    if (yol.startsWith(u"/mevzuat/madde"))
        return maddeAl(istek);
    if (yol == u"/mevzuat/ara")
        return ara(govde);
    return std::nullopt;
}

} // namespace kovenar::deneme
