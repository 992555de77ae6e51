/*
 * Checks how an HTTP status and a JSON body turn into one error, row by row; the status passed in
 * is taken from the expected error itself.
 */
#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

#include <gtest/gtest.h>

using namespace kovenar;
using altyapi::hataEslestir;

TEST(PanelHatasi, theServersCodeMessageAndDetailsReachTheCaller)
{
    const QString beklenmeyen = u"Beklenmeyen bir sorun oluştu. Lütfen biraz sonra tekrar deneyin."_s;
    const QString oturum = u"Oturumunuz geçersiz. Kovenar hesabınızla yeniden giriş yapın."_s;
    // A numeric kod gives way to code, an empty one is kept; an empty hata yields the 401 text,
    // not mesaj. Arrays and nulls stay out of the details.
    const std::pair<const char*, KovenarHatasi> durumlar[] = {
        {"null", {u"HTTP_503"_s, beklenmeyen, 503}},
        {R"({"kod":"DURUM","hata":"Olmaz","error":"x"})", {u"DURUM"_s, u"Olmaz"_s, 409}},
        {R"({"kod":5,"code":"C","hata":5,"mesaj":"M"})", {u"C"_s, u"M"_s, 400}},
        {R"({"kod":"","hata":"","mesaj":"M"})", {u""_s, oturum, 401}},
        {R"({"hata":"H","a":3,"b":2.5,"c":true,"d":"x","e":[1],"f":null})",
         {u"HTTP_400"_s,
          u"H"_s,
          400,
          {{u"a"_s, u"3"_s}, {u"b"_s, u"2.5"_s}, {u"c"_s, u"true"_s}, {u"d"_s, u"x"_s}}}},
    };
    for (const auto& [govde, beklenen] : durumlar)
        EXPECT_EQ(hataEslestir(beklenen.httpDurum, JSONDegeri::oku(govde)), beklenen) << govde;
}
