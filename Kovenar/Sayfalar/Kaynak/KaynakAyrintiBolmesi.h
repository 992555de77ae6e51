#pragma once

#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiModeli.h"

#include <QWidget>

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class UzunMetin;

// The pane in which a decision or an article is read.
class KaynakAyrintiBolmesi : public QWidget
{
    Q_OBJECT
public:
    explicit KaynakAyrintiBolmesi(KaynakAyrintiModeli& model);

private:
    void goster();
    QLayout* bolme();
    QLayout* ust();
    QWidget* govde();
    QWidget* dip();
    void kopyaDugmesiniGoster();

    KaynakAyrintiModeli& model_;
    std::optional<KaynakAyrintisi> gosterilen_;
    Bolge* bolge_;
    // Of the present content, where it has them.
    Dugme* kopyala_ = nullptr;
    UzunMetin* metin_ = nullptr;
};

} // namespace kovenar::arayuz
