#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

class BelgeEditoruModeli;

// Signs an open document as it is at that moment, into a file of its own.
class BelgeImzasi
{
public:
    BelgeImzasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& belge)
        : ortam_(ortam)
        , belge_(belge)
    {}

    bool suruyor() const { return suruyor_; }
    bool kartBekler() const { return kartBekler_; }
    bool pinReddedildi() const { return pinReddedildi_; }

    Gorev<void> imzala();

private:
    Gorev<QByteArray> imzaliHali();
    // What the user reads of it; nothing when she gave up.
    Gorev<QString> imzaliyiKaydet(QByteArray imzali);

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& belge_;
    QString sonuc_;
    bool suruyor_ = false;
    bool kartBekler_ = false;
    bool pinReddedildi_ = false;
};

} // namespace kovenar::arayuz
