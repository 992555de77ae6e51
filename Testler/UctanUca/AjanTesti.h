#pragma once

#include "Deneme/Dongu.h"
#include "Deneme/Portal/SahtePortal.h"
#include "Deneme/Uets/SahteUets.h"
#include "Deneme/Vatandas/SahteVatandasPortali.h"
#include "Kovenar/Kok/CekirdekServisleri.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Testler/Ciftler/SahteUretici.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

namespace kovenar {

// Turns the event loop until the condition holds, however busy the computer is.
template <class F>
bool olana(F kosul)
{
    return deneme::dondur(kosul, 60'000);
}

// The whole agent without its window, from its composition root, in a folder and at a port of its own.
// Everything around it is a stand-in.
class AjanTesti : public ::testing::Test
{
public:
    struct Yanit
    {
        int durum = 0;
        JSONDegeri govde;
        QString kod() const { return govde[u"code"].metinDegeri().value_or(QString()); }
        QString hata() const { return govde[u"error"].metinDegeri().value_or(QString()); }
    };
    // The user, who answers every pairing request at once.
    struct Kullanici final : OnayPortu
    {
        Gorev<bool> onayIste(EslesmeTalebi talep) override
        {
            talepler << talep;
            co_return onaylar;
        }
        bool onaylar = true;
        QList<EslesmeTalebi> talepler;
    };

    inline static deneme::SahtePortal* portal_ = nullptr;
    inline static deneme::SahteUets* uets_ = nullptr;
    inline static deneme::SahteVatandasPortali* vatandas_ = nullptr;

protected:
    AjanTesti();
    ~AjanTesti() override;

    void baslat();
    // Ends the program as quitting does. Its log must be in order, and tell no secret.
    void durdur();
    void yenidenBaslat()
    {
        durdur();
        baslat();
    }
    static deneme::SahtePortal& portal() { return *portal_; }
    static deneme::SahteUets& uets() { return *uets_; }
    static deneme::SahteVatandasPortali& vatandas() { return *vatandas_; }
    // The shown window whose title begins so, or null.
    static QWidget* pencere(const QString& baslik);
    // The portal's page in that window, once it is there.
    static QWidget* portalSayfasi(const QString& baslik);
    // The user logs in there as this person.
    static void penceredeGir(const QString& baslik, const deneme::SahteSite& site, const QString& tcKimlikNo);

    // This computer has been linked to the account before.
    static void girisYapilmis();
    Yanit eslesmeIste(EslesmeTuru tur = EslesmeTuru::tarayici) const;
    // The panel's key, or an application's.
    QString eslestir(EslesmeTuru tur = EslesmeTuru::tarayici);
    // GET without a body, else POST; as the paired panel unless another key is given.
    Yanit iste(const QString& yol, const std::optional<JSONDegeri>& govde = std::nullopt) const
    {
        return iste(yol, govde, anahtar);
    }
    Yanit iste(const QString& yol, const std::optional<JSONDegeri>& govde, const QString& kimlik) const;

    // The portal's recipe comes with the account.
    bool tarifBekle() const
    {
        return olana([&] { return iste(u"/uyap/tarif/durum"_s).govde[u"yuklu"] == JSONDegeri(true); });
    }
    BilesenDurumu durum(Bilesen bilesen) const { return ajan->cekirdek().durumMerkezi().durum(bilesen); }
    std::optional<hizmet::OzelDurum> ozelDurum() const { return *ajan->cekirdek().ozelDurum; }
    ReleDurumu rele() const { return (*ajan->cekirdek().releDurumu).durum; }
    bool releBekle(ReleDurumu beklenen) const
    {
        return olana([&] { return rele() == beklenen; });
    }

    const QTemporaryDir klasor;
    const int port;
    deneme::SahteUretici uretici;
    Kullanici kullanici;
    QString anahtar;
    std::unique_ptr<arayuz::KullaniciTercihleri> tercihler;
    std::unique_ptr<arayuz::CekirdekServisleri> ajan;

private:
    GidenIstek istek(const QString& yol, const std::optional<JSONDegeri>& govde) const;
    Yanit gonder(GidenIstek giden) const;

    mutable HTTPIstemcisi http_;
    QStringList gizliler_;
};

// Every line has the log's form, and none of these texts is in it. Nobody else may read the file.
void gunluguDenetle(const QString& dosya, const QStringList& gizliler);

// Free now, and no other test of a parallel run takes it.
int bosPort();

} // namespace kovenar
