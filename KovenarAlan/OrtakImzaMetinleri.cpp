/*
 * Supplies the fixed Turkish sentences about the shared signature, so that their wording stays in
 * one place. The questions put the caller's name or address unchanged in front of a text that
 * begins with its own space. The function for a failed grant goes the other way, from an error's
 * HTTP status and code to a sentence for the user.
 */
#include "KovenarAlan/OrtakImzaMetinleri.h"

namespace kovenar::OrtakImzaMetinleri {

QString yetkiOnayBekliyorKodu()
{
    // A code for comparison, not for display; the hint below is what a user can read.
    return u"ORTAK_YETKI_ONAY_BEKLIYOR"_s;
}

QString yetkiOnayBekliyorIpucu()
{
    return u"Kart sahibinin verdiği yetkiyi Hesabım → Ortak e-İmza yetkileri'nde onaylayın."_s;
}

QString yetkiVerSorusu(const QString& eposta)
{
    return eposta +
           u" sizin e-imzanızla, sizin adınıza imza atıp UYAP'a evrak ve talep gönderebilecek; hukuki "
           u"sorumluluk sizde kalır. Yetki verilsin mi?"_s;
}

QString imzaYetkisiEkleSorusu(const QString& ad)
{
    return ad +
           u" sizin e-imzanızla, sizin adınıza imza atıp UYAP'a evrak ve talep gönderebilecek ve UYAP'ı "
           u"kendi bilgisayarında açabilecek; her işlemi kendi onayıyla yapacak, size ayrıca sorulmayacak. "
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
    return ad + u" e-imzasını artık kullanamayacaksınız. Yetkiden ayrılmak istiyor musunuz? Kart sahibine "
                u"bildirilir."_s;
}

// The checks run from the specific to the general, and the first match wins. The status comes
// first, so a 429 gives the advice to wait whatever code it carries.
QString yetkiVerHataMetni(const KovenarHatasi& hata)
{
    if (hata.httpDurum == 429)
        return u"Çok sık denendi. Bir dakika bekleyip tekrar deneyin."_s;
    if (hata.kod == "KULLANICI_YOK"_L1)
        return u"Bu e-postayla doğrulanmış bir Kovenar hesabı bulunamadı. Kişinin önce Kovenar'a üye olup "
               u"e-postasını doğrulaması gerekir."_s;
    if (hata.kod == "KENDINE"_L1)
        return u"Kendinize yetki veremezsiniz; kart zaten sizin."_s;
    if (hata.kod == "ORTAK_SAHIP_OLAMAZ"_L1)
        return u"Yetki vermek için önce e-posta adresinizi doğrulayın."_s;
    // An unknown code keeps the error's own message; the general sentence stands in only when that
    // is empty. For example, an unlisted code with the message "X" shows "X".
    return hata.ileti.isEmpty() ? u"Yetki verilemedi. Tekrar deneyin."_s : hata.ileti;
}

} // namespace kovenar::OrtakImzaMetinleri
