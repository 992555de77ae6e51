#pragma once

#include "Kovenar/Model/Sayfa.h"
#include "Kovenar/Servisler/HesapGorunumu.h"
#include "KovenarTemel/Dosya/Klasorler.h"

#include <QSettings>

namespace kovenar::arayuz {

// What the interface remembers of the user on this computer. A value of another kind counts as missing.
class KullaniciTercihleri
{
public:
    explicit KullaniciTercihleri(const QString& klasor = veriKlasoru());

    QString klasor() const;

    bool acikMi(const QString& anahtar, bool yoksa = false) const;
    std::optional<QString> metin(const QString& anahtar) const;
    std::optional<qint64> tamsayi(const QString& anahtar) const;
    QStringList liste(const QString& anahtar) const;

    // On the disk when it returns.
    void yaz(const QString& anahtar, const QVariant& deger);
    void sil(const QString& anahtar);

    // The account that was last signed in: shown until the server has answered.
    std::optional<HesapGorunumu> sonHesap() const;
    void sonHesapYaz(const std::optional<HesapGorunumu>& hesap);
    QSet<SihirbazAdimi> atlananAdimlar() const;
    void atlananAdimlariYaz(const QSet<SihirbazAdimi>& adimlar);

private:
    QSettings ayarlar_;
};

namespace TercihAnahtari {
inline const QString bildirimler = u"bildirimler"_s;
inline const QString gorunum = u"gorunum"_s;
inline const QString sihirbazTamamlandi = u"sihirbazTamamlandi"_s;
inline const QString sonGorulenYetki = u"ortakYetki.sonGorulenBekleyen"_s;
} // namespace TercihAnahtari

} // namespace kovenar::arayuz
