/*
 * Builds what is shown for the special states of the application. ozelDurumEkrani picks a full
 * page by the kind of state; the three pages share the layout of ozelEkranDuzeni and differ in
 * text and in the action they offer. The fourth kind has no page of its own, only a card that the
 * status page places among its content. The pages don't close themselves: their buttons only call
 * the model or the updater.
 */
#include "Kovenar/Sayfalar/Durum/OzelEkranlar.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

// The content stands above the window's middle.
QLayout* ozelEkranDuzeni(const QString& simge, const QString& yazi, const QString& ek, Oge icerik)
{
    auto* ileti = kutu(
        dikey(18, {ortada(simgeGorunumu(simge, 44, markaRengi, zeminRengi)),
                   baslik(yazi, Yazi::sayfaBasligi)->ortala(), aciklama(ek, Yazi::govde)->ortala(), icerik}));
    ileti->setMaximumWidth(480);
    // One spring stands above the message and two below it, which is what lifts it over the
    // middle.
    auto* sutun = dikey(0, {ortada(new Logo(20, false, true)), esnek(24),
                            yatay(0, {esnek(), pay(ileti, 1000), esnek()}), esnek(24), esnek()});
    // The scrolling area keeps the button within reach when the window is lower than the content.
    return dikey(0, {pay(new KaydirmaAlani(zemin(zeminRengi, kenarli({32, 36, 32, 0}, sutun))))});
}

} // namespace

EskiAracEkrani::EskiAracEkrani(const ArayuzOrtami& ortam, const QString& ad)
    : ortam_(ortam)
    , dugme_(birincilDugme(u"Yeniden dene"_s, [this] { yenidenDene(); }))
{
    setLayout(ozelEkranDuzeni(
        u"exclamationmark.triangle"_s, u"Eski Kovenar Aracı çalışıyor"_s,
        u"Bu bilgisayarda "_s + ad +
            u" açık. Yerini bu uygulama aldı; ikisi aynı UYAP oturumunu kullanamaz."_s,
        yonergeKutusu(YonergeKutusu::Ton::uyari, u"Ne yapmalıyım?"_s, {},
                      {u"Bildirim alanındaki eski Araç simgesine tıklayıp “Çık”ı seçin."_s,
                       u"Eski Aracı bilgisayardan kaldırın."_s, u"Aşağıdaki “Yeniden dene”ye basın."_s},
                      dugme_)));
}

// The button is marked busy before the task starts, and dene frees it when the retry has come
// back.
void EskiAracEkrani::yenidenDene()
{
    dugme_->mesgulAyarla(true);
    kapsam_.baslat(dene());
}

Gorev<void> EskiAracEkrani::dene()
{
    co_await ortam_.model.baslatmayiYenidenDene();
    // The page may still be standing after the retry, so the button has to be usable again.
    dugme_->mesgulAyarla(false);
}

GuncellemeGerekliEkrani::GuncellemeGerekliEkrani(const ArayuzOrtami& ortam, const QString& enDusukSurum)
    : ortam_(ortam)
{
    setLayout(ozelEkranDuzeni(
        u"arrow.down.circle"_s, u"Güncelleme gerekli"_s,
        u"Kovenar'ın bu sürümü (%1) artık desteklenmiyor. UYAP ve e-imza işlemleri için en az %2 sürümü gerekiyor."_s
            .arg(uygulamaSurumu(), enDusukSurum),
        dikey(18, {hata_,
                   ortada(birincilDugme(u"Şimdi güncelle"_s, [this] { ortam_.guncelleyici.guncelle(); }))})));
    connect(&ortam_.guncelleyici, &Guncelleyici::degisti, this, &GuncellemeGerekliEkrani::goster);
    // The signal tells only of later changes; an error the updater already holds would otherwise
    // stay unseen.
    goster();
}

void GuncellemeGerekliEkrani::goster()
{
    const auto& hata = ortam_.guncelleyici.hata();
    hata_->goster(dikey(0, {hata ? metin(*hata, Yazi::aciklama, uyariYazisi)->ortala() : nullptr}));
    // A hidden widget takes no room in a layout, so without an error there is no gap above the
    // button.
    hata_->setVisible(hata.has_value());
}

// The lambda binds the model itself and not `ortam`, which this page doesn't keep and which may be
// gone when the button is clicked.
BaglantiKaldirildiEkrani::BaglantiKaldirildiEkrani(const ArayuzOrtami& ortam)
{
    setLayout(ozelEkranDuzeni(
        u"laptopcomputer.slash"_s, u"Bu bilgisayarın bağlantısı kaldırıldı"_s,
        u"Bu bilgisayar Kovenar hesabınızdan kaldırıldı. Kullanmaya devam etmek için yeniden giriş yapın."_s,
        ortada(birincilDugme(u"Hesabımla giriş yap"_s,
                             [&model = ortam.model] { model.bilesenYenidenBaglan(Bilesen::hesap); }))));
}

QWidget* baskaBilgisayardaEtkinKarti(UygulamaModeli& model, const QString& cihazAd)
{
    // Without a device name the sentence falls back to a general phrase, so no empty quotation
    // marks appear.
    const QString nerede =
        cihazAd.isEmpty() ? u"Başka bir bilgisayarda"_s : u"“"_s + cihazAd + u"” üzerinde"_s;
    QString tanim = nerede + u" açıldı. Kovenar aynı anda tek bilgisayarda çalışır; burada etkin "
                             u"yaparsanız diğerinin bağlantısı kapanır."_s;
    if (model.eimza->ortakIstemci)
        tanim += u" Ortak e-İmza istasyonunuz bu bağlantıyı kullanıyorsa onu geri alır."_s;
    // The request goes to the `rele` component, and the button's busy state is read from that same
    // component. It is read once, here, so the card has to be built anew to show a change.
    const auto etkinYap = [&model] { model.bilesenEyleminiUygula(Bilesen::rele, BilesenEylemi::etkinYap); };
    return kartYuzeyi(
        yatay(14, {simgeGorunumu(u"laptopcomputer.and.arrow.down"_s, 24, uyariRengi),
                   pay(dikey(4, {baslik(u"Bu hesap başka bir bilgisayarda etkin"_s), aciklama(tanim)})),
                   dugme(u"Bu bilgisayarı etkin yap"_s, etkinYap,
                         {.tur = DugmeTuru::birincil,
                          .mesgul = model.mesgulBilesenler->contains(Bilesen::rele)})}),
        uyariRengi);
}

QWidget* ozelDurumEkrani(const ArayuzOrtami& ortam, const OzelDurum& durum)
{
    // `metin` means something different for each kind: the name of the running program, the lowest
    // version that is accepted, or, on the status page's card, the name of the other computer. The
    // new widget has no parent, so the caller has to take it over.
    switch (durum.tur) {
    case OzelDurum::Tur::eskiAracCalisiyor:
        return new EskiAracEkrani(ortam, durum.metin);
    case OzelDurum::Tur::guncellemeGerekli:
        return new GuncellemeGerekliEkrani(ortam, durum.metin);
    case OzelDurum::Tur::baglantiKaldirildi:
        return new BaglantiKaldirildiEkrani(ortam);
    case OzelDurum::Tur::baskaBilgisayardaEtkin:
        break;
    }
    return nullptr;
}

} // namespace kovenar::arayuz
