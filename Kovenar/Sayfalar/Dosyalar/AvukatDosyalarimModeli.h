#pragma once

#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayiciModeli.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class KullaniciTercihleri;

// The lawyer's case files: from the portal while it is connected, else from this computer's archive. All
// units are searched only when the lawyer asks for it: the portal counts every request.
class AvukatDosyalarimModeli final : public DosyaTarayiciModeli
{
    Q_OBJECT
public:
    using Birimler = Yukleme<QList<YargiBirimi>>;
    using Dosyalar = Yukleme<AvukatDosyaListesi>;
    struct Durum
    {
        YargiTuru yargiTuru = YargiTuru::hukuk;
        QString birimKod;
        bool acik = true;
        Birimler birimler = {};
        Dosyalar dosyalar = {};
        // Units done, units in all.
        std::optional<std::pair<int, int>> tarama = {};
        // The units that the scan did not get.
        QStringList eksikBirimler = {};
    };

    AvukatDosyalarimModeli(const ArayuzOrtami& ortam, AvukatDosyaOnbellegi& onbellek);

    const Durum& durum() const { return d_; }
    // The portal's, and until that is there the stored one.
    const AvukatDosyaListesi& liste() const { return d_.dosyalar.deger() ? *d_.dosyalar.deger() : eskisi_; }
    std::optional<SaklananVeri> saklanan() const override { return liste().saklanan; }
    // The unit types of which the list has cases, until all have once been read.
    QStringList yalnizBirimler() const;
    // What she can do to see all of the list.
    QString tumuIcin() const;

    // Loads what the page needs; for each showing of it, and while it is shown for each new session.
    void hazirla();
    void yargiTuruSec(YargiTuru tur);
    void acikSec(bool acik);
    void birimSec(const QString& kod);
    // Asks the portal anew when there is a result already.
    void dosyalariGetir();

    SatirKesiti<DosyaSatiri> gorunenDosyalar() const override;
    QString bulunamadiMetni() const override;
    Yukleme<SatirKesiti<EvrakSatiri>> gorunenEvraklar() const override;
    QString evrakEksigi() const override;
    void evrakAc(const QString& evrakId) override;

Q_SIGNALS:
    // Everything is empty again.
    void sifirlandi();

private:
    struct Evraklari : AvukatEvrakListesi
    {
        // As the session has it that gave them.
        AvukatDosyasi dosya;
        // Stored ones that stand there until the portal's come.
        bool yenileniyor = false;
    };

    // A jurisdiction, and whether its open cases.
    using Sekme = std::pair<YargiTuru, bool>;

    void oturumDegisti() override;
    void suzgecDegisti() override;
    void evraklariYukle(const QString& dosyaId) override;

    Gorev<bool> sahibiBelli();
    Gorev<void> sekmelerdeAra(QString sorgu);
    // What a lost session has cut off, once the same lawyer's is there.
    Gorev<void> yenidenGetir(QString kimden);
    void birimAyarla(const QString& kod);
    // Empties the list, and drops what was asked for it.
    void yeniSorgu();
    void onbellegiUnut();
    void listele(bool taranabilir, std::optional<AvukatDosyasi> acik = {});
    std::optional<AvukatDosyasi> dosya(const QString& id) const;
    std::optional<AvukatDosyasi> acikKayit() const;
    // The case that she had opened stays open in another list, under the id that it has there.
    void yenidenAc(const std::optional<AvukatDosyasi>& acik);
    Gorev<void> kaynagiHazirla();
    Gorev<void> silindiyseUnut();
    Gorev<void> portaldanGetir();
    Gorev<AvukatDosyaListesi> tara();
    Gorev<AvukatDosyaListesi> arsivdekiler();
    Gorev<void> arsivdenGetir();
    Gorev<void> eskisiniGoster(std::optional<AvukatDosyasi> acik);
    Gorev<void> evraklariGetir(AvukatDosyasi dosya);
    // `saklanan`: the case is a stored list's.
    Gorev<Evraklari> portaldakiler(AvukatDosyasi dosya, bool saklanan);
    Gorev<void> evrakiGetir(AvukatEvraki evrak, Evraklari evraklar);
    Gorev<VatandasBelgesi> indir(AvukatEvraki evrak, Evraklari evraklar);

    KullaniciTercihleri& kayit_;
    AvukatDosyaOnbellegi& onbellek_;
    Durum d_;
    AvukatDosyaListesi eskisi_;
    QHash<QString, Yukleme<Evraklari>> evraklar_;
    // Whose stored lists have what is searched for.
    QList<Sekme> bulunanSekmeler_;
    // Whose list was being fetched when the session ended, and when that was.
    std::optional<std::pair<QString, qint64>> yarimKalan_;
    GorevKutusu sekmeAramasi_;
    GorevKutusu birimSorgusu_;
    // What belongs to the list that is shown.
    std::optional<GorevKapsami> dosyaSorgusu_{std::in_place};
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
