/*
 * Describes a line edit to screen readers and carries their changes back to it. Words, counts and
 * letter places go by the displayed text, so a password yields its dots, while changes of the
 * value go through one replacement in the real text. Nothing is stored here: each answer is read
 * from the field at that moment.
 */
#include "Kovenar/Kit/Tema/AlanErisimi.h"

#include <QTextBoundaryFinder>

namespace kovenar::arayuz {

QAccessible::State AlanErisimi::state() const
{
    auto durum = QAccessibleWidget::state();
    durum.editable = !alan()->isReadOnly();
    durum.readOnly = alan()->isReadOnly();
    durum.passwordEdit = alan()->echoMode() != QLineEdit::Normal;
    durum.selectableText = true;
    durum.hasPopup = alan()->completer() != nullptr;
    return durum;
}

QString AlanErisimi::text(QAccessible::Text tur) const
{
    if (tur == QAccessible::Value)
        return alan()->displayText();
    const QString yazi = QAccessibleWidget::text(tur);
    // As on the screen.
    const bool bos = yazi.isEmpty() && alan()->text().isEmpty();
    // The placeholder is given only while the field is empty and has no description of its own.
    return tur == QAccessible::Description && bos ? alan()->placeholderText() : yazi;
}

void AlanErisimi::setText(QAccessible::Text tur, const QString& yazi)
{
    if (tur == QAccessible::Value)
        replaceText(0, characterCount(), yazi);
    else
        QAccessibleWidget::setText(tur, yazi);
}

void* AlanErisimi::interface_cast(QAccessible::InterfaceType tur)
{
    // The result is a bare void*, so the cast to the exact base must come first: each base lies at
    // another address within the object.
    if (tur == QAccessible::TextInterface)
        return static_cast<QAccessibleTextInterface*>(this);
    if (tur == QAccessible::EditableTextInterface)
        return static_cast<QAccessibleEditableTextInterface*>(this);
    return QAccessibleWidget::interface_cast(tur);
}

void AlanErisimi::selection(int, int* bas, int* son) const
{
    *bas = std::max(0, alan()->selectionStart());
    *son = *bas + alan()->selectionLength();
}

int AlanErisimi::selectionCount() const
{
    return alan()->hasSelectedText();
}

void AlanErisimi::addSelection(int bas, int son)
{
    setSelection(0, bas, son);
}

void AlanErisimi::removeSelection(int)
{
    alan()->deselect();
}

void AlanErisimi::setSelection(int, int bas, int son)
{
    // Readers give the end behind the last letter, the field wants a length: 2 to 5 selects 3
    // letters.
    alan()->setSelection(bas, son - bas);
}

int AlanErisimi::cursorPosition() const
{
    return alan()->cursorPosition();
}

void AlanErisimi::setCursorPosition(int yer)
{
    alan()->setCursorPosition(yer);
}

// A password's characters are dots here too.
QString AlanErisimi::text(int bas, int son) const
{
    return alan()->displayText().mid(bas, son - bas);
}

QString AlanErisimi::textAtOffset(int yer, QAccessible::TextBoundaryType sinir, int* bas, int* son) const
{
    const int sonHarf = characterCount() - 1;
    const bool kelime = sinir == QAccessible::WordBoundary;
    if ((!kelime && sinir != QAccessible::SentenceBoundary) || sonHarf < 0 || yer < -1 || yer > sonHarf + 1)
        return QAccessibleTextInterface::textAtOffset(yer, sinir, bas, son);
    const QString yazi = alan()->displayText();
    // The finder starts one behind the letter asked for, so a step back finds the start of its
    // word and a step on finds the end. In "yeni dosya" offset 5 gives position 6, then 5 and 10:
    // "dosya".
    QTextBoundaryFinder sinirlar(kelime ? QTextBoundaryFinder::Word : QTextBoundaryFinder::Sentence, yazi);
    // Behind the last letter it is the last word.
    sinirlar.setPosition((yer < 0 ? sonHarf : std::min(yer, sonHarf)) + 1);
    *bas = int(sinirlar.toPreviousBoundary());
    *son = int(sinirlar.toNextBoundary());
    return yazi.mid(*bas, *son - *bas);
}

int AlanErisimi::characterCount() const
{
    return int(alan()->displayText().size());
}

QRect AlanErisimi::characterRect(int yer) const
{
    // The place is measured from the cursor's rectangle, by the widths of the text before each. If
    // 24 pixels lie before the cursor and 40 before the letter, the rectangle moves 16 to the
    // right.
    const auto en = [this](int son) { return alan()->fontMetrics().horizontalAdvance(text(0, son)); };
    QRect harf = alan()->inputMethodQuery(Qt::ImCursorRectangle).toRect();
    harf.translate(en(yer) - en(cursorPosition()), 0);
    harf.setWidth(en(yer + 1) - en(yer));
    return {alan()->mapToGlobal(harf.topLeft()), harf.size()};
}

int AlanErisimi::offsetAtPoint(const QPoint& nokta) const
{
    return alan()->cursorPositionAt(alan()->mapFromGlobal(nokta));
}

void AlanErisimi::scrollToSubstring(int bas, int)
{
    setCursorPosition(bas);
}

QString AlanErisimi::attributes(int, int* bas, int* son) const
{
    *bas = 0;
    *son = characterCount();
    return {};
}

void AlanErisimi::deleteText(int bas, int son)
{
    replaceText(bas, son, {});
}

void AlanErisimi::insertText(int yer, const QString& yazi)
{
    replaceText(yer, yer, yazi);
}

void AlanErisimi::replaceText(int bas, int son, const QString& yazi)
{
    // With an equal start and end this inserts, with an empty text it deletes. setText also clears
    // the undo history, puts the cursor at the end and emits textChanged, but not textEdited.
    QString tum = alan()->text();
    alan()->setText(tum.replace(bas, son - bas, yazi));
}

} // namespace kovenar::arayuz
