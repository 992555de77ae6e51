#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QMap>

namespace kovenar::ornekler {

// The sample agent's notifications: the server's copy, its synchronisation, and a UETS box.
class OnizlemeTebligatlari
{
public:
    explicit OnizlemeTebligatlari(SaatPortu& saat);

    UetsOturumu oturum;
    // What a log-in with the card answers.
    UetsOturumu girisSonucu{UetsOturumu::Durum::bagli};
    bool uyapBagli = false;
    QList<UetsTebligati> kutu;
    QList<Tebligat> kayitlilar;
    EsitlemeDurumu esitleme;

    // Every call, as its name below with its identifier; how long one takes, and how it fails.
    QStringList cagrilar;
    QMap<QString, qint64> gecikmeler;
    QMap<QString, KovenarHatasi> hatalar;

    Gorev<QList<Tebligat>> kayitli();
    Gorev<EsitlemeDurumu> esitlemeDurumu();
    Gorev<void> esitlemeAyari(bool acik);
    Gorev<EsitlemeSonucu> esitle();
    Gorev<UetsOturumu> durum();
    // `ad`: "pencere", "eimza", "oto" or "kes".
    Gorev<UetsOturumu> oturumDegistir(QString ad, UetsOturumu yeni);
    Gorev<UetsGelenKutusu> listele();
    Gorev<UetsTebligatDetayi> ac(QString id, bool onay);
    Gorev<QList<UetsDelilOlayi>> deliller(QString id);
    Gorev<UetsParcaIcerigi> indir(QString id);

private:
    Gorev<void> cagri(QString ad);
    UetsTebligati& bul(const QString& id);

    SaatPortu& saat_;
};

} // namespace kovenar::ornekler
