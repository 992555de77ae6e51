/*
 * Shows the theme's colours as a grid of swatches and its text styles as a list of captioned
 * lines. The colours come from the palette at run time, so a new palette entry appears by itself,
 * whereas the text styles are listed by hand. The theme has to be chosen before the sheet is
 * built, since the printed colour codes are set once.
 */
#include "Ornekler.h"

#include "Kovenar/Kit/Kit.h"

#include <QPainter>

namespace kovenar::ornekler {

namespace {

// Keeps the colour's role and not its value, so each repaint asks Tema for the value of the
// current theme.
class RenkKutusu : public QWidget
{
public:
    explicit RenkKutusu(Renk renk)
        : renk_(renk)
    {
        setMinimumWidth(120);
        setFixedHeight(44);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter ressam(this);
        ressam.setRenderHint(QPainter::Antialiasing);
        ressam.setPen(Tema::renk(kenarRengi));
        ressam.setBrush(Tema::renk(renk_));
        // The outline is one pixel wide and centred on its path. Moving the path in by half a
        // pixel keeps the line inside the widget: a 120 by 44 box is drawn from 0.5 to 119.5 and
        // from 0.5 to 43.5.
        ressam.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 6, 6);
    }

private:
    Renk renk_;
};

QLayout* renkler()
{
    auto* izgara = new QGridLayout;
    izgara->setHorizontalSpacing(12);
    izgara->setVerticalSpacing(20);
    constexpr int sutun = 8;
    const auto palet = Tema::palet();
    // The index is also cast to Renk for the swatch, so the palette's order must match the values
    // of Renk. Otherwise a swatch would show one colour above the name and code of another.
    for (int i = 0; i < int(palet.size()); ++i) {
        const auto& satir = palet[size_t(i)];
        const QRgb deger = Tema::koyuMu() ? satir.koyu : satir.acik;
        // Leading zeros are lost in the conversion and put back by the padding: 0x0A1B2C gives
        // "a1b2c", then "0a1b2c", then "#0A1B2C". Padding does not shorten, so a value with alpha
        // bits set would show eight digits.
        const QString kod = u'#' + QString::number(deger, 16).rightJustified(6, u'0').toUpper();
        auto* ad = metin(QString(satir.ad), Yazi::aciklamaOrta)->tekSatir();
        // Fills the grid row by row: entry 10 goes to row 1, column 2.
        izgara->addLayout(
            dikey(2, {new RenkKutusu(Renk(i)), bosluk(2), ad, metin(kod, Yazi::kucukKod, ikincilMetinRengi)}),
            i / sutun, i % sutun);
        // Repeated for each row with the same result. Columns that hold no colour get no stretch.
        izgara->setColumnStretch(i % sutun, 1);
    }
    return izgara;
}

QLayout* yazi(const QString& ad, QWidget* ornek)
{
    auto* aciklamasi = aciklama(ad);
    // One width for all captions makes the samples start at the same place in each row.
    aciklamasi->setFixedWidth(300);
    return yatay(8, {aciklamasi, pay(ornek)});
}

QLayout* yazilar()
{
    // The captions name font, weight and size as plain text. They are not derived from Yazi, so a
    // change to a style has to be repeated here.
    return dikey(
        12,
        {yazi(u"Sora SemiBold · logo"_s, new Logo(20)),
         yazi(u"Poppins SemiBold 26 · sayfa başlığı"_s, metin(u"Bağlantılarınız"_s, Yazi::sayfaBasligi)),
         yazi(u"22 · sayfacık başlığı"_s, metin(u"PIN'inizi girin"_s, Yazi::sayfacikBasligi)),
         yazi(u"18 · bölme başlığı"_s, metin(u"Onay kutusu"_s, Yazi::bolmeBasligi)),
         yazi(u"Noto Sans SemiBold 14 · kart başlığı"_s, metin(u"UYAP Avukat Portalı"_s, Yazi::baslik)),
         yazi(u"Regular 14 · metin"_s, metin(u"Giriş e-imzanızla, bilgisayarınızdaki Adalet E-İmza "
                                             u"uygulaması üzerinden yapılır."_s)),
         yazi(u"Regular 13 · açıklama"_s,
              aciklama(u"Dosya, safahat ve evrak erişimi · Ilgın İcra Dairesi · filtre, fıkra"_s)),
         yazi(u"Regular 12 · dip not"_s,
              aciklama(u"Son değişim 4 dakika önce · 26.12.2026 11:05"_s, Yazi::dipnot)),
         yazi(u"IBM Plex Mono Medium 11 · etiket, +%8 aralık"_s,
              etiketMetni(u"Dosya bilgileri · ılık"_s, markaRengi)),
         yazi(u"13 · adres, sürüm, sayı"_s, metin(u"RR000000001TR  2026/418"_s, Yazi::kod)),
         yazi(u"Source Serif 4 15 · okuma metni"_s,
              metin(u"Dava, temerrüt nedeniyle kiralananın tahliyesi istemine ilişkindir."_s, Yazi::okuma))});
}

} // namespace

Ornek renkVeYaziOrnegi()
{
    return {u"renk-ve-yazi"_s,
            {1240, 1020},
            [] {
                return zemin(zeminRengi, kenarli({32, 28, 32, 28},
                                                 dikey(14, {etiketMetni(u"Renkler"_s), renkler(), bosluk(18),
                                                            etiketMetni(u"Yazılar"_s), yazilar(), esnek()})));
            },
            {},
            false};
}

} // namespace kovenar::ornekler
