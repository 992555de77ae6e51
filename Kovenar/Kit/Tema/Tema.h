#pragma once

#include "Kovenar/Kit/Tema/Renk.h"
#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QColor>
#include <QObject>

#include <span>

namespace kovenar {

enum class GorunumTercihi { sistem, acik, koyu };
template <>
inline constexpr auto enumAdlari<GorunumTercihi> = adlar(u"sistem", u"acik", u"koyu");

} // namespace kovenar

namespace kovenar::arayuz {

// Owns the colours and the application's appearance. Painted widgets ask for their colours inside
// paintEvent: a change of appearance then repaints everything, and nobody has to listen for it.
class Tema : public QObject
{
    Q_OBJECT
public:
    // Fonts, style, style sheet and focus ring of the application, right after the QApplication. A second
    // call only changes the preference.
    static void kur(GorunumTercihi tercih = GorunumTercihi::sistem);
    static Tema& tek();

    static QColor renk(Renk ad);
    static bool koyuMu();
    // `oran` of the colour over the other, opaque.
    static QColor karistir(QColor ust, double oran, QColor alt);
    static QColor karistir(Renk ust, double oran, Renk alt) { return karistir(renk(ust), oran, renk(alt)); }

    GorunumTercihi tercih() const { return tercih_; }
    void tercihAyarla(GorunumTercihi tercih);

    struct RenkSatiri
    {
        QLatin1StringView ad;
        QRgb acik, koyu;
    };
    static std::span<const RenkSatiri> palet();
    // Fills "@ad" in a style sheet with the colours of one appearance. Throws for a name that the palette
    // lacks.
    static QString stilDoldur(const QString& sablon, bool koyu);
    static QString stilSablonu();

Q_SIGNALS:
    // For storing the choice; colours need no signal.
    void tercihDegisti(kovenar::GorunumTercihi tercih);

private:
    explicit Tema(QObject* ust);
    void sistemiIzle();
    void uygula();

    GorunumTercihi tercih_ = GorunumTercihi::sistem;
    bool sistemKoyu_ = false;
    bool koyu_ = false;
};

} // namespace kovenar::arayuz
