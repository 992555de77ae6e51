/*
 * Keeps the list of recent documents and the last folder in the user's settings, with a copy of
 * the list in memory. Changes to the list go through kaydet, which writes and signals only on a
 * difference. When an account leaves, birak moves its data into an encrypted record and empties
 * the settings. When it returns, sahipAyarla must come first, then geriGetir merges the record,
 * and geriGeldi deletes it.
 */
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"

#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarTemel/Dosya/UyapDepoPortu.h"

#include <QDir>

namespace kovenar::arayuz {

namespace {

const QString sonBelgelerAnahtari = u"editor.sonBelgeler"_s;
const QString sonKlasorAnahtari = u"editor.sonKlasor"_s;
constexpr qsizetype enCokBelge = 12;

// The record that is put away for one account.
struct Birakilan
{
    QStringList belgeler;
    QStringList aciklar;
    QString klasor;
    QStringList sozcukler; // her additions to the spelling, which may be clients' names

    // These names are the keys in the stored record. A renamed key no longer matches records that
    // were already written.
    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"belgeler", x.belgeler);
        alan(u"aciklar", x.aciklar);
        alan(u"klasor", x.klasor);
        alan(u"sozcukler", x.sozcukler);
    }
};

std::unique_ptr<UyapDepoPortu> birakilanlar(const ArayuzOrtami& ortam)
{
    return ortam.kaynakDeposu.servisler().sifreliDepo(ortam.tercihler.klasor() + u"/SonBelgeler"_s);
}

// The name depends only on the account's id, so writing, reading and deleting meet at the same
// record.
QString kayitAdi(const QString& kullaniciId)
{
    return kisiOzeti(kullaniciId) + u".enc"_s;
}

} // namespace

YerelUdfBelgeleri::YerelUdfBelgeleri(KullaniciTercihleri& tercihler, QObject* ust)
    : DegisenModel(ust)
    , tercihler_(tercihler)
    , sonlar_(tercihler.liste(sonBelgelerAnahtari))
{
    baslat(silinenleriCikar());
}

// What is on a share or a stick that isn't there yet stays.
Gorev<void> YerelUdfBelgeleri::silinenleriCikar()
{
    // The disk work gets its own copy of the list. The filter drops every path whose answer is
    // anything but "no such file", so what comes back is the files to remove.
    const auto silinenler = co_await diskte(
        [yollar = sonlar_]() mutable {
            yollar.removeIf([](const QString& yol) {
                return UdfDosyasi::yoklugu(yol) != std::errc::no_such_file_or_directory;
            });
            return yollar;
        },
        diskYanitiMs);
    // Each is taken out of the present list, so a document added during the wait is kept.
    for (const QString& yol : silinenler)
        kaldir(yol);
}

YerelUdfBelgeleri& YerelUdfBelgeleri::paylasilan(const ArayuzOrtami& ortam)
{
    auto* liste = ortam.model.findChild<YerelUdfBelgeleri*>();
    // The new list becomes a child of the model, which owns it and where the next call finds it.
    return liste ? *liste : *new YerelUdfBelgeleri(ortam.tercihler, &ortam.model);
}

QStringList YerelUdfBelgeleri::haric(const QString& yol) const
{
    QStringList kalanlar = sonlar_;
    kalanlar.removeAll(QDir::cleanPath(yol));
    return kalanlar;
}

void YerelUdfBelgeleri::ekle(const QString& yol)
{
    // A known path moves to the front without growing the list. With twelve others already there,
    // a new one pushes out the oldest.
    kaydet((QStringList{QDir::cleanPath(yol)} + haric(yol)).mid(0, enCokBelge));
}

void YerelUdfBelgeleri::kaldir(const QString& yol)
{
    kaydet(haric(yol));
}

void YerelUdfBelgeleri::birak(const ArayuzOrtami& ortam, const QStringList& aciklar)
{
    const QString sozcukler = YazimDenetimi::sozcuklerAnahtari;
    // The record is filled before anything is cleared below.
    const Birakilan kayit{sonlar_, aciklar, sonKlasor(), tercihler_.liste(sozcukler)};
    // Without an owner nothing is stored. An empty state is not written either, so it cannot
    // replace an earlier record; a known folder alone does not count.
    if (!sahip_.isEmpty() && !(sonlar_.isEmpty() && aciklar.isEmpty() && kayit.sozcukler.isEmpty()))
        birakilanlar(ortam)->yaz(kayitAdi(sahip_), jsonYap(kayit).veri());
    tercihler_.sil(sozcukler);
    sahip_.clear();
    kaydet({});
    sonKlasoruKaydet({});
}

Gorev<std::optional<QStringList>> YerelUdfBelgeleri::geriGetir(ArayuzOrtami ortam)
{
    // The owner is remembered because it can change during the read. The comparison after the wait
    // keeps one account's list from reaching another.
    const QString kisi = sahip_;
    if (kisi.isEmpty())
        co_return std::nullopt;
    const std::shared_ptr depo = birakilanlar(ortam);
    const auto veri = co_await arkaPlanda([depo, kisi] { return depo->oku(kayitAdi(kisi)).varsa(); });
    const auto deger = veri ? JSONDegeri::ayristir(QByteArrayView(*veri)) : std::nullopt;
    if (!deger || kisi != sahip_)
        co_return std::nullopt;
    const auto kayit = hosgoruluOku<Birakilan>(*deger);
    // Present documents come first and removeDuplicates keeps the first of equals, so what was
    // opened since signing in stays on top when the list is cut to twelve.
    QStringList hepsi = sonlar_ + kayit.belgeler;
    hepsi.removeDuplicates();
    kaydet(hepsi.mid(0, enCokBelge));
    if (sonKlasor().isEmpty())
        sonKlasoruKaydet(kayit.klasor);
    if (!kayit.sozcukler.isEmpty())
        tercihler_.yaz(YazimDenetimi::sozcuklerAnahtari,
                       kayit.sozcukler + tercihler_.liste(YazimDenetimi::sozcuklerAnahtari));
    co_return kayit.aciklar;
}

void YerelUdfBelgeleri::geriGeldi(const ArayuzOrtami& ortam)
{
    // Must run while the owner is still set, thus before birak, because the record's name comes
    // from it.
    birakilanlar(ortam)->sil(kayitAdi(sahip_));
}

void YerelUdfBelgeleri::kaydet(const QStringList& yeni)
{
    // Every automatic save comes here.
    if (tercihler_.liste(sonBelgelerAnahtari) != yeni)
        tercihler_.yaz(sonBelgelerAnahtari, yeni);
    // The settings and the copy in memory are compared separately, and the signal goes out only if
    // the copy changed.
    if (std::exchange(sonlar_, yeni) != yeni)
        Q_EMIT degisti();
}

QString YerelUdfBelgeleri::sonKlasor() const
{
    return tercihler_.metin(sonKlasorAnahtari).value_or(QString());
}

void YerelUdfBelgeleri::sonKlasoruKaydet(const QString& klasor)
{
    if (klasor != sonKlasor())
        tercihler_.yaz(sonKlasorAnahtari, klasor);
}

} // namespace kovenar::arayuz
