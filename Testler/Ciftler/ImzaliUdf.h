/*
 * Signs the given XML with a generated key and packs the XML and its detached signature into one
 * UDF.
 */
#pragma once

#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/OzetAlgoritmasi.h"
#include "KovenarImza/Cades/Udf.h"

namespace kovenar::deneme {

// A document as the card signs it.
inline QByteArray imzaliUdf(const QByteArray& icerikXml)
{
    static const Anahtar anahtar = anahtarUret();
    imza::CadesBes::Girdi girdi;
    girdi.sertifikaDer = sertifikaYap(anahtar);
    girdi.icerik = icerikXml;
    girdi.ayrik = true;
    // The same girdi must serve both steps, since the signature covers what is derived from it
    // here.
    const QByteArray ozet = imza::digestInfo(girdi.ozet, imza::CadesBes::imzalanacakVeri(girdi));
    return imza::Udf::paketle(icerikXml, imza::CadesBes::paketle(girdi, hamImza(anahtar, ozet)));
}

} // namespace kovenar::deneme
