/*
 * Lets the lawyer approve a draft by ticking its declaration and typing the password, or reject it
 * with an optional reason. While UYAP is connected, a tick starts a check of the draft's type;
 * onayla() waits for that check and then sends the hash and declaration version that were ticked.
 * Both decisions run through calistir(), which marks the form busy, keeps the error and hands the
 * returned draft to the model. goster() redraws the form from the model's state and from these
 * fields.
 */
#include "Kovenar/Sayfalar/Taslak/OnayFormu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

namespace {

constexpr int enCokNeden = 1000;
// An approval doesn't wait longer for UYAP.
constexpr qint64 enUzunDenetimMs = 20'000;
const QString degismis = u"Taslak siz incelerken değişmiş; güncel hâli yüklendi, yeniden inceleyin."_s;

} // namespace

// redBlogu() lays out neden_ and taslagiReddet_, so the class has to declare both before red_:
// members are initialised in the order of their declaration.
OnayFormu::OnayFormu(UygulamaModeli& uygulama, TaslakAyrintiModeli& model, SaatPortu& saat)
    : uygulama_(uygulama)
    , model_(model)
    , saat_(saat)
    , beyan_(new Bolge)
    , sifre_(parolaAlani(u"Kovenar şifreniz"_s, u"Şifre"_s))
    , onayla_(birincilDugme(u"Onayla"_s, [this] { kapsam_.baslat(onayla()); }, {.simge = u"checkmark"_s}))
    , reddet_(dugme(u"Reddet…"_s, [this] { red_->setVisible(red_->isHidden()); },
                    {DugmeTuru::tehlike, Boy::buyuk}))
    , neden_(uzunMetinAlani(u"Ret nedeni"_s))
    , taslagiReddet_(dugme(u"Taslağı reddet"_s, [this] { kapsam_.baslat(reddet()); }, {DugmeTuru::tehlike}))
    , red_(redBlogu())
    , notlar_(new Bolge)
{
    setLayout(dikey(12, {beyan_, yenidenDogrulama(sifre_), yatay(8, {onayla_, reddet_}), red_, notlar_}));
    red_->hide();
    connect(sifre_, &QLineEdit::textChanged, this, [this] { onayla_->setEnabled(onaylanabilir()); });
    connect(&model, &TaslakAyrintiModeli::degisti, this, &OnayFormu::goster);
    goster();
}

QWidget* OnayFormu::redBlogu()
{
    neden_->setFixedHeight(76);
    // Whatever ilkGorunur leaves off the end is selected and removed, also after a paste. The
    // removal fires textChanged again, and the rounds end once nothing is left to select.
    connect(neden_, &QPlainTextEdit::textChanged, this, [this] {
        const QString yazi = neden_->toPlainText();
        QTextCursor fazlasi(neden_->document());
        fazlasi.setPosition(int(ilkGorunur(yazi, enCokNeden).size()));
        fazlasi.movePosition(QTextCursor::End, QTextCursor::KeepAnchor);
        if (fazlasi.hasSelection())
            fazlasi.removeSelectedText();
    });
    return kutu(
        yatay(12, {dikAyirici(),
                   pay(dikey(8, {formAlani(u"Ret nedeni (isteğe bağlı — asistanınız görebilir)"_s, neden_),
                                 taslagiReddet_}))}));
}

void OnayFormu::goster()
{
    const auto& d = model_.durum();
    // When a reload brings another hash or another declaration, the pair differs and the tick is
    // dropped, so she has to read and tick again.
    const std::pair gorulen(d.taslak->icerikSha256, d.beyan);
    if (kabul_ != gorulen)
        kabul_.reset();
    // A change of the tick clears the earlier type fault and error, as they belonged to the
    // earlier decision. Without a connection to UYAP the type isn't checked here.
    const auto isaretlenince = [this, gorulen](bool kabul) {
        kabul_ = kabul ? std::optional(gorulen) : std::nullopt;
        kusur_.reset();
        hata_.reset();
        if (kabul && model_.servisler.uyapBagliMi())
            denetim_.degistir(denetle(*model_.durum().taslak));
        onayla_->setEnabled(onaylanabilir());
    };
    beyan_->goster(dikey(
        0, {d.beyan ? new OnayCumlesi({{u"%1  (beyan sürümü %2)"_s.arg(d.beyan->metin, d.beyan->surum)}},
                                      kabul_.has_value(), isaretlenince)
                    : nullptr}));
    onayla_->yaziAyarla(mesgul_ == Islem::onay ? u"Onaylanıyor…"_s : u"Onayla"_s);
    onayla_->setEnabled(onaylanabilir());
    reddet_->setEnabled(!mesgul_);
    taslagiReddet_->yaziAyarla(mesgul_ == Islem::red ? u"Reddediliyor…"_s : u"Taslağı reddet"_s);
    taslagiReddet_->setEnabled(!mesgul_);
    // A failed approval may carry the same fault as its error, so the fault gives way to the error
    // and isn't shown twice. The note on a changed draft gives way for the same reason.
    const bool kusur = kabul_ && kusur_ && !hata_;
    notlar_->goster(dikey(
        12, {d.ozetUyumlu
                 ? nullptr
                 : notKutusu(NotKutusu::Tur::hata,
                             u"Belge özeti sunucudaki özetle uyuşmuyor; bu taslak onaylanamaz. Sayfayı "
                             u"yenileyin; sürerse asistanınızdan taslağı yeniden oluşturmasını isteyin."_s),
             d.eskidi ? eskidiNotu() : nullptr,
             d.degisti && !hata_ ? notKutusu(NotKutusu::Tur::uyari, degismis) : nullptr,
             denetleniyor_ ? yukleniyorSatiri(u"Evrak türü UYAP'ta denetleniyor…"_s) : nullptr,
             kusur ? notKutusu(NotKutusu::Tur::hata, *kusur_) : nullptr,
             hata_ ? notKutusu(NotKutusu::Tur::hata, *hata_) : nullptr}));
    notlar_->setVisible(!d.ozetUyumlu || d.eskidi || d.degisti || denetleniyor_ || kusur || hata_);
}

QWidget* OnayFormu::eskidiNotu()
{
    const auto yukle = [this] {
        // The model is passed as a parameter and not captured: the lambda object is gone after
        // this statement, while the coroutine it started may still run.
        kapsam_.baslat([](TaslakAyrintiModeli& model) -> Gorev<void> { co_await model.yukle(); }(model_));
    };
    return new NotKutusu(NotKutusu::Tur::uyari, u"Taslak siz incelerken değişmiş; gördüğünüz eski hâli."_s,
                         {}, dikey(0, {dugme(u"Güncel hâlini yükle"_s, yukle, {.boy = Boy::kucuk})}));
}

bool OnayFormu::onaylanabilir() const
{
    // A known type fault blocks approval, but a check still running doesn't: denetleyipOnayla()
    // waits for it.
    return !mesgul_ && kabul_ && !kusur_ && !sifre_->text().isEmpty() && model_.durum().ozetUyumlu;
}

// Takes the draft by value, since the model may replace its own during the wait.
Gorev<void> OnayFormu::denetle(Taslak taslak)
{
    denetleniyor_ = true;
    goster();
    // No result within the time limit becomes "no fault", so a slow UYAP doesn't hold up the
    // approval.
    kusur_ = (co_await sinirla(kapsam_, saat_, turKusuru(taslak), enUzunDenetimMs)).value_or(std::nullopt);
    denetleniyor_ = false;
    goster();
}

Gorev<std::optional<QString>> OnayFormu::turKusuru(Taslak taslak)
{
    using Kod = GonderimHatasi::Kod;
    try {
        co_await model_.servisler.taslakHedefiBul(taslak);
    } catch (const GonderimHatasi& hata) {
        // Only these two codes speak of the type itself. Other failures end as "no fault" below.
        if (hata.kod == Kod::turYok || hata.kod == Kod::harcli)
            co_return hata.ileti + u" Onaylamadan önce türü belge düzenleyicide değiştirin."_s;
    } catch (const KovenarHatasi&) {
        // The filing asks again.
    }
    co_return std::nullopt;
}

Gorev<Taslak> OnayFormu::denetleyipOnayla(QString sifre, QString beyanSurum, QString ozet)
{
    const auto gonder = [&servisler = model_.servisler, id = model_.id, sifre, beyanSurum, ozet] {
        return servisler.taslakOnayla(id, sifre, beyanSurum, ozet);
    };
    // When she leaves meanwhile, the approval goes at once: the filing asks about the type again.
    auto ayrilinca = qScopeGuard([&gonder, &uygulama = uygulama_, kisi = uygulama_.kullaniciId()] {
        if (uygulama.kullaniciId() == kisi)
            (void)gonder();
    });
    co_await denetim_.bosalinca();
    // From here the ordinary path sends the approval; a guard left armed would send it a second
    // time.
    ayrilinca.dismiss();
    // The check may have found a fault after the button was pressed. calistir() shows it like any
    // other error.
    if (kusur_)
        throw GonderimHatasi(GonderimHatasi::Kod::turYok, *kusur_);
    co_return co_await gonder();
}

Gorev<void> OnayFormu::onayla()
{
    // This also makes sure that kabul_ holds a value before it is read below.
    if (!onaylanabilir())
        co_return;
    // These are references into kabul_, which a failed approval may reset. The request takes its
    // own copies before that.
    const auto& [ozet, beyan] = *kabul_;
    co_await calistir(Islem::onay, denetleyipOnayla(sifre_->text(), beyan->surum, *ozet));
    // Unlike clear(), this empties the field's undo history too.
    sifre_->setText({});
}

Gorev<void> OnayFormu::reddet()
{
    if (!mesgul_)
        co_await calistir(Islem::red,
                          model_.servisler.taslakReddet(model_.id, neden_->toPlainText().trimmed()));
}

Gorev<void> OnayFormu::calistir(Islem islem, Gorev<Taslak> istek)
{
    mesgul_ = islem;
    hata_.reset();
    // A disabled button would pass the focus on, and the next key with it.
    setFocus(Qt::OtherFocusReason);
    goster();
    // The reload waits for the end of the catch block, because co_await isn't allowed inside a
    // handler.
    bool yenile = false;
    try {
        model_.yeniTaslak(co_await std::move(istek));
    } catch (const std::exception& hata) {
        hata_ = panelHataMetni(hata);
        yenile = islem == Islem::onay && onayHatasiniIsle(hata);
    }
    if (yenile) {
        // Shows the error before the reload. mesgul_ stays set meanwhile, so the buttons remain
        // disabled.
        goster();
        co_await model_.yukle();
    }
    mesgul_.reset();
    goster();
    // After an error the keyboard returns to where she can try again, unless she has moved the
    // focus elsewhere.
    if (hata_ && window()->focusWidget() == this)
        (islem == Islem::onay ? static_cast<QWidget*>(sifre_) : taslagiReddet_)
            ->setFocus(Qt::OtherFocusReason);
}

bool OnayFormu::onayHatasiniIsle(const std::exception& hata)
{
    static const QHash<QString, QString> iletiler{
        {u"BEYAN_SURUM"_s, u"Sorumluluk beyanı güncellendi; yeni metni okuyup yeniden onaylayın."_s},
        {u"HASH_UYUSMAZ"_s, degismis},
        {u"SIFRE_HATALI"_s, u"Şifre hatalı."_s},
        {u"SIFRE_YOK"_s, u"Onay için hesabınıza bir şifre belirleyin (Hesabım → Şifre ve oturumlar)."_s}};
    const auto* bizim = dynamic_cast<const KovenarHatasi*>(&hata);
    const QString kod = bizim ? bizim->kod : QString();
    // A code without an entry keeps the general message, so calistir() has to set hata_ before it
    // calls this.
    hata_ = iletiler.value(kod, *hata_);
    const bool eskimis = kod == "BEYAN_SURUM"_L1 || kod == "HASH_UYUSMAZ"_L1;
    if (eskimis)
        kabul_.reset();
    // The last three codes reload the draft too but leave the tick alone; goster() drops it if the
    // content has changed.
    return eskimis || kod == "REDDEDILDI"_L1 || kod == "ARSIV"_L1 || kod == "DURUM"_L1;
}

} // namespace kovenar::arayuz
