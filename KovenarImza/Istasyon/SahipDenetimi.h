#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"

// The station lends the card and the portal session of the one person who opened it.
namespace kovenar::imza::SahipDenetimi {

// Whose station it becomes, or stays, with the card that is in the reader: only a closed one changes hands.
// Throws ORTAK_KART_YOK and ORTAK_BASKA_KISI.
Gorev<Sahip> acilista(const IstasyonOrtami& ortam, Sahip onceki);

// Whose card is in the reader is unknown while there is none.
Gorev<bool> kartBaskasinin(const IstasyonOrtami& ortam);
// Whether what the portal's port would answer a call of this class now is the holder's; nothing when it is
// not known whose it is. Without a session the archive answers, to those who only read.
Gorev<std::optional<bool>> portalSahibinin(const IstasyonOrtami& ortam, UcSinifi sinif);

// Why a client's call of this class cannot be served now.
Gorev<std::optional<KovenarHatasi>> engel(const IstasyonOrtami& ortam, UcSinifi sinif);

} // namespace kovenar::imza::SahipDenetimi
