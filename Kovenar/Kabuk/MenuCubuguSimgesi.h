#pragma once

#include "Kovenar/Model/UygulamaModeli.h"

#include <QMenu>
#include <QSystemTrayIcon>
#include <QTimer>

namespace kovenar::arayuz {

class MenuCubuguIcerigi;

// The program's permanent place on the desktop: a sign that tells of a lost connection, its panel, and a menu
// for desktops that show nothing else. Some have no tray, or get it later; nothing depends on one.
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
    void kur();
    void menuyuKur();
    void goster();
    std::unique_ptr<QWidget> panelOlustur();
    void paneliAc();

    UygulamaModeli& model_;
    std::unique_ptr<QSystemTrayIcon> simge_; // once there is a tray
    QTimer bekleme_;
    QMenu menu_;
    QAction* baglan_ = nullptr;
    std::unique_ptr<QWidget> panel_;
    std::optional<bool> uyari_;
};

} // namespace kovenar::arayuz
