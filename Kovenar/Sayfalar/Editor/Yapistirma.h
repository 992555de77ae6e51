#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

class QMimeData;

// What comes from the clipboard or is dropped, as blocks that a document can hold.
namespace kovenar::arayuz::Yapistirma {

bool alinirMi(const QMimeData& veri);

// Nothing when it is to be taken as plain text. Images come at most `genislik` points wide.
QList<uyap::UdfBlok> bloklar(const QMimeData& veri, double genislik);

} // namespace kovenar::arayuz::Yapistirma
