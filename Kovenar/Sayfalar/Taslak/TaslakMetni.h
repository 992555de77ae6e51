#pragma once

#include "Kovenar/Sayfalar/Taslak/TaslakYazimi.h"

#include <QTextBrowser>

namespace kovenar::arayuz {

// A draft's text with its headings, lists and quotes. As high as the text, up to a limit; then it scrolls.
class TaslakMetni : public QTextBrowser
{
    Q_OBJECT
public:
    explicit TaslakMetni(const QString& metin);

protected:
    void paintEvent(QPaintEvent* olay) override;
    void changeEvent(QEvent* olay) override;

private:
    void doldur();

    const QList<TaslakYazimi::Blok> bloklar_;
    bool koyu_ = false;
};

} // namespace kovenar::arayuz
