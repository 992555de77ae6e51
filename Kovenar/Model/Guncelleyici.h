#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QObject>

#include <optional>

namespace kovenar::arayuz {

// Updates of the program. On this platform the system's package manager brings them: nothing is fetched or
// run from here.
class Guncelleyici : public QObject
{
    Q_OBJECT
public:
    const std::optional<QString>& hata() const { return hata_; }
    // Does a downloaded update wait?
    bool guncellemeHazir() const { return false; }
    // False, with `hata` set, when updates can't be looked for.
    bool baslat();
    void simdiKur() {}
    void kullaniciDenetimi() {}
    // Installs the update that waits, or looks for one.
    void guncelle();

Q_SIGNALS:
    void degisti();

private:
    std::optional<QString> hata_;
};

// What the build says about itself.
struct ProgramSurumu
{
    QString surum;
    QString yapimNo;
};
void surumuKur(const ProgramSurumu& surum);
// "?" when there is none.
QString uygulamaSurumu();
// With the build in parentheses.
QString surumEtiketi();

} // namespace kovenar::arayuz
