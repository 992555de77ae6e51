/*
 * Turns the shared-signature settings into their stored JSON and back, and cleans names that come
 * from another computer. Reading is all or nothing: one member that does not read refuses the
 * whole document. It does not reconcile the mode with its settings, so the loader calls duzelt
 * afterwards.
 */
#include "KovenarImza/Kanal/OrtakAyar.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar::imza {

std::optional<OrtakCihazKaydi> OrtakIstasyonAyari::cihaz(const QString& cihazId) const
{
    const auto bulunan = std::ranges::find(cihazlar, cihazId, &OrtakCihazKaydi::id);
    return bulunan == cihazlar.end() ? std::nullopt : std::optional(*bulunan);
}

void OrtakAyar::duzelt()
{
    if (!istasyonMu() && !istemciMi())
        mod = Mod::kapali;
}

std::optional<OrtakAyar> OrtakAyar::coz(const JSONDegeri& deger)
{
    OrtakAyar ayar;
    const JSONDegeri& ekler = deger[u"ekAnahtarlar"];
    // The mode has to be there as text, but ekAnahtarlar may be null, since veri leaves it out
    // when it is empty.
    bool tamam = deger[u"mod"].metinDegeri() && kesinOku(deger[u"mod"], ayar.mod) &&
                 kesinOku(deger[u"istasyon"], ayar.istasyon) && kesinOku(deger[u"istemci"], ayar.istemci) &&
                 kesinOku(deger[u"anahtarlar"], ayar.anahtarlar) && (ekler.nullMu() || ekler.nesneDegeri());
    for (const auto& [sunucu, onbellek] : ekler.nesne())
        tamam = tamam && kesinOku(onbellek, ayar.ekAnahtarlar[sunucu]);
    return tamam ? std::optional(std::move(ayar)) : std::nullopt;
}

QByteArray OrtakAyar::veri() const
{
    JSONDegeri::Nesne ekler;
    for (auto ek = ekAnahtarlar.begin(); ek != ekAnahtarlar.end(); ++ek)
        ekler.ayarla(ek.key(), jsonYap(*ek));
    JSONDegeri::Nesne belge;
    const auto ekle = [&belge](const QString& anahtar, const JSONDegeri& deger) {
        if (!deger.nullMu())
            belge.ayarla(anahtar, deger);
    };
    ekle(u"mod"_s, jsonYap(mod));
    ekle(u"istasyon"_s, jsonYap(istasyon));
    ekle(u"istemci"_s, jsonYap(istemci));
    ekle(u"anahtarlar"_s, jsonYap(anahtarlar));
    ekle(u"ekAnahtarlar"_s, ekler.isEmpty() ? JSONDegeri() : JSONDegeri(ekler));
    // In JSON a slash stands only inside strings, where \/ reads back as the same slash, so the
    // bytes change and the values do not.
    return JSONDegeri(belge).veri().replace('/', "\\/");
}

QString OrtakMetin::temizle(const std::optional<QString>& metin, qsizetype sinir)
{
    static const QRegularExpression kesmeler(u"[\\r\\n\\t]+"_s);
    const QString tekSatir = metin.value_or(QString()).replace(kesmeler, u" "_s);
    QString sonuc = kenarBosluksuz(tekSatir).left(sinir).toString();
    // The cut counts UTF-16 units and may split a surrogate pair. The lone half is replaced in
    // place, so with sinir 3, "ab" and an emoji become "ab" and U+FFFD.
    if (!sonuc.isEmpty() && sonuc.back().isHighSurrogate())
        sonuc.back() = QChar::ReplacementCharacter;
    return sonuc;
}

} // namespace kovenar::imza
