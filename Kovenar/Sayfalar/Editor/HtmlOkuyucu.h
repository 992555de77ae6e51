#pragma once

#include "Kovenar/Sayfalar/Editor/Yapistirma.h"

namespace kovenar::arayuz {

// Foreign HTML as far as a document can hold it. No file is read and nothing is fetched: images come only
// from "data:" addresses, at most `genislik` points wide. What an office program wrote keeps its typefaces
// and colours, a web page's text takes those of `belgeYazisi`. Nothing when it has no content, or too much to
// be read.
Yapistirma::Alinan htmlOku(const QString& html, double genislik, const uyap::UdfRun& belgeYazisi);

} // namespace kovenar::arayuz
