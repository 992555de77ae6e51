#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <system_error>

namespace kovenar::arayuz {

// ".udf" files on this computer. Safe on any thread.
namespace UdfDosyasi {

bool udfMi(const QString& yol);
// The same file, also through links and other spellings.
bool ayniDosya(const QString& a, const QString& b);

// Throws std::system_error, also for what is no plain file.
QByteArray oku(const QString& yol);
bool imzaliMi(QByteArrayView udf);

QByteArray paketle(const uyap::UdfBelge& belge);
// Would opening and saving give this file's content back exactly?
bool aynenYazilirMi(QByteArrayView udf);

// Replaces the file as a whole, behind any links and with its permissions. A file that is not `bilinen` and
// that we could not write again is first copied beside it; the answer is that copy's path. Throws
// std::system_error, and the file is as it was.
std::optional<QString> yaz(const QByteArray& udf, const QString& yol, const QByteArray& bilinen = {});

QString hataMetni(const std::exception& hata);
// With "~" for the home folder.
QString kisaYol(const QString& yol);

} // namespace UdfDosyasi

} // namespace kovenar::arayuz
