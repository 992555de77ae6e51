/*
 * Opens the settings page in several states: signed in, signed out, about to sign out, and with
 * the update sheet over it. For a waiting update it lays out a small installation in a temporary
 * folder and points the window's own updater at it before the sheet is opened.
 */
#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Ayarlar/GuncellemeSayfasi.h"

#include <QFile>

namespace kovenar::ornekler {

namespace {

// An installation in the user's own folder, in which a newer version waits.
void guncellemeHazir(QWidget* pencere)
{
    // Static, because the folder is deleted with this object; a local one would be gone on return,
    // while the sheet is still on screen.
    static const QTemporaryDir kok;
    const QString program = kok.filePath(u"surumler/1.0.0/bin/kovenar"_s);
    QDir().mkpath(program);
    QDir().mkpath(kok.filePath(u"surumler/1.1.0"_s));
    // The link's target is relative and so is resolved from the folder that holds the link: guncel
    // leads to surumler/1.0.0, with 1.1.0 beside it as the newer version.
    QFile::link(u"surumler/1.0.0"_s, kok.filePath(u"guncel"_s));
    Guncelleyici& guncelleyici = acikOrtam().guncelleyici;
    // The callbacks for notices and restarts do nothing, so the sample cannot restart the program.
    guncelleyici.kur({.surum = {.akis = u"https://kovenar.example/akis"_s, .akisAnahtari = u"ornek"_s},
                      .programYolu = program,
                      .mesgul = [] { return true; },
                      .bildir = [](const YerelBildirim&) {},
                      .yenidenBaslat = [](bool) {}});
    (new GuncellemeSayfasi(guncelleyici, pencere))->open();
    yazincaya(u"1.1.0 hazır"_s)(pencere);
}

} // namespace

QList<Ornek> ayarlarOrnekleri()
{
    return {
        {u"ayarlar"_s, {1440, 1220}, [] { return sayfaPenceresi(Sayfa::ayarlar, Senaryo::olagan); }},
        {u"ayarlar-girissiz"_s,
         {1440, 900},
         [] {
             // The scenario is a first launch, so the wizard is marked as completed to show the
             // settings without it.
             return sayfaPenceresi(Sayfa::ayarlar, Senaryo::ilkAcilis, [](OnizlemeOrtami& o) {
                 o.tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
                 o.guncelleyici.baslat();
             });
         }},
        {u"ayarlar-cikis"_s, enDar, sayfada(Sayfa::ayarlar), sirayla({u"Hesaptan çık"_s})},
        {u"ayarlar-guncelleme"_s, enDar, sayfada(Sayfa::ayarlar),
         [](QWidget* pencere) {
             acikOrtam().guncelleyici.baslat();
             (new GuncellemeSayfasi(acikOrtam().guncelleyici, pencere))->open();
         }},
        {u"ayarlar-guncelleme-hazir"_s, enDar, sayfada(Sayfa::ayarlar), guncellemeHazir},
    };
}

} // namespace kovenar::ornekler
