#include "KovenarImza/Cades/Udf.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::imza::Udf {

namespace {

QString bas(QByteArrayView veri, qsizetype bayt)
{
    return QString::fromUtf8(veri.first(std::min(bayt, veri.size())));
}

bool bulunur(const QString& metin, const QString& desen)
{
    return QRegularExpression(desen, QRegularExpression::CaseInsensitiveOption).match(metin).hasMatch();
}

} // namespace

QByteArray zipYaz(const QList<Dosya>& dosyalar)
{
    return kovenar::zipYaz(dosyalar);
}

QByteArray paketle(const QByteArray& icerik, const QByteArray& imza)
{
    return zipYaz({{u"content.xml"_s, icerik}, {u"sign.sgn"_s, imza}});
}

std::optional<QList<Dosya>> dosyalar(QByteArrayView udf)
{
    return zipOku(udf);
}

std::optional<QByteArray> icerikXml(QByteArrayView udf)
{
    const auto hepsi = dosyalar(udf);
    if (!hepsi)
        return std::nullopt;
    const auto icerik = std::ranges::find(*hepsi, u"content.xml"_s, &Dosya::ad);
    return icerik == hepsi->end() ? std::nullopt : std::optional(icerik->veri);
}

std::optional<IcerikHatasi> icerikDenetle(QByteArrayView veri, const QString& etiket)
{
    if (veri.isEmpty())
        return IcerikHatasi{etiket + u" boş geldi — imzalanmadı."_s};
    const QString baslik = bas(veri, 400).remove(u'\uFEFF').trimmed();
    if (bulunur(baslik, u"^<!doctype\\s+html|^<html|<html[\\s>]|<body[\\s>]"_s)) {
        const bool dustu = bulunur(bas(veri, 4000), u"login|giri[sş]|oturum|nosessionobject"_s);
        return IcerikHatasi{etiket + u" yerine bir web sayfası döndü"_s +
                                (dustu ? u" (UYAP oturumu düşmüş)"_s : QString()) + u" — imzalanmadı."_s,
                            dustu};
    }
    if (!baslik.startsWith(u'<'))
        return IcerikHatasi{etiket + u" yerine beklenmeyen yanıt: "_s + ilkGorunur(baslik, 160).toString()};
    if (!bulunur(bas(veri, 8000), u"<template[\\s>]"_s))
        return IcerikHatasi{etiket + u" UDF şablonu tanınmadı (template etiketi yok) — imzalanmadı."_s};
    return {};
}

} // namespace kovenar::imza::Udf
