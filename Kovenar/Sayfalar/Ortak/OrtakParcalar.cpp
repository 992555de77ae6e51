/*
 * Small builders for buttons, hints, lists and tables that the shared signature's views put
 * together; they keep no state of their own.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

#include <QGridLayout>

namespace kovenar::arayuz {

Onay onaySayfasi(QWidget* ust)
{
    // The widget is captured as a plain pointer, so it must outlive the returned function.
    return [ust](QString soru, QString dugme) { return onayAl(ust, std::move(soru), std::move(dugme)); };
}

Dugme* kucukDugme(const QString& yazi, const QString& simge, DugmeTuru tur, bool etkin,
                  std::function<void()> eylem, const QString& ad)
{
    auto* yeni =
        dugme(yazi, std::move(eylem), {.tur = tur, .boy = Boy::kucuk, .simge = simge, .etkin = etkin});
    // Rows often repeat the same button text. Adding the name lets a screen reader tell them
    // apart, as in "Kaldır: Ofis".
    if (!ad.isEmpty())
        yeni->setAccessibleName(yazi + u": "_s + ad);
    return yeni;
}

Etiket* ipucuMetni(const QString& yazi)
{
    return aciklama(yazi, Yazi::dipnot);
}

QLayout* cizgiliListe(const QList<Oge>& satirlar)
{
    auto* sutun = dikey(6, {});
    for (const Oge& satir : satirlar) {
        // The line goes before a row and not after it, so three rows get two lines and none hangs
        // at the end.
        if (sutun->count())
            ekle(sutun, ayirici());
        ekle(sutun, satir);
    }
    return sutun;
}

QLayout* cubuklu(QLayout* icerik)
{
    auto* cubuk = zemin(markaRengi, nullptr);
    cubuk->setFixedWidth(2);
    return yatay(12, {cubuk, pay(icerik)});
}

QLayout* tablo(const QStringList& basliklar, const QList<QList<Oge>>& satirlar)
{
    auto* izgara = new QGridLayout;
    izgara->setContentsMargins({});
    izgara->setHorizontalSpacing(18);
    izgara->setVerticalSpacing(8);
    // The first column takes the spare width; the others stay as wide as their content needs.
    izgara->setColumnStretch(0, 1);
    for (int sutun = 0; sutun < basliklar.size(); ++sutun)
        izgara->addWidget(aciklama(basliklar[sutun])->sarma(), 0, sutun);
    // Headings fill grid row 0 and this line row 1, where -1 stretches it to the last column. That
    // is why satirlar[0] starts at row 2.
    izgara->addWidget(ayirici(), 1, 0, 1, -1);
    for (int satir = 0; satir < satirlar.size(); ++satir) {
        for (int sutun = 0; sutun < satirlar[satir].size(); ++sutun)
            izgara->addLayout(yatay(0, {satirlar[satir][sutun]}), satir + 2, sutun);
    }
    return izgara;
}

} // namespace kovenar::arayuz
