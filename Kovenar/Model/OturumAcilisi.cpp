#include "Kovenar/Model/OturumAcilisi.h"

#include "KovenarHizmetler/Guncelleme/KurulumKlasoru.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"

#include <QCoreApplication>
#include <QFile>
#include <QRegularExpression>
#include <QStandardPaths>

#include <system_error>

namespace kovenar::arayuz {

namespace {

QString girdiDosyasi()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
           u"/autostart/kovenar.desktop"_s;
}

// Installed programs are found by their name; others by their path, quoted as desktop entries ask for it.
QString komut()
{
    if (!QStandardPaths::findExecutable(u"kovenar"_s).isEmpty())
        return u"kovenar"_s;
    QString yol = QCoreApplication::applicationFilePath();
    // The folder of this version goes with the next update.
    if (const auto kurulum = hizmet::KurulumKlasoru::bul(yol))
        yol = kurulum->program();
    yol.replace(QRegularExpression(uR"((["`$\\]))"_s), uR"(\\1)"_s);
    yol.replace(u"\\"_s, u"\\\\"_s).replace(u"%"_s, u"%%"_s);
    return u'"' + yol + u'"';
}

} // namespace

bool oturumAcilisindaBasliyorMu()
{
    QFile dosya(girdiDosyasi());
    if (!dosya.open(QIODevice::ReadOnly))
        return false;
    // Desktops switch an entry off in place.
    const QByteArray girdi = dosya.readAll();
    return !girdi.contains("\nHidden=true") && !girdi.contains("\nX-GNOME-Autostart-enabled=false");
}

std::optional<QString> oturumAcilisindaBaslatAyarla(bool acik)
{
    const QString hataBasi = u"Oturum açılışı ayarlanamadı: "_s;
    QFile dosya(girdiDosyasi());
    if (!acik)
        return !dosya.exists() || dosya.remove() ? std::nullopt
                                                 : std::optional(hataBasi + dosya.errorString());
    const QString girdi = u"[Desktop Entry]\nType=Application\nName=Kovenar\nIcon=kovenar\nExec="_s +
                          komut() + u"\nStartupNotify=false\n"_s;
    try {
        AtomikYazici::yaz(girdi.toUtf8(), dosya.fileName());
    } catch (const std::system_error& hata) {
        return hataBasi + QString::fromLocal8Bit(hata.code().message().c_str());
    }
    return std::nullopt;
}

void oturumAcilisiniOnar()
{
    QFile dosya(girdiDosyasi());
    if (!oturumAcilisindaBasliyorMu() || !dosya.open(QIODevice::ReadOnly))
        return;
    // As written here; what the user wrote may take options.
    static const QRegularExpression program(uR"-(\nExec=(?|"([^"\\%]+)"|(kovenar))\n)-"_s);
    const auto bulunan = program.match(QString::fromUtf8(dosya.readAll()));
    if (bulunan.hasMatch() && QStandardPaths::findExecutable(bulunan.captured(1)).isEmpty())
        oturumAcilisindaBaslatAyarla(true);
}

} // namespace kovenar::arayuz
