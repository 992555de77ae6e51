#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include <map>
#include <tuple>

namespace kovenar::uyap {

class SayfaMotoru;

// The engine reports cookies but cannot list them: this keeps what was reported. Reports come in order,
// so once a marker cookie is back, everything set before it is here.
class CerezAynasi
{
public:
    explicit CerezAynasi(std::shared_ptr<SaatPortu> saat)
        : saat_(std::move(saat))
    {}

    void eklendi(const WebCerezi& cerez);
    void silindi(const WebCerezi& cerez);
    std::vector<WebCerezi> hepsi() const;

    // Sets a marker and returns when it has come back; false when the time was over first.
    Gorev<bool> isaretle(SayfaMotoru& motor, qint64 sinirMs = 1000);

private:
    using Anahtar = std::tuple<QString, QString, QString>;

    std::shared_ptr<SaatPortu> saat_;
    std::map<Anahtar, WebCerezi> cerezler_;
    std::map<QString, Bekleyis<void>> isaretler_;
    quint64 sonIsaret_ = 0;
};

} // namespace kovenar::uyap
