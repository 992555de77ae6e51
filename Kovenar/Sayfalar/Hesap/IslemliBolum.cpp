/*
 * Connects a section to its two sources of change, the model and its own action, so that both lead
 * to the subclass's `goster`.
 */
#include "Kovenar/Sayfalar/Hesap/IslemliBolum.h"

namespace kovenar::arayuz {

IslemliBolum::IslemliBolum(HesabimModeli& model, const QString& baslik, const QString& aciklama)
    : HesapBolumu(baslik, aciklama)
    , model_(model)
{}

void IslemliBolum::basla(const QList<Oge>& icerik)
{
    icerikEkle(icerik);
    connect(&model_, &HesabimModeli::degisti, this, &IslemliBolum::goster);
    connect(&islem_, &BolumIslemi::degisti, this, [this] {
        mesaj_->ayarla(islem_.mesaj());
        goster();
    });
    // Runs the subclass's code, so the fields it uses must exist by now.
    goster();
}

void IslemliBolum::etkinAyarla(QWidget* parca, bool etkin)
{
    // Has to come before the disabling, because Qt moves the focus on as soon as the focused
    // widget is disabled.
    if (!etkin && parca->hasFocus())
        setFocus(Qt::OtherFocusReason);
    parca->setEnabled(etkin);
}

} // namespace kovenar::arayuz
