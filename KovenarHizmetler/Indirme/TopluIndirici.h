#pragma once

#include "KovenarHizmetler/Indirme/IndirmeIscisi.h"
#include "KovenarHizmetler/Indirme/IndirmeOzeti.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {

class ArsivKimlikCozucu;

// Brings every document of the lawyer's case files into the archive, in the background and at a pace that
// the portal tolerates. Its plan lies in the lawyer's folder and goes on after a restart.
class TopluIndirici
{
public:
    TopluIndirici(IndirmeIscisi::Ortam ortam, ArsivKimlikCozucu& cozucu, BildirimPortu* bildirim);

    // The lawyer portal behind its archive port.
    void portuAyarla(UyapIstemciPortu* port) { ortam_.port = port; }

    // None without a plan. A stream begins with the current one and keeps the newest.
    std::optional<IndirmeOzeti> ozet() const;
    Akis<std::optional<IndirmeOzeti>> ozetAkisi();

    // These three throw OTURUM_YOK or SURUYOR, and do not end with their caller.
    Gorev<void> baslat(QList<AvukatDosyasi> dosyalar);
    Gorev<void> kapsamlaBaslat(IndirmeKapsami kapsam);
    Gorev<void> kapsamDegistir(IndirmeKapsami kapsam);

    Gorev<IndirmeKapsami> kayitliKapsam();
    void kapsamKaydet(IndirmeKapsami kapsam);
    // Asks the portal nothing.
    Gorev<std::optional<IndirmeTahmini>> tahmin(IndirmeKapsami kapsam);

    void duraklat();
    void devamEt();
    // Discards the plan; what was downloaded stays.
    void durdur();

    // The lawyer portal has connected, or another lawyer's archive has become the active one.
    void kimlikDegisti();
    // Of one folder, or of all.
    void dosyalarSiliniyor(const std::optional<QString>& klasor);
    // For the program's end: the plan stays as it is.
    void bitir();

private:
    Gorev<QString> baslanacakKlasor();
    void surenVarsaReddet(const QString& klasor) const;
    Gorev<void> dosyalarlaKur(QList<AvukatDosyasi> dosyalar);
    // Lists that are older than `baslangic` are fetched again.
    Gorev<void> kapsamlaKur(IndirmeKapsami kapsam, std::optional<qint64> baslangic);
    Gorev<void> kapsamiYaz(IndirmeKapsami kapsam);
    Gorev<void> planiYukle();
    Gorev<void> kayittanKur();
    void planiKur(std::optional<IndirmePlani> plan);
    void planiYaz();
    void degisti();
    void yaz(const QString& klasor, const QString& ad, JSONDegeri deger);

    void calistir();
    Gorev<void> calisma(std::shared_ptr<IndirmePlani> plan);
    Gorev<bool> oturumHazir(QString klasor);
    void bildir(const QString& baslik, const QString& govde);

    IndirmeIscisi::Ortam ortam_;
    YerelArsiv& arsiv_;
    ArsivKimlikCozucu& cozucu_;
    BildirimPortu* bildirim_;
    // A cancelled worker may still be waiting with the plan that it had.
    std::shared_ptr<IndirmePlani> plan_;
    // The plan's files as JSON: thousands of them, and the same at every step.
    JSONDegeri dosyalarKaydi_;
    bool kapandi_ = false;
    Yayin<std::optional<IndirmeOzeti>> gozlemciler_;
    GorevKutusu isci_;
    GorevKutusu yukleme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
