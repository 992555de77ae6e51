#pragma once

#include "KovenarAlan/Takvim/EtkinlikFormu.h"

#include <QLineEdit>

#include <functional>

namespace kovenar::arayuz {

class EtkinlikModeli;

// A day or an hour of the form, taken when the user has finished it. What is no such value stays as it was
// typed and stops the save: Qt's own date field would silently fall back to another day.
class ZamanAlani : public QLineEdit
{
    Q_OBJECT
public:
    enum class Tur { gun, saat };
    // How it reads its day key or "HH:mm" from the form, and writes one back.
    struct Bag
    {
        std::function<QString(const EtkinlikFormu&)> oku;
        std::function<void(EtkinlikFormu&, const QString&)> yaz;
    };

    ZamanAlani(EtkinlikModeli& model, Tur tur, const QString& ad, Bag bag);

protected:
    void keyPressEvent(QKeyEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;

private:
    std::optional<QString> yazilan() const;
    void goster();
    void yaz(const QString& deger);
    void bitir();
    void adimla(int adim);
    void takvimiAc();

    EtkinlikModeli& model_;
    const Tur tur_;
    const Bag bag_;
    QString deger_;
};

// The word at the beginning of a row of the form.
QWidget* satirEtiketi(const QString& yazi);

} // namespace kovenar::arayuz
