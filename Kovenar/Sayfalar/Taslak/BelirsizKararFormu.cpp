/*
 * Asks the lawyer whether a filing of unclear outcome has reached UYAP and sends the answer to the
 * service together with the password. A choice is kept in karar_ and goster brings the form in
 * line with it. One test, kaydedilebilir, governs both the button and the start of kaydet. After a
 * saved answer, and after two of the error codes, the draft is loaded again.
 */
#include "Kovenar/Sayfalar/Taslak/BelirsizKararFormu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

BelirsizKararFormu::BelirsizKararFormu(TaslakAyrintiModeli& model)
    : model_(model)
    , isEmri_(metinAlani(u"İş emri no"_s))
    , isEmriAlani_(kutu(dikey(0, {enCok(280, formAlani(u"İş emri no (varsa)"_s, isEmri_))})))
    , sifre_(parolaAlani(u"Kovenar şifreniz"_s, u"Şifre"_s))
    , kaydet_(
          birincilDugme(u"Beyanı kaydet"_s, [this] { kapsam_.baslat(kaydet()); }, {.simge = u"checkmark"_s}))
    , not_(new Bolge)
{
    // The text is picked once, when the form is built, and does not follow a later change of the
    // draft's state.
    const QString durum = model.durum().taslak->durum == TaslakDurumu::belirsiz
                              ? u"Önceki gönderimin sonucu belirsiz: evrak UYAP'a gitmiş olabilir. UYAP "
                                u"Avukat Portalı → İşlemlerim "
                                u"/ dosyanın evrakları bölümünden kontrol edin ve sonucu bildirin."_s
                              : u"Bu gönderim uzun süredir sonuçsuz (uygulama kapanmış olabilir). UYAP "
                                u"Avukat Portalı → İşlemlerim "
                                u"bölümünden kontrol edin ve sonucu bildirin."_s;
    uzunlukSinirla(isEmri_, 100);
    setLayout(dikey(
        12, {notKutusu(NotKutusu::Tur::uyari, durum),
             dikey(4, {alanEtiketi(u"UYAP'ta kontrol ettim:"_s),
                       secim(BelirsizKarar::gitti, u"Evrak gitmiş (UYAP'ta görünüyor)"_s),
                       secim(BelirsizKarar::gitmedi, u"Evrak gitmemiş — yeniden göndermek istiyorum"_s)}),
             isEmriAlani_, yenidenDogrulama(sifre_), kaydet_,
             aciklama(u"Beyanınız gönderim kanıtına eklenir. \"Gitmedi\" dedikten sonra evrak yeniden "
                      u"gönderilebilir."_s,
                      Yazi::dipnot),
             not_}));
    // Typing the password can change only whether the button works, so a full goster is not
    // needed.
    connect(sifre_, &QLineEdit::textChanged, this, [this] { kaydet_->setEnabled(kaydedilebilir()); });
    goster();
}

QWidget* BelirsizKararFormu::secim(BelirsizKarar karar, const QString& yazi)
{
    // Neither option starts out chosen, in line with the empty karar_: the lawyer has to pick one
    // before saving is possible.
    return secenek(yazi, false, [this, karar] {
        karar_ = karar;
        goster();
    });
}

void BelirsizKararFormu::goster()
{
    isEmriAlani_->setVisible(karar_ == BelirsizKarar::gitti);
    kaydet_->yaziAyarla(mesgul_ ? u"Kaydediliyor…"_s : u"Beyanı kaydet"_s);
    kaydet_->setEnabled(kaydedilebilir());
    not_->goster(dikey(0, {hata_ ? notKutusu(NotKutusu::Tur::hata, *hata_) : nullptr}));
    not_->setVisible(hata_.has_value());
}

bool BelirsizKararFormu::kaydedilebilir() const
{
    return karar_ && !sifre_->text().isEmpty() && !mesgul_;
}

Gorev<void> BelirsizKararFormu::kaydet()
{
    // The answer is sent with the approval digest that the draft has now; without a digest nothing
    // is sent.
    const auto ozet = model_.durum().taslak->onaySha256;
    if (!kaydedilebilir() || !ozet)
        co_return;
    // Set before the first wait, so a second press ends at the check above.
    mesgul_ = true;
    hata_.reset();
    goster();
    const QString no = kenarBosluksuz(isEmri_->text()).toString();
    // The number goes along only with gitti. One typed before a switch to gitmedi stays in the
    // hidden field and is left out, and an empty one is sent as no number.
    const auto isEmri = karar_ == BelirsizKarar::gitti && !no.isEmpty() ? std::optional(no) : std::nullopt;
    bool yenile = true;
    try {
        co_await model_.servisler.belirsizKararVer(model_.id, sifre_->text(), *karar_, *ozet, isEmri);
    } catch (const std::exception& hata) {
        const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
        const QString kod = bizim ? bizim->kod : QString();
        hata_ = kod == "SIFRE_HATALI"_L1 ? u"Şifre hatalı."_s : panelHataMetni(hata);
        // Of the errors, only these two codes lead to a reload. After a wrong password, or an
        // exception that is no KovenarHatasi and so has no code, the model stays as it is.
        yenile = kod == "DURUM"_L1 || kod == "HASH_UYUSMAZ"_L1;
    }
    if (yenile)
        co_await model_.yukle();
    // Reset only after the reload, so the button stays off until then. The password is emptied
    // after success and failure alike and must be typed again, while the choice is kept.
    mesgul_ = false;
    sifre_->setText({});
    goster();
}

} // namespace kovenar::arayuz
