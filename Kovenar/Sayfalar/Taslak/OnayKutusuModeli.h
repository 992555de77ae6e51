#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar {
class SaatPortu;
}

namespace kovenar::arayuz {

class PanelServisleri;

// The drafts of the approval inbox, loaded at once and then every half minute.
class OnayKutusuModeli : public DegisenModel
{
public:
    enum class Sekme { bekleyen, gonderilen, diger };

    struct Durum
    {
        // Absent until the first load has ended.
        std::optional<QList<Taslak>> taslaklar;
        qint64 toplam = 0;
        std::optional<QString> hata;
        bool yukleniyor = false;
        Sekme sekme = Sekme::bekleyen;
        QString arama;
        std::optional<QString> seciliId;
    };

    OnayKutusuModeli(PanelServisleri& servisler, SaatPortu& saat);

    const Durum& durum() const { return d_; }
    QList<Taslak> gorunenTaslaklar() const;
    qsizetype sayi(Sekme sekme) const;
    std::optional<Taslak> secili() const;

    void yenile() { yukleme_.degistir(yukle()); }
    void sekmeSec(Sekme sekme);
    void ara(const QString& arama);
    void sec(const QString& id);
    // Puts it in the place of the loaded draft of the same id.
    void guncelle(const Taslak& taslak);

private:
    Gorev<void> yukle();
    Gorev<void> yenilemeDongusu(SaatPortu& saat);
    void secimiDuzelt();

    PanelServisleri& servisler_;
    Durum d_;
    GorevKutusu yukleme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
