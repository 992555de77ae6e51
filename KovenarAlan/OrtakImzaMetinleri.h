#pragma once

#include "KovenarAlan/KovenarHatasi.h"

// What the screens say about the shared signature.
namespace kovenar::OrtakImzaMetinleri {

// Server and station refuse with this code until the colleague has accepted the grant.
QString yetkiOnayBekliyorKodu();
QString yetkiOnayBekliyorIpucu();

// Questions; each takes the name of whom it is about.
QString yetkiVerSorusu(const QString& eposta);
QString imzaYetkisiEkleSorusu(const QString& ad);
QString uzakKullanimSorusu(const QString& ad);
QString yetkiKaldirSorusu(const QString& ad);
QString reddetSorusu(const QString& ad);
QString ayrilSorusu(const QString& ad);

QString yetkiVerHataMetni(const KovenarHatasi& hata);

} // namespace kovenar::OrtakImzaMetinleri
