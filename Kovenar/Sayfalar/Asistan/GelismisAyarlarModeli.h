#pragma once

#include "Kovenar/Kit/Parca/BolumMesaji.h"
#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QMap>

namespace kovenar::arayuz {

class UygulamaServisleri;

struct GelismisAyarlar
{
    // What has a message of its own, and can be busy.
    enum class Bolum { anahtar, eslesme, uygulama, cihaz, gizlilik };

    GelismisSekme sekme = GelismisSekme::hesap;
    Yukleme<BaglantiHesapDurumu> durum;
    Yukleme<ApiAnahtarListesi> anahtarlar;
    std::optional<UretilenApiAnahtari> yeniAnahtar; // the one place where a whole key is
    QString anahtarAdi;
    std::optional<QString> eslesenUygulama; // reads through this computer's local API
    Yukleme<QList<BagliUygulama>> uygulamalar;
    Yukleme<QList<HesapCihazi>> cihazlar;
    Yukleme<bool> tcknMaske;
    QMap<Bolum, BolumMesaji> iletiler;
    std::optional<Bolum> mesgul; // one change at a time, of all sections

    bool operator==(const GelismisAyarlar&) const = default;
};

// What reaches the account from outside: keys, applications, computers. A change runs to its end when the
// page is left. Questions are asked over the window of `ust`.
class GelismisAyarlarModeli : public DurumluModel<GelismisAyarlar>
{
public:
    using Bolum = GelismisAyarlar::Bolum;

    GelismisAyarlarModeli(BaglantiPortu& baglanti, UygulamaServisleri& uygulama)
        : baglanti_(baglanti)
        , uygulama_(uygulama)
    {}

    // Selects the tab and reads what it shows anew.
    void yukle(GelismisSekme sekme);
    // Forgets what the page showed, above all a new key.
    void sayfaKapandi();

    void anahtarUret();
    void anahtariIptalEt(QWidget* ust, const ApiAnahtari& anahtar);
    void eslesmeyiKaldir(QWidget* ust);
    void tarayicilariCikar(QWidget* ust);
    void uygulamayiKaldir(QWidget* ust, const BagliUygulama& uygulama);
    void cihaziKaldir(QWidget* ust, const HesapCihazi& cihaz);
    void tcknMaskeDegistir(QWidget* ust, bool acik);
    // In the browser; a failure becomes the section's message.
    void adresiAc(Bolum bolum, const QUrl& adres);
    void iletiyiKapat(Bolum bolum);

private:
    template <class T>
    Gorev<void> oku(Yukleme<T> Durum::*alan, Gorev<T> istek);
    GorevKutusu& anahtarlariYukle();
    GorevKutusu& uygulamalariYukle();
    GorevKutusu& cihazlariYukle();

    void sorarakCalistir(QWidget* ust, QString soru, QString dugme, Bolum bolum, Gorev<QString> islem);
    Gorev<void> onaylanirsa(Gorev<bool> onay, Bolum bolum, Gorev<QString> islem);
    // The operation's text, unless it is empty, or its error becomes the section's message.
    Gorev<void> calistir(Bolum bolum, Gorev<QString> islem);
    Gorev<void> yap(Bolum bolum, Gorev<QString> islem);
    void bildir(Bolum bolum, const BolumMesaji& ileti);
    Gorev<QString> uret(QString ad);
    Gorev<QString> sil(Gorev<void> istek, GorevKutusu& (GelismisAyarlarModeli::*yenile)(), QString ileti);
    Gorev<QString> eslesmeyiSil();
    Gorev<QString> tarayiciAnahtariniYenile();
    Gorev<QString> maskeyiKaydet(bool acik);

    BaglantiPortu& baglanti_;
    UygulamaServisleri& uygulama_;
    GorevKutusu durumOkuma_, anahtarOkuma_, uygulamaOkuma_, cihazOkuma_, maskeOkuma_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
