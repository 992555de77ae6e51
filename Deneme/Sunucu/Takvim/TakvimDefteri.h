#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar {
class SaatPortu;
}

namespace kovenar::deneme {

// The server's calendars, events and feed. It refuses with a KovenarHatasi, also a scope that does not fit
// the event.
class TakvimDefteri
{
public:
    using Kapsam = std::optional<EtkinlikKapsami>;

    explicit TakvimDefteri(const SaatPortu& saat);

    TakvimListesi liste() const;
    Takvim takvimOlustur(QString ad, QString renk);
    Takvim takvimGuncelle(QString id, TakvimDegisikligi degisiklik);
    void takvimSil(QString id);

    QList<TakvimOrnegi> ornekler(qint64 bas, qint64 son, bool tatil) const;
    QList<TakvimEtkinligi> ara(QString sorgu) const;
    TakvimEtkinligi etkinlik(QString id) { return bul(id); }
    TakvimEtkinligi olustur(EtkinlikGirdisi girdi);
    void guncelle(QString id, EtkinlikGirdisi girdi, Kapsam kapsam, std::optional<QString> ornek);
    void sil(QString id, Kapsam kapsam, std::optional<QString> ornek);

    TakvimAboneligi abonelik() const { return besleme; }
    // Tells the address, this once.
    TakvimAboneligi abonelikOlustur();
    void abonelikSil() { besleme = {}; }

    QList<Takvim> takvimler;
    QList<TakvimEtkinligi> etkinlikler;
    QList<TakvimEtkinligi> ekTatiller; // beside those with fixed dates
    TakvimAboneligi besleme;

private:
    TakvimEtkinligi& bul(const QString& id);
    TakvimEtkinligi& kapsamiDenetle(const QString& id, Kapsam kapsam, const std::optional<QString>& ornek);
    TakvimEtkinligi etkinlikYap(const EtkinlikGirdisi& girdi);
    void seriyiKes(TakvimEtkinligi& seri, const QString& gun);

    const SaatPortu& saat_;
    int sonKimlik_ = 0;
};

} // namespace kovenar::deneme
