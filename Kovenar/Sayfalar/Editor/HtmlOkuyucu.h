#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

namespace kovenar::arayuz {

// Foreign HTML as far as a document can hold it. No file is read and nothing is fetched: images come only
// from "data:" addresses, at most `genislik` points wide. Nothing when it has no content, or tables too
// large to build.
QList<uyap::UdfBlok> htmlBloklari(const QString& html, double genislik);

} // namespace kovenar::arayuz
