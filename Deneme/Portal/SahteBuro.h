#pragma once

#include <QDate>
#include <QStringList>

// The records of the stand-in portal.
namespace kovenar::deneme::SahtePortalVerileri {

struct Evrak
{
    // What it was filed as.
    enum class Bicim { udf, pdf, tiff };

    qint64 id;
    QString no;
    QString tur;
    QDate tarih;
    QString gonderen;
    QString metin;
    Bicim bicim = Bicim::udf;
    QByteArray asil = {}; // of a filing: the signed file
};

struct Dosya
{
    qint64 id;
    QString no;
    QString birim; // the unit type's code
    QString birimAdi;
    QString birimId;
    QString tur;
    int turKod;
    bool kapali;
    QStringList taraflar;
    QList<Evrak> evraklar;
};

// Enough cases of every jurisdiction for the lists to need their search and their second page.
QList<Dosya> buroDosyalari();

} // namespace kovenar::deneme::SahtePortalVerileri
