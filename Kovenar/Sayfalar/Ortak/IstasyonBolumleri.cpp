/*
 * Shows the station's own page and keeps it in step with OrtakImzaModeli. The constructor lays out
 * four cards once; after that goster() runs on each degisti signal, reads the station and the
 * running state from the model and refills the Bolge parts. Buttons and switches that change the
 * station call the model, and the change shows up here with the next degisti. Each Bolge gets a
 * tuple of values beside its builder, so a value newly used in a builder belongs in its tuple as
 * well.
 */
#include "Kovenar/Sayfalar/Ortak/IstasyonBolumleri.h"

#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikListesi.h"
#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"
#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::arayuz {

namespace {

// Used for the row and for the comparison in gorunenler(), so both see the same text.
QString sonGorulme(const OrtakCihaz& cihaz)
{
    return u"son: "_s + tarihMetni(cihaz.sonGorulme.value_or(JSONDegeri()));
}

// A computer's last contact moves with every call; the screen shows only its minute.
QStringList gorunenler(const QList<OrtakCihaz>& cihazlar)
{
    // Four entries a computer, with an empty one for a missing source: two computers give eight
    // strings, and a value can't slide into its neighbour's place.
    QStringList yazilar;
    for (const auto& cihaz : cihazlar)
        yazilar << cihaz.id << cihaz.ad << cihaz.kaynak.value_or(QString()) << sonGorulme(cihaz);
    return yazilar;
}

} // namespace

// Members are initialised in the order of the class declaration, not of this list: kod_ and
// kodNotu_ must stay declared before kodBlogu_, which is built around them.
IstasyonBolumleri::IstasyonBolumleri(const ArayuzOrtami& ortam, OrtakImzaModeli& model)
    : depo_(ortam.kaynakDeposu)
    , model_(model)
    , durum_(new Bolge)
    , eylemler_(new Bolge)
    , kod_(etiketMetni({}, metinRengi, 22)->sarma()->secilebilir())
    , kodNotu_(ipucuMetni({}))
    , kodBlogu_(kutu(cubuklu(dikey(4, {kod_, kodNotu_}))))
    , bulut_(new Bolge)
    , cihazlar_(new Bolge)
{
    setLayout(dikey(
        16,
        {bolumKarti(
             u"server.rack"_s, u"İstasyon"_s,
             u"E-imza kartı bu bilgisayarda. Bağlı bilgisayarların UYAP ve imza istekleri buradan geçer; "
             u"bu bilgisayar ve Kovenar açık kalmalıdır."_s,
             dikey(12, {durum_, eylemler_, kodBlogu_})),
         bolumKarti(
             u"cloud"_s, u"Bulut üzerinden erişim"_s,
             u"Büro dışındaki bilgisayarlar istasyonu Kovenar sunucusu üzerinden kullanır; port açmanız ya "
             u"da VPN gerekmez. Kanal uçtan uca şifreli kalır, sunucu içeriği okuyamaz. UYAP penceresi "
             u"uzaktan açılamaz."_s,
             dikey(0, {bulut_})),
         bolumKarti(
             u"checklist"_s, u"Bu bilgisayar istasyona hazır mı?"_s,
             u"Bağlı bilgisayarların ulaşabilmesi için bilgisayar uyanık kalmalı. Dizüstü bilgisayarın "
             u"kapağı kapanırsa bilgisayar uyur."_s,
             dikey(0, {new IstasyonHazirlikListesi(ortam, model_.hazirlik, true)})),
         bolumKarti(
             u"person.2"_s, u"Bağlı bilgisayarlar"_s,
             u"Kaldırılan bilgisayar bu e-imzayı bir daha kullanamaz; yeniden bağlanması için yeni kod "
             u"gerekir."_s,
             dikey(0, {cihazlar_}))}));
    haberOlsun(kodBlogu_);
    // Runs after setLayout() has given the parts a parent; setVisible(true) on a block without one
    // would open it as a window of its own.
    goster();
    connect(&model_, &OrtakImzaModeli::degisti, this, &IstasyonBolumleri::goster);
}

// Compares account ids, not names. durum() uses the result for its warning, bulut() to lock its
// two switches.
bool IstasyonBolumleri::baskasinin(const OrtakIstasyonBilgisi& ist) const
{
    return ist.sahipId != depo_.hesap().kullaniciId;
}

void IstasyonBolumleri::goster()
{
    const auto ist = model_.istasyon();
    // Without a station the parts keep what they last showed.
    if (!ist)
        return;
    const auto& hal = model_.durum();
    // baskasinin() is in the tuple because the signed-in account decides about the warning, and
    // `ist` alone doesn't tell it.
    durum_->goster(std::tuple(ist->dinliyor, ist->sahipAd, ist->adresler, ist->pinVar, baskasinin(*ist)),
                   [&] { return durum(*ist); });
    eylemler_->goster(std::tuple(ist->dinliyor, hal.mesgul), [&] { return eylemler(ist->dinliyor); });
    // Read before setText() overwrites it; the comparison below needs the old code.
    const QString oncekiKod = kod_->text();
    kod_->setText(hal.kod ? hal.kod->kod : QString());
    kodNotu_->setText(
        u"Bağlanacak bilgisayarda bu kodu ve yukarıdaki adresi girin. %1 dk geçerli, bir kez kullanılır."_s
            .arg(hal.kodDakikasi));
    // Must come before setVisible(): isVisible() still tells the old state here. A code that
    // replaces another in the open block gets haberVer(); the first code finds the block hidden
    // and passes by.
    if (hal.kod && kodBlogu_->isVisible() && kod_->text() != oncekiKod)
        haberVer(kodBlogu_);
    kodBlogu_->setVisible(hal.kod.has_value());
    // `mesgul` is part of this tuple and the next because the switches and the remove buttons are
    // disabled while the model is busy.
    bulut_->goster(std::tuple(ist->bulut, ist->bulutAdres, ist->uzakOnay, baskasinin(*ist), hal.mesgul),
                   [&] { return bulut(*ist); });
    cihazlar_->goster(std::tuple(gorunenler(ist->cihazlar), hal.mesgul),
                      [&] { return cihazlar(ist->cihazlar); });
}

// The texts are all prepared first, also the warning about another account, which is used only if
// baskasinin() says so; otherwise nullptr takes its place.
QLayout* IstasyonBolumleri::durum(const OrtakIstasyonBilgisi& ist) const
{
    const QString kapi = ist.dinliyor ? u"Açık"_s : u"Kapı açılamadı (port kullanımda olabilir)"_s;
    const QString pin =
        ist.pinVar ? u"Var"_s : u"Yok — e-İmza ekranında PIN'i kaydedin; yoksa uzaktan imza atılamaz"_s;
    const QString yabanci =
        u"Bu istasyon başka bir hesapla (%1) açılmış. Ayarları yalnız o hesap değiştirebilir."_s.arg(
            ist.sahipAd);
    return dikey(12, {dikey(0, {bilgiSatiri(u"Durum"_s, kapi, ist.dinliyor),
                                bilgiSatiri(u"Kart sahibi"_s, ist.sahipAd.isEmpty() ? u"—"_s : ist.sahipAd),
                                bilgiSatiri(u"Adres"_s, ist.adresler.isEmpty() ? u"Ağ bağlantısı yok"_s
                                                                               : ist.adresler.join(u" · ")),
                                bilgiSatiri(u"Kayıtlı PIN"_s, pin, ist.pinVar)}),
                      baskasinin(ist) ? notKutusu(NotKutusu::Tur::uyari, yabanci) : nullptr});
}

// A pairing code needs a station that listens. Closing needs just an idle model, so a station
// whose port could not be opened can still be closed.
QLayout* IstasyonBolumleri::eylemler(bool dinliyor)
{
    const bool bosta = !model_.durum().mesgul;
    return yatay(8, {kucukDugme(u"Eşleştirme kodu üret"_s, u"key"_s, DugmeTuru::birincil, bosta && dinliyor,
                                [this] { model_.eslesmeKoduUret(); }),
                     kucukDugme(u"İstasyonu kapat"_s, u"power"_s, DugmeTuru::tehlike, bosta,
                                [this] { model_.istasyonKapat(onaySayfasi(this)); })});
}

// With cloud access off the switch row is the whole result; address and approval box follow only
// when it is on.
QLayout* IstasyonBolumleri::bulut(const OrtakIstasyonBilgisi& ist)
{
    const bool etkin = !model_.durum().mesgul && !baskasinin(ist);
    const QString ad = u"Bulut üzerinden de erişilsin"_s;
    // bulutAyarla() takes two settings. This switch fills the first and leaves the second empty,
    // the approval box below does the reverse, so neither passes a value for the other.
    auto* erisim = yatay(
        10, {istekKutusu(anahtar(ad, ist.bulut), etkin, [this](bool acik) { model_.bulutAyarla(acik, {}); }),
             pay(metin(ad, Yazi::aciklama))});
    if (!ist.bulut)
        return erisim;
    // The address is copied into the lambda, since the click may come when the object behind `ist`
    // is gone.
    auto* kopyala = kucukDugme(u"Kopyala"_s, u"doc.on.doc"_s, DugmeTuru::duz, true,
                               [adres = ist.bulutAdres] { panoyaYaz(adres); });
    auto* onay = istekKutusu(onayKutusu(u"Uzaktan imzada onay iste"_s, ist.uzakOnay), etkin,
                             [this](bool acik) { model_.bulutAyarla({}, acik); });
    return dikey(
        12,
        {erisim,
         dikey(2, {yatay(8, {pay(bilgiSatiri(u"Bulut adresi"_s, ist.bulutAdres)), kopyala}),
                   ipucuMetni(u"Uzaktaki bilgisayar bu adresi ve eşleştirme kodunu girer. Kişiye Hesabım'da "
                              u"“Uzaktan” yetkisi de verilmiş olmalı."_s)}),
         dikey(2, {onay, ipucuMetni(u"Açıksa bulut üzerinden gelen her imza işi bu bilgisayarda onay ister; "
                                    u"60 saniye içinde onaylanmazsa iş başlamaz. Yalnız imza sorulur: "
                                    u"gönderim, harç ödemesi ve ücretli sorgu sorulmadan yapılır."_s)})});
}

// Each remove button keeps its own copy of `cihaz`, because `liste` need not outlive this call.
// The model also gets onaySayfasi(this) with the removal.
QLayout* IstasyonBolumleri::cihazlar(const QList<OrtakCihaz>& liste)
{
    if (liste.isEmpty())
        return dikey(0, {aciklama(u"Henüz bağlı bilgisayar yok."_s)});
    QList<Oge> satirlar;
    for (const auto& cihaz : liste) {
        // May be empty, like `dogrulama`; the row then gets nullptr in that place.
        const auto kaynak = cihaz.kaynakEtiketi();
        satirlar << yatay(
            10, {pay(metin(cihaz.ad, Yazi::aciklama)->tekSatir()),
                 cihaz.dogrulama ? aciklama(u"Doğrulama no. "_s + *cihaz.dogrulama)->sarma() : nullptr,
                 kaynak ? etiketMetni(*kaynak, ikincilMetinRengi, 10)->sarma() : nullptr,
                 aciklama(sonGorulme(cihaz))->sarma(),
                 kucukDugme(
                     u"Kaldır"_s, u"minus.circle"_s, DugmeTuru::tehlike, !model_.durum().mesgul,
                     [this, cihaz] { model_.cihazKaldir(cihaz, onaySayfasi(this)); }, cihaz.ad)});
    }
    return cizgiliListe(satirlar);
}

} // namespace kovenar::arayuz
