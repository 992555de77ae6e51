#pragma once

#include "KovenarHizmetler/Indirme/IndirmePlani.h"

namespace kovenar::hizmet {

// What a scope would have to download, as far as the archive knows.
struct IndirmeTahmini
{
    qint64 acikDosya = 0; // these two whatever the scope
    qint64 kapaliDosya = 0;
    qint64 kapsamDosya = 0;
    qint64 listesizDosya = 0;
    qint64 eksikEvrak = 0;
    qint64 bilinenEvrak = 0; // in the lists that there are, stored or not

    QString metin() const;
    bool operator==(const IndirmeTahmini&) const = default;
};

// Why a download has stopped, beside the portal's limits.
inline const QString saklamaKapali = u"SAKLAMA_KAPALI"_s;
inline const QString yazilamiyor = u"YAZILAMIYOR"_s;

// A plan's progress for the screens.
struct IndirmeOzeti
{
    struct Tarama
    {
        qint64 biten = 0;
        qint64 toplam = 0;
        bool operator==(const Tarama&) const = default;
    };

    IndirmePlani::Durum durum = IndirmePlani::Durum::calisiyor;
    qint64 tamamlanan = 0;
    qint64 toplam = 0;
    qint64 kalanDosya = 0;
    qint64 indirilen = 0;
    qint64 atlanan = 0;
    std::optional<QString> sebep = {};
    std::optional<qint64> bekleBitis = {};
    std::optional<Tarama> tarama = {}; // while case lists are still being fetched
    std::optional<IndirmeKapsami> kapsam = {};
    qint64 atlananListe = 0;
    qint64 atlananDosya = 0;
    qint64 bitenDosya = 0;

    static IndirmeOzeti plandan(const IndirmePlani& plan);

    bool bitmedi() const { return durum != IndirmePlani::Durum::bitti; }
    // Working, or waiting to go on by itself.
    bool suruyor() const { return IndirmePlani::calisir(durum); }
    QString metin() const;
    QString beklemeMetni() const;
    // Of the state `durdu`.
    QString durmaNedeni() const;
    bool operator==(const IndirmeOzeti&) const = default;
};

} // namespace kovenar::hizmet
