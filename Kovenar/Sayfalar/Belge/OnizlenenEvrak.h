#pragma once

#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarAlan/Portal/VatandasKayitlari.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <memory>

namespace kovenar::arayuz {

class SayfaKaynagi;

// A document that has been read for the preview. It lives in memory: nothing of it is on the disk until the
// user hands it to another program.
struct OnizlenenEvrak
{
    VatandasBelgesi belge;
    QString baslik;
    QString altBaslik;
    // By the first bytes: "pdf", "tiff", "zip", "png" or "jpeg".
    std::optional<QString> icerikTuru = {};
    // These two are cut to what a window can show without standing still.
    std::optional<QString> udfMetni = {};
    std::optional<QString> duzMetin = {};
    std::optional<uyap::UdfBelge> udfBelge = {};
    UdfImzasi imza = UdfImzasi::yok;
    // Of a PDF or a picture that can be shown.
    std::shared_ptr<SayfaKaynagi> sayfalar = {};
    // Why it is shown only in part, or not at all.
    QString uyari = {};

    // Reads beside the main thread.
    static Gorev<std::shared_ptr<const OnizlenenEvrak>> hazirla(VatandasBelgesi belge, QString baslik,
                                                                QString altBaslik);

    // Safe as a file's name, with the extension of what it really is. Where the first bytes leave that open,
    // the name's own extension counts.
    QString dosyaAdi() const;
    // Writes a copy for another program into a private folder of its own, and gives its path. Throws
    // KovenarHatasi.
    QString kopyaYaz() const;
    // Whether the file is such a copy: what is written into it does not last.
    static bool kopyaMi(const QString& yol);
    // Copies stay until she quits or signs out: the user may be working on them.
    static Gorev<void> eskiKopyalariSil();
};

} // namespace kovenar::arayuz
