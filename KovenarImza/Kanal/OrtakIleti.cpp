/*
 * Reads a message body into its members and, if there is one, the envelope in "t". govdeCoz first
 * tries zarfiAyir, which parses just the short part before the envelope; a body of another shape
 * goes through the full JSON parser. ac then opens the envelope with the nonce from "n".
 */
#include "KovenarImza/Kanal/OrtakIleti.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarImza/Kanal/OrtakKripto.h"

#include <algorithm>

namespace kovenar::imza {

namespace {

// No message of the protocol has more than a handful.
constexpr qsizetype enCokUye = 10'000;

} // namespace

OrtakIleti OrtakIleti::govdeCoz(QByteArray govde)
{
    if (govde.size() > ortakGovdeSiniri)
        throw OrtakHatalari::buyuk();
    OrtakIleti ileti;
    if (govde.isEmpty() || ileti.zarfiAyir(govde))
        return ileti;
    // Counting commas first refuses a body with too many values before memory is spent on parsing
    // it. Commas inside strings count too.
    auto okunan = kalabalik(govde, enCokUye) ? std::nullopt : JSONDegeri::ayristir(govde);
    if (!okunan)
        throw OrtakHatalari::zarf();
    ileti.uyeler_ = *std::move(okunan);
    if (const auto t = ileti.uyeler_[u"t"].metinDegeri()) {
        ileti.tampon_ = t->toUtf8();
        ileti.t_ = ileti.tampon_;
    }
    return ileti;
}

bool OrtakIleti::kalabalik(QByteArrayView json, qsizetype enCok)
{
    return std::ranges::count(json, ',') > enCok;
}

// The usual form: "t" is the last member and has no escapes, so only what stands before it needs reading.
bool OrtakIleti::zarfiAyir(const QByteArray& govde)
{
    constexpr QByteArrayView bas = R"(,"t":")";
    constexpr QByteArrayView son = R"("})";
    const qsizetype yer = govde.left(1024).indexOf(bas);
    // For {"n":"AA","t":"QUJD"} yer is 9, t is QUJD and {"n":"AA"} is parsed. A marker that is not
    // found gives -1 and fails here as well.
    if (yer < 2 || !govde.endsWith(son) || govde.size() < yer + bas.size() + son.size())
        return false;
    const QByteArrayView t = QByteArrayView(govde).sliced(yer + bas.size()).chopped(son.size());
    if (t.contains('"') || t.contains('\\'))
        return false;
    auto uyeler = JSONDegeri::ayristir(QByteArray(govde.first(yer) + '}'));
    if (!uyeler)
        return false;
    uyeler_ = *std::move(uyeler);
    // The copy shares its buffer with govde, so the view in t_ stays valid as long as tampon_ is
    // not modified.
    tampon_ = govde;
    t_ = t;
    return true;
}

QByteArray OrtakIleti::ac(QByteArrayView anahtar, const QString& ek) const
{
    return OrtakKripto::ac(anahtar, ek, metinYaDaBos(uyeler_[u"n"]).toUtf8(), t_.value_or(QByteArrayView()));
}

} // namespace kovenar::imza
