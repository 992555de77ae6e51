#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QMap>

#include <exception>

namespace kovenar {

// The one error of the program's own modules: a stable code, a message for the user, and the status with
// which the local API answers it.
class KovenarHatasi : public std::exception
{
public:
    KovenarHatasi(QString kodu, QString iletisi, int httpDurumu, QMap<QString, QString> ayrintisi = {});

    const char* what() const noexcept override { return ne_.constData(); }
    QString description() const { return kod + u": "_s + ileti; }
    bool operator==(const KovenarHatasi& diger) const;

    QString kod;
    QString ileti;
    int httpDurum;
    QMap<QString, QString> ayrinti;

private:
    QByteArray ne_;
};

// Codes that more than one module writes or tests.
namespace HataKodlari {
inline const QString eimzaKartYok = u"EIMZA_KART_YOK"_s;
inline const QString adaletEimzaKapali = u"ADALET_EIMZA_KAPALI"_s;
inline const QString pinZamanAsimi = u"PIN_ZAMAN_ASIMI"_s;
inline const QString pinIptal = u"PIN_IPTAL"_s;
inline const QString eimzaSurucuMimari = u"EIMZA_SURUCU_MIMARI"_s;
inline const QString hazirDegil = u"HAZIR_DEGIL"_s;
inline const QString hesapYok = u"HESAP_YOK"_s;
inline const QString hesapIptal = u"HESAP_IPTAL"_s;
inline const QString portDolu = u"PORT_DOLU"_s;
inline const QString mcpYazmaYasak = u"MCP_YAZMA_YASAK"_s;
inline const QString istemciAyrildi = u"ISTEMCI_AYRILDI"_s;
} // namespace HataKodlari

} // namespace kovenar
