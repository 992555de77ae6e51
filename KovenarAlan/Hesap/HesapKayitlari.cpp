/*
 * Reads the account answer and works out what the account may use. The user's features come from
 * the server's list or, without one, from the account type; `gorunurBilesenler` then turns
 * features into the components to show. Members that are absent or of the wrong kind become none
 * or a default, so a partial answer still gives a `HesapBilgisi`.
 */
#include "KovenarAlan/Hesap/HesapKayitlari.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QHash>

namespace kovenar {

QSet<QString> HesapOzellikleri::turden(const std::optional<QString>& hesapTuru)
{
    static const QSet<QString> yargi{u"hafiza"_s, u"atif"_s};
    static const QHash<QString, QSet<QString>> turler{
        {u"vatandas"_s, {vatandas, arac, taslak}},
        {u"avukat"_s, {uyap, arac, u"hafiza"_s, u"atif"_s, taslak}},
        {u"hakim"_s, yargi},
        {u"savci"_s, yargi},
        {u"arabulucu"_s, yargi},
        {u"bilirkisi"_s, yargi},
    };
    // An absent or unknown type finds no entry and gets an empty set, which leaves only the three
    // basic components visible.
    return turler.value(hesapTuru.value_or(QString()));
}

std::set<Bilesen> HesapOzellikleri::gorunurBilesenler(const QSet<QString>& ozellikler)
{
    std::set<Bilesen> sonuc{Bilesen::hesap, Bilesen::rele, Bilesen::asistanlar};
    // Notifications come to citizens too.
    if (ozellikler.contains(arac))
        sonuc.insert({Bilesen::uets, Bilesen::esitleme});
    // `uets` may be added a second time here; the set keeps one. An "avukat" with both `arac` and
    // `uyap` thus sees seven components, `uyapVatandas` being the one left out.
    if (ozellikler.contains(uyap))
        sonuc.insert({Bilesen::uyapAvukat, Bilesen::eimza, Bilesen::uets});
    if (ozellikler.contains(vatandas))
        sonuc.insert(Bilesen::uyapVatandas);
    return sonuc;
}

std::optional<BulutIzni> BulutIzni::coz(const JSONDegeri& deger)
{
    // None means that the server said nothing usable about the cloud, which differs from an object
    // whose flag is off.
    if (!deger.nesneDegeri())
        return std::nullopt;
    return BulutIzni{bayrak(deger[u"yapilandirildi"])};
}

std::optional<QString> BulutIzni::kilitMetni() const
{
    // None means not locked; a text is the reason to show.
    return yapilandirildi ? std::nullopt : std::optional(u"Bulut arşiv bu sunucuda henüz açılmadı."_s);
}

HesapKullanicisi HesapKullanicisi::coz(const JSONDegeri& deger)
{
    // The values are matched to members by position, so they must follow the order of the
    // declaration. The empty braces hold the place of `ozellikler`, which is filled below.
    HesapKullanicisi kullanici{deger[u"id"].esnekMetin().value_or(QString()),
                               deger[u"ad"].metinDegeri(),
                               deger[u"eposta"].metinDegeri(),
                               deger[u"hesapTuru"].esnekMetin(),
                               {},
                               BulutIzni::coz(deger[u"bulut"])};
    const auto& ozellikler = deger[u"ozellikler"];
    // An array decides even when it is empty: the server can thereby take every feature away. Only
    // an answer without an array falls back to the type, which must have been read by then.
    if (ozellikler.diziDegeri()) {
        const auto metinler = metinDizisi(ozellikler);
        kullanici.ozellikler = QSet<QString>(metinler.begin(), metinler.end());
    } else {
        kullanici.ozellikler = HesapOzellikleri::turden(kullanici.hesapTuru);
    }
    return kullanici;
}

std::optional<McpIstemcisi> McpIstemcisi::coz(const JSONDegeri& deger)
{
    const auto ad = deger[u"ad"].metinDegeri();
    // A client without a name is dropped, while a missing last use is kept as none.
    return ad ? std::optional(McpIstemcisi{*ad, deger[u"sonKullanim"].esnekMetin()}) : std::nullopt;
}

std::optional<EsitlemeTuru> EsitlemeTuru::coz(const JSONDegeri& deger)
{
    if (!deger.nesneDegeri())
        return std::nullopt;
    // An object with neither member still yields a value, with both fields none.
    return EsitlemeTuru{deger[u"son"].esnekMetin(), deger[u"sonuc"].esnekMetin()};
}

HesapBilgisi HesapBilgisi::coz(const JSONDegeri& yanit)
{
    const auto& cihaz = yanit[u"cihaz"];
    const auto& esitleme = yanit[u"esitleme"];
    const auto& uygulama = yanit[u"uygulama"];
    // Also filled by position: two neighbours of the same type, such as the two versions, could be
    // swapped without a compile error. The whole answer is kept as the last member.
    return {HesapKullanicisi::coz(yanit[u"kullanici"]),
            cihaz[u"id"].esnekMetin(),
            cihaz[u"ad"].metinDegeri(),
            nesneDizisi<McpIstemcisi>(yanit[u"mcp"][u"istemciler"]),
            EsitlemeTuru::coz(esitleme[u"durusma"]),
            EsitlemeTuru::coz(esitleme[u"uets"]),
            yanit[u"webAdresi"].metinDegeri(),
            yanit[u"mcpAdresi"].metinDegeri(),
            uygulama[u"enDusukSurum"].metinDegeri(),
            uygulama[u"sonSurum"].metinDegeri(),
            yanit};
}

} // namespace kovenar
