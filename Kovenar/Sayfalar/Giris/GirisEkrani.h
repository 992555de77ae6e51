#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Sayfalar/Giris/GirisModeli.h"

#include <QPointer>

class QLineEdit;

namespace kovenar::arayuz {

class Dugme;
class SatirIletisi;
class SosyalGirisDugmeleri;

// The card through which a signed-out user signs in or signs up. It never closes itself.
class GirisEkrani : public QWidget
{
    Q_OBJECT
public:
    // `aciklama`: why an account is needed here.
    explicit GirisEkrani(const ArayuzOrtami& ortam, const QString& aciklama = {},
                         GirisModeli::Mod baslangic = GirisModeli::Mod::giris);
    ~GirisEkrani() override;

    GirisModeli& model() { return model_; }

protected:
    void showEvent(QShowEvent* olay) override;

private:
    using Mod = GirisModeli::Mod;
    using Alan = GirisModeli::Alan;

    // What exists in the present mode.
    struct Parcalar
    {
        QWidget* govde = nullptr; // all below the title
        QMap<Alan, QWidget*> alanlar;
        QLineEdit* eposta = nullptr;
        QLineEdit* sifre = nullptr;
        QLineEdit* ad = nullptr;
        QLineEdit* kod = nullptr;
        SosyalGirisDugmeleri* saglayicilar = nullptr;
        SatirIletisi* hata = nullptr;
        SatirIletisi* bilgi = nullptr;
        Dugme* ana = nullptr;
        Dugme* yeniKod = nullptr;
    };

    void goster();
    void kur();
    void parcalariGoster();
    void mesgulGoster(bool mesgul);
    void hataliAlanaGit();

    QString altBaslik() const;
    QLayout* icerik();
    QLayout* formIcerigi();
    QLayout* formAlanlari();
    QLayout* sifreAlani();
    QLayout* kodIcerigi();
    QLayout* sosyalOnayIcerigi();
    QLayout* sifirlamaIletisi();
    QLayout* altBaglanti();
    QWidget* turSecici();
    QLayout* onaylar();
    Oge saglayicilar();
    Dugme* anaDugme(const QString& yazi, std::function<void()> eylem);
    Dugme* baglanti(const QString& yazi, std::function<void()> eylem);

    const ArayuzOrtami ortam_;
    QString aciklama_;
    Bolge* bolge_ = new Bolge;
    std::optional<std::pair<Mod, bool>> gosterilen_;
    Parcalar parcalar_;
    std::optional<Alan> sonHataliAlan_;
    QPointer<QWidget> odaktaki_; // while the card is disabled
    GirisModeli& model_;
};

} // namespace kovenar::arayuz
