#pragma once

#include <QWidget>

namespace kovenar::arayuz {

class KaydirmaAlani;
class TakvimModeli;
class TumGunSeridi;

// The day and week views: the days with what lasts all day, above their scrolling hours.
class TakvimZamanIzgarasi : public QWidget
{
    Q_OBJECT
public:
    explicit TakvimZamanIzgarasi(TakvimModeli& model);

protected:
    void resizeEvent(QResizeEvent* olay) override;
    void showEvent(QShowEvent* olay) override;

private:
    void seridiSigdir();
    void ilkEtkinligiGoster();

    TakvimModeli& model_;
    TumGunSeridi* serit_;
    KaydirmaAlani* seritAlani_;
    KaydirmaAlani* saatler_;
    bool gosterildi_ = false;
    bool acilacak_ = true;
};

} // namespace kovenar::arayuz
