#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Denetim/SatirIletisi.h"
#include "Kovenar/Kit/Parca/Yukleme.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QColor>

#include <exception>
#include <functional>

namespace kovenar::arayuz {

// What a panel screen tells the user about an error.
QString panelHataMetni(const std::exception& hata);
// The same for the error that is being handled: call it inside a catch block.
QString yakalananHataMetni();

// "dd.MM.yyyy", in Turkish time.
QString tarihMetni(SaatPortu::An an);

// The colour of a text such as "#1F7A4D"; the brand colour for anything else.
QColor hexRenk(const QString& metin);
// The same for dots and squares, lighter in the dark appearance.
QColor hexNoktaRengi(const QString& metin);

// The spinner with a sentence, in the middle of the room that there is.
QWidget* panelYukleniyor(const QString& metin);
QWidget* panelHataGorunumu(const QString& ileti, std::function<void()> yenidenDene);
// Called before a page loads again at the user's wish: what it needs may have to be asked for again, as the
// keyring's password.
void yenidenDenenince(std::function<void()> islem);
// The data through `hazir`, or what stands in its place while it loads or when it could not be loaded.
template <class T, class F>
QWidget* yuklemeGorunumu(const Yukleme<T>& yukleme, const QString& beklemeMetni,
                         std::function<void()> yenidenDene, F hazir)
{
    if (const T* deger = yukleme.deger())
        return hazir(*deger);
    return yukleme.durum() == Yukleme<T>::Durum::hata
               ? panelHataGorunumu(yukleme.ileti(), std::move(yenidenDene))
               : panelYukleniyor(beklemeMetni);
}

// A spinner and what is being loaded, as a row.
QWidget* yukleniyorSatiri(const QString& metin);

// Shows a page to a signed-in user and the sign-in screen to everyone else.
class OturumKapisi : public QWidget
{
    Q_OBJECT
public:
    // Makes the sign-in screen with the given explanation.
    using GirisFabrikasi = std::function<QWidget*(const QString& aciklama)>;

    OturumKapisi(const QString& sayfaBasligi, std::function<QWidget*()> icerik, GirisFabrikasi giris,
                 bool hesapVar);
    // Call it whenever the account may have changed; nothing happens while it only changed its fields.
    void hesapAyarla(bool hesapVar);

private:
    void goster();

    QString sayfaBasligi_;
    std::function<QWidget*()> icerik_;
    GirisFabrikasi giris_;
    bool hesapVar_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
