#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"

// Why a document was not filed. Every text says what became of it.
namespace kovenar::hizmet::GonderimHatalari {

GonderimHatasi girdi();
GonderimHatasi ozet();
GonderimHatasi dosyaYok(const TaslakDosyasi& dosya);
GonderimHatasi icraDosyasi();
CokluDosyaHatasi cokluEslesme(const QList<DogrulanmisDosya>& dosyalar);
GonderimHatasi baskaDosya(const DogrulanmisDosya& bulunan);
GonderimHatasi baskaKisi();
GonderimHatasi izinYok();
GonderimHatasi turYok(const QString& tur);
GonderimHatasi cokluTur(const QString& tur);
GonderimHatasi harcli();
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
