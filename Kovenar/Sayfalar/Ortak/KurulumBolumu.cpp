/*
 * Offers a computer two ways to get a role: opening the station here, or pairing with one by
 * address and code. What is typed goes to the model through formAyarla, and goster writes the
 * model's version back, so the model and not the fields owns the form. The constructor fills the
 * view once and leaves later updates to the model's degisti signal. formuKur has to run before the
 * first goster, because it creates the fields and the button that goster uses.
 */
#include "Kovenar/Sayfalar/Ortak/KurulumBolumu.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

namespace kovenar::arayuz {

namespace {

// setText moves the cursor to the end, so an equal text is left alone and a changed one gets its
// cursor back. Typing "b" in the middle of a code makes the model return "B"; without this the
// next letter would land at the end.
void yaz(QLineEdit* alan, const QString& yazi)
{
    if (alan->text() == yazi)
        return;
    const int imlec = alan->cursorPosition();
    alan->setText(yazi);
    alan->setCursorPosition(imlec);
}

} // namespace

KurulumBolumu::KurulumBolumu(OrtakImzaModeli& model)
    : model_(model)
    , acma_(new Bolge)
{
    setLayout(dikey(
        16,
        {bolumKarti(
             u"person.text.rectangle"_s, u"Bu bilgisayar istasyon olsun"_s,
             u"E-imza kartınız bu bilgisayara takılıysa burayı istasyon yapın. Diğer bilgisayarlar "
             u"eşleştirme koduyla bağlanır; PIN'iniz bu bilgisayardan çıkmaz. İstasyonu yalnız kart sahibi "
             u"avukat kendi hesabıyla açabilir."_s,
             dikey(0, {acma_})),
         bolumKarti(
             u"link"_s, u"Bu bilgisayarı istasyona bağla"_s,
             u"Kart başka bir bilgisayarda takılıysa, o bilgisayarın Ortak e-İmza ekranında görünen adresi "
             u"ve eşleştirme kodunu girin. Kod 10 dakika geçerlidir ve bir kez kullanılır."_s,
             formuKur())}));
    goster();
    connect(&model_, &OrtakImzaModeli::degisti, this, &KurulumBolumu::goster);
}

QLayout* KurulumBolumu::formuKur()
{
    auto* adres = new EtiketliAlan(u"İstasyon adresi"_s, {}, u"192.168.1.20:7711 ya da bulut:…"_s);
    auto* kod = new EtiketliAlan(u"Eşleştirme kodu"_s, {}, u"ABCD-EFGH"_s);
    adres->setFixedWidth(260);
    kod->setFixedWidth(140);
    adres_ = adres->alan();
    kod_ = kod->alan();
    kod_->setFont(yaziTipi(Yazi::kod));
    baglan_ = dugme(u"Bağlan"_s, [this] { model_.istasyonaBaglan(); },
                    {.tur = DugmeTuru::birincil, .simge = u"link"_s});
    for (auto* alan : {adres_, kod_}) {
        // Enter goes through click(), which does nothing while the button is disabled, so an
        // incomplete form cannot be sent from the keyboard.
        connect(alan, &QLineEdit::returnPressed, baglan_, &QPushButton::click);
        // textEdited comes from the user's typing only, not from setText, so the write-back in
        // goster does not call this again.
        connect(alan, &QLineEdit::textEdited, this, [this] {
            model_.formAyarla(adres_->text(), kod_->text());
            // The model may have taken nothing of it.
            goster();
        });
    }
    return dikey(12,
                 {ipucuMetni(u"İstasyon, e-imza kartının takılı olduğu bilgisayarda "
                             u"Kovenar'ın Ortak e-İmza ekranından açılır. Büro dışındaysanız istasyondaki "
                             u"“bulut:…” adresini girin."_s),
                  yatay(12, {adres, kod, hizala(baglan_, Qt::AlignBottom)})});
}

void KurulumBolumu::goster()
{
    const auto& hal = model_.durum();
    const auto& yetki = model_.yetki.durum();
    const bool acabilir = yetki.kartSahibiOlabilir;
    // Without the server's answer nobody knows who she is.
    const QString neden = yetki.banaVerilenHatasi.value_or(
        yetki.banaVerilen ? u"İstasyonu yalnız kart sahibi avukat açabilir."_s : u"Yükleniyor…"_s);
    // The tuple names each value the builder reads; one that is used below has to be added here
    // too.
    acma_->goster(std::tuple(acabilir, neden, hal.mesgul), [&] {
        if (!acabilir)
            return dikey(0, {ipucuMetni(neden)});
        return dikey(0, {kucukDugme(u"İstasyonu aç"_s, u"desktopcomputer"_s, DugmeTuru::birincil, !hal.mesgul,
                                    [this] { model_.istasyonAc(); })});
    });
    yaz(adres_, hal.adres);
    yaz(kod_, hal.girilenKod);
    baglan_->setEnabled(model_.baglanilabilir());
}

} // namespace kovenar::arayuz
