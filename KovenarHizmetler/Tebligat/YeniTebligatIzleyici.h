#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarTemel/Dosya/DosyaDeposu.h"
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

// Tells the user of notifications that have arrived since the inbox was last seen. A notice may repeat
// after a crash; it never gets lost.
class YeniTebligatIzleyici
{
public:
    YeniTebligatIzleyici(std::unique_ptr<GorulenTebligatDeposu> depo, BildirimPortu& bildirim)
        : depo_(std::move(depo))
        , bildirim_(bildirim)
        , gorulen_(depo_->oku())
    {}

    // Never fails. The very first list is only remembered.
    Gorev<void> kontrolEt(QList<UetsTebligati> tebligatlar);
    // The next list is a first one again.
    Gorev<void> unut();

private:
    Gorev<void> duyur(QList<UetsTebligati> yeniler);

    std::unique_ptr<GorulenTebligatDeposu> depo_;
    BildirimPortu& bildirim_;
    std::optional<QStringList> gorulen_;
    SeriKilit kilit_;
};

} // namespace kovenar::hizmet
