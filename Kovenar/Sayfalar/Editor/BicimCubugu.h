/*
 * Declares the formatting controls of one text area; it holds references to that area and the
 * page, so both must outlive its use of them.
 */
#pragma once

#include "Kovenar/Sayfalar/Editor/EditorKomutlari.h"

#include <QKeySequence>
#include <QWidget>

#include <functional>

class QToolButton;

namespace kovenar::arayuz {

class Secici;

// The toolbar's formatting controls, which show the format at the selection.
class BicimCubugu : public QWidget
{
    Q_OBJECT
public:
    // `sayfa` gets the keyboard back after each command.
    BicimCubugu(QTextEdit& alan, QWidget* sayfa);

private:
    // Returns the wrapped command without running it; the caller connects it or calls it.
    std::function<void()> komut(std::function<void()> islem);
    // `isaretli` tells from the text whether the button should be checked; it is kept and asked
    // again at each goster.
    QToolButton* isaretliDugme(const QString& simgeAdi, const QString& ad, std::function<void()> islem,
                               std::function<bool()> isaretli);
    QToolButton* stilDugmesi(EditorKomutlari::Stil stil, const QString& simgeAdi, const QString& ad,
                             const QKeySequence& kisayol = {});
    QToolButton* hizaDugmesi(uyap::UdfHizalama hiza, const QString& simgeAdi, const QString& ad);
    QToolButton* girintiDugmesi(bool artir);
    QToolButton* paragrafMenusu();
    void goster();

    QTextEdit& alan_;
    QWidget* sayfa_;
    // Without a value until the constructor sets them, which it must do before its first goster.
    Secici *aile_, *punto_;
    QList<std::pair<QToolButton*, std::function<bool()>>> isaretliler_;
};

} // namespace kovenar::arayuz
