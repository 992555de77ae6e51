/*
 * Sorts portal answers into error classes by status, JSON error object and word patterns. sinifla
 * reads either the parsed body or, without one, the text, and gives nothing when no rule fits.
 * belgeSinifla first lets real documents pass, then hands the rest to BelgeYaniti, which asks
 * sinifla and falls back on a document error of its own. Only this document path sets the `oturum`
 * flag; sinifla leaves it false. The tables and patterns are built at first use and never changed
 * afterwards.
 */
#include "KovenarUyap/Yanit/YanitSinifi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarAlan/Yanit/YanitBicimi.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarUyap/Desen.h"

#include <QHash>
#include <QMimeDatabase>

#include <algorithm>
#include <array>

namespace kovenar::uyap {

namespace {

// A count of characters for basi, but of bytes for a document: a longer body is neither parsed as
// an error object nor searched for a reason.
constexpr qsizetype metinBasi = 4000;

const QHash<QString, QString>& sinifMesajlari()
{
    static const QHash<QString, QString> mesajlar{
        {SinifKodu::kota,
         u"UYAP sorgu sınırına ulaşıldı (saatlik sınır ya da sorgu bakiyesi). Bir süre sonra tekrar deneyin; arka plan güncellemeleri geçici olarak durduruldu."_s},
        {SinifKodu::robot,
         u"UYAP güvenlik doğrulaması (robot kontrolü) istiyor. UYAP Avukat Portalını tarayıcınızdan açıp doğrulamayı tamamlayın, ardından tekrar deneyin; arka plan güncellemeleri geçici olarak durduruldu."_s},
        {SinifKodu::bakim,
         u"UYAP şu anda hizmet vermiyor (bakım ya da yoğunluk). Bir süre sonra tekrar deneyin."_s},
        {SinifKodu::oturum, u"UYAP oturumu sona ermiş. Lütfen yeniden bağlanın."_s},
        {SinifKodu::cokOturum,
         u"UYAP aynı anda en fazla 5 oturuma izin veriyor. Diğer bilgisayar ya da tarayıcılardaki UYAP oturumlarınızı kapatıp tekrar deneyin."_s},
        {SinifKodu::belgeBos, u"Belge alınamadı: UYAP boş yanıt döndürdü. Birazdan tekrar deneyin."_s},
        {SinifKodu::belgeDegil,
         u"Belge alınamadı: UYAP belge yerine bir bilgi/hata sayfası döndürdü. Birazdan tekrar deneyin; sorun sürerse evrakı UYAP üzerinden açmayı deneyin."_s},
        {SinifKodu::belgeAlinamadi, u"Belge alınamadı: UYAP isteği reddetti."_s}};
    return mesajlar;
}

// Nothing for an unknown code, so that jsonSinifla goes on to the status.
std::optional<QString> portalKoduMesaji(const QString& kod)
{
    static const QHash<QString, QString> mesajlar{
        {u"PRTL_AVKT_10041"_s, u"Dosya türü uyumsuz — önce dosya ayrıntı priming gerekiyor."_s},
        {eskiDosyaKodu, u"Doğrulama hatası (dosyaId bayatladı). Tazeleyip tekrar denenecek."_s},
        {u"YRG_GNL_10194"_s, u"Kurum adı veya MERSİS no gerekli."_s}};
    const auto mesaj = mesajlar.constFind(kod);
    return mesaj == mesajlar.cend() ? std::nullopt : std::optional(*mesaj);
}

struct SinifDeseni
{
    QString kod;
    Desen desen;
};

// The order settles overlaps: the first that matches decides.
const std::array<SinifDeseni, 5>& sinifDesenleri()
{
    // For example, "oturum yok, sistem bakım" is BAKIM, because that pattern stands before the one
    // for sessions.
    static const std::array<SinifDeseni, 5> desenler{{
        {SinifKodu::cokOturum,
         Desen(
             uR"(PRTL_GNL_100026|en\s*fazla\s*5\s*(aktif\s*)?oturum|5\s*aktif\s*oturum|e[şs]\s*zamanl[ıi]\s*oturum\s*(limit|s[ıi]n[ıi]r))"_s)},
        {SinifKodu::kota,
         Desen(
             uR"(yeterli\s*bakiye|sorgu\s*bakiye|bakiye\s*y[üu]kle|PRTL_GNL_1-1|saatlik\s*(sorgu|limit)|sorgu\s*hakk)"_s)},
        {SinifKodu::robot,
         Desen(
             uR"(re?captcha|robot\s*(de[ğg]il|olmad|do[ğg]rula|kontrol)|g[üu]venlik\s*(kodu|do[ğg]rulamas[ıi]|resmi)|do[ğg]rulama\s*kodu|request\s*rejected|the requested url was rejected|support\s*id)"_s)},
        {SinifKodu::bakim,
         Desen(
             uR"(bak[ıi]m\s*(çal[ıi][şs]mas[ıi]|[çc]al[ıi][şs]|nedeniyle|sebebiyle|modu|aras[ıi])|sistem\s*bak[ıi]m|ge[çc]ici\s*(olarak|bir\s*s[üu]re)\s*(hizmet|servis)|hizmet\s*veri?lememektedir|service\s*(temporarily\s*)?unavailable|bad\s*gateway|gateway\s*time-?out)"_s)},
        {SinifKodu::oturum, Desen(uR"(nosessionobject|no\s*session|oturum\s*(bulunamad|yok|sona))"_s)},
    }};
    return desenler;
}

// Stricter than the session pattern in the table: "no session" needs exactly one space here.
const Desen& oturumYokDeseni()
{
    static const Desen desen(uR"(nosessionobject|no session|oturum\s*(bulunamad|yok|sona))"_s);
    return desen;
}

const Desen& htmlDeseni()
{
    static const Desen desen(uR"(^\s*(<!doctype\s+html|<html[\s>]))"_s);
    return desen;
}

QString basi(const QString& metin, qsizetype adet)
{
    return ilkGorunur(metin, adet).toString();
}

// Only `metin` is matched. `uyapKodu` is just carried into the result, so a code decides the class
// here only when the text contains it.
std::optional<UyapHataSinifi> metniSinifla(const QString& metin, const QString& uyapKodu = {})
{
    if (metin.isEmpty())
        return std::nullopt;
    for (const auto& [kod, desen] : sinifDesenleri()) {
        if (desen.bulur(metin))
            return UyapHataSinifi::yap(kod, {}, uyapKodu);
    }
    return std::nullopt;
}

// 500 and 501 are left out: they alone don't speak of maintenance.
bool gecitHatasiMi(int durum)
{
    return durum >= 502 && durum <= 504;
}

// A notice of maintenance may stand beside an empty list.
std::optional<UyapHataSinifi> bosListeSinifi(const UyapJSON& json)
{
    const auto dolu = [](const auto& uye) { return !uye.deger.dizi().isEmpty(); };
    const auto bos = [](const auto& uye) { return uye.deger.diziDegeri() && uye.deger.dizi().isEmpty(); };
    const auto& uyeler = json.nesne();
    // At least one member must be an empty array and none a filled one.
    // {"liste":[],"mesaj":"sistem bakım"} is classed; with "liste":[1], or with no array at all,
    // the notice is ignored.
    if (std::any_of(uyeler.begin(), uyeler.end(), dolu) || std::none_of(uyeler.begin(), uyeler.end(), bos))
        return std::nullopt;
    return metniSinifla(ilkOkunan(json, {u"message", u"mesaj"}, duzMetin).value_or(QString()));
}

std::optional<UyapHataSinifi> jsonSinifla(int durum, const UyapJSON& json)
{
    // The words of an error object count first, then its known code, and the status last. An error
    // that none of them recognises gives nothing, so the caller must not take that for success.
    if (const auto bilgi = YanitBicimi::hata(json)) {
        if (auto sinif = metniSinifla(bilgi->metin, bilgi->kod))
            return sinif;
        if (const auto mesaj = portalKoduMesaji(bilgi->kod))
            return UyapHataSinifi::yap(SinifKodu::diger, mesaj, bilgi->kod);
    } else if (auto sinif = bosListeSinifi(json)) {
        return sinif;
    }
    if (durum == 429)
        return UyapHataSinifi::yap(SinifKodu::kota);
    if (gecitHatasiMi(durum))
        return UyapHataSinifi::yap(SinifKodu::bakim);
    return std::nullopt;
}

bool kisaOturumYokMetni(const UyapJSON& deger)
{
    const auto metin = deger.metinDegeri();
    // A longer value that mentions a lost session is taken for content, not for a notice.
    return metin && gorunurUzunluk(*metin) <= 600 && oturumYokDeseni().bulur(*metin);
}

// Whether the portal names a text: markup, tables and e-mail are too. Its notices have no name, or the one
// that web frameworks give to whatever is no file.
bool metinAdiMi(const QString& dosyaAdi)
{
    // The name alone is looked at. "a.csv" inherits text/plain, "a.pdf" doesn't, and an unknown
    // extension counts as binary.
    return dosyaAdi != "f.txt"_L1 &&
           QMimeDatabase().mimeTypeForFile(dosyaAdi, QMimeDatabase::MatchExtension).inherits(u"text/plain"_s);
}

// An answer that should have been a document.
struct BelgeYaniti
{
    int durum;
    // In lower case, since sayfaMi compares it exactly.
    QString icerikTuru;
    // A reference: this object must not outlive the bytes given to belgeSinifla.
    const QByteArray& veri;
    // The first 4000 bytes; a character cut in two at the end is replaced.
    QString bas;

    // A redirect such as 302 is a refusal, while 0 passes.
    bool basarili() const { return durum < 300; }
    bool sayfaMi() const;
    bool hataNesnesiMi() const;
    UyapHataSinifi reddi(const QString& metin) const;
    UyapHataSinifi sayfaSinifi() const;
    UyapHataSinifi metinSinifi() const;
};

UyapHataSinifi oturumuIsaretle(UyapHataSinifi sinif)
{
    sinif.oturum = sinif.oturum || sinif.kod == SinifKodu::oturum;
    return sinif;
}

bool BelgeYaniti::sayfaMi() const
{
    // Finds pages that begin without a doctype or <html>. Only the start is searched, as a text
    // may quote markup further on.
    static const Desen basYaDaGovde(uR"(<(head|body)[\s>])"_s);
    return icerikTuru.contains("text/html"_L1) || htmlDeseni().bulur(bas) ||
           basYaDaGovde.bulur(basi(bas, 1500));
}

bool BelgeYaniti::hataNesnesiMi() const
{
    const auto json = veri.size() <= metinBasi ? UyapJSON::ayristir(QByteArrayView(veri)) : std::nullopt;
    return json && YanitBicimi::hata(*json);
}

// `metin` is empty when the refused body is itself a document, so that only the status speaks: 429
// gives KOTA, 404 gives BELGE_ALINAMADI with " (HTTP 404)" added.
UyapHataSinifi BelgeYaniti::reddi(const QString& metin) const
{
    if (const auto sinif = YanitSinifi::sinifla(durum, std::nullopt, metin, icerikTuru))
        return oturumuIsaretle(*sinif);
    return UyapHataSinifi::yap(SinifKodu::belgeAlinamadi,
                               YanitSinifi::sinifMesaji(SinifKodu::belgeAlinamadi) +
                                   u" (HTTP %1)"_s.arg(durum));
}

UyapHataSinifi BelgeYaniti::sayfaSinifi() const
{
    // Wider than the common pattern, because a log-in page may show only its address or its
    // button. It is asked before sinifla, so a log-in page that also has a security code counts as
    // a lost session, not as ROBOT.
    static const Desen girisSayfasi(
        uR"(nosessionobject|no\s*session|oturum\s*(bulunamad|yok|sona)|\/giris|login\.uyap|e-?imza\s*ile\s*giri[şs])"_s);
    if (girisSayfasi.bulur(bas))
        return oturumuIsaretle(UyapHataSinifi::yap(SinifKodu::oturum));
    const auto sinif = YanitSinifi::sinifla(durum, std::nullopt, bas, icerikTuru);
    return sinif ? oturumuIsaretle(*sinif) : UyapHataSinifi::yap(SinifKodu::belgeDegil);
}

// An error has few words; a long text speaks of other things.
UyapHataSinifi BelgeYaniti::metinSinifi() const
{
    if (veri.size() > metinBasi)
        return UyapHataSinifi::yap(SinifKodu::belgeDegil);
    const auto json = UyapJSON::ayristir(QByteArrayView(veri));
    auto sinif = YanitSinifi::sinifla(durum, json, bas, icerikTuru);
    // With JSON, the first call saw only the error object, the notice beside an empty list and the
    // status. This one searches the raw text, so words under other member names are found too.
    if (!sinif)
        sinif = YanitSinifi::sinifla(durum, std::nullopt, bas, icerikTuru);
    // DIGER comes from a known portal code. It becomes BELGE_DEGIL below but keeps its message and
    // code: YRG_GNL_10194 gives "Belge alınamadı: Kurum adı veya MERSİS no gerekli."
    if (sinif && sinif->kod != SinifKodu::diger)
        return oturumuIsaretle(*sinif);

    // A reason without letters, such as "-1", would tell the user nothing; the fixed message is
    // used then.
    static const Desen harf(u"[a-zçğıöşü]"_s);
    QString neden = sinif ? sinif->mesaj : QString();
    if (const auto hata = json ? YanitBicimi::hata(*json) : std::nullopt;
        !sinif && hata && harf.bulur(hata->metin))
        neden = basi(hata->metin, 200);
    std::optional<QString> mesaj;
    if (!neden.isEmpty())
        mesaj = u"Belge alınamadı: "_s + neden;
    return UyapHataSinifi::yap(SinifKodu::belgeDegil, mesaj,
                               sinif ? sinif->uyapKodu.value_or(QString()) : QString());
}

} // namespace

UyapHataSinifi UyapHataSinifi::yap(const QString& kod, std::optional<QString> mesaj, const QString& uyapKodu)
{
    // A given message is kept even when empty. DIGER has no fixed one, so without a message its
    // text is empty. An empty code becomes absent, which keeps the rule of `uyapKodu`.
    return {kod, mesaj ? *std::move(mesaj) : YanitSinifi::sinifMesaji(kod),
            uyapKodu.isEmpty() ? std::nullopt : std::optional(uyapKodu), false};
}

UyapJSON UyapHataSinifi::json() const
{
    return UyapJSON::Nesne::olanlar({{u"kod"_s, kod}, {u"mesaj"_s, mesaj}, {u"uyapKodu"_s, uyapKodu}});
}

QString YanitSinifi::sinifMesaji(const QString& kod)
{
    return sinifMesajlari().value(kod);
}

std::optional<UyapHataSinifi> YanitSinifi::sinifla(int durum, const std::optional<UyapJSON>& json,
                                                   const QString& metin, const QString& icerikTuru)
{
    // A parsed body is judged alone: `metin` and `icerikTuru` are not looked at, nor is 401.
    if (json)
        return jsonSinifla(durum, *json);
    if (durum == 429)
        return UyapHataSinifi::yap(SinifKodu::kota);
    if (durum == 401)
        return UyapHataSinifi::yap(SinifKodu::oturum);
    const QString bas = basi(metin, metinBasi);
    if (auto sinif = metniSinifla(bas))
        return sinif;
    // After the words, which are more exact: a 503 that speaks of a captcha is ROBOT, not BAKIM.
    if (gecitHatasiMi(durum))
        return UyapHataSinifi::yap(SinifKodu::bakim);
    const bool html = icerikTuru.contains("text/html"_L1, Qt::CaseInsensitive) || htmlDeseni().bulur(bas);
    // A bare 403 page is taken for the robot check; a 403 that is no HTML gives nothing.
    return html && durum == 403 ? std::optional(UyapHataSinifi::yap(SinifKodu::robot)) : std::nullopt;
}

bool YanitSinifi::oturumYokMu(const QString& metin, const std::optional<UyapJSON>& json)
{
    if (metin.isEmpty() || !oturumYokDeseni().bulur(metin))
        return false;
    // Without JSON, "nosessionobject" counts anywhere, the looser phrases only near the start,
    // since a long page may use them in passing.
    if (!json || json->nullMu())
        return metin.contains("nosessionobject"_L1, Qt::CaseInsensitive) ||
               oturumYokDeseni().bulur(basi(metin, metinBasi));
    if (json->metinDegeri())
        return kisaOturumYokMetni(*json);
    // Only direct members that are short strings count, so a phrase deep inside the data doesn't
    // end the session.
    return std::any_of(json->nesne().begin(), json->nesne().end(),
                       [](const auto& uye) { return kisaOturumYokMetni(uye.deger); });
}

bool YanitSinifi::oturumDustuMu(int durum, const QString& metin, bool yazma,
                                const std::optional<UyapJSON>& json)
{
    // 401 counts for a write too.
    return durum == 401 || (!yazma && oturumYokMu(metin, json));
}

std::optional<UyapHataSinifi> YanitSinifi::belgeSinifla(int durum, const QString& icerikTuru,
                                                        const QString& dosyaAdi, const QByteArray& veri)
{
    if (durum == 401)
        return oturumuIsaretle(UyapHataSinifi::yap(SinifKodu::oturum));
    const bool belge = BelgeBicimi::taninir(veri);
    // A known format with a good status, or with 0, passes before any words are searched.
    if (belge && (durum == 0 || (durum >= 200 && durum < 300)))
        return std::nullopt;
    const BelgeYaniti yanit{durum, icerikTuru.toLower(), veri, QString::fromUtf8(veri.left(metinBasi))};
    if (!yanit.basarili())
        return yanit.reddi(belge ? QString() : yanit.bas);
    if (veri.isEmpty())
        return UyapHataSinifi::yap(SinifKodu::belgeBos);
    // Letters speak of maintenance, limits and log-ins too.
    if (metinAdiMi(dosyaAdi) && !yanit.hataNesnesiMi())
        return std::nullopt;
    // What is left is a successful, non-empty answer of no known format, and both branches always
    // give a class.
    return yanit.sayfaMi() ? yanit.sayfaSinifi() : yanit.metinSinifi();
}

} // namespace kovenar::uyap
