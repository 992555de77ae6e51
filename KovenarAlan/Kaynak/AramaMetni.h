#pragma once

#include "KovenarAlan/Taslak/EsasNo.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QRegularExpression>
#include <QStringList>

#include <algorithm>

namespace kovenar {

// What the user typed into a search field, ready to be looked for; empty means everything.
inline QString aramaMetni(QStringView sorgu)
{
    return esassiz(trKucuk(kenarBosluksuz(sorgu).toString()));
}

// Whether the fields, one after the other, hold a text made by `aramaMetni`.
inline bool aramadaVar(const QString& aranan, const QStringList& alanlar)
{
    const QString metin = trKucuk(alanlar.join(u' '));
    return metin.contains(aranan) || esassiz(metin).contains(aranan);
}

// The records whose fields, told by `alanlar`, hold what the user typed; where none does, those that hold
// each of its words. All of them when nothing was typed.
template <class K, class A>
QList<K> ara(const QList<K>& kayitlar, const QString& sorgu, A alanlar)
{
    const QString aranan = aramaMetni(sorgu);
    const auto bulunanlar = [&](const QStringList& parcalar) {
        QList<K> bulunan;
        for (const K& kayit : kayitlar) {
            const QStringList metinler = alanlar(kayit);
            if (std::ranges::all_of(parcalar, [&](const QString& p) { return aramadaVar(p, metinler); }))
                bulunan.append(kayit);
        }
        return bulunan;
    };
    const auto butun = bulunanlar({aranan});
    // Quotes and commas are no part of a word.
    static const QRegularExpression kelimeArasi(uR"([^\p{L}\p{N}]*(?:\s|^|$)[^\p{L}\p{N}]*)"_s);
    const QStringList kelimeler = aranan.split(kelimeArasi, Qt::SkipEmptyParts);
    return butun.isEmpty() && !kelimeler.isEmpty() ? bulunanlar(kelimeler) : butun;
}

} // namespace kovenar
