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
    , bulunamadi_(aciklama(u"Bulunamadı"_s)->sarma())
{
    aranan_->setMaxLength(200);
    aranan_->setFixedWidth(280);
    auto* satir =
        yatay(6, {aranan_, simgeDugmesi(u"chevron.left"_s, u"Önceki"_s, [this] { onceki(); }),
                  simgeDugmesi(u"chevron.right"_s, u"Sonraki"_s, [this] { sonraki(); }), bulunamadi_, esnek(),
                  simgeDugmesi(u"xmark"_s, u"Aramayı kapat"_s, [this] { kapat(); })});
    setLayout(dikey(0, {zemin(kartRengi, kenarli({18, 6, 14, 6}, satir)), ayirici()}));
    bulunamadi_->hide();
    connect(aranan_, &QLineEdit::textChanged, this, [this] { bul(Yon::burada); });
}

void BulmaCubugu::ac()
{
    show();
    aranan_->setFocus(Qt::OtherFocusReason);
    aranan_->selectAll();
}

void BulmaCubugu::kapat()
{
    sayfa_->setFocus(Qt::OtherFocusReason);
    hide();
}

void BulmaCubugu::bul(Yon yon)
{
    if (aranan_->text().isEmpty()) {
        bulunamadi_->hide();
        return;
    }
    const QRegularExpression aranan = desen(aranan_->text());
    QTextDocument::FindFlags nasil = QTextDocument::FindCaseSensitively;
    nasil.setFlag(QTextDocument::FindBackward, yon == Yon::geri);
    const QTextCursor secim = alan_.textCursor();
    const QTextDocument& metin = *alan_.document();
    QTextCursor bulunan =
        metin.find(aranan, yon == Yon::ileri ? secim.selectionEnd() : secim.selectionStart(), nasil);
    if (bulunan.isNull())
        bulunan = metin.find(aranan, yon == Yon::geri ? metin.characterCount() : 0, nasil);
    bulunamadi_->setVisible(bulunan.isNull());
    if (!bulunan.isNull())
        alan_.setTextCursor(bulunan);
}

void BulmaCubugu::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() == Qt::Key_Escape)
        kapat();
    else if (olay->key() == Qt::Key_Return || olay->key() == Qt::Key_Enter)
        bul(olay->modifiers() & Qt::ShiftModifier ? Yon::geri : Yon::ileri);
    else
        QWidget::keyPressEvent(olay);
}

} // namespace kovenar::arayuz
