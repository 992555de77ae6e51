#pragma once

#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikModeli.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkiModeli.h"
#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::arayuz {

enum class OrtakSekme { bilgisayar, sira, yetkiler, kayitlar };

struct OrtakImzaHali
{
    struct Mesaj
    {
        bool tamam = true;
        QString metin;
        QString kod = {}; // of a failure
        bool operator==(const Mesaj&) const = default;
    };

    std::optional<OrtakDurum> durum; // absent before the first read and after a failed one
    std::optional<QString> modulHatasi;
    std::optional<Mesaj> mesaj;
    bool mesgul = false;
    std::optional<OrtakEslesmeKodu> kod; // while it is valid
    int kodDakikasi = 0;
    std::optional<QList<OrtakKayit>> kayitlar;
    std::optional<OrtakSira> sira;
    std::optional<OrtakUyapOturumlari> oturumlar;
    QString adres;
    QString girilenKod;
    OrtakSekme sekme = OrtakSekme::bilgisayar;

    // This computer as a station, or as a station's client.
    std::optional<OrtakIstasyonBilgisi> istasyon() const;
    std::optional<OrtakIstemciBilgisi> istemci() const;

    bool operator==(const OrtakImzaHali&) const = default;
};

// This computer's role in the shared signature, and what the page can do about it.
class OrtakImzaModeli : public DurumluModel<OrtakImzaHali>
{
public:
    using Mesaj = Durum::Mesaj;

    OrtakImzaModeli(KaynakServisleri& servisler, SaatPortu& saat, std::function<void(int)> bekleyenDegisti);

    OrtakYetkiModeli yetki;
    IstasyonHazirlikModeli hazirlik;

    std::optional<OrtakIstasyonBilgisi> istasyon() const { return durum().istasyon(); }
    std::optional<OrtakIstemciBilgisi> istemci() const { return durum().istemci(); }
    QList<OrtakSekme> sekmeler() const { return sekmeler(durum()); }
    QString sekmeBasligi(OrtakSekme sekme) const;
    bool baglanilabilir() const;

    void sekmeSec(OrtakSekme sekme);
    void mesajiKapat();
    void formAyarla(const QString& adres, const QString& kod);
    Gorev<void> yenile();

    // One action at a time; each ends in `mesaj`.
    void kayitlariYukle() { baslat(kayitlariOku()); }
    void istasyonAc() { baslat(istasyonuAc()); }
    void istasyonKapat(Onay onay);
    void eslesmeKoduUret() { baslat(koduUret()); }
    void cihazKaldir(const OrtakCihaz& cihaz, Onay onay);
    void bulutAyarla(std::optional<bool> acik, std::optional<bool> uzakOnay)
    {
        baslat(bulutuYaz(acik, uzakOnay));
    }
    void siradanCikar(const QString& id) { baslat(isiCikar(id)); }
    void istasyonaBaglan() { baslat(eslestir()); }
    void istasyondanAyril(Onay onay);
    void uyapAc() { baslat(pencereAc()); }
    void uyapKapat(const QString& pencereId) { baslat(pencereyiKapat(pencereId)); }

private:
    OrtakImzaKaynakPortu& port() const { return servisler_.ortakImza(); }
    QList<OrtakSekme> sekmeler(const Durum& durum) const;
    // What has run out or no longer fits goes with every change.
    void degistir(const std::function<void(Durum&)>& duzenle);
    void bildir(Mesaj mesaj);
    void durumuYaz(OrtakDurum durum);
    Gorev<void> istemciAyrintilari(bool bagli, qint64 donem);

    void baslat(Gorev<void> eylem) { kapsam_.baslat(calistir(std::move(eylem))); }
    Gorev<void> calistir(Gorev<void> eylem);
    Gorev<void> onayla(Onay onay, QString soru, Gorev<void> eylem);

    Gorev<void> kayitlariOku();
    Gorev<void> istasyonuAc();
    Gorev<void> istasyonuKapat();
    Gorev<void> koduUret();
    Gorev<void> cihaziKaldir(QString id);
    Gorev<void> bulutuYaz(std::optional<bool> acik, std::optional<bool> uzakOnay);
    Gorev<void> isiCikar(QString id);
    Gorev<void> eslestir();
    Gorev<void> ayril();
    Gorev<void> pencereAc();
    Gorev<void> pencereyiKapat(QString pencereId);

    KaynakServisleri& servisler_;
    SaatPortu& saat_;
    // Rises with every action's answer: a refresh that began before it is out of date.
    qint64 donem_ = 0;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
