#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Takvim/EtkinlikFormu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QMap>

namespace kovenar::arayuz {

class PanelServisleri;

// One opening of the event editor: the stored event, the form, and the way through saving or deleting.
class EtkinlikModeli : public DegisenModel
{
    Q_OBJECT
public:
    enum class Durum { salt, yukleniyor, yuklenemedi, form };
    // What the footer asks: how far a change of a series reaches, whether to delete, whether to save again
    // what may have been saved, or whose time stays where another has changed it, too.
    enum class Soru { yok, kaydet, sil, silOnay, yeniden, zaman };

    EtkinlikModeli(PanelServisleri& servisler, EtkinlikAcilisi acilis, QList<Takvim> takvimler);

    Durum durum() const { return durum_; }
    const QList<Takvim>& takvimler() const { return takvimler_; }
    // Null for a new event.
    const TakvimOrnegi* ornek() const { return std::get_if<TakvimOrnegi>(&acilis_); }
    const std::optional<TakvimEtkinligi>& etkinlik() const { return etkinlik_; }
    const EtkinlikFormu& f() const { return f_; }
    const QString& hata() const { return hata_; }
    bool mesgul() const { return mesgul_; }
    Soru soru() const { return soru_; }

    void yenidenYukle();
    void degistir(const std::function<void(EtkinlikFormu&)>& islem);
    // While a field holds a half-typed value, saving fails with this.
    void yarimAyarla(const QString& alan, std::optional<EtkinlikFormHatasi> hata);

    void kaydet(std::optional<EtkinlikKapsami> kapsam = {});
    void sil(std::optional<EtkinlikKapsami> kapsam = {});
    // Saves with the calendar's time, or with the one in the form.
    void zamanSec(bool takvimdeki);
    void soruyuKapat() { sor(Soru::yok); }

Q_SIGNALS:
    // Saved or deleted, with the notice for the page.
    void bitti(const QString& ileti);
    // The calendar may have one more event, although the answer was lost.
    void eklenmisOlabilir();

private:
    bool seriOrnegi() const;
    QString varsayilanTakvimId() const;
    std::optional<EtkinlikKapsami> gidenKapsam(std::optional<EtkinlikKapsami> secilen) const;
    std::optional<QString> gidenOrnek() const;
    void sor(Soru soru);
    Gorev<void> yukle();
    EtkinlikFormu formu(const TakvimEtkinligi& e) const;
    Gorev<void> olustur(EtkinlikGirdisi girdi);
    Gorev<void> guncelle(EtkinlikFormu form, std::optional<EtkinlikKapsami> kapsam);
    // `ekler`: sent again, it would be stored a second time.
    Gorev<void> gonder(Gorev<void> istek, QString ileti, bool ekler = false);

    PanelServisleri& servisler_;
    const EtkinlikAcilisi acilis_;
    const QList<Takvim> takvimler_;
    Durum durum_ = Durum::form;
    std::optional<TakvimEtkinligi> etkinlik_;
    EtkinlikFormu f_;
    QMap<QString, EtkinlikFormHatasi> yarimlar_;
    QString hata_;
    bool mesgul_ = false;
    bool eklenmisOlabilir_ = false;
    // What the question about saving again, or about the time, is of.
    std::optional<EtkinlikKapsami> sorulanKapsam_;
    // With the times that the user knows of: as loaded, as sent, as chosen. Any other is somebody else's.
    QList<EtkinlikFormu> bilinenler_;
    EtkinlikFormu takvimdeki_;
    Soru soru_ = Soru::yok;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
