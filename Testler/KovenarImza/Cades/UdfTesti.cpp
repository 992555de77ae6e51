/*
 * Checks that Udf packs a document and its signature into a ZIP archive, reads them back, and
 * tells a template from content that must not be signed.
 */
#include "KovenarImza/Cades/Udf.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::imza;

TEST(Udf, paketleneniGeriVerir)
{
    const QByteArray udf = Udf::paketle("<template/>", "imza");
    EXPECT_EQ(Udf::dosyalar(udf),
              (QList<Udf::Dosya>{{u"content.xml"_s, "<template/>"}, {u"sign.sgn"_s, "imza"}}));
    EXPECT_EQ(Udf::icerikXml(udf), "<template/>");
    EXPECT_EQ(Udf::icerikXml("<html>"), std::nullopt);
    QByteArray bozuk = udf;
    // In a ZIP directory entry the name starts at byte 46 and the CRC-32 at byte 16, hence 30
    // back. The directory follows the files, so the last match is in it.
    bozuk[bozuk.lastIndexOf("content.xml") - 30] ^= 1; // its check sum in the directory
    EXPECT_EQ(Udf::icerikXml(bozuk), std::nullopt);
}

TEST(Udf, imzalanmayacakIcerik)
{
    const QString dustu = u"Belge yerine bir web sayfası döndü (UYAP oturumu düşmüş) — imzalanmadı."_s;
    // No value means fit to sign, and true marks a login page. The unexpected answer is quoted up
    // to 160 characters: 10 of JSON and 150 dots.
    const QList<std::pair<QByteArray, std::optional<Udf::IcerikHatasi>>> durumlar = {
        {"<?xml version='1.0'?>\n<template format_id='1.8'>", {}},
        {"", {{u"Belge boş geldi — imzalanmadı."_s}}},
        {"  \xEF\xBB\xBF<!DOCTYPE  HTML><form id='login'>", {{dustu, true}}},
        {"<HTML><body>Giriş yapın", {{dustu, true}}},
        {"<html><body>Bakım", {{u"Belge yerine bir web sayfası döndü — imzalanmadı."_s}}},
        {"<?xml version='1.0'?><svg/>",
         {{u"Belge UDF şablonu tanınmadı (template etiketi yok) — imzalanmadı."_s}}},
        {"{\"hata\":1}" + QByteArray(300, '.'),
         {{u"Belge yerine beklenmeyen yanıt: {\"hata\":1}"_s + QString(150, u'.')}}},
    };
    for (const auto& [veri, beklenen] : durumlar)
        EXPECT_EQ(Udf::icerikDenetle(veri, u"Belge"_s), beklenen) << veri.toStdString();
}
