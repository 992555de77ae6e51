/*
 * Lists answers that a client must not take for a result. Thirteen bodies come once with status
 * 200 and once with 500, 26 in all, so neither the status nor the content type alone tells what
 * they are.
 */
#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>

#include <vector>

namespace kovenar::deneme {

// An answer that is not what was asked for, whatever was.
struct YanlisYanit
{
    int durum;
    // Empty where the answer names no type.
    QString tur;
    QByteArray govde;
};

// Each with a status that says so and with one that doesn't.
inline std::vector<YanlisYanit> yanlisYanitlar()
{
    const QString json = u"application/json"_s;
    std::vector<YanlisYanit> sonuc;
    for (const int durum : {200, 500}) {
        // The JSON bodies go wrong in different ways: some are well-formed but report an error or
        // have another shape, and one breaks off in the middle of an object.
        for (const auto& [tur, govde] : std::initializer_list<std::pair<QString, QByteArray>>{
                 {u"text/plain"_s, "Saatlik sorgu limitini aştınız."},
                 {u"text/plain"_s, "Sistem bakımda"},
                 {{}, "nosessionobject"},
                 {u"application/xml"_s, "<yanit>nosessionobject</yanit>"},
                 {u"text/html"_s, "<!DOCTYPE html><html><body><p>İşleminiz gösterilemiyor.</body></html>"},
                 {json, R"({"status":500,"message":"Beklenmeyen hata"})"},
                 {json, R"({"error":"İşlem yapılamadı."})"},
                 {json, R"({"data":[],"message":"Sistem bakımda"})"},
                 {json, R"({"deger":5})"},
                 {json, "[5]"},
                 {json, "true"},
                 {json, R"([{"dosyaId":1,"evrakId":)"},
                 {{}, {}},
             })
            sonuc.push_back({durum, tur, govde});
    }
    return sonuc;
}

} // namespace kovenar::deneme
