/*
 * Keeps the set-up screen in step with the model. Each degisti leads to goster, which compares the
 * list of steps and the current step with the pair last shown. The progress bar is rebuilt when
 * either differs, the step itself when the current step differs, so other changes in the model
 * leave a half-filled step alone. The model must have a current step while this screen lives,
 * because goster dereferences it.
 */
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazAdimlari.h"

#include <QGraphicsOpacityEffect>
#include <QPainter>
#include <QPropertyAnimation>

namespace kovenar::arayuz {

namespace {

// One capsule for each step; those up to the present one are filled.
class Kapsuller : public QWidget
{
public:
    Kapsuller(qsizetype sayi, qsizetype dolu)
        : dolu_(dolu)
    {
        // There is no gap after the last capsule: 4 steps give 4 * 50 - 6 = 194 pixels. paintEvent
        // takes its count from this width, with x at 0, 50, 100 and 150, so both must change
        // together.
        setFixedSize(int(sayi) * (en + aralik) - aralik, boy);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Qt::NoPen);
        for (int x = 0, sira = 0; x < width(); x += en + aralik, ++sira) {
            ressam.setBrush(Tema::renk(sira < dolu_ ? sabitMarkaRengi : dugmeKenari));
            ressam.drawRoundedRect(QRectF(x, 0, en, boy), boy / 2.0, boy / 2.0);
        }
    }

private:
    static constexpr int en = 44, boy = 4, aralik = 6;
    qsizetype dolu_;
};

} // namespace

QString adimAdi(SihirbazAdimi adim)
{
    // There is no default, so a new step needs its own case here: running past the switch is
    // undefined behaviour.
    switch (adim) {
    case SihirbazAdimi::giris:
        return u"Hesabınızla giriş yapın"_s;
    case SihirbazAdimi::uyap:
        return u"UYAP'a bağlanın"_s;
    case SihirbazAdimi::vatandas:
        return u"e-Devlet ile UYAP Vatandaş'a bağlanın"_s;
    case SihirbazAdimi::yapayZeka:
        return u"Yapay zekânızı bağlayın"_s;
    case SihirbazAdimi::hazir:
        return u"Hazır"_s;
    }
    Q_UNREACHABLE();
}

AdimCubugu::AdimCubugu(const QList<SihirbazAdimi>& adimlar, SihirbazAdimi etkin)
{
    // A step missing from the list gives -1 and counts as the first. The third of four has index
    // 2, reads 3 / 4 and fills three capsules.
    const auto kacinci = std::max<qsizetype>(adimlar.indexOf(etkin), 0) + 1;
    const QString yer = u"Adım %1 / %2"_s.arg(kacinci).arg(adimlar.size());
    auto* yazi = etiketMetni(yer);
    yazi->setAccessibleName(yer + u": "_s + adimAdi(etkin));
    haberOlsun(yazi);
    setLayout(dikey(8, {ortada(new Kapsuller(adimlar.size(), kacinci)), ortada(yazi->sarma())}));
}

SihirbazEkrani::SihirbazEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
{
    adim_->setMaximumWidth(520);
    auto* ust = kenarli({0, 40, 0, 8}, dikey(18, {ortada(new Logo(22, false, true)), ortada(cubuk_)}));
    auto* sutun =
        kenarli({32, 28, 32, 28}, dikey(0, {yatay(0, {esnek(), pay(adim_, 1000), esnek()}), esnek()}));
    setLayout(dikey(0, {zemin(zeminRengi, dikey(0, {ust, pay(new KaydirmaAlani(kutu(sutun)))}))}));
    connect(&ortam_.model, &UygulamaModeli::degisti, this, &SihirbazEkrani::goster);
    goster();
}

void SihirbazEkrani::goster()
{
    const Yer yer{ortam_.model.sihirbazAdimlari(), *ortam_.model.sihirbazAdimi};
    const auto onceki = std::exchange(gosterilen_, yer);
    if (onceki == yer)
        return;
    cubuk_->goster(dikey(0, {new AdimCubugu(yer.first, yer.second)}));
    if (onceki && onceki->second == yer.second)
        return;
    // A new step's button of the same name is another question.
    if (adim_->isAncestorOf(window()->focusWidget()))
        adim_->setFocus(Qt::OtherFocusReason);
    adim_->goster(dikey(0, {sihirbazAdimiOlustur(ortam_, yer.second)}));
    if (onceki)
        yumusakAc();
}

void SihirbazEkrani::yumusakAc()
{
    auto* perde = new QGraphicsOpacityEffect(adim_);
    adim_->setGraphicsEffect(perde);
    // The animation belongs to the effect, and setGraphicsEffect deletes the effect it replaces. A
    // step that comes within the 200 ms thus ends the old fade, whose finished can't remove the
    // new effect.
    auto* acilis = new QPropertyAnimation(perde, "opacity", perde);
    acilis->setDuration(200);
    acilis->setStartValue(0.0);
    acilis->setEndValue(1.0);
    acilis->setEasingCurve(QEasingCurve::InOutQuad);
    // The effect costs a picture of the step at each paint.
    connect(acilis, &QPropertyAnimation::finished, adim_, [this] { adim_->setGraphicsEffect(nullptr); });
    acilis->start();
}

} // namespace kovenar::arayuz
