/*
 * Holds the layout and behaviour that research pages share: the page frame, a splitter with a
 * hairline handle, the first focus of a field and a reload when the account connects. The
 * functions keep no state of their own; what lasts lives in the widgets and in the signal
 * connection.
 */
#include "Kovenar/Sayfalar/Kaynak/KaynakDuzeni.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QPainter>
#include <QSplitter>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

constexpr int sutunEni = 250;
constexpr int sagEnAz = 701;

class Tutamak : public QSplitterHandle
{
public:
    using QSplitterHandle::QSplitterHandle;

protected:
    void paintEvent(QPaintEvent*) override
    {
        // Qt makes a handle this thin wider for the mouse and keeps the extra out of
        // contentsRect(), so filling that draws just the hairline.
        QPainter(this).fillRect(contentsRect(), Tema::renk(kenarRengi));
    }
};

class Bolucu : public QSplitter
{
protected:
    QSplitterHandle* createHandle() override { return new Tutamak(orientation(), this); }
};

} // namespace

QLayout* kaynakSayfasi(const QList<Oge>& cubuk, QWidget* sutun, QWidget* sag)
{
    sutun->setFixedWidth(sutunEni);
    // Room for both panes from the start, so that the sidebar does not change when the second one opens.
    sag->setMinimumWidth(sagEnAz);
    auto* sayfa = dikey(0, {kenarli({16, 14, 16, 12}, yatay(8, cubuk)), ayirici(),
                            pay(yatay(0, {sutun, dikAyirici(), pay(sag)}))});
    return dikey(0, {pay(zemin(zeminRengi, sayfa))});
}

void acilincaOdaklan(QWidget* alan)
{
    // The page has come by itself.
    if (GirdiBekcisi::yazilanPencere())
        return;
    // Runs from the event loop, once the work in progress is done. With the field as context, the
    // call is dropped if the field is destroyed first.
    QTimer::singleShot(0, alan, [alan] {
        const QWidget* odak = alan->window()->focusWidget();
        if (!odak || odak->isAncestorOf(alan) || !OdakHalkasi::klavyeyle())
            alan->setFocus(Qt::OtherFocusReason);
    });
}

void hesapBaglaninca(UygulamaModeli& model, QObject* sayfa, std::function<void()> yenile)
{
    const auto bagli = [&model] {
        return model.bilesenDurumu(Bilesen::hesap).durum == BaglantiDurumu::bagli;
    };
    QObject::connect(&model, &UygulamaModeli::degisti, sayfa,
                     [bagli, yenile = std::move(yenile), onceki = bagli()]() mutable {
                         // Runs on the step from not connected to connected: exchange() yields the
                         // state before, and onceki then holds the new one. It starts with the
                         // present state, so a page built while connected does not reload at the
                         // next signal.
                         if (!std::exchange(onceki, bagli()) && onceki)
                             yenile();
                     });
}

QWidget* eskiSonucNotu()
{
    return notKutusu(NotKutusu::Tur::uyari, u"Aşağıdaki sonuçlar önceki aramanıza aittir."_s);
}

QSplitter* bolunmus(const Bolme& sol, const Bolme& sag)
{
    auto* bolucu = new Bolucu;
    bolucu->setHandleWidth(1);
    bolucu->setChildrenCollapsible(false);
    for (const Bolme& bolme : {sol, sag}) {
        bolme.parca->setMinimumWidth(bolme.enAz);
        bolucu->addWidget(bolme.parca);
    }
    // Comes after both panes are added, as the sizes go to the widgets in their order; the
    // splitter fits them to its real width.
    bolucu->setSizes({sol.istenen, sag.istenen});
    bolucu->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    return bolucu;
}

} // namespace kovenar::arayuz
