/*
 * Declares a widget that takes drops and keeps two sections, one for drafts and one for recent
 * files, beside a reference to the shared kind of list that holds local documents.
 */
#pragma once

#include "Kovenar/Sayfalar/Editor/OncekiHaller.h"
#include "Kovenar/Sayfalar/Editor/TaslakListesiModeli.h"

#include <QWidget>

class QMenu;

namespace kovenar::arayuz {

class Bolge;
class SecilirSatir;
class YerelUdfBelgeleri;

// Where work on documents begins: a new one, a file, a recent one, or an assistant's draft.
class UdfEditoruEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit UdfEditoruEkrani(const ArayuzOrtami& ortam);

protected:
    void dragEnterEvent(QDragEnterEvent* olay) override;
    void dragLeaveEvent(QDragLeaveEvent* olay) override;
    void dropEvent(QDropEvent* olay) override;

private:
    void taslaklariGoster();
    QWidget* taslakListesi();
    SecilirSatir* taslakSatiri(const Taslak& taslak);
    void sonlariGoster();
    SecilirSatir* belgeSatiri(const QString& yol);

    void oncekileriEkle(QMenu& menu, const QString& yol);
    // The path and the state are taken by value, because a coroutine may go on after its caller's
    // variables are gone.
    Gorev<void> oncekiniAc(QString yol, OncekiHaller::Hal hal);

    void yeniBelge();
    Gorev<void> dosyaSec();
    Gorev<void> copeTasi(QString yol);
    Gorev<void> taslagiSil(Taslak taslak);

    const ArayuzOrtami ortam_;
    YerelUdfBelgeleri& belgeler_;
    TaslakListesiModeli taslaklar_;
    Bolge *taslakBolumu_, *sonBolumu_;
    QWidget* birakmaCercevesi_;
    // Declared last and so destroyed first, while the models and sections that its tasks may use
    // still exist.
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
