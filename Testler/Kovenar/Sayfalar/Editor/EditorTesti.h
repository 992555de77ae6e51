/*
 * Opens document editor windows for tests and drives them with keys, clicks and a clock that the
 * test moves by hand. kullan binds one window, its model and its page, and the other aids act on
 * these, so a test has to open something first. Requests pass through a panel that can hold back
 * or lose its answers; aids that click, close or move the clock end in isleriBitir, so that checks
 * see a settled window.
 */
#pragma once

#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "Testler/Ciftler/EkranTesti.h"
#include "Testler/Ciftler/ImzaliUdf.h"
#include "Testler/Ciftler/UdfUretici.h"

#include <QThreadPool>

namespace kovenar::deneme {

// The drafts' server, whose answers can be held back or lost after it has acted.
class KabaPanel : public ornekler::OnizlemePanelServisleri
{
public:
    using OnizlemePanelServisleri::OnizlemePanelServisleri;

    int kayitlar = 0;
    bool yanitlarBekler = false;
    bool yanitKaybolur = false;
    bool pinYanlis = false;
    QList<Bekleyis<void>> bekleyenler;

    Gorev<Taslak> taslakDuzenle(QString id, QString baslik, QString tur, QString metin, QString ozet) override
    {
        // Counts attempts: it rises before the server acts, so a save that is refused or whose
        // answer is lost counts as well.
        ++kayitlar;
        const Taslak yeni = co_await OnizlemePanelServisleri::taslakDuzenle(id, baslik, tur, metin, ozet);
        // The server has acted by now, so an answer lost here leaves the new text stored although
        // the editor sees an error.
        co_await yolda();
        co_return yeni;
    }
    Gorev<TaslakAyrintisi> taslakAyrintisi(QString id) override
    {
        // Read before the wait, so an answer that is held back shows the draft as it was when
        // asked for, however much it changes meanwhile.
        const TaslakAyrintisi ayrinti = co_await OnizlemePanelServisleri::taslakAyrintisi(id);
        co_await yolda();
        co_return ayrinti;
    }
    Gorev<QByteArray> belgeImzala(QByteArray icerik) override
    {
        co_await yolda();
        if (pinYanlis)
            throw GonderimHatasi(GonderimHatasi::Kod::imza, u"PIN yanlış."_s, u"CKR_PIN_INCORRECT"_s);
        co_return deneme::imzaliUdf(icerik);
    }

private:
    Gorev<void> yolda()
    {
        if (yanitlarBekler) {
            // A copy, because the list can grow or be emptied while this coroutine is suspended,
            // which would leave a reference dangling.
            const Bekleyis<void> varis = bekleyenler.emplace_back();
            co_await varis;
        }
        if (yanitKaybolur)
            throw KovenarHatasi(u"AG"_s, u"Bağlantı koptu."_s, 0);
    }
};

// A keyring that can be locked.
class KilitliKasa : public ornekler::OnizlemeKaynakServisleri
{
public:
    bool kilitli = false;

    std::unique_ptr<UyapDepoPortu> sifreliDepo(const QString& klasor) const override
    {
        class Depo : public DosyaDeposu
        {
        public:
            Depo(const QString& klasor, const bool& kilitli)
                : DosyaDeposu(klasor)
                , kilitli_(kilitli)
            {}
            bool yaz(const QString& ad, const QByteArray& veri) override
            {
                return !kilitli_ && DosyaDeposu::yaz(ad, veri);
            }

        private:
            // A reference to the keyring's flag, so locking also affects stores already handed
            // out; the keyring has to outlive them.
            const bool& kilitli_;
        };
        return std::make_unique<Depo>(klasor, kilitli);
    }
};

class EditorTesti : public EkranTesti
{
protected:
    using Pencere = arayuz::BelgeEditoruPenceresi;
    using Kayit = arayuz::BelgeEditoruModeli::KayitDurumu;

    EditorTesti() { panel.taslaklar.gecikmeMs = 0; }
    void TearDown() override
    {
        EkranTesti::TearDown();
        // Deleted rather than closed, since closing can stop to ask about unsaved text. This must
        // happen while the panel and the other members that the windows use still exist.
        qDeleteAll(Pencere::acikPencereler());
        isleriBitir();
    }

    // Until the workers have nothing left either.
    static void isleriBitir()
    {
        // Workers can post events and events can start workers, so the two are drained in turn;
        // the last dondur delivers what the final workers posted.
        for (int i = 0; i < 3; ++i) {
            dondur();
            QThreadPool::globalInstance()->waitForDone();
        }
        dondur();
    }
    void gecsin(qint64 ms)
    {
        saat.ilerlet(ms);
        isleriBitir();
    }
    void yanitlarGelsin()
    {
        // Cleared first, so that requests started by the released answers are not held in turn.
        // The list is emptied before the loop, because resuming a coroutine can add to it.
        panel.yanitlarBekler = false;
        for (const auto& yanit : std::exchange(panel.bekleyenler, {}))
            yanit.coz();
        isleriBitir();
    }

    // The window that the other aids act on. Its save dialog answers with `secilenYol`.
    void kullan(Pencere* yeni)
    {
        editor = yeni;
        belge = &yeni->model();
        sayfa = yeni->findChild<arayuz::UdfSayfaKabi*>();
        belge->yerSor = [this](const QString&, const QString& oneri) {
            onerilenYol = oneri;
            // The path is a parameter, not a capture: a coroutine keeps its parameters in its
            // frame, while captures end with this temporary lambda.
            return [](std::optional<QString> yol) -> Gorev<std::optional<QString>> {
                co_return yol;
            }(secilenYol);
        };
        yeni->activateWindow();
        dondur();
    }
    void yeniBelge(const QList<uyap::UdfBlok>& bloklar = uyap::UdfBelge::bos().bloklar)
    {
        kullan(Pencere::dosyaAc(editorOrtami, {.bloklar = bloklar}, std::nullopt));
    }
    void dosyaAc(const QString& yol)
    {
        arayuz::udfBelgesiniAc(editorOrtami, yol, nullptr);
        kullan(Pencere::acikPencereler().last());
    }
    QString dosyaYaz(const QString& ad, const QByteArray& veri) const
    {
        AtomikYazici::yaz(veri, klasor.filePath(ad));
        return klasor.filePath(ad);
    }
    static QByteArray udf(const QString& metin)
    {
        return arayuz::UdfDosyasi::paketle({.bloklar = {udfParagraf(metin)}});
    }
    static QString dosyaMetni(const QString& yol)
    {
        return arayuz::UdfMetinCozucu::duzMetin(
            uyap::UdfBelgeOkuyucu::okuUdf(arayuz::UdfDosyasi::oku(yol))->bloklar);
    }

    void tus(Qt::Key tus, Qt::KeyboardModifiers ek = {}) const { QTest::keyClick(sayfa, tus, ek); }
    // At the end of the text.
    void yaz(const QString& metin) const
    {
        tus(Qt::Key_End, Qt::ControlModifier);
        QTest::keyClicks(sayfa, metin);
    }
    QList<uyap::UdfBlok> bloklar() const { return belge->belge().bloklar; }
    QString metin() const { return arayuz::UdfMetinCozucu::duzMetin(bloklar()); }
    bool gorunur(const QString& yazi) const
    {
        dondur();
        return editor && yazilar(editor).contains(yazi);
    }
    // A sheet's button comes before the window's.
    void tikla(const QString& yazi, const QWidget* nerede = nullptr)
    {
        dondur();
        nerede = nerede ? nerede : editor.data();
        const auto* sayfacik = nerede->findChild<arayuz::SayfaPenceresi*>();
        auto* basilan = dugme(yazi, sayfacik ? sayfacik : nerede);
        ASSERT_TRUE(basilan) << yazi.toStdString();
        basilan->click();
        isleriBitir();
    }
    void kapat()
    {
        editor->close();
        isleriBitir();
    }

    const QTemporaryDir klasor;
    KabaPanel panel{servisler, saat};
    TaslakDefteri& defter = panel.taslaklar.defter;
    KilitliKasa kasa;
    arayuz::KaynakDeposu kaynakDeposu{kasa};
    const arayuz::ArayuzOrtami editorOrtami{
        model,          panel, kaynakDeposu, ortam.guncelleyici, ortam.tercihler, ortam.ortakYetkiRozeti,
        ortam.modeller, saat};
    // Becomes null once the window is deleted, which tests use to see that it closed. The two
    // plain pointers below are not cleared.
    QPointer<Pencere> editor;
    arayuz::BelgeEditoruModeli* belge = nullptr;
    arayuz::UdfSayfaKabi* sayfa = nullptr;
    std::optional<QString> secilenYol;
    QString onerilenYol;
};

} // namespace kovenar::deneme
