#pragma once

#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QWidget>

class QLineEdit;

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class TaslakAyrintiModeli;

// The lawyer's word on a filing that may or may not have reached the court.
class BelirsizKararFormu : public QWidget
{
    Q_OBJECT
public:
    explicit BelirsizKararFormu(TaslakAyrintiModeli& model);

private:
    QWidget* secim(BelirsizKarar karar, const QString& yazi);
    void goster();
    bool kaydedilebilir() const;
    Gorev<void> kaydet();

    TaslakAyrintiModeli& model_;
    std::optional<BelirsizKarar> karar_;
    bool mesgul_ = false;
    std::optional<QString> hata_;
    QLineEdit* isEmri_;
    QWidget* isEmriAlani_;
    QLineEdit* sifre_;
    Dugme* kaydet_;
    Bolge* not_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
