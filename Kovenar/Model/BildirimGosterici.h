#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QHash>
#include <QObject>
#include <QSet>

#include <functional>

namespace kovenar::arayuz {

// Posts notifications through the desktop's notification service. No call waits for it: who has to know reads
// `YerelBildirim::yanit`. A desktop without one only costs a line in the log.
class BildirimGosterici : public QObject
{
    Q_OBJECT
public:
    explicit BildirimGosterici(QDBusConnection yol = QDBusConnection::sessionBus());

    // What the user does with a notification.
    std::function<void(std::optional<Bilesen>)> tiklandi;
    std::function<void(Bilesen)> yenidenBaglanIstendi;
    std::function<void()> yenidenBaslatIstendi;
    std::function<void()> oneGetir;
    // Told once why notifications don't work.
    std::function<void(const QString&)> sorun;

    virtual void kur();
    virtual void goster(const YerelBildirim& bildirim);
    // Takes those about a person's work off the desktop, which keeps them for whoever comes next.
    void geriCek();
    // What it told is over.
    virtual void geriCek(const QString& kimlik);
    // Can notifications be shown at all?
    Gorev<bool> izinDurumu();

Q_SIGNALS:
    void gosterildi(std::optional<Bilesen> bilesen);

private Q_SLOTS:
    void eylemSecildi(uint numara, const QString& eylem);
    void kapandi(uint numara, uint neden);
    void etkinlestirmeGeldi(uint numara, const QString& belirtec);

private:
    struct Gosterilen
    {
        QString kimlik;
        std::optional<Bilesen> bilesen;
        bool kisisel = false;
    };

    void cagir(const QDBusMessage& ileti, std::function<void(const QDBusMessage& yanit)> bitince);
    void yetenekleriSor(std::function<void(bool)> bitince = {});
    void kapat(uint numara);
    void sorunBildir(const QString& neden);

    QDBusConnection yol_;
    QHash<uint, Gosterilen> gosterilenler_;
    std::optional<QStringList> yetenekler_;
    int geriCekmeNo_ = 0;
    QSet<QString> gecenler_; // taken back, perhaps before the desktop had shown them
    bool sorunBildirildi_ = false;
};

} // namespace kovenar::arayuz
