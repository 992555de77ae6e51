/*
 * Offers the account types as a grid of self-painted radio buttons and keeps the chosen one in
 * `secili_`. A button that turns on updates that value, then the explanation, and only then emits
 * `secildi`, so a listener already finds the new choice in `secili()`. The buttons share one
 * parent, which is what makes Qt switch the others off.
 */
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QPainter>
#include <QRadioButton>

namespace kovenar::arayuz {

namespace {

constexpr int sutunSayisi = 3;

class TurHucresi : public QRadioButton
{
public:
    explicit TurHucresi(HesapTuru tur)
        : QRadioButton(hesapTuruAdi(tur))
    {
        setFont(yaziTipi(Yazi::aciklama));
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        ipucuVer(this, hesapTuruAciklamasi(tur));
    }

    // Measured with the font from the constructor, not the one a checked cell is painted in, so
    // choosing a cell doesn't shift the grid.
    QSize sizeHint() const override { return {fontMetrics().horizontalAdvance(text()) + 24, 34}; }
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    // A radio button would otherwise react only around its indicator and label; here the whole
    // painted cell counts.
    bool hitButton(const QPoint& yer) const override { return rect().contains(yer); }
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        const double kalinlik = isChecked() ? 1.5 : 1;
        ressam.setPen(QPen(Tema::renk(isChecked() ? markaRengi : dugmeKenari), kalinlik));
        ressam.setBrush(Tema::renk(isChecked() ? secimRengi : underMouse() ? dugmeUzerinde : kartRengi));
        // A pen straddles its path. At 1.5 the path moves in by 0.75 and its radius drops to 5.25,
        // so the outer edge keeps radius 6 and stays inside the widget.
        const double pay = kalinlik / 2;
        ressam.drawRoundedRect(QRectF(rect()).adjusted(pay, pay, -pay, -pay), 6 - pay, 6 - pay);
        ressam.setPen(Tema::renk(isChecked() ? markaRengi : metinRengi));
        ressam.setFont(yaziTipi(isChecked() ? Yazi::aciklamaKalin : Yazi::aciklama));
        ressam.drawText(rect(), Qt::AlignCenter, text());
    }
};

} // namespace

HesapTuruSecici::HesapTuruSecici(std::optional<HesapTuru> secili, bool aciklamali)
    : secili_(secili)
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    auto* izgara = new QGridLayout;
    izgara->setSpacing(6);
    for (const HesapTuru tur : butunDegerler<HesapTuru>()) {
        auto* hucre = new TurHucresi(tur);
        // Set before the connection is made, so the initial choice emits nothing. An empty
        // `secili` equals no type and leaves every cell off.
        hucre->setChecked(tur == secili);
        connect(hucre, &QRadioButton::toggled, this, [this, tur](bool secili) {
            // A switch toggles two cells, and the one going off is ignored. The exchange stores
            // the new type and yields the old; if they are equal, nothing is announced.
            if (!secili || std::exchange(secili_, tur) == tur)
                return;
            aciklamayiYaz();
            Q_EMIT secildi(tur);
        });
        // The enumerator's value gives the place: 4 lands in row 1, column 1.
        izgara->addWidget(hucre, int(tur) / sutunSayisi, int(tur) % sutunSayisi);
    }
    for (int sutun = 0; sutun < sutunSayisi; ++sutun)
        izgara->setColumnStretch(sutun, 1);
    if (aciklamali)
        aciklama_ = aciklama({}, Yazi::dipnot);
    aciklamayiYaz();
    setLayout(dikey(8, {izgara, aciklama_ ? Oge(aciklama_) : nullptr}));
}

QString HesapTuruSecici::secilmediMetni()
{
    return u"Hesap türünüzü seçin: vatandaş, avukat, hâkim, savcı, arabulucu ya da bilirkişi."_s;
}

void HesapTuruSecici::aciklamayiYaz()
{
    if (!aciklama_)
        return;
    aciklama_->setText(secili_ ? hesapTuruAciklamasi(*secili_)
                               : u"Size uygun türü seçin; ekranlar ve araçlar buna göre düzenlenir."_s);
    aciklama_->setAccessibleName(secili_ ? hesapTuruAdi(*secili_) + u": "_s + hesapTuruAciklamasi(*secili_)
                                         : u"Hesap türü seçilmedi"_s);
}

} // namespace kovenar::arayuz
