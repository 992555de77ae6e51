/*
 * Tests the settings page for the server root, the switches, the start at login and signing out.
 * Each test changes the page as a user would and compares what it shows with the model, the fake
 * services or the files on disk. The fixture points the configuration folder to a temporary one
 * for the time of a test, so the login entry is never written to the user's own.
 */
#include "Kovenar/Sayfalar/Ayarlar/AyarlarEkrani.h"

#include "Kovenar/Model/OturumAcilisi.h"
#include "Testler/Ciftler/EkranTesti.h"

#include <QDir>
#include <QFile>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class AyarlarEkraniTesti : public EkranTesti
{
protected:
    // The member folder already exists when the constructor's body runs, so its path can be used
    // here.
    AyarlarEkraniTesti() { qputenv("XDG_CONFIG_HOME", QFile::encodeName(klasor.path())); }
    ~AyarlarEkraniTesti() override { qunsetenv("XDG_CONFIG_HOME"); }

    // Searches by accessible name and skips hidden switches. Gives null if none is found.
    QAbstractButton* anahtarBul(const QString& ad) const
    {
        for (auto* anahtar : pencere->findChildren<Anahtar*>()) {
            if (anahtar->accessibleName() == ad && anahtar->isVisible())
                return anahtar;
        }
        return nullptr;
    }
    // Return commits the text. What the field holds afterwards is the result: the new root if it
    // was accepted, the former one if it was put back.
    QString kokYaz(const QString& yazi)
    {
        auto* alan = pencere->findChild<QLineEdit*>();
        alan->setText(yazi);
        QTest::keyClick(alan, Qt::Key_Return);
        dondur();
        return alan->text();
    }

    QTemporaryDir klasor;
};

const QString eskiKok = u"https://api.kovenar.example"_s;
const QString bildirim = u"Bağlantı kopunca bildir"_s;

} // namespace

TEST_F(AyarlarEkraniTesti, TheServerRootMustBeEncryptedOutsideThisComputer)
{
    ac<AyarlarEkrani>();
    const std::pair<QString, bool> kokler[] = {
        {u"https://yeni.example"_s, true},
        {u"https://yeni.example:8443/kok"_s, true},
        {u"http://127.0.0.1:9000"_s, true},
        {u"http://localhost:9000"_s, true},
        {u"http://[::1]:9000"_s, true},
        {u"http://yeni.example"_s, false},
        {u"http://127.0.0.1.example"_s, false},
        {u"https://"_s, false},
        {u"https:///yol"_s, false},
        {u"HTTPS://yeni.example"_s, false},
        {u"ftp://yeni.example"_s, false},
        {u"yeni.example"_s, false},
        {QString(), false},
    };
    for (const auto& [kok, kabul] : kokler) {
        // Starts each round from the old root again, so that a root accepted earlier cannot hide a
        // wrong result.
        auto ayarlar = **model.ayarlar;
        ayarlar.apiKoku = QUrl(eskiKok);
        model.ayarlar.ata(ayarlar);
        dondur();
        EXPECT_EQ(kokYaz(kok), kabul ? kok : eskiKok);
        EXPECT_EQ((*model.ayarlar)->apiKoku, QUrl(kabul ? kok : eskiKok)) << kok.toStdString();
    }
}

TEST_F(AyarlarEkraniTesti, NothingIsStoredBeforeTheSettingsAreRead)
{
    ac<AyarlarEkrani>();
    // No value means that the settings have not been read. Input must then be undone in the page
    // and never reach the services, where it could overwrite what is stored.
    model.ayarlar.ata(std::nullopt);
    dondur();
    EXPECT_EQ(kokYaz(u"https://yeni.example"_s), QString());
    anahtarBul(bildirim)->click();
    dondur();
    EXPECT_TRUE(anahtarBul(bildirim)->isChecked());
    EXPECT_TRUE(servisler.istekler.isEmpty());
}

TEST_F(AyarlarEkraniTesti, SettingsThatCannotBeSavedAreToldAndHoldForThisRun)
{
    ac<AyarlarEkrani>();
    servisler.kayitHatasi = KovenarHatasi(u"DISK"_s, u"Ayarlar kaydedilemedi."_s, 500);
    anahtarBul(bildirim)->click();
    dondur();
    EXPECT_EQ(*model.hataIletisi, u"Ayarlar kaydedilemedi."_s);
    // Only the saving failed: the model keeps the new value, and the switch agrees with it.
    EXPECT_FALSE((*model.ayarlar)->bildirimler);
    EXPECT_FALSE(anahtarBul(bildirim)->isChecked());
}

TEST_F(AyarlarEkraniTesti, TheStartSwitchShowsWhatTheSystemDid)
{
    const QString oturum = u"Oturum açılışında başlat"_s;
    ac<AyarlarEkrani>();
    anahtarBul(oturum)->click();
    dondur();
    EXPECT_TRUE(anahtarBul(oturum)->isChecked());
    EXPECT_TRUE(oturumAcilisindaBasliyorMu());
    anahtarBul(oturum)->click();
    dondur();
    EXPECT_FALSE(oturumAcilisindaBasliyorMu());
    EXPECT_FALSE(oturumAcilisindaBaslatAyarla(false)) << "nothing to remove is no failure";

    // A file in the folder's place.
    const QString yer = klasor.filePath(u"autostart"_s);
    // A file cannot take the name of an existing folder, so the folder goes first. The switch then
    // has nowhere to write its entry and must fall back to off with a message.
    QDir(yer).removeRecursively();
    ASSERT_TRUE(QFile(yer).open(QIODevice::WriteOnly));
    anahtarBul(oturum)->click();
    dondur();
    EXPECT_FALSE(anahtarBul(oturum)->isChecked());
    EXPECT_TRUE(yazilar().contains(u"Oturum açılışı ayarlanamadı: "));
}

TEST_F(AyarlarEkraniTesti, SigningOutIsAskedFirst)
{
    ac<AyarlarEkrani>();
    const auto yanitla = [this](const QString& yanit) {
        bas(u"Hesaptan çık…"_s);
        auto* soru = pencere->findChild<SayfaPenceresi*>();
        ASSERT_TRUE(soru);
        dugme(yanit, soru)->click();
        dondur();
        // Moves the fake clock by one second, which must be enough for signing out to finish even
        // if the signing station stays silent.
        saat.ilerlet(1000);
        dondur();
    };
    yanitla(u"Vazgeç"_s);
    EXPECT_TRUE(*model.hesap);
    // Also where the office's station does not answer.
    model.eimza.ata(EimzaBilgisi{.ortakIstemci = true});
    onizleme.kaynakServisleri.ortakImzaPortu.durumGelince.emplace();
    yanitla(u"Çıkış yap"_s);
    EXPECT_FALSE(*model.hesap);
    EXPECT_TRUE(dugme(u"Hesabımla giriş yap"_s));
}
