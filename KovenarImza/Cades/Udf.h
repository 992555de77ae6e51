#pragma once

#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QList>
#include <QString>

#include <optional>

namespace kovenar::imza {

// The container of the judiciary's documents: a ZIP with "content.xml" and, once signed, "sign.sgn".
namespace Udf {

using Dosya = ZipGirdisi;

// Why fetched bytes must not be signed.
struct IcerikHatasi
{
    QString ileti;
    bool oturumDustu = false; // a log-in page came in the document's place
    bool operator==(const IcerikHatasi&) const = default;
};

QByteArray zipYaz(const QList<Dosya>& dosyalar);
QByteArray paketle(const QByteArray& icerik, const QByteArray& imza);
// Every entry; nothing when the container is damaged.
std::optional<QList<Dosya>> dosyalar(QByteArrayView udf);
// Nothing, too, when any entry is damaged: what is signed anew must be whole.
std::optional<QByteArray> icerikXml(QByteArrayView udf);

// Nothing when the bytes look like a "content.xml"; etiket names what was fetched.
std::optional<IcerikHatasi> icerikDenetle(QByteArrayView veri, const QString& etiket);

} // namespace Udf

} // namespace kovenar::imza
