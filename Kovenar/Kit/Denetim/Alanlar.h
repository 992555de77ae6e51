#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"

#include <QComboBox>
#include <QLineEdit>
#include <QPlainTextEdit>

#include <functional>
#include <optional>

class QCalendarWidget;

namespace kovenar::arayuz {

// A one-line text field in the panel's look. `ad` is what screen readers say.
QLineEdit* metinAlani(const QString& ad, const QString& deger = {}, const QString& yer = {});
// With the glass at its left and a cross that empties it.
QLineEdit* aramaAlani(const QString& yer, const QString& deger = {});
QLineEdit* parolaAlani(const QString& ad, const QString& yer = {});
// Is a window on the screen about to get a PIN or a password?
bool parolaSoruluyor();
QPlainTextEdit* uzunMetinAlani(const QString& ad, const QString& deger = {}, const QString& yer = {});
// At most so many visible characters; typing and pasting are cut alike.
void uzunlukSinirla(QLineEdit* alan, int sinir);
// The red border. The reason stands under the field: SatirHatasi.
void hataliGoster(QWidget* alan, bool hatali);

// A pop-up list. Nothing is chosen by itself: `secili` may be -1.
class Secici : public QComboBox
{
    Q_OBJECT
public:
    Secici(const QString& ad, const QStringList& yazilar, int secili);

protected:
    void paintEvent(QPaintEvent* olay) override;
    void wheelEvent(QWheelEvent* olay) override;
};

// `secildi` is called for the user's own choices.
Secici* secici(const QString& ad, const QStringList& yazilar, int secili,
               std::function<void(int)> secildi = {});

// The kit's look for a calendar, which starts its weeks on Monday.
void takvimBicimle(QCalendarWidget* takvim);

// A small label above a field.
QWidget* alanEtiketi(const QString& metin);
// Label, field, hint.
QWidget* formAlani(const QString& etiket, QWidget* alan, const QString& ipucu = {});

// A labelled one-line text field of the filters.
class EtiketliAlan : public QWidget
{
    Q_OBJECT
public:
    EtiketliAlan(const QString& baslik, const QString& metin, const QString& yer,
                 std::optional<int> sinir = {});
    QLineEdit* alan() const { return alan_; }

private:
    QLineEdit* alan_;
};

// An optional day, held as "yyyy-MM-dd" or the empty text.
class IstegeBagliTarih : public QWidget
{
    Q_OBJECT
public:
    IstegeBagliTarih(QString baslik, QString deger);
    QString deger() const { return deger_; }
    void ayarla(const QString& deger);

Q_SIGNALS:
    void degisti(const QString& deger);
    // What was typed is no day, or is one again.
    void yarimKaldi(bool yarim);

private:
    void kullaniciSecti(const QString& deger);
    void goster();

    QString baslik_, deger_;
    Bolge* bolge_;
};

} // namespace kovenar::arayuz
