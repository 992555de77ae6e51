#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QLocalServer>
#include <QLockFile>

namespace kovenar::arayuz {

// What a start of the program asks for. Nothing at all: bring the window forward.
struct AcilisIstegi
{
    QStringList adresler; // the program's own links
    QStringList dosyalar; // absolute paths
    QString belirtec;     // lets a window come forward

    // Of this process; the program's name is not among the arguments.
    static AcilisIstegi oku(const QStringList& argumanlar);
    bool bos() const { return adresler.isEmpty() && dosyalar.isEmpty(); }

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"adresler", x.adresler);
        alan(u"dosyalar", x.dosyalar);
        alan(u"belirtec", x.belirtec);
    }
    bool operator==(const AcilisIstegi&) const = default;
};

// Keeps the program to one running copy: two would write the same files. A later start hands its links and
// files to the first and ends.
class TekOrnek : public QObject
{
    Q_OBJECT
public:
    enum class Sonuc {
        ilk,
        devredildi,
        yanitYok,          // another copy runs and doesn't answer
        baskaBilgisayarda, // the folder is shared, or was copied while the program ran
        yazilamadi,        // the folder
    };

    // Both folders belong to the user alone.
    TekOrnek(const QString& veriKlasoru, const QString& soketKlasoru);

    // Blocks while another copy starts or quits, at most so long.
    Sonuc basla(const AcilisIstegi& istek, int enCokMs = 45'000);
    // The computer that holds the folder.
    QString kilitleyen() const;
    // The user says that the program doesn't run there.
    bool kilidiKaldir() { return kilit_.removeStaleLockFile(); }
    // Later starts wait from now on until this process has ended.
    void dinlemeyiBirak();

Q_SIGNALS:
    void istekGeldi(const kovenar::arayuz::AcilisIstegi& istek);

private:
    bool baskasiKilitledi() const;
    enum class Devir { yok, tamam, yanitsiz };
    Devir devret(const QByteArray& satir) const;
    void dinle();
    void oku(QLocalSocket* baglanti);

    QString klasor_;
    QString soket_;
    QLockFile kilit_;
    QLocalServer sunucu_;
};

} // namespace kovenar::arayuz
