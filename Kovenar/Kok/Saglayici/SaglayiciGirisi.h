#pragma once

#include "Kovenar/Kok/Saglayici/SaglayiciAyarlari.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include <QDesktopServices>
#include <QUrl>

namespace kovenar::arayuz {

class DonusDinleyicisi;

// Signs in at Apple or Google: their page in the user's browser, their answer on a page of this computer.
class SaglayiciGirisi
{
public:
    using Tarayici = std::function<bool(const QUrl&)>;

    SaglayiciGirisi(HTTPIstemciPortu& http, SaatPortu& saat,
                    SaglayiciAyarlari ayarlar = SaglayiciAyarlari::oku(),
                    Tarayici tarayici = &QDesktopServices::openUrl);

    bool acikMi(SosyalGirdi::Saglayici saglayici) const { return ayarlar_.acikMi(saglayici); }

    // Waits for the user without a time limit: the browser does not tell when they give up. Throws
    // IptalEdildi when they declined there, else a KovenarHatasi.
    Gorev<SosyalGirdi> girisYap(SosyalGirdi::Saglayici saglayici);

private:
    using Alanlar = QMap<QString, QString>;

    Gorev<SosyalGirdi> google();
    Gorev<QString> googleJetonu(QString kod, QString dogrulayici, QString donusAdresi);
    Gorev<SosyalGirdi> apple();
    Gorev<Alanlar> tarayicidaSor(DonusDinleyicisi* donus, QString adres);

    HTTPIstemciPortu& http_;
    SaatPortu& saat_;
    SaglayiciAyarlari ayarlar_;
    Tarayici tarayici_;
};

} // namespace kovenar::arayuz
