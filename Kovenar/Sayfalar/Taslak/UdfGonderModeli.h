#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Sayfalar/Taslak/GonderimSorunu.h"
#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::arayuz {

class PanelServisleri;

// A document on its way from the editor to a case file.
struct GonderilecekBelge
{
    QString baslik;
    // Its plain text.
    QString metin;
    // What its header says of the case.
    TaslakDosyasi dosya;
    // Asked when the filing begins.
    std::function<QByteArray()> icerikXml;
    // Asked just before: false when somebody else has changed the document since it was checked here.
    std::function<Gorev<bool>()> guncelMi = {};
};

// The checks between a document and its filing, which cannot be taken back.
class UdfGonderModeli : public DegisenModel
{
public:
    struct Durum
    {
        TaslakDosyasi dosya;
        // Always of the case that stands in `dosya`.
        std::optional<GonderimHedefi> hedef;
        // Instead, where several have its court and number: she chooses.
        QList<DogrulanmisDosya> adaylar;
        // What she should know of the document and this case.
        QStringList uyarilar;
        QString turKodu;
        bool onay = false;
        std::optional<YerelGonderimKaydi> mukerrer;
        bool mukerrerOnay = false;
        bool mukerrerAraniyor = false;
        bool dogrulaniyor = false;
        // There exactly while a filing runs.
        std::optional<QString> adim;
        std::optional<GonderimSonucu> sonuc;
        std::optional<GonderimSorunu> hata;
    };

    UdfGonderModeli(PanelServisleri& servisler, GonderilecekBelge belge);

    const Durum& durum() const { return d_; }
    const SecilebilirTur* secilenTur() const;
    bool dogrulanabilir() const;
    bool gonderilebilir() const;

    void dosyaAyarla(TaslakDosyasi dosya);
    // `dosyaId`: the one of `adaylar`.
    void dosyayiDogrula(const std::optional<QString>& dosyaId = {});
    void turSec(const QString& turKodu);
    void onayAyarla(bool onay);
    void mukerrerOnayAyarla(bool onay);
    void evrakiGonder();

private:
    Gorev<void> dogrula();
    Gorev<void> mukerrerKontrolEt();
    Gorev<std::optional<YerelGonderimKaydi>> mukerrerBul();
    Gorev<void> gonder();

    PanelServisleri& servisler_;
    const GonderilecekBelge belge_;
    Durum d_;
    GorevKutusu mukerrerSorgusu_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
