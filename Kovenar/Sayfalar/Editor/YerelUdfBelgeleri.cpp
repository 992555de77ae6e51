#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"

#include <QDir>
#include <QFileInfo>

namespace kovenar::arayuz {

namespace {

const QString sonBelgelerAnahtari = u"editor.sonBelgeler"_s;
const QString sonKlasorAnahtari = u"editor.sonKlasor"_s;
constexpr qsizetype enCokBelge = 12;

} // namespace

YerelUdfBelgeleri::YerelUdfBelgeleri(KullaniciTercihleri& tercihler, QObject* ust)
    : QObject(ust)
    , tercihler_(tercihler)
    , sonlar_(tercihler.liste(sonBelgelerAnahtari))
{
    sonlar_.removeIf([](const QString& yol) { return !QFileInfo::exists(yol); });
}

YerelUdfBelgeleri& YerelUdfBelgeleri::paylasilan(const ArayuzOrtami& ortam)
{
    auto* liste = ortam.model.findChild<YerelUdfBelgeleri*>();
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
    kaydet((QStringList{QDir::cleanPath(yol)} + haric(yol)).mid(0, enCokBelge));
}

void YerelUdfBelgeleri::kaldir(const QString& yol)
{
    kaydet(haric(yol));
}

void YerelUdfBelgeleri::unut()
{
    kaydet({});
    sonKlasoruKaydet({});
}

void YerelUdfBelgeleri::kaydet(const QStringList& yeni)
{
    // Every automatic save comes here.
    if (tercihler_.liste(sonBelgelerAnahtari) != yeni)
        tercihler_.yaz(sonBelgelerAnahtari, yeni);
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
