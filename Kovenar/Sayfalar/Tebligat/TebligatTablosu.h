#pragma once

#include <QWidget>

class QPushButton;

namespace kovenar::arayuz {

class Etiket;
class TebligatlarModeli;
class TebligatSatiriGorunumu;

// One page of the notifications under their column titles, with the pager.
class TebligatTablosu : public QWidget
{
    Q_OBJECT
public:
    explicit TebligatTablosu(TebligatlarModeli& model);

    void goster(qint64 simdi);

private:
    TebligatlarModeli& model_;
    QList<TebligatSatiriGorunumu*> satirlar_;
    Etiket* bosMetni_;
    QWidget* bos_;
    Etiket* aralikMetni_;
    Etiket* sayfaMetni_;
    QPushButton* onceki_;
    QPushButton* sonraki_;
};

} // namespace kovenar::arayuz
