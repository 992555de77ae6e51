/*
 * Decides which events at the program's doors reach the diagnostic log. Each event goes through
 * kapidaOlan, which under one lock compares it with what the same door showed before and hands new
 * lines to the listener set by kapilariDinle; without a listener nothing is remembered.
 * uyariKaydet blanks its text with adsiz and then takes the same path. kapidaOlan itself removes
 * no names, so its callers have to clean what they pass.
 */
#include "KovenarTemel/KapiGunlugu.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QDate>
#include <QHash>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QSet>
#include <QUrl>

#include <algorithm>
#include <mutex>

namespace kovenar {

namespace {

// Routes are few; what names them by mistake must not fill the log.
constexpr qsizetype enCokKapi = 500;
// A day's lines for one door.
constexpr int enCokSatir = 20;

struct Kapi
{
    QString son;
    // Keyed by event and part together; the set holds the kinds seen so far and stays empty while
    // none was told.
    QHash<QString, QSet<QString>> parcalar;
    int satir = 0;

    bool yeniMi(const QString& olan, const KapiSekli& sekil);
};

struct Kapilar
{
    std::mutex kilit;
    std::function<void(const QString&)> dinleyici;
    QHash<QString, Kapi> hepsi;
    QDate gun;
};

Kapilar& kapilar()
{
    static Kapilar tek;
    return tek;
}

// Compares and records in one go, so a call changes the next answer. satir == 0 lets a door's
// first event through even when `olan` is empty and so equals the untouched `son`.
bool Kapi::yeniMi(const QString& olan, const KapiSekli& sekil)
{
    bool yeni = std::exchange(son, olan) != olan || satir == 0;
    for (const auto& [yer, tur] : sekil.parcalar) {
        const qsizetype bilinen = parcalar.size();
        QSet<QString>& turler = parcalar[olan + u' ' + yer];
        // The map grows only if operator[] has just made the entry. A first kind after empty ones
        // is no news: "" and then "sayı" add no line, a later "metin" does.
        yeni |= parcalar.size() > bilinen || (!tur.isEmpty() && !turler.isEmpty() && !turler.contains(tur));
        if (!tur.isEmpty())
            turler.insert(tur);
    }
    return yeni;
}

} // namespace

void kapidaOlan(const QString& kapi, const QString& olan, const KapiSekli& sekil)
{
    // Writing a line may itself warn of something.
    static thread_local bool yaziyor = false;
    // Stands before the lock, which a thread can't take twice. A nested call leaves before the
    // guard below exists, so the outer call's flag stays set.
    if (std::exchange(yaziyor, true))
        return;
    const auto bitince = qScopeGuard([] { yaziyor = false; });
    Kapilar& k = kapilar();
    const std::lock_guard kilit(k.kilit);
    if (!k.dinleyici)
        return;
    if (const QDate bugun = QDate::currentDate(); std::exchange(k.gun, bugun) != bugun)
        k.hepsi.clear();
    // At the limit, doors already known go on being logged.
    if (k.hepsi.size() >= enCokKapi && !k.hepsi.contains(kapi))
        return;
    Kapi& bu = k.hepsi[kapi];
    if (bu.satir == enCokSatir || !bu.yeniMi(olan, sekil))
        return;
    QString satir = olan.isEmpty() ? kapi : kapi + u": "_s + olan;
    if (!sekil.metin.isEmpty())
        satir += u' ' + sekil.metin;
    if (++bu.satir == enCokSatir)
        satir += u" (bugün bunun için son satır)"_s;
    k.dinleyici(satir);
}

// A path runs up to the next ": " or the line's end, so "/ev/a b.txt: yok" becomes "…: yok" and
// keeps its reason.
QString adsiz(const QString& ileti)
{
    static const QRegularExpression adlar(
        uR"rx("[^"]*(?:"|$)|“[^”]*”|(?<!\p{L})'[^']*'|(?<![^\s(=])~?/[^/\s][^\n]*?(?=: |\n|$))rx"_s);
    // Each word has a capital, and there are two or more.
    static const QRegularExpression kisiler(
        uR"rx(\b\p{Lu}[\p{L}.][\p{L}.-]*(?:\s+\p{Lu}[\p{L}.][\p{L}.-]*)+)rx"_s,
        QRegularExpression::UseUnicodePropertiesOption);
    return QString(ileti).replace(adlar, u"…"_s).replace(kisiler, u"…"_s).simplified();
}

void uyariKaydet(const QString& ileti)
{
    const QString metin = adsiz(ileti);
    // Warnings with the same text before the first ": " share one door, and with it one day's
    // quota.
    kapidaOlan(u"uyarı: "_s + metin.section(u": "_s, 0, 0), metin.section(u": "_s, 1));
}

bool kapiAdiMi(const QString& ad)
{
    static const QRegularExpression duz(uR"(\A[\w$.-]{1,40}\z)"_s);
    return duz.match(ad).hasMatch() && std::ranges::count_if(ad, [](QChar c) { return c.isDigit(); }) < 3;
}

QString kapiAdresi(const QString& adres)
{
    // A digit is an identifier's, but for a version and in the names of the portal's programs.
    static const QRegularExpression duz(uR"(\A(v\d|[A-Za-z_-]{0,40}|\w{1,60}\.(ajx|uyap))\z)"_s);
    const QUrl url(adres);
    QStringList parcalar = url.path(QUrl::FullyEncoded).split(u'/');
    for (QString& parca : parcalar) {
        if (!duz.match(parca).hasMatch())
            parca = u"*"_s;
    }
    return url.toString(QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment) +
           parcalar.join(u'/');
}

// The listener runs under this lock, so the call waits for a line in progress and must not come
// from the listener itself.
void kapilariDinle(std::function<void(const QString&)> dinleyici)
{
    Kapilar& k = kapilar();
    const std::lock_guard kilit(k.kilit);
    k.dinleyici = std::move(dinleyici);
    k.hepsi.clear();
}

} // namespace kovenar
