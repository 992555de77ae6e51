#pragma once

#include <QWidget>

namespace kovenar::arayuz {

class Etiket;

// One line of an outcome, with its symbol; takes no room without a text.
class SatirIletisi : public QWidget
{
    Q_OBJECT
public:
    enum class Tur { hata, bilgi };
    SatirIletisi(Tur tur, const QString& ileti);
    // A new error is brought into view.
    void ayarla(const QString& ileti);
    // Empty for a notice.
    QString hata() const;

private:
    const Tur tur_;
    Etiket* etiket_;
};

inline SatirIletisi* satirHatasi(const QString& ileti)
{
    return new SatirIletisi(SatirIletisi::Tur::hata, ileti);
}
inline SatirIletisi* satirBilgisi(const QString& ileti)
{
    return new SatirIletisi(SatirIletisi::Tur::bilgi, ileti);
}

} // namespace kovenar::arayuz
