#pragma once

#include "KovenarUyap/UyapJSON.h"

#include <QUrl>

#include <optional>

namespace kovenar::uyap {

// Reads what the capture script reports of the page's own requests. The page can forge such reports, so
// one that is too long, no object, or about another origin than the page's gives nothing. A query that
// may hold a secret is cut off.
std::optional<UyapJSON> yakalananIstegiOku(const QString& metin, const QUrl& sayfa);

} // namespace kovenar::uyap
