/*
 * Builds the account page from a header region and a content region, both fed by one model. The
 * constructor draws the header, subscribes to the model and only then starts the loads. Later
 * model changes come back through `goster`, which redraws the header when the e-mail differs and
 * fills the content until the sections have been built; from then on they follow the model by
 * themselves.
 */
#include "Kovenar/Sayfalar/Hesap/HesabimEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Hesap/BagliHesaplarBolumu.h"
#include "Kovenar/Sayfalar/Hesap/BildirimBolumu.h"
#include "Kovenar/Sayfalar/Hesap/EpostaBolumu.h"
#include "Kovenar/Sayfalar/Hesap/GuvenlikBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesapSilBolumu.h"
#include "Kovenar/Sayfalar/Hesap/HesapTuruBolumu.h"
#include "Kovenar/Sayfalar/Hesap/ProfilBolumu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkilerBolumu.h"

namespace kovenar::arayuz {

HesabimEkrani::HesabimEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , model_(ortam.panelServisleri)
    , baslik_(new Bolge)
    , icerik_(new Bolge)
    , govde_(ekranGovdesi(920, {baslik_, icerik_}))
{
    setLayout(dikey(0, {pay(govde_)}));
    basligiGoster();
    connect(&model_, &HesabimModeli::degisti, this, &HesabimEkrani::goster);
    model_.yukle();
}

// Members are destroyed before the QWidget base deletes its children, so without this the sections
// would outlive `model_`.
HesabimEkrani::~HesabimEkrani()
{
    // The sections' tasks use the model.
    delete govde_;
}

void HesabimEkrani::basligiGoster()
{
    gosterilenEposta_ = model_.kullanici().eposta;
    const auto oku = [this] {
        model_.yukle();
        // Looked up on each click: the section exists only for some accounts, and it is built from
        // `ortam_`, so reloading `model_` does not refresh it.
        if (auto* yetkiler = findChild<OrtakYetkilerBolumu*>())
            yetkiler->yenile();
    };
    auto* yenile = dugme(u"Yenile"_s, oku, {.simge = u"arrow.clockwise"_s});
    yenile->setShortcut(Qt::CTRL | Qt::Key_R);
    ipucuVer(yenile, u"Hesap bilgilerini yenile"_s);
    baslik_->goster(dikey(
        0, {sayfaBasligi(u"Hesap"_s, u"Hesabım"_s, gosterilenEposta_.value_or(QString()), true, yenile)}));
}

void HesabimEkrani::goster()
{
    if (model_.kullanici().eposta != gosterilenEposta_)
        basligiGoster();
    // The sections stay, with what is typed in them.
    if (bolumlerVar_)
        return;
    icerik_->goster(
        dikey(0, {yuklemeGorunumu(
                     model_.durum().ozet, u"Hesap bilgileri yükleniyor…"_s, [this] { model_.yukle(); },
                     [this](const PanelHesapOzeti&) { return bolumler(); })}));
}

// They come and go with the kind of account.
QWidget* HesabimEkrani::yetkiler()
{
    auto* bolge = new Bolge;
    // `var` starts empty, which equals neither true nor false, so the first call builds the
    // content; later calls do so only when `uyapVar` changes.
    auto goster = [this, bolge, var = std::optional<bool>()]() mutable {
        const KaynakHesapBaglami& hesap = ortam_.kaynakDeposu.hesap();
        // Signing out takes the whole page away.
        if ((var && hesap.kullaniciId.isEmpty()) || std::exchange(var, hesap.uyapVar()) == hesap.uyapVar())
            return;
        bolge->goster(dikey(0, {*var ? new OrtakYetkilerBolumu(ortam_) : nullptr}));
        // Showing a widget without a parent would open it as a window of its own. On the first
        // call `bolge` has no parent yet, so it is only hidden if need be.
        if (!*var || bolge->parentWidget())
            bolge->setVisible(*var);
    };
    goster();
    // Connected after the first call, so the copy stored here already carries the `var` that call
    // set and does not build the same content again.
    connect(&ortam_.kaynakDeposu, &KaynakDeposu::degisti, bolge, goster);
    return bolge;
}

QWidget* HesabimEkrani::bolumler()
{
    bolumlerVar_ = true;
    QList<Oge> bolumler{new HesapTuruBolumu(model_),     new ProfilBolumu(model_),
                        new EpostaBolumu(model_),        new GuvenlikBolumu(model_),
                        new BagliHesaplarBolumu(model_), new BildirimBolumu(model_),
                        new HesapSilBolumu(model_)};
    // The sidebar's badge leads to what waits for an answer.
    bolumler.insert(*ortam_.ortakYetkiRozeti.bekleyen > 0 ? 0 : bolumler.size() - 1, yetkiler());
    return kutu(dikey(24, bolumler));
}

} // namespace kovenar::arayuz
