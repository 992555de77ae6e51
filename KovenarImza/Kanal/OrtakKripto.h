#pragma once

#include "KovenarImza/JsonDeger.h"

// The cryptography that a station and its client computers share. Pure, for any thread.
namespace kovenar::imza::OrtakKripto {

// What an envelope is bound to without carrying it.
namespace Ek {
QString istek(const QString& cihazId);
QString yanit(const QString& cihazId, const QString& istekId);
QString eslesme(const QString& cihazId);
} // namespace Ek

// Public keys travel as 44 bytes of SubjectPublicKeyInfo. The readers give the raw key or throw ORTAK_ZARF.
QByteArray spkiOlustur(QByteArrayView acik);
QByteArray acikAnahtarCoz(QByteArrayView spki);
QByteArray imzaAnahtariCoz(QByteArrayView spki);

QByteArray ortakSir(QByteArrayView ozel, QByteArrayView karsiAcik);
QByteArray kanalAnahtari(QByteArrayView sir, QByteArrayView tuz);
// Six digits that both ends of one channel show.
QString dogrulamaKodu(QByteArrayView kanalAnahtari);

// Each side's proof that it knows the pairing code.
QByteArray istemciKaniti(QByteArrayView kodAnahtari, QByteArrayView istemciSpki, QByteArrayView istasyonSpki);
QByteArray istasyonKaniti(QByteArrayView kodAnahtari, QByteArrayView istemciSpki,
                          QByteArrayView istasyonSpki);

// The JSON text of `uyeler`, which is not empty, with an envelope behind them: "n" is Base64 of the nonce,
// "t" of the ciphertext with its tag.
QByteArray muhurluGovde(const JsonDeger::Nesne& uyeler, QByteArrayView anahtar, const QString& ek,
                        QByteArrayView duz, const QByteArray& nonce);
// Reads the fields as base64Coz does. Throws ORTAK_ZARF for a malformed envelope, ORTAK_ESLESME_GECERSIZ for
// one that is not authentic.
QByteArray ac(QByteArrayView anahtar, const QString& ek, QByteArrayView n, QByteArrayView t);

// Forgives white space, the URL-safe alphabet and missing padding.
std::optional<QByteArray> base64Coz(const std::optional<QString>& metin);

constexpr qsizetype kodUzunlugu = 8;
QString kodUret(QByteArrayView rastgele);
QString kodBicimle(const QString& kod);
QString kodNormallestir(const QString& yazilan);
// Slow on purpose: not for the main thread.
QByteArray kodAnahtari(const QString& kod, QByteArrayView tuz);

} // namespace kovenar::imza::OrtakKripto
