#pragma once

#include "Kovenar/Model/UygulamaModeli.h"

#include <QSystemTrayIcon>

namespace kovenar::arayuz {

class MenuCubuguIcerigi;

// The program's permanent place on the desktop: a sign that tells of a lost connection, and its panel. Some
// desktops have no tray; nothing depends on one.
class MenuCubuguSimgesi : public QObject
{
    Q_OBJECT
public:
    explicit MenuCubuguSimgesi(UygulamaModeli& model);
    ~MenuCubuguSimgesi() override;

    void gizle();
    static QIcon simge(bool uyari);

Q_SIGNALS:
    void cikisIstendi();

private:
    void goster();
    std::unique_ptr<QWidget> panelOlustur();
    void paneliAc();

    UygulamaModeli& model_;
    QSystemTrayIcon simge_;
    std::unique_ptr<QWidget> panel_;
    std::optional<bool> uyari_;
};

} // namespace kovenar::arayuz
