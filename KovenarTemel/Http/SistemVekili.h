#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QNetworkProxy>
#include <QString>

#include <chrono>

namespace kovenar {

inline constexpr std::chrono::milliseconds vekilSiniri{5'000};

// The proxy that the system's settings name for an http or https address; none for one on this computer.
// An automatic configuration may have to be fetched first, and that can hang: after `sinir` the connection is
// direct, as a browser's, and until the answer has come nobody else waits for it.
Gorev<QNetworkProxy> sistemVekili(QString adres, std::chrono::milliseconds sinir = vekilSiniri);

// Whether that answer is still outstanding.
bool sistemVekiliSusuyor();

} // namespace kovenar
