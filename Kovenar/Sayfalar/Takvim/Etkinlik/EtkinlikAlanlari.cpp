/*
 * Builds the rows of the event form and ties each to the EtkinlikFormu held by the model. Texts,
 * notes, calendar and the all-day box read their value once, while being built, and from then on
 * write to the form through EtkinlikModeli::degistir. The calendar's dot and the visibility of the
 * times go the other way: they follow the model's degisti. The model is kept by reference and must
 * outlive these widgets.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikAlanlari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/HatirlatmaBolumu.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/TekrarBolumu.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/ZamanAlani.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

using F = EtkinlikFormu;
using FormBagi = ZamanAlani::Bag;

constexpr int enUzunNot = 5000;

// -1 for a calendar that is not listed.
int takvimSirasi(const EtkinlikModeli& model)
{
    const auto& takvimler = model.takvimler();
    const auto takvim = std::ranges::find(takvimler, model.f().takvimId, &Takvim::id);
    return takvim == takvimler.end() ? -1 : int(takvim - takvimler.begin());
}

class TakvimNoktasi : public QWidget
{
public:
    explicit TakvimNoktasi(EtkinlikModeli& model)
        : model_(model)
    {
        setFixedSize(10, 10);
        connect(&model, &EtkinlikModeli::degisti, this, qOverload<>(&QWidget::update));
    }

protected:
    // The calendar is looked up again at each paint, so a repaint on degisti is enough to follow a
    // new choice. A calendar that is not listed gets the neutral colour.
    void paintEvent(QPaintEvent*) override
    {
        const int sira = takvimSirasi(model_);
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        dolguCiz(ressam, rect(),
                 hexNoktaRengi(sira < 0 ? TakvimModeli::notrRenk : model_.takvimler()[sira].renk), 5);
    }

private:
    EtkinlikModeli& model_;
};

// Null, and so no row, for a new event or one without a source label.
QLayout* kaynakNotu(const std::optional<TakvimEtkinligi>& etkinlik)
{
    const auto etiket = etkinlik ? etkinlik->kaynakEtiketi() : std::nullopt;
    if (!etiket)
        return nullptr;
    return yatay(6, {simgeGorunumu(u"info.circle"_s, 14, ikincilMetinRengi),
                     pay(aciklama(*etiket + u'.', Yazi::dipnot))});
}

} // namespace

// baslik_ is made by yaziAlani, which reads model_, so model_ must stay declared before baslik_ in
// the class.
EtkinlikAlanlari::EtkinlikAlanlari(EtkinlikModeli& model)
    : model_(model)
    , baslik_(
          yaziAlani(u"Başlık"_s, u"Başlık (ör. Duruşma — İst. 3. Asliye Hukuk 2025/123)"_s, &F::baslik, 200))
{
    baslik_->setProperty("boy", u"buyuk"_s);
    auto* konum = yaziAlani(u"Konum"_s, u"Konum (ör. Çağlayan Adliyesi, C Blok)"_s, &F::konum, 300);
    auto* dosya = yaziAlani(u"İlgili dosya"_s, u"İlgili dosya (ör. 2025/123 E.)"_s, &F::dosya, 200);
    auto* baglanti = yaziAlani(u"Bağlantı"_s, u"Bağlantı (https://… — ör. e-duruşma)"_s, &F::url, 500);
    setLayout(kenarli({0, 0, 0, 4},
                      dikey(12, {kaynakNotu(model.etkinlik()), baslik_, takvimSatiri(), zamanSatiri(true),
                                 zamanSatiri(false), new TekrarBolumu(model), new HatirlatmaBolumu(model),
                                 yatay(10, {pay(konum, 9), pay(dosya, 7)}), baglanti, notAlani()})));
}

void EtkinlikAlanlari::basligaOdaklan()
{
    baslik_->setFocus();
}

// The pointer to member lets one function serve title, place, file and link. The signal is
// connected last, so filling and limiting the field does not write to the form.
QLineEdit* EtkinlikAlanlari::yaziAlani(const QString& ad, const QString& yer, QString F::*alan, int sinir)
{
    auto* girdi = metinAlani(ad, model_.f().*alan, yer);
    // A text longer than the field shows its beginning, not its end.
    girdi->setCursorPosition(0);
    uzunlukSinirla(girdi, sinir);
    connect(girdi, &QLineEdit::textChanged, this,
            [this, girdi, alan] { model_.degistir([&](F& f) { f.*alan = girdi->text(); }); });
    return girdi;
}

QWidget* EtkinlikAlanlari::notAlani()
{
    auto* alan = uzunMetinAlani(u"Notlar"_s, model_.f().notlar, u"Notlar"_s);
    // For a plain text document the height of size() is a number of lines. With a line spacing of
    // 18, four lines give 4 * 18 + 20 = 92 pixels; ten lines are held to six, 128 pixels, and the
    // rest scrolls.
    const auto boyla = [alan] {
        const int satir = std::clamp(int(alan->document()->size().height()), 3, 6);
        alan->setFixedHeight(satir * alan->fontMetrics().lineSpacing() + 20);
    };
    boyla();
    // Queued, so that the new height is set after the layout has finished its change and not from
    // inside it.
    connect(alan->document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, alan,
            boyla, Qt::QueuedConnection);
    connect(alan, &QPlainTextEdit::textChanged, this, [this, alan] {
        const QString yazi = alan->toPlainText();
        const QStringView sigan = ilkGorunur(yazi, enUzunNot);
        model_.degistir([&](F& f) { f.notlar = sigan.toString(); });
        if (sigan.size() == yazi.size())
            return;
        // The form already has the shortened text; now the field loses the same tail. The removal
        // raises textChanged again, and degistir stays silent if the notes it then gets equal
        // those stored.
        QTextCursor fazlasi(alan->document());
        fazlasi.setPosition(int(sigan.size()));
        fazlasi.movePosition(QTextCursor::End, QTextCursor::KeepAnchor);
        fazlasi.removeSelectedText();
    });
    return alan;
}

QLayout* EtkinlikAlanlari::takvimSatiri()
{
    QStringList yazilar;
    for (const Takvim& takvim : model_.takvimler())
        yazilar.append(takvim.ad);
    // The position in this list is used as the index into takvimler(), so the names must keep the
    // order of the model.
    auto* secim = secici(u"Takvim"_s, yazilar, takvimSirasi(model_), [this](int sira) {
        model_.degistir([&](F& f) { f.takvimId = model_.takvimler()[sira].id; });
    });
    secim->setFixedWidth(202);
    auto* tumGun = onayKutusu(u"Tüm gün"_s, model_.f().tumGun,
                              [this](bool acik) { model_.degistir([acik](F& f) { f.tumGun = acik; }); });
    return yatay(8,
                 {satirEtiketi(u"Takvim"_s), secim, new TakvimNoktasi(model_), bosluk(16), tumGun, esnek()});
}

QLayout* EtkinlikAlanlari::zamanSatiri(bool baslangic)
{
    const QString ad = baslangic ? u"Başlangıç"_s : u"Bitiş"_s;
    // Both halves of the start go through baslangicAyarla, each together with the other half as it
    // stands. The halves of the end are written directly.
    const FormBagi gun =
        baslangic ? FormBagi{&F::basT, [](F& f, const QString& t) { f.baslangicAyarla(t, f.basS); }}
                  : FormBagi{&F::bitT, [](F& f, const QString& t) { f.bitT = t; }};
    const FormBagi saat =
        baslangic ? FormBagi{&F::basS, [](F& f, const QString& s) { f.baslangicAyarla(f.basT, s); }}
                  : FormBagi{&F::bitS, [](F& f, const QString& s) { f.bitS = s; }};
    QWidget* vakit = new ZamanAlani(model_, ZamanAlani::Tur::saat, ad + u" saati"_s, saat);
    // The first state is set here because degisti has not come yet. The field is just hidden when
    // needed and not shown otherwise: showing a widget that has no parent yet would open it as a
    // window. Hiding leaves the times in the form, so they are back when the all-day box is
    // cleared.
    if (model_.f().tumGun)
        vakit->hide();
    connect(&model_, &EtkinlikModeli::degisti, vakit, [this, vakit] { vakit->setHidden(model_.f().tumGun); });
    return yatay(8, {satirEtiketi(ad), new ZamanAlani(model_, ZamanAlani::Tur::gun, ad + u" tarihi"_s, gun),
                     vakit, esnek()});
}

} // namespace kovenar::arayuz
