/*
 * Shows the account's advanced settings as a strip of tabs with the content of the chosen one
 * below. Choosing a tab makes the model load its data and then builds its widget. The chosen tab
 * is kept in the model, so hesabiGoster() can rebuild the strip after the account's data changes
 * and return to the same tab.
 */
#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarModeli.h"
#include "Kovenar/Sayfalar/Asistan/Sekmeler.h"
#include "Kovenar/Sayfalar/Asistan/YerelSekme.h"

#include <QPointer>

namespace kovenar::arayuz {

GelismisAyarlarBolumu::GelismisAyarlarBolumu(const ArayuzOrtami& ortam)
    : depo_(ortam.kaynakDeposu)
    , model_(ortam.modeller.al<GelismisAyarlarModeli>(depo_.servisler().baglanti(), ortam.model.servisler))
    , ust_(new Bolge)
    , sekme_(new Bolge)
{
    setLayout(dikey(16, {ust_, sekme_}));
    // Queued: the tabs must be gone before they would hear of it.
    connect(
        this, &QObject::destroyed, &model_, [model = &model_] { model->sayfaKapandi(); },
        Qt::QueuedConnection);
    // Another account's coming takes this page away, and its model with it.
    connect(&depo_, &KaynakDeposu::degisti, this,
            [this, kullanici = depo_.hesap().kullaniciId, model = QPointer<QObject>(&model_)] {
                // Compares with the user the page was built for. After a change of account, or
                // once the model is gone, model_ must not be touched.
                if (model && depo_.hesap().kullaniciId == kullanici)
                    hesabiGoster();
            });
    hesabiGoster();
}

void GelismisAyarlarBolumu::hesabiGoster()
{
    const auto sekmeler = depo_.hesap().gelismisSekmeler();
    // indexOf() gives -1 when the account doesn't offer the remembered tab, which becomes 0, the
    // first one. The list must not be empty, since it is indexed below.
    const int secili = int(std::max<qsizetype>(0, sekmeler.indexOf(model_.durum().sekme)));
    QStringList adlar;
    for (const GelismisSekme sekme : sekmeler)
        adlar << kovenar::baslik(sekme);
    const QString ad = u"Gelişmiş ayarlar"_s;
    ust_->goster(dikey(
        16, {dikey(6, {etiketMetni(ad, markaRengi)->baslikOlsun(),
                       aciklama(depo_.hesap().gelismisAciklama(), Yazi::govde)}),
             secimSeridi(ad, adlar, secili, [this, sekmeler](int sira) { sekmeyiAc(sekmeler[sira]); })}));
    sekmeyiAc(sekmeler[secili]);
}

void GelismisAyarlarBolumu::sekmeyiAc(GelismisSekme sekme)
{
    // Loading comes first, so that the tab is built from a state that already names it and has its
    // readings under way.
    model_.yukle(sekme);
    sekme_->goster(dikey(0, {sekmeIcerigi(sekme)}));
}

QWidget* GelismisAyarlarBolumu::sekmeIcerigi(GelismisSekme sekme) const
{
    switch (sekme) {
    case GelismisSekme::hesap:
        break;
    case GelismisSekme::yerel:
        return yerelSekme(depo_, model_);
    case GelismisSekme::web:
        return webSekmesi(depo_, model_);
    case GelismisSekme::uygulamalar:
        return uygulamalarSekmesi(model_);
    case GelismisSekme::gizlilik:
        return gizlilikSekmesi(depo_, model_);
    }
    // The account tab also serves as the fallback for a value without a case.
    return hesapSekmesi(depo_, model_);
}

} // namespace kovenar::arayuz
