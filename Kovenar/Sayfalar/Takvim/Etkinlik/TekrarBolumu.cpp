/*
 * Builds the form's repeat section: frequency and interval, weekdays, the end, and a summary. The
 * rows are made once in the constructor, where selectors and number fields take their starting
 * values. From then on the controls write to the model, whose change signal runs goster() to set
 * visibility, pressed weekdays and the summary from the form.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/TekrarBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/ZamanAlani.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

#include <QSpinBox>
#include <QWheelEvent>

namespace kovenar::arayuz {

namespace {

using BitisTuru = EtkinlikFormu::BitisTuru;

class SayiAlani : public QSpinBox
{
protected:
    // An ignored wheel event passes on to the parent, so scrolling over the number doesn't change
    // it.
    void wheelEvent(QWheelEvent* olay) override { olay->ignore(); }
};

bool ayriOrnek(const EtkinlikModeli& model)
{
    return model.etkinlik() && model.etkinlik()->anaId;
}

} // namespace

TekrarBolumu::TekrarBolumu(EtkinlikModeli& model)
    : model_(model)
{
    gunler_ = kutu(gunSatiri());
    bitis_ = kutu(bitisSatiri());
    ozet_ = aciklama({}, Yazi::dipnot);
    const QString ayri = u"Bu, bir serinin ayrı düzenlenmiş örneğidir; tekrarı değiştirilemez."_s;
    setLayout(dikey(8, {siklikSatiri(), gunler_, bitis_, ozet_,
                        ayriOrnek(model) ? aciklama(ayri, Yazi::dipnot) : nullptr}));
    connect(&model, &EtkinlikModeli::degisti, this, &TekrarBolumu::goster);
    // Comes last, because goster() uses the widgets that the row builders create, some of them
    // only within the setLayout() call above.
    goster();
}

// The member pointer selects which number of the form the field reads and writes, so interval and
// count share this builder.
QWidget* TekrarBolumu::sayiAlani(const QString& ad, qint64 EtkinlikFormu::*alan, int enBuyuk)
{
    auto* sayi = new SayiAlani;
    sayi->setAccessibleName(ad);
    sayi->setFont(yaziTipi(Yazi::govde));
    sayi->setButtonSymbols(QAbstractSpinBox::NoButtons);
    sayi->setFocusPolicy(Qt::StrongFocus);
    // The range must precede the value: a spin box starts with a maximum of 99 and would cut a
    // stored 150 to that. The signal is connected after both, so setting up the field writes
    // nothing to the form.
    sayi->setRange(1, enBuyuk);
    sayi->setValue(int(model_.f().*alan));
    sayi->setFixedWidth(enBuyuk < 100 ? 48 : 60);
    connect(sayi, &QSpinBox::valueChanged, this,
            [this, alan](int deger) { model_.degistir([&](EtkinlikFormu& f) { f.*alan = deger; }); });
    return sayi;
}

QLayout* TekrarBolumu::siklikSatiri()
{
    const auto secildi = [this](int sira) {
        model_.degistir([sira](EtkinlikFormu& f) {
            // "Yok" at index 0 clears the frequency and shifts the others by one: index 2 gives
            // TekrarSikligi(1). The labels must therefore keep the enum's order.
            f.siklik = sira == 0 ? std::nullopt : std::optional(TekrarSikligi(sira - 1));
        });
    };
    const auto& siklik = model_.f().siklik;
    auto* secim = secici(u"Tekrar"_s, {u"Yok"_s, u"Günlük"_s, u"Haftalık"_s, u"Aylık"_s, u"Yıllık"_s},
                         siklik ? int(*siklik) + 1 : 0, secildi);
    secim->setEnabled(!ayriOrnek(model_));
    secim->setFixedWidth(128);
    birim_ = aciklama({})->sarma();
    aralik_ =
        kutu(yatay(8, {aciklama(u"her"_s)->sarma(),
                       sayiAlani(u"Aralık"_s, &EtkinlikFormu::aralik, model_.f().enBuyukAralik), birim_}));
    return yatay(8, {satirEtiketi(u"Tekrar"_s), secim, aralik_, pay(esnek())});
}

QLayout* TekrarBolumu::gunSatiri()
{
    QList<Oge> dugmeler;
    // Qt counts Monday as 1 and Sunday as 7, while the name lists start at 0: Wednesday, 3, takes
    // index 2.
    for (int gun = Qt::Monday; gun <= Qt::Sunday; ++gun) {
        auto* secim = suzgecDugmesi(haftaGunuKisaAdlari()[gun - 1], false);
        secim->setFixedWidth(50);
        // Keeps Enter in a dialog from pressing a weekday.
        secim->setAutoDefault(false);
        secim->setAccessibleName(gunAdlari()[gun - 1]);
        ipucuVer(secim, gunAdlari()[gun - 1]);
        connect(secim, &QPushButton::clicked, this, [this, gun] {
            model_.degistir([gun](EtkinlikFormu& f) { f.gunDegistir(gun); });
            // The last day stays chosen although it was pressed.
            goster();
        });
        gunDugmeleri_.append(secim);
        dugmeler.append(secim);
    }
    return yatay(8, {satirEtiketi({}), kutu(yatay(4, dugmeler)), esnek()});
}

QLayout* TekrarBolumu::bitisSatiri()
{
    using F = EtkinlikFormu;
    auto* secim = secici(
        u"Tekrar bitişi"_s, {u"Hiç bitmesin"_s, u"Tarihte"_s, u"Belirli sayıda"_s}, int(model_.f().bitisTur),
        [this](int sira) { model_.degistir([sira](F& f) { f.bitisTur = BitisTuru(sira); }); });
    // Text in the form that is no valid day key shows as an empty field.
    bitisGunu_ = new ZamanAlani(
        model_, ZamanAlani::Tur::gun, u"Tekrar bitiş tarihi"_s,
        {[](const F& f) { return gunAnahtariGecerli(f.tekrarBitis) ? f.tekrarBitis : QString(); },
         [](F& f, const QString& gun) { f.tekrarBitis = gun; }});
    adet_ = kutu(yatay(
        8, {sayiAlani(u"Tekrar sayısı"_s, &F::adet, model_.f().enBuyukAdet), aciklama(u"kez"_s)->sarma()}));
    return yatay(8, {satirEtiketi(u"Bitiş"_s), secim, bitisGunu_, adet_, pay(esnek())});
}

void TekrarBolumu::goster()
{
    const EtkinlikFormu& f = model_.f();
    aralik_->setVisible(f.siklik.has_value());
    birim_->setText(f.siklik ? tekrarBirimi(*f.siklik) : QString());
    // An empty frequency doesn't equal hafta, so the weekdays are hidden without repetition too.
    gunler_->setVisible(f.siklik == TekrarSikligi::hafta);
    const QList<qint64> secili = f.seciliGunler();
    // Index 0 is Monday, day 1. setChecked() doesn't emit clicked, so this never writes back to
    // the model.
    for (qsizetype sira = 0; sira < gunDugmeleri_.size(); ++sira)
        gunDugmeleri_[sira]->setChecked(secili.contains(sira + 1));
    bitis_->setVisible(f.siklik.has_value());
    // This field and the count sit inside bitis_, so they stay hidden with it whatever the kind of
    // end.
    bitisGunu_->setVisible(f.bitisTur == BitisTuru::tarih);
    adet_->setVisible(f.bitisTur == BitisTuru::adet);
    ozet_->setText(f.tekrarOzeti());
    ozet_->setVisible(f.siklik.has_value());
}

} // namespace kovenar::arayuz
