/*
 * Describes a case in one line, and compares cases and document types regardless of the session or
 * the spelling.
 */
#include "KovenarAlan/Taslak/Gonderim.h"

#include "KovenarAlan/Taslak/EsasNo.h"

#include <QStringList>

namespace kovenar {

QString DogrulanmisDosya::tanim() const
{
    QStringList parcalar{birimAdi, dosyaNo, dosyaTur, kapali ? u"KAPALI dosya"_s : QString()};
    parcalar.removeAll(QString());
    return parcalar.join(u" · "_s);
}

bool DogrulanmisDosya::ayniMi(const DogrulanmisDosya& diger) const
{
    // The copy takes over the three members tied to a log-in, so the defaulted comparison judges
    // the rest.
    DogrulanmisDosya kimliksiz = diger;
    kimliksiz.dosyaId = dosyaId;
    kimliksiz.oturum = oturum;
    kimliksiz.sahip = sahip;
    return *this == kimliksiz;
}

bool SecilebilirTur::adiMi(const QString& ad) const
{
    return normalBicim(aciklama) == normalBicim(ad);
}

} // namespace kovenar
