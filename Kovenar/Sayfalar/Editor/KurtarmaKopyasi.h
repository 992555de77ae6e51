#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QThreadPool>

namespace kovenar::arayuz {

// Keeps what was typed and is saved nowhere in a file of the program's own, so that it outlives an end that
// cannot ask. The file goes once the document is saved or given up.
class KurtarmaKopyasi : public QObject
{
public:
    struct Kalan
    {
        QString dosyaAdi;
        QString baslik;
        uyap::UdfBelge belge;
    };
    // The copies that an earlier run has left.
    static QList<Kalan> kalanlar(const ArayuzOrtami& ortam);

    KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model);

    // The model shows this copy.
    void devral(const Kalan& kalan) { dosyaAdi_ = kalan.dosyaAdi; }
    // Both are done when they return.
    void hemenYaz();
    void sil();

private:
    Gorev<void> birazdanYaz();
    void yaz();

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& model_;
    QString dosyaAdi_; // empty while there is no copy
    bool geride_ = false;
    QThreadPool yazici_;
    GorevKutusu bekleme_;
};

} // namespace kovenar::arayuz
