#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"

// Why a document was not filed. Every text says what became of it.
namespace kovenar::hizmet::GonderimHatalari {

// Such a draft is refused until it is written anew.
bool taslaginKusuru(GonderimHatasi::Kod kod);

GonderimHatasi girdi();
GonderimHatasi ozet();
GonderimHatasi dosyaYok(const TaslakDosyasi& dosya);
GonderimHatasi icraDosyasi();
CokluDosyaHatasi cokluEslesme(const QList<DogrulanmisDosya>& dosyalar);
GonderimHatasi baskaDosya(const DogrulanmisDosya& bulunan);
GonderimHatasi baskaKisi();
GonderimHatasi izinYok();
// These two name what the case offers without a fee.
GonderimHatasi turYok(const QString& tur, const QList<SecilebilirTur>& sunulanlar);
GonderimHatasi harcli(const QList<SecilebilirTur>& sunulanlar);
GonderimHatasi cokluTur(const QString& tur);
GonderimHatasi harcOkunamadi();
GonderimHatasi ek(const QString& ad);
GonderimHatasi red(const QString& mesaj);
GonderimHatasi gonderilmedi(const QString& neden,
                            GonderimHatasi::Kod kod = GonderimHatasi::Kod::gonderilmedi);
// The server's answer to the start was lost.
GonderimHatasi baslangicBilinmiyor();
GonderimHatasi iptal();
GonderimHatasi oturum();
GonderimHatasi mukerrer();

} // namespace kovenar::hizmet::GonderimHatalari
