#pragma once

#include "KovenarTemel/SonYanitlar.h"
#include "KovenarUyap/Udf/UdfBelge.h"

#include <QHash>
#include <QVarLengthArray>

namespace kovenar::uyap {

// The value of an attribute; null when there is none of this name.
QStringView oznitelikDegeri(const UdfOznitelikler& oznitelikler, QStringView ad);
QString ofsetleriKaydir(const QString& xml, qint64 fark);
void oznitelikAta(UdfOznitelikler& oznitelikler, QStringView ad, const QString& deger);

// What attributes mean under the styles of a document, and which say a thing. Reader and writer share it, so
// that a text reads as it was meant.
class UdfBicemler
{
public:
    explicit UdfBicemler(const UdfCerceve& cerceve);

    // Without runs, and without text. `paragraf`: the attributes around the run.
    UdfParagraf paragraf(const UdfOznitelikler& oge) const;
    UdfRun run(const UdfOznitelikler& oge, const UdfOznitelikler& paragraf) const;
    static UdfSayfa sayfa(const UdfOznitelikler& oge);

    UdfOznitelikler yazilan(const UdfParagraf& paragraf) const;
    UdfOznitelikler yazilan(const UdfRun& run, const UdfOznitelikler& paragraf) const;
    static UdfOznitelikler yazilan(const UdfSayfa& sayfa);

private:
    UdfParagraf paragrafOku(const UdfOznitelikler& oge) const;
    UdfRun runOku(const UdfOznitelikler& oge, const UdfOznitelikler& paragraf) const;
    UdfOznitelikler paragrafYaz(const UdfParagraf& paragraf) const;
    UdfOznitelikler runYaz(const UdfRun& run, const UdfOznitelikler& paragraf) const;

    // Attributes, the nearest first.
    using Zincir = QVarLengthArray<const UdfOznitelikler*, 8>;
    void adliyiEkle(Zincir& zincir, const UdfOznitelikler& oge) const;

    const UdfCerceve cerceve_;
    QHash<QString, const UdfOznitelikler*> adlilar_;
    mutable SonYanitlar<UdfOznitelikler, UdfParagraf> paragraflar_;
    mutable SonYanitlar<std::pair<UdfOznitelikler, UdfOznitelikler>, UdfRun> runlar_;
    mutable SonYanitlar<UdfParagraf, UdfOznitelikler> yazilanParagraflar_;
    mutable SonYanitlar<std::pair<UdfRun, UdfOznitelikler>, UdfOznitelikler> yazilanRunlar_;
};

} // namespace kovenar::uyap
