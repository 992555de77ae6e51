#pragma once

#include "Kovenar/Sayfalar/Udf/UdfMetni.h"

#include <QTextEdit>

class QMenu;

namespace kovenar::arayuz {

// The body on the paper: black on white in every appearance, without frame or scroll bars.
class UdfMetinAlani : public QTextEdit
{
    Q_OBJECT
public:
    // The clipboard's type for a "content.xml". Qt's own rich text would lose images and double the sizes.
    inline static const QString panoTuru = u"application/x-kovenar-udf"_s;

    // The text must outlive it.
    explicit UdfMetinAlani(UdfMetni& metin);

    UdfMetni& metin() const { return metin_; }
    // What a right click at this place of the text offers before everything else.
    virtual void menuyeEkle(QMenu&, int) {}
    // Tab, or Shift and Tab. False: the keyboard leaves the text.
    virtual bool sekmeBasildi(bool) { return false; }

protected:
    QMimeData* createMimeDataFromSelection() const override;
    void changeEvent(QEvent* olay) override;

private:
    UdfMetni& metin_;
};

} // namespace kovenar::arayuz
