/*
 * Tests that closing the user's folders takes the rights of others from the program's own data
 * folder, leaves the folder above it as it was and doesn't create a missing one.
 */
#include "KovenarTemel/Dosya/Klasorler.h"

#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QScopeGuard>
#include <QTemporaryDir>

using namespace kovenar;

TEST(Klasorler, KullanicininKlasorleriniBaskalarinaKapatir)
{
    const QTemporaryDir ev;
    const QByteArray veri = qgetenv("XDG_DATA_HOME"), durum = qgetenv("XDG_STATE_HOME");
    // Runs also when an ASSERT leaves the test early, so later tests don't see the temporary
    // paths.
    const auto geri = qScopeGuard([&] {
        qputenv("XDG_DATA_HOME", veri);
        qputenv("XDG_STATE_HOME", durum);
    });
    qputenv("XDG_DATA_HOME", QFile::encodeName(ev.path()));
    qputenv("XDG_STATE_HOME", QFile::encodeName(ev.filePath(u"yok"_s)));
    const auto herkes =
        QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner | QFile::ReadOther | QFile::ExeOther;
    ASSERT_TRUE(QDir().mkpath(veriKlasoru()));
    for (const QString& klasor : {ev.path(), veriKlasoru()})
        ASSERT_TRUE(QFile::setPermissions(klasor, herkes));
    kullaniciKlasorleriniKapat();
    EXPECT_FALSE(QFile::permissions(veriKlasoru()) & (QFile::ReadOther | QFile::ExeOther));
    EXPECT_TRUE(QFile::permissions(ev.path()) & QFile::ReadOther) << "that one isn't ours";
    EXPECT_FALSE(QFile::exists(durumKlasoru()));
}
