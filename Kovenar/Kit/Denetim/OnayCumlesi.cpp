/*
 * Pairs a tick box that has no text with a rich-text label, so that the sentence can wrap and hold
 * links. The label turns the parts into markup, and a release on it outside a link clicks the box.
 * Mouse input on the text and on the box thus ends in the same toggled signal and the same
 * callback.
 */
#include "Kovenar/Kit/Denetim/OnayCumlesi.h"

#include "Kovenar/Kit/Denetim/Secimler.h"

#include <QBoxLayout>
#include <QLabel>
#include <QMouseEvent>

namespace kovenar::arayuz {

namespace {

// The one label that shows markup: its own links around escaped text.
class CumleMetni : public QLabel
{
public:
    CumleMetni(const QList<MetinParcasi>& cumle, QCheckBox* kutucuk)
        : kutucuk_(kutucuk)
    {
        QString isaretli;
        for (const MetinParcasi& parca : cumle) {
            // Escaped first, breaks second: the other way round the inserted break tags would be
            // escaped too and shown as text.
            const QString metin = parca.metin.toHtmlEscaped().replace(u'\n', u"<br>"_s);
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
        // Without a link in it the keyboard has no business here.
        if (std::ranges::any_of(cumle, [](const MetinParcasi& parca) { return !parca.adres.isEmpty(); }))
            setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
        setOpenExternalLinks(true);
        // Qt sends an empty address when the pointer leaves a link, which clears the flag again.
        connect(this, &QLabel::linkHovered, this,
                [this](const QString& adres) { baglantida_ = !adres.isEmpty(); });
    }

protected:
    void mouseReleaseEvent(QMouseEvent* olay) override
    {
        QLabel::mouseReleaseEvent(olay);
        // A press that is dragged off the label and released elsewhere does not toggle the box.
        if (!baglantida_ && rect().contains(olay->position().toPoint()))
            kutucuk_->click();
    }

private:
    QCheckBox* kutucuk_;
    bool baglantida_ = false;
};

} // namespace

OnayCumlesi::OnayCumlesi(const QList<MetinParcasi>& cumle, bool secili, std::function<void(bool)> degisti)
    : kutucuk_(onayKutusu({}, secili, std::move(degisti)))
{
    // The box itself has no text, so the plain parts, joined without markup, become its accessible
    // name.
    QString ad;
    for (const MetinParcasi& parca : cumle)
        ad += parca.metin;
    kutucuk_->setAccessibleName(ad);
    setLayout(yatay(7, {ustte(kutucuk_), pay(new CumleMetni(cumle, kutucuk_))}));
}

bool OnayCumlesi::secili() const
{
    return kutucuk_->isChecked();
}

} // namespace kovenar::arayuz
