#pragma once

#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"
#include "KovenarTemel/Gorev/Gorev.h"

// Reads the application firewall through its tool. On a system without the tool everything is unknown.
namespace kovenar::hizmet::MacGuvenlikDuvari {

Gorev<MacGuvenlikDuvariDurumu> denetle(QString uygulamaYolu);

// The tool's answers; the empty text is no answer.
std::optional<bool> durumCoz(const QString& yanit);
MacGuvenlikDuvariDurumu ciktiCoz(const QString& genel, const QString& tumunu, const QString& uygulama,
                                 const QString& imzali);

} // namespace kovenar::hizmet::MacGuvenlikDuvari
