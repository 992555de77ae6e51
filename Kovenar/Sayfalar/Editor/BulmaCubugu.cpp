/*
 * Finds words in a text area and replaces them, one by one or all together. The typed word becomes
 * a pattern that ignores case by Turkish rules, and bul selects the next match, going round the
 * end once. The text area's selection is the only record of where the search stands: degistir
 * replaces it if it is a match, then has bul go on from there.
 */
#include "Kovenar/Sayfalar/Editor/BulmaCubugu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QKeyEvent>
#include <QRegularExpression>
#include <QTextEdit>

namespace kovenar::arayuz {

namespace {

// Qt's own search pairs "I" with "i".
QRegularExpression desen(const QString& aranan)
{
    // Each letter becomes a choice of its two cases: "i" gives (?:i|İ) and "I" gives (?:ı|I).
    // Escaping keeps signs such as "." literal, and going by code points keeps surrogate pairs
    // whole.
    QString sonuc;
    for (const char32_t kod : aranan.toUcs4()) {
        const QString harf = QString::fromUcs4(&kod, 1);
        sonuc += u"(?:%1|%2)"_s.arg(QRegularExpression::escape(trKucuk(harf)),
                                    QRegularExpression::escape(trBuyuk(harf)));
    }
    return QRegularExpression(sonuc);
}

} // namespace

BulmaCubugu::BulmaCubugu(QTextEdit& alan, QWidget* sayfa)
    : alan_(alan)
    , sayfa_(sayfa)
    , aranan_(aramaAlani(u"Belgede bul"_s))
    , yerine_(metinAlani(u"Yerine yazılacak"_s, {}, u"Yerine yazılacak"_s))
    , haber_(aciklama({})->sarma())
    , degistirme_(kutu(yatay(
          6, {yerine_, dugme(u"Değiştir"_s, [this] { degistir(); }, {.boy = Boy::kucuk}),
              dugme(u"Tümünü değiştir"_s, [this] { hepsiniDegistir(); }, {.boy = Boy::kucuk}), esnek()})))
{
    for (QLineEdit* satir : {aranan_, yerine_}) {
        satir->setMaxLength(200);
        satir->setFixedWidth(280);
    }
    auto* satir = yatay(6, {aranan_, simgeDugmesi(u"chevron.left"_s, u"Önceki"_s, [this] { onceki(); }),
                            simgeDugmesi(u"chevron.right"_s, u"Sonraki"_s, [this] { sonraki(); }), haber_,
                            esnek(), simgeDugmesi(u"xmark"_s, u"Aramayı kapat"_s, [this] { kapat(); })});
    setLayout(
        dikey(0, {zemin(kartRengi, kenarli({18, 6, 14, 6}, dikey(6, {satir, degistirme_}))), ayirici()}));
    setTabOrder(aranan_, yerine_);
    // Searching from the start of the selection lets a match stay selected while its word is typed
    // further.
    connect(aranan_, &QLineEdit::textChanged, this, [this] { bul(Yon::burada); });
}

void BulmaCubugu::ac()
{
    degistirme_->setVisible(!alan_.isReadOnly());
    show();
    aranan_->setFocus(Qt::OtherFocusReason);
    aranan_->selectAll();
}

void BulmaCubugu::kapat()
{
    // The focus moves before hiding; otherwise Qt would pass it from the hidden field to a widget
    // of its own choice.
    sayfa_->setFocus(Qt::OtherFocusReason);
    hide();
}

void BulmaCubugu::bul(Yon yon)
{
    haber_->setText({});
    if (aranan_->text().isEmpty())
        return;
    const QRegularExpression aranan = desen(aranan_->text());
    // The pattern holds both cases already; without this flag Qt would add its own case folding
    // and pair "I" with "i" again.
    QTextDocument::FindFlags nasil = QTextDocument::FindCaseSensitively;
    nasil.setFlag(QTextDocument::FindBackward, yon == Yon::geri);
    const QTextCursor secim = alan_.textCursor();
    const QTextDocument& metin = *alan_.document();
    // In "kara kara" with the first word selected, forward starts at 4 and finds the second, while
    // `burada` starts at 0 and finds the first again. Backward from 0 finds nothing, so the search
    // below starts at the end and finds the second.
    QTextCursor bulunan =
        metin.find(aranan, yon == Yon::ileri ? secim.selectionEnd() : secim.selectionStart(), nasil);
    if (bulunan.isNull())
        bulunan = metin.find(aranan, yon == Yon::geri ? metin.characterCount() : 0, nasil);
    if (bulunan.isNull())
        haber_->setText(u"Bulunamadı"_s);
    else
        alan_.setTextCursor(bulunan);
}

// What is found is seen before it is replaced.
void BulmaCubugu::degistir()
{
    QTextCursor secim = alan_.textCursor();
    // Anchored, so the selection must be a match as a whole. An empty search word matches no
    // selection that has text, so nothing is replaced then.
    const QRegularExpression aranan(QRegularExpression::anchoredPattern(desen(aranan_->text()).pattern()));
    if (!alan_.isReadOnly() && secim.hasSelection() && aranan.match(secim.selectedText()).hasMatch()) {
        secim.insertText(yerine_->text());
        // The cursor now stands behind the new text, so the next search doesn't find the word
        // inside its own replacement.
        alan_.setTextCursor(secim);
    }
    bul(Yon::ileri);
}

void BulmaCubugu::hepsiniDegistir()
{
    if (alan_.isReadOnly() || aranan_->text().isEmpty())
        return;
    const QRegularExpression aranan = desen(aranan_->text());
    const QTextDocument& metin = *alan_.document();
    int adet = 0;
    QTextCursor adim(alan_.document());
    // The edit block makes all replacements a single undo step.
    adim.beginEditBlock();
    for (QTextCursor yer = metin.find(aranan, 0, QTextDocument::FindCaseSensitively); !yer.isNull();
         yer = metin.find(aranan, yer, QTextDocument::FindCaseSensitively)) {
        // insertText leaves `yer` behind the new text, where the next search starts; replacing "a"
        // with "aa" therefore comes to an end.
        yer.insertText(yerine_->text());
        ++adet;
    }
    adim.endEditBlock();
    haber_->setText(adet ? u"%1 yerde değiştirildi"_s.arg(adet) : u"Bulunamadı"_s);
}

void BulmaCubugu::keyPressEvent(QKeyEvent* olay)
{
    // Enter replaces when the replacement field has the focus and otherwise searches, backward
    // with Shift; other keys go on to QWidget.
    if (olay->key() == Qt::Key_Escape)
        kapat();
    else if (olay->key() != Qt::Key_Return && olay->key() != Qt::Key_Enter)
        QWidget::keyPressEvent(olay);
    else if (yerine_->hasFocus())
        degistir();
    else
        bul(olay->modifiers() & Qt::ShiftModifier ? Yon::geri : Yon::ileri);
}

} // namespace kovenar::arayuz
