/*
 * Builds the formatting controls for a text area and keeps both in step. A control changes the
 * text through EditorKomutlari, inside a wrapper from komut that then gives the keyboard back to
 * the page and calls goster. The text area's own signals lead to goster as well, so the controls
 * also follow typing and cursor moves. What a control shows is read from the text each time; the
 * buttons' own checked state decides nothing.
 */
#include "Kovenar/Sayfalar/Editor/BicimCubugu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarTemel/Metin/SayiMetni.h"

#include <QMenu>
#include <QShortcut>
#include <QTextEdit>

namespace kovenar::arayuz {

using namespace uyap;
using namespace EditorKomutlari;

namespace {

const QStringList aileler{u"Times New Roman"_s, u"Arial"_s,   u"Calibri"_s,
                          u"Tahoma"_s,          u"Verdana"_s, u"Courier New"_s};
constexpr std::array puntolar{8.0, 9.0, 10.0, 10.5, 11.0, 12.0, 13.0, 14.0, 16.0, 18.0, 20.0, 24.0};
// The number is what is added to a single line: 1,15 is 0.15 and Çift is 1.
constexpr std::pair<QStringView, double> satirAraliklari[] = {
    {u"Tek", 0}, {u"1,15", 0.15}, {u"1,5", 0.5}, {u"Çift", 1}};

QString puntoMetni(double punto)
{
    return enKisaMetin(punto).replace(u'.', u',');
}

Secici* yalinSecici(const QString& ad, const QStringList& yazilar, int en, std::function<void(int)> secildi)
{
    auto* yeni = secici(ad, yazilar, 0, std::move(secildi));
    yeni->setProperty("tur", u"yalin"_s);
    // One row more than the fixed entries, for the value that degeriGoster may add at the end.
    yeni->setMaxVisibleItems(int(yazilar.size()) + 1);
    yeni->setFixedWidth(en);
    return yeni;
}

// A value that the list lacks stands at its end while the selection has it.
void degeriGoster(Secici& secici, qsizetype sabitAdet, const QString& deger)
{
    if (secici.currentText() == deger)
        return;
    // Index sabitAdet is the place of an added value. With the 12 fixed sizes, 15 is added at
    // index 12; when the selection moves on to 11, that entry is removed and "11" is found among
    // the fixed ones.
    secici.removeItem(int(sabitAdet));
    if (secici.findText(deger) < 0)
        secici.addItem(deger);
    secici.setCurrentText(deger);
}

QWidget* grupArasi()
{
    QWidget* cizgi = dikAyirici();
    cizgi->setFixedHeight(18);
    return kutu(kenarli({4, 0, 4, 0}, yatay(0, {cizgi})));
}

} // namespace

BicimCubugu::BicimCubugu(QTextEdit& alan, QWidget* sayfa)
    : alan_(alan)
    , sayfa_(sayfa)
{
    // The text is taken from the list entry and not from aileler, so an added family can be chosen
    // too. The inner lambda may capture by reference because the wrapper is called at once and not
    // kept.
    aile_ = yalinSecici(u"Yazı tipi"_s, aileler, 164,
                        [this](int sira) { komut([&] { aileAyarla(alan_, aile_->itemText(sira)); })(); });
    QStringList puntoYazilari;
    for (const double punto : puntolar)
        puntoYazilari.append(puntoMetni(punto));
    punto_ = yalinSecici(u"Yazı boyutu"_s, puntoYazilari, 72, [this](int sira) {
        const double punto = punto_->itemText(sira).replace(u',', u'.').toDouble();
        komut([&] { puntoAyarla(alan_, punto); })();
    });
    setLayout(yatay(
        4, {aile_, punto_, grupArasi(),
            stilDugmesi(Stil::kalin, u"bold"_s, u"Kalın (Ctrl+B)"_s, QKeySequence::Bold),
            stilDugmesi(Stil::italik, u"italic"_s, u"İtalik (Ctrl+I)"_s, QKeySequence::Italic),
            stilDugmesi(Stil::altiCizili, u"underline"_s, u"Altı çizili (Ctrl+U)"_s, QKeySequence::Underline),
            stilDugmesi(Stil::ustuCizili, u"strikethrough"_s, u"Üstü çizili"_s), grupArasi(),
            hizaDugmesi(UdfHizalama::sol, u"text.alignleft"_s, u"Sola hizala"_s),
            hizaDugmesi(UdfHizalama::orta, u"text.aligncenter"_s, u"Ortala"_s),
            hizaDugmesi(UdfHizalama::sag, u"text.alignright"_s, u"Sağa hizala"_s),
            hizaDugmesi(UdfHizalama::ikiYana, u"text.justify"_s, u"İki yana yasla"_s), grupArasi(),
            girintiDugmesi(false), girintiDugmesi(true), paragrafMenusu()}));
    // All three are needed: applying or undoing a format can leave the cursor and the selection
    // where they are, and then only textChanged tells of it.
    for (const auto isaret :
         {&QTextEdit::cursorPositionChanged, &QTextEdit::selectionChanged, &QTextEdit::textChanged})
        connect(&alan, isaret, this, &BicimCubugu::goster);
    goster();
}

std::function<void()> BicimCubugu::komut(std::function<void()> islem)
{
    // goster comes last and is called even when the command changed nothing in the text. A click
    // on "Sola hizala" in a paragraph that is already on the left unchecks the button and may
    // cause no signal from the text area; goster checks it again.
    return [this, islem = std::move(islem)] {
        islem();
        sayfa_->setFocus(Qt::OtherFocusReason);
        goster();
    };
}

QToolButton* BicimCubugu::isaretliDugme(const QString& simgeAdi, const QString& ad,
                                        std::function<void()> islem, std::function<bool()> isaretli)
{
    auto* yeni = simgeDugmesi(simgeAdi, ad, komut(std::move(islem)), metinRengi);
    yeni->setCheckable(true);
    // toggled comes after a click and after setChecked in goster alike, so the icon's colour
    // follows the state whichever way it changed.
    connect(yeni, &QToolButton::toggled, yeni,
            [yeni, simgeAdi](bool acik) { yeni->setIcon(simge(simgeAdi, acik ? markaRengi : metinRengi)); });
    isaretliler_.append({yeni, std::move(isaretli)});
    return yeni;
}

QToolButton* BicimCubugu::stilDugmesi(Stil stil, const QString& simgeAdi, const QString& ad,
                                      const QKeySequence& kisayol)
{
    // The new state is the opposite of what the text has. The button can't be asked, since a click
    // has already flipped it when the command runs.
    const auto acik = [this, stil] { return stilAcikMi(alan_, stil); };
    auto* yeni = isaretliDugme(
        simgeAdi, ad, [this, stil, acik] { stilAyarla(alan_, stil, !acik()); }, acik);
    // The button's own shortcut would act only after its animation, when the next letter is typed already.
    if (!kisayol.isEmpty())
        connect(new QShortcut(kisayol, yeni), &QShortcut::activated, yeni, &QToolButton::click);
    return yeni;
}

QToolButton* BicimCubugu::hizaDugmesi(UdfHizalama hiza, const QString& simgeAdi, const QString& ad)
{
    // No button group makes the four exclusive: goster checks the one whose alignment equals that
    // of the current paragraph and unchecks the others.
    return isaretliDugme(
        simgeAdi, ad, [this, hiza] { hizalamaAyarla(alan_, hiza); },
        [this, hiza] { return gecerliParagrafStili(alan_).hizalama == hiza; });
}

QToolButton* BicimCubugu::girintiDugmesi(bool artir)
{
    return simgeDugmesi(artir ? u"increase.indent"_s : u"decrease.indent"_s,
                        artir ? u"Girintiyi artır"_s : u"Girintiyi azalt"_s,
                        komut([this, artir] { girintiDegistir(alan_, artir); }), metinRengi);
}

QToolButton* BicimCubugu::paragrafMenusu()
{
    // The button has no command of its own; InstantPopup below opens the menu as soon as it is
    // pressed.
    auto* yeni = simgeDugmesi(u"line.3.horizontal"_s, u"Paragraf: ilk satır girintisi, satır aralığı"_s, {},
                              metinRengi);
    auto* menu = new QMenu(yeni);
    menu->addAction(u"İlk satır girintisi yok"_s, komut([this] { ilkSatirGirintisiAyarla(alan_, 0); }));
    // 1.25 cm in points: 1.25 / 2.54 * 72 is about 35.4.
    menu->addAction(u"İlk satır 1,25 cm"_s, komut([this] { ilkSatirGirintisiAyarla(alan_, 35.4); }));
    menu->addSeparator();
    for (const auto& aralik : satirAraliklari)
        menu->addAction(u"Satır aralığı: %1"_s.arg(aralik.first),
                        komut([this, deger = aralik.second] { satirAraligiAyarla(alan_, deger); }));
    yeni->setMenu(menu);
    yeni->setPopupMode(QToolButton::InstantPopup);
    return yeni;
}

void BicimCubugu::goster()
{
    // A family or size that the result leaves unset is shown as the UdfRun default, not as an
    // empty entry.
    const UdfRun yazi = gecerliOznitelikler(alan_);
    degeriGoster(*aile_, aileler.size(), yazi.aile.value_or(UdfRun::varsayilanAile));
    degeriGoster(*punto_, puntolar.size(), puntoMetni(yazi.punto.value_or(UdfRun::varsayilanPunto)));
    for (const auto& [dugme, isaretli] : std::as_const(isaretliler_))
        dugme->setChecked(isaretli());
}

} // namespace kovenar::arayuz
