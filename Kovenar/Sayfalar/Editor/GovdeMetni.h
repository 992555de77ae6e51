#pragma once

#include "Kovenar/Sayfalar/Editor/Yapistirma.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinAlani.h"

namespace kovenar::arayuz {

// The body that is typed into. It takes only what can be saved, and underlines misspelt words.
class GovdeMetni : public UdfMetinAlani
{
    Q_OBJECT
public:
    explicit GovdeMetni(UdfMetni& metin);

    bool sekmeBasildi(bool geri) override;

Q_SIGNALS:
    // What she should know of the last paste.
    void yapistirmaUyarisi(const QString& ileti);

protected:
    void menuyeEkle(QMenu& menu, int konum) override;
    void keyPressEvent(QKeyEvent* olay) override;
    void paintEvent(QPaintEvent* olay) override;
    bool canInsertFromMimeData(const QMimeData* veri) const override;
    void insertFromMimeData(const QMimeData* veri) override;

private:
    void simgedenCik();
    void genisleriDegistir();
    void tusuYaz(QKeyEvent* olay);
    void paragrafiBitir();
    void yineleneniSil();
    void yapistir(const QMimeData& veri, Yapistirma::Alinan alinan);
    void satirlariYaz(const QStringList& satirlar);
    void yanlislariCiz(QPainter& ressam, const QTextBlock& blok);

    std::shared_ptr<YazimDenetimi> yazim_ = YazimDenetimi::paylasilan();
    // A word is not marked while the caret stands at its end; its place is drawn again when the caret moves.
    QRect yarimSozcuk_;
    quint64 sonTus_ = 0;
    // With which the last Return began the paragraph, until something else is typed.
    QString yazilanNo_;
    QString birakilanNo_; // the last one behind which she typed none of her own
};

} // namespace kovenar::arayuz
