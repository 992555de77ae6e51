/*
 * Owns the appearance of the application: the light or dark choice, the palette and the style
 * sheet. kur creates the single Tema, installs style, font and event filters, and ends in uygula.
 * Later changes, from tercihAyarla or from the system's signal, go through uygula too, which
 * settles koyu_ and sets palette and style sheet again. The static renk can be called without a
 * Tema and then gives the light colours.
 */
#include "Kovenar/Kit/Tema/Tema.h"

#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Kit/Tema/Ipuclari.h"
#include "Kovenar/Kit/Tema/KitStili.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/SistemGorunumu.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarTemel/Metin/DesenDegisimi.h"

#include <QApplication>
#include <QPalette>
#include <QPointer>
#include <QRegularExpression>

#include <stdexcept>

namespace kovenar::arayuz {

namespace {

// The macro also turns each name into a Latin-1 string, by which stilDoldur finds the row.
constexpr Tema::RenkSatiri satirlar[] = {
#define KOVENAR_RENK(ad, acik, koyu) {#ad##_L1, acik, koyu},
    KOVENAR_RENKLERI(KOVENAR_RENK)
#undef KOVENAR_RENK
};

QPointer<Tema>& tekTema()
{
    // Becomes null by itself when the application deletes its child.
    static QPointer<Tema> tema;
    return tema;
}

QColor renkDegeri(QRgb deger)
{
    // 0x8E1B36 has no alpha byte and must become opaque; 0x0D111827 keeps its alpha of 13.
    return qAlpha(deger) ? QColor::fromRgba(deger) : QColor::fromRgb(deger);
}

QPalette paletOlustur()
{
    const auto renk = [](Renk ad) { return Tema::renk(ad); };
    // The order is window text, button, light, dark, mid, text, bright text, base, window.
    QPalette palet(renk(metinRengi), renk(dugmeZemini), renk(kartRengi), renk(kenarRengi), renk(dugmeKenari),
                   renk(metinRengi), renk(beyazRenk), renk(kartRengi), renk(zeminRengi));
    palet.setColor(QPalette::Highlight, renk(sabitMarkaRengi));
    palet.setColor(QPalette::HighlightedText, renk(beyazRenk));
    palet.setColor(QPalette::PlaceholderText, renk(solukYazisi));
    palet.setColor(QPalette::AlternateBase, renk(zeminRengi));
    palet.setColor(QPalette::Link, renk(markaRengi));
    palet.setColor(QPalette::LinkVisited, renk(markaRengi));
    palet.setColor(QPalette::ToolTipBase, renk(kartRengi));
    palet.setColor(QPalette::ToolTipText, renk(metinRengi));
    for (const auto rol : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText})
        palet.setColor(QPalette::Disabled, rol, renk(solukRenk));
    return palet;
}

} // namespace

Tema::Tema(QObject* ust)
    : QObject(ust)
{}

Tema& Tema::tek()
{
    Q_ASSERT(tekTema());
    return *tekTema();
}

void Tema::kur(GorunumTercihi tercih)
{
    // A second call changes the preference and installs nothing twice.
    if (tekTema()) {
        tek().tercihAyarla(tercih);
        return;
    }
    // Stored before the rest is built, because tek and renk read it from here.
    tekTema() = new Tema(qApp);
    Tema& tema = tek();
    tema.tercih_ = tercih;
    yaziTipleriniYukle();
    erisilebilirligiKur();
    QApplication::setStyle(new KitStili);
    QApplication::setFont(yaziTipi(Yazi::govde));
    new OdakHalkasi(&tema);
    new Ipuclari(&tema);
    // The last filter is asked first.
    new GirdiBekcisi(&tema);
    // Comes before uygula, so that a quick answer about the system already counts for the first
    // colours.
    tema.sistemiIzle();
    tema.uygula();
}

void Tema::sistemiIzle()
{
    auto* sistem = new SistemGorunumu(this);
    connect(sistem, &SistemGorunumu::koyuDegisti, this, [this](bool koyu) {
        // Kept even under a fixed preference, so that a later switch to sistem has the value at
        // hand.
        sistemKoyu_ = koyu;
        if (tercih_ == GorunumTercihi::sistem && koyu_ != koyu)
            uygula();
    });
    // Connected beforehand, since basla can emit the signal before it returns.
    sistem->basla();
}

void Tema::tercihAyarla(GorunumTercihi tercih)
{
    if (tercih == tercih_)
        return;
    tercih_ = tercih;
    uygula();
    Q_EMIT tercihDegisti(tercih);
}

void Tema::uygula()
{
    // Must come first: paletOlustur reads it through renk and koyuMu.
    koyu_ = tercih_ == GorunumTercihi::sistem ? sistemKoyu_ : tercih_ == GorunumTercihi::koyu;
    QApplication::setPalette(paletOlustur());
    qApp->setStyleSheet(stilDoldur(stilSablonu(), koyu_));
}

bool Tema::koyuMu()
{
    const auto& tema = tekTema();
    return tema && tema->koyu_;
}

QColor Tema::renk(Renk ad)
{
    const auto& satir = satirlar[size_t(ad)];
    return renkDegeri(koyuMu() ? satir.koyu : satir.acik);
}

QColor Tema::karistir(QColor ust, double oran, QColor alt)
{
    // White over black at 0.25 gives 0.25 in each channel. Alpha is ignored and the result is
    // opaque.
    const auto kanal = [oran](float a, float b) { return float(a * oran + b * (1 - oran)); };
    return QColor::fromRgbF(kanal(ust.redF(), alt.redF()), kanal(ust.greenF(), alt.greenF()),
                            kanal(ust.blueF(), alt.blueF()));
}

std::span<const Tema::RenkSatiri> Tema::palet()
{
    return satirlar;
}

QString Tema::stilDoldur(const QString& sablon, bool koyu)
{
    // Takes the longest run of word characters, so "@dolguKapaliYazisi" isn't mistaken for
    // "@dolguKapali".
    static const QRegularExpression ad(u"@(\\w+)"_s);
    return eslesmeleriDegistir(sablon, ad, [koyu](const auto& eslesme) {
        const auto satir = std::ranges::find_if(
            satirlar, [&](const RenkSatiri& s) { return s.ad == eslesme.capturedView(1); });
        if (satir == std::end(satirlar))
            throw std::invalid_argument("Unknown colour in the style sheet: " +
                                        eslesme.captured(1).toStdString());
        // The form with alpha keeps washes such as yalinUzerinde translucent.
        return renkDegeri(koyu ? satir->koyu : satir->acik).name(QColor::HexArgb);
    });
}

} // namespace kovenar::arayuz
