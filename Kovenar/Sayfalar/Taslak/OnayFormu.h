#pragma once

#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QWidget>

class QLineEdit;
class QPlainTextEdit;

namespace kovenar {
class SaatPortu;
}

namespace kovenar::arayuz {

class Bolge;
class Dugme;
class TaslakAyrintiModeli;
class UygulamaModeli;

// Approves a draft, with the declaration and the account's password, or rejects it.
class OnayFormu : public QWidget
{
    Q_OBJECT
public:
    OnayFormu(UygulamaModeli& uygulama, TaslakAyrintiModeli& model, SaatPortu& saat);

private:
    enum class Islem { onay, red };

    QWidget* redBlogu();
    void goster();
    QWidget* eskidiNotu();
    bool onaylanabilir() const;
    Gorev<void> denetle(Taslak taslak);
    Gorev<std::optional<QString>> turKusuru(Taslak taslak);
    Gorev<Taslak> denetleyipOnayla(QString sifre, QString beyanSurum, QString ozet);
    Gorev<void> onayla();
    Gorev<void> reddet();
    Gorev<void> calistir(Islem islem, Gorev<Taslak> istek);
    // Whether the draft has to be read again.
    bool onayHatasiniIsle(const std::exception& hata);

    UygulamaModeli& uygulama_;
    TaslakAyrintiModeli& model_;
    SaatPortu& saat_;
    // The content and the declaration for which the box was ticked: the tick holds for nothing else.
    std::optional<std::pair<std::optional<QString>, std::optional<SorumlulukBeyani>>> kabul_;
    // Why UYAP would not take the type of what the box was ticked for: now it can still be changed.
    std::optional<QString> kusur_;
    bool denetleniyor_ = false;
    std::optional<Islem> mesgul_;
    std::optional<QString> hata_;
    Bolge* beyan_;
    QLineEdit* sifre_;
    Dugme* onayla_;
    Dugme* reddet_;
    QPlainTextEdit* neden_;
    Dugme* taslagiReddet_;
    QWidget* red_;
    Bolge* notlar_;
    GorevKutusu denetim_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
