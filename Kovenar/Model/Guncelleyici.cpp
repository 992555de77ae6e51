#include "Kovenar/Model/Guncelleyici.h"

#include <QCoreApplication>
#include <QVariant>

namespace kovenar::arayuz {

bool Guncelleyici::baslat()
{
    hata_ = u"Güncelleme denetimi başlatılamadı: Kovenar bu bilgisayarda sistemin paket yöneticisiyle "
            "güncellenir."_s;
    Q_EMIT degisti();
    return false;
}

void Guncelleyici::guncelle()
{
    if (guncellemeHazir())
        simdiKur();
    else if (baslat())
        kullaniciDenetimi();
}

namespace {

constexpr auto yapimOzelligi = "yapimNo";

QString bilinenYaDaSoru(const QString& deger)
{
    return deger.isEmpty() ? u"?"_s : deger;
}

} // namespace

void surumuKur(const ProgramSurumu& surum)
{
    QCoreApplication::setApplicationVersion(surum.surum);
    qApp->setProperty(yapimOzelligi, surum.yapimNo);
}

QString uygulamaSurumu()
{
    return bilinenYaDaSoru(QCoreApplication::applicationVersion());
}

QString surumEtiketi()
{
    return u"%1 (%2)"_s.arg(uygulamaSurumu(), bilinenYaDaSoru(qApp->property(yapimOzelligi).toString()));
}

} // namespace kovenar::arayuz
