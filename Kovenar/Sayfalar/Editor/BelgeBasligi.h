#pragma once

#include <QWidget>

class QLineEdit;

namespace kovenar::arayuz {

class BelgeEditoruModeli;
class Bolge;
class Etiket;

// The document's title, where it is kept, and whether it is saved.
class BelgeBasligi : public QWidget
{
    Q_OBJECT
public:
    explicit BelgeBasligi(BelgeEditoruModeli& model);

private:
    void goster();
    QString yerMetni() const;
    QLayout* rozet();

    BelgeEditoruModeli& model_;
    Etiket *ad_, *yer_, *dosya_;
    QLineEdit *baslikAlani_, *turAlani_;
    QWidget *yerel_, *taslak_;
    Bolge* rozet_;
};

} // namespace kovenar::arayuz
