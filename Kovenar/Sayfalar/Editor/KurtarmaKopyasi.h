#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"

#include <QThreadPool>

#include <atomic>

namespace kovenar::arayuz {

// Keeps what was typed and is saved nowhere in a file, so that it outlives an end that cannot ask. It is
// sealed as soon as the keyring is open, and goes once the document is saved or given up. Each account has
// its own.
class KurtarmaKopyasi : public QObject
{
public:
    // How the newest text lies on the disk.
    enum class Kopya { muhurlu, acik, eksik };
    struct Kalan
    {
        QString sahip;
        QString dosyaAdi;
        QString baslik;
        uyap::UdfBelge belge;
        bool gonderimDenendi = false;
        Kopya kopya = Kopya::muhurlu;
    };
    // Those of the signed-in account, and those that were typed without one, but not those that a window
    // holds. One that cannot be opened now stays for a later start; whatever can be sealed now is. The pool
    // has one thread, and outlives its work.
    static Gorev<QList<Kalan>> kalanlar(const ArayuzOrtami& ortam, const QStringList& tutulanlar,
                                        QThreadPool& okuyucu);

    static Kopya kopyaYaz(UyapDepoPortu& depo, const QString& yer, const QString& ad, const QByteArray& veri);

    KurtarmaKopyasi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model);

    // The model shows this copy.
    void devral(const Kalan& kalan);
    const QString& dosyaAdi() const { return dosyaAdi_; }
    // Whether there is text that is saved nowhere else.
    bool gerekli() const { return geride_ || !dosyaAdi_.isEmpty(); }
    void sahipAyarla(const QString& kullaniciId);
    // Both are done when they return. False when the copy lacks some of the text.
    bool hemenYaz();
    void sil();

private:
    struct Yer;
    static std::optional<Kalan> oku(const Yer& yer, const QString& ad);
    Gorev<void> birazdanYaz();
    void yaz();

    const ArayuzOrtami ortam_;
    BelgeEditoruModeli& model_;
    QString sahip_;
    QString dosyaAdi_; // without its extension; empty while there is no copy
    bool geride_ = false;
    bool gonderimDenendi_ = false;
    std::atomic<Kopya> kopya_ = Kopya::muhurlu;
    QThreadPool yazici_;
    GorevKutusu bekleme_;
};

} // namespace kovenar::arayuz
