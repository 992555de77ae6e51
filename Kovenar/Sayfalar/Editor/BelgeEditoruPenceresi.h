#pragma once

#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Editor/KurtarmaKopyasi.h"

#include <QWidget>

namespace kovenar::arayuz {

// The window of one document. A draft or file that is open already is brought forward instead. The window
// owns itself, and closes only when its text is saved or the user has given it up.
class BelgeEditoruPenceresi : public QWidget
{
    Q_OBJECT
public:
    // Without a file, `baslik` names the document.
    static BelgeEditoruPenceresi* dosyaAc(const ArayuzOrtami& ortam, const uyap::UdfBelge& belge,
                                          const std::optional<QString>& yol, const QString& baslik = {},
                                          const OkunanUdf& okunan = {}, Gelis gelis = Gelis::istendi);
    // A signed file, as a copy that can be edited.
    static BelgeEditoruPenceresi* belgeAc(const ArayuzOrtami& ortam, const uyap::UdfBelge& belge,
                                          const QString& yol, const OkunanUdf& okunan,
                                          Gelis gelis = Gelis::istendi);
    // Only for what taslakAyrintisi returned: a list's rows may lack the text.
    static BelgeEditoruPenceresi* taslakAc(const ArayuzOrtami& ortam, const Taslak& taslak,
                                           BelgeEditoruModeli::TaslakBildirimi bildir = {});
    // The same for a draft that nobody asked to see: its window leaves the keyboard where it is.
    static void taslakGeldi(const ArayuzOrtami& ortam, const Taslak& taslak,
                            BelgeEditoruModeli::TaslakBildirimi bildir);

    // The files whose windows close without a loss.
    static QStringList kayitliDosyalar();
    // What was not saved when the program last ended, or when another account came; then what was open when
    // this account was last signed out.
    static Gorev<void> kurtarilanlariAc(ArayuzOrtami ortam, QThreadPool& okuyucu);

    // Oldest first.
    static QList<BelgeEditoruPenceresi*> acikPencereler();
    // The one whose document waits for the card or is being filed; of several the one that she was in last.
    // Null when there is none.
    static BelgeEditoruPenceresi* kartiIsteyen();
    // One after the other; false at the first that stays. Without `sor` what has a place is saved and the
    // rest is kept for the next start.
    static Gorev<bool> tumunuKapat(bool sor);
    // What is saved nowhere is on the disk when it returns.
    static void kopyalariYaz();

    BelgeEditoruModeli& model() { return *model_; }

Q_SIGNALS:
    // The end of an attempt to close.
    void kapanisBitti(bool kapandi);

protected:
    bool event(QEvent* olay) override;
    bool focusNextPrevChild(bool ileri) override;
    void closeEvent(QCloseEvent* olay) override;

private:
    static Gorev<void> birakilanlariAc(ArayuzOrtami ortam);
    BelgeEditoruPenceresi(const ArayuzOrtami& ortam, std::unique_ptr<BelgeEditoruModeli> model,
                          Gelis gelis = Gelis::istendi);

    static BelgeEditoruPenceresi* dosyaninPenceresi(const QString& gercekYol);
    static BelgeEditoruPenceresi* taslaginPenceresi(const QString& id);
    BelgeEditoruPenceresi* oneGetir(Gelis gelis = Gelis::istendi);
    void kendiligindenAc(Gelis gelis);
    void yerlestir();
    void basligiGoster();
    void hesapDegisti();
    bool gonderiyor() const;
    bool kartBekler() const;
    void imzaDegisti();
    void pinDegisti();
    void metneDon();
    void dosyayaBak();
    Gorev<void> dosyayiIzle();
    // Her file is asked for again: she may have the window in front of her.
    BelgeEditoruPenceresi* yenidenAc();
    static Gorev<bool> gonderimeRagmenCikilir();
    Gorev<void> kapatmayiDene(bool sor);
    Gorev<void> kaydiBekle(bool hatadanSonraDa);
    void oncekiniSakla(const QString& yol, const QByteArray& udf) const;
    void kapat();

    const ArayuzOrtami ortam_;
    std::unique_ptr<BelgeEditoruModeli> model_;
    std::unique_ptr<QWidget> gorunum_;
    KurtarmaKopyasi kurtarma_;
    QString kullaniciId_;
    // Where it stepped aside from another window; no place of its own.
    QRect basamakYeri_;
    Abonelik hesapIzi_, pinIzi_;
    const quint64 sira_;
    // The larger, the later she was in it.
    quint64 etkinlik_ = 0;
    bool kapandi_ = false;
    bool imzalaniyordu_ = false;
    GorevKutusu kapanis_, dosyayaBakis_, izleme_;
    GorevKapsami kayitlar_;
};

// Opens the file in an editor window, or says over the window of `ust` why it can't.
void udfBelgesiniAc(const ArayuzOrtami& ortam, const QString& yol, QWidget* ust);

} // namespace kovenar::arayuz
