#pragma once

#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Model/ArayuzOrtami.h"

#include <QMainWindow>
#include <QPointer>

namespace kovenar::arayuz {

class KenarCubugu;
class PencereSayfaciklari;
class Etiket;

// The main window. It is made once and only hidden: closing it never ends the program.
class AnaPencere : public QMainWindow
{
    Q_OBJECT
public:
    explicit AnaPencere(const ArayuzOrtami& ortam);

    // The window of what is asked now: the PIN's question lies over the document that is being signed.
    QWidget* soruPenceresi();
    // A sheet lies over the window.
    bool sayfacikAcik() const;
    // From now on the window lets itself be closed.
    void cikisaHazirlan() { cikiyor_ = true; }
    // The user wants to quit; an open sheet comes to the front instead.
    void cikmayiIste();

Q_SIGNALS:
    void cikisIstendi();
    // The last sheet has closed.
    void sayfacikKapandi();

protected:
    bool event(QEvent* olay) override;
    void closeEvent(QCloseEvent* olay) override;
    void showEvent(QShowEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    // What fills the window. A change of anything else leaves the present content alone.
    struct Icerik
    {
        enum class Tur { bos, ozelDurum, sihirbaz, turSecimi, sayfa };
        Tur tur = Tur::bos;
        std::optional<OzelDurum> ozelDurum;
        Sayfa sayfa = Sayfa::durum;
        bool operator==(const Icerik&) const = default;
        bool sayfali() const { return tur == Tur::turSecimi || tur == Tur::sayfa; }
    };

    Icerik gereken() const;
    void goster();
    QWidget* olustur(const Icerik& icerik) const;
    void icerigiBirak();
    void hesapDegisti();
    void kisiAyrildi();
    void yetkileriIzle();
    void komutlariKur();
    void genisligePaylastir();

    ArayuzOrtami ortam_;
    KenarCubugu* kenar_;
    QWidget* yuva_;
    Etiket* sayfaAdi_; // only heard: Qt doesn't tell screen readers of a new title
    QPointer<QWidget> gosterilen_;
    std::optional<Icerik> icerik_;
    PencereSayfaciklari* sayfaciklar_;
    QMenu* git_;
    QList<Sayfa> komutlar_;
    Abonelik hesapAboneligi_;
    bool cikiyor_ = false;
    bool istenmedenGeldi_ = false; // the page came while she typed, and has not had the focus
};

} // namespace kovenar::arayuz
