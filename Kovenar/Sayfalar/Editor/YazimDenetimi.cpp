/*
 * Checks the spelling of Turkish text with Hunspell and a word list of the user's own. The
 * dictionary is read in the background shortly after construction, and hazirlandi then tells
 * listeners to ask again. From there yanlislar splits a text into words and dogruMu judges each,
 * remembering its answers until ogren adds a word.
 */
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"

#include "Kovenar/Model/KullaniciTercihleri.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QFile>
#include <QRegularExpression>
#include <QStandardPaths>
#include <QTimer>

#include <hunspell.hxx>

namespace kovenar::arayuz {

namespace {

// Longer words are accepted without asking the dictionary.
constexpr qsizetype enUzunSozcuk = 48;
constexpr qsizetype enCokOneri = 5;
// The document comes onto the screen first.
constexpr int yuklemeGecikmesiMs = 500;

// Legal words that the dictionary lacks or barely declines, each with a word that takes the same endings.
constexpr std::pair<const char*, const char*> hukukSozcukleri[] = {
    {"arabulucu", "yolcu"},       {"arabuluculuk", "yolculuk"}, {"bilvekale", "kale"},
    {"danıştay", "saray"},        {"derdest", "test"},          {"ecrimisil", "vekil"},
    {"elkoyma", "koyma"},         {"feragatname", "iddianame"}, {"hakediş", "giriş"},
    {"ihtarname", "iddianame"},   {"istinaf", "taraf"},         {"meskeniyet", "medeniyet"},
    {"muhdesat", "inşaat"},       {"muris", "meclis"},          {"mübrez", "merkez"},
    {"müddeabih", "tarih"},       {"önalım", "alım"},           {"önödeme", "ödeme"},
    {"saklı", "haklı"},           {"sayıştay", "saray"},        {"soybağı", "kapı"},
    {"tanık", "balık"},           {"tefhim", "teslim"},         {"tensip", "takip"},
    {"vekaletname", "iddianame"}, {"yargıtay", "saray"},        {"zamanaşımı", "kapı"},
    {"zamanaşımın", "kadın"},
};

// Null when either file is missing or the encoding is another. YazimDenetimi then never becomes
// ready, and yanlislar finds nothing.
std::shared_ptr<Hunspell> sozluguOku()
{
    const auto bul = [](const QString& ad) {
        return QFile::encodeName(QStandardPaths::locate(QStandardPaths::GenericDataLocation, ad));
    };
    const QByteArray ekler = bul(u"hunspell/tr_TR.aff"_s), kokler = bul(u"hunspell/tr_TR.dic"_s);
    if (ekler.isEmpty() || kokler.isEmpty())
        return {};
    auto sozluk = std::make_shared<Hunspell>(ekler.constData(), kokler.constData());
    // Words are handed over through toStdString, which gives UTF-8, so a dictionary in another
    // encoding would not match them.
    if (sozluk->get_dict_encoding() != "UTF-8")
        return {};
    for (const auto& [sozcuk, ornek] : hukukSozcukleri)
        sozluk->add_with_affix(sozcuk, ornek);
    return sozluk;
}

// The dictionary has few circumflexes, and "beyanlarımız" without "-dır".
QString yalin(const QString& sozcuk)
{
    // At least three characters must come before the ending: "vardır" becomes "var", but "çadır",
    // with two before it, stays whole.
    static const QRegularExpression bildirme(u"(?<=.{3})[dt][ıiuü]r$"_s);
    return trKucuk(sozcuk).replace(u'â', u'a').replace(u'î', u'i').replace(u'û', u'u').remove(bildirme);
}

} // namespace

YazimDenetimi::YazimDenetimi()
{
    // With this as context, the timer does nothing if the object is gone before it fires.
    QTimer::singleShot(yuklemeGecikmesiMs, this, [this] { kapsam_.baslat(yukle()); });
}

std::shared_ptr<YazimDenetimi> YazimDenetimi::paylasilan()
{
    // A weak pointer, so that this function itself does not keep the dictionary in memory. A call
    // after the last owner has gone makes a new object, which reads it again.
    static std::weak_ptr<YazimDenetimi> ortak;
    auto denetim = ortak.lock();
    if (!denetim)
        ortak = denetim = std::make_shared<YazimDenetimi>();
    return denetim;
}

Gorev<void> YazimDenetimi::yukle()
{
    sozluk_ = co_await arkaPlanda([] { return sozluguOku(); });
    Q_EMIT hazirlandi();
}

// Needs a dictionary; yanlislar makes sure of that before it calls.
bool YazimDenetimi::dogruMu(const QString& sozcuk)
{
    if (const auto bilinen = bilinenler_.constFind(sozcuk); bilinen != bilinenler_.cend())
        return *bilinen;
    const auto sozlukte = [this](const QString& aday) { return sozluk_->spell(aday.toStdString()); };
    // Words of one or two characters, words in capitals such as "TBMM", and words with a digit are
    // not checked and count as right.
    const bool denetlenmez = sozcuk.size() < 3 || sozcuk.size() > enUzunSozcuk || trBuyuk(sozcuk) == sozcuk ||
                             std::ranges::any_of(sozcuk, [](QChar c) { return c.isDigit(); });
    // The word is tried as written before its plain form, so a spelling that the dictionary has
    // with its circumflex is found directly. Her own list is read last and compared in lower case.
    const bool dogru = denetlenmez || sozlukte(sozcuk) || sozlukte(yalin(sozcuk)) ||
                       (tercihler_ && tercihler_->liste(sozcuklerAnahtari).contains(trKucuk(sozcuk)));
    bilinenler_.insert(sozcuk, dogru);
    return dogru;
}

// Call it only when hazirMi is true, since the dictionary is used without a check.
QStringList YazimDenetimi::oneriler(const QString& sozcuk) const
{
    QStringList sonuc;
    for (const std::string& oneri : sozluk_->suggest(sozcuk.toStdString()))
        sonuc.append(QString::fromStdString(oneri));
    return sonuc.mid(0, enCokOneri);
}

void YazimDenetimi::ogren(const QString& sozcuk)
{
    if (tercihler_)
        tercihler_->yaz(sozcuklerAnahtari, tercihler_->liste(sozcuklerAnahtari) << trKucuk(sozcuk));
    // One learned word can change several remembered answers, such as those for "Kira" and "kira",
    // so all are forgotten.
    bilinenler_.clear();
    Q_EMIT hazirlandi();
}

QList<YazimDenetimi::Yer> YazimDenetimi::yanlislar(const QString& metin)
{
    // What follows an apostrophe is an ending.
    static const QRegularExpression sozcuk(uR"(([\p{L}\p{M}\p{N}]+)(?:['’]\p{L}+)?)"_s);
    QList<Yer> sonuc;
    if (!sozluk_)
        return sonuc;
    // Only the part before the apostrophe is checked and marked. If "Ankkara'nın" opens the text
    // and is wrong, the result is start 0 and length 7, counted in QString's UTF-16 units.
    for (const auto& bulunan : sozcuk.globalMatch(metin))
        if (!dogruMu(bulunan.captured(1)))
            sonuc.append({int(bulunan.capturedStart(1)), int(bulunan.capturedLength(1))});
    return sonuc;
}

} // namespace kovenar::arayuz
