/*
 * Implements the JSON value and its object kind, and turns values back into text, hashes and
 * looser readings. An object keeps one flat list: slot 0 holds its sorted keys, the value of key i
 * stands at slot i + 1, and an object without members has no slots. Lookups, changes and
 * comparison of objects all rest on that layout, so keys and values must move together. Writing
 * walks the value recursively into one writer, and a single number that cannot be written gives up
 * the whole text.
 */
#include "KovenarAlan/Json/JSONDegeri.h"

#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Metin/JSONYazici.h"

#include <algorithm>
#include <cmath>

namespace kovenar {

namespace {

// Handed out by reference for missing members, so it must outlive the callers that hold it.
constinit const JSONDegeri bosDeger;

// False when a number is not finite; what was written is then worthless.
bool yaz(const JSONDegeri& deger, JSONYazici& yazici);

bool diziYaz(const JSONDegeri::Dizi& dizi, JSONYazici& yazici)
{
    // Holds what goes before the next element: '[' for the first, ',' from then on, so 1 and 2
    // give [1,2].
    char ayrac = '[';
    for (const JSONDegeri& oge : dizi) {
        yazici.isaret(std::exchange(ayrac, ','));
        if (!yaz(oge, yazici))
            return false;
    }
    if (dizi.isEmpty())
        yazici.isaret('[');
    yazici.isaret(']');
    return true;
}

bool nesneYaz(const JSONDegeri::Nesne& nesne, JSONYazici& yazici)
{
    char ayrac = '{';
    for (const auto& [anahtar, deger] : nesne) {
        yazici.isaret(std::exchange(ayrac, ','));
        yazici.metin(anahtar);
        yazici.isaret(':');
        if (!yaz(deger, yazici))
            return false;
    }
    if (nesne.isEmpty())
        yazici.isaret('{');
    yazici.isaret('}');
    return true;
}

bool yaz(const JSONDegeri& deger, JSONYazici& yazici)
{
    switch (deger.tur()) {
    case JSONDegeri::Tur::null:
        yazici.ham("null");
        return true;
    case JSONDegeri::Tur::mantiksal:
        yazici.ham(deger.jsDogru() ? "true" : "false");
        return true;
    case JSONDegeri::Tur::tamsayi:
        yazici.tamsayi(*deger.tamsayiDegeri());
        return true;
    case JSONDegeri::Tur::sayi:
        // The only case that can fail by itself; its false travels up through each enclosing list
        // and object.
        return yazici.ondalik(*deger.sayiDegeri());
    case JSONDegeri::Tur::metin:
        yazici.metin(*deger.metinDegeri());
        return true;
    case JSONDegeri::Tur::dizi:
        return diziYaz(deger.dizi(), yazici);
    case JSONDegeri::Tur::nesne:
        break;
    }
    return nesneYaz(deger.nesne(), yazici);
}

} // namespace

JSONDegeri::Nesne::Nesne(std::initializer_list<std::pair<QString, JSONDegeri>> uyeler)
{
    for (const auto& [anahtar, deger] : uyeler)
        ayarla(anahtar, deger);
}

JSONDegeri::Nesne
JSONDegeri::Nesne::olanlar(std::initializer_list<std::pair<QString, std::optional<JSONDegeri>>> uyeler)
{
    Nesne nesne;
    for (const auto& [anahtar, deger] : uyeler) {
        if (deger)
            nesne.ayarla(anahtar, *deger);
    }
    return nesne;
}

// Binary search over the sorted keys. The object must not be empty, since the key list is read
// from slot 0. With keys a and c, b gives 1 and d gives 2, the size.
qsizetype JSONDegeri::Nesne::yer(QStringView anahtar) const
{
    const Dizi& liste = anahtarlar();
    const auto once = [](const JSONDegeri& a, QStringView b) { return *std::get_if<QString>(&a.deger_) < b; };
    return std::lower_bound(liste.cbegin(), liste.cend(), anahtar, once) - liste.cbegin();
}

const JSONDegeri* JSONDegeri::Nesne::bul(QStringView anahtar) const
{
    if (isEmpty())
        return nullptr;
    const qsizetype sira = yer(anahtar);
    const bool var = sira < size() && *std::get_if<QString>(&anahtarlar().at(sira).deger_) == anahtar;
    return var ? &icerik_.at(sira + 1) : nullptr;
}

const JSONDegeri& JSONDegeri::Nesne::operator[](QStringView anahtar) const
{
    const JSONDegeri* deger = bul(anahtar);
    return deger ? *deger : bosDeger;
}

void JSONDegeri::Nesne::ayarla(const QString& anahtar, JSONDegeri deger)
{
    if (const JSONDegeri* eski = bul(anahtar)) {
        // Goes by position, because a write to a list with shared data first copies it, and the
        // found pointer would still refer to the old data.
        icerik_[eski - icerik_.constData()] = std::move(deger);
        return;
    }
    // The first member brings the key list with it; yer below needs that slot.
    if (isEmpty())
        icerik_.emplaceBack(Dizi());
    const qsizetype sira = yer(anahtar);
    // Setting b among a and c gives place 1: the key goes in at 1 of the keys and the value at
    // slot 2. Other objects that share the key list keep theirs, as the insert detaches this one.
    std::get_if<Dizi>(&icerik_.first().deger_)->insert(sira, anahtar);
    icerik_.insert(sira + 1, std::move(deger));
}

void JSONDegeri::Nesne::sil(QStringView anahtar)
{
    const JSONDegeri* deger = bul(anahtar);
    if (!deger)
        return;
    // Removing the last member must take the key list along, because isEmpty looks for a list
    // without any slot.
    if (size() == 1)
        return icerik_.clear();
    const qsizetype sira = deger - icerik_.constData();
    // The slot is one above the place of the key, and both must go, or later keys would lead to
    // wrong values.
    std::get_if<Dizi>(&icerik_.first().deger_)->removeAt(sira - 1);
    icerik_.removeAt(sira);
}

bool JSONDegeri::Nesne::operator==(const Nesne& diger) const
{
    return std::equal(icerik_.cbegin(), icerik_.cend(), diger.icerik_.cbegin(), diger.icerik_.cend());
}

JSONDegeri JSONDegeri::metinYaDaNull(const std::optional<QString>& metin)
{
    return metin ? JSONDegeri(*metin) : JSONDegeri();
}

JSONDegeri JSONDegeri::msYaDaNull(std::optional<qint64> ms)
{
    return ms ? JSONDegeri(*ms) : JSONDegeri();
}

JSONDegeri JSONDegeri::msYaDaNull(std::optional<std::chrono::system_clock::time_point> an)
{
    return an ? JSONDegeri(msYap(*an)) : JSONDegeri();
}

bool JSONDegeri::jsDogru() const
{
    switch (tur()) {
    case Tur::null:
        return false;
    case Tur::mantiksal:
        return std::get<bool>(deger_);
    case Tur::tamsayi:
        return std::get<qint64>(deger_) != 0;
    case Tur::sayi:
        return std::get<double>(deger_) != 0 && !std::isnan(std::get<double>(deger_));
    case Tur::metin:
        return !std::get<QString>(deger_).isEmpty();
    case Tur::dizi:
    case Tur::nesne:
        break;
    }
    return true;
}

std::optional<bool> JSONDegeri::mantiksalDegeri() const
{
    const auto* deger = std::get_if<bool>(&deger_);
    return deger ? std::optional(*deger) : std::nullopt;
}

std::optional<qint64> JSONDegeri::tamsayiDegeri() const
{
    if (const auto* tam = std::get_if<qint64>(&deger_))
        return *tam;
    const auto* sayi = std::get_if<double>(&deger_);
    // 9e18 lies below the largest qint64, so the cast fits; NaN and the infinities fail the
    // comparison. 2.0 gives 2, 2.5 nothing.
    if (sayi && std::abs(*sayi) < 9e18 && std::trunc(*sayi) == *sayi)
        return qint64(*sayi);
    return {};
}

std::optional<double> JSONDegeri::sayiDegeri() const
{
    if (const auto* tam = std::get_if<qint64>(&deger_))
        return double(*tam);
    const auto* sayi = std::get_if<double>(&deger_);
    return sayi ? std::optional(*sayi) : std::nullopt;
}

std::optional<QString> JSONDegeri::esnekMetin() const
{
    // A number that is not finite comes out as the text null, since jsonMetni goes through veri.
    // Booleans, lists, objects and null give nothing.
    const bool sayi = tur() == Tur::tamsayi || tur() == Tur::sayi;
    return sayi ? jsonMetni() : metinDegeri();
}

QString JSONDegeri::metinHali() const
{
    const auto* metin = std::get_if<QString>(&deger_);
    return metin ? *metin : nullMu() ? QString() : jsonMetni();
}

const JSONDegeri::Dizi& JSONDegeri::dizi() const
{
    static const Dizi bos;
    const Dizi* dizi = diziDegeri();
    return dizi ? *dizi : bos;
}

const JSONDegeri::Nesne& JSONDegeri::nesne() const
{
    static const Nesne bos;
    const Nesne* nesne = nesneDegeri();
    return nesne ? *nesne : bos;
}

const JSONDegeri& JSONDegeri::operator[](QStringView anahtar) const
{
    return nesne()[anahtar];
}

const JSONDegeri* JSONDegeri::uye(QStringView anahtar) const
{
    return nesne().bul(anahtar);
}

void JSONDegeri::ayarla(const QString& anahtar, JSONDegeri deger)
{
    if (auto* nesne = std::get_if<Nesne>(&deger_))
        nesne->ayarla(anahtar, std::move(deger));
}

JSONDegeri JSONDegeri::birlestir(const Nesne& uyeler) const
{
    Nesne toplam = nesne();
    for (const auto& [anahtar, deger] : uyeler)
        toplam.ayarla(anahtar, deger);
    return toplam;
}

QByteArray JSONDegeri::veri() const
{
    JSONYazici yazici;
    return yaz(*this, yazici) ? yazici.al() : "null"_qba;
}

QString JSONDegeri::jsonMetni() const
{
    return QString::fromUtf8(veri());
}

bool JSONDegeri::operator==(const JSONDegeri& diger) const
{
    const Dizi* a = diziDegeri();
    const Dizi* b = diger.diziDegeri();
    // QList calls two handles of one list equal without looking, and a NaN in it equals nothing.
    if (a && b)
        return std::equal(a->cbegin(), a->cend(), b->cbegin(), b->cend());
    // Different kinds are never equal, so the integer 1 differs from the double 1.0.
    return deger_ == diger.deger_;
}

size_t qHash(const JSONDegeri& deger, size_t tohum)
{
    const size_t tur = ::qHash(int(deger.tur()), tohum);
    switch (deger.tur()) {
    case JSONDegeri::Tur::null:
        return tur;
    case JSONDegeri::Tur::mantiksal:
    case JSONDegeri::Tur::tamsayi:
        // A boolean has no integer value, so true hashes as 1 and false as 0; an integer hashes as
        // itself.
        return ::qHash(deger.jsDogru() ? deger.tamsayiDegeri().value_or(1) : 0, tur);
    case JSONDegeri::Tur::sayi:
        return ::qHash(*deger.sayiDegeri(), tur);
    case JSONDegeri::Tur::metin:
        return ::qHash(*deger.metinDegeri(), tur);
    case JSONDegeri::Tur::dizi:
        return qHashRange(deger.dizi().cbegin(), deger.dizi().cend(), tur);
    case JSONDegeri::Tur::nesne:
        break;
    }
    size_t toplam = tur;
    // Each step feeds the hash so far into the next, so order matters; sorted keys give equal
    // objects the same order and hash.
    for (const auto& [anahtar, uye] : deger.nesne())
        toplam = qHashMulti(toplam, anahtar, uye);
    return toplam;
}

} // namespace kovenar
