/*
 * Puts the kit's larger parts together as a whole page and shows what opens above a window: a
 * calendar, menus and a confirmation. The page is made by sayfa and serves two samples, once alone
 * and once beneath the confirmation. Things that open need a window on the screen, so the builders
 * only create the widgets and the functions that run after showing open them.
 */
#include "Ornekler.h"

#include "Kovenar/Kit/Denetim/VakitAlani.h"
#include "Kovenar/Kit/Kit.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QMenu>

namespace kovenar::ornekler {

namespace {

// One row of the activity list. Only the text in the middle is wrapped in pay and held to one
// line.
QLayout* islem(const QString& simge, Renk renk, const QString& ne, const QString& saat)
{
    return yatay(12, {simgeGorunumu(simge, 16, renk), pay(metin(ne)->tekSatir()),
                      metin(saat, Yazi::kucukKod, ikincilMetinRengi)->sarma()});
}

// The parts of a page together, as the screens use them.
QWidget* sayfa()
{
    // Shared by the two rows that report success. The failed row names its own icon, and its
    // colour differs too.
    const QString tamam = u"checkmark.circle"_s;
    // The badge says the connection is broken, so the card is given the error colour to match.
    auto* oturum =
        kartYuzeyi(yatay(16, {pay(dikey(6, {etiketMetni(u"Oturum"_s), durumRozeti(BaglantiDurumu::kopuk),
                                            aciklama(u"Oturum düştü; yeniden bağlanın."_s, Yazi::govde)})),
                              birincilDugme(u"Yeniden bağlan"_s, {})}),
                   hataRengi);
    // The content is picked to strain the parts: a long address without spaces, a summary with
    // three marked words and a line break inside it, a reading text of two paragraphs, and date
    // fields both empty and filled. The two guidance boxes differ as well: one has steps and no
    // button, the other a button and no steps.
    return ekranGovdesi(
        760,
        {sayfaBasligi(u"UYAP"_s, u"Avukat Portalı"_s,
                      u"Giriş e-imzanızla, bilgisayarınızdaki Adalet E-İmza uygulaması üzerinden yapılır."_s),
         oturum,
         yonergeKutusu(YonergeKutusu::Ton::uyari, u"Adalet E-İmza uygulaması kapalı"_s,
                       u"UYAP'a e-imzayla giriş bu uygulama üzerinden yapılır."_s,
                       {u"Adalet E-İmza uygulamasını açın."_s,
                        u"Kurulu değilse UYAP'ın e-imza sayfasından indirip kurun."_s,
                        u"Ardından yeniden bağlanın."_s}),
         yonergeKutusu(YonergeKutusu::Ton::bilgi, u"Önce e-İmza kartınızı takın"_s,
                       u"UYAP'a bağlanmak için kartınız takılı ve okunuyor olmalı."_s, {},
                       dugme(u"e-İmza'ya git"_s, {})),
         dikey(10, {etiketMetni(u"Son işlemler"_s),
                    satirKarti(
                        {islem(u"xmark.circle"_s, hataRengi, u"Oturum düştü · portal oturumu kapattı"_s,
                               u"14:32"_s),
                         islem(tamam, basariRengi,
                               u"Evrak gönderildi · Ankara 3. Asliye Hukuk Mahkemesi 2026/418"_s, u"11:08"_s),
                         islem(tamam, basariRengi, u"Oturum açıldı · e-İmza ile"_s, u"09:14"_s)})}),
         bolumKarti(
             u"key"_s, u"Kurulum"_s, u"Bu bilgisayarın adresi ve anahtarı"_s,
             dikey(
                 4,
                 {bilgiSatiri(u"Durum"_s, u"Açık"_s, true),
                  bilgiSatiri(u"Güvenlik duvarı"_s, u"İzin yok"_s, false),
                  kopyalanabilirMetin(
                      u"https://127.0.0.1:8443/kovenar/baglanti/9f2b5c1d7a40e3b86c55f0a1d2e94b7738c1aa6e5f0b9d21"_s)})),
         satirKarti(
             {ayarSatiri(u"Oturum açılışında başlat"_s, {}, anahtar(u"Oturum açılışında başlat"_s, true)),
              ayarSatiri(u"Sürüm"_s, {}, dugme(u"Şimdi denetle"_s, {}, {.boy = Boy::kucuk}))}),
         dikey(
             12,
             {vurguluOzet(
                  u"…kira bedelinin ödenmemesi nedeniyle <m>temerrüde</m> düşen\n <m>kiracının</m> "
                  u"ihtarnamedeki otuz günlük süre "
                  u"içinde borcunu ödemediği anlaşıldığından <m>tahliyesine</m> karar verilmesi gerekir; aksi düşünce yerinde değildir."_s,
                  2),
              okumaMetni(
                  u"Taraflar arasındaki tahliye davasının yapılan yargılaması sonunda, ilâmda yazılı "
                  u"nedenlerden dolayı davanın "
                  u"reddine yönelik verilen hüküm incelendi, gereği düşünüldü.\n\nDava, temerrüt nedeniyle tahliye istemine ilişkindir."_s)}),
         yatay(16, {ustte(formAlani(u"E-posta"_s, metinAlani(u"E-posta"_s, {}, u"ad@buro.example"_s),
                                    u"Hesabınızın adresi"_s)),
                    ustte(new IstegeBagliTarih(u"Tarihten"_s, {})),
                    ustte(new IstegeBagliTarih(u"Tarihe"_s, u"2026-12-26"_s))})});
}

} // namespace

QList<Ornek> sayfaOrnekleri()
{
    // An entry that names sayfa passes the function itself, so each opening builds a new page.
    return {
        {u"sayfa"_s, {1216, 900}, sayfa},
        {u"acilir-takvim"_s,
         {400, 340},
         [] {
             // The calendar is opened later by triggering the first action attached to this field.
             // That relies on the field having at least one action and on the calendar's action
             // being the first.
             auto* alan = new arayuz::VakitAlani(arayuz::VakitAlani::Tur::gun, u"Tarih"_s, u"2026-12-26"_s);
             return zemin(zeminRengi, kenarli({24, 24, 24, 24}, dikey(0, {alan, esnek()})));
         },
         [](QWidget* pencere) { pencere->findChild<arayuz::VakitAlani*>()->actions().first()->trigger(); }},
        {u"acilir-menu"_s,
         {520, 300},
         [] {
             // The only combo box in this window, so the lookup by type after showing finds this
             // one.
             auto* liste = secici(u"Sıralama"_s, {u"En alakalı"_s, u"En yeni"_s, u"En eski"_s}, 0);
             return zemin(zeminRengi, kenarli({24, 24, 24, 24}, dikey(12, {liste, esnek()})));
         },
         [](QWidget* pencere) {
             // The window owns the menu, which therefore outlives this function and is deleted
             // with the window.
             auto* menu = new QMenu(pencere);
             // The standard key gives the shortcut text that is usual on the platform, so the menu
             // may look different from one system to another.
             menu->addAction(menuSimgesi(u"doc.on.doc"_s), u"Kopyala"_s, QKeySequence::Copy);
             menu->addAction(menuSimgesi(u"pencil"_s), u"Yeniden adlandır"_s);
             // Left in the menu but disabled, to show the greyed look next to active entries.
             menu->addAction(u"Taşı"_s)->setEnabled(false);
             menu->addSeparator();
             menu->addAction(menuSimgesi(u"trash"_s, hataRengi), u"Sil…"_s);
             // The point is in window coordinates and popup wants screen coordinates. With the
             // window at (100, 50), (260, 24) becomes (360, 74). The x value is half the window's
             // width of 520, which leaves the left side to the combo box. Unlike exec, popup
             // returns at once, so the lines below can still run.
             menu->popup(pencere->mapToGlobal(QPoint(260, 24)));
             // Highlights the first entry without a mouse, once the menu is open.
             menu->setActiveAction(menu->actions().constFirst());
             pencere->findChild<QComboBox*>()->showPopup();
         }},
        {u"onay"_s,
         {1000, 720},
         sayfa,
         [](QWidget* pencere) {
             // Static, because the question is still waiting for its answer when this function
             // returns. A local scope would end while the task is running.
             static GorevKapsami kapsam;
             // The window is passed as an argument and not captured. A coroutine copies its
             // parameters into its own frame, but captures stay in the lambda object, which is
             // gone after this statement while the task still waits.
             kapsam.baslat([](QWidget* ust) -> Gorev<void> {
                 // The answer is dropped, so either button just ends the task.
                 co_await onayAl(ust,
                                 u"Asistanın erişimi kaldırılsın mı? Asistan bu hesaba bir daha "
                                 u"bağlanamaz; yeniden bağlamak için onayınız gerekir."_s,
                                 u"Erişimi kaldır"_s);
             }(pencere));
         }},
    };
}

} // namespace kovenar::ornekler
