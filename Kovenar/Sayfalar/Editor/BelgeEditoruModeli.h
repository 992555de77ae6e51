#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Sayfalar/Editor/BelgeDosyasi.h"
#include "Kovenar/Sayfalar/Editor/BelgeImzasi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetni.h"

namespace kovenar::arayuz {

struct KayitYeri;

// The document of one editor window: a draft on the server, a file, or one that has no place yet. It saves
// by itself, one save at a time, and never loads over text that exists only here.
class BelgeEditoruModeli : public DegisenModel
{
    Q_OBJECT
public:
    enum class KayitDurumu { hata, kaydedildi, degisti, kaydediliyor };
    // Hears of every version of the draft that the model takes from the server.
    using TaslakBildirimi = std::function<void(const Taslak&)>;

    BelgeEditoruModeli(const ArayuzOrtami& ortam, const Taslak& taslak, TaslakBildirimi bildir);
    // `baslik` counts only without a file; `okunan`: the bytes that it was read from, and can be again.
    BelgeEditoruModeli(const ArayuzOrtami& ortam, const uyap::UdfBelge& belge, std::optional<QString> yol,
                       const QString& baslik, const OkunanUdf& okunan = {});
    // A signed file is never written: what is changed goes to a new one.
    static std::unique_ptr<BelgeEditoruModeli> duzenlenebilirKopya(const ArayuzOrtami& ortam,
                                                                   const uyap::UdfBelge& belge,
                                                                   const QString& imzaliDosya,
                                                                   const OkunanUdf& okunan);

    // Set by the window. Asks where to save; nothing when the user gave up.
    std::function<Gorev<std::optional<QString>>(QString baslik, QString oneri)> yerSor;
    // Set by the window. Whether to go on although what is signed or filed lacks these parts of the file.
    std::function<Gorev<bool>(QStringList yitenler)> eksikSor;
    // Brings another window that has this file open forward, and says whether there was one.
    std::function<bool(const QString& gercekYol)> baskasindaAcik = [](const QString&) { return false; };
    // False while the account that had it open is away: its files are not listed for the next.
    std::function<bool()> sahibindeMi = [] { return true; };

    // The draft as last received: the base of the next save. At most one of these two is there.
    const std::optional<Taslak>& taslak() const { return taslak_; }
    std::optional<QString> yol() const { return dosya_ == imzaliAsil_ ? std::nullopt : dosya_->yol(); }
    std::optional<QString> imzaliDosya() const { return imzaliAsil_ ? imzaliAsil_->yol() : std::nullopt; }
    bool imzaliAsliMi(const QString& gercekYol) const
    {
        return imzaliAsil_ && imzaliAsil_->ayniMi(gercekYol);
    }
    // The copy of a signed file stands for that file until it has its own.
    const BelgeDosyasi& dosya() const { return *dosya_; }
    // The signed file's signature is over the text that it was opened with.
    bool imzaGecerli() const { return imzaGecerli_; }
    bool yerelMi() const { return !taslak_; }
    bool yeriVar() const { return taslak_ || yol(); }
    // Citizens and judges have no portal to file through.
    bool gonderilir() const { return yerelMi() && ortam_.kaynakDeposu.hesap().uyapVar(); }
    bool saltOkunur() const;

    UdfMetni& depo() { return depo_; }
    // Page format, header and footer; its body is that of the last load.
    const uyap::UdfBelge& sabit() const { return sabit_; }
    uyap::UdfBelge belge() const;
    const QString& baslik() const { return baslik_; }
    const QString& evrakTuru() const { return evrakTuru_; }
    void baslikAyarla(const QString& baslik);
    void evrakTuruAyarla(const QString& tur);

    KayitDurumu kayit() const { return kayit_; }
    // A text without a place has never been saved. What is only read of a signed file has its own.
    bool kaydedilir() const { return kayit_ != KayitDurumu::kaydedildi || !(yeriVar() || imzaliAsil_); }
    const QString& kayitHatasi() const { return kayitHatasi_; }
    const QString& bildirim() const { return bildirim_; }
    void bildirimAyarla(const QString& bildirim);
    // A newer version on the server, while this one has edits of its own.
    const std::optional<Taslak>& catisma() const { return catisma_; }
    // The same for a file, too. Nothing is saved unasked then.
    bool catismaVar() const { return catisma_ || dosya_->catisan(); }
    bool imzalaniyor() const { return imza_.suruyor(); }
    // Until it is signed: then the user is asked for its place.
    bool kartBekler() const { return imza_.kartBekler(); }
    // Did the last signature fail for its PIN?
    bool pinReddedildi() const { return imza_.pinReddedildi(); }

    // By her own hand. Waits for a save that runs, and asks for a place when there is none any more. `zorla`:
    // also when nothing changed, and over the conflicting version.
    Gorev<void> kaydet(bool zorla);
    // The same for what saves by itself: a file that has gone is an error.
    Gorev<void> kendiligindenKaydet(bool zorla = false);
    // A draft becomes a local document by it. Under another name, the file that was open before gets back
    // what she wanted in it.
    Gorev<void> farkliKaydet();
    // While the notice tells of that file: what she wanted in it and what was typed there change places.
    const BelgeDosyasi* oteki() const { return oteki_.get(); }
    Gorev<void> otekiniCevir();
    // Loads what somebody else has put into the file, and tells her.
    Gorev<void> dosyayaBak();
    // The last save or look found no file in its place.
    bool dosyaYok() const { return kayit_ == KayitDurumu::hata && dosya_->kayip(); }
    Gorev<void> imzala() { return imza_.imzala(); }
    // Before the document is signed or filed: false when it isn't the text that she has read, or something
    // would be left out and she gives up.
    Gorev<bool> eksiksizMi();
    void onlarinkiniYukle();
    // For what nobody waits for.
    void baslat(Gorev<void> gorev) { kapsam_.baslat(std::move(gorev)); }

    // The draft's account is gone: the text becomes a document without a place.
    void taslaktanAyir();

Q_SIGNALS:
    // With every edit that is still to be saved.
    void duzenlendi();
    // A filing of the text is about to begin.
    void gonderilecek();
    // What that file held before; empty when nothing of it is gone.
    void metniGitti(const QString& yol, const QByteArray& udf);
    // Around every replacement of the text.
    void yuklenecek();
    void yuklendi();

private:
    explicit BelgeEditoruModeli(const ArayuzOrtami& ortam);

    void kayitAyarla(KayitDurumu kayit, const QString& hata = {});
    void depoyaYukle(const uyap::UdfBelge& belge, bool geriAlinir);
    void degisiklikOldu();
    void yuklemeyeBak();
    Gorev<void> birazdanKaydet();
    uyap::UdfBelge kaydaBasla();
    void kayitBitti();

    Gorev<void> taslagiKaydet(QString beklenen);
    Gorev<void> yokla();
    Gorev<void> sunucudanYenile();
    void uzlastir(const Taslak& yeni);
    void taslagiYukle(const Taslak& yeni, bool metniDe);
    void tabanYap(const Taslak& yeni);

    using Dosya = std::shared_ptr<BelgeDosyasi>;
    Gorev<bool> dosyayaYaz(Dosya dosya, BelgeDosyasi::Yazma yazma);
    Gorev<bool> yeniYereYaz(KayitYeri yer);
    void kopyayiBildir(const UdfDosyasi::Kopya& kopya);
    void baskasininkiniYukle(const BelgeDosyasi::Surum& surum);
    Gorev<void> cevir(Dosya eski);

    const ArayuzOrtami ortam_;
    UdfMetni depo_;
    uyap::UdfBelge sabit_;
    std::optional<Taslak> taslak_, catisma_;
    Dosya dosya_ = std::make_shared<BelgeDosyasi>();
    Dosya yazilan_; // by the latest save
    Dosya oteki_;
    // A signed file, which is never written.
    Dosya imzaliAsil_;
    TaslakBildirimi bildir_;
    QString baslik_, evrakTuru_, kayitHatasi_, yerHatasi_, bildirim_;
    KayitDurumu kayit_ = KayitDurumu::kaydedildi;
    KayitDurumu acilista_ = KayitDurumu::kaydedildi;
    bool imzaGecerli_ = false;
    BelgeImzasi imza_;
    bool yukleniyor_ = false;
    // Grows with every save and load: an answer that was asked for before is out of date.
    quint64 nesil_ = 0;
    // Digests of texts that the server may have taken without our hearing of it.
    QSet<QByteArray> yanitsizlar_;
    // The undo step that loaded somebody else's text, and whether it is taken back.
    int yuklemeAdimi_ = 0;
    bool yuklemeGeride_ = false;
    // What became of somebody else's text, and his version that lies beside the file, until signing or
    // filing has stopped for it.
    QString baskasindan_, yandaki_;
    bool eksikKabul_ = false;
    SeriKilit sunucuKilidi_, yerKilidi_;
    GorevKutusu kayitGorevi_, yoklamaGorevi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
