/*
 * Composes message boxes, full-screen messages, setting rows and copyable values from the shared
 * layout helpers. The two `gorunum` overloads are the one place where a tone becomes a symbol and
 * a colour; that colour then serves the symbol, the step numbers, the close button and the tint.
 * The boxes hold no state of the operation they speak of: actions and closing go out through
 * callbacks that the caller supplies.
 */
#include "Kovenar/Kit/Parca/Kutular.h"

#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Denetim/DurumGostergeleri.h"
#include "Kovenar/Kit/Denetim/Secimler.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"

#include <QBoxLayout>
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QPainter>

namespace kovenar::arayuz {

namespace {

struct Gorunum
{
    QString simge;
    Renk renk;
};

// Each tone needs its own case, since running past the switch reaches `Q_UNREACHABLE`, which is
// undefined behaviour. The same holds for the overload below.
Gorunum gorunum(YonergeKutusu::Ton ton)
{
    switch (ton) {
    case YonergeKutusu::Ton::bilgi:
        return {u"info.circle.fill"_s, markaRengi};
    case YonergeKutusu::Ton::uyari:
        return {u"exclamationmark.triangle.fill"_s, uyariRengi};
    case YonergeKutusu::Ton::hata:
        return {u"xmark.octagon.fill"_s, hataRengi};
    }
    Q_UNREACHABLE();
}

Gorunum gorunum(NotKutusu::Tur tur)
{
    switch (tur) {
    case NotKutusu::Tur::tamam:
        return {u"checkmark.circle.fill"_s, basariRengi};
    case NotKutusu::Tur::hata:
        return {u"exclamationmark.circle.fill"_s, hataRengi};
    case NotKutusu::Tur::uyari:
        return {u"exclamationmark.triangle.fill"_s, uyariRengi};
    case NotKutusu::Tur::bilgi:
        return {u"info.circle.fill"_s, markaRengi};
    }
    Q_UNREACHABLE();
}

QLayout* adimListesi(const QStringList& adimlar, Renk renk)
{
    QList<Oge> satirlar;
    for (const QString& adim : adimlar) {
        // Numbered from the rows built so far, so it must be read before the new row is appended:
        // an empty list gives "1.".
        const QString sira = QString::number(satirlar.size() + 1) + u'.';
        satirlar << yatay(8,
                          {ustte(metin(sira, Yazi::kucukKod, yaziTonu(renk))->tabanda(Yazi::govde)->sarma()),
                           pay(metin(adim))});
    }
    return dikey(4, satirlar);
}

QLayout* yonergeIcerigi(YonergeKutusu::Ton ton, const QString& yazi, const QString& ek,
                        const QStringList& adimlar, Oge eylem)
{
    const auto [simge, renk] = gorunum(ton);
    // Parts that are absent go in as null items. The gap above the action depends on the action
    // too, so no blank space is left at the bottom without one.
    return yatay(12, {ustte(simgeGorunumu(simge, 20, renk)),
                      pay(ustte(dikey(8, {baslik(yazi), aciklamaVarsa(ek, Yazi::govde),
                                          adimlar.isEmpty() ? nullptr : adimListesi(adimlar, renk),
                                          eylem.bos() ? nullptr : bosluk(4), eylem})))});
}

// `boyut` is the symbol's size and also picks the scale of everything else. `ortaMesaj` passes 40
// and gets a text width of up to 420 with gaps of 14, 14 and 20; `bosMesaj` passes 30, which isn't
// above the limit, and gets 320 with 10, 10 and 8.
QLayout* mesajIcerigi(const QString& simge, int boyut, Etiket* yazi, Etiket* ek, Oge eylem)
{
    yazi->ortala();
    ek->ortala()->setMaximumWidth(boyut > 30 ? 420 : 320);
    // The stretches at both ends keep the block in the vertical middle. The weight of 1000 favours
    // the text over the spacers beside it, up to the maximum width set above.
    return dikey(0, {esnek(), ortada(simgeGorunumu(simge, boyut)), bosluk(boyut > 30 ? 14 : 10), yazi,
                     bosluk(boyut > 30 ? 14 : 10), yatay(0, {esnek(), pay(ek, 1000), esnek()}),
                     eylem.bos() ? nullptr : bosluk(boyut > 30 ? 20 : 8), ortada(eylem), esnek()});
}

} // namespace

// The base class takes its layout at construction, so a free function makes the content before any
// member of this class can be used.
YonergeKutusu::YonergeKutusu(Ton ton, const QString& baslik, const QString& metin, const QStringList& adimlar,
                             Oge eylem)
    : KartYuzeyi(yonergeIcerigi(ton, baslik, metin, adimlar, eylem),
                 // In the light appearance the brand's own wash would read as an error.
                 ton == Ton::bilgi ? std::nullopt : std::optional(gorunum(ton).renk))
{
    if (ton != Ton::bilgi)
        haberOlsun(this);
}

QWidget* ortaMesaj(const QString& simge, const QString& yazi, const QString& ek, Oge eylem)
{
    return zemin(zeminRengi, kenarli({32, 32, 32, 32},
                                     dikey(0, {pay(mesajIcerigi(simge, 40, baslik(yazi, Yazi::iletiBasligi),
                                                                aciklama(ek, Yazi::govde), eylem))})));
}

QWidget* bosMesaj(const QString& simge, const QString& yazi, const QString& ek, Oge eylem)
{
    return haberOlsun(kutu(mesajIcerigi(simge, 30, baslik(yazi), aciklama(ek), eylem)));
}

QWidget* kapaliBolumGorunumu(const QString& ad)
{
    return haberOlsun(
        ortaMesaj(u"info.circle"_s, KaynakHesapBaglami::kapaliBaslik(ad), KaynakHesapBaglami::kapaliNotu()));
}

Oge ayarSatiri(const QString& yazi, const QString& ek, Oge sag)
{
    return yatay(16, {pay(dikey(4, {metin(yazi), aciklamaVarsa(ek)})), sag});
}

QWidget* anahtarSatiri(const QString& yazi, const QString& ek, bool acik, std::function<void(bool)> degisti)
{
    return kartYuzeyi(yatay(
        16, {pay(dikey(4, {baslik(yazi), aciklamaVarsa(ek)})), anahtar(yazi, acik, std::move(degisti))}));
}

// The lambda holds its own copies of the text and the flag, so a click copies the whole value even
// where the label shows it shortened. It uses `dugme_` only when clicked, after the member has
// been set.
KopyalanabilirMetin::KopyalanabilirMetin(const QString& yazi, bool gizli)
    : dugme_(simgeDugmesi(u"doc.on.doc"_s, u"Kopyala"_s, [this, yazi, gizli] { kopyala(yazi, gizli); }))
{
    // The button's name repeats the value only if it isn't secret; otherwise it keeps the name
    // given by `simgeDugmesi`.
    if (!gizli)
        dugme_->setAccessibleName(u"Kopyala: "_s + yazi);
    auto* deger = metin(yazi, Yazi::kod)->ortadanKisalt();
    setLayout(dikey(0, {icKutu(yatay(8, {pay(deger), dugme_}), zeminRengi, {10, 1, 1, 1})}));
}

void KopyalanabilirMetin::kopyala(const QString& yazi, bool gizli)
{
    panoyaYaz(yazi, gizli);
    // The check mark and the new name stay after the first copy, while further clicks still write
    // to the clipboard.
    dugme_->setIcon(simge(u"checkmark"_s, basariRengi));
    dugme_->setAccessibleName(u"Kopyalandı"_s);
}

void panoyaYaz(const QString& yazi, bool gizli)
{
    auto* veri = new QMimeData;
    veri->setText(yazi);
    // The programs that keep the history go by this mark, on every desktop.
    if (gizli)
        veri->setData(u"x-kde-passwordManagerHint"_s, "secret");
    // The clipboard takes ownership of `veri`, so it must be neither deleted nor reused here.
    QGuiApplication::clipboard()->setMimeData(veri);
}

NotKutusu::NotKutusu(Tur tur, const QString& yazi, std::function<void()> kapat, Oge devami)
    : tur_(tur)
{
    if (tur != Tur::bilgi)
        haberOlsun(this);
    const auto [simge, renk] = gorunum(tur);
    // An empty `kapat` means no close button. The test comes before the move, which leaves the
    // parameter unusable afterwards.
    auto* kapatan = kapat ? simgeDugmesi(u"xmark"_s, u"Kapat"_s, std::move(kapat), renk) : nullptr;
    if (kapatan) {
        kapatan->setFixedSize(24, 24);
        // Several notes may be on screen at once, and the text tells their close buttons apart for
        // a screen reader.
        kapatan->setAccessibleName(u"Kapat: "_s + yazi);
    }
    auto* icerik = metin(yazi, Yazi::aciklama)->secilebilir();
    // A line of text beside the close button, which is higher.
    icerik->setContentsMargins(0, 2, 0, 2);
    auto* isaret = kutu(kenarli({0, 3, 0, 0}, dikey(0, {simgeGorunumu(simge, 16, renk)})));
    // A follow-up turns the body into a column under the same symbol; without one the label stands
    // alone.
    const Oge govde = devami.bos() ? Oge(icerik) : dikey(2, {icerik, devami, bosluk(2)});
    setLayout(kenarli({12, 7, 8, 7}, yatay(8, {ustte(isaret), pay(govde), ustte(kapatan)})));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
}

void NotKutusu::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.setRenderHint(QPainter::Antialiasing);
    QColor dolgu = Tema::renk(notrDolguRengi);
    QColor kenar = Tema::renk(kenarRengi);
    if (tur_ != Tur::bilgi) {
        // Both start from the tone's colour and differ only in opacity, 0.07 and 0.3, so the
        // surface behind the note shows through.
        dolgu = kenar = Tema::renk(gorunum(tur_).renk);
        dolgu.setAlphaF(0.07f);
        kenar.setAlphaF(0.3f);
    }
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(dolgu);
    ressam.drawRoundedRect(rect(), 6, 6);
    ressam.setPen(kenar);
    ressam.setBrush(Qt::NoBrush);
    // Half a pixel inwards puts the one-pixel pen wholly inside the widget, and 5.5 keeps the
    // border concentric with the fill's radius of 6.
    ressam.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 5.5, 5.5);
}

} // namespace kovenar::arayuz
