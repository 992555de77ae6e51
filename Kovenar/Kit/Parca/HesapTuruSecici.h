#pragma once

#include "KovenarAlan/Hesap/HesapTuru.h"

#include <QWidget>

#include <optional>

namespace kovenar::arayuz {

class Etiket;

// The six kinds of account, of which the user chooses one.
class HesapTuruSecici : public QWidget
{
    Q_OBJECT
public:
    // `aciklamali`: a sentence about the chosen kind stands below.
    HesapTuruSecici(std::optional<HesapTuru> secili, bool aciklamali);

    std::optional<HesapTuru> secili() const { return secili_; }
    // For whoever goes on without a choice.
    static QString secilmediMetni();

Q_SIGNALS:
    void secildi(kovenar::HesapTuru tur);

private:
    void aciklamayiYaz();

    std::optional<HesapTuru> secili_;
    Etiket* aciklama_ = nullptr;
};

} // namespace kovenar::arayuz
