#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar::imza {

// The routes of the station's protocol.
namespace OrtakYollar {
inline const QString merhaba = u"/ortak/merhaba"_s;
inline const QString eslestirBasla = u"/ortak/eslestir-basla"_s;
inline const QString eslestir = u"/ortak/eslestir"_s;
inline const QString istek = u"/ortak/istek"_s;
// These travel only inside the sealed channel.
inline const QString uzakDurum = u"/ortak/uzak-durum"_s;
inline const QString sira = u"/ortak/sira"_s;
inline const QString siraIptal = u"/ortak/sira/iptal"_s;
inline const QString uyapPencere = u"/ortak/uyap-pencere"_s;
inline const QString uyapGirisImzasi = u"/ortak/uyap-giris-imza"_s;
} // namespace OrtakYollar

constexpr qint64 ortakVarsayilanPort = 7711;
constexpr qint64 ortakGovdeSiniri = qint64(96) << 20;

// A message from another computer: a few short members and perhaps an envelope, which may be very large and
// is left where it came.
class OrtakIleti
{
public:
    // No bytes, and JSON that is no object, have no members. Throws ORTAK_BUYUK and ORTAK_ZARF.
    static OrtakIleti govdeCoz(QByteArray govde);
    // A value takes many times the bytes of its text: whether JSON has more of them than anyone needs.
    static bool kalabalik(QByteArrayView json, qsizetype enCok);

    // Not for "t".
    const JSONDegeri& operator[](QStringView anahtar) const { return uyeler_[anahtar]; }
    bool zarfli() const { return t_ && uyeler_[u"n"].metinDegeri(); }
    // See OrtakKripto::ac.
    QByteArray ac(QByteArrayView anahtar, const QString& ek) const;

private:
    bool zarfiAyir(const QByteArray& govde);

    JSONDegeri uyeler_;
    QByteArray tampon_;
    std::optional<QByteArrayView> t_; // in tampon_
};

} // namespace kovenar::imza
