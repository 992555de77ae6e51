#pragma once

#include "KovenarAlan/Portlar.h"

#include <memory>

namespace kovenar::altyapi {

// Secrets in the desktop's keyring (Secret Service). What was read once is answered from memory. No
// operation waits for the user: a locked keyring is an error, and the user is asked beside it to open the
// keyring, so that a later call finds it open. Nor does one wait long for a keyring that doesn't answer, and
// after a failure the main thread's reads fail at once until the keyring has answered again.
class AnahtarZinciriKasasi : public KasaPortu
{
public:
    static inline const QString varsayilanServis = u"example.kovenar.Kovenar"_s;

    explicit AnahtarZinciriKasasi(QString servis = varsayilanServis);

    // All three throw NO_DPAPI when the keyring cannot be used.
    std::optional<QByteArray> oku(const QString& hesap) override;
    void yaz(const QByteArray& veri, const QString& hesap) override { yaz(veri, hesap, true); }
    void sormadanYaz(const QByteArray& veri, const QString& hesap) override { yaz(veri, hesap, false); }
    void sil(const QString& hesap) override;

    // The user tries again what the closed keyring has refused: the next call asks the keyring, whatever it
    // said before, and has her asked once more.
    void yenidenSor();

private:
    void yaz(const QByteArray& veri, const QString& hesap, bool sor);

    // Shared with a call that may never return.
    struct Ic;
    std::shared_ptr<Ic> ic_;
};

} // namespace kovenar::altyapi
