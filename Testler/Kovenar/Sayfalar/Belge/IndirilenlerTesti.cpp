/*
 * Checks the way a document gets from a server's answer to a local file: a name is picked and
 * cleaned, the bytes are written under a name not yet taken, and the written file is judged fit
 * for another program or not. Names are tested as a table without a disk. The tests that write
 * each use their own temporary folder, so the order of the tests doesn't matter.
 */
#include "Kovenar/Sayfalar/Belge/Indirilenler.h"

#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"
#include "KovenarAlan/KovenarHatasi.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFileInfo>
#include <QScopeGuard>
#include <QTemporaryDir>

#include <csignal>

#include <sys/resource.h>

namespace kovenar::arayuz {
namespace {

TEST(Indirilenler, ChoosesACleanNameWithAnExtension)
{
    const QString pdf = u"application/pdf"_s;
    const struct
    {
        // The document's own name wins if it ends in an extension. Otherwise the suggested one is
        // taken unless cleaning leaves it blank, and the type adds what is missing. In
        // "12.12.2026" the last dot starts no extension, so .pdf still follows.
        std::optional<QString> kendi;
        QString onerilen, tur, beklenen;
    } durumlar[]{
        {u"a/b:c?\n.pdf"_s, u"x.tif"_s, pdf, u"a_b_c__.pdf"_s},
        {u"../../.profile"_s, {}, {}, u"_.._.profile"_s},
        {u"karar"_s, u"Üst yazı.tif"_s, pdf, u"Üst yazı.tif"_s},
        {u"karar"_s, u"Üst yazı"_s, u"application/pdf;charset=UTF-8"_s, u"Üst yazı.pdf"_s},
        {{}, u"T.C. ANKARA 5. İCRA DAİRESİ"_s, pdf, u"T.C. ANKARA 5. İCRA DAİRESİ.pdf"_s},
        {u"karar"_s, u" ... "_s, u"application/octet-stream"_s, u"karar"_s},
        {u"..."_s, u"  "_s, pdf, u"tebligat-belgesi.pdf"_s},
        {u"ek\u202Efdp.sh"_s, {}, pdf, u"ek_fdp.sh"_s},
        {{}, u"Tensip zaptı 12.12.2026"_s, pdf, u"Tensip zaptı 12.12.2026.pdf"_s},
        {QString(300, u'a') + u".tif"_s, {}, pdf, QString(120, u'a') + u".pdf"_s},
    };
    for (const auto& d : durumlar)
        EXPECT_EQ(kayitAdi(d.kendi, d.onerilen, d.tur).toStdString(), d.beklenen.toStdString());
}

TEST(Indirilenler, NumbersWhatWouldOverwriteAndStaysInItsFolder)
{
    const QTemporaryDir klasor;
    // The link's target doesn't exist, so a check that follows links would find this name free and
    // write outside the folder. The name has to count as taken, hence (3) below.
    QFile::link(klasor.filePath(u"baska-yer"_s), klasor.filePath(u"belge (2).pdf"_s));
    EXPECT_EQ(yeniDosyaYaz(klasor.path(), u"belge.pdf"_s, "bir"), klasor.filePath(u"belge.pdf"_s));
    EXPECT_EQ(yeniDosyaYaz(klasor.path(), u"belge.pdf"_s, "ikinci"), klasor.filePath(u"belge (3).pdf"_s));
    // Still the 3 bytes of "bir": the 6 of "ikinci" went elsewhere.
    EXPECT_EQ(QFileInfo(klasor.filePath(u"belge.pdf"_s)).size(), 3);
    EXPECT_EQ(yeniDosyaYaz(klasor.path(), u"../x.pdf"_s, {}), klasor.filePath(u"_x.pdf"_s));

    // A name may have 255 bytes and € takes 3. With ".pdf" 83 of them fit, 253 bytes in all; with
    // " (2).pdf" 82, which makes 254.
    for (const QString& son : {u"€.pdf"_s, u"€ (2).pdf"_s}) {
        const QString yol = yeniDosyaYaz(klasor.path(), QString(120, u'€') + u".pdf"_s, {});
        EXPECT_TRUE(yol.endsWith(son));
        EXPECT_GE(QFileInfo(yol).fileName().toUtf8().size(), 253);
    }
}

TEST(Indirilenler, LeavesNoPartOfAFileThatDidNotFit)
{
    const QTemporaryDir klasor;
    rlimit onceki{};
    ::getrlimit(RLIMIT_FSIZE, &onceki);
    // Only the soft limit goes down. Without privileges a lowered hard limit could not be raised
    // again.
    const rlimit dar{100, onceki.rlim_max};
    // By default this signal ends the process. Ignored, it lets the write fail with an error that
    // can be thrown.
    const auto isleyici = std::signal(SIGXFSZ, SIG_IGN);
    {
        ::setrlimit(RLIMIT_FSIZE, &dar);
        const auto geriAl = qScopeGuard([&] { ::setrlimit(RLIMIT_FSIZE, &onceki); });
        EXPECT_THROW(yeniDosyaYaz(klasor.path(), u"a.pdf"_s, QByteArray(1000, 'x')), KovenarHatasi);
    }
    std::signal(SIGXFSZ, isleyici);
    EXPECT_TRUE(QDir(klasor.path()).isEmpty());
}

TEST(Indirilenler, OnlyDocumentsGoToAnotherProgram)
{
    const QTemporaryDir klasor;
    // Name and content both have to pass: a PDF header doesn't help .desktop, nor the name .pdf a
    // script. The _ba literals keep their zero bytes, at which a plain string would end.
    const std::tuple<QString, QByteArray, bool> durumlar[]{
        {u"a.PDF"_s, "%PDF-1.4\n", true},
        {u"a.udf"_s, "PK\3\4....", true},
        {u"a.txt"_s, "Sayın ilgili", true},
        {u"a.desktop"_s, "%PDF-1.4\n", false},
        {u"a"_s, "%PDF-1.4\n", false},
        {u"b.pdf"_s, "#\n[Desktop Entry]\nExec=x", false},
        {u"b.txt"_s, "#!/bin/sh\n", false},
        {u"b.png"_s, "\177ELF\2\1\1", false},
        {u"c.pdf"_s, "<html><script>", false},
        {u"c.html"_s, "Sayın ilgili", false},
        {u"d.mp4"_s, "\0\0\0\x18 ftypmp42"_ba, true},
        {u"d.pptx"_s, "PK\3\4....", true},
        {u"d.rar"_s, "Rar!\x1A\x07\0"_ba, true},
        {u"d.eyp"_s, "PK\3\4....", true},
        {u"e.deb"_s, "!<arch>\ndebian", false},
        {u"e.jar"_s, "PK\3\4....", false},
        {u"e.py"_s, "import os", false},
        {u"e.url"_s, "[InternetShortcut]", false},
    };
    for (const auto& [ad, veri, acilir] : durumlar)
        EXPECT_EQ(acilabilirBelgeMi(yeniDosyaYaz(klasor.path(), ad, veri)), acilir) << ad.toStdString();
}

} // namespace
} // namespace kovenar::arayuz
