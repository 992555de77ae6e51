/*
 * Answers the requests of a lawyer portal from case files held in memory. yanit takes a path and a
 * request body and tries the searches over all cases first, then the answers that need no case,
 * and last the reads of one case found by its dosyaId. belge goes from a case and a document id to
 * the bytes of a TIFF, UDF or PDF file, built from the document's text unless a UDF original is at
 * hand. The paths in tarif and the ones compared in the answering functions are the same literals
 * and have to change together. The only state that changes is the flag behind dosyalar, which
 * decides how many cases all of these see.
 */
#include "Deneme/Portal/SahtePortalVerileri.h"

#include "Deneme/Portal/SahteTarama.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QMap>

#include <algorithm>

namespace kovenar::deneme::SahtePortalVerileri {

namespace {

using Nesne = JSONDegeri::Nesne;
using Dizi = JSONDegeri::Dizi;

// Read anew at each call of dosyalar, so a switch in either direction counts from the next lookup
// on.
bool buyukBuro = false;

// Built at the first call and never changed afterwards, so references and pointers into the list
// stay valid until the process ends. Code that wants to add documents to a case has to work on a
// copy, as yanit does.
const QList<Dosya>& temelDosyalar()
{
    // The first id is 2^53 + 1, which a double cannot hold: a caller that passes ids through
    // doubles would ask for 9007199254740992 and find no case. Each side is written as name, bar,
    // role, and taraflar splits it there. The kind code 35 keeps a case out of the hearings.
    static const QList<Dosya> liste{
        {9007199254740993,
         u"2025/412"_s,
         u"0920"_s,
         u"Ankara 7. Asliye Hukuk Mahkemesi"_s,
         u"1040221"_s,
         u"Hukuk Dava Dosyası"_s,
         1,
         false,
         {u"Ayşe Yıldız|Davacı"_s, u"Örnek Yapı A.Ş.|Davalı"_s},
         {{710001,
           u"1"_s,
           u"Dava Dilekçesi"_s,
           {2025, 3, 4},
           u"Av. Deniz Örnek"_s,
           u"Davalı ile yapılan sözleşme uyarınca teslim edilmesi gereken taşınmaz süresinde teslim edilmemiştir."_s},
          {710002,
           u"2"_s,
           u"Tensip Zaptı"_s,
           {2025, 3, 11},
           u"Ankara 7. Asliye Hukuk Mahkemesi"_s,
           u"Dilekçeler aşamasının tamamlanmasına, taraflara süre verilmesine karar verildi."_s},
          {710003,
           u"3"_s,
           u"Cevap Dilekçesi"_s,
           {2025, 4, 2},
           u"Av. Mert Aksoy"_s,
           u"Davacının iddialarını kabul etmiyoruz; gecikme mücbir sebepten kaynaklanmıştır."_s}}},
        {820114,
         u"2025/77"_s,
         u"0908"_s,
         u"Ankara 12. İş Mahkemesi"_s,
         u"1040610"_s,
         u"Hukuk Dava Dosyası"_s,
         1,
         false,
         {u"Hasan Güler|Davacı"_s, u"Kuzey Lojistik Ltd.|Davalı"_s},
         {{820201,
           u"1"_s,
           u"Dava Dilekçesi"_s,
           {2025, 1, 20},
           u"Av. Deniz Örnek"_s,
           u"Kıdem ve ihbar tazminatının davalıdan tahsiline karar verilmesini talep ederiz."_s},
          {820202,
           u"2"_s,
           u"Bilirkişi Raporu"_s,
           {2025, 9, 15},
           u"Bilirkişi"_s,
           u"Dosya üzerinde yapılan inceleme sonucunda hesaplanan alacak kalemleri aşağıdadır."_s}}},
        {820115,
         u"2023/908"_s,
         u"0920"_s,
         u"Ankara 3. Asliye Hukuk Mahkemesi"_s,
         u"1040217"_s,
         u"Hukuk Dava Dosyası"_s,
         1,
         true,
         {u"Zeynep Koç|Davacı"_s, u"Murat Er|Davalı"_s},
         {{820301,
           u"9"_s,
           u"Gerekçeli Karar"_s,
           {2024, 6, 27},
           u"Ankara 3. Asliye Hukuk Mahkemesi"_s,
           u"Davanın kabulüne, yargılama giderlerinin davalıya yükletilmesine karar verildi."_s}}},
        {930045,
         u"2025/15320"_s,
         u"1101"_s,
         u"Ankara 22. İcra Dairesi"_s,
         u"1041122"_s,
         u"İcra Dosyası"_s,
         35,
         false,
         {u"Örnek Yapı A.Ş.|Alacaklı"_s, u"Murat Er|Borçlu"_s},
         {{930101,
           u"1"_s,
           u"Takip Talebi"_s,
           {2025, 5, 6},
           u"Av. Deniz Örnek"_s,
           u"Borçlu hakkında ilamsız icra yoluyla takip yapılmasını talep ederiz."_s},
          {930102,
           u"2"_s,
           u"Ödeme Emri"_s,
           {2025, 5, 7},
           u"Ankara 22. İcra Dairesi"_s,
           u"Borcun yedi gün içinde ödenmesi ihtar olunur."_s}}},
        {940012,
         u"2024/231"_s,
         u"0901"_s,
         u"Ankara 4. Ağır Ceza Mahkemesi"_s,
         u"1042004"_s,
         u"Ceza Dava Dosyası"_s,
         2,
         false,
         {u"Kamu|Katılan"_s, u"S. K.|Sanık"_s},
         {{940101,
           u"4"_s,
           u"Duruşma Zaptı"_s,
           {2025, 10, 3},
           u"Ankara 4. Ağır Ceza Mahkemesi"_s,
           u"Tanıkların dinlenmesi için duruşmanın ertelenmesine karar verildi."_s}}},
        {950033,
         u"2025/1180"_s,
         u"0918"_s,
         u"Ankara 9. İdare Mahkemesi"_s,
         u"1043009"_s,
         u"İdari Dava Dosyası"_s,
         6,
         false,
         {u"Ayşe Yıldız|Davacı"_s, u"Belediye Başkanlığı|Davalı"_s},
         {{950101,
           u"1"_s,
           u"Dava Dilekçesi"_s,
           {2025, 7, 18},
           u"Av. Deniz Örnek"_s,
           u"Dava konusu işlemin öncelikle yürütmesinin durdurulmasını talep ederiz."_s}}},
    };
    return liste;
}

// The two modes return two different static lists. A pointer taken in one mode still points to
// valid data after the switch, but to that mode's copy of the case.
const QList<Dosya>& dosyalar()
{
    if (!buyukBuro)
        return temelDosyalar();
    // Joined once, at the first call in the large mode. The basic cases come first, so first()
    // gives the same case in both modes.
    static const QList<Dosya> hepsi = temelDosyalar() + buroDosyalari();
    return hepsi;
}

// The id of a case that is still being opened. It is not among the basic cases, and only dosyaVar
// and the list of unfinished cases use it.
constexpr qint64 acilanDosya = 960'051;

// Gives a pointer into the static list, or null when no case has the id. The caller does not own
// it.
const Dosya* dosya(const QString& id)
{
    // Ids are compared as text, so the match is exact: "820114" finds a case, "0820114" and an
    // empty text do not.
    const auto bulunan = std::find_if(dosyalar().begin(), dosyalar().end(),
                                      [&](const Dosya& d) { return QString::number(d.id) == id; });
    return bulunan == dosyalar().end() ? nullptr : &*bulunan;
}

// A refusal in the form of an ordinary answer. yanit returns it for a known path with an unknown
// case, while an unknown path gives no value at all.
JSONDegeri hata(const QString& kod, const QString& ileti)
{
    return Nesne{{u"errorCode"_s, kod}, {u"error"_s, ileti}, {u"type"_s, u"error"_s}};
}

// The common core of a case in the search results, the details and the hearings, so a field added
// here appears in all three.
Nesne satir(const Dosya& d)
{
    return {{u"dosyaId"_s, d.id},
            {u"dosyaNo"_s, d.no},
            {u"birimAdi"_s, d.birimAdi},
            {u"birimId"_s, d.birimId},
            {u"dosyaTur"_s, d.tur},
            {u"dosyaTurKod"_s, d.turKod},
            {u"dosyaDurum"_s, d.kapali ? u"Kapalı"_s : u"Açık"_s}};
}

// Filters first and cuts out the page afterwards. With the six basic cases, no court kind and no
// status, five open cases match; pageSize 2 and pageNumber 3 start at min(4, 5) = 4 and give one
// row beside the total 5.
JSONDegeri dosyaAra(const JSONDegeri& govde)
{
    const auto birim = govde[u"birimTuru2"].metinDegeri();
    // Only the code 1 asks for closed cases. A missing or different code means open ones, so one
    // search never mixes the two.
    const bool kapali = govde[u"dosyaDurumKod"].tamsayiDegeri().value_or(0) == 1;
    // The lower bound of 1 here and on the page number keeps the start from going negative and the
    // length from being zero. A request without either gets the first 500 rows.
    const qint64 boyut = std::max<qint64>(1, govde[u"pageSize"].tamsayiDegeri().value_or(500));
    const qint64 sayfa = std::max<qint64>(1, govde[u"pageNumber"].tamsayiDegeri().value_or(1));
    Dizi uyanlar;
    for (const Dosya& d : dosyalar()) {
        if (d.kapali == kapali && (!birim || d.birim == *birim))
            uyanlar.append(satir(d));
    }
    const qint64 adet = uyanlar.size();
    // The start is held at the number of matches, so a page past the end is empty but still
    // carries the total. The answer is a pair by position: the rows, then the count before paging.
    return Dizi{uyanlar.mid(std::min((sayfa - 1) * boyut, adet), boyut), adet};
}

// Gives the same complete list twice: once under the name of the case's kind and once flat. It
// reads the documents of the case it is handed, so those that yanit has added appear in both.
JSONDegeri evraklar(const Dosya& d)
{
    Dizi liste;
    for (const Evrak& e : d.evraklar) {
        // The approval time is the start of the day in Istanbul plus 34'200'000, which is nine and
        // a half hours in milliseconds.
        liste.append(Nesne{{u"evrakId"_s, e.id},
                           {u"birimEvrakNo"_s, e.no},
                           {u"tur"_s, e.tur},
                           {u"onaylandigiTarih"_s, istanbulGunBasi(e.tarih) + 34'200'000},
                           {u"gonderenYerKisi"_s, e.gonderen},
                           {u"ekEvrakListesi"_s, Dizi()}});
    }
    return Nesne{{u"tumEvraklar"_s, Nesne{{d.tur, liste}}}, {u"son20Evrak"_s, liste}};
}

// Splits each side at its first bar. A text without a bar would give the whole text as the name
// and an empty role.
JSONDegeri taraflar(const Dosya& d)
{
    Dizi liste;
    for (const QString& taraf : d.taraflar) {
        const QString ad = taraf.section(u'|', 0, 0);
        // The id comes from the case id and the position, so it is the same at every request: case
        // 930045 gives 500'045 to its first side and 500'046 to its second. The size is read
        // before the new entry is appended. A dot in the name, as in "A.Ş." or "Ltd.", is the
        // whole test for an institution.
        liste.append(Nesne{{u"adi"_s, ad},
                           {u"rol"_s, taraf.section(u'|', 1)},
                           {u"kisiKurumId"_s, 500'000 + d.id % 1000 + liste.size()},
                           {u"kisiKurum"_s, ad.contains(u'.') ? u"Kurum"_s : u"Kişi"_s}});
    }
    return liste;
}

// The history is derived from the documents, one entry for each in their order, so a newly filed
// document shows up here without further work.
JSONDegeri safahat(const Dosya& d)
{
    Dizi liste;
    for (const Evrak& e : d.evraklar) {
        liste.append(Nesne{{u"tarih"_s, e.tarih.toString(u"dd.MM.yyyy"_s)},
                           {u"safahatTuru"_s, e.tur},
                           {u"aciklama"_s, e.metin}});
    }
    return liste;
}

JSONDegeri islemTurleri()
{
    // The code goes out as text, while satir writes its kind code as a number.
    const auto tur = [](int kod, const QString& ad, const QString& kategori, bool harcli) {
        return JSONDegeri(Nesne{{u"turKodu"_s, QString::number(kod)},
                                {u"aciklama"_s, ad},
                                {u"kategori"_s, kategori},
                                {u"harcli"_s, harcli}});
    };
    return Dizi{tur(101, u"Beyan Dilekçesi"_s, u"Dilekçe"_s, false),
                tur(102, u"Delil Listesi"_s, u"Dilekçe"_s, false),
                tur(103, u"Mazeret Dilekçesi"_s, u"Dilekçe"_s, false),
                tur(201, u"İstinaf Dilekçesi"_s, u"Kanun Yolu"_s, true)};
}

// The request body is not looked at: every call gives the hearings of all cases that can have one,
// whatever period was asked for.
JSONDegeri durusmalar(const JSONDegeri&)
{
    Dizi liste;
    for (const Dosya& d : dosyalar()) {
        // Closed cases and those of kind 35 have no hearing. Four of the six basic cases remain.
        if (d.kapali || d.turKod == 35)
            continue;
        Nesne durusma = satir(d);
        // Counted from today, so the hearings lie ahead whenever the program runs. The list's size
        // is the number of hearings so far: the first is in 3 days at 10:10, the second in 7 days
        // at 10:11, the fourth in 15 days at 10:13.
        const QDate gun = QDate::currentDate().addDays(3 + 4 * liste.size());
        // arg belongs to the time literal alone, because the call binds tighter than the plus
        // sign.
        durusma.ayarla(u"tarihSaat"_s, gun.toString(u"dd.MM.yyyy"_s) + u" 10:%1"_s.arg(10 + liste.size()));
        durusma.ayarla(u"islemTuruAciklama"_s, u"Duruşma"_s);
        liste.append(durusma);
    }
    return liste;
}

// Reads of a single case file, by recipe path.
std::optional<JSONDegeri> dosyaYaniti(const QString& yol, const Dosya& d)
{
    if (yol == "/dosyaAyrintiBilgileri_brd.ajx"_L1)
        return satir(d);
    // Both paths give all sides of the case, not only the debtors; the role field tells them
    // apart.
    if (yol == "/dosya_taraf_bilgileri_brd.ajx"_L1 || yol == "/borclu_listesi_brd.ajx"_L1)
        return taraflar(d);
    if (yol == "/dosya_evrak_bilgileri_brd.ajx"_L1)
        return evraklar(d);
    if (yol == "/dosya_safahat_bilgileri_brd.ajx"_L1)
        return safahat(d);
    if (yol == "/dosya_islem_turleri_sorgula_brd.ajx"_L1)
        return islemTurleri();
    // No case has payments, but the keys are there with empty lists and a zero total.
    if (yol == "/dosya_tahsilat_reddiyat_bilgileri_brd.ajx"_L1)
        return Nesne{{u"tahsilatList"_s, Dizi()}, {u"reddiyatList"_s, Dizi()}, {u"toplamTahsilat"_s, 0}};
    // No value means that the path is unknown, which yanit passes on. A known path gives a value
    // even when its list is empty.
    return std::nullopt;
}

// Answers that are the same for every case. yanit asks here before it looks for a dosyaId, so
// these paths work without one. Of the query only ilKodu is read.
std::optional<JSONDegeri> genelYanit(const QString& yol, const QMap<QString, QString>& sorgu)
{
    const auto ogeler = [](std::initializer_list<std::pair<QString, QString>> liste) {
        Dizi sonuc;
        for (const auto& [kod, ad] : liste)
            sonuc.append(Nesne{{u"kod"_s, kod}, {u"ad"_s, ad}});
        return JSONDegeri(sonuc);
    };
    if (yol == "/avukatKisiselBilgileriSorgula.ajx"_L1)
        return Nesne{{u"ad"_s, u"Deniz"_s},
                     {u"soyad"_s, u"Örnek"_s},
                     {u"tcKimlikNo"_s, u"10000000146"_s},
                     {u"baroAdi"_s, u"Ankara Barosu"_s},
                     {u"baroNo"_s, u"41234"_s},
                     {u"sifre"_s, u"gizli"_s}};
    if (yol == "/odeme_tipleri_sorgula.ajx"_L1)
        return ogeler({{u"1"_s, u"Barokart"_s}, {u"2"_s, u"Vakıfbank Hesabı"_s}});
    if (yol == "/harc_masraf_hesabi_brd.ajx"_L1)
        return Nesne{{u"toplam"_s, 1250.75}, {u"paraBirimi"_s, u"TL"_s}};
    if (yol == "/dava_acilis_odeme_brd.ajx"_L1)
        return Nesne{{u"success"_s, true}, {u"message"_s, u"Ödeme alındı."_s}};
    if (yol == "/il_listesi_brd.ajx"_L1)
        return ogeler({{u"06"_s, u"Ankara"_s}, {u"34"_s, u"İstanbul"_s}, {u"35"_s, u"İzmir"_s}});
    // The courthouse code is the province code with 01 behind it: ilKodu 34 gives 3401, and a
    // request without ilKodu gives 0601.
    if (yol == "/adliye_listesi_brd.ajx"_L1)
        return ogeler({{sorgu.value(u"ilKodu"_s, u"06"_s) + u"01"_s, u"Merkez Adliyesi"_s}});
    if (yol == "/barokart_bakiye_brd.ajx"_L1)
        return Nesne{{u"bakiye"_s, 4820.5}};
    if (yol == "/yargi_birimleri_brd.ajx"_L1)
        return ogeler({{u"0920"_s, u"Asliye Hukuk Mahkemesi"_s}, {u"0908"_s, u"İş Mahkemesi"_s}});
    // The one answer that lists the case being opened. Reading its details under the same id gives
    // an error as long as dosya does not know it.
    if (yol == "/tamamlanmayanDosyalar_brd.ajx"_L1)
        return Dizi{
            Nesne{{u"dosyaId"_s, acilanDosya}, {u"dosyaTurKod"_s, 35}, {u"alacakli"_s, u"Deneme A.Ş."_s}}};
    return std::nullopt;
}

// The text stands once in the content element, and the paragraphs only point into it by start and
// length, counted in QString units. For a heading of 5 and a text of 10 characters the body has
// 17: the heading covers 0 to 5, the text starts at 6 and is 11 long.
QString udfXml(const QString& baslik, const QString& metin)
{
    // Each part ends in a line break that counts towards its paragraph, hence the + 1 in the
    // lengths below. Without it the two ranges would no longer cover the body without a gap.
    const QString govde = baslik + u'\n' + metin + u'\n';
    const auto paragraf = [](qsizetype bas, qsizetype uzunluk, int hizalama, bool kalin) {
        return u"<paragraph Alignment=\"%1\"><content%2 family=\"Times New Roman\" size=\"12\" startOffset=\"%3\" length=\"%4\" /></paragraph>\n"_s
            .arg(hizalama)
            .arg(kalin ? u" bold=\"true\""_s : QString())
            .arg(bas)
            .arg(uzunluk);
    };
    // The body is joined with plus signs and never goes through arg, so a percent sign in the text
    // is not taken for a placeholder.
    return u"<?xml version=\"1.0\" encoding=\"UTF-8\" ?>\n<template format_id=\"1.8\">\n<content><![CDATA["_s +
           govde +
           u"]]></content>\n<properties><pageFormat mediaSizeName=\"1\" leftMargin=\"42.52\" "
           u"rightMargin=\"42.52\" "
           "topMargin=\"42.52\" bottomMargin=\"42.52\" paperOrientation=\"1\" headerFOffset=\"20\" "
           "footerFOffset=\"20\" /></properties>\n<elements resolver=\"hvl-default\">\n"_s +
           paragraf(0, baslik.size() + 1, 1, true) + paragraf(baslik.size() + 1, metin.size() + 1, 3, false) +
           u"</elements>\n<styles><style name=\"hvl-default\" family=\"Times New Roman\" size=\"12\" "
           "description=\"Gövde\" /></styles>\n</template>\n"_s;
}

// The built-in font lacks five Turkish letters: each is its plain sister with an accent drawn over it.
QByteArray pdfSatiri(const QString& satir)
{
    // The sister, her width, the accent and how far it is raised.
    static const QMap<QChar, std::tuple<char, int, char, int>> aksanli{{u'ğ', {'g', 556, '\xF0', 0}},
                                                                       {u'Ğ', {'G', 778, '\xF0', 2}},
                                                                       {u'İ', {'I', 278, '\xDD', 2}},
                                                                       {u'ş', {'s', 500, '\xB8', 0}},
                                                                       {u'Ş', {'S', 667, '\xB8', 0}}};
    // Widths are in thousandths of the font size, the unit that TJ uses for its shifts too.
    constexpr int aksanEni = 333;
    QByteArray metin = "(";
    for (const QChar c : satir) {
        if (aksanli.contains(c)) {
            const auto [harf, en, aksan, yukari] = aksanli[c];
            // Closes the string, draws the accent centred over the letter and opens a new string.
            // Positive numbers in TJ move left: for ğ the pen goes from 556 back by 444 to 112,
            // the accent takes it to 445, and -111 brings it to 556, where the letter ended. The
            // raise is set back to 0, or the rest of the line would stand higher.
            metin += QByteArray(1, harf) + ") Tj " + QByteArray::number(yukari) + " Ts [" +
                     QByteArray::number((en + aksanEni) / 2) + '(' + aksan + ')' +
                     QByteArray::number((aksanEni - en) / 2) + "] TJ 0 Ts (";
            continue;
        }
        // Parentheses and the backslash delimit or escape a PDF string, so they need a backslash
        // in front.
        if (c == u'(' || c == u')' || c == u'\\')
            metin += '\\';
        // The codes for ı and the accents have to agree with the Differences array of the font in
        // pdf. Letters such as ç, ö and ü are part of Latin-1 and pass through unchanged.
        metin += c == u'ı' ? '\xFD' : c.toLatin1();
    }
    // T* moves down even after an empty string, which is how an empty line leaves a gap.
    return metin + ") Tj T*\n";
}

// One page of text.
QByteArray pdf(const QStringList& satirlar)
{
    // The first baseline is at 780 and each line goes 18 lower. Nothing starts a new page, so the
    // 44th line, at 6, is the last one above the lower edge.
    QByteArray metin = "BT /F1 12 Tf 56 780 Td 18 TL\n";
    for (const QString& satir : satirlar)
        metin += pdfSatiri(satir);
    metin += "ET";
    // The position in this list gives the object number, and references such as 5 0 R rely on it.
    // The text has to be complete by now, because Length is its size in bytes.
    const QList<QByteArray> nesneler{
        "<< /Type /Catalog /Pages 2 0 R >>", "<< /Type /Pages /Kids [3 0 R] /Count 1 >>",
        "<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 5 0 R /Resources << /Font << /F1 4 0 "
        "R >> >> >>",
        "<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding << /BaseEncoding /WinAnsiEncoding "
        "/Differences "
        "[221 /dotaccent 240 /breve 253 /dotlessi] >> >>",
        "<< /Length " + QByteArray::number(metin.size()) + " >>\nstream\n" + metin + "\nendstream"};
    QByteArray sonuc = "%PDF-1.4\n";
    QByteArray tablo = "xref\n0 6\n0000000000 65535 f \n";
    for (qsizetype i = 0; i < nesneler.size(); ++i) {
        // The offset is taken before the object is appended. The first one follows the nine bytes
        // of the header line, so its entry starts with 0000000009. Entries have a fixed length of
        // 20 bytes, which is why the number is padded and a blank stands before the line break.
        tablo += QByteArray::number(sonuc.size()).rightJustified(10, '0') + " 00000 n \n";
        sonuc += QByteArray::number(i + 1) + " 0 obj\n" + nesneler[i] + "\nendobj\n";
    }
    // Measured before the table is appended, so it is the table's own position. The 6 in the table
    // and in Size counts the five objects and the free entry 0; another object changes both.
    const QByteArray yer = QByteArray::number(sonuc.size());
    return sonuc + tablo + "trailer\n<< /Size 6 /Root 1 0 R >>\nstartxref\n" + yer + "\n%%EOF\n";
}

// Breaks only at blanks and keeps words whole. A word of more than 80 characters gets a line to
// itself.
QStringList satirlaraBol(const QString& metin)
{
    QStringList satirlar{QString()};
    for (const QString& sozcuk : metin.split(u' ')) {
        // The length so far includes the blank after the last word. At 75 a word of five letters
        // still fits, while one of six starts a new line.
        if (satirlar.last().size() + sozcuk.size() > 80)
            satirlar.append(QString());
        satirlar.last() += sozcuk + u' ';
    }
    return satirlar;
}

} // namespace

// True does not promise that the case can be read: the case being opened passes here, while belge
// looks it up with dosya alone.
bool dosyaVar(const QString& id)
{
    return dosya(id) || id == QString::number(acilanDosya);
}

void buroyuBuyut(bool buyuk)
{
    buyukBuro = buyuk;
}

// The headings are printed as they are, one line each; only the text is wrapped. An empty line
// separates the two.
QByteArray ornekPdf(const QStringList& basliklar, const QString& metin)
{
    return pdf(basliklar + QStringList{QString()} + satirlaraBol(metin));
}

// A UDF file is a ZIP archive, here with content.xml as its only entry.
QByteArray ornekUdf(const QString& baslik, const QString& metin)
{
    return zipYaz({{u"content.xml"_s, udfXml(baslik, metin).toUtf8()}});
}

// yanit has no answer for the paths that send or download documents and returns nothing for them.
JSONDegeri tarif()
{
    // With sgk_ssk in place of {suffix}, malSablon becomes /borclu_sgk_ssk_sorgula_brd.ajx, which
    // yanit recognises by its beginning and its end. A new suffix under mal therefore needs no new
    // branch there.
    return Nesne{
        {u"ep"_s, Nesne{{u"dosyaAyrinti"_s, u"/dosyaAyrintiBilgileri_brd.ajx"_s},
                        {u"taraflar"_s, u"/dosya_taraf_bilgileri_brd.ajx"_s},
                        {u"borcluList"_s, u"/borclu_listesi_brd.ajx"_s},
                        {u"tahsilatReddiyat"_s, u"/dosya_tahsilat_reddiyat_bilgileri_brd.ajx"_s},
                        {u"islemTurleri"_s, u"/dosya_islem_turleri_sorgula_brd.ajx"_s},
                        {u"harcMasrafHesabi"_s, u"/harc_masraf_hesabi_brd.ajx"_s},
                        {u"yargiBirimleri"_s, u"/yargi_birimleri_brd.ajx"_s},
                        {u"dosyaAra"_s, u"/dosya_listesi_sorgula_brd.ajx"_s},
                        {u"durusmaSorgula"_s, u"/durusma_sorgula_brd.ajx"_s},
                        {u"kisiSorgula"_s, u"/kisi_sorgula_brd.ajx"_s},
                        {u"kurumSorgula"_s, u"/kurum_sorgula_brd.ajx"_s},
                        {u"iller"_s, u"/il_listesi_brd.ajx"_s},
                        {u"adliyeler"_s, u"/adliye_listesi_brd.ajx"_s},
                        {u"barokartBakiyesi"_s, u"/barokart_bakiye_brd.ajx"_s},
                        {u"odemeTipleri"_s, u"/odeme_tipleri_sorgula.ajx"_s},
                        {u"bankaHacziParams"_s, u"/banka_haczi_parametreleri_brd.ajx"_s},
                        {u"evrakListeSayfa"_s, u"/dosya_evrak_bilgileri_brd.ajx"_s},
                        {u"safahat"_s, u"/dosya_safahat_bilgileri_brd.ajx"_s},
                        {u"evrakIndir"_s, u"/download_document_brd.uyap"_s},
                        {u"evrakGonder"_s, u"/dosyaya_evrak_gonder_brd.ajx"_s},
                        {u"tevzi"_s, u"/icra_tevzi_brd.ajx"_s},
                        {u"davaAcilisEvrakGonder"_s, u"/dava_acilis_evrak_gonder_brd.ajx"_s},
                        {u"davaAcilisOdeme"_s, u"/dava_acilis_odeme_brd.ajx"_s}}},
        {u"malSablon"_s, u"/borclu_{suffix}_sorgula_brd.ajx"_s},
        {u"mal"_s, Nesne{{u"takbis"_s, u"takbis"_s}, {u"egm"_s, u"egm"_s}, {u"sgkSsk"_s, u"sgk_ssk"_s}}},
        {u"surum"_s, 1},
        {u"kaynak"_s, u"deneme"_s}};
}

std::optional<JSONDegeri> yanit(const QString& yol, const JSONDegeri& govde,
                                const QMap<QString, QString>& sorgu, const QList<Evrak>& sunulanlar)
{
    if (yol == "/dosya_listesi_sorgula_brd.ajx"_L1)
        return dosyaAra(govde);
    if (yol == "/durusma_sorgula_brd.ajx"_L1)
        return durusmalar(govde);
    // The same person comes back whatever was searched for, and likewise the same institution
    // below.
    if (yol == "/kisi_sorgula_brd.ajx"_L1)
        return Nesne{{u"kisiTumDVO"_s,
                      Nesne{{u"kisiKurumID"_s, 510'044}, {u"adi"_s, u"Murat"_s}, {u"soyadi"_s, u"Er"_s}}}};
    if (yol == "/kurum_sorgula_brd.ajx"_L1)
        return Nesne{
            {u"kurumDVO"_s, Nesne{{u"kisiKurumID"_s, 510'093}, {u"kurumAdi"_s, u"Örnek Yapı A.Ş."_s}}}};
    // The four lists have no names, so their order is what tells them apart; the last one stays
    // empty.
    if (yol == "/banka_haczi_parametreleri_brd.ajx"_L1)
        return Dizi{Dizi{Nesne{{u"bankaAdi"_s, u"Örnek Bankası"_s}, {u"id"_s, 77}}},
                    Dizi{Nesne{{u"tktId"_s, 1}, {u"aciklama"_s, u"Vadesiz Mevduat"_s}}},
                    Dizi{Nesne{{u"value"_s, u"H1"_s}, {u"name"_s, u"Haciz Müzekkeresi"_s}}}, Dizi()};
    // Covers all asset queries at once. The debtor list also begins with /borclu_ but lacks the
    // ending, so it goes on to dosyaYaniti.
    if (yol.startsWith("/borclu_"_L1) && yol.endsWith("_sorgula_brd.ajx"_L1))
        return Nesne{{u"sonuc"_s, Dizi()}, {u"aciklama"_s, u"Kayıt bulunamadı."_s}};
    if (auto genel = genelYanit(yol, sorgu))
        return genel;
    const Dosya* d = dosya(govde[u"dosyaId"].metinHali());
    // A copy, because the filed documents are added to it and the static list must stay as it is.
    // Without a matching case the first one stands in, only to find out whether dosyaYaniti knows
    // the path: if so the answer is an error, otherwise nothing.
    Dosya guncel = d ? *d : dosyalar().first();
    guncel.evraklar += sunulanlar;
    if (auto sonuc = dosyaYaniti(yol, guncel))
        return d ? sonuc : hata(u"PRTL_GNL_10001"_s, u"Dosya bulunamadı."_s);
    return std::nullopt;
}

// The document's format goes before the caller's wish: a TIFF is given as TIFF even when udf is
// false. A UDF needs both the wish and the format, and everything else becomes a PDF made from the
// text.
Belge belge(const Dosya& d, const Evrak& e, bool udf)
{
    const QString ad = u"evrak_%1."_s.arg(e.id);
    const QStringList basliklar{d.birimAdi, d.no + u"  "_s + e.tur};
    if (e.bicim == Evrak::Bicim::tiff) {
        const auto sayfa = [&](const QString& metin) {
            return basliklar + QStringList{QString()} + satirlaraBol(metin);
        };
        // Three pages: the text, the date of service and the server's signature, each under the
        // same headings.
        return {ad + u"tif"_s, u"image/tiff"_s,
                sahteTarama({sayfa(e.metin), sayfa(u"Tebliğ tarihi: "_s + e.tarih.toString(u"dd.MM.yyyy"_s)),
                             sayfa(u"Tebliğ memurunun adı, soyadı ve imzası."_s)})};
    }
    // An original is handed out byte for byte; without one the file is built from the kind and the
    // text.
    if (udf && e.bicim == Evrak::Bicim::udf)
        return {ad + u"udf"_s, u"application/octet-stream"_s,
                e.asil.isEmpty() ? ornekUdf(e.tur, e.metin) : e.asil};
    return {ad + u"pdf"_s, u"application/pdf"_s,
            pdf(basliklar + QStringList{QString()} + satirlaraBol(e.metin))};
}

std::optional<Belge> belge(const QString& evrakId, const QString& dosyaId, bool udf,
                           const QList<Evrak>& sunulanlar)
{
    const Dosya* d = dosya(dosyaId);
    if (!d)
        return std::nullopt;
    // The case's own documents come before the filed ones, so they win when an id occurs in both.
    // The joined list lives only for this loop, which is fine because the result holds its own
    // data.
    for (const Evrak& e : d->evraklar + sunulanlar) {
        if (QString::number(e.id) == evrakId)
            return belge(*d, e, udf);
    }
    return std::nullopt;
}

} // namespace kovenar::deneme::SahtePortalVerileri
