#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

#include <QPointer>

#include <array>

namespace kovenar::arayuz {

class AnaPencere;
class SayfaPenceresi;

// The prompts over the main window: the card's PIN (over the document that needs it), a failure, an
// assistant's request. Each sheet belongs to the one request that it was opened for.
class PencereSayfaciklari : public QObject
{
    Q_OBJECT
public:
    PencereSayfaciklari(const ArayuzOrtami& ortam, AnaPencere* pencere);

    // Opens what is due and takes away what is over. Call it when the window comes to the screen.
    void denetle();

private:
    // In the order in which they come: the PIN's time runs.
    enum Tur { pin, hata, onay, turSayisi };
    struct Yuva
    {
        QString anahtar; // what the sheet was opened for
        QPointer<SayfaPenceresi> sayfa;
    };

    std::optional<QString> istenen(Tur tur) const;
    SayfaPenceresi* olustur(Tur tur, QWidget* ust) const;
    void kullaniciKapatti(Tur tur, const QString& anahtar);
    void kaldir(Yuva& yuva);

    ArayuzOrtami ortam_;
    AnaPencere* pencere_;
    std::array<Yuva, turSayisi> yuvalar_;
};

} // namespace kovenar::arayuz
