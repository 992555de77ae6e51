/*
 * Builds a welcome message that points to the Durum page for connections; its one button tells the
 * model that the wizard is finished.
 */
#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

QWidget* sihirbazEkrani(const ArayuzOrtami& ortam)
{
    auto& model = ortam.model;
    return ortaMesaj(u"sparkles"_s, u"Kovenar'a hoş geldiniz"_s,
                     u"Bağlantılarınızı Durum sayfasından kurabilirsiniz."_s,
                     birincilDugme(u"Kullanmaya başla"_s, [&model] { model.sihirbaziBitir(); }));
}

} // namespace kovenar::arayuz
