#pragma once

// Everything a screen is built of.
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
#include "Kovenar/Kit/PanelParcalari.h"
#include "Kovenar/Kit/PlatformMetni.h"
#include "Kovenar/Kit/SayfaParcalari.h"
#include "Kovenar/Kit/SayfaPenceresi.h"
#include "Kovenar/Kit/Secimler.h"
#include "Kovenar/Kit/Simge.h"
#include "Kovenar/Kit/Yukleme.h"

#include <QBoxLayout>
