#pragma once

class QLayout;

// The bars above and below the list, as the model stands now.
namespace kovenar::arayuz {

class TebligatlarModeli;

QLayout* baglantiSatiri(TebligatlarModeli& model);
// Needs the synchronisation's state.
QLayout* esitlemeSatiri(TebligatlarModeli& model);

} // namespace kovenar::arayuz
