#pragma once

#include "Deneme/Portal/SahteBuro.h"
#include "KovenarAlan/Json/JSONDegeri.h"

// The case files of one imaginary lawyer, in the forms in which the lawyer portal answers.
namespace kovenar::deneme::SahtePortalVerileri {

// From now on this process's portals also have `buroDosyalari`; without it they have six cases.
void buroyuBuyut(bool buyuk = true);

// Also one that is only being opened, which has no number and no details yet.
bool dosyaVar(const QString& id);

// The recipe that the web panel would supply for the stand-in portal.
JSONDegeri tarif();

// What the portal answers to a JSON request under a path of the recipe; nothing for an unknown path.
// `sunulanlar`: what was filed to the request's case in this run.
std::optional<JSONDegeri> yanit(const QString& yol, const JSONDegeri& govde,
                                const QMap<QString, QString>& sorgu, const QList<Evrak>& sunulanlar = {});

struct Belge
{
    QString ad;
    QString tur;
    QByteArray veri;
};
// A document as its own file or in its viewable form; nothing when the file has no such document.
std::optional<Belge> belge(const QString& evrakId, const QString& dosyaId, bool udf,
                           const QList<Evrak>& sunulanlar = {});
Belge belge(const Dosya& dosya, const Evrak& evrak, bool udf);

// Real files of one page, for the other stand-ins.
QByteArray ornekPdf(const QStringList& basliklar, const QString& metin);
QByteArray ornekUdf(const QString& baslik, const QString& metin);

} // namespace kovenar::deneme::SahtePortalVerileri
