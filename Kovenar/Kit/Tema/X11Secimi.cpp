/*
 * Asks the X server in two round trips whether a selection has an owner: the name becomes an atom,
 * then the atom's owner is fetched. A reply that fails counts as not owned, and only a platform
 * other than xcb gives no value.
 */
#include "Kovenar/Kit/Tema/X11Secimi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QGuiApplication>

#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

namespace kovenar::arayuz {

namespace {

template <class Y>
auto sahipli(Y* yanit)
{
    // xcb allocates its replies with malloc, so free has to release them.
    return std::unique_ptr<Y, decltype(&std::free)>(yanit, &std::free);
}

} // namespace

std::optional<bool> x11SecimiSahipli(std::string_view ad)
{
    const auto* x11 = QGuiApplication::platformName() == u"xcb"
                          ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>()
                          : nullptr;
    if (!x11)
        return std::nullopt;
    auto* baglanti = x11->connection();
    const auto atom = sahipli(xcb_intern_atom_reply(
        baglanti, xcb_intern_atom(baglanti, false, uint16_t(ad.size()), ad.data()), nullptr));
    if (!atom)
        return false;
    const auto sahip = sahipli(
        xcb_get_selection_owner_reply(baglanti, xcb_get_selection_owner(baglanti, atom->atom), nullptr));
    return sahip && sahip->owner != XCB_NONE;
}

} // namespace kovenar::arayuz
