#pragma once

#include <QAccessibleWidget>
#include <QLineEdit>

namespace kovenar::arayuz {

// A text field as Qt describes it, but for two faults. Qt's attributes have no reach, and readers then leave
// out the last letter of what stands in the field. Asked for the word at the end of a text, Qt's never
// answers, and the program stands still.
class AlanErisimi : public QAccessibleWidget,
                    public QAccessibleTextInterface,
                    public QAccessibleEditableTextInterface
{
public:
    explicit AlanErisimi(QLineEdit* alan)
        : QAccessibleWidget(alan, QAccessible::EditableText)
    {}

    QAccessible::State state() const override;
    QString text(QAccessible::Text tur) const override;
    void setText(QAccessible::Text tur, const QString& yazi) override;
    void* interface_cast(QAccessible::InterfaceType tur) override;

    void selection(int sira, int* bas, int* son) const override;
    int selectionCount() const override;
    void addSelection(int bas, int son) override;
    void removeSelection(int sira) override;
    void setSelection(int sira, int bas, int son) override;
    int cursorPosition() const override;
    void setCursorPosition(int yer) override;
    QString text(int bas, int son) const override;
    QString textAtOffset(int yer, QAccessible::TextBoundaryType sinir, int* bas, int* son) const override;
    int characterCount() const override;
    QRect characterRect(int yer) const override;
    int offsetAtPoint(const QPoint& nokta) const override;
    void scrollToSubstring(int bas, int son) override;
    QString attributes(int yer, int* bas, int* son) const override;

    void deleteText(int bas, int son) override;
    void insertText(int yer, const QString& yazi) override;
    void replaceText(int bas, int son, const QString& yazi) override;

private:
    QLineEdit* alan() const { return static_cast<QLineEdit*>(widget()); }
};

} // namespace kovenar::arayuz
