#pragma once

#include <QDBusMessage>
#include <QObject>

namespace kovenar::arayuz {

// Asks the desktop portal whether the system is dark, and follows it. Without a portal: light.
class SistemGorunumu : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    void basla();
    // The colour scheme inside a portal's value: 1 means dark.
    static bool koyuDegeri(QVariant deger);

Q_SIGNALS:
    void koyuDegisti(bool koyu);

private Q_SLOTS:
    void ayarDegisti(const QDBusMessage& ileti);

private:
    void yanitGeldi(const QDBusMessage& yanit);
};

} // namespace kovenar::arayuz
