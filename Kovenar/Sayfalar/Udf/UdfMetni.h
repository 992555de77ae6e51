#pragma once

#include "Kovenar/Sayfalar/Udf/DizgiButcesi.h"

#include <QTextDocument>

namespace kovenar::arayuz {

// The text of a body, header or footer, set up so that its lines break alike at every magnification.
class UdfMetni : public QTextDocument
{
public:
    // For whoever sees a text without its tables.
    inline static const QString yalinUyarisi =
        u"Belge çok büyük ya da tabloları çok iç içe; düz metin olarak gösteriliyor."_s;

    UdfMetni();

    // Replaces the text; there is nothing to undo afterwards. Without tables and formats when it would take
    // too long to lay out.
    void yukle(const QList<uyap::UdfBlok>& bloklar, const uyap::UdfSayfa& sayfa,
               DizgiButcesi butce = DizgiButcesi());
    // The same, as one step that undo takes back; not where either text is too much to edit.
    void degistir(const QList<uyap::UdfBlok>& bloklar, const uyap::UdfSayfa& sayfa);
    bool yalinMi() const { return yalin_; }
    // Between the page's margins, in points.
    double genislik() const { return genislik_; }
    // In units, as far as it is known. size() would lay out all of the text at once.
    double bilinenBoy() const { return bilinenBoy_; }

    // Margins as far as they leave room for a text, in points.
    static QMarginsF kenarlar(const uyap::UdfSayfa& sayfa);

private:
    void genislikAyarla(const uyap::UdfSayfa& sayfa);

    bool yalin_ = false;
    double genislik_ = 0;
    double bilinenBoy_ = 0;
};

} // namespace kovenar::arayuz
