/*
 * Declares the widget that edits an event's reminders through the shared model, rebuilding its
 * rows when their number changes.
 */
#pragma once

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class EtkinlikModeli;

// An event's reminders, a row each.
class HatirlatmaBolumu : public QWidget
{
    Q_OBJECT
public:
    explicit HatirlatmaBolumu(EtkinlikModeli& model);

private:
    QLayout* satir(qsizetype sira);
    void satirlariKur();
    void degistir(const std::function<void(QStringList&)>& islem);
    void odakla(qsizetype sira);

    EtkinlikModeli& model_;
    Bolge* satirlar_;
    QWidget* ekleSatiri_;
    // In row order, and refilled at each rebuild.
    QList<QWidget*> seciciler_;
};

} // namespace kovenar::arayuz
