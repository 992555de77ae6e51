#include "KovenarUyap/Udf/UdfVerileri.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <algorithm>

// These texts can be very long, and lazy patterns give up on such without a word: hence the plain searches.

namespace kovenar::uyap {

namespace {

constexpr auto cdataAc = "<![CDATA["_L1;
constexpr auto cdataKapa = "]]>"_L1;

// The next place of a text at or after a position that only grows; each stretch is searched once.
class IleriArama
{
public:
    IleriArama(QStringView metin, QLatin1StringView aranan)
        : metin_(metin)
        , aranan_(aranan)
    {}
    qsizetype bul(qsizetype bas)
    {
        if (yer_ >= 0 && yer_ < bas)
            yer_ = metin_.indexOf(aranan_, bas);
        return yer_;
    }

private:
    QStringView metin_;
    QLatin1StringView aranan_;
    qsizetype yer_ = 0;
};

bool adKarakteri(QChar c)
{
    return c.isLetterOrNumber() || c.isMark() || c == u'_' || c == u'.' || c == u'-';
}

bool adBasi(QChar c)
{
    return c == u'_' || (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z');
}

// The position of "<etiket" or "</data", in any case, not followed by more of a word.
qsizetype dataEtiketi(QByteArrayView xml, QByteArrayView etiket, qsizetype bas)
{
    for (qsizetype i = xml.indexOf('<', bas); i >= 0; i = xml.indexOf('<', i + 1)) {
        const QByteArrayView kalan = xml.sliced(i);
        if (kalan.size() <= etiket.size() ||
            kalan.first(etiket.size()).compare(etiket, Qt::CaseInsensitive) != 0)
            continue;
        if (const QChar sonraki{uchar(kalan[etiket.size()])}; !sonraki.isLetterOrNumber() && sonraki != u'_')
            return i;
    }
    return -1;
}

QString dataBolumu(QByteArrayView xml)
{
    const qsizetype acilis = dataEtiketi(xml, "<data", 0);
    const qsizetype bas = acilis < 0 ? -1 : xml.indexOf('>', acilis);
    const qsizetype son = bas < 0 ? -1 : dataEtiketi(xml, "</data", bas + 1);
    return son < 0 ? QString() : QString::fromUtf8(xml.sliced(bas + 1, son - bas - 1));
}

// The character that "&…;" stands for (the text between the two); empty when it is none.
QString varlik(QStringView ad)
{
    if (ad == "amp"_L1)
        return u"&"_s;
    if (ad == "lt"_L1)
        return u"<"_s;
    if (ad == "gt"_L1)
        return u">"_s;
    if (ad == "quot"_L1)
        return u"\""_s;
    if (ad == "apos"_L1)
        return u"'"_s;
    if (!ad.startsWith(u'#'))
        return {};
    bool okundu = false;
    const bool onaltili = ad.size() > 1 && ad[1].toLower() == u'x';
    const char32_t kod = onaltili ? ad.sliced(2).toUInt(&okundu, 16) : ad.sliced(1).toUInt(&okundu, 10);
    const bool gecerli = okundu && kod != 0 && kod <= QChar::LastValidCodePoint && !QChar::isSurrogate(kod);
    return gecerli ? QString::fromUcs4(&kod, 1) : QString();
}

QString varliklariCoz(const QString& metin)
{
    constexpr qsizetype enUzunVarlik = 10;
    QString sonuc;
    qsizetype konum = 0;
    for (qsizetype ve = metin.indexOf(u'&'); ve >= 0; ve = metin.indexOf(u'&', ve + 1)) {
        const qsizetype noktali =
            QStringView(metin).sliced(ve).first(std::min(enUzunVarlik, metin.size() - ve)).indexOf(u';');
        const QString karakter =
            noktali < 0 ? QString() : varlik(QStringView(metin).sliced(ve + 1, noktali - 1));
        if (karakter.isEmpty())
            continue;
        sonuc += QStringView(metin).sliced(konum, ve - konum);
        sonuc += karakter;
        konum = ve + noktali + 1;
    }
    return konum == 0 ? metin : sonuc.append(QStringView(metin).sliced(konum));
}

bool etiketVar(const QString& metin)
{
    const qsizetype sonKapanis = metin.lastIndexOf(u'>');
    for (qsizetype i = metin.indexOf(u'<'); i >= 0 && i + 1 < sonKapanis; i = metin.indexOf(u'<', i + 1))
        if (const QChar c = metin[i + 1]; c == u'/' || (adBasi(c) && c != u'_'))
            return true;
    return false;
}

QString degeriTemizle(QString deger)
{
    if (etiketVar(deger))
        deger = varliklariCoz(etiketleriBosalt(deger));
    QString sonuc;
    sonuc.reserve(deger.size());
    for (const QChar c : std::as_const(deger)) {
        const bool bosluk = c == u' ' || c == u'\t' || c == u'\r' || c == u'\n';
        if (!bosluk)
            sonuc += c;
        else if (!sonuc.endsWith(u' '))
            sonuc += u' ';
    }
    while (!sonuc.isEmpty() && (sonuc.back().isSpace() || sonuc.back() == u',' || sonuc.back() == u';'))
        sonuc.chop(1);
    return kenarBosluksuz(sonuc).toString();
}

// The values stand in the innermost elements: their content is text, or CDATA sections and nothing else.
class VeriTarayici
{
public:
    explicit VeriTarayici(QStringView bolum)
        : bolum_(bolum)
        , buyuktur_(bolum, ">"_L1)
        , cdataSonu_(bolum, cdataKapa)
    {}

    UdfVerileri tara()
    {
        qsizetype i = bolum_.indexOf(u'<');
        while (i >= 0)
            i = bolum_.indexOf(u'<', oge(i));
        return std::move(veriler_);
    }

private:
    // Reads the element that starts here, if it holds a value; gives the place to go on from.
    qsizetype oge(qsizetype bas)
    {
        qsizetype adSonu = bas + 1;
        if (adSonu >= bolum_.size() || !adBasi(bolum_[adSonu]))
            return bas + 1;
        while (adSonu < bolum_.size() && adKarakteri(bolum_[adSonu]))
            ++adSonu;
        const qsizetype kapanis = buyuktur_.bul(adSonu);
        if (kapanis < 0)
            return bolum_.size();
        const QStringView ad = bolum_.sliced(bas + 1, adSonu - bas - 1);
        qsizetype konum = kapanis + 1;
        const QString deger = icerik(konum);
        if (const qsizetype son = kapanisEtiketi(ad, konum); son >= 0) {
            ekle(ad.toString(), degeriTemizle(deger));
            return son;
        }
        return konum;
    }

    QString icerik(qsizetype& konum)
    {
        if (!bolum_.sliced(konum).startsWith(cdataAc)) {
            qsizetype son = bolum_.indexOf(u'<', konum);
            son = son < 0 ? bolum_.size() : son;
            const QString metin = varliklariCoz(bolum_.sliced(konum, son - konum).toString());
            konum = son;
            return metin;
        }
        QString metin;
        while (bolum_.sliced(konum).startsWith(cdataAc)) {
            const qsizetype bas = konum + cdataAc.size();
            const qsizetype son = cdataSonu_.bul(bas);
            if (son < 0)
                break;
            metin += bolum_.sliced(bas, son - bas);
            konum = son + cdataKapa.size();
        }
        return metin;
    }

    // The end of "</ad >" when it stands here, else -1.
    qsizetype kapanisEtiketi(QStringView ad, qsizetype konum) const
    {
        const QStringView kalan = bolum_.sliced(konum);
        if (!kalan.startsWith("</"_L1) || !kalan.sliced(2).startsWith(ad))
            return -1;
        qsizetype i = 2 + ad.size();
        while (i < kalan.size() && kalan[i].isSpace())
            ++i;
        return i < kalan.size() && kalan[i] == u'>' ? konum + i + 1 : -1;
    }

    void ekle(const QString& ad, const QString& deger)
    {
        if (deger.isEmpty())
            return;
        veriler_[ad].append(deger);
        if (const qsizetype nokta = ad.lastIndexOf(u'.'); nokta >= 0)
            veriler_[ad.sliced(nokta)].append(deger);
    }

    QStringView bolum_;
    IleriArama buyuktur_;
    IleriArama cdataSonu_;
    UdfVerileri veriler_;
};

} // namespace

QString etiketleriBosalt(const QString& metin)
{
    QString sonuc;
    qsizetype konum = 0;
    for (;;) {
        const qsizetype bas = metin.indexOf(u'<', konum);
        // "<>" is no tag, so the closing bracket is looked for one further on.
        const qsizetype son = bas < 0 ? -1 : metin.indexOf(u'>', bas + 1);
        if (son < 0)
            return sonuc.append(QStringView(metin).sliced(konum));
        sonuc += QStringView(metin).sliced(konum, bas - konum);
        sonuc += son == bas + 1 ? u"<>"_s : u" "_s;
        konum = son + 1;
    }
}

UdfVerileri udfVerileri(QByteArrayView xml)
{
    const QString bolum = dataBolumu(xml);
    return VeriTarayici(bolum).tara();
}

QString udfAlanDegeri(const QString& alan, const QString& kendiMetni, const UdfVerileri& veriler)
{
    if (veriler.isEmpty())
        return kendiMetni;
    const QStringList parcalar = alan.split(u'.', Qt::SkipEmptyParts);
    const QString son = parcalar.isEmpty() ? alan : parcalar.last();
    for (const QString& anahtar : {alan, u'.' + son, son})
        if (const auto degerler = veriler.constFind(anahtar); degerler != veriler.constEnd())
            return degerler->join(" ; "_L1);
    const QString kirpik = kendiMetni.trimmed();
    return !kirpik.isEmpty() && (kirpik == alan || kirpik == son) ? QString() : kendiMetni;
}

} // namespace kovenar::uyap
