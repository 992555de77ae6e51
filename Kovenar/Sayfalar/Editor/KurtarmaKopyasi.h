#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QThreadPool>

#include <atomic>

namespace kovenar::arayuz {

// Keeps what was typed and is saved nowhere in a sealed file, so that it outlives an end that
// cannot ask. The file goes once the document is saved or given up. Each account has its own.
class KurtarmaKopyasi : public QObject
{
public:
    struct Kalan
    {
        QString sahip;
        QString dosyaAdi;
        QString baslik;
        uyap::UdfBelge belge;
    };
    // Those of the signed-in account, and those that were typed without one. One that cannot be
    // opened now stays for a later start.
    static QList<Kalan> kalanlar(const ArayuzOrtami& ortam);

    KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model);

    // The model shows this copy.
    void devral(const Kalan& kalan);
    bool gosteriyor(const Kalan& kalan) const { return dosyaAdi_ == kalan.dosyaAdi; }
    // Whether there is text that is saved nowhere else.
    bool gerekli() const { return geride_ || !dosyaAdi_.isEmpty(); }
    void sahipAyarla(const QString& kullaniciId);
    // Both are done when they return. False when the copy lacks some of the text.
    bool hemenYaz();
    void sil();

private:
    Gorev<void> birazdanYaz();
    void yaz();

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& model_;
    QString sahip_;
    QString dosyaAdi_; // empty while there is no copy
    bool geride_ = false;
    std::atomic<bool> yazilamadi_ = false;
    QThreadPool yazici_;
    GorevKutusu bekleme_;
};

} // namespace kovenar::arayuz
