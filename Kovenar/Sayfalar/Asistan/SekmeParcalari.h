#pragma once

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarModeli.h"

#include <QUrl>

// What the tabs of the advanced settings are built of.

namespace kovenar::arayuz {

// Shows what `ciz` makes of the state, anew whenever `ozu` of the state has changed. Null takes no room.
template <class O, class F>
QWidget* izleyen(GelismisAyarlarModeli& model, O ozu, F ciz)
{
    auto* bolge = new Bolge;
    const auto goster = [bolge, &model, ciz] {
        const Oge icerik = ciz(model.durum());
        bolge->goster(dikey(0, {icerik}));
        if (icerik.bos() || bolge->parentWidget())
            bolge->setVisible(!icerik.bos());
    };
    goster();
    QObject::connect(&model, &DegisenModel::degisti, bolge,
                     [&model, ozu, goster, son = ozu(model.durum())]() mutable {
                         if (const auto yeni = ozu(model.durum()); std::exchange(son, yeni) != yeni)
                             goster();
                     });
    return bolge;
}

// One thing read from the server, whose buttons wait while a change runs. What could not be read is its error
// alone.
template <class T, class F>
QWidget* okunan(GelismisAyarlarModeli& model, Yukleme<T> GelismisAyarlar::*alan, const QString& beklemeMetni,
                F ciz)
{
    return izleyen(
        model, [alan](const GelismisAyarlar& d) { return std::pair(d.*alan, d.mesgul.has_value()); },
        [&model, alan, beklemeMetni, ciz](const GelismisAyarlar& d) -> Oge {
            const Yukleme<T>& yukleme = d.*alan;
            if (yukleme.deger())
                return ciz(*yukleme.deger());
            if (yukleme.durum() != Yukleme<T>::Durum::hata)
                return yukleniyorSatiri(beklemeMetni);
            return panelHataGorunumu(yukleme.ileti(), [&model] { model.yukle(model.durum().sekme); });
        });
}

QWidget* bolumIletisi(GelismisAyarlarModeli& model, GelismisAyarlar::Bolum bolum);
QLayout* adim(const QString& baslik, const QList<Oge>& icerik, const QString& ek = {});
// Rows with a hairline above, between and below them.
QLayout* cerceveliListe(const QList<Oge>& satirlar);
// Ends a row of such a list; `ad` is what it removes. The action is handed the button.
QWidget* kaldirDugmesi(const GelismisAyarlarModeli& model, const QString& yazi, const QString& ad,
                       std::function<void(QWidget*)> eylem);
// "dd.MM.yyyy HH:mm", or a dash.
QString zamanMetni(const std::optional<JSONDegeri>& zaman);
QUrl altAdres(QUrl kok, QString yol);

} // namespace kovenar::arayuz
