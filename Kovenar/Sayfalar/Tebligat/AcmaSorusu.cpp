#include "Kovenar/Sayfalar/Tebligat/AcmaSorusu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/Tebligat/TebligatSatiri.h"

#include <QApplication>
#include <QKeyEvent>

namespace kovenar::arayuz {

AcmaSorusu::AcmaSorusu(const UetsTebligati& t, QWidget* ust)
    : SayfaPenceresi(ust, 460)
    , ciftTiklama_(QApplication::doubleClickInterval())
{
    setAccessibleName(u"Tebligat açılsın mı?"_s);
    auto* ac =
        dugme(u"Aç (tebellüğ)"_s, [this] { accept(); }, {.tur = DugmeTuru::tehlike, .boy = Boy::buyuk});
    ac->setAutoDefault(false);
    ac->installEventFilter(this);
    auto* vazgec = birincilDugme(u"Vazgeç"_s, [this] { reject(); });
    const auto satir = [](const QString& ad, const std::optional<QString>& deger) {
        return deger ? aciklama(ad + *deger)->tekSatir() : nullptr;
    };
    const QString kimden = t.merci.value_or(t.gonderen.isEmpty() ? t.konu : t.gonderen);
    icerikAyarla(dikey(12, {baslik(accessibleName(), Yazi::bolmeBasligi),
                            dikey(2, {metin(kimden, Yazi::govdeOrta)->satirSiniri(3),
                                      satir(u"Esas: "_s, t.dosyaNo), satir(u"Barkod: "_s, t.barkod)}),
                            notKutusu(NotKutusu::Tur::uyari, TebligatKutusu::acmaUyarisi), bosluk(4),
                            yatay(8, {esnek(), ac, vazgec})}));
    vazgec->setFocus();
}

bool AcmaSorusu::eventFilter(QObject* nesne, QEvent* olay)
{
    if (olay->type() == QEvent::KeyPress) {
        const int tus = static_cast<QKeyEvent*>(olay)->key();
        if (tus == Qt::Key_Return || tus == Qt::Key_Enter) {
            reject();
            return true;
        }
    }
    if (olay->type() == QEvent::MouseButtonPress || olay->type() == QEvent::MouseButtonDblClick)
        return !ciftTiklama_.hasExpired();
    return SayfaPenceresi::eventFilter(nesne, olay);
}

} // namespace kovenar::arayuz
