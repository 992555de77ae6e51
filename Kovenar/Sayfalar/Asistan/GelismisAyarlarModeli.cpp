/*
 * Holds the state behind the advanced settings and carries out what their tabs ask for. yukle()
 * remembers the open tab and starts its readings, each of which oku() turns into loading, value or
 * error in one field of the state. Changes go through calistir(), which lets one run at a time and
 * leaves a message with the section concerned; sorarakCalistir() puts a question before it. An
 * operation is built before the question is answered, so the code relies on a Gorev doing nothing
 * until it is awaited.
 */
#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarModeli.h"

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Model/Mesgulken.h"
#include "Kovenar/Model/YakalananHata.h"
#include "Kovenar/Servisler/UygulamaServisleri.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QDesktopServices>

namespace kovenar::arayuz {

namespace {

// Inside a catch block.
QString hataMetni()
{
    return yakalananHata(u"İşlem tamamlanamadı. Lütfen tekrar deneyin."_s).ileti;
}

} // namespace

template <class T>
Gorev<void> GelismisAyarlarModeli::oku(Yukleme<T> Durum::*alan, Gorev<T> istek)
{
    // A value already on show stays there while it is read again, so a refresh doesn't flash the
    // loading state. A failed refresh does replace it with the error.
    if (!(durum().*alan).deger())
        ata(alan, Yukleme<T>::yukleniyor());
    try {
        ata(alan, Yukleme<T>::hazir(co_await std::move(istek)));
    } catch (...) {
        ata(alan, Yukleme<T>::hata(hataMetni()));
    }
}

void GelismisAyarlarModeli::yukle(GelismisSekme sekme)
{
    ata(&Durum::sekme, sekme);
    switch (sekme) {
    case GelismisSekme::web:
        cihazlariYukle();
        // The web tab needs the connection state as well as the devices, so it goes on into the
        // account tab's reading.
        [[fallthrough]];
    case GelismisSekme::hesap:
        durumOkuma_.degistir(oku(&Durum::durum, baglanti_.durum()));
        break;
    case GelismisSekme::yerel:
        ata(&Durum::eslesenUygulama, uygulama_.eslesenUygulama());
        anahtarlariYukle();
        break;
    case GelismisSekme::uygulamalar:
        uygulamalariYukle();
        break;
    case GelismisSekme::gizlilik:
        maskeOkuma_.degistir(oku(&Durum::tcknMaske, baglanti_.tcknMaskesi()));
        break;
    }
}

// Returns the box holding the reading, so that sil() can wait until it is empty; yukle() ignores
// it.
GorevKutusu& GelismisAyarlarModeli::anahtarlariYukle()
{
    anahtarOkuma_.degistir(oku(&Durum::anahtarlar, baglanti_.apiAnahtarlari()));
    return anahtarOkuma_;
}

GorevKutusu& GelismisAyarlarModeli::uygulamalariYukle()
{
    uygulamaOkuma_.degistir(oku(&Durum::uygulamalar, baglanti_.bagliUygulamalar()));
    return uygulamaOkuma_;
}

GorevKutusu& GelismisAyarlarModeli::cihazlariYukle()
{
    cihazOkuma_.degistir(oku(&Durum::cihazlar, baglanti_.cihazlar()));
    return cihazOkuma_;
}

// Forgets what belongs to one visit: the newly made key, the name being typed and the messages.
// The lists already read stay in the state.
void GelismisAyarlarModeli::sayfaKapandi()
{
    degistir([](Durum& d) {
        d.yeniAnahtar.reset();
        d.anahtarAdi.clear();
        d.iletiler.clear();
    });
}

Gorev<void> GelismisAyarlarModeli::calistir(Bolum bolum, Gorev<QString> islem)
{
    // Tested here although sorarakCalistir() has tested it too: another operation may have begun
    // while the question was open. The new one is then dropped without a message.
    if (durum().mesgul)
        co_return;
    iletiyiKapat(bolum);
    const auto mesgul = [this, bolum](bool simdi) {
        ata(&Durum::mesgul, simdi ? std::optional(bolum) : std::nullopt);
    };
    // hataMetni() looks at the exception being handled, so this must be called from within a catch
    // block.
    const auto hata = [this, bolum] { bildir(bolum, BolumMesaji::hata(hataMetni())); };
    co_await mesgulken(yap(bolum, std::move(islem)), mesgul, hata, [this] { yukle(durum().sekme); });
}

Gorev<void> GelismisAyarlarModeli::yap(Bolum bolum, Gorev<QString> islem)
{
    // An empty text means success without a message, as when uret() has a new key to show instead.
    if (const QString metin = co_await std::move(islem); !metin.isEmpty())
        bildir(bolum, BolumMesaji::tamam(metin));
}

void GelismisAyarlarModeli::bildir(Bolum bolum, const BolumMesaji& ileti)
{
    // A section holds one message at a time; a newer one replaces the older.
    degistir([&](Durum& d) { d.iletiler.insert(bolum, ileti); });
}

void GelismisAyarlarModeli::sorarakCalistir(QWidget* ust, QString soru, QString dugme, Bolum bolum,
                                            Gorev<QString> islem)
{
    // Asked before the question is shown, so that nobody confirms something that would then be
    // dropped.
    if (!durum().mesgul)
        kapsam_.baslat(onaylanirsa(onayAl(ust, soru, dugme), bolum, std::move(islem)));
}

Gorev<void> GelismisAyarlarModeli::onaylanirsa(Gorev<bool> onay, Bolum bolum, Gorev<QString> islem)
{
    // On a refusal the operation is let go without ever being awaited.
    if (co_await std::move(onay))
        co_await calistir(bolum, std::move(islem));
}

void GelismisAyarlarModeli::anahtarUret()
{
    // A name that is blank after trimming becomes "Yerel bağlantı"; a longer one is cut with a
    // limit of 60.
    const QString ad = ilkGorunur(kenarBosluksuz(durum().anahtarAdi), 60).toString();
    kapsam_.baslat(calistir(Bolum::anahtar, uret(ad.isEmpty() ? u"Yerel bağlantı"_s : ad)));
}

Gorev<QString> GelismisAyarlarModeli::uret(QString ad)
{
    try {
        // The state changes just after the key has arrived, so a failure leaves the typed name in
        // its field for another try.
        const UretilenApiAnahtari anahtar = co_await baglanti_.apiAnahtariUret(ad);
        degistir([&](Durum& d) {
            d.yeniAnahtar = anahtar;
            d.anahtarAdi.clear();
        });
    } catch (const KovenarHatasi& hata) {
        // One known refusal gets a text that tells the user what to do; other errors go on
        // unchanged to the handler in calistir().
        if (hata.kod != u"EPOSTA_DOGRULANMADI")
            throw;
        throw KovenarHatasi(hata.kod, u"API anahtarı üretmek için önce e-posta adresinizi doğrulayın."_s,
                            500);
    }
    // Not awaited, unlike in sil(): the new key is shown from yeniAnahtar and needn't wait for the
    // list.
    anahtarlariYukle();
    co_return QString();
}

Gorev<QString> GelismisAyarlarModeli::sil(Gorev<void> istek, GorevKutusu& (GelismisAyarlarModeli::*yenile)(),
                                          QString ileti)
{
    // If the request fails, the exception skips both the new reading and the success text.
    co_await std::move(istek);
    // Until then the old list still offers it.
    co_await (this->*yenile)().bosalinca();
    co_return ileti;
}

void GelismisAyarlarModeli::anahtariIptalEt(QWidget* ust, const ApiAnahtari& anahtar)
{
    // Falls back from the key's name to its prefix and then to a general word, so the question
    // never names an empty string.
    const QString ad = !anahtar.ad.isEmpty()     ? anahtar.ad
                       : !anahtar.onek.isEmpty() ? anahtar.onek
                                                 : u"Anahtar"_s;
    sorarakCalistir(ust,
                    u"“%1” iptal edilsin mi? Bu anahtarı kullanan yerel bağlantı taslak oluşturamaz (okuma "
                    u"araçları çalışmaya devam eder)."_s.arg(ad),
                    u"İptal et"_s, Bolum::anahtar,
                    sil(baglanti_.apiAnahtariSil(anahtar.id), &GelismisAyarlarModeli::anahtarlariYukle,
                        u"Anahtar iptal edildi."_s));
}

void GelismisAyarlarModeli::eslesmeyiKaldir(QWidget* ust)
{
    sorarakCalistir(
        ust,
        u"MCP bağlantısı kaldırılsın mı? “%1” bu bilgisayardan UYAP dosyalarınızı okuyamaz; yeniden "
        u"bağlanmak için tekrar onay vermeniz gerekir."_s.arg(durum().eslesenUygulama.value_or(QString())),
        u"Kaldır"_s, Bolum::eslesme, eslesmeyiSil());
}

Gorev<QString> GelismisAyarlarModeli::eslesmeyiSil()
{
    const bool kalici = uygulama_.uygulamaEslesmesiniKaldir();
    // Read again before the possible throw, since the page has to show the new pairing state even
    // when the removal was just partly successful.
    ata(&Durum::eslesenUygulama, uygulama_.eslesenUygulama());
    if (!kalici) {
        throw KovenarHatasi(u"KASA"_s,
                            u"Bağlantı kapatıldı, ancak anahtarı anahtarlıktan silinemedi; Kovenar yeniden "
                            u"başlayınca tekrar kaldırın."_s,
                            500);
    }
    co_return u"MCP bağlantısı kaldırıldı."_s;
}

void GelismisAyarlarModeli::tarayicilariCikar(QWidget* ust)
{
    sorarakCalistir(
        ust,
        u"Eşleştirilmiş bütün tarayıcılar çıkarılsın mı? Web paneli, siz burada yeniden onaylayana "
        u"kadar bu bilgisayardaki Kovenar'ı kullanamaz."_s,
        u"Çıkar"_s, Bolum::eslesme, tarayiciAnahtariniYenile());
}

// The call itself is synchronous. Wrapped in a coroutine it can be handed to sorarakCalistir() and
// waits for the answer like the others.
Gorev<QString> GelismisAyarlarModeli::tarayiciAnahtariniYenile()
{
    uygulama_.tarayiciEslesmesiniYenile();
    co_return u"Tarayıcılar çıkarıldı."_s;
}

void GelismisAyarlarModeli::uygulamayiKaldir(QWidget* ust, const BagliUygulama& uygulama)
{
    sorarakCalistir(ust,
                    uygulama.ad +
                        u" uygulamasının Kovenar erişimi kaldırılsın mı? Uygulama UYAP dosyalarınızı "
                        u"okuyamaz ve taslak oluşturamaz; yeniden bağlanmak için tekrar onay vermeniz "
                        u"gerekir."_s,
                    u"Erişimi kaldır"_s, Bolum::uygulama,
                    sil(baglanti_.bagliUygulamaSil(uygulama.istemciId),
                        &GelismisAyarlarModeli::uygulamalariYukle, uygulama.ad + u" erişimi kaldırıldı."_s));
}

void GelismisAyarlarModeli::cihaziKaldir(QWidget* ust, const HesapCihazi& cihaz)
{
    sorarakCalistir(
        ust,
        u"“%1” kaldırılsın mı? Bu bilgisayar web ve telefondaki asistanlarınıza bir daha bağlanamaz "
        u"(yeniden giriş yapmanız gerekir)."_s.arg(cihaz.gorunenAd()),
        u"Kaldır"_s, Bolum::cihaz,
        sil(baglanti_.cihazSil(cihaz.id), &GelismisAyarlarModeli::cihazlariYukle,
            u"Bilgisayar kaldırıldı."_s));
}

void GelismisAyarlarModeli::tcknMaskeDegistir(QWidget* ust, bool acik)
{
    // Turning the mask on discloses nothing more, so it is saved at once; turning it off sends the
    // numbers in the open and has to be confirmed.
    if (acik) {
        kapsam_.baslat(calistir(Bolum::gizlilik, maskeyiKaydet(true)));
        return;
    }
    sorarakCalistir(ust,
                    u"T.C. kimlik numaraları asistanınıza açık gönderilsin mi? Bu veri, asistanınızın "
                    u"sağlayıcısına (yurt dışı) aktarılır."_s,
                    u"Tamam"_s, Bolum::gizlilik, maskeyiKaydet(false));
}

Gorev<QString> GelismisAyarlarModeli::maskeyiKaydet(bool acik)
{
    const bool kayitli = co_await baglanti_.tcknMaskesiKaydet(acik);
    // A reading that began before would bring the old value back.
    maskeOkuma_.iptal();
    // Shows the value the service reports as saved, not the one that was asked for.
    ata(&Durum::tcknMaske, Yukleme<bool>::hazir(kayitli));
    co_return u"Kaydedildi."_s;
}

void GelismisAyarlarModeli::adresiAc(Bolum bolum, const QUrl& adres)
{
    // On failure the message carries the address, so the user can open it by hand.
    if (!QDesktopServices::openUrl(adres))
        bildir(bolum, BolumMesaji::hata(u"Tarayıcı açılamadı: "_s + adres.toString()));
}

void GelismisAyarlarModeli::iletiyiKapat(Bolum bolum)
{
    degistir([bolum](Durum& d) { d.iletiler.remove(bolum); });
}

} // namespace kovenar::arayuz
