#include "Kovenar/Sayfalar/Belge/OnizlenenEvrak.h"

#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "Kovenar/Sayfalar/Belge/SayfaKaynagi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"

#include <QDir>
#include <QLoggingCategory>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

Q_LOGGING_CATEGORY(evrakGunlugu, "kovenar.evrak")

// Not in the temporary folder, which all users of the computer share.
QString kopyaKlasoru()
{
    return durumKlasoru() + u"/Kovenar-Evrak"_s;
}

std::shared_ptr<const OnizlenenEvrak> oku(OnizlenenEvrak evrak)
{
    const QByteArray& veri = evrak.belge.veri;
    evrak.icerikTuru = uyap::UdfOkuyucu::gorselTuru(veri);
    if (evrak.icerikTuru == u"zip"_s)
        evrak.udfMetni = uyap::UdfOkuyucu::duzMetin(veri);
    else if (evrak.icerikTuru)
        evrak.sayfalar = SayfaKaynagi::ac(veri, *evrak.icerikTuru);
    if (evrak.udfMetni) {
        evrak.udfBelge = uyap::UdfBelgeOkuyucu::okuUdf(veri);
        evrak.imzali = UdfDosyasi::imzaliMi(veri);
    } else if (!evrak.sayfalar) {
        // Without its name, which may be a client's.
        qCInfo(evrakGunlugu).nospace()
            << "önizlenemeyen evrak: uzanti=" << dosyaUzantisi(evrak.belge.ad) << " mime=" << evrak.belge.mime
            << " boyut=" << veri.size() << " tur=" << evrak.icerikTuru.value_or(u"-"_s)
            << " bas=" << onaltilikYaz(veri.left(8));
    }
    return std::make_shared<const OnizlenenEvrak>(std::move(evrak));
}

} // namespace

Gorev<std::shared_ptr<const OnizlenenEvrak>> OnizlenenEvrak::hazirla(VatandasBelgesi belge, QString baslik,
                                                                     QString altBaslik)
{
    const OnizlenenEvrak evrak{std::move(belge), baslik.isEmpty() ? u"Evrak"_s : baslik, altBaslik};
    return arkaPlanda([evrak] { return oku(evrak); });
}

QString OnizlenenEvrak::dosyaAdi() const
{
    QString ad = dosyaAdiTemizle(QString(belge.ad).replace(u'/', u'-').replace(u':', u'-'));
    if (ad.isEmpty())
        ad = u"evrak"_s;
    if (!icerikTuru)
        return ad;
    const QString uzanti = udfMetni ? u"udf"_s : *icerikTuru == "jpeg"_L1 ? u"jpg"_s : *icerikTuru;
    return dosyaUzantisi(ad).toLower() == uzanti ? ad : ad + u'.' + uzanti;
}

QString OnizlenenEvrak::kopyaYaz() const
{
    const QString klasor = kopyaKlasoru() + u'/' + QUuid::createUuid().toString(QUuid::WithoutBraces);
    // A folder that could not be made fails the write.
    klasorHazirla(klasor);
    return yeniDosyaYaz(klasor, dosyaAdi(), belge.veri);
}

Gorev<void> OnizlenenEvrak::eskiKopyalariSil()
{
    return arkaPlanda([klasor = kopyaKlasoru()] { QDir(klasor).removeRecursively(); });
}

} // namespace kovenar::arayuz
