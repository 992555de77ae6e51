#pragma once

class QSize;
class QWidget;

namespace kovenar::arayuz {

// Gives a new window its size, or less on a small screen, in the middle of the screen.
void ortayaYerlestir(QWidget* pencere, QSize boyut);

// Keeps the window's title bar and lower edge within reach, also when a screen goes or gets a panel. Its
// least size is this, or less on a small screen.
void ekrandaTut(QWidget* pencere, QSize enAzBoyut);

// Has the user brought the keyboard to this window? It may have got that unasked, just after it came up.
bool kullaniciGetirdi(QWidget* pencere);
// Does the user work in this window, or in a sheet over it?
bool kullanimdaMi(const QWidget* pencere);
// For a moment after a sheet that had the keyboard has closed, no window of the program in use has it.
bool klavyeAraliktaMi();
// For a window that is closing over another: hands the keyboard down while it still has it. Until the window
// manager had chosen a window, keys would go to whatever lies under the mouse.
void klavyeyiAltaVer(const QWidget* kapanan, const QWidget* alttaki);

// Why a window comes up decides whether it takes the keyboard.
enum class Gelis {
    istendi,       // the user has just asked for it
    beklenen,      // what the user does may have led to it: not while typing or in another program
    kendiliginden, // never
};

// Shows the window, or marks it for the user's attention; in front only with the keyboard. True when it takes
// that.
bool pencereyiGetir(QWidget* pencere, Gelis gelis);

} // namespace kovenar::arayuz
