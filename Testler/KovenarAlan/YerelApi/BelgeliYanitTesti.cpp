/*
 * Checks that BelgeliYanit, given a body and raw bytes, writes exactly the text that results from
 * merging the bytes into the body as a base64 member.
 */
#include "KovenarAlan/YerelApi/BelgeliYanit.h"
#include "KovenarTemel/Metin/Base64.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(BelgeliYanit, IsWrittenAsIfItsBytesHadBeenText)
{
    for (const char* metin :
         {"{}", R"({"ok":true})", R"({"ad":"ç\"base64\":\"","a":{"base64":""},"boyut":1})"}) {
        // The lengths 0, 1 and 100'001 give no padding, two signs and one, as 100'001 leaves 2
        // when divided by 3.
        for (const QByteArray& belge : {QByteArray(), QByteArray("\xff"), QByteArray(100'001, '\xfb')}) {
            const JSONDegeri govde = JSONDegeri::oku(metin);
            EXPECT_EQ(BelgeliYanit(YerelYanit::tamam(govde), belge).govdeMetni(),
                      govde.birlestir({{u"base64"_s, base64Yaz(belge)}}).veri());
        }
    }
}
