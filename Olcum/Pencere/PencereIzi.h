#pragma once

#include <QApplication>
#include <QEvent>
#include <QFile>
#include <QWidget>

#include <cstdio>
#include <functional>

namespace kovenar::olcum {

// Sees when something stands painted on the screen.
class PencereIzi : public QObject
{
public:
    PencereIzi() { qApp->installEventFilter(this); }

    // Calls `islem` from the event loop as soon as that widget, or something inside it, has been painted.
    void cizilince(std::function<QWidget*()> beklenen, std::function<void()> islem)
    {
        beklenen_ = std::move(beklenen);
        islem_ = std::move(islem);
    }

    // What the benchmark program reads.
    static void soyle(const char* ne, double deger = 0)
    {
        std::printf("%s %f\n", ne, deger);
        std::fflush(stdout);
    }
    static double bellekMB()
    {
        QFile dosya(QStringLiteral("/proc/self/status"));
        if (dosya.open(QIODevice::ReadOnly)) {
            for (const QByteArray& satir : dosya.readAll().split('\n')) {
                if (satir.startsWith("VmRSS:"))
                    return satir.mid(6).trimmed().chopped(3).toDouble() / 1000;
            }
        }
        return 0;
    }

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override
    {
        if (olay->type() != QEvent::Paint || !nesne->isWidgetType() || !islem_)
            return false;
        const QWidget* aranan = beklenen_();
        const auto* cizilen = static_cast<QWidget*>(nesne);
        if (aranan && (cizilen == aranan || aranan->isAncestorOf(cizilen)))
            QMetaObject::invokeMethod(this, std::exchange(islem_, {}), Qt::QueuedConnection);
        return false;
    }

private:
    std::function<QWidget*()> beklenen_;
    std::function<void()> islem_;
};

} // namespace kovenar::olcum
