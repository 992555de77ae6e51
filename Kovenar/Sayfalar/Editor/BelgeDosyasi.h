#pragma once

#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QFileInfo>

namespace kovenar::arayuz {

// What a file held, and where it lies behind any links.
struct OkunanUdf
{
    OkunanUdf(QByteArray okunan = {}, QString nerede = {})
        : veri(std::move(okunan))
        , gercekYol(std::move(nerede))
    {}
    QByteArray veri;
    QString gercekYol;
};

// The file of one document: what she left in it, what it holds by now, and who put that there. Its disk is
// only asked beside the main thread.
class BelgeDosyasi
{
public:
    // Unasked; over somebody else's text, which is kept beside it; in a place that need not hold a file.
    enum class Yazma { kendiliginden, uzerine, yeniYere };
    struct Surum
    {
        QByteArray veri;
        uyap::UdfBelge belge;
        UdfImzasi imza = UdfImzasi::yok;
    };

    // Without a path there is only what the document was read from.
    explicit BelgeDosyasi(std::optional<QString> yol = {}, const OkunanUdf& okunan = {});
    // The same document's next file.
    std::shared_ptr<BelgeDosyasi> yeniYerde(const QString& yol, const QString& gercekYol) const;

    const std::optional<QString>& yol() const { return yol_; }
    QString ad() const { return QFileInfo(*yol_).fileName(); }
    // Is it that file, whatever name leads there?
    bool ayniMi(const QString& gercekYol) const { return yol_ && gercekYol_ == gercekYol; }
    // Why it isn't in its place, since the last look or save.
    const std::error_code& kayip() const { return kayip_; }
    bool bizYazdik() const { return bilinen_.bizden; }
    // Did it hold this text when it was last there?
    bool tutar(const uyap::UdfBelge& belge) const;
    // As it would be written.
    QByteArray paketle(const uyap::UdfBelge& belge) const { return UdfDosyasi::paketle(belge, asil_); }

    // Whoever saves holds it from the decision on.
    SeriKilit& sira() { return sira_; }
    // What had to be kept beside it. Throws std::system_error. Unasked saving rests when somebody else saves
    // there again and again.
    Gorev<std::optional<UdfDosyasi::Kopya>> yaz(uyap::UdfBelge belge, Yazma yazma);
    // For which it rests.
    const std::optional<Surum>& catisan() const { return catisan_; }
    // What somebody else has put there; nothing while it is as known, or can't be read now.
    Gorev<std::optional<Surum>> bak();
    // It is on the screen now.
    void yuklendi(const Surum& surum);
    // The text before it is on the screen again: in the file it is still theirs, unless she had gone on in
    // it. Or that was taken back, too.
    void yuklemeGeriAlindi(bool geride)
    {
        if (!bilinen_.bizden)
            bilinen_ = {geride ? oncekiHali_ : asil_};
    }

    // What typing that she never saved herself has replaced, or what was typed before that was given back;
    // empty when there is nothing.
    QByteArray oncekisi() const
    {
        return bilinen_.bizden && istenen_ != bilinen_.veri ? istenen_ : QByteArray();
    }
    // What it held when somebody else wrote over it; empty when that wasn't from here.
    QByteArray yazdigimiz() const { return bilinen_.bizden ? bilinen_.veri : QByteArray(); }
    // Typing is saved unasked; this was her own wish.
    void eldenKaydedildi() { istenen_ = bilinen_.veri; }
    // Puts back what she wanted in it; a second time, what had been typed there. False when there is nothing
    // to put back, or somebody else has written there since.
    Gorev<bool> geriVer();
    bool geriVerildi() const { return geriVerildi_; }

private:
    std::optional<QString> yol_;
    QString gercekYol_;
    // What the document was read from, and what this file holds as far as we know.
    QByteArray asil_;
    BilinenDosya bilinen_;
    // As she opened it, or last saved it herself; and as it was before somebody else's text was loaded.
    QByteArray istenen_, oncekiHali_;
    bool geriVerildi_ = false;
    std::error_code kayip_;
    std::optional<Surum> catisan_;
    // Saves that met somebody else's text; and whether the last one did.
    int karsilasma_ = 0;
    bool karsilasti_ = false;
    SeriKilit sira_;
};

} // namespace kovenar::arayuz
