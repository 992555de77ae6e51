/*
 * Supplies what panel pages show around their data: error texts, colours read from text, loading
 * and failure views, and the gate for signed-in users. A retry from a failure view first runs one
 * hook shared by the whole process, then the page's own action. The gate keeps a single `Bolge`
 * and builds its content anew when an account appears or goes.
 */
#include "Kovenar/Kit/Parca/PanelParcalari.h"

#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Parca/Kutular.h"
#include "Kovenar/Kit/Parca/SayfaParcalari.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

namespace {

// One slot, made at first use; a later registration replaces the earlier one.
std::function<void()>& denemedenOnce()
{
    static std::function<void()> islem;
    return islem;
}

} // namespace

QString panelHataMetni(const std::exception& hata)
{
    const auto* bilinen = dynamic_cast<const KovenarHatasi*>(&hata);
    if (!bilinen)
        return QString::fromUtf8(hata.what());
    // The connection sentence stands in only if `belirsizMi` denies the error; otherwise the
    // error's own text is kept.
    if (bilinen->kod == u"AG" && !belirsizMi(hata))
        return u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s;
    return bilinen->ileti;
}

QString yakalananHataMetni()
{
    try {
        // Rethrows the current exception to learn its type. With none being handled this ends the
        // program, and one not derived from `std::exception` passes on to the caller.
        throw;
    } catch (const std::exception& hata) {
        return panelHataMetni(hata);
    }
}

QString tarihMetni(SaatPortu::An an)
{
    return istanbulTarihi(msYap(an));
}

QColor hexRenk(const QString& yazi)
{
    QStringView rakamlar = yazi;
    const auto kenar = [](QChar im) { return im == u'#' || im == u' '; };
    while (!rakamlar.isEmpty() && kenar(rakamlar.front()))
        rakamlar = rakamlar.sliced(1);
    while (!rakamlar.isEmpty() && kenar(rakamlar.back()))
        rakamlar.chop(1);
    if (rakamlar.startsWith(u'+'))
        rakamlar = rakamlar.sliced(1);
    // toUInt would also take spaces, a sign and "0x".
    const bool gecerli = !rakamlar.isEmpty() && std::ranges::all_of(rakamlar, [](QChar im) {
        return (im >= u'0' && im <= u'9') || (im >= u'a' && im <= u'f') || (im >= u'A' && im <= u'F');
    });
    bool sigdi = false;
    const uint deger = rakamlar.toUInt(&sigdi, 16);
    // "#1F7A4D" becomes red 31, green 122, blue 77. Digits that overflow a `uint` clear `sigdi`
    // and give the brand colour.
    return gecerli && sigdi ? QColor::fromRgb(deger) : Tema::renk(sabitMarkaRengi);
}

QColor hexNoktaRengi(const QString& yazi)
{
    const QColor renk = hexRenk(yazi);
    return Tema::koyuMu() ? Tema::karistir(Tema::renk(beyazRenk), 0.4, renk) : renk;
}

QWidget* panelYukleniyor(const QString& yazi)
{
    auto* parca = kutu(dikey(10, {esnek(), ortada(bekleme(18)), aciklama(yazi)->ortala(), esnek()}));
    parca->setMinimumHeight(160);
    parca->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    parca->setAccessibleName(yazi);
    return parca;
}

QWidget* panelHataGorunumu(const QString& ileti, std::function<void()> yenidenDene)
{
    const auto dene = [yenidenDene = std::move(yenidenDene)] {
        // Looked up at the click, so a hook registered after this view was made still runs.
        if (denemedenOnce())
            denemedenOnce()();
        yenidenDene();
    };
    return yonergeKutusu(YonergeKutusu::Ton::hata, u"Yüklenemedi"_s, ileti, {},
                         dugme(u"Yeniden dene"_s, dene));
}

void yenidenDenenince(std::function<void()> islem)
{
    denemedenOnce() = std::move(islem);
}

QWidget* yukleniyorSatiri(const QString& yazi)
{
    return kutu(kenarli({0, 6, 0, 6}, yatay(8, {bekleme(), pay(aciklama(yazi))})));
}

OturumKapisi::OturumKapisi(const QString& sayfaBasligi, std::function<QWidget*()> icerik,
                           GirisFabrikasi giris, bool hesapVar)
    : sayfaBasligi_(sayfaBasligi)
    , icerik_(std::move(icerik))
    , giris_(std::move(giris))
    , hesapVar_(hesapVar)
    , bolge_(new Bolge)
{
    setLayout(dikey(0, {pay(bolge_)}));
    // Calls one of the two factories at once, so what they use must be ready before construction.
    goster();
}

void OturumKapisi::hesapAyarla(bool hesapVar)
{
    // Stores the new value and compares the old; an unchanged one leaves the page standing, with
    // whatever the user has entered there.
    if (std::exchange(hesapVar_, hesapVar) != hesapVar)
        goster();
}

void OturumKapisi::goster()
{
    if (hesapVar_) {
        bolge_->goster(dikey(0, {pay(icerik_())}));
        return;
    }
    QWidget* giris = giris_(sayfaBasligi_ + u" sayfası Kovenar hesabınızla açılır."_s);
    giris->setMaximumWidth(440);
    auto* sutun = dikey(0, {yatay(0, {esnek(), pay(giris, 1000), esnek()}), esnek()});
    bolge_->goster(dikey(0, {pay(new KaydirmaAlani(zemin(zeminRengi, kenarli({0, 40, 0, 40}, sutun))))}));
}

} // namespace kovenar::arayuz
