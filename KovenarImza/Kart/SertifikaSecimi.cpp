#include "KovenarImza/Kart/SertifikaSecimi.h"

#include "KovenarImza/Cades/X509Ayrintisi.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::imza {

namespace {

bool kullanilabilir(const KartSertifikasi& sertifika)
{
    return sertifika.bilgi.valid.value_or(true) && !sertifika.bilgi.isCa;
}

} // namespace

QList<KartSertifikasi> SertifikaSecimi::imzaSertifikalari(const QList<KartSertifikasi>& sertifikalar)
{
    QList<KartSertifikasi> liste;
    std::copy_if(sertifikalar.begin(), sertifikalar.end(), std::back_inserter(liste),
                 [](const auto& s) { return kullanilabilir(s) && s.bilgi.nonRepudiation; });
    return liste;
}

std::optional<KartSertifikasi> SertifikaSecimi::sec(const QList<KartSertifikasi>& sertifikalar)
{
    if (sertifikalar.isEmpty())
        return std::nullopt;
    const KartSertifikasi* secilen = nullptr;
    int enIyi = 0;
    for (const KartSertifikasi& s : sertifikalar) {
        const int puan = !kullanilabilir(s)         ? 0
                         : s.bilgi.nonRepudiation   ? 3
                         : s.bilgi.digitalSignature ? 2
                                                    : 1;
        if (puan > enIyi) {
            secilen = &s;
            enIyi = puan;
        }
    }
    return secilen ? *secilen : sertifikalar.first();
}

QList<QByteArray> SertifikaSecimi::zincirSertifikalari(const QList<KartSertifikasi>& sertifikalar,
                                                       const KartSertifikasi& imzaci)
{
    QList<QByteArray> liste;
    for (const KartSertifikasi& s : sertifikalar) {
        if (s.id != imzaci.id && s.bilgi.isCa)
            liste.append(s.der);
    }
    return liste;
}

Sahip tcKimlikCikar(const QByteArray& sertifikaDer)
{
    QList<X509Ayrintisi::Oznitelik> konu;
    try {
        konu = X509Ayrintisi::oku(sertifikaDer).konu;
    } catch (const std::exception&) {
        return std::nullopt;
    }
    QString rakamlar = X509Ayrintisi::oidDegeri(konu, u"2.5.4.5").value_or(QString());
    rakamlar.removeIf([](QChar c) { return c < u'0' || c > u'9'; });
    if (rakamlar.size() >= 11)
        return rakamlar.left(11);

    QStringList degerler;
    for (const auto& oznitelik : konu)
        degerler.append(oznitelik.deger);
    static const QRegularExpression onBirHane(u"\\b[0-9]{11}\\b"_s,
                                              QRegularExpression::UseUnicodePropertiesOption);
    const auto eslesme = onBirHane.match(degerler.join(u' '));
    return eslesme.hasMatch() ? std::optional(eslesme.captured()) : std::nullopt;
}

} // namespace kovenar::imza
