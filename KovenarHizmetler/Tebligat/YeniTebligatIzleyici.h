#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <QStringList>

namespace kovenar::hizmet {

// The identifiers of the notifications that have been seen, newest first.
class GorulenTebligatDeposu
{
public:
    virtual ~GorulenTebligatDeposu() = default;
    virtual std::optional<QStringList> oku() const = 0;
    virtual void yaz(const QStringList& gorulen) = 0;
    virtual void sil() = 0;
};

class DosyaGorulenTebligatDeposu final : public GorulenTebligatDeposu
{
public:
    explicit DosyaGorulenTebligatDeposu(QString klasor)
        : depo_(std::move(klasor))
    {}
    std::optional<QStringList> oku() const override;
    void yaz(const QStringList& gorulen) override;
    void sil() override;

private:
    DosyaDeposu depo_;
};

// Watches the inbox and tells the user of notifications that have arrived since it was last seen, or that it
// can no longer be watched. A notice may repeat after a crash; it never gets lost.
class YeniTebligatIzleyici
{
public:
    YeniTebligatIzleyici(std::unique_ptr<GorulenTebligatDeposu> depo, BildirimPortu& bildirim)
        : depo_(std::move(depo))
        , bildirim_(bildirim)
        , gorulen_(depo_->oku())
    {}

    // Looks into the inbox when a session opens, which may be a short one, and every `aralikMs`, until it is
    // cancelled. The lists come back through `listeGeldi`, as everybody's do.
    Gorev<void> izle(UetsPortu& uets, SaatPortu& saat, qint64 aralikMs = 900'000);
    // UETS as a component: its session, and whether anything is being watched.
    Akis<BilesenOlayi> durumAkisi(Akis<BilesenOlayi> oturum);
    bool izleniyor() const { return basarisiz_ < enCokBasarisiz; }

    // A live list, `enUzun` when no longer one can be had. Nobody waits for the desktop, which has to show
    // the notices.
    void listeGeldi(const UetsGelenKutusu& kutu, bool enUzun = false);
    // The next list is a first one again.
    Gorev<void> unut();

private:
    static constexpr int enCokBasarisiz = 2;

    Gorev<void> oturumuIzle(Akis<BilesenOlayi> olaylar);
    void durumuYayinla();
    Gorev<void> bakilamadi();
    Gorev<void> kontrolEt(UetsGelenKutusu kutu, bool enUzun);
    Gorev<void> duyur(QList<UetsTebligati> yeniler, bool dahaVar);

    std::unique_ptr<GorulenTebligatDeposu> depo_;
    BildirimPortu& bildirim_;
    std::optional<QStringList> gorulen_;
    BilesenOlayi oturum_{.bilesen = Bilesen::uets};
    DurumYayini<BilesenOlayi> durum_;
    Yayin<std::monostate> acilanOturum_;
    // Looks in a row that gave no list, and whether the user has been told.
    int basarisiz_ = 0;
    bool soylendi_ = false;
    SeriKilit kilit_;
    GorevKutusu oturumGorevi_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
