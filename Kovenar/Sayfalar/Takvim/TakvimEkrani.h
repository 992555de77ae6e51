#pragma once

#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

namespace kovenar::arayuz {

struct ArayuzOrtami;
class BildirimKapsulu;

// The calendar page. Its model goes with it: every visit begins anew.
class TakvimEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit TakvimEkrani(const ArayuzOrtami& ortam);
    ~TakvimEkrani() override;

    TakvimModeli& model() { return model_; }

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;
    void showEvent(QShowEvent* olay) override;
    void resizeEvent(QResizeEvent* olay) override;

private:
    void goster();
    QWidget* takvimDuzeni();
    QWidget* gorunumYap();
    void gorunumuGoster();
    void seridiGoster();
    void pencereyiGoster();
    bool kisayoluIsle(const QString& harf);

    TakvimModeli model_;
    Bolge* govde_;
    BildirimKapsulu* bildirim_;
    // These are there once the calendars have loaded.
    Bolge* serit_ = nullptr;
    QLayout* gorunumYuvasi_ = nullptr;
    QWidget* gorunum_ = nullptr;

    // What is on the screen.
    std::optional<Yukleme<QList<Takvim>>::Durum> durum_;
    std::optional<TakvimGorunumu> gorunumTuru_;
    std::optional<QString> hata_;
    QString eksikler_;
    std::optional<EtkinlikAcilisi> acilis_;
    std::optional<SayfaTutucu<SayfaPenceresi>> pencere_;
};

} // namespace kovenar::arayuz
