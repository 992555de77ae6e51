#pragma once

#include "Deneme/Site/SahteSite.h"
#include "KovenarAlan/Tebligat/Tebligat.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::deneme {

// The stand-in of UETS: logs in by the form or by a signed challenge, and has one inbox with every read
// state. Opening a notification serves it, for good.
class SahteUets final : public SahteSite
{
public:
    struct Tebligat
    {
        QString id;
        QString gonderen;
        QString konu;
        qint64 gelis = 0;
        // One of the service's event codes; empty when it does not tell.
        QString durum;
        std::optional<qint64> okunma = {};

        // As the maker's server would have saved it.
        kovenar::Tebligat kayit() const;
    };

    explicit SahteUets(SaatPortu& saat);

    void sifirla() override;
    // A new unread one; gives its identifier.
    QString tebligatEkle(const QString& gonderen, const QString& konu);
    // Newest first.
    const QList<Tebligat>& kutu() const { return kutu_; }
    static QByteArray parca(const Tebligat& tebligat, const QString& parcaId);

private:
    HTTPYaniti yanitla(const Cagri& cagri) override;
    HTTPYaniti sina(const QString& kimlik);
    HTTPYaniti imzaylaGir(const JSONDegeri& govde);
    HTTPYaniti listele(const QMap<QString, QString>& sorgu) const;
    HTTPYaniti tebligatYaniti(const Cagri& cagri);
    HTTPYaniti ac(Tebligat& tebligat);
    qsizetype okunmamis() const;
    void kutuyuDoldur();

    SaatPortu& saat_;
    QList<Tebligat> kutu_;
    // Each is good once.
    QMap<QString, QByteArray> sinamalar_;
};

} // namespace kovenar::deneme
