#pragma once

#include "Kovenar/Kit/Denetim/Dugme.h"

#include <QPointer>

class QLayout;

namespace kovenar::arayuz {

class AcilirKart;

// The button of a background job, with a card below it that the job's control fills. Keep it outside a
// Bolge: the card closes with its button.
class ArkaPlanIsDugmesi : public Dugme
{
    Q_OBJECT
public:
    ArkaPlanIsDugmesi(const QString& simge, const QString& baslik, std::function<QLayout*()> icerik);
    ~ArkaPlanIsDugmesi() override;

    // The spinner in place of the symbol, and an open card's content anew.
    void goster(bool calisiyor);
    bool calisiyor() const { return halka_; }
    // Null while it is closed.
    QWidget* kart() const;

Q_SIGNALS:
    void acildi();
    void kapandi();

protected:
    void resizeEvent(QResizeEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;

private:
    void ac();
    void kapat();
    void halkayiYerlestir();

    const QIcon simge_;
    const std::function<QLayout*()> icerik_;
    QWidget* halka_ = nullptr;
    QPointer<AcilirKart> kart_;
};

} // namespace kovenar::arayuz
