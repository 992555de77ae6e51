#pragma once

#include <QLineEdit>

#include <optional>

namespace kovenar::arayuz {

// A day or an hour, taken when the user has finished it. Return first shows what a short "103" is taken for.
// What is no such value stays as it was typed: Qt's own date field would silently fall back to another day.
class VakitAlani : public QLineEdit
{
    Q_OBJECT
public:
    enum class Tur { gun, saat };

    // A day key or "HH:mm", or the empty text.
    VakitAlani(Tur tur, const QString& ad, QString deger);

    const QString& deger() const { return deger_; }
    void ayarla(const QString& deger);

Q_SIGNALS:
    void degisti(const QString& deger);
    // The text is no value, or is one again.
    void yarimKaldi(bool yarim);

protected:
    void keyPressEvent(QKeyEvent* olay) override;
    void hideEvent(QHideEvent* olay) override;
    // Where the steps and the calendar begin when the field is empty.
    virtual QString baslangic() const;

    const Tur tur_;

private:
    std::optional<QString> yazilan() const;
    QString gosterim(const QString& deger) const;
    void goster();
    void al(const QString& deger);
    void bitir();
    void adimla(int adim);
    void takvimiAc();

    QString deger_;
};

} // namespace kovenar::arayuz
