#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"
#include "KovenarUyap/WebOturumu/WebPenceresiDenetcisi.h"

namespace kovenar::uyap {

class SayfaMotoruEklentisi;

// Opens page sessions on the browser engine. The engine costs start time and memory, so its library is
// loaded with the first page; the program sets Qt::AA_ShareOpenGLContexts before its QApplication.
class WebKitOturumFabrikasi final : public WebOturumuFabrikasi
{
public:
    explicit WebKitOturumFabrikasi(std::weak_ptr<WebPenceresiDenetcisi> denetci,
                                   std::shared_ptr<SaatPortu> saat = std::make_shared<SistemSaati>());

    Gorev<std::shared_ptr<WebOturumuPortu>> oturumAc(WebOturumuTuru tur, bool goster) override;

private:
    const std::weak_ptr<WebPenceresiDenetcisi> denetci_;
    const std::shared_ptr<SaatPortu> saat_;
};

} // namespace kovenar::uyap
