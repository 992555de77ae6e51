#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <system_error>

namespace kovenar::arayuz {

// Without a judgement of the signer's certificate.
enum class UdfImzasi { yok, gecerli, dogrulanamadi };

// A file's bytes as this program last read or wrote them; empty when it never did.
struct BilinenDosya
{
    QByteArray veri;
    bool bizden = false;
};

// ".udf" files on this computer. Safe on any thread.
namespace UdfDosyasi {

bool udfMi(const QString& yol);
// Where it lies, or would, behind any links.
QString gercekYol(const QString& yol);

// Why there is no such file; nothing when there is one.
std::error_code yoklugu(const QString& yol);
// Isn't its share or stick there, rather than the file?
bool uzaktaMi(const std::error_code& hata);
// Throws the same, and for what is no plain file.
QByteArray oku(const QString& yol);
// `gecerli` only for a signature over the very content that the document is read from.
UdfImzasi imza(QByteArrayView udf);
// The first signer's name in the certificate; empty when there is none to read.
QString imzalayan(QByteArrayView udf);

// With what else the file held that the document came from, but for its signature.
QByteArray paketle(const uyap::UdfBelge& belge, QByteArrayView asil = {});

struct Kopya
{
    QString yol;
    bool baskasinin = false;
};
// Replaces the file as a whole, behind any links and with its permissions. What somebody else has put there
// since, or what we could not write again, signed files among them, is first copied beside it. Throws
// std::system_error, and the file is as it was.
std::optional<Kopya> yaz(const QByteArray& udf, const QString& yol, const BilinenDosya& bilinen = {});

QString hataMetni(const std::exception& hata);
// With "~" for the home folder.
QString kisaYol(const QString& yol);

} // namespace UdfDosyasi

} // namespace kovenar::arayuz
