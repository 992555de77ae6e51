#pragma once

#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Model/DurumluModel.h"

namespace kovenar::arayuz {

// The assistants' drafts on the editor's home page. Also opens the draft that a link asked for.
class TaslakListesiModeli : public DegisenModel
{
public:
    explicit TaslakListesiModeli(const ArayuzOrtami& ortam);

    // Has the account drafts at all?
    bool taslakYetkisi() const { return yetkili_.has_value(); }
    const Yukleme<QList<Taslak>>& taslaklar() const { return taslaklar_; }
    // How many the server has of them.
    qint64 toplam() const { return toplam_; }
    static bool silinebilirMi(const Taslak& taslak);

    void taslaklariYukle() { yukleme_.degistir(yukle(true)); }
    void taslagiAc(const QString& id) { kapsam_.baslat(ac(id, true)); }
    // The message when it failed.
    Gorev<std::optional<QString>> taslagiSil(QString id);

private:
    void uygulamaDegisti();
    Gorev<void> yukle(bool hatayiGoster);
    Gorev<void> ac(QString id, bool hatayiGoster);
    void taslakGuncellendi(const Taslak& taslak);

    const ArayuzOrtami ortam_;
    // The user whose drafts these are.
    std::optional<QString> yetkili_;
    Yukleme<QList<Taslak>> taslaklar_;
    qint64 toplam_ = 0;
    GorevKutusu yukleme_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
