#include "Kovenar/Sayfalar/Takvim/Etkinlik/ZamanAlani.h"

#include "Kovenar/Kit/Alanlar.h"
#include "Kovenar/Kit/Etiket.h"
#include "Kovenar/Kit/Simge.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

#include <QCalendarWidget>
#include <QKeyEvent>
#include <QMenu>
#include <QWidgetAction>

namespace kovenar::arayuz {

ZamanAlani::ZamanAlani(EtkinlikModeli& model, Tur tur, const QString& ad, Bag bag)
    : model_(model)
    , tur_(tur)
    , bag_(std::move(bag))
    , deger_(bag_.oku(model.f()))
{
    setAccessibleName(ad);
    setFont(yaziTipi(Yazi::govde));
    setPlaceholderText(tur == Tur::gun ? u"gg.aa.yyyy"_s : u"ss:dd"_s);
    setFixedWidth(tur == Tur::gun ? 128 : 66);
    if (tur == Tur::gun) {
        setStyleSheet(u"QLineEdit { padding-right: 0; }"_s);
        auto* sec = addAction(simge(u"calendar"_s), TrailingPosition);
        sec->setText(u"Takvimden seç"_s);
        connect(sec, &QAction::triggered, this, &ZamanAlani::takvimiAc);
    }
    goster();
    connect(this, &QLineEdit::editingFinished, this, &ZamanAlani::bitir);
    connect(&model, &EtkinlikModeli::degisti, this, [this] {
        const QString yeni = bag_.oku(model_.f());
        if (std::exchange(deger_, yeni) != yeni)
            goster();
    });
}

std::optional<QString> ZamanAlani::yazilan() const
{
    return tur_ == Tur::gun ? yazilanGun(text()) : yazilanSaat(text());
}

void ZamanAlani::goster()
{
    setText(tur_ == Tur::gun && !deger_.isEmpty() ? gunTarihi(deger_).toString(u"dd.MM.yyyy"_s) : deger_);
    hataliGoster(this, false);
    model_.yarimAyarla(accessibleName(), std::nullopt);
}

void ZamanAlani::yaz(const QString& deger)
{
    model_.degistir([&](EtkinlikFormu& f) { bag_.yaz(f, deger); });
    goster();
}

void ZamanAlani::bitir()
{
    if (const auto deger = yazilan())
        return yaz(*deger);
    if (text().isEmpty() && deger_.isEmpty())
        return goster();
    hataliGoster(this, true);
    model_.yarimAyarla(accessibleName(),
                       tur_ == Tur::gun ? EtkinlikFormu::tarihHatasi : EtkinlikFormu::saatHatasi);
}

void ZamanAlani::adimla(int adim)
{
    const QString simdiki = yazilan().value_or(deger_.isEmpty() ? model_.f().basT : deger_);
    if (tur_ == Tur::saat)
        yaz(dakikaSaati((saatDakikasi(simdiki) + 15 * adim + gununDakikasi) % gununDakikasi));
    else if (gunAnahtariGecerli(gunEkle(simdiki, adim)))
        yaz(gunEkle(simdiki, adim));
}

void ZamanAlani::takvimiAc()
{
    auto* takvim = new QCalendarWidget;
    takvimBicimle(takvim);
    takvim->setDateRange(ilkGecerliGun, sonGecerliGun);
    takvim->setSelectedDate(gunTarihi(yazilan().value_or(model_.f().basT)));
    auto* acilir = new QMenu(this);
    acilir->setAttribute(Qt::WA_DeleteOnClose);
    auto* yuva = new QWidgetAction(acilir);
    yuva->setDefaultWidget(takvim);
    acilir->addAction(yuva);
    for (const auto secildi : {&QCalendarWidget::clicked, &QCalendarWidget::activated}) {
        connect(takvim, secildi, this, [this, acilir](QDate gun) {
            acilir->close();
            yaz(gunAnahtari(gun));
        });
    }
    acilir->popup(mapToGlobal(QPoint(0, height() + 2)));
    takvim->setFocus();
}

void ZamanAlani::keyPressEvent(QKeyEvent* olay)
{
    const bool asagi = olay->key() == Qt::Key_Down;
    if (tur_ == Tur::gun && asagi && olay->modifiers() & Qt::AltModifier)
        takvimiAc();
    else if (asagi || olay->key() == Qt::Key_Up)
        adimla(asagi ? -1 : 1);
    else
        QLineEdit::keyPressEvent(olay);
}

// What is not shown must not stop the save.
void ZamanAlani::hideEvent(QHideEvent* olay)
{
    if (!olay->spontaneous())
        goster();
}

QWidget* satirEtiketi(const QString& yazi)
{
    auto* etiket = aciklama(yazi)->sarma();
    etiket->setFixedWidth(74);
    return etiket;
}

} // namespace kovenar::arayuz
