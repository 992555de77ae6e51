#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarModeli.h"

#include <QPointer>
#include <QWidget>

class QPushButton;

namespace kovenar::arayuz {

class Bolge;
class SayfaPenceresi;
class TebligatTablosu;

// The lawyer's electronic notifications in one list, whatever its source, with the UETS session above it.
class TebligatlarEkrani : public QWidget
{
    Q_OBJECT
public:
    explicit TebligatlarEkrani(const ArayuzOrtami& ortam);
    ~TebligatlarEkrani() override;

private:
    // A sheet, and the notification that it was opened for.
    struct Sayfacik
    {
        std::optional<UetsTebligati> tebligat;
        QPointer<SayfaPenceresi> sayfa;

        void kaldir();
    };
    // What stands above the list, or in its place.
    struct ListeNotu
    {
        std::optional<QString> hata;
        bool yukleniyor = false;
        bool tabloVar = true;
        bool operator==(const ListeNotu&) const = default;
    };

    QLayout* aramaSatiri();
    void oturumuIzle(UygulamaModeli& uygulama);
    void goster();
    void kaynagiGoster();
    void suzgecleriGoster();
    ListeNotu listeNotu() const;
    void listeyiGoster();
    void sayfaciklariGoster();

    SaatPortu& saat_;
    TebligatlarModeli model_;
    Bolge* baglanti_;
    Bolge* kaynak_;
    Bolge* not_;
    Bolge* esitleme_;
    TebligatTablosu* tablo_;
    QList<QPushButton*> suzgecler_;
    Sayfacik ayrinti_;
    Sayfacik soru_;
    Abonelik oturumAboneligi_;
};

} // namespace kovenar::arayuz
