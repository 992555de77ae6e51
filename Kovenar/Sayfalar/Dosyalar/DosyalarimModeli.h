#pragma once

#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayiciModeli.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar {
class VatandasKaynakPortu;
}

namespace kovenar::arayuz {

class KullaniciTercihleri;

// The user's own case files in the citizen portal, and the log-in through e-Devlet that leads to them.
// Without a session they come from this computer's archive, unless the user has logged out.
class DosyalarimModeli final : public DosyaTarayiciModeli
{
    Q_OBJECT
public:
    enum class Islem { baglan, yenile, cikis };
    struct Durum
    {
        VatandasOturumu oturum;
        // Absent until it has been read.
        std::optional<VatandasDosyaListesi> liste;
        std::optional<Islem> islem;
        // Empty: every kind.
        QString tur;
    };

    explicit DosyalarimModeli(const ArayuzOrtami& ortam);

    const Durum& durum() const { return d_; }
    bool bagli() const override { return d_.oturum.bagli(); }
    std::optional<SaklananVeri> saklanan() const override
    {
        return d_.liste ? d_.liste->saklanan : std::nullopt;
    }
    bool mesgul() const override { return d_.islem || DosyaTarayiciModeli::mesgul(); }

    // While a page shows it, it follows the log-in.
    void sayfaAcildi();
    void sayfaKapandi();
    void baslat(Islem islem);
    void turSec(const QString& tur);

    SatirKesiti<DosyaSatiri> gorunenDosyalar() const override;
    Yukleme<SatirKesiti<EvrakSatiri>> gorunenEvraklar() const override;
    void evrakAc(const QString& evrakId) override;

private:
    void oturumDegisti() override;
    void evraklariYukle(const QString& dosyaId) override;

    void listeyiUnut();
    void listeyiAl(const VatandasDosyaListesi& liste);
    void yoklamayiBaslat();
    Gorev<void> yokla();
    Gorev<void> listeyiGetir();
    Gorev<void> yenile();
    Gorev<void> oturumuOku();
    Gorev<void> calistir(Islem islem);
    Gorev<void> evraklariGetir(QString dosyaId);
    Gorev<void> evrakiGetir(VatandasDosyasi dosya, VatandasEvraki evrak);

    VatandasKaynakPortu& kaynak_;
    KullaniciTercihleri& kayit_;
    Durum d_;
    QHash<QString, Yukleme<VatandasEvrakListesi>> evraklar_;
    int sayfalar_ = 0;
    GorevKutusu yoklama_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
