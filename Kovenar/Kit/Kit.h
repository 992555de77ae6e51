#pragma once

// Everything a screen is built of. Its code reads like the screen and has no colours, fonts or margins of
// its own:
//
//     DurumEkrani::DurumEkrani(Model& model)
//     {
//         auto* ust = sayfaBasligi(u"Durum"_s, u"Bağlantılarınız"_s);
//         setLayout(dikey(0, {pay(ekranGovdesi(760, {ust, bolge_}))}));
//         connect(&model, &Model::degisti, this, &DurumEkrani::goster);
//         goster();
//     }
//
//     void DurumEkrani::goster() // shows the whole state, at any time
//     {
//         bolge_->goster(dikey(12, {kartYuzeyi(yatay(16, {pay(metin(model_.ileti())),
//                                                         mesgul ? bekleme() : baglanDugmesi()})),
//                                   model_.hata ? notKutusu(NotKutusu::Tur::hata, *model_.hata) : nullptr}));
//     }
#include "Kovenar/Kit/Denetim/Alanlar.h"
#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Denetim/DurumGostergeleri.h"
#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Denetim/GorunumSecici.h"
#include "Kovenar/Kit/Denetim/OnayCumlesi.h"
#include "Kovenar/Kit/Denetim/Secimler.h"
#include "Kovenar/Kit/Denetim/VakitAlani.h"
#include "Kovenar/Kit/Parca/Kart.h"
#include "Kovenar/Kit/Parca/Kutular.h"
#include "Kovenar/Kit/Parca/OkumaParcalari.h"
#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kit/Parca/SayfaParcalari.h"
#include "Kovenar/Kit/Parca/SecilirSatir.h"
#include "Kovenar/Kit/Parca/Yukleme.h"
#include "Kovenar/Kit/Pencere/SayfaPenceresi.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Logo.h"
#include "Kovenar/Kit/Tema/Simge.h"

#include <QBoxLayout>
