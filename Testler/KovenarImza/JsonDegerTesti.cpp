/*
 * Checks that a built JSON value is written member by member as given, and that equality follows
 * the written text.
 */
#include "KovenarImza/JsonDeger.h"

#include <gtest/gtest.h>

namespace kovenar::imza {

TEST(JsonDeger, writesMembersInTheOrderBuilt)
{
    // A repeated name stays twice, 3.0 and -0.0 become 3 and 0, raw text keeps its own spacing,
    // and empty raw text becomes null.
    const JsonDeger deger = JsonDeger::Nesne{{u"z"_s, u"a/b \"ş\""_s},
                                             {u"a"_s, JsonDeger::Dizi{1, 3.0, -0.0, 0.5, true, nullptr}},
                                             {u"ham"_s, JsonDeger::ham("{\"x\": 1}")},
                                             {u"bos"_s, JsonDeger::ham({})},
                                             {u"n"_s, JsonDeger::Nesne{}},
                                             {u"z"_s, JsonDeger::Dizi{}}};
    EXPECT_EQ(deger.veri().toStdString(),
              "{\"z\":\"a/b \\\"ş\\\"\",\"a\":[1,3,0,0.5,true,null],\"ham\":{\"x\": "
              "1},\"bos\":null,\"n\":{},\"z\":[]}");
}

TEST(JsonDeger, isEqualWhenItsTextIs)
{
    const JSONDegeri okunan = JSONDegeri::oku("{\"b\":1,\"a\":true,\"c\":null,\"d\":1.5}");
    EXPECT_EQ(JsonDeger::coz(okunan).veri(), "{\"a\":true,\"b\":1,\"c\":null,\"d\":1.5}");
    EXPECT_TRUE(JsonDeger::coz(okunan).jsonDegeri() == okunan);
    EXPECT_EQ(JsonDeger(3), JsonDeger(3.0));
    EXPECT_EQ(JsonDeger::ham("true"), JsonDeger(true));
    // The same members in another order give another text, so the two are unequal.
    EXPECT_FALSE(JsonDeger(JsonDeger::Nesne{{u"a"_s, 1}, {u"b"_s, 2}}) ==
                 JsonDeger(JsonDeger::Nesne{{u"b"_s, 2}, {u"a"_s, 1}}));
}

} // namespace kovenar::imza
