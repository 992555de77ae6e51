#pragma once

#include <glib-object.h>

#include <memory>

namespace kovenar::altyapi {

struct GBirak
{
    void operator()(gpointer nesne) const { g_object_unref(nesne); }
};

// Owns one reference to a GLib object.
template <class T>
using GNesnesi = std::unique_ptr<T, GBirak>;

struct GHataBirak
{
    void operator()(GError* hata) const { g_error_free(hata); }
};
using GHata = std::unique_ptr<GError, GHataBirak>;

} // namespace kovenar::altyapi
