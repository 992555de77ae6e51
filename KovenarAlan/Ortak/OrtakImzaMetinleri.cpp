/*
 * Holds the wording for the shared signature: questions before a grant is given, widened or ended,
 * and sentences for the codes with which a request is refused. The error functions compare codes
 * one by one and differ in what they do with an unknown one. Sentences needed in several places
 * have a function of their own, so that they read the same everywhere.
 */
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"

namespace kovenar::OrtakImzaMetinleri {

// Both uyapAcHataMetni and bulutHataMetni compare with this value and answer with the hint below,
// so code and hint have to stay a pair.
QString yetkiOnayBekliyorKodu()
{
    return u"ORTAK_YETKI_ONAY_BEKLIYOR"_s;
}

QString yetkiOnayBekliyorIpucu()
{
    return u"Kart sahibinin verdiği yetkiyi Hesabım → Ortak e-İmza yetkileri'nde onaylayın."_s;
}

QString yetkiVerSorusu(const QString& eposta)
{
    return eposta +
           u" sizin e-imzanızla, sizin adınıza imza atıp UYAP'a evrak ve talep gönderebilecek, harç ödeyip "
           u"ücretli sorgu yapabilecek; hukuki sorumluluk sizde kalır. Yetki verilsin mi?"_s;
}

// Says more than yetkiVerSorusu: the colleague may also open UYAP on their own computer, and the
// owner is not asked again for each action.
QString imzaYetkisiEkleSorusu(const QString& ad)
{
    return ad +
           u" sizin e-imzanızla, sizin adınıza imza atıp UYAP'a evrak ve talep gönderebilecek, harç ödeyip "
           u"ücretli sorgu yapabilecek ve UYAP'ı kendi bilgisayarında açabilecek; her işlemi kendi onayıyla "
           u"yapacak, size ayrıca sorulmayacak. "
           u"Hukuki sorumluluk sizde kalır. Yetki verilsin mi?"_s;
}

QString uzakKullanimSorusu(const QString& ad)
{
    return ad + u" e-imzanızı büro dışından, Kovenar sunucusu üzerinden de kullanabilecek. Kanal uçtan uca "
                u"şifreli kalır. Uzaktan kullanım açılsın mı?"_s;
}

QString yetkiKaldirSorusu(const QString& ad)
{
    return ad + u" e-imzanızı artık kullanamayacak ve listeden kaldırılacak. Yetki kaldırılsın mı?"_s;
}

QString reddetSorusu(const QString& ad)
{
    return ad + u" size verdiği e-imza yetkisi reddedilsin mi? Kart sahibine bildirilir."_s;
}

QString ayrilSorusu(const QString& ad)
{
    return ad + u" e-imzasını artık kullanamayacaksınız. Yetkiyi bırakmak istiyor musunuz? Kart sahibine "
                u"bildirilir."_s;
}

QString yetkiVerHataMetni(const KovenarHatasi& hata)
{
    // The status is tested before the codes, so too many requests give the advice to wait whatever
    // code came with them.
    if (hata.httpDurum == 429)
        return u"Çok sık denendi. Bir dakika bekleyip tekrar deneyin."_s;
    if (hata.kod == "KULLANICI_YOK"_L1)
        return u"Bu e-postayla doğrulanmış bir Kovenar hesabı bulunamadı. Kişinin önce Kovenar'a üye olup "
               u"e-postasını doğrulaması gerekir."_s;
    if (hata.kod == "KENDINE"_L1)
        return u"Kendinize yetki veremezsiniz; kart zaten sizin."_s;
    if (hata.kod == "ORTAK_SAHIP_OLAMAZ"_L1)
        return u"Yetki vermek için önce e-posta adresinizi doğrulayın."_s;
    // Other codes show the message that came with the error; the fixed sentence stands in only
    // when that is empty.
    return hata.ileti.isEmpty() ? u"Yetki verilemedi. Tekrar deneyin."_s : hata.ileti;
}

QString uyapAcHataMetni(const KovenarHatasi& hata, const QString& kartSahibi)
{
    if (hata.kod == "UYAP_OTURUM_SINIRI"_L1)
        return u"UYAP 5 oturum sınırına ulaşıldı. Önce açık UYAP pencerelerinden birini kapatın."_s;
    if (hata.kod == "ESKI_ARAC"_L1)
        return u"UYAP'ı bu bilgisayarda açmak için Kovenar uygulamasının güncel sürümü gerekir (bu "
               u"bilgisayarda ve istasyonda)."_s;
    // Without a name the sentence begins with a general word for the card owner, so it stays
    // complete.
    if (hata.kod == "ORTAK_YETKI_YOK"_L1)
        return (kartSahibi.isEmpty() ? u"Kart sahibi"_s : kartSahibi) +
               u" size imza yetkisi vermemiş; UYAP'ı açmak için imza yetkisi gerekir."_s;
    if (hata.kod == yetkiOnayBekliyorKodu())
        return yetkiOnayBekliyorIpucu();
    if (hata.kod == "ORTAK_UZAK_PENCERE_YOK"_L1)
        return uzakPencereYok();
    // Returned as it is, so an unknown code with an empty message gives an empty text.
    return hata.ileti;
}

std::optional<QString> bulutHataMetni(const std::optional<QString>& kod)
{
    // An absent code equals none of these and ends at the empty result.
    if (kod == "ORTAK_ISTASYON_CEVRIMDISI"_L1)
        return istasyonKapali();
    if (kod == "ORTAK_BULUT_YOK"_L1)
        return u"İstasyonda bulut erişimi kapalı. Kart sahibi istasyonda “Bulut üzerinden de erişilsin” "
               u"anahtarını açmalı."_s;
    if (kod == "ORTAK_UZAK_YETKI"_L1)
        return u"Kart sahibi size uzaktan kullanım yetkisi vermemiş."_s;
    if (kod == yetkiOnayBekliyorKodu())
        return yetkiOnayBekliyorIpucu();
    // No value tells the caller to use its own words; OrtakIstemciBilgisi::durumMetni then goes on
    // to its general sentences.
    return std::nullopt;
}

QString istasyonKapali()
{
    return u"İstasyon bilgisayarı kapalı ya da Kovenar çalışmıyor."_s;
}

QString uzaktanUyapIstasyonda()
{
    return u"Uzaktan bağlıyken UYAP işlemleri istasyon üzerinden yapılır."_s;
}

QString uzakPencereYok()
{
    return u"UYAP penceresi uzaktan açılamaz; UYAP işlemleri istasyon üzerinden yapılır."_s;
}

std::pair<BaglantiDurumu, QString> istemciEimzaDurumu(std::optional<bool> kartHazir)
{
    // Absence has to be ruled out before the value is read. Out of reach and no card both count as
    // kapali, and only the text tells them apart.
    if (!kartHazir)
        return {BaglantiDurumu::kapali, u"Ortak e-İmza istasyonuna ulaşılamıyor"_s};
    if (!*kartHazir)
        return {BaglantiDurumu::kapali, u"Ortak e-İmza istasyonunda kart takılı değil"_s};
    return {BaglantiDurumu::bagli, u"Ortak e-İmza istasyonunda kart hazır"_s};
}

} // namespace kovenar::OrtakImzaMetinleri
