#pragma once

#include "Kovenar/Kit/Parca/BolumMesaji.h"
#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Sayfalar/Ortak/OrtakEylem.h"
#include "Kovenar/Servisler/KaynakServisleri.h"
#include "KovenarAlan/Ortak/OrtakYetki.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

struct OrtakYetkiHali
{
    bool kartSahibiOlabilir = false;
    std::optional<QList<OrtakYetkiSatiri>> yetkiler;
    std::optional<QString> yetkiHatasi;
    std::optional<QList<OrtakVerilenYetki>> banaVerilen;
    std::optional<QString> banaVerilenHatasi;
    bool mesgul = false;
    std::optional<BolumMesaji> mesaj;
    QString yeniEposta;
    bool yeniSorgu = true;
    bool yeniImza = false;

    bool operator==(const OrtakYetkiHali&) const = default;
};

// The grants that the user gave and was given.
class OrtakYetkiModeli : public DurumluModel<OrtakYetkiHali>
{
public:
    // `bekleyenDegisti` hears how many grants wait for the user, whenever they were read.
    OrtakYetkiModeli(KaynakServisleri& servisler, std::function<void(int)> bekleyenDegisti)
        : servisler_(servisler)
        , bekleyenDegisti_(std::move(bekleyenDegisti))
    {}

    bool yetkiVerilebilir() const;

    // For a new visit. What is being sent stays on the screen until it has ended.
    void sifirla()
    {
        if (!durum().mesgul)
            degistir([](Durum& d) { d = {}; });
    }
    // `bastan`: also when a reading is under way.
    void yukle(bool bastan = true)
    {
        if (bastan || !okuma_.dolu())
            okuma_.degistir(listeleriYukle());
    }
    void formAyarla(const QString& eposta, bool sorgu, bool imza);
    void yetkiVer(Onay onay) { kapsam_.baslat(formuGonder(std::move(onay))); }
    void yetkiDegistir(const OrtakYetkiSatiri& satir, OrtakYetkiAlani alan, bool yeni, Onay onay);
    void uzakKullanimiDegistir(const OrtakYetkiSatiri& satir, bool yeni, Onay onay);
    void kabulEt(const OrtakVerilenYetki& yetki) { kapsam_.baslat(calistir(kabul(yetki))); }
    void reddetVeyaAyril(const OrtakVerilenYetki& yetki, Onay onay);

private:
    void bildir(BolumMesaji mesaj);
    void satiriDegistir(const QString& id, const std::function<void(OrtakYetkiSatiri&)>& duzenle);
    std::optional<OrtakYetkiSatiri> satirBul(const QString& id) const;
    void banaVerilenleriYaz(const QList<OrtakVerilenYetki>& yetkiler);

    Gorev<void> calistir(Gorev<void> eylem);
    // Without a question it runs at once.
    Gorev<void> onayla(Onay onay, QString soru, QString dugme, Gorev<void> eylem);

    Gorev<void> listeleriYukle();
    Gorev<void> verilenleriYukle();
    Gorev<void> formuGonder(Onay onay);
    Gorev<void> ekle(QString eposta, bool imza);
    Gorev<void> yetkileriYaz(QString id, OrtakYetkiAlani alan, bool yeni);
    Gorev<void> uzagiYaz(QString id, bool yeni);
    Gorev<void> kabul(OrtakVerilenYetki yetki);
    Gorev<void> birak(OrtakVerilenYetki yetki);

    KaynakServisleri& servisler_;
    const std::function<void(int)> bekleyenDegisti_;
    GorevKutusu okuma_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
