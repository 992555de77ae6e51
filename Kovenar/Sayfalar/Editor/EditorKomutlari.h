#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

class QTextEdit;

// Formatting of what is selected, or of what is typed next. Each command is one step of undo; a text that
// can't be edited stays as it is.
namespace kovenar::arayuz::EditorKomutlari {

enum class Stil { kalin, italik, altiCizili, ustuCizili };

// At the start of the selection, or at the caret; without text and runs.
uyap::UdfRun gecerliOznitelikler(const QTextEdit& alan);
uyap::UdfParagraf gecerliParagrafStili(const QTextEdit& alan);
bool stilAcikMi(const QTextEdit& alan, Stil stil);

void aileAyarla(QTextEdit& alan, const QString& aile);
void puntoAyarla(QTextEdit& alan, double punto);
void stilAyarla(QTextEdit& alan, Stil stil, bool acik);

void hizalamaAyarla(QTextEdit& alan, uyap::UdfHizalama hizalama);
void girintiDegistir(QTextEdit& alan, bool artir);
void ilkSatirGirintisiAyarla(QTextEdit& alan, double girinti);
void satirAraligiAyarla(QTextEdit& alan, double aralik);

// Selects what the next or the last cell holds; behind a table's last one begins a new row. False outside
// tables.
bool hucreyeGec(QTextEdit& alan, bool geri);

} // namespace kovenar::arayuz::EditorKomutlari
