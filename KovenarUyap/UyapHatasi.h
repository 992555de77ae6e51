#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarUyap/UyapJSON.h"

#include <exception>
#include <optional>

namespace kovenar::uyap {

// The portal module's error: what its routes answer, `ekler` as further members.
class UyapHatasi : public std::exception
{
public:
    explicit UyapHatasi(std::optional<QString> kodu, QString iletisi, UyapJSON::Nesne ekleri = {});
    static UyapHatasi hatadan(const std::exception_ptr& hata);

    KovenarHatasi kovenarHatasi() const;

    const char* what() const noexcept override { return ne_.constData(); }
    bool operator==(const UyapHatasi& diger) const;

    std::optional<QString> kod;
    QString ileti;
    UyapJSON::Nesne ekler;

private:
    QByteArray ne_;
};

} // namespace kovenar::uyap
