#pragma once

#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

namespace kovenar::ornekler {

// The sample account's grants of the shared signature, in memory.
class OnizlemeYetkileri : public BaglantiPortu
{
public:
    OnizlemeYetkileri();

    QList<OrtakYetkiSatiri> verdiklerim;
    OrtakBanaVerilen banaVerilen;
    int bekleyenYetki = 1;
    // The next call about grants fails with this.
    std::optional<KovenarHatasi> yetkiHatasi;
    // The next of these lists waits for it, and is then as it was when it was asked for.
    std::optional<Bekleyis<void>> verdiklerimGelince, banaVerilenGelince;

    Gorev<int> ortakBekleyenYetkiSayisi() override { co_return bekleyenYetki; }
    Gorev<OrtakBelirteci> ortakBelirtec(std::optional<QString> sahipId) override;
    Gorev<QList<OrtakYetkiSatiri>> ortakYetkiler() override
    {
        return listele(verdiklerim, verdiklerimGelince);
    }
    Gorev<void> ortakYetkiEkle(QString eposta, bool sorgu, bool imza) override;
    Gorev<OrtakYetkiSatiri::Yetkiler> ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza) override;
    Gorev<bool> ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak) override;
    Gorev<OrtakBanaVerilen> ortakBanaVerilen() override;
    Gorev<void> ortakYetkiKabul(QString sahipId) override;
    Gorev<void> ortakYetkiBirak(QString sahipId) override;

private:
    void hataVarsaAt();
    template <class T>
    static Gorev<T> listele(T istendiginde, std::optional<Bekleyis<void>>& gelince)
    {
        if (const auto an = std::exchange(gelince, std::nullopt))
            co_await *an;
        co_return istendiginde;
    }
};

} // namespace kovenar::ornekler
