#pragma once

class QWidget;

namespace kovenar::arayuz {

class GelismisAyarlarModeli;
class KaynakDeposu;

// Usage, remote access and consent as the server reports them.
QWidget* hesapSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model);
// The connector's address, and the account's computers.
QWidget* webSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model);
QWidget* uygulamalarSekmesi(GelismisAyarlarModeli& model);
QWidget* gizlilikSekmesi(const KaynakDeposu& depo, GelismisAyarlarModeli& model);

} // namespace kovenar::arayuz
