#include "KovenarImza/Kart/SurucuKesfi.h"

#include <QFile>

#include <algorithm>

namespace kovenar::imza {

const SurucuTablosu& SurucuTablosu::macos()
{
    static const SurucuTablosu tablo{
        {u"/usr/local/lib"_s, u"/opt/homebrew/lib"_s, u"/usr/lib"_s, u"/Library/OpenSC/lib"_s,
         u"/Library/Frameworks/eToken.framework/Versions/A"_s, u"/Library/Akia"_s, u"/Library/Akis"_s},
        {{u"libakisp11.dylib"_s, u"AKIS"_s},
         {u"akisp11.dylib"_s, u"AKIS"_s},
         {u"libeTPkcs11.dylib"_s, u"SAFENET"_s},
         {u"libeToken.dylib"_s, u"SAFENET"_s},
         {u"libaetpkss1.dylib"_s, u"ETUGRA"_s},
         {u"opensc-pkcs11.so"_s, u"OPENSC"_s}},
        false};
    return tablo;
}

const SurucuTablosu& SurucuTablosu::linux_()
{
#ifdef Q_PROCESSOR_ARM
    const QString cokMimari = u"/usr/lib/aarch64-linux-gnu"_s;
#else
    const QString cokMimari = u"/usr/lib/x86_64-linux-gnu"_s;
#endif
    static const SurucuTablosu tablo{{u"/usr/local/lib"_s, u"/usr/lib"_s, cokMimari, u"/usr/lib64"_s},
                                     {{u"libakisp11.so"_s, u"AKIS"_s},
                                      {u"akisp11.so"_s, u"AKIS"_s},
                                      {u"libeTPkcs11.so"_s, u"SAFENET"_s},
                                      {u"libeToken.so"_s, u"SAFENET"_s},
                                      {u"libaetpkss1.so"_s, u"ETUGRA"_s},
                                      {u"opensc-pkcs11.so"_s, u"OPENSC"_s}},
                                     true};
    return tablo;
}

const SurucuTablosu& SurucuTablosu::buSistem()
{
#ifdef Q_OS_MACOS
    return macos();
#else
    return linux_();
#endif
}

SurucuKesfi SurucuKesfi::sistem()
{
    return {[](const QString& yol) { return QFile::exists(yol); }, &QProcessEnvironment::systemEnvironment};
}

QList<Surucu> SurucuKesfi::suruculer() const
{
    QList<Surucu> liste;
    const auto ekle = [&](Surucu surucu) {
        const QString anahtar = tablo.anahtar(surucu.path);
        const bool var = std::any_of(liste.begin(), liste.end(),
                                     [&](const Surucu& s) { return tablo.anahtar(s.path) == anahtar; });
        if (!var && dosyaVarMi(surucu.path))
            liste.append(std::move(surucu));
    };
    const QString degisken = QString::fromLatin1(ortamDegiskeni);
    const QString istenen = ortam().value(degisken);
    if (!istenen.isEmpty())
        ekle({istenen, u"CUSTOM"_s, degisken, istenen.contains(u"syswow64", Qt::CaseInsensitive) ? 32 : 64});
    for (const QString& klasor : tablo.klasorler) {
        for (const auto& [ad, brand] : tablo.kitapliklar)
            ekle({klasor + u'/' + ad, brand, std::nullopt, 64});
    }
    return liste;
}

std::optional<QString> SurucuKesfi::olmayan() const
{
    const QString istenen = ortam().value(QString::fromLatin1(ortamDegiskeni));
    return istenen.isEmpty() || dosyaVarMi(istenen) ? std::nullopt : std::optional(istenen);
}

std::optional<Surucu> SurucuKesfi::sirala(const QList<Surucu>& suruculer)
{
    const auto puan = [](const Surucu& s) { return (s.bits == 64 ? 2 : 0) + (s.brand == u"AKIS" ? 1 : 0); };
    const auto enIyi = std::max_element(suruculer.begin(), suruculer.end(),
                                        [&](const auto& a, const auto& b) { return puan(a) < puan(b); });
    return enIyi == suruculer.end() ? std::nullopt : std::optional(*enIyi);
}

QList<Surucu> SurucuKesfi::denemeSirasi(const std::optional<Surucu>& hatirlanan) const
{
    const QList<Surucu> hepsi = suruculer();
    QList<Surucu> adaylar;
    std::copy_if(hepsi.begin(), hepsi.end(), std::back_inserter(adaylar),
                 [](const Surucu& s) { return s.bits.value_or(64) == 64; });

    const auto icinde = [this](const QList<Surucu>& liste, const Surucu& surucu) {
        return std::any_of(liste.begin(), liste.end(), [&](const Surucu& s) {
            return tablo.anahtar(s.path) == tablo.anahtar(surucu.path);
        });
    };
    QList<Surucu> sira;
    const auto ekle = [&](const Surucu& surucu) {
        if (!icinde(sira, surucu))
            sira.append(surucu);
    };
    if (hatirlanan && icinde(adaylar, *hatirlanan))
        ekle(*hatirlanan);
    if (const auto enIyi = sirala(hepsi))
        ekle(*enIyi);
    for (const Surucu& surucu : adaylar)
        ekle(surucu);
    return sira;
}

} // namespace kovenar::imza
