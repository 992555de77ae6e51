#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Tebligat/TebligatSatiri.h"

#include <QSet>

#include <limits>

namespace kovenar::hizmet {

namespace {

const QString dosyaAdi = u"gorulen-tebligatlar.json"_s;
const QString baslik = u"Yeni e-Tebligat"_s;
constexpr qsizetype enCokGorulen = 1000;
constexpr qsizetype enCokAyriBildirim = 3;

QList<UetsTebligati> enYeniOnce(const QList<UetsTebligati>& tebligatlar)
{
    std::vector<std::pair<qint64, const UetsTebligati*>> tarihli;
    for (const UetsTebligati& t : tebligatlar) {
        if (!t.id.isEmpty())
            tarihli.emplace_back(
                TebligatKutusu::tarihCoz(t.gonderim).value_or(std::numeric_limits<qint64>::max()), &t);
    }
    std::ranges::stable_sort(tarihli, [](const auto& a, const auto& b) { return a.first > b.first; });
    QList<UetsTebligati> sirali;
    for (const auto& oge : tarihli)
        sirali.append(*oge.second);
    return sirali;
}

QString bildirimMetni(const UetsTebligati& t)
{
    const QString kim =
        t.merci.value_or(t.gonderen.isEmpty() ? u"UETS kutunuza yeni bir tebligat ulaştı."_s : t.gonderen);
    return t.dosyaNo ? kim + u" · "_s + *t.dosyaNo : kim;
}

} // namespace

std::optional<QStringList> DosyaGorulenTebligatDeposu::oku() const
{
    return kesinOku<QStringList>(JSONDegeri::ayristir(depo_.oku(dosyaAdi).veri).value_or(JSONDegeri()));
}

void DosyaGorulenTebligatDeposu::yaz(const QStringList& gorulen)
{
    depo_.yaz(dosyaAdi, jsonYap(gorulen).veri());
}

void DosyaGorulenTebligatDeposu::sil()
{
    depo_.sil(dosyaAdi);
}

Gorev<void> YeniTebligatIzleyici::unut()
{
    const auto tutamac = co_await kilit_.al();
    gorulen_.reset();
    depo_->sil();
}

Gorev<void> YeniTebligatIzleyici::kontrolEt(QList<UetsTebligati> tebligatlar)
try {
    const auto tutamac = co_await kilit_.al();
    const QStringList eskiler = gorulen_.value_or(QStringList());
    const QSet<QString> bilinen(eskiler.begin(), eskiler.end());
    QStringList hepsi;
    QList<UetsTebligati> yeniler;
    // What lies behind the oldest known one is old: a longer list only reaches further back. One without
    // a date stands first for ever, and bounds nothing.
    const QList<UetsTebligati> sirali = enYeniOnce(tebligatlar);
    const auto enEski = std::find_if(sirali.rbegin(), sirali.rend(), [&](const UetsTebligati& t) {
        return bilinen.contains(t.id) && TebligatKutusu::tarihCoz(t.gonderim);
    });
    bool yeniMi = gorulen_.has_value();
    for (const UetsTebligati& t : sirali) {
        if (bilinen.contains(t.id)) {
            yeniMi = yeniMi && (enEski == sirali.rend() || &t != &*enEski);
        } else if (!hepsi.contains(t.id)) {
            hepsi.append(t.id);
            if (yeniMi && TebligatKutusu::onayGerekirMi(t.durum))
                yeniler.append(t);
        }
    }
    if (gorulen_ && hepsi.isEmpty())
        co_return;
    co_await duyur(yeniler);
    gorulen_ = (hepsi + eskiler).mid(0, enCokGorulen);
    depo_->yaz(*gorulen_);
} catch (const std::exception&) {
    // Not told, so not seen: the next list tries again.
}

Gorev<void> YeniTebligatIzleyici::duyur(QList<UetsTebligati> yeniler)
{
    if (yeniler.size() > enCokAyriBildirim) {
        co_await bildirim_.bildir({u"tebligat-yeni"_s,
                                   baslik,
                                   u"%1 yeni tebligat ulaştı."_s.arg(yeniler.size()),
                                   Bilesen::uets,
                                   {},
                                   {}});
        co_return;
    }
    for (const UetsTebligati& t : yeniler)
        co_await bildirim_.bildir({u"tebligat-"_s + t.id, baslik, bildirimMetni(t), Bilesen::uets, {}, {}});
}

} // namespace kovenar::hizmet
