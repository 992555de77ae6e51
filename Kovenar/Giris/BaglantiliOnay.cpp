#include "Kovenar/Giris/BaglantiliOnay.h"

#include "Kovenar/Kit/Secimler.h"

#include <QBoxLayout>
#include <QLabel>

namespace kovenar::arayuz {

namespace {

// The one label that shows markup: of our own fixed texts.
class BaglantiMetni : public QLabel
{
public:
    BaglantiMetni(const QList<MetinParcasi>& parcalar, QCheckBox* kutucuk)
        : kutucuk_(kutucuk)
    {
        QString isaretli;
        for (const MetinParcasi& parca : parcalar) {
            const QString metin = parca.metin.toHtmlEscaped();
            isaretli += parca.adres.isEmpty()
                            ? metin
                            : u"<a href=\"%1\">%2</a>"_s.arg(
                                  parca.adres.toString(QUrl::FullyEncoded).toHtmlEscaped(), metin);
        }
        setTextFormat(Qt::RichText);
        setText(isaretli);
        setFont(yaziTipi(Yazi::aciklama));
        setWordWrap(true);
        // The first line beside the box.
        setContentsMargins(0, 3, 0, 0);
        setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
        setOpenExternalLinks(true);
        connect(this, &QLabel::linkHovered, this,
                [this](const QString& adres) { baglantida_ = !adres.isEmpty(); });
    }

protected:
    void mouseReleaseEvent(QMouseEvent* olay) override
    {
        QLabel::mouseReleaseEvent(olay);
        if (!baglantida_)
            kutucuk_->click();
    }

private:
    QCheckBox* kutucuk_;
    bool baglantida_ = false;
};

} // namespace

BaglantiliOnay::BaglantiliOnay(const QList<MetinParcasi>& parcalar, bool secili,
                               std::function<void(bool)> degisti)
{
    QString ad;
    for (const MetinParcasi& parca : parcalar)
        ad += parca.metin;
    auto* kutucuk = onayKutusu({}, secili, std::move(degisti));
    kutucuk->setAccessibleName(ad);
    setLayout(yatay(7, {ustte(kutucuk), pay(new BaglantiMetni(parcalar, kutucuk))}));
    setFocusProxy(kutucuk);
}

} // namespace kovenar::arayuz
