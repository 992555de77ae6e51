/*
 * Reads the JSON answers about the shared signature into plain values and words them for the
 * screens. OrtakDurum::coz picks the reader that fits this computer's role, and that one reads the
 * nested queue, devices or remote status. The text methods work only on the values already read,
 * so they can be called at any time and in any order.
 */
#include "KovenarAlan/Ortak/OrtakDurum.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"

#include <cmath>

namespace kovenar {

std::optional<OrtakSiraIsi> OrtakSiraIsi::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return OrtakSiraIsi{
        .id = *id,
        .kullanici = metinYaDaBos(deger[u"kullanici"]),
        .bilgisayar = metinYaDaBos(deger[u"bilgisayar"]),
        .isAdi = metinYaDaBos(deger[u"is"]),
        .durum = metinYaDaBos(deger[u"durum"]),
        .sira = deger[u"sira"].tamsayiDegeri().value_or(0),
        .bekleme = deger[u"bekleme"].sayiDegeri().value_or(0),
    };
}

QString OrtakSiraIsi::baslik() const
{
    const QString is = isAdi + u" · "_s + kullanici;
    return bilgisayar.isEmpty() ? is : is + u" ("_s + bilgisayar + u')';
}

QString OrtakSiraIsi::beklemeMetni() const
{
    // A job whose answer carries no position also has 0 here.
    if (sira == 0)
        return u"imzalanıyor"_s;
    // Milliseconds become whole seconds, rounded to the nearest: 12600 gives 13.
    return QString::number(std::round(bekleme / 1000), 'f', 0) + u" sn bekliyor"_s;
}

OrtakSira OrtakSira::coz(const JSONDegeri& deger)
{
    OrtakSira sira{
        .aktif = OrtakSiraIsi::coz(deger[u"aktif"]),
        .bekleyen = nesneDizisi<OrtakSiraIsi>(deger[u"bekleyen"]),
    };
    // Set after the lists because the fallback counts them: one active and two waiting jobs give
    // 3.
    sira.uzunluk = deger[u"uzunluk"].tamsayiDegeri().value_or(sira.tumIsler().size());
    return sira;
}

QList<OrtakSiraIsi> OrtakSira::tumIsler() const
{
    // The active job comes first, ahead of the waiting ones in their given order.
    return aktif ? QList<OrtakSiraIsi>{*aktif} + bekleyen : bekleyen;
}

std::optional<OrtakCihaz> OrtakCihaz::coz(const JSONDegeri& deger)
{
    const auto id = duzMetin(deger[u"id"]);
    if (!id)
        return std::nullopt;
    return OrtakCihaz{
        .id = *id,
        .ad = metinYaDaBos(deger[u"ad"]),
        .eklendi = uyeVarsa(deger, u"eklendi"),
        .sonGorulme = uyeVarsa(deger, u"sonGorulme"),
        .kaynak = duzMetin(deger[u"kaynak"]),
        .dogrulama = duzMetin(deger[u"dogrulama"]),
    };
}

std::optional<QString> OrtakCihaz::kaynakEtiketi() const
{
    // An absent or unknown source gets no label.
    if (kaynak == "bulut"_L1)
        return u"Bulut"_s;
    if (kaynak == "lan"_L1)
        return u"LAN"_s;
    return std::nullopt;
}

OrtakIstasyonBilgisi OrtakIstasyonBilgisi::coz(const JSONDegeri& deger)
{
    // Kept as an optional because the cloud address below depends on whether there is an id:
    // without bulutAdres, the id k7 gives "bulut:k7", and no id gives an empty address.
    const auto id = duzMetin(deger[u"id"]);
    return {
        .id = id.value_or(QString()),
        .ad = metinYaDaBos(deger[u"ad"]),
        .sahipId = duzMetin(deger[u"sahipId"]).value_or(QString()),
        .sahipAd = metinYaDaBos(deger[u"sahipAd"]),
        .dinliyor = bayrak(deger[u"dinliyor"]),
        .adresler = metinDizisi(deger[u"adresler"]),
        .cihazlar = nesneDizisi<OrtakCihaz>(deger[u"cihazlar"]),
        .pinVar = bayrak(deger[u"pinVar"]),
        .sira = nesneVarsa<OrtakSira>(deger[u"sira"]),
        .bulut = bayrak(deger[u"bulut"]),
        .bulutAdres = duzMetin(deger[u"bulutAdres"]).value_or(id ? u"bulut:"_s + *id : QString()),
        .uzakOnay = bayrak(deger[u"uzakOnay"]),
        .kodBitisi = deger[u"eslesme"][u"bitis"].sayiDegeri(),
    };
}

OrtakUzakDurum OrtakUzakDurum::coz(const JSONDegeri& deger)
{
    // Only the exact status CONNECTED counts as connected; any other value, or none, reads as not
    // connected.
    return {
        .uyapBagli = deger[u"uyap"][u"status"].metinDegeri() == "CONNECTED"_L1,
        .kartHazir = bayrak(deger[u"esign"][u"ready"]),
        .pinVar = bayrak(deger[u"pin"][u"var"]),
        .uyapHata = duzMetin(deger[u"uyap"][u"hata"]),
        .kartSahibi = duzMetin(deger[u"esign"][u"sahip"]),
    };
}

OrtakIstemciBilgisi OrtakIstemciBilgisi::coz(const JSONDegeri& deger)
{
    // Read ahead of the rest because it also decides bulut when the answer has no such flag: an
    // address beginning with "bulut:", in upper or lower case, then means the cloud.
    const QString adres = metinYaDaBos(deger[u"adres"]);
    return {
        .istasyonAd = metinYaDaBos(deger[u"istasyonAd"]),
        .adres = adres,
        .sahipId = duzMetin(deger[u"sahipId"]).value_or(QString()),
        .sahipAd = metinYaDaBos(deger[u"sahipAd"]),
        .dogrulama = duzMetin(deger[u"dogrulama"]).value_or(QString()),
        .bagli = bayrak(deger[u"bagli"]),
        .hata = duzMetin(deger[u"hata"]),
        .uzak = nesneVarsa<OrtakUzakDurum>(deger[u"uzak"]),
        .bulut =
            deger[u"bulut"].mantiksalDegeri().value_or(adres.startsWith("bulut:"_L1, Qt::CaseInsensitive)),
    };
}

QString OrtakIstemciBilgisi::durumMetni() const
{
    // Tested first, so an error still held in hata is not shown while the connection stands.
    if (bagli)
        return bulut ? u"Bulut üzerinden"_s : u"Bağlı"_s;
    // The cloud sentences apply only to a station reached through the cloud; over the local
    // network the same codes fall through to the sentences below.
    if (const auto metin = OrtakImzaMetinleri::bulutHataMetni(hata); bulut && metin)
        return *metin;
    if (hata == "ORTAK_ESLESME_GECERSIZ"_L1)
        return u"Eşleştirme istasyonda kaldırılmış — ayrılıp yeniden bağlanın"_s;
    return u"İstasyona ulaşılamıyor (bilgisayar ya da Kovenar kapalı olabilir)"_s;
}

QString OrtakIstemciBilgisi::kartSahibiMetni() const
{
    // The owner that the station reports goes before the account name, which is marked as such;
    // with neither, a dash is shown.
    if (uzak && uzak->kartSahibi)
        return *uzak->kartSahibi;
    return sahipAd.isEmpty() ? u"—"_s : sahipAd + u" (istasyon hesabı)"_s;
}

QList<OrtakBilgiSatiri> OrtakIstemciBilgisi::satirlar() const
{
    // With a station name, a cloud connection is put in words instead of its address; without a
    // name the bare address is all there is to show.
    const QString yer =
        istasyonAd.isEmpty() ? adres : istasyonAd + u" · "_s + (bulut ? u"Bulut üzerinden"_s : adres);
    QList<OrtakBilgiSatiri> satirlar{
        {u"İstasyon"_s, yer, {}},
        {u"Kart sahibi"_s, kartSahibiMetni(), {}},
        {u"Bağlantı"_s, durumMetni(), bagli},
    };
    // The rows below read the station's own status, so without it the list ends after three rows.
    if (!uzak)
        return satirlar;
    satirlar += {
        {u"İstasyondaki kart"_s, uzak->kartHazir ? u"Hazır"_s : u"Takılı değil"_s, uzak->kartHazir},
        {u"Kayıtlı PIN"_s,
         uzak->pinVar ? u"İstasyonda kayıtlı"_s : u"Yok — kart sahibi istasyonda PIN'i kaydetmeli"_s,
         uzak->pinVar},
        {u"UYAP"_s, uzak->uyapBagli ? u"Bağlı"_s : u"Bağlı değil"_s, uzak->uyapBagli},
    };
    if (uzak->uyapHata)
        satirlar.append({u"Son hata"_s, *uzak->uyapHata, false});
    return satirlar;
}

OrtakDurum OrtakDurum::coz(const JSONDegeri& deger)
{
    // An unknown or missing mode counts as kapali, and then neither part is read. Otherwise only
    // the part for the current role is filled, even if the answer carries both.
    const Mod mod = hamdan<Mod>(metinYaDaBos(deger[u"mod"])).value_or(Mod::kapali);
    return {
        .mod = mod,
        .kullanilabilir = deger[u"kullanilabilir"].mantiksalDegeri(),
        .istasyon =
            mod == Mod::istasyon ? nesneVarsa<OrtakIstasyonBilgisi>(deger[u"istasyon"]) : std::nullopt,
        .istemci = mod == Mod::istemci ? nesneVarsa<OrtakIstemciBilgisi>(deger[u"istemci"]) : std::nullopt,
        .dogrulama = duzMetin(deger[u"dogrulama"]),
    };
}

OrtakEslesmeKodu OrtakEslesmeKodu::coz(const JSONDegeri& deger)
{
    return {
        .kod = metinYaDaBos(deger[u"kod"]),
        .bitis = deger[u"bitis"].sayiDegeri().value_or(0),
        .adresler = metinDizisi(deger[u"adresler"]),
    };
}

int OrtakEslesmeKodu::kalanDakika(qint64 simdiMs) const
{
    // Rounded up, so a code that is still valid never shows 0 minutes: 90 seconds left give 2. An
    // expired code is held at 0, and the upper bound keeps the value within an int.
    return int(std::clamp(std::ceil((bitis - double(simdiMs)) / 60'000), 0., 1e6));
}

bool eslesmeKoduTamMi(const QString& metin)
{
    // Only ASCII letters and digits count, so "ABCD-1234" has 8. Upper-casing comes first because
    // it turns the Turkish ı, which is not ASCII, into I, which is.
    const auto harfYaDaRakam = [](QChar im) { return im.unicode() < 128 && im.isLetterOrNumber(); };
    return std::ranges::count_if(metin.toUpper(), harfYaDaRakam) == 8;
}

} // namespace kovenar
