/*
 * Builds the small widgets and texts with which drafts are shown and approved: a coloured status
 * badge, titled cards, the password field, and warnings about a repeated filing or a doubtful
 * target case. The functions keep no state of their own. The warnings only inform; nothing here
 * stops a filing.
 */
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

Renk durumTonu(TaslakDurumu durum)
{
    using enum TaslakDurumu;
    switch (durum) {
    case bekliyor:
    case gonderiliyor:
    case belirsiz:
        return uyariRengi;
    case onaylandi:
        return markaRengi;
    case gonderildi:
        return basariRengi;
    case hata:
        return hataRengi;
    case reddedildi:
    case arsiv:
    case bilinmiyor:
        break;
    }
    // Rejected, archived and unknown drafts leave the switch by its break and get the muted
    // colour.
    return ikincilMetinRengi;
}

} // namespace

QWidget* taslakDurumRozeti(TaslakDurumu durum)
{
    auto* rozet = hapEtiket(etiket(durum), durumTonu(durum));
    rozet->setAccessibleName(u"Durum: "_s + etiket(durum));
    return rozet;
}

QWidget* taslakBolumu(const QString& simge, const QString& yazi, const QString& ek, Oge icerik)
{
    return kartYuzeyi(
        dikey(12, {yatay(8, {simgeGorunumu(simge, 18), pay(baslik(yazi))}), aciklamaVarsa(ek), icerik}));
}

Oge yenidenDogrulama(QLineEdit* sifre)
{
    return enCok(280, formAlani(u"Kovenar şifreniz (yeniden doğrulama)"_s, sifre));
}

QWidget* uyapSayfasiDugmesi(UygulamaModeli& uygulama)
{
    // The click handler holds the model by reference, so the model has to outlive the button.
    const auto ac = [&uygulama] {
        uygulama.pencereyiOneGetir();
        uygulama.secilenSayfa.ata(Sayfa::uyap);
    };
    return dugme(u"UYAP sayfası"_s, ac, {DugmeTuru::baglanti});
}

QString mukerrerUyarisi(const YerelGonderimKaydi& kayit)
{
    const bool belirsiz = kayit.sonuc == YerelGonderimKaydi::Sonuc::belirsiz;
    // A recent record with work order 123 and an uncertain outcome gives "Son 24 saatte … (time,
    // iş emri 123, sonucu belirsiz)."; absent parts become empty strings.
    return (kayit.eski ? u"Daha önce"_s : u"Son 24 saatte"_s) +
           u" bu dosyaya aynı türde evrak gönderildi (%1%2%3)."_s.arg(
               istanbulTarihSaati(kayit.zaman),
               kayit.isEmriNo ? u", iş emri "_s + *kayit.isEmriNo : QString(),
               belirsiz ? u", sonucu belirsiz"_s : QString());
}

QStringList hedefUyarilari(const QString& metin, const DogrulanmisDosya& dosya)
{
    const QString eminOlun = u" Doğru dosyaya gönderdiğinizden emin olun."_s;
    QStringList uyarilar;
    // The two checks are independent, so a closed case whose number the text lacks gives two
    // warnings.
    if (dosya.kapali)
        uyarilar.append(u"Bu dosya UYAP'ta kapalı."_s + eminOlun);
    if (!esasNoGeciyor(metin, dosya.dosyaNo))
        uyarilar.append(u"Dilekçe metninde bu dosyanın esas numarası (%1) geçmiyor."_s.arg(dosya.dosyaNo) +
                        eminOlun);
    return uyarilar;
}

QString ekBoyutuMetni(qint64 bayt)
{
    constexpr qint64 kilo = 1024;
    if (bayt < kilo)
        return u"%1 B"_s.arg(bayt);
    // Adding half a kilobyte rounds to the nearest one: 1535 bytes give 1 KB, 1536 give 2 KB.
    if (bayt < kilo * kilo)
        return u"%1 KB"_s.arg((bayt + kilo / 2) / kilo);
    // 1572864 bytes are 1.5 units, shown with the Turkish decimal comma as "1,5 MB".
    return u"%1 MB"_s.arg(double(bayt) / (kilo * kilo), 0, 'f', 1).replace(u'.', u',');
}

QString yoksaTire(const std::optional<QString>& metin)
{
    // An empty text counts as missing too.
    return metin && !metin->isEmpty() ? *metin : u"—"_s;
}

QString zamanYaDaTire(std::optional<qint64> ms)
{
    return ms ? istanbulTarihSaati(*ms) : u"—"_s;
}

} // namespace kovenar::arayuz
