/*
 * Checks that windows of ours don't take the keyboard or the front from another program unless the
 * user asked for them. A raw xcb connection plays both the other program and the window manager,
 * and it asks the X server directly, since Qt may not know the latest state yet. Each test first
 * starts itself again in a child process on an Xvfb display; only there does its body run, beside
 * a window of ours that was active before the other program appeared.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kabuk/MenuCubuguSimgesi.h"
#include "Kovenar/Kit/Pencere/OnaySayfasi.h"
#include "Kovenar/Kit/Pencere/PencereYeri.h"
#include "Kovenar/Kit/Pencere/Tepsi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QFileDialog>
#include <QProcess>
#include <QPushButton>
#include <QTest>

#include <xcb/xcb.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// Another program with one window, and the window manager.
class BaskaProgram
{
public:
    // The requests are buffered; the first call that waits for a reply sends them to the server.
    BaskaProgram()
    {
        xcb_create_window(baglanti, 0, pencere, ekran->root, 0, 0, 100, 100, 0, XCB_WINDOW_CLASS_INPUT_OUTPUT,
                          ekran->root_visual, 0, nullptr);
        xcb_map_window(baglanti, pencere);
    }
    ~BaskaProgram() { xcb_disconnect(baglanti); }

    void tepsiyiAc()
    {
        // Owning this selection is how a system tray makes itself known on the first screen. The
        // request below waits for a reply, so the tray is there when the method returns.
        xcb_set_selection_owner(baglanti, pencere, atom("_NET_SYSTEM_TRAY_S0"), XCB_CURRENT_TIME);
        free(xcb_get_input_focus_reply(baglanti, xcb_get_input_focus(baglanti), nullptr));
    }
    void klavyeyiAl() { klavyeyiVer(pencere); }
    void klavyeyiVer(xcb_window_t kime) { klavyeyiVer(kime, kime); }
    // The focus and the window named as active are set apart, so that a test can let them differ:
    // XCB_NONE as etkin leaves the focus where it is but names no active window.
    void klavyeyiVer(xcb_window_t kime, xcb_window_t etkin)
    {
        xcb_change_property(baglanti, XCB_PROP_MODE_REPLACE, ekran->root, atom("_NET_ACTIVE_WINDOW"),
                            XCB_ATOM_WINDOW, 32, 1, &etkin);
        xcb_set_input_focus(baglanti, XCB_INPUT_FOCUS_PARENT, kime, XCB_CURRENT_TIME);
        // Waits until the server has done it.
        free(xcb_get_input_focus_reply(baglanti, xcb_get_input_focus(baglanti), nullptr));
    }

    xcb_window_t klavyesiOlan()
    {
        // The server's answer, which can be ahead of what Qt believes.
        auto* odak = xcb_get_input_focus_reply(baglanti, xcb_get_input_focus(baglanti), nullptr);
        const auto pencereNo = odak->focus;
        free(odak);
        return pencereNo;
    }

    bool onde()
    {
        auto* agac = xcb_query_tree_reply(baglanti, xcb_query_tree(baglanti, ekran->root), nullptr);
        // The server lists the children of the root from the bottom up, so the last one is in
        // front. The list can't be empty while this program's own window exists.
        const bool sonuncu = xcb_query_tree_children(agac)[agac->children_len - 1] == pencere;
        free(agac);
        return sonuncu;
    }
    void istekleriDinle()
    {
        // Enough to see what other clients send to the root for the window manager. Redirection
        // isn't asked for, so windows still appear without anyone's consent. Has to be called
        // before the step that is tested, as earlier events don't arrive.
        const uint32_t olaylar = XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
        xcb_change_window_attributes(baglanti, ekran->root, XCB_CW_EVENT_MASK, &olaylar);
        free(xcb_get_input_focus_reply(baglanti, xcb_get_input_focus(baglanti), nullptr));
    }
    // Has this window asked the window manager for the keyboard, as of now?
    bool klavyeIstedi(const QWidget& isteyen)
    {
        bool istedi = false;
        // Empties the queue, which altaInenler reads as well: whatever one of them passes over is
        // lost for the other, and a second call sees only newer events.
        while (auto* olay = xcb_poll_for_event(baglanti)) {
            const auto* istek = reinterpret_cast<const xcb_client_message_event_t*>(olay);
            // The mask removes the bit that marks an event as sent by a client. The second data
            // field is the time of the request.
            istedi |= (olay->response_type & 0x7f) == XCB_CLIENT_MESSAGE &&
                      istek->type == atom("_NET_ACTIVE_WINDOW") && istek->window == isteyen.winId() &&
                      istek->data.data32[1] == XCB_CURRENT_TIME;
            free(olay);
        }
        return istedi;
    }
    // What the window manager was asked to put below this program's window, in this order.
    QList<WId> altaInenler()
    {
        QList<WId> sonuc;
        while (auto* olay = xcb_poll_for_event(baglanti)) {
            const auto* istek = reinterpret_cast<const xcb_configure_request_event_t*>(olay);
            // A request counts only if it names this program's window as the sibling to go below;
            // other changes of size or place are passed over.
            if ((olay->response_type & 0x7f) == XCB_CONFIGURE_REQUEST && istek->sibling == pencere &&
                istek->stack_mode == XCB_STACK_MODE_BELOW)
                sonuc.append(istek->window);
            free(olay);
        }
        return sonuc;
    }
    // A window that comes up with the time 0 asks for no keyboard.
    std::optional<uint32_t> gelisZamani(const QWidget& gelen)
    {
        const auto soru = xcb_get_property(baglanti, false, xcb_window_t(gelen.winId()),
                                           atom("_NET_WM_USER_TIME"), XCB_ATOM_CARDINAL, 0, 1);
        auto* deger = xcb_get_property_reply(baglanti, soru, nullptr);
        // A window without the property gives a length of 0 and so nullopt, which is not the same
        // as a time of 0.
        const auto zaman = xcb_get_property_value_length(deger) == 4
                               ? std::optional(*static_cast<uint32_t*>(xcb_get_property_value(deger)))
                               : std::nullopt;
        free(deger);
        return zaman;
    }

private:
    xcb_atom_t atom(std::string_view ad)
    {
        const auto soru = xcb_intern_atom(baglanti, false, uint16_t(ad.size()), ad.data());
        auto* yanit = xcb_intern_atom_reply(baglanti, soru, nullptr);
        const auto sonuc = yanit->atom;
        free(yanit);
        return sonuc;
    }

    // The order of these three matters: the screen and the window id are both taken from the
    // connection. The null name means the display in DISPLAY.
    xcb_connection_t* baglanti = xcb_connect(nullptr, nullptr);
    xcb_screen_t* ekran = xcb_setup_roots_iterator(xcb_get_setup(baglanti)).data;
    xcb_window_t pencere = xcb_generate_id(baglanti);
};

// Runs the test that calls it on an X display, in a process of its own.
void x11deCalistir()
{
    QProcess sunucu, sinama;
    // Xvfb picks a free display itself and writes its number to descriptor 1. The line read below
    // is therefore both the number and the sign that the server is up; "5" becomes ":5".
    sunucu.start(u"Xvfb"_s, {u"-displayfd"_s, u"1"_s});
    ASSERT_TRUE(sunucu.waitForReadyRead());
    auto ortam = QProcessEnvironment::systemEnvironment();
    ortam.insert(u"DISPLAY"_s, u':' + QString::fromLatin1(sunucu.readLine().trimmed()));
    ortam.insert(u"QT_QPA_PLATFORM"_s, u"xcb"_s);
    // Qt's X plugin leaves something of its bus behind.
    ortam.insert(u"ASAN_OPTIONS"_s, u"detect_leaks=0"_s);
    sinama.setProcessEnvironment(ortam);
    sinama.setProcessChannelMode(QProcess::MergedChannels);
    const auto* bu = testing::UnitTest::GetInstance()->current_test_info();
    // The filter names just the running test. In the child the platform is xcb, so x11de goes on
    // to the body and doesn't start another process.
    sinama.start(QCoreApplication::applicationFilePath(),
                 {u"--gtest_filter=%1.%2"_s.arg(QLatin1StringView(bu->test_suite_name()),
                                                QLatin1StringView(bu->name()))});
    EXPECT_TRUE(sinama.waitForFinished());
    // The child's output is shown only on failure; its exit code stands for all its expectations.
    EXPECT_EQ(sinama.exitCode(), 0) << sinama.readAll().constData();
    sunucu.terminate();
    sunucu.waitForFinished();
}

// Runs the test beside another program, on an X display, with a window of ours that has the keyboard.
void x11de(void (*sinama)(QWidget& pencere, BaskaProgram& baskasi))
{
    if (QGuiApplication::platformName() != u"xcb")
        return x11deCalistir();
    Tema::kur(GorunumTercihi::acik);
    QWidget pencere;
    pencere.show();
    pencere.activateWindow();
    // Our window has to be active before the other program comes, so that each test starts from a
    // keyboard that is ours.
    ASSERT_TRUE(QTest::qWaitForWindowActive(&pencere));
    BaskaProgram baskasi;
    sinama(pencere, baskasi);
}

// A sheet and a window that come now leave the keyboard where it is, and the caller knows it.
void sayfaKlavyeyiBirakir(QWidget& pencere)
{
    OnaySayfasi sayfa(&pencere, u"Soru?"_s, u"Evet"_s, u"Hayır"_s);
    sayfa.open();
    EXPECT_TRUE(sayfa.testAttribute(Qt::WA_ShowWithoutActivating));
    EXPECT_FALSE(pencereyiGetir(&pencere, Gelis::beklenen));
}

} // namespace

TEST(BaskaProgramTesti, HasTheKeyboardBeforeQtKnows)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        // True while the keyboard is ours. After the next line the event loop doesn't turn, so Qt
        // still takes our window for the active one.
        EXPECT_TRUE(pencereyiGetir(&pencere, Gelis::beklenen));
        baskasi.klavyeyiAl();
        sayfaKlavyeyiBirakir(pencere);
    });
}

TEST(BaskaProgramTesti, StaysInFrontWithTheKeyboardWhenAHiddenWindowComesByItself)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        baskasi.klavyeyiAl();
        pencere.hide();
        // As while she works in a program without X.
        baskasi.klavyeyiVer(baskasi.klavyesiOlan(), XCB_NONE);
        EXPECT_FALSE(pencereyiGetir(&pencere, Gelis::beklenen));
        ASSERT_TRUE(QTest::qWaitForWindowExposed(&pencere));
        EXPECT_EQ(baskasi.gelisZamani(pencere), 0);
        // The window is visible by now, and asking again must not bring it forward either.
        EXPECT_FALSE(pencereyiGetir(&pencere, Gelis::beklenen));
        dondur();
        EXPECT_TRUE(baskasi.onde());
    });
}

TEST(BaskaProgramTesti, StaysInFrontOfAQuestionAndItsDocument)
{
    x11de([](QWidget& belge, BaskaProgram& baskasi) {
        baskasi.klavyeyiAl();
        baskasi.istekleriDinle();
        OnaySayfasi sayfa(&belge, u"Soru?"_s, u"Evet"_s, u"Hayır"_s);
        sayfa.open();
        dondur();
        // Each is put directly below the other program, so the one moved last lies higher: first
        // the document, then the sheet above it.
        EXPECT_EQ(baskasi.altaInenler(), (QList<WId>{belge.winId(), sayfa.winId()}));
    });
}

TEST(BaskaProgramTesti, StaysBehindWhatSheHasAskedFor)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        baskasi.klavyeyiAl();
        baskasi.istekleriDinle();
        // A window that comes by itself sends no request for the keyboard; one that was asked for
        // does, a few lines below.
        EXPECT_FALSE(pencereyiGetir(&pencere, Gelis::kendiliginden));
        dondur();
        EXPECT_FALSE(baskasi.klavyeIstedi(pencere));
        EXPECT_TRUE(pencereyiGetir(&pencere, Gelis::istendi));
        EXPECT_TRUE(dondur([&] { return baskasi.klavyeIstedi(pencere); }));
    });
}

TEST(BaskaProgramTesti, GetsTheKeyboardFromASheetThatCloses)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        {
            OnaySayfasi ilk(&pencere, u"Soru?"_s, u"Evet"_s, u"Hayır"_s);
            ilk.open();
            ASSERT_TRUE(QTest::qWaitForWindowExposed(&ilk));
            baskasi.klavyeyiVer(xcb_window_t(ilk.winId()));
            ASSERT_TRUE(dondur([&] { return QApplication::activeWindow() == &ilk; }));
            // Taken away while the sheet is still open, so the sheet closes without having the
            // keyboard.
            baskasi.klavyeyiAl();
        }
        // Qt takes no notice of it, however long it lasts.
        QTest::qWait(500);
        sayfaKlavyeyiBirakir(pencere);
    });
}

TEST(BaskaProgramTesti, GetsNoKeysThatFollowAClosedSheet)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        OnaySayfasi sayfa(&pencere, u"Soru?"_s, u"Evet"_s, u"Hayır"_s);
        // First the sheet has the keyboard when it closes and it must go to our window. Then the
        // other program has taken it and must keep it.
        for (const bool baskasinda : {false, true}) {
            sayfa.open();
            ASSERT_TRUE(QTest::qWaitForWindowExposed(&sayfa));
            baskasi.klavyeyiVer(xcb_window_t(sayfa.winId()));
            ASSERT_TRUE(dondur([&] { return QApplication::activeWindow() == &sayfa; }));
            if (baskasinda)
                baskasi.klavyeyiAl();
            const auto kalacak = baskasinda ? baskasi.klavyesiOlan() : xcb_window_t(pencere.winId());
            sayfa.reject();
            // Without a turn of the event loop, and with a window manager that hasn't noticed yet.
            QTest::qSleep(100);
            EXPECT_EQ(baskasi.klavyesiOlan(), kalacak) << baskasinda;
        }
    });
}

TEST(BaskaProgramTesti, IsLeftForAQuestionByAltTabOrItsNotification)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        for (const bool bildirimden : {false, true}) {
            baskasi.klavyeyiAl();
            OnaySayfasi sayfa(&pencere, u"Soru?"_s, u"Evet"_s, u"Hayır"_s);
            QWidget* const dugme = sayfa.findChild<QPushButton*>();
            // Set before the sheet opens; the button really has the focus only once the sheet is
            // the active window.
            dugme->setFocus();
            sayfa.open();
            ASSERT_TRUE(QTest::qWaitForWindowExposed(&sayfa));
            // Without a notification a whole second passes, to see that the sheet doesn't take the
            // keyboard by itself.
            EXPECT_FALSE(dondur([&] { return dugme->hasFocus(); }, bildirimden ? 0 : 1000));
            if (bildirimden)
                pencereyiGetir(&pencere, Gelis::istendi);
            baskasi.klavyeyiVer(xcb_window_t(sayfa.winId()));
            EXPECT_TRUE(dondur([&] { return dugme->hasFocus(); }, 500)) << bildirimden;
        }
    });
}

TEST(BaskaProgramTesti, IsLeftAloneByAFileDialogUntilSheIsBack)
{
    x11de([](QWidget& pencere, BaskaProgram& baskasi) {
        QApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
        baskasi.klavyeyiAl();
        GorevKapsami kapsam;
        // The parent is a parameter and not a capture: parameters are kept with the coroutine,
        // while the closure is gone as soon as this statement ends.
        kapsam.baslat([](QWidget* ust) -> Gorev<void> {
            co_await udfKayitYeriSor(ust, u"Kaydet"_s, u"Beyan.udf"_s);
        }(&pencere));
        const auto soruyor = [&pencere] { return pencere.findChild<QFileDialog*>() != nullptr; };
        // Half a second without the keyboard, and no dialog may appear. It comes once the window
        // gets the keyboard back.
        EXPECT_FALSE(dondur(soruyor, 500));
        baskasi.klavyeyiVer(xcb_window_t(pencere.winId()));
        EXPECT_TRUE(dondur(soruyor));
    });
}

TEST(BaskaProgramTesti, MayShowATrayIconThatIsGoneBeforeTheLastNews)
{
    x11de([](QWidget&, BaskaProgram& baskasi) {
        baskasi.tepsiyiAc();
        ASSERT_TRUE(tepsiVar());
        ornekler::OnizlemeOrtami onizleme(ornekler::OnizlemeServisleri::Senaryo::olagan);
        onizleme.baslat();
        dondur();
        MenuCubuguSimgesi simge(onizleme.model);
        // The change of state below arrives when the icon is already hidden, and it must still
        // reach the model.
        simge.gizle();
        onizleme.servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kopuk);
        EXPECT_TRUE(dondur([&] { return onizleme.model.sorunVar(); }));
    });
}
