#pragma once

#include "KovenarUyap/WebOturumu/CerezAynasi.h"
#include "KovenarUyap/WebOturumu/SayfaIstekleri.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"
#include "KovenarUyap/WebOturumu/WebPenceresiDenetcisi.h"

namespace kovenar::uyap {

// A page session on the browser engine.
class WebKitOturumu final : public WebOturumuPortu,
                            public std::enable_shared_from_this<WebKitOturumu>,
                            private SayfaMotoruDinleyicisi
{
public:
    static std::shared_ptr<WebKitOturumu> olustur(WebOturumuTuru tur, SayfaMotoruEklentisi& eklenti,
                                                  std::weak_ptr<WebPenceresiDenetcisi> denetci,
                                                  std::shared_ptr<SaatPortu> saat);
    ~WebKitOturumu() override;

    WebOturumuTuru tur() const { return tur_; }
    // Belongs to the session; null once it is closed.
    QWidget* gorunum() const { return motor_ ? motor_->gorunum() : nullptr; }
    // The user closes the window. True when that only hid it; otherwise the session is closed.
    bool kapatmaIstegi();

    Gorev<SayfaYaniti> istekYap(SayfaIstegi istek) override;
    Gorev<void> adresAc(QUrl adres, qint64 zamanAsimiMs) override;
    std::optional<QUrl> gecerliAdres() const override;
    Gorev<std::vector<WebCerezi>> cerezler() override;
    Gorev<void> cerezleriYaz(std::vector<WebCerezi> cerezler) override;
    void goster() override;
    void gizle() override;
    bool gosteriliyor() const override { return motor_ && motor_->gosteriliyor(); }
    PencereIsi pencereIsi() const override;
    void gizleKapatincaAyarla(bool gizle) override { gizleKapatinca_ = gizle; }
    void kapat() override { kapan(false); }
    Akis<SayfaOlayi> olaylar() override { return olaylar_.akis(); }

private:
    using Kendi = std::shared_ptr<WebKitOturumu>;

    // `ana`: whose log-in it shares.
    WebKitOturumu(WebOturumuTuru tur, SayfaMotoruEklentisi& eklenti,
                  std::weak_ptr<WebPenceresiDenetcisi> denetci, std::shared_ptr<SaatPortu> saat,
                  SayfaMotoru* ana = nullptr);

    static Gorev<SayfaYaniti> istekYap(Kendi kendi, SayfaIstegi istek);
    static Gorev<void> adresAc(Kendi kendi, QUrl adres, qint64 zamanAsimiMs, bool bos = false);
    static Gorev<std::vector<WebCerezi>> cerezler(Kendi kendi);
    static Gorev<void> cerezleriYaz(Kendi kendi, std::vector<WebCerezi> cerezler);

    Gorev<void> yuklenmesiniBekle(Bekleyis<void> bitti);
    Gorev<void> belgesiniBekle();
    Kendi ulakAc(SayfaMotoru* ana);
    Gorev<SayfaYaniti> yandanGonder(SayfaIstegi istek);
    Gorev<SayfaYaniti> birKezGonder(SayfaIstegi istek);
    Gorev<void> yazmayaHazirlan(QUrl adres, std::vector<WebCerezi> cerezler);
    Gorev<void> degisenCerezleriAl(WebKitOturumu& ulak, std::vector<WebCerezi> verilenler);

    void kapan(bool kendiliginden);

    void yuklemeBasladi() override;
    void yuklemeBitti(const QUrl& adres, const std::optional<QString>& hata) override;
    void gezindi(const QUrl& adres) override;
    void betikHazir(const QUrl& adres) override;
    void yanitGeldi(int no, const QString& parca, bool son) override;
    void yakalandi(const QString& metin) override;
    void cerezEklendi(const WebCerezi& cerez) override { cerezAynasi_.eklendi(cerez); }
    void cerezSilindi(const WebCerezi& cerez) override { cerezAynasi_.silindi(cerez); }
    void surecBitti() override { kapan(true); }

    const WebOturumuTuru tur_;
    SayfaMotoruEklentisi& eklenti_;
    const std::weak_ptr<WebPenceresiDenetcisi> denetci_;
    const std::shared_ptr<SaatPortu> saat_;
    const AkisYazari<SayfaOlayi> olaylar_{1000};
    bool gizleKapatinca_ = false;
    CerezAynasi cerezAynasi_;
    // Gone once the session is closed.
    std::unique_ptr<SayfaMotoru> motor_;
    SayfaIstekleri istekler_;
    std::optional<Bekleyis<void>> yukleme_;
    // The page beside this one from which reads leave.
    Kendi okuyan_;
    // That one and the pages of the writes under way; they close with this one.
    std::vector<std::weak_ptr<WebKitOturumu>> ulaklar_;
    int yuklemeNo_ = 0;
    // The page that is being loaded has come; its pictures may not have.
    bool belgeGeldi_ = false;
    // A stopped load still reports its end, maybe only when the next one is already wanted.
    bool durduruldu_ = false;
};

} // namespace kovenar::uyap
