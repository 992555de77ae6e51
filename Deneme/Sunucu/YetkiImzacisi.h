#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QByteArray>

namespace kovenar::deneme {

// A key with which the maker's server signs permission tokens. One name always gives the same key, so that a
// station's stored keys are still good in the next run.
class YetkiImzacisi
{
public:
    explicit YetkiImzacisi(QString kid = u"deneme-1"_s);

    const QString& kid() const { return kid_; }
    // Base64 of the SubjectPublicKeyInfo.
    QString acik() const;
    // The payload gets "v" and "kid" unless it has them.
    QString belirtec(const JSONDegeri::Nesne& yuk) const;

private:
    QString kid_;
    QByteArray ozel_;
};

} // namespace kovenar::deneme
