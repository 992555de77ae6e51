/*
 * Reads drafts and their details from the server's JSON, and puts states, sources and log events
 * into words for the user. The coz functions refuse a value only where its essential part is
 * missing, and let lesser parts fall back to defaults. A draft's attachments take a path of their
 * own through HamEk, because their numbers come from their order in the list.
 */
#include "KovenarAlan/Taslak/Taslak.h"

#include "KovenarTemel/Metin/Base64.h"

#include <QHash>

namespace kovenar {

namespace {

// An attachment as it stands inside a draft: its place is its number.
struct HamEk
{
    // Each member may be missing; ekleriOku then puts an empty text or 0 in its place.
    std::optional<QString> ad;
    std::optional<QString> tur;
    std::optional<qint64> bayt;
    std::optional<QString> sha256;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"ad", x.ad);
        alan(u"tur", x.tur);
        alan(u"bayt", x.bayt);
        alan(u"sha256", x.sha256);
    }
};

QList<TaslakEki> ekleriOku(const JSONDegeri& deger)
{
    QList<TaslakEki> ekler;
    // A list that cannot be read as a whole counts as no attachments.
    for (const HamEk& ham : kesinOku<QList<HamEk>>(deger).value_or(QList<HamEk>())) {
        // The size before the append is the new element's place, counted from 0.
        ekler.append({
            .sira = ekler.size(),
            .ad = ham.ad.value_or(QString()),
            .tur = ham.tur.value_or(QString()),
            .bayt = ham.bayt.value_or(0),
            .sha256 = ham.sha256.value_or(QString()).toLower(),
        });
    }
    return ekler;
}

} // namespace

QString etiket(TaslakDurumu durum)
{
    switch (durum) {
    case TaslakDurumu::bekliyor:
        return u"Onay bekliyor"_s;
    case TaslakDurumu::onaylandi:
        return u"Onaylandı · gönderilmedi"_s;
    case TaslakDurumu::gonderiliyor:
        return u"Gönderiliyor"_s;
    case TaslakDurumu::gonderildi:
        return u"UYAP'a gönderildi"_s;
    case TaslakDurumu::belirsiz:
        return u"Sonuç belirsiz"_s;
    case TaslakDurumu::reddedildi:
        return u"Reddedildi"_s;
    case TaslakDurumu::hata:
        return u"Gönderilemedi"_s;
    case TaslakDurumu::arsiv:
        return u"Arşivde"_s;
    case TaslakDurumu::bilinmiyor:
        return u"Bilinmeyen durum"_s;
    }
    // No enumerator gets here: each case returns. The switch has no default, so that compilers can
    // warn of a state without a text.
    Q_UNREACHABLE();
}

std::optional<TaslakDosyasi> TaslakDosyasi::coz(const JSONDegeri& deger)
{
    if (!deger.nesneDegeri())
        return std::nullopt;
    return hosgoruluOku<TaslakDosyasi>(deger);
}

std::optional<Taslak> Taslak::coz(const JSONDegeri& deger)
{
    if (!deger[u"id"].metinDegeri())
        return std::nullopt;
    Taslak taslak = hosgoruluOku<Taslak>(deger);
    // Replaces what the general reader made of "ekler", so that each attachment has its place as
    // its number and its digest in lower case.
    taslak.ekler = ekleriOku(deger[u"ekler"]);
    return taslak;
}

std::optional<QString> Taslak::kaynakEtiketi() const
{
    // The client's own name goes before the general source; an empty one counts as missing.
    if (istemciAd && !istemciAd->isEmpty())
        return istemciAd;
    if (kaynak == "mcp-yerel"_L1)
        return u"Yerel bağlantı"_s;
    if (kaynak == "mcp-uzak"_L1)
        return u"Uzak bağlantı"_s;
    if (kaynak == "web"_L1)
        return u"Panel"_s;
    return std::nullopt;
}

QString KanitSatiri::olayMetni() const
{
    static const QHash<QString, QString> metinler{
        {u"onay"_s, u"Onaylandı (şifre + sorumluluk beyanı)"_s},
        {u"red"_s, u"Reddedildi"_s},
        {u"gonderim_basla"_s, u"Gönderim başlatıldı"_s},
        {u"gonderildi"_s, u"UYAP'a gönderildi"_s},
        {u"gonderim_hata"_s, u"Gönderilemedi"_s},
        {u"gonderim_belirsiz"_s, u"Sonuç belirsiz"_s},
        {u"kullanici_gitti_beyani"_s, u"Avukat beyanı: UYAP'ta gitmiş"_s},
        {u"kullanici_gitmedi_beyani"_s, u"Avukat beyanı: UYAP'ta gitmemiş"_s},
    };
    // An event without an entry is shown as its code, so a new kind of row does not vanish from
    // the log.
    return metinler.value(olay, olay);
}

std::optional<TaslakAyrintisi> TaslakAyrintisi::coz(const JSONDegeri& deger)
{
    TaslakAyrintisi ayrinti;
    if (!kesinOku(deger[u"taslak"], ayrinti.taslak))
        return std::nullopt;
    // The results are ignored on purpose: a draft can be shown without its statement or log.
    kesinOku(deger[u"beyan"], ayrinti.beyan);
    kesinOku(deger[u"kanit"], ayrinti.kanit);
    return ayrinti;
}

std::optional<QByteArray> TaslakEkIcerigi::veri() const
{
    // Decodes anew at each call, so a caller that needs the bytes twice should keep them.
    return base64Coz(icerikBase64);
}

} // namespace kovenar
