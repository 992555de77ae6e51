#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QString>

namespace kovenar::imza {
class AdaletEImzaIstemcisi;
class ImzaHizmeti;
} // namespace kovenar::imza

namespace kovenar::hizmet {

// The name on the card, from the card itself or else from the judiciary's signing application.
Gorev<std::optional<QString>> kartSahibiAdi(imza::ImzaHizmeti& imza,
                                            const imza::AdaletEImzaIstemcisi& adalet);
// The common name of a certificate's subject, or all of a subject without one.
std::optional<QString> konudakiAd(const QString& konu);

} // namespace kovenar::hizmet
