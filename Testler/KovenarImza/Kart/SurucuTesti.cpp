/*
 * Tests the search for PKCS#11 drivers and the order of trying them, the reading of a library's
 * processor from its header, the texts of card errors and the choice of a reader. For most
 * searches kesif supplies a pretended disk and environment as functions, so the results don't
 * depend on the machine.
 */
#include "KovenarImza/Kart/AkilliKartOkuyucu.h"
#include "KovenarImza/Kart/MachOMimarisi.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/Pkcs11Kutuphanesi.h"
#include "KovenarImza/Kart/SurucuKesfi.h"

#include <gtest/gtest.h>

#include <QFileInfo>
#include <QTemporaryFile>

#include <algorithm>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

// The disk holds just dosyalar, compared with or without regard to case as the table says. The
// functions capture copies because the search calls them after the arguments are gone.
SurucuKesfi kesif(const QStringList& dosyalar, const QString& istenen = {},
                  const SurucuTablosu& tablo = SurucuTablosu::buSistem())
{
    QProcessEnvironment ortam;
    if (!istenen.isEmpty())
        ortam.insert(u"TZ_AGENT_PKCS11_LIB"_s, istenen);
    const auto harf = tablo.harfDuyarli ? Qt::CaseSensitive : Qt::CaseInsensitive;
    return {[dosyalar, harf](const QString& yol) { return dosyalar.contains(yol, harf); },
            [ortam] { return ortam; }, tablo};
}

QStringList yollar(const QList<Surucu>& suruculer)
{
    QStringList liste;
    for (const Surucu& surucu : suruculer)
        liste.append(surucu.path);
    return liste;
}

const QString akis = u"/usr/local/lib/libakisp11.so"_s;
const QString safenet = u"/usr/lib/libeToken.so"_s;
const QString opensc = u"/usr/lib64/opensc-pkcs11.so"_s;

} // namespace

TEST(DriverSearch, FindsTheMakersDriversAndTheOneThatTheEnvironmentNames)
{
    const QList<Surucu> hepsi{{akis, u"AKIS"_s, {}, 64},
                              {u"/usr/lib/akisp11.so"_s, u"AKIS"_s, {}, 64},
                              {u"/usr/lib/libeTPkcs11.so"_s, u"SAFENET"_s, {}, 64},
                              {safenet, u"SAFENET"_s, {}, 64},
                              {u"/usr/lib/libaetpkss1.so"_s, u"ETUGRA"_s, {}, 64},
                              {opensc, u"OPENSC"_s, {}, 64}};
    EXPECT_EQ(kesif(yollar(hepsi)).suruculer(), hepsi);
    // The distribution's own, where it is installed.
    SurucuKesfi burada = SurucuKesfi::sistem();
    // A driver named by the machine's own environment would otherwise get into the result.
    burada.ortam = [] { return QProcessEnvironment(); };
    EXPECT_TRUE(
        std::ranges::any_of(burada.suruculer(), [](const Surucu& s) { return s.brand == u"OPENSC"; }));
    EXPECT_TRUE(kesif({akis}, u"/yok.so"_s).suruculer().size() == 1);

    // Names that differ in case are two files here, and the one from the environment comes first.
    // If both sources give the same path, it is listed once, as CUSTOM.
    const QStringList iki{u"/usr/lib/libakisp11.so"_s, u"/usr/lib/LIBAKISP11.SO"_s};
    EXPECT_EQ(yollar(kesif(iki, iki[1]).suruculer()), (QStringList{iki[1], iki[0]}));
    EXPECT_EQ(kesif({iki[0]}, iki[0]).suruculer(),
              (QList<Surucu>{{iki[0], u"CUSTOM"_s, u"TZ_AGENT_PKCS11_LIB"_s, 64}}));
    const QString baska = u"/usr/lib/LIBAKISP11.DYLIB"_s;
    EXPECT_EQ(yollar(kesif({baska}, baska, SurucuTablosu::macos()).suruculer()), QStringList{baska});
}

TEST(DriverSearch, TriesTheDriverThatWorkedThenTheBest)
{
    // The remembered driver goes first, then AKIS before OPENSC, although the disk lists them the
    // other way round. A remembered driver that is gone is left out.
    const Surucu hatirlanan{safenet, u"SAFENET"_s, {}, 64};
    EXPECT_EQ(yollar(kesif({opensc, safenet, akis}).denemeSirasi(hatirlanan)),
              (QStringList{safenet, akis, opensc}));
    EXPECT_EQ(yollar(kesif({opensc, akis}).denemeSirasi(hatirlanan)), (QStringList{akis, opensc}));

    // Windows keeps 32-bit libraries in SysWOW64. Such a driver is dropped beside a 64-bit one,
    // even if the environment names it, but tried when it is alone.
    const QString eski = u"/c/SysWOW64/akisp11.dll"_s;
    EXPECT_EQ(yollar(kesif({eski, opensc}, eski).denemeSirasi({})), QStringList{opensc});
    EXPECT_EQ(yollar(kesif({eski}, eski).denemeSirasi({})), QStringList{eski});

    // The bits weigh more than the brand: AKIS goes before OPENSC above, but not with 32 against
    // 64.
    const Surucu akis32{u"a"_s, u"AKIS"_s, {}, 32};
    const Surucu opensc64{u"b"_s, u"OPENSC"_s, {}, 64};
    EXPECT_EQ(SurucuKesfi::sirala({akis32, opensc64}), opensc64);
    EXPECT_EQ(SurucuKesfi::sirala({}), std::nullopt);
}

TEST(DriverArchitecture, IsReadFromTheHeader)
{
    // The 16 bytes of ELF identification; the type and the machine follow, two bytes each, so 3e00
    // is x86_64.
    const QByteArray elf = QByteArray::fromHex("7f454c46020101") + QByteArray(9, '\0');
    // A thin Mach-O file has its processor in bytes 4 to 7, little-endian: 0c000001 is 0x0100000c,
    // arm64. A universal one counts its entries big-endian, 20 bytes each, so 16 zeros separate
    // two processors. The count 0x20 is refused although 32 entries, 648 bytes with the header,
    // would fit into 4096.
    const std::pair<QByteArray, std::optional<QStringList>> durumlar[] = {
        {QByteArray::fromHex("cffaedfe0c000001"), QStringList{u"arm64"_s}},
        {QByteArray::fromHex("cefaedfe12000000"), QStringList{u"cpu_0x00000012"_s}},
        {QByteArray::fromHex("cafebabe0000000201000007") + QByteArray(16, '\0') +
             QByteArray::fromHex("0100000c"),
         QStringList{u"x86_64"_s, u"arm64"_s}},
        {QByteArray::fromHex("cafebabe0000000201000007"), std::nullopt},
        {QByteArray::fromHex("cafebabe0000000001000007"), std::nullopt},
        {QByteArray::fromHex("cafebabe0000002001000007").leftJustified(4096, '\0'), std::nullopt},
        {QByteArray::fromHex("cffaedfe0c0000"), std::nullopt},
        {"#!/bin/sh", std::nullopt},
        {elf + QByteArray::fromHex("03003e00"), QStringList{u"x86_64"_s}},
        {elf + QByteArray::fromHex("0300b700"), QStringList{u"arm64"_s}},
    };
    for (const auto& [baslik, beklenen] : durumlar)
        EXPECT_EQ(MachOMimarisi::baslikMimarileri(baslik), beklenen) << baslik.toHex().constData();
}

TEST(DriverArchitecture, AForeignDriverIsExplained)
{
    QTemporaryFile dosya;
    ASSERT_TRUE(dosya.open());
    dosya.write(QByteArray::fromHex("cffaedfe12000000"));
    // The header is read through the file's name, so it has to leave the buffer first.
    dosya.flush();
    EXPECT_FALSE(MachOMimarisi::surucuUyumluMu(dosya.fileName()));
    try {
        Pkcs11Kutuphanesi::yukle(dosya.fileName());
        FAIL();
    } catch (const KovenarHatasi& hata) {
        EXPECT_EQ(hata.kod, u"EIMZA_SURUCU_MIMARI"_s);
        EXPECT_EQ(hata.ayrinti[u"surucuMimari"_s], u"cpu_0x00000012"_s);
        EXPECT_TRUE(hata.ileti.contains(u"yalnız cpu_0x00000012 için derlenmiş"_s));
        EXPECT_FALSE(hata.ileti.contains(QFileInfo(dosya.fileName()).path()));
    }
    // The architecture check lets a missing file pass and leaves it to the loading, which throws.
    EXPECT_TRUE(MachOMimarisi::surucuUyumluMu(u"/yok"_s));
    EXPECT_THROW(Pkcs11Kutuphanesi::yukle(u"/yok"_s), KovenarHatasi);
}

TEST(CardErrors, SayWhatToDoOrNameTheCall)
{
    const auto pin = Pkcs11Hatalari::hata(0xa0, u"C_Login"_s);
    EXPECT_EQ(pin.kod, u"CKR_PIN_INCORRECT"_s);
    EXPECT_TRUE(pin.ileti.startsWith(u"PIN yanlış."_s));
    EXPECT_EQ(pin.ayrinti, (QMap<QString, QString>{{u"rv"_s, u"160"_s}}));
    // Without advice for the user the text is the call and the error's name, or eight hex digits
    // for a code without a name.
    EXPECT_EQ(Pkcs11Hatalari::hata(0x70, u"C_SignInit"_s).ileti, u"C_SignInit -> CKR_MECHANISM_INVALID"_s);
    // Drawn while it signs.
    EXPECT_EQ(Pkcs11Hatalari::hata(0x5, u"C_Sign"_s).ileti, Pkcs11Hatalari::hata(0x30, u"C_Sign"_s).ileti);
    EXPECT_EQ(Pkcs11Hatalari::hata(0x191, u"C_OpenSession"_s).ileti, u"C_OpenSession -> 0x00000191"_s);

    // Feeds the errors one by one to dahaAnlamli, which keeps the more telling one in hata. It
    // needs at least one code, because the result is read from there.
    const auto secilen = [](const QStringList& kodlar) {
        std::optional<KovenarHatasi> hata;
        for (const QString& kod : kodlar)
            Pkcs11Hatalari::dahaAnlamli(hata, {kod, kod, 500});
        return hata->kod;
    };
    EXPECT_EQ(secilen({u"CKR_DEVICE_REMOVED"_s, u"CKR_DEVICE_ERROR"_s}), u"CKR_DEVICE_REMOVED"_s);
    EXPECT_EQ(secilen({u"SURUCU_YUKLENEMEDI"_s, u"NO_TOKEN"_s, u"CKR_PIN_LOCKED"_s}), u"CKR_PIN_LOCKED"_s);
}

TEST(CardReader, TheFirstReaderWithACardCounts)
{
    using Yuva = AkilliKartOkuyucu::Yuva;
    // A reader with a card wins wherever it stands. Otherwise the first one whose first flag is
    // set is named, which passes over A in the last case.
    const std::pair<QList<Yuva>, AkilliKartOkuyucu::Durum> durumlar[] = {
        {{}, {std::nullopt, false}},
        {{Yuva{u"A"_s, true, false}, Yuva{u"B"_s, true, true}}, {u"B"_s, true}},
        {{Yuva{u"A"_s, true, false}, Yuva{u"B"_s, true, false}}, {u"A"_s, false}},
        {{Yuva{u"A"_s, false, false}, Yuva{u"B"_s, true, false}}, {u"B"_s, false}},
    };
    for (const auto& [yuvalar, beklenen] : durumlar)
        EXPECT_EQ(AkilliKartOkuyucu::sec(yuvalar), beklenen);
}
