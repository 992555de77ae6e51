#pragma once

#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"

namespace kovenar::arayuz {

class BelgeEditoruModeli;

// The sheet in an editor window: the model's text, edited in place.
class DuzenlenebilirSayfa : public UdfSayfaKabi
{
    Q_OBJECT
public:
    explicit DuzenlenebilirSayfa(BelgeEditoruModeli& model);

private:
    void surumUygula();

    BelgeEditoruModeli& model_;
    // Kept while another version is loaded.
    QString eskiMetin_;
    int secimBasi_ = 0;
    int secimSonu_ = 0;
};

} // namespace kovenar::arayuz
