#pragma once

#include <QWidget>

#include <functional>

namespace kovenar::arayuz {

class BelgeEditoruModeli;
class Dugme;

// Save as, sign, send and save. Focus on them is focus on signing.
class BelgeDugmeleri : public QWidget
{
    Q_OBJECT
public:
    BelgeDugmeleri(BelgeEditoruModeli& model, std::function<void()> gonder);

    // In a narrow window all but "Kaydet" fold into a menu.
    void katla(bool katli);

private:
    QWidget* menuDugmesi();
    void goster();

    BelgeEditoruModeli& model_;
    Dugme *farkli_, *imzala_, *gonder_, *kaydet_;
    QWidget *imzalaniyor_, *menu_;
    bool katli_ = false;
};

} // namespace kovenar::arayuz
