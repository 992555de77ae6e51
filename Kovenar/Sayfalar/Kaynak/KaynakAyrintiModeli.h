#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "Kovenar/Sayfalar/Kaynak/Isabetler.h"
#include "KovenarAlan/Kaynak/KaynakPortu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::arayuz {

struct KaynakAyrintisi
{
    std::optional<KaynakRef> ref; // absent: the pane is empty
    std::optional<Karar> karar;
    std::optional<MaddeMetni> madde;
    QList<BenzerKarar> benzer;
    Isabetler isabetler; // of the search that led here
    std::optional<QString> hata;
    bool yukleniyor = false;
    bool kopyalandi = false; // the citation, a moment ago

    QString baslik() const;
    std::optional<QString> altBaslik() const;
    std::optional<QString> kunye() const;
    std::optional<QString> metin() const;

    bool operator==(const KaynakAyrintisi&) const = default;
};

// The one decision or article that is being read.
class KaynakAyrintiModeli : public DurumluModel<KaynakAyrintisi>
{
public:
    KaynakAyrintiModeli(KaynakPortu& kaynak, SaatPortu& saat)
        : kaynak_(kaynak)
        , saat_(saat)
    {}

    // Loads it anew, also when it is the open one.
    void ac(KaynakRef ref, Isabetler isabetler = {});
    void maddeGoster(const MaddeMetni& madde);
    void kapat();
    void kunyeyiKopyala();

private:
    void yenile(Durum yeni);
    Gorev<void> yukle(KaynakRef ref);
    Gorev<void> kararYukle(QString id);
    Gorev<void> kopyalandiyiSondur();

    KaynakPortu& kaynak_;
    SaatPortu& saat_;
    GorevKutusu gorev_;
    GorevKutusu sayac_;
};

} // namespace kovenar::arayuz
