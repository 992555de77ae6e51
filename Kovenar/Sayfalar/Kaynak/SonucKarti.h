#pragma once

#include "Kovenar/Kit/Parca/SecilirSatir.h"

namespace kovenar::arayuz {

// The hits of a search as a card of rows. The arrow keys open the next one; the context menu copies a row's
// title.
class SonucKarti : public QWidget
{
    Q_OBJECT
public:
    struct Satir
    {
        QString id;
        QString baslik;
        QString altSatir;
        QString ozet; // hits between <m> and </m>
        std::optional<QString> benzerlik = {};
    };

    SonucKarti(const QList<Satir>& satirlar, const QString& kopyaYazisi);

    void seciliAyarla(const std::optional<QString>& id);

Q_SIGNALS:
    void secildi(const QString& id);

protected:
    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    SecilirSatir* satirYap(const Satir& satir, const QString& kopyaYazisi);
    void git(qsizetype sira);

    QStringList kimlikler_;
    QList<SecilirSatir*> satirlar_;
};

} // namespace kovenar::arayuz
