#pragma once

#include "KovenarTemel/Http/HTTPIstemciPortu.h"
#include "KovenarUyap/ImzaPortlari.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

namespace kovenar::hizmet {

// One visible window with a session of its own in the lawyer portal. Failures are OrtakPencereHatasi.
class OrtakUyapPenceresi
{
public:
    // Shows the portal's start page. `taban` has no "/" at its end.
    static Gorev<std::shared_ptr<OrtakUyapPenceresi>> ac(std::shared_ptr<uyap::WebOturumuFabrikasi> web,
                                                         QString id, QString taban);

    OrtakUyapPenceresi(QString kimlik, QString taban, std::shared_ptr<uyap::WebOturumuPortu> sayfa);
    OrtakUyapPenceresi(const OrtakUyapPenceresi&) = delete;
    OrtakUyapPenceresi& operator=(const OrtakUyapPenceresi&) = delete;
    ~OrtakUyapPenceresi() { kapat(); }

    Gorev<void> girisYap(uyap::AdaletGirisImzasi imza);
    // Loads the start page anew, now as the lawyer, and brings the window forward.
    Gorev<void> goster();
    Gorev<void> cerezleriYenile();
    // True when the user closed the window, false when the program did.
    Gorev<bool> kapanmasiniBekle();
    // From inside the page while there is one, else from outside with its cookies. Never fails.
    Gorev<void> oturumuSonlandir(HTTPIstemciPortu& http);
    void kapat() { sayfa_->kapat(); }

    static QString cerezBasligi(const std::vector<uyap::WebCerezi>& cerezler, const QString& taban);

    const QString id;
    qint64 acilis = 0;
    bool kapaniyor = false;

private:
    Gorev<bool> anaSayfayiYukle();
    Gorev<bool> iceridenCik(QString adres);
    Gorev<void> disaridanCik(HTTPIstemciPortu& http, QString adres);

    const QString taban_;
    const std::shared_ptr<uyap::WebOturumuPortu> sayfa_;
    std::vector<uyap::WebCerezi> cerezler_;
    bool kapandi_ = false;
};

} // namespace kovenar::hizmet
