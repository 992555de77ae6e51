#pragma once

#include "Deneme/Site/SahteSite.h"

namespace kovenar::deneme {

// The stand-in of the citizen portal. The form's own person has five case files, anybody else one; every
// document carries the number of whoever fetched it.
class SahteVatandasPortali final : public SahteSite
{
public:
    SahteVatandasPortali()
        : SahteSite(u"UYAP Vatandaş (deneme)"_s, u"vatandas-oturumu"_s)
    {}

    // What this person gets for a document; empty when there is none.
    static QByteArray belge(const QString& kimlik, const QString& dosyaId, const QString& evrakId);

private:
    HTTPYaniti yanitla(const Cagri& cagri) override;
};

} // namespace kovenar::deneme
