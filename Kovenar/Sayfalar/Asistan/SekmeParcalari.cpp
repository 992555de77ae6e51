/*
 * Builds the small pieces that the tabs share: a section's message, a titled step, a framed list,
 * a removal button, and the text of a time or an address. Only the message watches the model; the
 * others are built once from what they are given.
 */
#include "Kovenar/Sayfalar/Asistan/SekmeParcalari.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"
#include "KovenarAlan/Json/JSONOkuma.h"

namespace kovenar::arayuz {

QWidget* bolumIletisi(GelismisAyarlarModeli& model, GelismisAyarlar::Bolum bolum)
{
    // Serves both as the digest that izleyen compares and as the source of the text, so a message
    // in another section causes no redraw here.
    const auto iletisi = [bolum](const GelismisAyarlar& d) { return d.iletiler.value(bolum); };
    return izleyen(model, iletisi, [&model, bolum, iletisi](const GelismisAyarlar& d) -> Oge {
        const BolumMesaji ileti = iletisi(d);
        if (ileti.metin.isEmpty())
            return nullptr;
        return notKutusu(ileti.tur == BolumMesaji::Tur::tamam ? NotKutusu::Tur::tamam : NotKutusu::Tur::hata,
                         ileti.metin, [&model, bolum] { model.iletiyiKapat(bolum); });
    });
}

QLayout* adim(const QString& ad, const QList<Oge>& icerik, const QString& ek)
{
    const Oge ust = ek.isEmpty()
                        ? Oge(baslik(ad, Yazi::aciklamaKalin))
                        : yatay(5, {ustte(baslik(ad, Yazi::aciklamaKalin)->sarma()), pay(aciklama(ek))});
    return dikey(8, QList<Oge>{ust} + icerik);
}

QLayout* cerceveliListe(const QList<Oge>& satirlar)
{
    return dikey(6, {ayirici(), cizgiliListe(satirlar), ayirici()});
}

QWidget* kaldirDugmesi(const GelismisAyarlarModeli& model, const QString& yazi, const QString& ad,
                       std::function<void(QWidget*)> eylem)
{
    // Whether it is enabled is read once, here. The button follows a running change only inside
    // okunan, which redraws when mesgul comes or goes.
    auto* yeni =
        dugme(yazi, {}, {.tur = DugmeTuru::tehlike, .boy = Boy::kucuk, .etkin = !model.durum().mesgul});
    yeni->setAccessibleName(ad + u": "_s + yazi);
    QObject::connect(yeni, &QPushButton::clicked, yeni, [yeni, eylem = std::move(eylem)] { eylem(yeni); });
    return yeni;
}

QString zamanMetni(const std::optional<JSONDegeri>& zaman)
{
    return kovenar::tarihMetni(zaman.value_or(nullptr));
}

QUrl altAdres(QUrl kok, QString yol)
{
    // One slash joins the two: "/a/" and "b" give "/a/b", and an empty root path gives "/b".
    QString bas = kok.path();
    if (bas.endsWith(u'/'))
        bas.chop(1);
    kok.setPath(yol.startsWith(u'/') ? bas + yol : bas + u'/' + yol);
    return kok;
}

} // namespace kovenar::arayuz
