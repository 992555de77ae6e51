#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

struct GirisDurumu
{
    enum class Mod {
        giris,
        kayit,
        kod,        // the code that the server has mailed
        unuttum,    // a mail for a new password
        sosyalOnay, // kind of account and consents for a new one from Apple or Google
    };
    enum class Alan { eposta, sifre, tur, onay, kod };

    Mod mod = Mod::giris;
    std::optional<QString> hata, bilgi;
    std::optional<Alan> hataliAlan;
    bool mesgul = false;
    int geriSayim = 0; // seconds until another code may be asked for
    QSet<SosyalGirdi::Saglayici> tarayicida;

    bool operator==(const GirisDurumu&) const = default;
};

// The sign-in card's state: what is asked for, what went wrong, and the one server operation at a time.
// The session itself is the agent's; whoever shows the card takes it away once there is an account. A sign-in
// that is finished in the browser outlives the card, and the next card goes on with it.
class GirisModeli : public DurumluModel<GirisDurumu>
{
public:
    using Saglayici = SosyalGirdi::Saglayici;
    using Mod = Durum::Mod;
    using Alan = Durum::Alan;

    // What the user fills in. It stays while the mode changes, except for the code.
    struct Form
    {
        QString eposta, sifre, ad, kod;
        std::optional<HesapTuru> tur;
        bool onay = false;
        bool acikRiza = false;
    };

    GirisModeli(const ArayuzOrtami& ortam, Mod baslangic);

    // A card begins anew unless something is under way.
    void kartAcildi(const QObject* kart, Mod baslangic);
    void kartKapandi(const QObject* kart);

    Form form;

    static QString ornekEposta(std::optional<HesapTuru> tur);
    static QString gecersizEpostaMetni();
    static QString kodSuz(const QString& metin);
    bool kodTamam() const;

    void moduDegistir(Mod mod);
    void gonder();
    void kodDogrula();
    void koduYenidenGonder();

    void saglayiciylaGir(Saglayici saglayici);
    void saglayicidanVazgec(Saglayici saglayici);
    void sosyalOnayla();
    void sosyalVazgec();

private:
    struct Eksik
    {
        Alan alan;
        QString ileti;
    };

    void hesapDegisti();
    void moduAc(Durum& durum, Mod mod);
    std::optional<Eksik> formuDenetle() const;
    std::optional<Eksik> hesabiDenetle() const;
    bool eksikleriGoster(const std::optional<Eksik>& eksik);
    QString eposta() const { return form.eposta.trimmed(); }

    void hataGoster(const QString& ileti);
    void calistir(Gorev<void> islem);
    Gorev<void> yurut(Gorev<void> islem);
    Gorev<void> girisYap(Gorev<GirisSonucu> giris);
    Gorev<void> sifirlamaIste();
    Gorev<void> yeniKodIste();
    Gorev<void> saglayicidaBekle(Saglayici saglayici);
    Gorev<void> ilkSosyalGiris(SosyalGirdi girdi);
    void sonucuIsle(const GirisSonucu& sonuc);
    void geriSay();
    Gorev<void> saniyeleriSay();

    const ArayuzOrtami ortam_;
    const QObject* kart_ = nullptr;
    std::optional<SosyalGirdi> bekleyenSosyal_;
    QMap<Saglayici, GorevTutamaci> tarayicidakiler_;
    GorevKutusu sayac_;
    Abonelik abonelik_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
