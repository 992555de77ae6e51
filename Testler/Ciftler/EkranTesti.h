/*
 * Provides the fixture for screen tests: ac() starts the model, builds a screen and lets the event
 * loop run, after which the helpers read labels and press buttons. KayitliServisler sits beneath
 * the model, notes the calls it overrides and can make approvals and settings fail. Services,
 * model and environment share one ElleSaat, so their time stands until the test advances it.
 */
#pragma once

#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLineEdit>
#include <QTest>

namespace kovenar::deneme {

// The sample agent, which notes what the screens ask of it.
class KayitliServisler : public ornekler::OnizlemeServisleri
{
public:
    using OnizlemeServisleri::OnizlemeServisleri;

    // One entry per noted call, in call order, such as "pin 1234 unut" or "pin iptal"; an approval
    // gives the request's id and the verdict, a settings change the API root.
    QStringList istekler;
    // Once set, each later save throws it after being noted, until the test clears it; onayHatasi
    // does the same for approvals.
    std::optional<KovenarHatasi> kayitHatasi;
    std::optional<KovenarHatasi> onayHatasi;

    void pinGir(QUuid id, QString pin, bool hatirla) override
    {
        istekler << u"pin %1 %2"_s.arg(pin, hatirla ? u"hatirla"_s : u"unut"_s);
        OnizlemeServisleri::pinGir(id, pin, hatirla);
    }
    void pinIstegiKapat(QUuid id, bool zamanAsimi) override
    {
        istekler << (zamanAsimi ? u"pin zaman"_s : u"pin iptal"_s);
        OnizlemeServisleri::pinIstegiKapat(id, zamanAsimi);
    }
    // Unlike the PIN methods, this one does not pass the call on to the base class. The entry is
    // made before the first suspension.
    Gorev<void> mcpOnayYanitla(McpOnayIstegi istek, bool onay) override
    {
        istekler << u"%1 %2"_s.arg(istek.id, onay ? u"onay"_s : u"red"_s);
        co_await iptalNoktasi();
        if (onayHatasi)
            throw KovenarHatasi(*onayHatasi);
    }
    Gorev<void> ayarlariKaydet(arayuz::UygulamaAyarlari yeni) override
    {
        istekler << yeni.apiKoku.toString();
        co_await iptalNoktasi();
        if (kayitHatasi)
            throw KovenarHatasi(*kayitHatasi);
    }
};

// One screen in a window, around the sample agent and a clock that the test moves.
class EkranTesti : public testing::Test
{
protected:
    using Senaryo = ornekler::OnizlemeServisleri::Senaryo;

    void SetUp() override { arayuz::Tema::kur(GorunumTercihi::acik); }
    void TearDown() override
    {
        pencere.reset();
        // The focus ring remembers the keyboard over all windows.
        QFocusEvent fare(QEvent::FocusIn, Qt::MouseFocusReason);
        // The child is declared second and so destroyed first, which takes it off its parent
        // before the parent could try to delete a stack object.
        QWidget ust, odak(&ust);
        QApplication::sendEvent(&odak, &fare);
    }

    // Shows the screen as it is after the agent has told its state.
    template <class Ekran, class... A>
    Ekran* ac(A&&... degerler)
    {
        // The start task belongs to kapsam, the last member, which is therefore destroyed before
        // the model that the task works on.
        kapsam.baslat(model.baslat());
        dondur();
        auto* ekran = new Ekran(ortam, std::forward<A>(degerler)...);
        // The fixture owns the screen, so the returned pointer holds until the next ac() or
        // TearDown().
        pencere.reset(ekran);
        pencere->resize(1000, 720);
        pencere->show();
        dondur();
        return ekran;
    }

    // Every text on the screen, from top to bottom, with line feeds between them.
    QString yazilar(const QWidget* nerede = nullptr) const
    {
        QStringList hepsi;
        for (const auto* etiket : (nerede ? nerede : pencere.get())->findChildren<QLabel*>()) {
            // Visibility is judged relative to the searched widget, so a label inside a hidden
            // section is left out.
            if (etiket->isVisibleTo(nerede ? nerede : pencere.get()))
                hepsi << etiket->text();
        }
        return hepsi.join(u'\n');
    }
    QPushButton* dugme(const QString& yazi, const QWidget* nerede = nullptr) const
    {
        for (auto* aday : (nerede ? nerede : pencere.get())->findChildren<QPushButton*>()) {
            if (aday->text() == yazi && aday->isVisibleTo(nerede ? nerede : pencere.get()))
                return aday;
        }
        return nullptr;
    }
    void bas(const QString& yazi)
    {
        auto* basilan = dugme(yazi);
        // A failed assertion leaves only this function; the calling test is marked as failed but
        // carries on.
        ASSERT_TRUE(basilan) << yazi.toStdString();
        basilan->click();
        dondur();
    }

    // Order matters from here on: later members take references to earlier ones, beginning with
    // the clock, and are destroyed in reverse.
    ElleSaat saat;
    ornekler::OnizlemeOrtami onizleme{Senaryo::olagan, &saat};
    KayitliServisler servisler{Senaryo::olagan, saat};
    arayuz::UygulamaModeli model{servisler, onizleme.tercihler, onizleme.bildirimler, saat};
    arayuz::ArayuzOrtami ortam{model,
                               onizleme.panelServisleri,
                               onizleme.kaynakDeposu,
                               onizleme.guncelleyici,
                               onizleme.tercihler,
                               onizleme.ortakYetkiRozeti,
                               onizleme.modeller,
                               saat};
    std::unique_ptr<QWidget> pencere;
    GorevKapsami kapsam;
};

} // namespace kovenar::deneme
