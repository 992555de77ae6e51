#include "Kovenar/Ayarlar/OturumAcilisi.h"

#include "KovenarTemel/AtomikYazici.h"

#include <QCoreApplication>
#include <QFile>
#include <QStandardPaths>

#include <system_error>

namespace kovenar::arayuz {

namespace {

QString dosya()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
           u"/autostart/kovenar.desktop"_s;
}

// The program's path as the desktop's start files quote it.
QString komut()
{
    QString kacisli;
    for (const QChar harf : QCoreApplication::applicationFilePath()) {
        if (u"\"`$\\"_s.contains(harf))
            kacisli += u"\\\\"_s;
        kacisli += harf == u'\\' ? u"\\\\"_s : harf == u'%' ? u"%%"_s : QString(harf);
    }
    return u'"' + kacisli + u'"';
}

} // namespace

bool oturumAcilisindaBasliyorMu()
{
    QFile giris(dosya());
    if (!giris.open(QIODevice::ReadOnly))
        return false;
    // How desktops switch an entry off.
    const QByteArray icerik = giris.readAll();
    return !icerik.contains("\nHidden=true") && !icerik.contains("\nX-GNOME-Autostart-enabled=false");
}

std::optional<QString> oturumAcilisindaBaslatAyarla(bool acik)
{
    QFile giris(dosya());
    try {
        if (acik)
            AtomikYazici::yaz(
                u"[Desktop Entry]\nType=Application\nName=Kovenar\nIcon=kovenar\nExec=%1\n"_s.arg(komut())
                    .toUtf8(),
                giris.fileName());
        else if (giris.exists() && !giris.remove())
            return u"Oturum açılışı ayarlanamadı: "_s + giris.errorString();
    } catch (const std::system_error& hata) {
        return u"Oturum açılışı ayarlanamadı: "_s + QString::fromLocal8Bit(hata.code().message());
    }
    return std::nullopt;
}

} // namespace kovenar::arayuz
