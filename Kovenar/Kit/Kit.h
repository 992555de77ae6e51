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
#include "Kovenar/Kit/Alanlar.h"
#include "Kovenar/Kit/Bekleme.h"
#include "Kovenar/Kit/Dugme.h"
#include "Kovenar/Kit/DurumGostergeleri.h"
#include "Kovenar/Kit/Duzen.h"
#include "Kovenar/Kit/Etiket.h"
#include "Kovenar/Kit/GorunumSecici.h"
#include "Kovenar/Kit/Kart.h"
#include "Kovenar/Kit/Kutular.h"
#include "Kovenar/Kit/Logo.h"
#include "Kovenar/Kit/OkumaParcalari.h"
#include "Kovenar/Kit/OnayCumlesi.h"
#include "Kovenar/Kit/PanelParcalari.h"
#include "Kovenar/Kit/PlatformMetni.h"
#include "Kovenar/Kit/SayfaParcalari.h"
#include "Kovenar/Kit/SayfaPenceresi.h"
#include "Kovenar/Kit/SecilirSatir.h"
#include "Kovenar/Kit/Secimler.h"
#include "Kovenar/Kit/Simge.h"
#include "Kovenar/Kit/VakitAlani.h"
#include "Kovenar/Kit/Yukleme.h"

#include <QBoxLayout>
