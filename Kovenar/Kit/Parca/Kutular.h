#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Parca/Kart.h"
#include "KovenarAlan/KovenarHatasi.h"

#include <functional>

class QToolButton;

namespace kovenar::arayuz {

class Anahtar;

// Tells what to do: a card with a tone symbol, numbered steps and an action.
class YonergeKutusu : public KartYuzeyi
{
    Q_OBJECT
public:
    enum class Ton { bilgi, uyari, hata };

    YonergeKutusu(Ton ton, const QString& baslik, const QString& metin, const QStringList& adimlar,
                  Oge eylem);
};

inline YonergeKutusu* yonergeKutusu(YonergeKutusu::Ton ton, const QString& baslik, const QString& metin = {},
                                    const QStringList& adimlar = {}, Oge eylem = nullptr)
{
    return new YonergeKutusu(ton, baslik, metin, adimlar, eylem);
}

// Fills an empty or blocked screen.
QWidget* ortaMesaj(const QString& simge, const QString& baslik, const QString& metin, Oge eylem = nullptr);
// The same for a list or a card: a smaller title, no surface of its own.
QWidget* bosMesaj(const QString& simge, const QString& baslik, const QString& metin, Oge eylem = nullptr);
// In place of a section that the account's type does not include.
QWidget* kapaliBolumGorunumu(const QString& ad);

// A title, a description and a switch: as a card, or as a row for satirKarti.
QWidget* anahtarSatiri(const QString& baslik, const QString& aciklama, bool acik,
                       std::function<void(bool)> degisti);
Oge ayarSatiri(const QString& baslik, const QString& aciklama, Oge sag);

// A value in fixed width with a button that copies the whole of it.
class KopyalanabilirMetin : public QWidget
{
    Q_OBJECT
public:
    explicit KopyalanabilirMetin(const QString& metin, bool gizli = false);

private:
    void kopyala(const QString& metin, bool gizli);

    QToolButton* dugme_;
};

inline KopyalanabilirMetin* kopyalanabilirMetin(const QString& metin, bool gizli = false)
{
    return new KopyalanabilirMetin(metin, gizli);
}

// A secret stays out of the clipboard's history.
void panoyaYaz(const QString& metin, bool gizli = false);

// The outcome of an operation, beside the control that started it. Taking it away is up to its owner, in
// `kapat`.
class NotKutusu : public QWidget
{
    Q_OBJECT
public:
    enum class Tur { tamam, hata, uyari, bilgi };

    // `devami` stands under the text.
    NotKutusu(Tur tur, const QString& metin, std::function<void()> kapat, Oge devami = nullptr);

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    Tur tur_;
};

inline NotKutusu* notKutusu(NotKutusu::Tur tur, const QString& metin, std::function<void()> kapat = {})
{
    return new NotKutusu(tur, metin, std::move(kapat));
}

inline NotKutusu* islemHatasiKutusu(const KovenarHatasi& hata, std::function<void()> kapat = {})
{
    return notKutusu(NotKutusu::Tur::hata, hata.ileti, std::move(kapat));
}

} // namespace kovenar::arayuz
