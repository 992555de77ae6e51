#pragma once

#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/KovenarHatasi.h"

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

    Gorev<int> ortakBekleyenYetkiSayisi() override { co_return bekleyenYetki; }
    Gorev<OrtakBelirteci> ortakBelirtec(std::optional<QString> sahipId) override;
    Gorev<QList<OrtakYetkiSatiri>> ortakYetkiler() override { co_return verdiklerim; }
    Gorev<void> ortakYetkiEkle(QString eposta, bool sorgu, bool imza) override;
    Gorev<OrtakYetkiSatiri::Yetkiler> ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza) override;
    Gorev<bool> ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak) override;
    Gorev<OrtakBanaVerilen> ortakBanaVerilen() override;
    Gorev<void> ortakYetkiKabul(QString sahipId) override;
    Gorev<void> ortakYetkiBirak(QString sahipId) override;

private:
    void hataVarsaAt();
};

} // namespace kovenar::ornekler
