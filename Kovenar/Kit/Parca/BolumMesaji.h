#pragma once

#include <QWidget>

#include <optional>

namespace kovenar::arayuz {

class SatirIletisi;

// How a section's last action ended.
struct BolumMesaji
{
    enum class Tur { tamam, hata };

    Tur tur = Tur::tamam;
    QString metin;

    static BolumMesaji tamam(QString metin) { return {Tur::tamam, std::move(metin)}; }
    static BolumMesaji hata(QString metin) { return {Tur::hata, std::move(metin)}; }
    bool operator==(const BolumMesaji&) const = default;
};

// The message as a line with its symbol; takes no room without one.
class BolumMesajiGorunumu : public QWidget
{
    Q_OBJECT
public:
    explicit BolumMesajiGorunumu(const std::optional<BolumMesaji>& mesaj = {});
    void ayarla(const std::optional<BolumMesaji>& mesaj);

private:
    SatirIletisi* bilgi_;
    SatirIletisi* hata_;
};

} // namespace kovenar::arayuz
