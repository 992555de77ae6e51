/*
 * Talks to the X server over Qt's own connection: who owns a selection, which program has the
 * keyboard, and how windows are activated, stacked and sized. Each public function first gets the
 * connection from x11Baglantisi and without one does nothing or gives a neutral answer. Questions
 * wait for the server's reply, while wishes for the window manager are built as events and go out
 * through yoneticiyeGonder.
 */
#include "Kovenar/Kit/Tema/X11Sorulari.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QGuiApplication>

#include <array>
#include <cstdlib>
#include <cstring>
#include <memory>

#include <xcb/xcb.h>

namespace kovenar::arayuz {

namespace {

template <class Y>
auto sahipli(Y* yanit)
{
    // Replies come from malloc and end with free; a null reply stays null, so callers test before
    // they read.
    return std::unique_ptr<Y, decltype(&std::free)>(yanit, &std::free);
}

// Null without X.
xcb_connection_t* x11Baglantisi()
{
    const auto* x11 = QGuiApplication::platformName() == u"xcb"
                          ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>()
                          : nullptr;
    return x11 ? x11->connection() : nullptr;
}

xcb_atom_t atomu(xcb_connection_t* baglanti, std::string_view ad)
{
    // The false lets the server create an atom for a name that it doesn't know yet, so an unused
    // name gives a valid atom without an owner. The length goes along, so the text needs no
    // terminating zero.
    const auto atom = sahipli(xcb_intern_atom_reply(
        baglanti, xcb_intern_atom(baglanti, false, uint16_t(ad.size()), ad.data()), nullptr));
    return atom ? atom->atom : xcb_atom_t(XCB_NONE);
}

xcb_window_t klavyePenceresi(xcb_connection_t* baglanti)
{
    // The focus may also be one of the protocol's special values instead of a real window. Those
    // are small numbers that x11BaskaProgramda masks to 0.
    const auto odak = sahipli(xcb_get_input_focus_reply(baglanti, xcb_get_input_focus(baglanti), nullptr));
    return odak ? odak->focus : xcb_window_t(XCB_NONE);
}

// As the window manager tells it.
xcb_window_t etkinPencere(xcb_connection_t* baglanti)
{
    const auto kok = xcb_setup_roots_iterator(xcb_get_setup(baglanti)).data->root;
    const auto soru =
        xcb_get_property(baglanti, false, kok, atomu(baglanti, "_NET_ACTIVE_WINDOW"), XCB_ATOM_WINDOW, 0, 1);
    const auto deger = sahipli(xcb_get_property_reply(baglanti, soru, nullptr));
    // One 32-bit unit was asked for. A missing property has length 0, fails the comparison with 4
    // bytes and counts as no active window.
    return deger && xcb_get_property_value_length(deger.get()) == int(sizeof(xcb_window_t))
               ? *static_cast<const xcb_window_t*>(xcb_get_property_value(deger.get()))
               : xcb_window_t(XCB_NONE);
}

template <class O>
void yoneticiyeGonder(xcb_connection_t* baglanti, const O& olay)
{
    // Sent whole, also where the event is shorter.
    std::array<char, 32> ileti{};
    // A configure request fills 28 of the 32 bytes; the rest stays zero.
    std::memcpy(ileti.data(), &olay, sizeof olay);
    xcb_send_event(baglanti, false, xcb_setup_roots_iterator(xcb_get_setup(baglanti)).data->root,
                   XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY, ileti.data());
    // No reply is awaited here, so without the flush the event could stay in xcb's buffer.
    xcb_flush(baglanti);
}

} // namespace

std::optional<bool> x11SecimiSahipli(std::string_view ad)
{
    auto* baglanti = x11Baglantisi();
    if (!baglanti)
        return std::nullopt;
    const auto sahip = sahipli(xcb_get_selection_owner_reply(
        baglanti, xcb_get_selection_owner(baglanti, atomu(baglanti, ad)), nullptr));
    return sahip && sahip->owner != XCB_NONE;
}

bool x11BaskaProgramda()
{
    auto* baglanti = x11Baglantisi();
    if (!baglanti)
        return false;
    const auto* kurulum = xcb_get_setup(baglanti);
    // The server gives each client its own range of ids, and the mask covers the bits that the
    // client chooses itself. With mask 0x1fffff the window 0x2a00007 belongs to client 0x2a00000.
    const auto programi = [kurulum](xcb_window_t pencere) { return pencere & ~kurulum->resource_id_mask; };
    // The server's own windows, the root among them, have no program. When a window closes the keyboard may
    // rest with the window manager for a moment, and for as long as the user works in a program without X.
    const auto klavyede = programi(klavyePenceresi(baglanti));
    // Both signs must point away from this program. No active window gives 0, which differs from
    // this program's base and so doesn't object. The manager's property is only read once the
    // keyboard is known to be elsewhere.
    return klavyede != 0 && klavyede != kurulum->resource_id_base &&
           programi(etkinPencere(baglanti)) != kurulum->resource_id_base;
}

void x11EtkinlestirmeIste(quintptr pencere)
{
    auto* baglanti = x11Baglantisi();
    if (!baglanti)
        return;
    // The data words stay zero, the time among them, so the request names no earlier input.
    xcb_client_message_event_t istek{};
    istek.response_type = XCB_CLIENT_MESSAGE;
    istek.format = 32;
    istek.window = xcb_window_t(pencere);
    istek.type = atomu(baglanti, "_NET_ACTIVE_WINDOW");
    yoneticiyeGonder(baglanti, istek);
}

void x11AltaAl(quintptr pencere)
{
    auto* baglanti = x11Baglantisi();
    xcb_configure_request_event_t istek{};
    istek.response_type = XCB_CONFIGURE_REQUEST;
    istek.window = xcb_window_t(pencere);
    // The wish goes to the window manager as an event, since a direct request can fail once the
    // windows sit in frames of their own and are no longer siblings. Without an active window
    // there is nothing to go below, and nothing is sent.
    istek.sibling = baglanti ? etkinPencere(baglanti) : xcb_window_t(XCB_NONE);
    istek.stack_mode = XCB_STACK_MODE_BELOW;
    istek.value_mask = XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE;
    if (istek.sibling != XCB_NONE)
        yoneticiyeGonder(baglanti, istek);
}

void x11KlavyeyiDevret(quintptr kimden, quintptr kime)
{
    auto* baglanti = x11Baglantisi();
    // If the keyboard has meanwhile gone to a third window or another program, it stays there.
    if (!baglanti || klavyePenceresi(baglanti) != kimden)
        return;
    xcb_set_input_focus(baglanti, XCB_INPUT_FOCUS_PARENT, xcb_window_t(kime), XCB_CURRENT_TIME);
}

void x11BoyutunuSor(quintptr pencere)
{
    auto* baglanti = x11Baglantisi();
    if (!baglanti)
        return;
    const auto yer =
        sahipli(xcb_get_geometry_reply(baglanti, xcb_get_geometry(baglanti, xcb_window_t(pencere)), nullptr));
    if (!yer)
        return;
    // The window is asked to take the size that it has, 800 by 600 stays 800 by 600. xcb wants the
    // values in the order of the mask's bits, width before height, each as 32 bits.
    const std::array<uint32_t, 2> boyut{yer->width, yer->height};
    xcb_configure_window(baglanti, xcb_window_t(pencere), XCB_CONFIG_WINDOW_WIDTH | XCB_CONFIG_WINDOW_HEIGHT,
                         boyut.data());
    xcb_flush(baglanti);
}

} // namespace kovenar::arayuz
