/*
 * Builds the bar above the calendar and keeps it in step with the model. Its buttons and the strip
 * of views call the model directly. When the model emits degisti, goster reads the title, the
 * loading mark and the chosen view back from it. Whether the title is visible is decided apart
 * from that, by the bar's width and the state of the search.
 */
#include "Kovenar/Sayfalar/Takvim/Ust/TakvimUstCubugu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"
#include "Kovenar/Sayfalar/Takvim/Ust/TakvimArama.h"

namespace kovenar::arayuz {

// The strip's index is cast to TakvimGorunumu here and back in goster, so the labels must keep the
// order of that enum.
TakvimUstCubugu::TakvimUstCubugu(TakvimModeli& model, QWidget* katman)
    : model_(model)
    , baslik_(baslik({}, Yazi::bolmeBasligi)->tekSatir())
    , bekleme_(bekleme())
    , arama_(new TakvimArama(model, katman))
    , gorunumler_(secimSeridi(u"Görünüm"_s, {u"Gün"_s, u"Hafta"_s, u"Ay"_s, u"Liste"_s}, int(model.gorunum()),
                              [&model](int sira) { model.gorunumSec(TakvimGorunumu(sira)); }))
{
    bekleme_->setAccessibleName(u"Yükleniyor"_s);
    auto* onceki = simgeDugmesi(u"chevron.left"_s, u"Önceki"_s, [&model] { model.kaydir(-1); });
    auto* bugun = dugme(u"Bugün"_s, [&model] { model.buguneGit(); });
    auto* sonraki = simgeDugmesi(u"chevron.right"_s, u"Sonraki"_s, [&model] { model.kaydir(1); });
    ipucuVer(onceki, u"Önceki (←)"_s);
    ipucuVer(bugun, u"Bugün (T)"_s);
    ipucuVer(sonraki, u"Sonraki (→)"_s);
    setLayout(kenarli({16, 10, 16, 10}, yatay(10, {pay(baslik_), bekleme_, arama_,
                                                   kutu(yatay(4, {onceki, bugun, sonraki})), gorunumler_})));
    connect(&model, &TakvimModeli::degisti, this, &TakvimUstCubugu::goster);
    connect(arama_, &TakvimArama::acikligiDegisti, this, &TakvimUstCubugu::basligiAyarla);
    // The signal tells only of later changes, so the first state is read here.
    goster();
}

// Where the title and the open search don't both fit, the search takes its place: the buttons stay put.
void TakvimUstCubugu::basligiAyarla()
{
    constexpr int ikisininEni = 920;
    // With the search open, the title is hidden at a width of 919 and stays at 920.
    baslik_->setVisible(!arama_->acikMi() || width() >= ikisininEni);
}

void TakvimUstCubugu::goster()
{
    baslik_->setText(aralikBasligi(model_.odak(), model_.gorunum()));
    bekleme_->setVisible(model_.yukleniyor());
    gorunumler_->sec(int(model_.gorunum()));
}

} // namespace kovenar::arayuz
