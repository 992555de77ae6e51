#pragma once

#include "KovenarAlan/Bilesen.h"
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
QString uyapAcHataMetni(const KovenarHatasi& hata, const QString& kartSahibi);
// Why the station cannot be reached through the maker's server.
std::optional<QString> bulutHataMetni(const std::optional<QString>& kod);

QString istasyonKapali();
QString uzaktanUyapIstasyonda();
QString uzakPencereYok();

// The e-signature component on a client computer; `kartHazir` is absent when the station is out of reach.
std::pair<BaglantiDurumu, QString> istemciEimzaDurumu(std::optional<bool> kartHazir);

} // namespace kovenar::OrtakImzaMetinleri
