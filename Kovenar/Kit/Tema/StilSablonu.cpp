/*
 * Supplies the style sheet of the whole application with colour names in place of values.
 * Tema::uygula hands it to stilDoldur, which replaces each "@ad" for the current appearance, and
 * sets the result on the application; a change of appearance fills the same text again, so no rule
 * needs a light and a dark form. Variants of a control are chosen by the properties tur, boy,
 * renk, simgeli and hatali on the widget. Qt matches these when it polishes a widget, so one
 * changed later shows only after the style is unpolished and polished again.
 */
#include "Kovenar/Kit/Tema/Tema.h"

namespace kovenar::arayuz {

// "@ad" is a colour of the palette. Fonts stay out: a font in here would beat every setFont.
QString Tema::stilSablonu()
{
    // Borders that thicken must not move the text. A field has 28 + 2 * 1 = 30 in height and 9 + 1
    // = 10 at the side; with focus it has 26 + 2 * 2 = 30 and 8 + 2 = 10. Change border, padding
    // and min-height together. Among selectors of equal weight the later rule wins, so order
    // counts: disabled follows hover, and hatali follows focus to keep its red border there. A
    // large field needs its own focus rule with 32, since the general focus rule comes after the
    // large one and would set 26.
    return uR"(
QPushButton {
    min-height: 28px; padding: 0 12px; border: 1px solid @dugmeKenari; border-radius: 6px;
    background: @dugmeZemini; color: @metinRengi;
}
QPushButton:hover { background: @dugmeUzerinde; }
QPushButton:pressed, QPushButton:open { background: @dugmeBasili; }
QPushButton:disabled { background: transparent; border-color: @kenarRengi; color: @solukRenk; }
QPushButton[boy="kucuk"] { min-height: 24px; padding: 0 10px; }
QPushButton[boy="buyuk"] { min-height: 34px; padding: 0 18px; }

QPushButton[tur="birincil"] { background: @sabitMarkaRengi; border-color: @dolguKenari; color: @beyazRenk; }
QPushButton[tur="birincil"]:hover { background: @dolguUzerinde; }
QPushButton[tur="birincil"]:pressed { background: @dolguBasili; }
QPushButton[tur="birincil"]:disabled {
    background: @dolguKapali; border-color: @dolguKapali; color: @dolguKapaliYazisi;
}
QPushButton[tur="tehlike"] { color: @hataRengi; }
QPushButton[tur="tehlike"]:disabled { color: @solukRenk; }

QPushButton[tur="yalin"] { background: transparent; border-color: transparent; }
QPushButton[tur="yalin"]:hover { background: @yalinUzerinde; }
QPushButton[tur="yalin"]:pressed, QPushButton[tur="yalin"]:checked { background: @secimRengi; }

QPushButton[tur="suzgec"] { background: transparent; border-color: @kenarRengi; color: @ikincilMetinRengi; padding: 0 10px; }
QPushButton[tur="suzgec"]:hover { background: @dugmeUzerinde; }
QPushButton[tur="suzgec"]:checked {
    background: @kartRengi; border-color: @seciliSuzgecKenari; color: @markaRengi;
}

QPushButton[tur="baglanti"] {
    min-height: 24px; padding: 0; border: none; background: transparent; color: @markaRengi; text-align: left;
}
QPushButton[tur="baglanti"][renk="ikincil"] { color: @ikincilMetinRengi; }
QPushButton[tur="baglanti"]:hover { text-decoration: underline; }
QPushButton[tur="baglanti"]:disabled { color: @ikincilMetinRengi; text-decoration: none; }

QPushButton[tur="satir"] { min-height: 0; padding: 0; border: none; background: transparent; }

QToolButton {
    padding: 0; border: 1px solid transparent; border-radius: 6px;
    background: transparent;
}
QToolButton:hover { background: @yalinUzerinde; }
QToolButton:pressed, QToolButton:checked { background: @secimRengi; }
QToolButton::menu-indicator { image: none; }

QLineEdit, QAbstractSpinBox, QPlainTextEdit[tur="girdi"], QTextEdit[tur="girdi"] {
    border: 1px solid @girdiKenari; border-radius: 6px; background: @kartRengi;
    selection-background-color: @sabitMarkaRengi; selection-color: @beyazRenk;
}
QLineEdit, QAbstractSpinBox { min-height: 28px; padding: 0 9px; }
QLineEdit[boy="buyuk"] { min-height: 34px; }
QLineEdit[simgeli="true"] { padding-left: 0; }
QPlainTextEdit[tur="girdi"], QTextEdit[tur="girdi"] { padding: 3px 7px; }
QLineEdit:focus, QAbstractSpinBox:focus { border: 2px solid @altinRengi; padding: 0 8px; min-height: 26px; }
QLineEdit[boy="buyuk"]:focus { min-height: 32px; }
QLineEdit[simgeli="true"]:focus { padding-left: 0; }
QPlainTextEdit[tur="girdi"]:focus, QTextEdit[tur="girdi"]:focus { border: 2px solid @altinRengi; padding: 2px 6px; }
QLineEdit[hatali="true"], QAbstractSpinBox[hatali="true"] {
    border: 2px solid @hataRengi; padding: 0 8px; min-height: 26px;
}
QLineEdit:disabled, QAbstractSpinBox:disabled, QPlainTextEdit[tur="girdi"]:disabled {
    border: 1px solid @kenarRengi; background: transparent;
}
QLineEdit[tur="yalin"] {
    min-height: 0; padding: 0; margin-left: -2px; border: none; border-bottom: 1px solid transparent; border-radius: 0;
    background: transparent;
}
QLineEdit[tur="yalin"]:hover { border-bottom-color: @kenarRengi; }
QLineEdit[tur="yalin"]:focus { min-height: 0; padding: 0; border: none; border-bottom: 1px solid @altinRengi; }
QLineEdit > QToolButton { min-width: 0; min-height: 0; border: none; background: transparent; }
QAbstractSpinBox::up-button, QAbstractSpinBox::down-button { width: 0; border: none; }

QCalendarWidget { min-width: 260px; }
QCalendarWidget #qt_calendar_navigationbar { background: @kartRengi; border-bottom: 1px solid @kenarRengi; }
QCalendarWidget QToolButton { color: @metinRengi; padding: 0 6px; }
QCalendarWidget QAbstractItemView { background: @kartRengi; border: none; outline: none; }

QComboBox {
    min-height: 28px; padding: 0 28px 0 11px; border: 1px solid @dugmeKenari; border-radius: 6px;
    background: @dugmeZemini; color: @metinRengi;
}
QComboBox:hover { background: @dugmeUzerinde; }
QComboBox:disabled { background: transparent; border-color: @kenarRengi; color: @solukRenk; }
QComboBox[tur="yalin"] { background: transparent; border-color: transparent; }
QComboBox[tur="yalin"]:hover { background: @yalinUzerinde; }
QComboBox::drop-down { border: none; width: 0; }
QComboBox QAbstractItemView {
    padding: 4px; border: 1px solid @kenarRengi; border-radius: 8px; background: @kartRengi; outline: none;
    selection-background-color: @sabitMarkaRengi; selection-color: @beyazRenk;
}
QComboBox QAbstractItemView::item { min-height: 28px; padding: 0 8px; border-radius: 5px; }
QComboBox QAbstractItemView::item:selected { background: @sabitMarkaRengi; color: @beyazRenk; }

QMenu { padding: 5px; border: 1px solid @kenarRengi; border-radius: 8px; background: @kartRengi; }
QMenu::item { min-height: 20px; padding: 5px 24px 5px 10px; border-radius: 5px; color: @metinRengi; }
QMenu::item:selected { background: @sabitMarkaRengi; color: @beyazRenk; }
QMenu::item:disabled { color: @solukRenk; background: transparent; }
QMenu::icon { padding-left: 8px; }
QMenu::separator { height: 1px; margin: 5px 4px; background: @kenarRengi; }
QMenuBar { background: @ikincilZeminRengi; border-bottom: 1px solid @kenarRengi; }
QMenuBar::item { padding: 5px 10px; border-radius: 5px; background: transparent; }
QMenuBar::item:selected { background: @yalinUzerinde; }

QScrollBar { background: transparent; border: none; }
QScrollBar:vertical { width: 10px; }
QScrollBar:horizontal { height: 10px; }
QScrollBar::handle { background: @kaydirmaRengi; border-radius: 3px; margin: 2px; }
QScrollBar::handle:hover { background: @solukRenk; }
QScrollBar::handle:vertical { min-height: 32px; }
QScrollBar::handle:horizontal { min-width: 32px; }
QScrollBar::add-line, QScrollBar::sub-line { width: 0; height: 0; }
QScrollBar::add-page, QScrollBar::sub-page { background: transparent; }
QAbstractScrollArea::corner { background: transparent; border: none; }

QToolTip { padding: 4px 8px; border: 1px solid @kenarRengi; background: @kartRengi; color: @metinRengi; }
)"_s;
}

} // namespace kovenar::arayuz
