/*
 * Builds the settings card for data kept on this computer: switches, stored identities, the folder
 * and deletion. yenile() rebuilds the whole card from kullanilabilir_ and kimlikler_, which izle()
 * fills and reads again whenever the archive reports a change. Switches and delete buttons start
 * coroutines that alter the archive, asking before stored data is deleted. Those coroutines never
 * redraw the card; they count on the change stream to bring izle() round again.
 */
#include "Kovenar/Sayfalar/Arsiv/YerelArsivBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Pencere/OnaySayfasi.h"
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"
#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Metin/BoyutMetni.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

using hizmet::ArsivKimlikBilgisi;
using hizmet::ArsivVerisi;

namespace {

QString ozetMetni(const ArsivKimlikBilgisi& kimlik)
{
    return u"Son güncelleme %1 · %2 dosya · %3 evrak · %4 tebligat · %5"_s
        .arg(kimlik.son ? istanbulTarihSaati(*kimlik.son) : u"—"_s)
        .arg(kimlik.dosyaSayisi)
        .arg(kimlik.evrakSayisi)
        .arg(kimlik.tebligatSayisi)
        .arg(boyutMetni(kimlik.boyut));
}

} // namespace

QWidget* yerelArsivBolumu(const ArayuzOrtami& ortam)
{
    auto* hizmet = ortam.kaynakDeposu.servisler().arsiv();
    return hizmet ? new YerelArsivBolumu(ortam, hizmet->arsiv) : nullptr;
}

YerelArsivBolumu::YerelArsivBolumu(const ArayuzOrtami& ortam, hizmet::YerelArsiv& arsiv)
    : ortam_(ortam)
    , arsiv_(arsiv)
{
    // Drawn before anything is read, so the card stands there with its loading row; izle() draws
    // it again once the archive has answered.
    yenile();
    kapsam_.baslat(izle());
}

void YerelArsivBolumu::yenile()
{
    QList<Oge> satirlar{
        saklamaSatiri(u"e-Tebligat bu bilgisayarda saklansın"_s, ArsivVerisi::tebligat),
        saklamaSatiri(u"Dosyalarım ve evraklar bu bilgisayarda saklansın"_s, ArsivVerisi::dosya)};
    if (!kullanilabilir_)
        satirlar << notKutusu(NotKutusu::Tur::uyari,
                              u"Anahtarlık kullanılamadığı için bu bilgisayarda veri saklanmıyor."_s);
    // "Not read yet" and "read, but empty" both give an empty list here. The row added below the
    // loop tells them apart by looking at kimlikler_ itself.
    const auto kimlikler = kimlikler_.value_or(QList<ArsivKimlikBilgisi>());
    for (const ArsivKimlikBilgisi& kimlik : kimlikler)
        satirlar << kimlikSatiri(kimlik);
    if (!kimlikler_)
        satirlar << yukleniyorSatiri(u"Saklanan veriler okunuyor…"_s);
    else if (kimlikler.isEmpty())
        satirlar << aciklama(u"Henüz saklanan veri yok."_s);
    satirlar << konumSatiri()
             << aciklama(
                    u"Veriler UYAP kimliğine (TC) göre ayrı ve şifreli saklanır; dosyalar yalnız Kovenar ile "
                    u"açılabilir. Başka bir e-imzayla bağlanınca önceki kişinin verisi gizlenir, silinmez. "
                    u"Hesaptan çıkış bu verileri silmez; “Hesabı sil” siler."_s);
    if (!kimlikler.isEmpty())
        satirlar << yatay(0, {dugme(u"Tümünü sil…"_s, [this] { kapsam_.baslat(tumunuSil()); },
                                    {.tur = DugmeTuru::tehlike})});
    goster(dikey(10, {baslik(u"Bu bilgisayarda saklanan veriler"_s), satirKarti(satirlar)}));
}

Oge YerelArsivBolumu::saklamaSatiri(const QString& yazi, ArsivVerisi veri)
{
    // Captures the kind by value, since the switch calls this long after saklamaSatiri() has
    // returned.
    const auto degisti = [this, veri](bool acik) { kapsam_.baslat(saklamaAyarla(veri, acik)); };
    return ayarSatiri(yazi, {}, anahtar(yazi, arsiv_.saklaniyor(veri), degisti));
}

Oge YerelArsivBolumu::kimlikSatiri(const ArsivKimlikBilgisi& kimlik)
{
    const QString tc = u"TC "_s + kimlik.tcMaske;
    const QString ad = kimlik.ad.value_or(QString());
    // The button keeps its own copy of the identity: izle() may replace kimlikler_ while the
    // button is still on the page.
    auto* sil = dugme(u"Sil…"_s, [this, kimlik] { kapsam_.baslat(kimlikSil(kimlik)); },
                      {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk});
    // The delete buttons of all rows read the same, so the masked number tells a screen reader
    // user whose data this one deletes.
    sil->setAccessibleName(u"Sil… "_s + tc);
    return yatay(
        16, {pay(dikey(2, {yatay(6, {metin(tc, Yazi::kucukKod)->sarma(),
                                     ad.isEmpty() ? nullptr : metin(ad)->tekSatir(),
                                     kimlik.etkin ? hapEtiket(u"Etkin"_s, basariRengi) : nullptr, esnek()}),
                           aciklama(ozetMetni(kimlik), Yazi::dipnot)})),
             sil});
}

Oge YerelArsivBolumu::konumSatiri()
{
    const auto klasoruGoster = [kok = arsiv_.kok()] {
        klasorHazirla(kok);
        klasordeGoster(kok);
    };
    return yatay(12, {metin(u"Konum"_s)->sarma(), esnek(),
                      metin(arsiv_.kok(), Yazi::kucukKod, ikincilMetinRengi)->ortadanKisalt()->secilebilir(),
                      dugme(u"Klasörü göster"_s, klasoruGoster, {.boy = Boy::kucuk})});
}

Gorev<void> YerelArsivBolumu::izle()
{
    // Before the first reading, so that nothing happens between the two.
    auto akis = arsiv_.degisiklikAkisi();
    // The first pass reads without waiting for a change; each later pass needs one from the
    // stream, and the loop ends when the stream does.
    do {
        kullanilabilir_ = co_await arsiv_.kullanilabilir();
        kimlikler_ = co_await arsiv_.kimlikler();
        yenile();
    } while (co_await akis.sonraki());
}

Gorev<void> YerelArsivBolumu::saklamaAyarla(ArsivVerisi veri, bool acik)
{
    // The settings are fetched, one flag is set and the whole is written back, so the choice for
    // the other kind of data is kept.
    auto ayarlar = arsiv_.ayarlar();
    (veri == ArsivVerisi::tebligat ? ayarlar.tebligat : ayarlar.dosya) = acik;
    arsiv_.ayarlariDegistir(ayarlar);
    // Switching on needs no question. Switching off has already been saved at this point; the
    // answer decides just about what was stored before, so "Hayır, kalsın" leaves the old data in
    // place with saving off.
    if (acik)
        co_return;
    const SayfaTutucu<OnaySayfasi> soru(new OnaySayfasi(
        this,
        u"Saklanan veriler de silinsin mi? Yeni veri saklanmayacak. Şimdiye dek saklananları da silebilirsiniz."_s,
        u"Sil"_s, u"Hayır, kalsın"_s));
    if (co_await soru->sor())
        co_await arsiv_.turuTemizle(veri);
}

// Takes the identity by value, because the coroutine is suspended during the question and a
// reference might not last that long.
Gorev<void> YerelArsivBolumu::kimlikSil(ArsivKimlikBilgisi kimlik)
{
    const QString soru =
        u"Bu kimliğin saklanan verileri silinsin mi? TC %1 için bu bilgisayardaki dosya, evrak ve "
        u"tebligat kayıtları kalıcı olarak silinir."_s.arg(kimlik.tcMaske);
    if (co_await onayAl(this, soru, u"Sil"_s))
        co_await arsiv_.kimlikSil(kimlik.klasor);
}

Gorev<void> YerelArsivBolumu::tumunuSil()
{
    if (!co_await onayAl(
            this,
            u"Bu bilgisayarda saklanan tüm veriler silinsin mi? Tüm kimliklerin dosya, evrak ve tebligat "
            u"kayıtları ve UDF belgelerinizin önceki hâlleri kalıcı olarak silinir."_s,
            u"Tümünü sil"_s))
        co_return;
    // What other programs were given lies outside the archive. Begun at once: she may leave the page.
    kapsam_.baslat(OnizlenenEvrak::eskiKopyalariSil());
    // Handed to kapsam_ like the task before it, so neither holds back the archive's deletion, the
    // one step awaited here.
    kapsam_.baslat(OncekiHaller::hepsiniSil(ortam_));
    co_await arsiv_.tumunuSil();
}

} // namespace kovenar::arayuz
