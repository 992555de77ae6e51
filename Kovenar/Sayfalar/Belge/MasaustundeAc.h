#pragma once

#include <QString>

// Hands saved files to the desktop.
namespace kovenar::arayuz {

// By its name alone: the desktop would run it, or follow it as a launcher.
bool calistirilirAdMi(const QString& ad);
// By its name and by its first bytes: no launcher, script, web page or program.
bool acilabilirBelgeMi(const QString& yol);

// A document opens in the program for its kind; anything else is only shown in its folder.
void belgeyiAc(const QString& yol);
void klasordeGoster(const QString& yol);

} // namespace kovenar::arayuz
