/*
 * Keeps the editor's header in step with the open document. Two columns are built up front, one
 * with name and place for a local document and one with editable fields for a draft, and goster
 * shows one of them. Typing goes to the model through textEdited, and the model's degisti leads
 * back to goster, which reads everything again. The badge beside them is rebuilt each time from
 * the save state, the signature and the write protection.
 */
#include "Kovenar/Sayfalar/Editor/BelgeBasligi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"

#include <QFileInfo>

namespace kovenar::arayuz {

namespace {

QLineEdit* yalinAlan(const QString& ad, Yazi yazi)
{
    auto* alan = metinAlani(ad, {}, ad);
    alan->setProperty("tur", u"yalin"_s);
    alan->setFont(yaziTipi(yazi));
    return alan;
}

// Text is set only when it differs. What the user types can come back here through the model, and
// setText would then move the cursor to the end and clear the undo history. After a real change
// the cursor goes to the start, so a long title shows its beginning.
void alaniGoster(QLineEdit& alan, const QString& deger, bool etkin)
{
    if (alan.text() != deger) {
        alan.setText(deger);
        alan.setCursorPosition(0);
    }
    alan.setEnabled(etkin);
}

// Two lines and 220 pixels at most, so a long error can't crowd out the title.
QWidget* hataYazisi(const QString& ileti)
{
    auto* yazi = metin(ileti, Yazi::dipnot, hataRengi)->satirSiniri(2);
    yazi->setMaximumWidth(220);
    return yazi;
}

QLayout* durum(Oge isaret, const QString& yazi)
{
    return yatay(6, {esnek(), isaret, aciklama(yazi)->sarma()});
}

QLayout* durum(const QString& simgeAdi, const QString& yazi)
{
    return durum(simgeGorunumu(simgeAdi, 15, ikincilMetinRengi), yazi);
}

} // namespace

BelgeBasligi::BelgeBasligi(BelgeEditoruModeli& model)
    : model_(model)
    , ad_(baslik({}, Yazi::baslik)->tekSatir())
    , yer_(aciklama({}, Yazi::dipnot)->ortadanKisalt())
    , dosya_(aciklama({}, Yazi::dipnot)->ortadanKisalt())
    , baslikAlani_(yalinAlan(u"Başlık"_s, Yazi::baslik))
    , turAlani_(yalinAlan(u"Evrak türü"_s, Yazi::dipnot))
    , yerel_(kutu(dikey(2, {ad_, yer_})))
    , taslak_(kutu(dikey(2, {genis(baslikAlani_), yatay(4, {dosya_, turAlani_, esnek()})})))
    , rozet_(new Bolge)
{
    turAlani_->setMaximumWidth(260);
    setLayout(yatay(12, {pay(yerel_), pay(taslak_), rozet_}));
    // textEdited fires for the user's typing only, not for setText, so filling the fields in
    // goster doesn't write back to the model.
    connect(baslikAlani_, &QLineEdit::textEdited, &model, &BelgeEditoruModeli::baslikAyarla);
    connect(turAlani_, &QLineEdit::textEdited, &model, &BelgeEditoruModeli::evrakTuruAyarla);
    connect(&model, &BelgeEditoruModeli::degisti, this, &BelgeBasligi::goster);
    goster();
}

void BelgeBasligi::goster()
{
    yerel_->setVisible(model_.yerelMi());
    taslak_->setVisible(!model_.yerelMi());
    if (const auto& taslak = model_.taslak()) {
        dosya_->setText(u"%1 %2 ·"_s.arg(taslak->dosya.birim, taslak->dosya.dosyaNo));
        alaniGoster(*baslikAlani_, model_.baslik(), !model_.saltOkunur());
        alaniGoster(*turAlani_, model_.evrakTuru(), !model_.saltOkunur());
    } else {
        ad_->setText(model_.baslik().isEmpty() ? u"Adsız belge"_s : model_.baslik());
        yer_->setText(yerMetni());
    }
    rozet_->goster(rozet());
}

QString BelgeBasligi::yerMetni() const
{
    // The document's own path wins, even over a signed original. path() drops the file name:
    // /belgeler/dilekce.udf shows as /belgeler.
    if (model_.yol())
        return UdfDosyasi::kisaYol(QFileInfo(*model_.yol()).path());
    if (!model_.imzaliDosya())
        return u"Kaydedilmedi — Ctrl+S ile .udf olarak kaydedin"_s;
    const QString asil =
        model_.imzaGecerli() ? u"e-İmzalı asıl: "_s : u"Özgün belge (imzası doğrulanamadı): "_s;
    return asil + UdfDosyasi::kisaYol(*model_.imzaliDosya()) +
           u" — değişiklikler Ctrl+S ile yeni dosyaya kaydedilir"_s;
}

QLayout* BelgeBasligi::rozet()
{
    using Kayit = BelgeEditoruModeli::KayitDurumu;
    // Unsaved changes, a running save and a failed one outrank everything else; only `kaydedildi`
    // goes on to the checks below, whose order matters too.
    switch (model_.kayit()) {
    case Kayit::degisti:
        // Nothing is saved while a conflict waits for its answer.
        return durum(u"pencil.circle"_s, model_.yeriVar() && !model_.catismaVar()
                                             ? u"Değişiklikler kaydediliyor…"_s
                                             : u"Kaydedilmedi"_s);
    case Kayit::kaydediliyor:
        return durum(bekleme(14), u"Kaydediliyor…"_s);
    // The label follows the cause, but both wordings start the same kaydet(true). The button is
    // off while the document is read-only.
    case Kayit::hata:
        return yatay(8, {simgeGorunumu(u"exclamationmark.triangle.fill"_s, 15, hataRengi),
                         hataYazisi(model_.kayitHatasi()),
                         dugme(model_.dosyaYok() ? u"Kayıt yeri seç…"_s : u"Yeniden dene"_s,
                               [this] { model_.baslat(model_.kaydet(true)); },
                               {.boy = Boy::kucuk, .etkin = !model_.saltOkunur()})});
    case Kayit::kaydedildi:
        break;
    }
    // Applies only until the document has a place of its own. Once it is saved to a new file, the
    // badge speaks of that file and no longer of the signature.
    if (model_.imzaliDosya() && !model_.yeriVar())
        return model_.imzaGecerli() ? durum(u"checkmark.seal"_s, u"e-İmzalı"_s)
                                    : durum(u"exclamationmark.triangle"_s, u"İmza doğrulanamadı"_s);
    // `kaydedildi` without a place means that there is nothing to save yet, so "Kaydedildi" would
    // mislead here.
    if (!model_.yeriVar())
        return durum(u"doc"_s, u"Yeni belge"_s);
    // Only a draft has a status to name in the brackets; a local file gets the bare words.
    if (model_.saltOkunur())
        return durum(u"lock"_s, model_.taslak() ? u"Salt okunur (%1)"_s.arg(etiket(model_.taslak()->durum))
                                                : u"Salt okunur"_s);
    return durum(u"checkmark.circle"_s, u"Kaydedildi"_s);
}

} // namespace kovenar::arayuz
