#pragma once

#include "KovenarAlan/KovenarHatasi.h"

// The errors that more than one part of the station and its client raise or test.
namespace kovenar::imza::OrtakHatalari {

KovenarHatasi zarf();
KovenarHatasi buyuk();
KovenarHatasi beklenmedik();
KovenarHatasi eslesmemis();
// To a caller from outside; to the owner of this computer; to a job that had been accepted.
KovenarHatasi kapali();
KovenarHatasi acilmamis();
KovenarHatasi kapatildi();
// A relayed call to a computer that takes none.
KovenarHatasi bulutYok();
KovenarHatasi siraDolu();
KovenarHatasi siraSuresi();
KovenarHatasi siradanCikarildi();
// The card or the portal session at the station is not its holder's now.
KovenarHatasi baskaKisi();
KovenarHatasi oturumYok();
KovenarHatasi kartYok();
KovenarHatasi saatUyusmuyor();
KovenarHatasi tekrar();
// A signing or writing call that may have been carried out.
KovenarHatasi belirsiz(const QString& ileti);

} // namespace kovenar::imza::OrtakHatalari
