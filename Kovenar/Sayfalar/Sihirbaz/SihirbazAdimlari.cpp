/*
 * Builds the steps of the setup wizard. SihirbazAdimDuzeni lays out heading, content and action
 * once; a step fills the two regions through icerikGoster() and eylemGoster(). A step that follows
 * the model calls basla() at the end of its constructor, which records whether it is done, listens
 * for degisti and draws. From then on a model change either redraws the step or, at the moment it
 * becomes done, moves the wizard on. The connect buttons start the work in the model and do not
 * wait for it; the result comes back as such a change.
 */
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazAdimlari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Pencere/Tepsi.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/OturumAcilisi.h"
#include "Kovenar/Sayfalar/Asistan/AsistanSatiri.h"
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"
#include "Kovenar/Sayfalar/Hesap/TurSecimiEkrani.h"
#include "Kovenar/Sayfalar/Kart/SertifikaYonergesi.h"
#include "Kovenar/Sayfalar/Uyap/UyapYonergeleri.h"

namespace kovenar::arayuz {

namespace {

QWidget* tamamSatiri(const QString& yazi)
{
    return kartYuzeyi(
        yatay(10, {ustte(simgeGorunumu(u"checkmark.circle.fill"_s, 20, basariRengi)), pay(baslik(yazi))}));
}

} // namespace

SihirbazAdimDuzeni::SihirbazAdimDuzeni(const ArayuzOrtami& ortam, SihirbazAdimi adim,
                                       const Basliklar& basliklar)
    : ortam_(ortam)
    , model_(ortam.model)
    , adim_(adim)
{
    // Without atlanabilir this stays nullptr, and the row has just the stretch and the action.
    auto* atla = basliklar.atlanabilir ? dugme(u"Bu adımı atla"_s, [this] { model_.adimiAtla(); },
                                               {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk})
                                       : nullptr;
    if (atla)
        atla->setProperty("renk", u"ikincil"_s);
    // Fixed keeps the action as wide as its content, so the stretch before it takes the rest.
    eylem_->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
    setLayout(dikey(22, {dikey(8, {baslik(basliklar.baslik, Yazi::sayfaBasligi),
                                   aciklama(basliklar.aciklama, Yazi::govde)}),
                         icerik_, yatay(16, {atla, esnek(), eylem_})}));
}

// Called from the derived constructors, because tamam() and goster() are theirs: during the base
// constructor a virtual call would not reach them. tamamdi_ is set before listening, so a step
// that is done from the start does not count as just finished and waits for a click.
void SihirbazAdimDuzeni::basla()
{
    tamamdi_ = tamam();
    connect(&model_, &UygulamaModeli::degisti, this, &SihirbazAdimDuzeni::degisti);
    goster();
}

void SihirbazAdimDuzeni::degisti()
{
    const bool simdi = tamam();
    // exchange() stores the new value and returns the old one, so the wizard moves on at the
    // change from false to true. It stands first in the condition so that tamamdi_ is kept up to
    // date even while another step is open; a step finished in that time is just redrawn.
    if (!std::exchange(tamamdi_, simdi) && simdi && *model_.sihirbazAdimi == adim_)
        model_.sonrakiAdim();
    else
        goster();
}

void SihirbazAdimDuzeni::icerikGoster(const Oge& icerik)
{
    icerik_->goster(dikey(0, {icerik}));
}

void SihirbazAdimDuzeni::eylemGoster(const Oge& eylem)
{
    eylem_->goster(dikey(0, {eylem}));
}

QWidget* SihirbazAdimDuzeni::devamDugmesi()
{
    return birincilDugme(u"Devam"_s, [this] { model_.sonrakiAdim(); });
}

GirisAdimi::GirisAdimi(const ArayuzOrtami& ortam)
    : SihirbazAdimDuzeni(ortam, SihirbazAdimi::giris,
                         {u"Hesabınızla giriş yapın"_s,
                          u"Kovenar hesabınızla giriş yapın ya da ücretsiz hesap oluşturun."_s})
{
    basla();
}

// An account without hesapTuru is signed in but not done: the step asks for the type before it
// counts as finished.
GirisAdimi::Icerik GirisAdimi::icerik() const
{
    const auto& hesap = *model_.hesap;
    return !hesap ? Icerik::giris : hesap->hesapTuru ? Icerik::tamam : Icerik::tur;
}

bool GirisAdimi::tamam() const
{
    return icerik() == Icerik::tamam;
}

void GirisAdimi::goster()
{
    // The forms keep what is typed.
    if (gosterilen_ == icerik())
        return;
    gosterilen_ = icerik();
    switch (*gosterilen_) {
    case Icerik::giris:
        icerikGoster(new GirisEkrani(ortam_));
        break;
    case Icerik::tur:
        icerikGoster(new TurSecimiEkrani(ortam_));
        break;
    case Icerik::tamam:
        // icerik() returns tamam just when hesap is set, so the address can be read here.
        icerikGoster(tamamSatiri((*model_.hesap)->eposta + u" ile giriş yapıldı."_s));
        break;
    }
    eylemGoster(tamam() ? devamDugmesi() : nullptr);
}

UyapAdimi::UyapAdimi(const ArayuzOrtami& ortam)
    : SihirbazAdimDuzeni(ortam, SihirbazAdimi::uyap,
                         {u"UYAP'a bağlanın"_s,
                          u"UYAP'a e-imzanızla bağlanırsınız. Dosyalarınız, tebligatlarınız "
                          u"ve takviminiz böylece eşitlenir."_s})
{
    basla();
}

bool UyapAdimi::tamam() const
{
    return model_.bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
}

// Redrawn at a model change that does not move the wizard on, since the card, the running
// connection and the last error all come from the model.
void UyapAdimi::goster()
{
    if (tamam()) {
        icerikGoster(tamamSatiri(u"UYAP'a bağlandınız."_s));
        eylemGoster(devamDugmesi());
        return;
    }
    const bool kartTakili = model_.kartTakili();
    const bool mesgul = model_.mesgulBilesenler->contains(Bilesen::uyapAvukat);
    const auto& hata = *model_.uyapHatasi;
    icerikGoster(dikey(
        14, {kartSatiri(kartTakili), sertifikaYonergesi(model_), hata ? uyapHataYonergesi(*hata) : nullptr}));
    // The button needs an inserted card. Once its request has made uyapAvukat `bagli`, degisti()
    // takes the wizard to the next step.
    eylemGoster(yatay(
        10, {mesgul ? aciklama(u"Bağlanıyor"_s)->sarma() : nullptr,
             birincilDugme(u"UYAP'a bağlan"_s, [this] { model_.bilesenYenidenBaglan(Bilesen::uyapAvukat); },
                           {.etkin = kartTakili, .mesgul = mesgul})}));
}

// Two facts are shown apart: the mark and its colour follow the connection of eimza, the text
// follows the card. A card that is in but not connected reads "Kart takılı" beside the plain card
// symbol. kartSorunu, if set, replaces the request to insert the card and is seen just while no
// card is in.
QWidget* UyapAdimi::kartSatiri(bool kartTakili) const
{
    const bool iyi = model_.bilesenDurumu(Bilesen::eimza).durum == BaglantiDurumu::bagli;
    const QString yok = model_.eimza->kartSorunu.value_or(u"e-İmza kartınızı takın"_s);
    return kartYuzeyi(
        yatay(14, {simgeGorunumu(iyi ? u"checkmark.circle.fill"_s : u"creditcard"_s, 28,
                                 iyi ? basariRengi : markaRengi),
                   pay(dikey(4, {durumOlsun(baslik(kartTakili ? u"Kart takılı"_s : yok)),
                                 kartTakili ? nullptr : beklemeGostergesi(u"Kart bekleniyor"_s)}))}));
}

VatandasAdimi::VatandasAdimi(const ArayuzOrtami& ortam)
    : SihirbazAdimDuzeni(
          ortam, SihirbazAdimi::vatandas,
          {u"e-Devlet ile UYAP Vatandaş'a bağlanın"_s,
           u"Kendi dava, icra ve arabuluculuk dosyalarınızı görmek için e-Devlet şifrenizle giriş "
           u"yapın. Şifreniz Kovenar'a gelmez."_s})
{
    basla();
}

bool VatandasAdimi::tamam() const
{
    return model_.bilesenDurumu(Bilesen::uyapVatandas).durum == BaglantiDurumu::bagli;
}

void VatandasAdimi::goster()
{
    const bool mesgul = model_.mesgulBilesenler->contains(Bilesen::uyapVatandas);
    if (tamam()) {
        icerikGoster(tamamSatiri(u"UYAP Vatandaş'a bağlandınız."_s));
        eylemGoster(devamDugmesi());
        return;
    }
    icerikGoster(mesgul ? beklemeGostergesi(u"Açılan e-Devlet penceresinde girişiniz bekleniyor"_s)
                        : nullptr);
    // mesgul switches the button off, so a second sign-in cannot be started from here while the
    // first is waited for.
    eylemGoster(birincilDugme(u"e-Devlet ile bağlan"_s,
                              [this] { model_.bilesenYenidenBaglan(Bilesen::uyapVatandas); },
                              {.etkin = !mesgul}));
}

YapayZekaAdimi::YapayZekaAdimi(const ArayuzOrtami& ortam)
    : SihirbazAdimDuzeni(
          ortam, SihirbazAdimi::yapayZeka,
          {u"Yapay zekânızı bağlayın"_s,
           u"Kovenar'ı kullandığınız asistana ekleyin. Diğer seçenekler Asistanlar ekranında."_s})
{
    // This step does not call basla(), so model changes neither redraw it nor move it on; the user
    // goes on with the button.
    icerikGoster(
        asistanKarti(ortam, {AsistanTuru::claude, AsistanTuru::chatgpt, AsistanTuru::claudeCode}, true));
    eylemGoster(devamDugmesi());
}

HazirAdimi::HazirAdimi(const ArayuzOrtami& ortam)
    : SihirbazAdimDuzeni(ortam, SihirbazAdimi::hazir,
                         {u"Kovenar hazır"_s,
                          // Some desktops have no such place.
                          (tepsiVar() ? u"Kovenar bildirim alanında çalışır. "_s : QString()) +
                              u"Pencereyi kapatsanız da bağlantılarınız açık kalır."_s,
                          false})
{
    // Set once and not in goster(), because the button does not depend on the model.
    eylemGoster(birincilDugme(u"Kovenar'ı kullanmaya başla"_s, [this] { kullanmayaBasla(); }));
    basla();
}

void HazirAdimi::goster()
{
    // The switch writes to oturumAcilisinda_ and not to the system, so the choice outlives a
    // redraw and takes effect in kullanmayaBasla().
    icerikGoster(
        dikey(14, {durumOzeti(),
                   anahtarSatiri(u"Oturum açılışında başlat"_s,
                                 u"UYAP ve e-imza isteklerinin karşılanması için Kovenar açık olmalı."_s,
                                 oturumAcilisinda_, [this](bool acik) { oturumAcilisinda_ = acik; })}));
}

QWidget* HazirAdimi::durumOzeti() const
{
    QList<QWidget*> hucreler;
    // Width of the widest left cell, given to the whole left column so that the right one lines
    // up. With five components the left cells are 0, 2 and 4; at widths of 120, 180 and 150 all
    // three become 180.
    int solEn = 0;
    for (const Bilesen bilesen : model_.gorunurBilesenler()) {
        const auto durum = model_.bilesenDurumu(bilesen).durum;
        auto* hucre = kutu(yatay(
            8, {durumNoktasi(durum), metin(bilesenAdi(bilesen))->sarma(),
                model_.kurulumuAtlandiMi(bilesen) ? hapEtiket(u"Tamamlanmadı"_s, altinRengi) : nullptr}));
        // Puts the state into words for screen readers, as the dot has no text beside it that
        // names the state.
        hucre->setAccessibleName(bilesenAdi(bilesen) + u": "_s + durumMetni(durum));
        // Taken before the append, size() is the index of the new cell: even means left.
        if (hucreler.size() % 2 == 0)
            solEn = std::max(solEn, hucre->sizeHint().width());
        hucreler << hucre;
    }
    QList<Oge> satirlar;
    for (qsizetype i = 0; i < hucreler.size(); i += 2) {
        hucreler[i]->setFixedWidth(solEn);
        // value() gives nullptr past the end, so an odd number of cells leaves the last right
        // place empty where operator[] would be out of range.
        satirlar << yatay(24, {hucreler[i], hucreler.value(i + 1)});
    }
    return kartYuzeyi(dikey(10, satirlar));
}

void HazirAdimi::kullanmayaBasla()
{
    // The system setting is written only when it differs from the choice. A failure goes to
    // hataIletisi and the wizard ends all the same, so it does not hold the user here.
    if (oturumAcilisindaBasliyorMu() != oturumAcilisinda_) {
        if (const auto hata = oturumAcilisindaBaslatAyarla(oturumAcilisinda_))
            model_.hataIletisi.ata(hata);
    }
    model_.sihirbaziBitir();
}

QWidget* sihirbazAdimiOlustur(const ArayuzOrtami& ortam, SihirbazAdimi adim)
{
    switch (adim) {
    case SihirbazAdimi::giris:
        return new GirisAdimi(ortam);
    case SihirbazAdimi::uyap:
        return new UyapAdimi(ortam);
    case SihirbazAdimi::vatandas:
        return new VatandasAdimi(ortam);
    case SihirbazAdimi::yapayZeka:
        return new YapayZekaAdimi(ortam);
    case SihirbazAdimi::hazir:
        break;
    }
    // `hazir` leaves the switch and shares this return, so the function yields a step even for a
    // value that no case names.
    return new HazirAdimi(ortam);
}

} // namespace kovenar::arayuz
