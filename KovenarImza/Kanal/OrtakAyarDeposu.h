#pragma once

#include "KovenarTemel/Dosya/UyapDepoPortu.h"

#include <mutex>

namespace kovenar::imza {

// Where the settings' one document lies. For any thread; nothing throws.
class OrtakAyarDeposu
{
public:
    virtual ~OrtakAyarDeposu() = default;
    // Whether encrypted storage works on this computer.
    virtual bool kullanilabilir() const = 0;
    virtual DepoOkuma oku() const = 0;
    // Whether the document is stored.
    virtual bool yaz(const QByteArray& veri) = 0;
};

class BellekOrtakAyarDeposu : public OrtakAyarDeposu
{
public:
    explicit BellekOrtakAyarDeposu(std::optional<QByteArray> veri = std::nullopt, bool kullanilabilir = true)
        : veri_(std::move(veri))
        , kullanilabilir_(kullanilabilir)
    {}

    bool kullanilabilir() const override { return kullanilabilir_; }
    DepoOkuma oku() const override
    {
        const std::lock_guard kilit(kilit_);
        return veri_ ? DepoOkuma(*veri_) : DepoOkuma(DepoOkuma::Durum::yok);
    }
    bool yaz(const QByteArray& veri) override
    {
        const std::lock_guard kilit(kilit_);
        veri_ = veri;
        return true;
    }

private:
    mutable std::mutex kilit_;
    std::optional<QByteArray> veri_;
    const bool kullanilabilir_;
};

} // namespace kovenar::imza
