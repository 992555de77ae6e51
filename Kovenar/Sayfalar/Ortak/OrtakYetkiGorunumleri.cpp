/*
 * Draws the grants of a shared signature from OrtakYetkiModeli and turns clicks into calls on it.
 * Both widgets run the same loop: the model's degisti signal calls goster(), which hands a Bolge a
 * tuple of state and a builder for the rows. Nothing here stores a grant; a tick or a button calls
 * the model, and the screen follows when the state changes. Requests that may need a question take
 * along onaySayfasi(this), so the sheet opens over the widget that asked. The mesgul flag of the
 * one shared model disables the row controls of both widgets.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakYetkiGorunumleri.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

namespace kovenar::arayuz {

namespace {

Oge kisi(const QString& ad, const std::optional<QString>& eposta, bool bekliyor)
{
    // Beside the badge the name keeps its own width.
    Etiket* adi = metin(ad, Yazi::aciklama)->secilebilir();
    return pay(dikey(
        1, {bekliyor ? Oge(yatay(6, {adi->tekSatir(), hapEtiket(u"Onay bekliyor"_s, uyariRengi), esnek()}))
                     : adi->tekSatir(),
            eposta ? aciklama(*eposta, Yazi::dipnot)->tekSatir()->secilebilir() : nullptr}));
}

// What stands in the place of a list that has no rows to show.
template <class T>
QWidget* listeYerine(const std::optional<QList<T>>& liste, const std::optional<QString>& hata,
                     const QString& bos)
{
    // An error goes first: after a failed reading the model keeps the rows it had, and they would
    // otherwise look current.
    if (hata)
        return notKutusu(NotKutusu::Tur::hata, *hata);
    // No list and no error means that a reading has not answered yet.
    if (!liste)
        return yukleniyorSatiri(u"Yükleniyor…"_s);
    // nullptr tells the caller that there are rows, so after it `*liste` can be read without
    // another check.
    return liste->isEmpty() ? aciklama(bos) : nullptr;
}

} // namespace

VerdigimYetkilerGorunumu::VerdigimYetkilerGorunumu(OrtakYetkiModeli& model)
    : model_(model)
    , liste_(new Bolge)
{
    // formuKur() must come first: it creates eposta_, the two boxes, ver_ and mesaj_, which
    // goster() dereferences, and the form that the layout takes in.
    form_ = formuKur();
    setLayout(dikey(10, {baslik(u"Verdiğim yetkiler"_s, Yazi::aciklamaKalin), liste_, form_}));
    goster();
    connect(&model_, &OrtakYetkiModeli::degisti, this, &VerdigimYetkilerGorunumu::goster);
}

QWidget* VerdigimYetkilerGorunumu::formuKur()
{
    auto* alan = new EtiketliAlan(u"Kişi ekle (Kovenar e-postası)"_s, {}, u"meslektas@buro.example"_s);
    alan->setMaximumWidth(280);
    eposta_ = alan->alan();
    sorgu_ = onayKutusu(u"Sorgu"_s, true);
    imza_ = onayKutusu(u"İmza ve gönderim"_s, false);
    // Shared by the button and the Return key. Return also gets here while the button is disabled,
    // so formuGonder() checks the input itself.
    const auto ver = [this] { model_.yetkiVer(onaySayfasi(this)); };
    ver_ = dugme(u"Yetki ver"_s, ver, {.tur = DugmeTuru::birincil, .simge = u"person.badge.plus"_s});
    mesaj_ = new BolumMesajiGorunumu;

    // The lambdas below keep this reference and read it at the moment of the signal, so each
    // passes on the current values of the two fields it does not own. That holds as long as
    // durum() returns the model's own state and not a copy.
    const auto& hal = model_.durum();
    connect(eposta_, &QLineEdit::returnPressed, this, ver);
    // textEdited reports what the user types and, unlike textChanged, stays silent when goster()
    // calls setText().
    connect(eposta_, &QLineEdit::textEdited, this,
            [this, &hal](const QString& yazi) { model_.formAyarla(yazi, hal.yeniSorgu, hal.yeniImza); });
    // An assistive tool ticks without a click.
    connect(sorgu_, &QCheckBox::toggled, this,
            [this, &hal](bool acik) { model_.formAyarla(hal.yeniEposta, acik, hal.yeniImza); });
    connect(imza_, &QCheckBox::toggled, this,
            [this, &hal](bool acik) { model_.formAyarla(hal.yeniEposta, hal.yeniSorgu, acik); });
    return kutu(dikey(
        10, {bosluk(2),
             yatay(12, {pay(alan, 1000), hizala(yatay(12, {sorgu_, imza_, ver_}), Qt::AlignBottom), esnek()}),
             mesaj_,
             ipucuMetni(u"Kişi Kovenar üyesi olmalı ve e-postasını doğrulamış olmalıdır. İmza ve gönderim "
                        u"yetkisi sorguyu da kapsar."_s)}));
}

void VerdigimYetkilerGorunumu::goster()
{
    const auto& hal = model_.durum();
    // The tuple names what liste() and satir() read from the state; a field they come to use
    // belongs in it too. Of banaVerilen just the presence counts here, because the rows come from
    // yetkiler.
    liste_->goster(std::tuple(hal.kartSahibiOlabilir, hal.banaVerilen.has_value(), hal.banaVerilenHatasi,
                              hal.yetkiler, hal.yetkiHatasi, hal.mesgul),
                   [this] { return liste(); });
    form_->setVisible(hal.kartSahibiOlabilir);
    // While she types, the field already holds the text that comes back from the model. Setting it
    // again would throw the cursor to the end.
    if (eposta_->text() != hal.yeniEposta)
        eposta_->setText(hal.yeniEposta);
    // The boxes show more than the state holds, so their toggled signals must not write it back.
    // With yeniSorgu false and yeniImza true, sorgu_ appears ticked and disabled; unblocked, that
    // tick would store yeniSorgu as true. As it is, unticking imza_ shows sorgu_ empty again.
    const QSignalBlocker sorgu(sorgu_), imza(imza_);
    sorgu_->setChecked(hal.yeniSorgu || hal.yeniImza);
    sorgu_->setEnabled(!hal.yeniImza);
    imza_->setChecked(hal.yeniImza);
    ver_->setEnabled(model_.yetkiVerilebilir());
    mesaj_->ayarla(hal.mesaj);
}

QLayout* VerdigimYetkilerGorunumu::liste()
{
    const auto& hal = model_.durum();
    // Without the server's answer nobody knows who she is.
    if (!hal.kartSahibiOlabilir && !hal.banaVerilen)
        return dikey(0, {listeYerine(hal.banaVerilen, hal.banaVerilenHatasi, {})});
    if (!hal.kartSahibiOlabilir)
        return dikey(0, {aciklama(u"Yetki vermek için önce e-posta adresinizi doğrulayın."_s)});
    auto* ipucu = ipucuMetni(
        u"Sorgu: UYAP'ta dosya, safahat ve evrak görüntüleme. İmza ve gönderim: sizin adınıza imza atıp "
        u"UYAP'a talep ve evrak gönderme, harç ödeme, ücretli sorgu yapma, UYAP'ı kendi bilgisayarında açma "
        u"— "
        u"yetkili kişi her işlemi kendi onayıyla "
        u"yapar; hukuki sorumluluk sizde kalır. Yetkiyi kaldırdığınızda en geç 5 dakikada geçersiz olur. "
        u"Asistan bağlantısı imza yetkisini hiçbir zaman kullanamaz."_s);
    // A non-null `yerine` stands for an error, a wait or an empty list. Past this check yetkiler
    // has a value and at least one row.
    if (auto* yerine = listeYerine(hal.yetkiler, hal.yetkiHatasi, u"Henüz kimseye yetki vermediniz."_s))
        return dikey(10, {ipucu, yerine});
    QList<QList<Oge>> satirlar;
    for (const auto& yetki : *hal.yetkiler)
        satirlar << satir(yetki);
    return dikey(
        10, {ipucu, tablo({u"Kişi"_s, u"Rol"_s, u"Sorgu"_s, u"İmza ve gönderim"_s, u"Uzaktan"_s}, satirlar)});
}

QList<Oge> VerdigimYetkilerGorunumu::satir(const OrtakYetkiSatiri& yetki)
{
    // The boxes have no text of their own, so the accessible name joins the person and the right.
    const auto kutucuk = [&](const QString& ad, bool secili, bool etkin, std::function<void(bool)> istendi) {
        auto* yeni = istekKutusu(onayKutusu({}, secili), etkin && !model_.durum().mesgul, std::move(istendi));
        yeni->setAccessibleName(yetki.gorunenAd() + ad);
        return yeni;
    };
    // The returned handler copies the row and the field: it runs after satir() has returned, when
    // the list that `yetki` refers into may have been replaced.
    const auto degistir = [&](OrtakYetkiAlani alan) {
        return [this, yetki, alan](bool yeni) { model_.yetkiDegistir(yetki, alan, yeni, onaySayfasi(this)); };
    };
    auto* sorgu = kutucuk(u" sorgu yetkisi"_s, yetki.sorgu, true, degistir(OrtakYetkiAlani::sorgu));
    auto* imza = kutucuk(u" imza yetkisi"_s, yetki.imza, true, degistir(OrtakYetkiAlani::imza));
    // Remote use can be ticked just while herhangiYetki() holds, and uzagiYaz() checks the same
    // again before it sends.
    auto* uzak = kutucuk(u" uzaktan kullanım"_s, yetki.uzak, yetki.herhangiYetki(), [this, yetki](bool yeni) {
        model_.uzakKullanimiDegistir(yetki, yeni, onaySayfasi(this));
    });
    ipucuVer(uzak, u"Bulut üzerinden, büro dışından kullanım"_s);
    // The address gets its own line only when the person has an `ad`. The waiting badge needs a
    // right as well, so a row without rights shows none.
    return {kisi(yetki.gorunenAd(), yetki.ad ? std::optional(yetki.eposta) : std::nullopt,
                 yetki.herhangiYetki() && yetki.bekliyorMu()),
            aciklama(yetki.rolMetni())->sarma(), sorgu, imza, uzak};
}

BanaVerilenYetkilerGorunumu::BanaVerilenYetkilerGorunumu(OrtakYetkiModeli& model)
    : model_(model)
    , mesaj_(new BolumMesajiGorunumu)
    , liste_(new Bolge)
{
    setLayout(dikey(10, {baslik(u"Bana verilen yetkiler"_s, Yazi::aciklamaKalin), mesaj_, liste_,
                         ipucuMetni(u"Yeni verilen yetki siz kabul edene kadar kullanılamaz. Kabul ettiğiniz "
                                    u"yetkilerle, kart sahibinin istasyonuna bağlı bir bilgisayardan UYAP "
                                    u"işlemi yapabilirsiniz."_s)}));
    goster();
    connect(&model_, &OrtakYetkiModeli::degisti, this, &BanaVerilenYetkilerGorunumu::goster);
}

void BanaVerilenYetkilerGorunumu::goster()
{
    const auto& hal = model_.durum();
    // A card owner sees it under the form.
    mesaj_->ayarla(hal.kartSahibiOlabilir ? std::nullopt : hal.mesaj);
    // Here the rows are built from banaVerilen itself, so the whole list is in the tuple, not just
    // its presence.
    liste_->goster(std::tuple(hal.banaVerilen, hal.banaVerilenHatasi, hal.mesgul),
                   [this] { return liste(); });
}

QLayout* BanaVerilenYetkilerGorunumu::liste()
{
    const auto& hal = model_.durum();
    if (auto* yerine = listeYerine(hal.banaVerilen, hal.banaVerilenHatasi,
                                   u"Size henüz kimse e-imza yetkisi vermedi."_s))
        return dikey(0, {yerine});
    QList<QList<Oge>> satirlar;
    for (const auto& yetki : *hal.banaVerilen)
        satirlar.append(
            {kisi(yetki.gorunenAd(), yetki.sahipAd ? yetki.sahipEposta : std::nullopt, yetki.bekliyorMu()),
             metin(yetki.yetkiMetni(), Yazi::aciklama)->sarma(), eylemler(yetki)});
    return tablo({u"Kart sahibi"_s, u"Yetki"_s, {}}, satirlar);
}

// Offers one button for a grant in force and two for one that waits. Leaving and rejecting share
// `birak`, since reddetVeyaAyril() picks the question by the state of the grant; accepting goes to
// kabulEt() without a question.
QLayout* BanaVerilenYetkilerGorunumu::eylemler(const OrtakVerilenYetki& yetki)
{
    const bool etkin = !model_.durum().mesgul;
    const QString ad = yetki.gorunenAd();
    const auto birak = [this, yetki] { model_.reddetVeyaAyril(yetki, onaySayfasi(this)); };
    if (!yetki.bekliyorMu())
        return yatay(6, {kucukDugme(u"Yetkiyi bırak"_s, u"rectangle.portrait.and.arrow.right"_s,
                                    DugmeTuru::tehlike, etkin, birak, ad)});
    const auto kabul = [this, yetki] { model_.kabulEt(yetki); };
    return yatay(6, {kucukDugme(u"Kabul et"_s, u"checkmark"_s, DugmeTuru::birincil, etkin, kabul, ad),
                     kucukDugme(u"Reddet"_s, u"xmark"_s, DugmeTuru::tehlike, etkin, birak, ad)});
}

// bekleyenVar is read once, so the order stays as built even when the last waiting grant is
// answered. The widgets are created without a parent; Qt gives them one when the layout is set on
// a widget.
QLayout* ortakYetkiGorunumleri(OrtakYetkiModeli& model, bool bekleyenVar)
{
    QWidget* verdigim = new VerdigimYetkilerGorunumu(model);
    QWidget* verilen = new BanaVerilenYetkilerGorunumu(model);
    return dikey(16, {bekleyenVar ? verilen : verdigim, ayirici(), bekleyenVar ? verdigim : verilen});
}

} // namespace kovenar::arayuz
