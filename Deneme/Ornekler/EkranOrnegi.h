#pragma once

#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Ornekler.h"

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"

#include <QAbstractButton>
#include <QTest>

namespace kovenar::ornekler {

using Senaryo = OnizlemeServisleri::Senaryo;
// Changes the sample agent before it starts.
using Hazirlik = std::function<void(OnizlemeOrtami&)>;

// The smallest main window.
constexpr QSize enDar{1000, 720};

// A new sample agent, which lives until the next sample is opened.
OnizlemeOrtami& ortamKur(Senaryo senaryo, SaatPortu* saat = nullptr);
OnizlemeOrtami& acikOrtam();

// The main window on one page.
QWidget* sayfaPenceresi(Sayfa sayfa, Senaryo senaryo, const Hazirlik& hazirla = {});
// The same, to be opened later.
std::function<QWidget*()> sayfada(Sayfa sayfa, Hazirlik hazirla = {}, Senaryo senaryo = Senaryo::olagan);

// These wait for the screen, and complain when it never shows what they need.
// Presses the button of this name or, failing that, one whose name begins so.
void bas(QWidget* pencere, const QString& ad);
std::function<void(QWidget*)> sirayla(QStringList dugmeler);
void doldur(QWidget* pencere, const QString& alan, const QString& yazi);
std::function<void(QWidget*)> yazincaya(QString yazi);

// For windows that open with a sheet: the window itself is activated last otherwise.
void sayfacigaGec(QWidget* pencere);

} // namespace kovenar::ornekler
