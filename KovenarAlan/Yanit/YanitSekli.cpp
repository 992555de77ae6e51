#include "KovenarAlan/Yanit/YanitSekli.h"

#include <QRegularExpression>
#include <QThreadPool>

#include <algorithm>
#include <map>

namespace kovenar {

namespace {

constexpr int enDerin = 6;
constexpr int enCokOge = 100;
constexpr qsizetype enCokUye = 100;
constexpr qsizetype enUzunMetin = 6'000;
// Reading a larger one would be felt.
constexpr qsizetype buyukGovde = 256 * 1024;

// What a value and its like have in common; a list's elements are one member, "[]".
struct Dugum
{
    QSet<QString> turler;
    std::map<QString, Dugum> uyeler;

    void kat(const JSONDegeri& deger, int derinlik = 0);
    void birlestir(const Dugum& diger);
    void anahtarlariGizle();
    QString yaz(const QString& yer, KapiSekli& sekil) const;
};

QString turu(const JSONDegeri& deger)
{
    switch (deger.tur()) {
    case JSONDegeri::Tur::null:
        return {};
    case JSONDegeri::Tur::mantiksal:
        return u"boolean"_s;
    case JSONDegeri::Tur::tamsayi:
    case JSONDegeri::Tur::sayi:
        return u"number"_s;
    case JSONDegeri::Tur::metin:
        return u"string"_s;
    case JSONDegeri::Tur::dizi:
        return u"[]"_s;
    case JSONDegeri::Tur::nesne:
        break;
    }
    return u"{}"_s;
}

void Dugum::kat(const JSONDegeri& deger, int derinlik)
{
    if (!deger.nullMu())
        turler.insert(turu(deger));
    if (derinlik == enDerin)
        return;
    int kalan = enCokOge;
    for (const JSONDegeri& oge : deger.dizi()) {
        if (kalan-- == 0)
            break;
        uyeler[u"[]"_s].kat(oge, derinlik + 1);
    }
    for (const auto& [ad, uye] : deger.nesne()) {
        const QString gorunen = kapiAdiMi(ad) ? ad : u"*"_s;
        if (qsizetype(uyeler.size()) < enCokUye || uyeler.contains(gorunen))
            uyeler[gorunen].kat(uye, derinlik + 1);
    }
}

void Dugum::birlestir(const Dugum& diger)
{
    turler |= diger.turler;
    for (const auto& [ad, uye] : diger.uyeler)
        uyeler[ad].birlestir(uye);
}

// Three objects or more with the same members are rows, and their names keys.
void Dugum::anahtarlariGizle()
{
    for (auto& uye : uyeler)
        uye.second.anahtarlariGizle();
    const auto adlar = [](const Dugum& d) {
        QStringList sonuc;
        for (const auto& uye : d.uyeler)
            sonuc << uye.first;
        return sonuc;
    };
    if (uyeler.size() < 3 || uyeler.begin()->second.uyeler.empty())
        return;
    const QStringList ilk = adlar(uyeler.begin()->second);
    if (!std::ranges::all_of(uyeler, [&](const auto& uye) { return adlar(uye.second) == ilk; }))
        return;
    Dugum satir;
    for (const auto& uye : std::exchange(uyeler, {}))
        satir.birlestir(uye.second);
    uyeler.emplace(u"*"_s, std::move(satir));
}

QString Dugum::yaz(const QString& yer, KapiSekli& sekil) const
{
    QStringList turMetinleri(turler.begin(), turler.end());
    turMetinleri.sort();
    for (QString& tur : turMetinleri) {
        sekil.parcalar.append({yer, tur});
        QStringList icindekiler;
        for (const auto& [ad, uye] : uyeler) {
            const bool oge = ad == "[]"_L1;
            if (oge == (tur == "[]"_L1) && (oge || tur == "{}"_L1))
                icindekiler << (oge ? QString() : ad + u':') + uye.yaz(yer + u'.' + ad, sekil);
        }
        if (!icindekiler.isEmpty())
            tur.insert(1, icindekiler.join(u", "));
    }
    if (turMetinleri.isEmpty())
        sekil.parcalar.append({yer, {}});
    return turMetinleri.isEmpty() ? u"null"_s : turMetinleri.join(u'|');
}

// Other parameters may hold a document's name.
QString turMetni(const QString& icerikTuru)
{
    static const QRegularExpression tur(uR"(^\s*([\w.+-]{1,40}/[\w.+-]{1,80}))"_s);
    static const QRegularExpression karakterler(uR"(charset="?([\w-]{1,20}))"_s,
                                                QRegularExpression::CaseInsensitiveOption);
    const QString kume = karakterler.match(icerikTuru).captured(1).toLower();
    const QString ad = tur.match(icerikTuru).captured(1).toLower();
    const QString kisa = ad.isEmpty() ? u"türsüz"_s : ad == "application/json"_L1 ? u"json"_s : ad;
    return kume.isEmpty() || kume == "utf-8"_L1 ? kisa : kisa + u' ' + kume;
}

} // namespace

KapiSekli jsonSekli(const JSONDegeri& deger)
{
    Dugum kok;
    kok.kat(deger);
    kok.anahtarlariGizle();
    KapiSekli sekil;
    sekil.metin = kok.yaz({}, sekil).left(enUzunMetin);
    return sekil;
}

KapiSekli yanitSekli(const QByteArray& govde, const QString& icerikTuru)
{
    QString tur = turMetni(icerikTuru);
    const QByteArray bas = govde.left(64).trimmed();
    KapiSekli sekil;
    if (bas.isEmpty()) {
        tur += u" boş"_s;
    } else if (bas.startsWith('<')) {
        // A page, whatever it is called.
        if (!tur.contains("ml"_L1))
            tur += u" HTML"_s;
    } else if (bas.startsWith('{') || bas.startsWith('[') || tur.startsWith("json"_L1)) {
        if (const auto json = JSONDegeri::ayristir(govde))
            sekil = jsonSekli(*json);
        else
            tur += u" okunamadı"_s;
    }
    sekil.parcalar.append({tur, {}});
    sekil.metin = sekil.metin.isEmpty() ? tur : tur + u' ' + sekil.metin;
    return sekil;
}

void yanitiKaydet(const QString& yontem, const QString& adres, int durum, const QString& icerikTuru,
                  const QByteArray& govde, const QString& sonAdres)
{
    const QString istenen = kapiAdresi(adres), gelen = kapiAdresi(sonAdres);
    QString olan = QString::number(durum);
    if (!sonAdres.isEmpty() && gelen != istenen)
        olan += u" → "_s + gelen;
    const auto kaydet = [=] { kapidaOlan(yontem + u' ' + istenen, olan, yanitSekli(govde, icerikTuru)); };
    if (govde.size() > buyukGovde)
        QThreadPool::globalInstance()->start(kaydet);
    else
        kaydet();
}

void yanitiKaydet(const QString& yontem, const QString& adres, const GelenYanit& yanit)
{
    yanitiKaydet(yontem, adres, yanit.durum, yanit.basliklar.value(u"content-type"_s), yanit.govde,
                 yanit.yonlendirme.value_or(yanit.sonAdres));
}

} // namespace kovenar
