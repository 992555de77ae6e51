/*
 * Lays out the kit's controls on one sheet, with states that normally need a mouse or a keyboard
 * held in place. Small functions build one section each, and parcalarOrnegi puts them in two
 * columns with the loading, empty and error panels below. Focus needs a second step: the builders
 * only give object names to the widgets concerned, and the function that runs after showing finds
 * them by those names. The names on both sides must therefore stay the same.
 */
#include "Ornekler.h"

#include "Kovenar/Kit/Kit.h"

#include <QFocusFrame>
#include <QStyleOptionButton>

namespace kovenar::ornekler {

namespace {

// Takes over the layout and frames it under its heading, so the section functions return bare
// layouts and parcalarOrnegi supplies the titles.
QWidget* bolum(const QString& ad, QLayout* icerik)
{
    return kutu(dikey(12, {etiketMetni(ad), icerik}));
}

// A button that shows one state for good.
class DurumluDugme : public Dugme
{
public:
    DurumluDugme(const QString& yazi, const DugmeBicimi& bicim, QStyle::State durum)
        : Dugme(yazi, bicim)
        , durum_(durum)
    {}

protected:
    // The style asks for this option whenever it draws the button. The base call comes first
    // because it fills in the state from the real widget and would overwrite a flag set earlier.
    void initStyleOption(QStyleOptionButton* secenek) const override
    {
        Dugme::initStyleOption(secenek);
        // Flags are only added, never removed. An enabled button given State_Sunken is drawn as
        // enabled and pressed, while an empty durum_ leaves the true state as it is. The button
        // does not really change: it is not down and does not hold the focus.
        secenek->state |= durum_;
    }

private:
    QStyle::State durum_;
};

QLayout* dugmeler()
{
    // Makes one column: a caption over the same four buttons, all in one state. The disabled
    // column passes no style flag but etkin = false, since that state comes from the widget itself
    // and not from an added flag.
    const auto sutun = [](const QString& ad, QStyle::State durum, bool etkin = true) {
        const auto yap = [&](const QString& yazi, DugmeBicimi bicim) {
            // bicim is taken by value, so the caller's designated initialisers name only what sets
            // a button apart, and the column's enabled state is written over the copy.
            bicim.etkin = etkin;
            auto* yeni = new DurumluDugme(yazi, bicim, durum);
            // Only one widget in a window can hold the keyboard focus, so these four buttons
            // cannot all have it. The name marks them for the focus frames that are added once the
            // window is shown.
            if (durum & QStyle::State_HasFocus)
                yeni->setObjectName(u"halkali"_s);
            return yeni;
        };
        return dikey(8, {aciklama(ad),
                         dikey(10, {yap(u"Bağlan"_s, {.tur = DugmeTuru::birincil}),
                                    yap(u"Yenile"_s, {.simge = u"arrow.clockwise"_s}),
                                    yap(u"Sil…"_s, {.tur = DugmeTuru::tehlike}),
                                    yap(u"İmzala"_s, {.tur = DugmeTuru::yalin, .simge = u"signature"_s})})});
    };
    return yatay(28, {sutun(u"olağan"_s, {}), sutun(u"üzerinde"_s, QStyle::State_MouseOver),
                      sutun(u"basılı"_s, QStyle::State_Sunken),
                      sutun(u"klavye odağı"_s, QStyle::State_HasFocus), sutun(u"kapalı"_s, {}, false)});
}

QLayout* boylar()
{
    // The figures in the captions are plain text and are not read from Boy, so they have to be
    // changed by hand when a size changes.
    const auto boy = [](const QString& ad, Boy b) {
        return dugme(ad, {}, {.tur = DugmeTuru::birincil, .boy = b});
    };
    return yatay(10, {boy(u"Büyük 36"_s, Boy::buyuk), boy(u"Olağan 30"_s, Boy::olagan),
                      boy(u"Küçük 26"_s, Boy::kucuk), simgeDugmesi(u"doc.on.doc"_s, u"Kopyala"_s), bekleme(),
                      dugme(u"Bağlan"_s, {}, {.mesgul = true})});
}

QLayout* alanlar()
{
    auto* kapali = metinAlani(u"Kapalı alan"_s, {}, u"Kapalı alan"_s);
    kapali->setEnabled(false);
    auto* hatali = metinAlani(u"Dosya no"_s, u"34 ABC"_s);
    // Nothing is checked here: the error look is switched on by hand. The text "34 ABC" was chosen
    // to break the year/number form that the message below it asks for.
    hataliGoster(hatali, true);
    auto* odakta = metinAlani(u"Odaktaki alan"_s, u"Odaktaki alan"_s);
    // parcalarOrnegi looks this name up and gives the field the real focus. It must be on one
    // widget only, as findChild returns a single match.
    odakta->setObjectName(u"odakta"_s);
    return dikey(
        12,
        {yatay(10,
               {pay(metinAlani(u"Boş"_s, {}, u"Yer tutucu"_s)), pay(metinAlani(u"Dolu"_s, u"Dolu alan"_s))}),
         yatay(10, {pay(odakta), pay(kapali)}),
         yatay(10, {pay(ustte(kutu(
                        dikey(5, {alanEtiketi(u"Dosya no"_s), hatali,
                                  satirHatasi(u"Dosya numarasını yıl/sayı biçiminde yazın: 2026/418"_s)})))),
                    pay(ustte(kutu(
                        dikey(5, {alanEtiketi(u"Sıralama"_s),
                                  genis(secici(u"Sıralama"_s, {u"En alakalı"_s, u"En yeni"_s}, 0))}))))})});
}

QLayout* secimler()
{
    auto* kapali = onayKutusu(u"Kapalı"_s, true);
    kapali->setEnabled(false);
    auto* halkali = anahtar(u"Odakta"_s, true);
    // Same name as the buttons of the focus column, so this switch gets a focus frame in the same
    // loop.
    halkali->setObjectName(u"halkali"_s);
    // A disabled switch still has to show whether it is on, so the row below holds one of each.
    const auto kapaliAnahtar = [](bool acik) {
        auto* a = anahtar(u"Kapalı"_s, acik);
        a->setEnabled(false);
        return a;
    };
    return dikey(14, {yatay(24, {onayKutusu(u"Seçili"_s, true), onayKutusu(u"Boş"_s, false), kapali,
                                 secenek(u"Biri"_s, true), secenek(u"Öteki"_s, false)}),
                      yatay(18, {anahtar(u"Açık"_s, true), anahtar(u"Kapalı"_s, false), halkali,
                                 kapaliAnahtar(true), kapaliAnahtar(false)}),
                      yatay(12, {secimSeridi(u"Görünüm"_s, {u"Sistem"_s, u"Açık"_s, u"Koyu"_s}, 1),
                                 suzgecDugmesi(u"Tümü"_s, true), suzgecDugmesi(u"Okunmamış (3)"_s, false)})});
}

QLayout* haplar()
{
    return dikey(12, {yatay(8, {hapEtiket(u"Onay bekliyor"_s, uyariRengi), hapEtiket(u"Etkin"_s, basariRengi),
                                hapEtiket(u"Gönderilemedi"_s, hataRengi), hapEtiket(u"Karar"_s, markaRengi),
                                hapEtiket(u"%87"_s, ikincilMetinRengi)}),
                      yatay(20, {durumRozeti(BaglantiDurumu::bagli), durumRozeti(BaglantiDurumu::baglaniyor),
                                 durumRozeti(BaglantiDurumu::kopuk), durumRozeti(BaglantiDurumu::kapali)})});
}

QLayout* notlar()
{
    // The first and third notes are given an empty callback and the other two none, which puts
    // both forms of the box side by side.
    return dikey(10,
                 {notKutusu(NotKutusu::Tur::tamam, u"Erişim kaldırıldı."_s, [] {}),
                  notKutusu(NotKutusu::Tur::uyari,
                            u"Bu taslak için bir gönderim başlatılmış ve sonucu henüz yazılmamış. Başka "
                            u"bir bilgisayarda ya da sekmede sürüyor olabilir; yeniden göndermeyin."_s),
                  notKutusu(NotKutusu::Tur::hata,
                            u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s, [] {}),
                  notKutusu(NotKutusu::Tur::bilgi, u"Kararın tamamını okumak için ücretsiz giriş yapın."_s)});
}

QLayout* yuklemeler()
{
    // The three outcomes of loading a panel stand in one row for comparison. The first two are put
    // on a card here, while the error view goes into the row as it is.
    auto* yukleniyor = kartYuzeyi(dikey(0, {pay(panelYukleniyor(u"Taslaklar yükleniyor…"_s))}));
    auto* bos = kartYuzeyi(dikey(
        0, {pay(bosMesaj(u"tray"_s, u"Onay bekleyen taslak yok"_s,
                         u"Asistanınıza “şu dosyaya şu dilekçeyi hazırla” dediğinizde taslak buraya düşer."_s,
                         dugme(u"Asistan bağla"_s, {})))}));
    auto* hata =
        panelHataGorunumu(u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s, [] {});
    return yatay(16, {pay(yukleniyor), pay(bos), pay(hata)});
}

} // namespace

Ornek parcalarOrnegi()
{
    return {
        u"parcalar"_s,
        {1240, 850},
        [] {
            // Both columns are built when the sample is opened, not when the list of samples is
            // made, so listing the samples creates no widgets.
            auto* sol = dikey(32, {bolum(u"Düğmeler"_s, dugmeler()),
                                   bolum(u"Boylar, simge düğmesi, bekleme"_s, boylar()),
                                   bolum(u"Alanlar"_s, alanlar()), esnek()});
            auto* sag = dikey(32, {bolum(u"Seçimler"_s, secimler()), bolum(u"Haplar ve durumlar"_s, haplar()),
                                   bolum(u"Not kutuları"_s, notlar()), esnek()});
            return new KaydirmaAlani(zemin(
                zeminRengi, kenarli({32, 28, 32, 28},
                                    dikey(32, {yatay(40, {pay(ustte(sol)), pay(ustte(sag))}),
                                               pay(bolum(u"Yükleniyor · boş · hata"_s, yuklemeler()))}))));
        },
        [](QWidget* pencere) {
            // The result of findChild is used unchecked, so a field named "odakta" must exist. The
            // tab reason makes this count as focus from the keyboard, which a style may draw
            // differently from a click.
            pencere->findChild<QWidget*>(u"odakta"_s)->setFocus(Qt::TabFocusReason);
            // Makes one frame for each widget with the name: four buttons and one switch, so five.
            // Each frame has the window as its parent at first, and setWidget makes it follow its
            // widget. This waits until the window is shown, when the widgets have their places.
            for (auto* parca : pencere->findChildren<QWidget*>(u"halkali"_s))
                (new QFocusFrame(pencere))->setWidget(parca);
        },
        false};
}

} // namespace kovenar::ornekler
