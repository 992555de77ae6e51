#pragma once

#include "Kovenar/Kit/Tema/Renk.h"
#include "Kovenar/Kit/Tema/Yazi.h"

#include <QHash>
#include <QLabel>

namespace kovenar::arayuz {

// Text on the screen. It is always plain text, wherever it comes from, and wraps unless told otherwise.
class Etiket : public QLabel
{
    Q_OBJECT
public:
    Etiket(const QString& metin, QFont yazi, Renk renk);

    // These return the label itself, to be chained where it is made.
    Etiket* satirSiniri(int satir); // the last line ends in "…"; the whole text is in the tooltip
    Etiket* tekSatir() { return satirSiniri(1); }
    Etiket* ortadanKisalt(); // one line that keeps its beginning and its end: hashes, paths
    Etiket* sarma();         // never wraps or shrinks: labels beside something that does
    Etiket* secilebilir();
    // Puts a smaller text, at the top of its row, on the baseline of the one beside it.
    Etiket* tabanda(Yazi yanindaki);
    Etiket* ortala();
    Etiket* baslikOlsun(); // a heading for screen readers

    bool baslik() const { return baslik_; }
    bool kesik() const; // is part of the text hidden?

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int genislik) const override;

protected:
    void paintEvent(QPaintEvent* olay) override;
    void changeEvent(QEvent* olay) override;
    bool event(QEvent* olay) override;

private:
    struct Satirlar
    {
        QStringList metinler;
        bool kesik = false;
    };
    Satirlar satirlar(int genislik) const;
    Satirlar bol(int genislik) const;
    int boy(qsizetype satir) const;
    int satirBoyu() const;
    void renginiAl();

    Renk renk_;
    int sinir_ = 0;
    bool ortadan_ = false;
    bool baslik_ = false;

    // Layouts ask for the same widths again and again.
    struct Bolunmus
    {
        QString metin;
        QFont yazi;
        bool sarar = false;
        QHash<int, Satirlar> satirlar;
    };
    mutable Bolunmus bolunmus_;
};

Etiket* metin(const QString& metin, Yazi yazi = Yazi::govde, Renk renk = metinRengi);
// Explanations: the second voice of a page.
Etiket* aciklama(const QString& metin, Yazi yazi = Yazi::aciklama);
// Nothing for an empty text.
Etiket* aciklamaVarsa(const QString& metin, Yazi yazi = Yazi::aciklama);
// A heading of a card or section.
Etiket* baslik(const QString& metin, Yazi yazi = Yazi::baslik);
// The spaced label in capitals.
Etiket* etiketMetni(const QString& metin, Renk renk = ikincilMetinRengi, int boyut = 11);

// Any text: tooltips show it as it is, and wrap (see Ipuclari).
void ipucuVer(QWidget* parca, const QString& metin);
// For buttons, tabs and menus, where a single "&" would mark a key.
QString dugmeYazisi(QString metin);

} // namespace kovenar::arayuz
