#pragma once

#include "Kovenar/Kit/Parca/OkunanMetin.h"
#include "Kovenar/Sayfalar/Kaynak/Isabetler.h"

#include <QTimer>

namespace kovenar::arayuz {

// A text of any length for reading, which scrolls by itself. Its beginning is there at once; the rest is laid
// out in pieces between events.
class UzunMetin : public OkunanMetin
{
    Q_OBJECT
public:
    explicit UzunMetin(QString metin, Isabetler isabetler = {});

    // Stands below the text, in place of the one before. May be null.
    void dipAyarla(QWidget* dip);
    bool hepsiDizildi() const { return dizilen_ == metin_.size(); }

protected:
    void resizeEvent(QResizeEvent* olay) override;
    void scrollContentsBy(int dx, int dy) override;
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    void parcaDiz();
    void vurgulayarakYaz(QTextCursor& imlec, const QString& yazi) const;
    void dibeYerAc();
    void dibiYerlestir();

    const QString metin_;
    const Isabetler isabetler_;
    qsizetype dizilen_ = 0;
    QTimer sira_;
    QTimer yerAcma_;
    QWidget* dip_ = nullptr;
    bool dipYeriVar_ = false;
    int boy_ = 0;
};

} // namespace kovenar::arayuz
