/*
 * Writes a draft as one fixed JSON text and hashes it with SHA-256. The order of the members, the
 * lack of blanks and the null for an absent value all enter the digest, so changing any of them
 * breaks the match with the server's.
 */
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"

#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/JSONYazici.h"
#include "KovenarTemel/Metin/Onaltilik.h"

namespace kovenar::TaslakIcerikOzeti {

namespace {

// Not through JSONDegeri, which sorts the members.
QByteArray kanonikMetin(const Taslak& taslak)
{
    JSONYazici yazici;
    // Writes the literal text in front and then the value; an absent one becomes null, an empty
    // one stays a text.
    const auto uye = [&yazici](QByteArrayView onu, const std::optional<QString>& metin) {
        yazici.ham(onu);
        metin ? yazici.metin(*metin) : yazici.ham("null");
    };
    uye(R"({"dosya":{"birim":)", taslak.dosya.birim);
    uye(R"(,"dosyaNo":)", taslak.dosya.dosyaNo);
    uye(R"(,"yargiTuru":)", taslak.dosya.yargiTuru);
    uye(R"(,"dosyaId":)", taslak.dosya.dosyaId);
    uye(R"(},"evrakTuru":)", taslak.evrakTuru);
    uye(R"(,"baslik":)", taslak.baslik);
    uye(R"(,"metin":)", taslak.metin);
    yazici.ham(R"(,"ekler":[)");
    for (const TaslakEki& ek : taslak.ekler) {
        // The loop variable refers to the list's own element, so its address tells the first one,
        // which takes no comma.
        if (&ek != &taslak.ekler.constFirst())
            yazici.isaret(',');
        uye(R"({"ad":)", ek.ad);
        uye(R"(,"tur":)", ek.tur);
        yazici.ham(R"(,"bayt":)");
        yazici.tamsayi(ek.bayt);
        uye(R"(,"sha256":)", ek.sha256);
        yazici.isaret('}');
    }
    yazici.ham("]}");
    return yazici.al();
}

} // namespace

QString sha256Hex(QByteArrayView veri)
{
    return onaltilikYaz(sha256(veri));
}

QString ozet(const Taslak& taslak)
{
    return sha256Hex(kanonikMetin(taslak));
}

} // namespace kovenar::TaslakIcerikOzeti
