/*
 * Asks the firewall tool four questions, one after another, and turns its texts into a status. The
 * asking is kept apart from the parsing, which works on plain texts. A failed call becomes an
 * empty text, which matches no phrase and so ends as unknown.
 */
#include "KovenarHizmetler/Ortak/MacGuvenlikDuvari.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarHizmetler/Asistan/KomutCalistirici.h"

#include <QFileInfo>

#include <algorithm>

namespace kovenar::hizmet::MacGuvenlikDuvari {

namespace {

using Uygulama = MacGuvenlikDuvariDurumu::Uygulama;

bool icerir(const QString& metin, std::initializer_list<QStringView> sozler)
{
    return std::ranges::any_of(sozler, [&](QStringView s) { return metin.contains(s, Qt::CaseInsensitive); });
}

Uygulama uygulamaCoz(const QString& yanit)
{
    // The phrases for absence are tested first, so an answer that holds one of them and also
    // "blocked" or "permitted" counts as not listed.
    if (icerir(yanit, {u"not part", u"not found", u"does not exist"}))
        return Uygulama::listedeYok;
    if (icerir(yanit, {u"blocked"}))
        return Uygulama::engelli;
    return icerir(yanit, {u"permitted"}) ? Uygulama::izinli : Uygulama::bilinmiyor;
}

Gorev<QString> sor(QStringList argumanlar)
{
    SurecKomutCalistirici komutlar;
    try {
        co_return (co_await komutlar.calistir(MacGuvenlikDuvariDurumu::arac, std::move(argumanlar))).cikti;
    } catch (const KovenarHatasi&) {
        co_return QString();
    }
}

} // namespace

Gorev<MacGuvenlikDuvariDurumu> denetle(QString uygulamaYolu)
{
    if (!QFileInfo(MacGuvenlikDuvariDurumu::arac).isExecutable())
        co_return MacGuvenlikDuvariDurumu();
    const QString genel = co_await sor({u"--getglobalstate"_s});
    const QString tumunu = co_await sor({u"--getblockall"_s});
    const QString uygulama = co_await sor({u"--getappblocked"_s, uygulamaYolu});
    const QString imzali = co_await sor({u"--getallowsigned"_s});
    co_return ciktiCoz(genel, tumunu, uygulama, imzali);
}

std::optional<bool> durumCoz(const QString& yanit)
{
    // The number goes before the words: "disabled (State = 0)" fails here and is false at the next
    // test. A text with only "enabled" needs the last one.
    if (icerir(yanit, {u"state = 1", u"state = 2"}))
        return true;
    if (icerir(yanit, {u"state = 0", u"disabled"}))
        return false;
    return icerir(yanit, {u"enabled"}) ? std::optional(true) : std::nullopt;
}

MacGuvenlikDuvariDurumu ciktiCoz(const QString& genel, const QString& tumunu, const QString& uygulama,
                                 const QString& imzali)
{
    // Only lines with "download" count and the first decides; with none, value(0) is empty and the
    // field unknown.
    const QStringList indirilenler = imzali.split(u'\n').filter(u"download"_s, Qt::CaseInsensitive);
    return {durumCoz(genel), durumCoz(tumunu), uygulamaCoz(uygulama), durumCoz(indirilenler.value(0))};
}

} // namespace kovenar::hizmet::MacGuvenlikDuvari
