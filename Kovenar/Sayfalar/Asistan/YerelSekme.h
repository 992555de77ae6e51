#pragma once

#include <QString>

class QWidget;

namespace kovenar::arayuz {

class GelismisAyarlarModeli;
class KaynakDeposu;

// Assistants on this computer: their keys, and the set-up of the bridge as far as the settings name one.
QWidget* yerelSekme(const KaynakDeposu& depo, GelismisAyarlarModeli& model);

// How an assistant starts the bridge in this package. The key may be empty in the command line.
QString komutSatiri(const QString& paket, const QString& anahtar);
QString jsonParcasi(const QString& paket, const QString& anahtar);

} // namespace kovenar::arayuz
