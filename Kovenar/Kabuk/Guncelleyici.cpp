/*
 * Reports that updates come through the system's package manager: starting the check sets an
 * error, signals the change and returns false. It also supplies the version texts, with a question
 * mark for an unset part.
 */
#include "Kovenar/Kabuk/Guncelleyici.h"

#include <QCoreApplication>

namespace kovenar::arayuz {

bool Guncelleyici::baslat()
{
    hata_ = u"Güncelleme denetimi başlatılamadı: Kovenar bu bilgisayarda sistemin paket yöneticisiyle "
            "güncellenir."_s;
    Q_EMIT degisti();
    return false;
}

QString uygulamaSurumu()
{
    const QString surum = QCoreApplication::applicationVersion();
    return surum.isEmpty() ? u"?"_s : surum;
}

QString surumEtiketi()
{
#ifdef KOVENAR_YAPIM_NO
    const QString yapim = QStringLiteral(KOVENAR_YAPIM_NO);
#else
    const QString yapim = u"?"_s;
#endif
    // Version 1.2 without a build number gives "1.2 (?)".
    return u"%1 (%2)"_s.arg(uygulamaSurumu(), yapim);
}

} // namespace kovenar::arayuz
