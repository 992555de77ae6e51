#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar {
class SaatPortu;
}

namespace kovenar::arayuz {

class PanelServisleri;

struct OnayKutusuDurumu
{
    enum class Sekme { bekleyen, gonderilen, diger };

    // Absent until the first load has ended.
    std::optional<QList<Taslak>> taslaklar;
    qint64 toplam = 0;
    std::optional<QString> hata;
    bool yukleniyor = false;
    Sekme sekme = Sekme::bekleyen;
    QString arama;
    std::optional<QString> seciliId;

    QList<Taslak> gorunenTaslaklar() const;
    std::optional<Taslak> secili() const;

    bool operator==(const OnayKutusuDurumu&) const = default;
};

// The drafts of the approval inbox, loaded at once and then every half minute.
class OnayKutusuModeli : public DurumluModel<OnayKutusuDurumu>
{
public:
    using Sekme = Durum::Sekme;

    OnayKutusuModeli(PanelServisleri& servisler, SaatPortu& saat);

    QList<Taslak> gorunenTaslaklar() const { return durum().gorunenTaslaklar(); }
    qsizetype sayi(Sekme sekme) const;
    std::optional<Taslak> secili() const { return durum().secili(); }

    void yenile() { yukleme_.degistir(yukle()); }
    void sekmeSec(Sekme sekme);
    void ara(const QString& arama);
    void sec(const QString& id);
    // Puts it in the place of the loaded draft of the same id.
    void guncelle(const Taslak& taslak);

private:
    Gorev<void> yukle();
    Gorev<void> yenilemeDongusu(SaatPortu& saat);

    PanelServisleri& servisler_;
    GorevKutusu yukleme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
