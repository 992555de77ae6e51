#pragma once

#include "KovenarAlan/Portlar.h"

#include <QStringList>

#include <mutex>

namespace kovenar::altyapi {

// A vault in which a deletion always counts. One that the keyring refuses now is kept in a file, also over a
// restart: nothing is read under that name any more, and the secret goes as soon as the keyring opens.
class SozluKasa : public KasaPortu
{
public:
    // The vault must outlive this.
    SozluKasa(KasaPortu& asil, QString dosya);

    std::optional<QByteArray> oku(const QString& hesap) override;
    void yaz(const QByteArray& veri, const QString& hesap) override;
    void sormadanYaz(const QByteArray& veri, const QString& hesap) override;
    void sil(const QString& hesap) override;

    // Whether a deletion still waits for the keyring to open.
    bool silinecekVar() const { return !silinecekler().isEmpty(); }
    // Tries them again; not on the main thread, since the keyring may take its time.
    void sozleriTut();

private:
    QStringList silinecekler() const;
    void sozYaz(const QString& hesap, bool silinecek);

    KasaPortu& asil_;
    const QString dosya_;
    // Held while a kept deletion is made good, so that it never meets a newer secret.
    std::mutex tutuluyor_;
    mutable std::mutex kilit_;
    QStringList silinecekler_;
};

} // namespace kovenar::altyapi
