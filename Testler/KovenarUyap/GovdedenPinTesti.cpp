/*
 * Checks how a PIN is read out of JSON text: a string or a plain number of enough digits gives
 * one, while three digits, null, an absent key or a non-object give none.
 */
#include "KovenarUyap/GovdedenPin.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(GovdedenPin, metinVeSayi)
{
    const QList<std::pair<QByteArray, std::optional<QString>>> durumlar = {
        {R"({"pin":"0123"})", u"0123"_s},
        {R"({"pin":"123"})", {}},
        {R"({"pin":123456})", u"123456"_s},
        {R"({"pin":null})", {}},
        {"{}", {}},
        {R"("1234")", {}},
    };
    for (const auto& [govde, beklenen] : durumlar) {
        const auto pin = uyap::govdedenPin(JSONDegeri::oku(govde));
        EXPECT_EQ(pin ? std::optional(pin->metin()) : std::nullopt, beklenen) << govde.toStdString();
    }
}
