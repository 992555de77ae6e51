#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarImza/Kanal/OrtakAyar.h"
#include "KovenarImza/Kanal/OrtakAyarDeposu.h"

#include <functional>
#include <memory>

namespace kovenar::imza {

// The one live copy of the shared-signature settings; loads when it is made. For any thread.
class OrtakAyarKaynagi
{
public:
    explicit OrtakAyarKaynagi(std::shared_ptr<OrtakAyarDeposu> depo);
    OrtakAyarKaynagi(const OrtakAyarKaynagi&) = delete;
    OrtakAyarKaynagi& operator=(const OrtakAyarKaynagi&) = delete;
    // Waits for a save that is under way; the store is not touched afterwards.
    ~OrtakAyarKaynagi();

    OrtakAyar ayar() const;
    // In memory only. The function runs under the lock and must not call back.
    void degistir(const std::function<void(OrtakAyar&)>& duzenle);
    // Throws saklamaHatasi(), or AYAR_YAZILAMADI when the store could not write.
    void kaydet();
    // On a worker thread, for what can be learned again: a failure is not told.
    void arkaPlandaKaydet();

    // A stored document that cannot be reached now (a locked keyring) is never written over: until this has
    // loaded it, the settings are the defaults and not usable. True when they have just arrived.
    bool gerekirseYukle();
    bool yuklendi() const;

    // These three ask the store.
    bool kullanilabilir() const;
    // "AYAR_BOZUK" or "NO_DPAPI", until the next save.
    std::optional<QString> hata() const;
    JSONDegeri durum() const;

    static KovenarHatasi saklamaHatasi();

private:
    struct Ic;
    std::optional<QString> hata(bool kullanilir) const;

    std::shared_ptr<Ic> ic_;
};

} // namespace kovenar::imza
