#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarTemel/Bellek.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/KapiGunlugu.h"

#include <QApplication>
#include <QDir>
#include <QLibraryInfo>
#include <QMessageBox>
#include <QPushButton>
#include <QStandardPaths>
#include <QStorageInfo>
#include <QTranslator>

#include <clocale>

#include <sys/resource.h>

// Has to stand outside every namespace.
static void kaynagiHazirla()
{
    Q_INIT_RESOURCE(kurulum);
}

namespace kovenar::arayuz {

namespace {

// Qt's Turkish texts have the file dialog's "Folder" only under the class that used to ask for it.
class QtCevirisi final : public QTranslator
{
public:
    using QTranslator::QTranslator;
    QString translate(const char* baglam, const char* metin, const char* ayrim, int adet) const override
    {
        const bool tasindi = qstrcmp(baglam, "QAbstractFileIconProvider") == 0;
        return QTranslator::translate(tasindi ? "QFileDialog" : baglam, metin, ayrim, adet);
    }
};

void diliKur(QApplication& uygulama)
{
    // Under the user's locale the C library reads "1.5" as 1 and takes "I" and "i" for different letters:
    // card drivers and other libraries depend on both.
    std::setlocale(LC_NUMERIC, "C");
    std::setlocale(LC_CTYPE, "C.UTF-8");
    QLocale::setDefault(QLocale(QLocale::Turkish, QLocale::Turkey));
    auto* ceviri = new QtCevirisi(&uygulama);
    if (ceviri->load(u"qtbase_tr"_s, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        QApplication::installTranslator(ceviri);
}

int baslayamadi(const QString& neden)
{
    QMessageBox kutu(QMessageBox::Critical, u"Kovenar"_s, {}, QMessageBox::Ok);
    kutu.setTextFormat(Qt::PlainText);
    kutu.setText(neden);
    kutu.exec();
    return 1;
}

bool diskDolu(QString klasor)
{
    while (!QFileInfo::exists(klasor))
        klasor = QFileInfo(klasor).path();
    const QStorageInfo disk(klasor);
    return disk.isValid() && disk.bytesAvailable() < 4'096;
}

bool buradaAcilsinMi(const QString& bilgisayar)
{
    QMessageBox kutu(QMessageBox::Question, u"Kovenar"_s, {});
    kutu.setTextFormat(Qt::PlainText);
    kutu.setText(
        u"Kovenar'ın verileri “%1” adlı bilgisayarda açık görünüyor. Klasör oradan kopyalandıysa burada "
        u"açabilirsiniz. İki bilgisayar aynı klasörü kullanıyorsa önce oradaki Kovenar'dan çıkın: aynı anda "
        u"yazarlarsa verileriniz bozulur."_s.arg(bilgisayar));
    const QAbstractButton* ac = kutu.addButton(u"Burada aç"_s, QMessageBox::AcceptRole);
    kutu.setDefaultButton(kutu.addButton(u"Vazgeç"_s, QMessageBox::RejectRole));
    kutu.exec();
    return kutu.clickedButton() == ac;
}

// The memory holds PINs and keys. At a limit of 0 a program that collects crashes would still be given it.
void bellegiDiskeYazdirma()
{
    const rlimit sinir{1, 1};
    ::setrlimit(RLIMIT_CORE, &sinir);
}

// They go into the diagnostic log too. That there is no GL, which Qt and the browser engine each report, is
// meant to be so.
void uyarilariDinle()
{
    static const QtMessageHandler olagan =
        qInstallMessageHandler([](QtMsgType duzey, const QMessageLogContext& yer, const QString& ileti) {
            if (ileti.contains(u"neither GLX nor EGL") || ileti.startsWith(u"No suitable graphics backend"))
                return;
            olagan(duzey, yer, ileti);
            if (duzey == QtWarningMsg || duzey == QtCriticalMsg)
                uyariKaydet(ileti);
        });
}

// What Qt reads once, as it starts, where the user hasn't set it.
QList<const char*> qtAyarlariniVer()
{
    QList<const char*> verilenler;
    const auto ver = [&verilenler](const char* ad, const char* deger) {
        if (qEnvironmentVariableIsSet(ad))
            return;
        qputenv(ad, deger);
        verilenler << ad;
    };
    // Under X that would load the whole GL stack, as large as the rest of the program, and nothing here needs
    // it.
    ver("QT_XCB_GL_INTEGRATION", "none");
    // Also in a Wayland session: without X no click on a notification or a link brings a window forward, and
    // nothing tells where the panels are or that the session ends.
    ver("QT_QPA_PLATFORM", "xcb;wayland");
    // Where Plasma has no part for this version of Qt, the file dialog would be without places and icons.
    const bool plasma = qgetenv("XDG_CURRENT_DESKTOP").split(':').contains("KDE");
    const QDir temalar(QLibraryInfo::path(QLibraryInfo::PluginsPath) + u"/platformthemes"_s);
    if (plasma && temalar.entryList({u"KDEPlasma*"_s}).isEmpty())
        ver("QT_QPA_PLATFORMTHEME", "gtk3");
    return verilenler;
}

void gorunumuKur(KullaniciTercihleri& tercihler)
{
    const auto tercih = hamdan<GorunumTercihi>(tercihler.metin(TercihAnahtari::gorunum).value_or(QString()));
    Tema::kur(tercih.value_or(GorunumTercihi::sistem));
    QObject::connect(&Tema::tek(), &Tema::tercihDegisti, &Tema::tek(), [&tercihler](GorunumTercihi yeni) {
        tercihler.yaz(TercihAnahtari::gorunum, hamDeger(yeni));
    });
}

} // namespace

int kovenariCalistir(int argc, char** argv, const ProgramSurumu& surum, const KokFabrikasi& kokYap)
{
    bellekKur();
    bellegiDiskeYazdirma();
    // The browser engine that portal pages load later needs it.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    uyarilariDinle();
    const auto ayarlar = qtAyarlariniVer();
    QApplication uygulama(argc, argv);
    // The programs that this one starts must not inherit them.
    for (const char* ayar : ayarlar)
        qunsetenv(ayar);
    QCoreApplication::setApplicationName(u"Kovenar"_s);
    surumuKur(surum);
    QGuiApplication::setApplicationDisplayName(u"Kovenar"_s);
    QGuiApplication::setDesktopFileName(u"kovenar"_s);
    QApplication::setQuitOnLastWindowClosed(false);
    // Otherwise the first QEventLoopLocker that any library lets go of ends the program.
    QCoreApplication::setQuitLockEnabled(false);
    diliKur(uygulama);

    kullaniciKlasorleriniKapat();
    TekOrnek tek(veriKlasoru(), QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation));
    const auto istek = AcilisIstegi::oku(QCoreApplication::arguments().sliced(1));
    auto sonuc = tek.basla(istek);
    if (sonuc == TekOrnek::Sonuc::baskaBilgisayarda && buradaAcilsinMi(tek.kilitleyen()) &&
        tek.kilidiKaldir())
        sonuc = tek.basla(istek);
    switch (sonuc) {
    case TekOrnek::Sonuc::ilk:
        break;
    case TekOrnek::Sonuc::devredildi:
        return 0;
    case TekOrnek::Sonuc::baskaBilgisayarda:
        return 1;
    case TekOrnek::Sonuc::yanitYok:
        return baslayamadi(u"Kovenar zaten açık ama yanıt vermiyor. Kapatıp yeniden açın."_s);
    case TekOrnek::Sonuc::yazilamadi:
        return baslayamadi(u"Kovenar başlatılamadı: "_s +
                           (diskDolu(veriKlasoru()) ? u"diskte yer kalmamış."_s
                                                    : veriKlasoru() + u" klasörüne yazılamıyor."_s));
    }

    KullaniciTercihleri tercihler;
    gorunumuKur(tercihler);
    kaynagiHazirla();
    QApplication::setWindowIcon(QIcon(u":/kurulum/kovenar.svg"_s));
    const auto kok = kokYap(tercihler);
    KovenarUygulamasi kovenar(*kok, tercihler);
    QObject::connect(&tek, &TekOrnek::istekGeldi, &kovenar, &KovenarUygulamasi::isle);
    kovenar.gizlenince = [&tek] {
        tek.dinlemeyiBirak();
        UygulamaTemsilcisi::bekciyiKur();
    };
    kovenar.temsilci().sistemiDinle();
    kovenar.baslat(istek);
    kovenar.guncellemeleriKur(surum);
    return QApplication::exec();
}

} // namespace kovenar::arayuz
