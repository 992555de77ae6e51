#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"
#include "KovenarTemel/KapiGunlugu.h"

namespace kovenar {

// The names and kinds of its members, never a value: {dosyaListesi:[{dosyaId:number}]}. Names that may be
// data, as where an object is keyed by case numbers, become "*".
KapiSekli jsonSekli(const JSONDegeri& deger);

// An answer's content type and, of JSON, its shape.
KapiSekli yanitSekli(const QByteArray& govde, const QString& icerikTuru);

// Tells the diagnostic log of an answer. `sonAdres` is where it came from, after redirects.
void yanitiKaydet(const QString& yontem, const QString& adres, int durum, const QString& icerikTuru,
                  const QByteArray& govde, const QString& sonAdres);
void yanitiKaydet(const QString& yontem, const QString& adres, const GelenYanit& yanit);

} // namespace kovenar
