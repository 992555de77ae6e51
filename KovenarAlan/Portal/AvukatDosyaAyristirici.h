#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"

// The lawyer portal's answers change their shape from one operation and version to the next. What cannot be
// read is left out.
namespace kovenar::AvukatDosyaAyristirici {

// The rows of a search answer, as they came.
JSONDegeri::Dizi satirlar(const JSONDegeri& yanit);
// The case files of a search answer, each once.
QList<AvukatDosyasi> dosyalar(const JSONDegeri& yanit);
// Whether it has rows at all, if only none of them.
bool listeMi(const JSONDegeri& yanit);
// The same of case files and of a file's documents. Rows that are all something else, as a notice is, are
// none.
bool dosyaListesiMi(const JSONDegeri& yanit);
bool evrakListesiMi(const JSONDegeri& yanit);
AvukatDosyaSayfasi sayfa(const JSONDegeri& yanit);

// The rows of a document list as they stand.
struct EvrakSatirlari
{
    QList<QList<JSONDegeri>> gruplar;
    bool gruplu = false; // by the portal; otherwise they were searched for, and at most `sinir` taken
};
EvrakSatirlari evrakSatirlari(const JSONDegeri& yanit, int sinir);
// The same, each document once: groups repeat one another's, also under other identifiers.
QList<JSONDegeri> tekilEvrakSatirlari(const JSONDegeri& yanit, int sinir);
// The documents of a case file, each once and at most `sinir` of them.
QList<AvukatEvraki> ayristir(const JSONDegeri& yanit, int sinir);
// The message of an answer that carries an error code.
std::optional<QString> veriHatasi(const JSONDegeri& yanit);

// The text or number, trimmed, unless it is blank.
std::optional<QString> doluMetin(const JSONDegeri& deger);

} // namespace kovenar::AvukatDosyaAyristirici
