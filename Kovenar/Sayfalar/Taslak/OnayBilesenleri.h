#pragma once

#include "Kovenar/Kit/Parca/Kutular.h"
#include "KovenarAlan/Taslak/Gonderim.h"

class QLineEdit;

// The small parts with which drafts and their facts are shown. Notes are the kit's NotKutusu.
namespace kovenar::arayuz {

class UygulamaModeli;

QWidget* taslakDurumRozeti(TaslakDurumu durum);
// A titled card of the detail pane.
QWidget* taslakBolumu(const QString& simge, const QString& baslik, const QString& aciklama, Oge icerik);
// The field in which the account's password is typed again, with its label.
Oge yenidenDogrulama(QLineEdit* sifre);

// The way to where UYAP is connected, also from a window of its own.
QWidget* uyapSayfasiDugmesi(UygulamaModeli& uygulama);
// What the lawyer has to know before she files the like again.
QString mukerrerUyarisi(const YerelGonderimKaydi& kayit);
// What speaks against sending this text to this case.
QStringList hedefUyarilari(const QString& metin, const DogrulanmisDosya& dosya);
QString ekBoyutuMetni(qint64 bayt);
// A dash for what is not there.
QString yoksaTire(const std::optional<QString>& metin);
QString zamanYaDaTire(std::optional<qint64> ms);

} // namespace kovenar::arayuz
