#pragma once

#include "KovenarUyap/UyapJSON.h"

#include <QMap>
#include <QUrl>

#include <exception>
#include <variant>
#include <vector>

namespace kovenar::uyap {

enum class WebOturumuTuru { uyapAvukat, uets, vatandas };

// What the user does at a page's window: nothing, she has it before her, or she has typed something there or
// another page is open from it.
enum class PencereIsi { yok, bakiyor, yarim };

// One field of a multipart body; with `base64` it is a file part.
struct CokParcaliAlan
{
    QString ad;
    std::optional<QString> deger;
    std::optional<QString> base64;
    std::optional<QString> dosyaAdi;
    std::optional<QString> mimeTuru;

    bool operator==(const CokParcaliAlan&) const = default;
};

// A request to run inside a portal page, with the page's cookies and origin.
struct SayfaIstegi
{
    using Alanlar = std::vector<CokParcaliAlan>;
    struct Yok
    {
        bool operator==(const Yok&) const = default;
    };
    enum class KimlikBilgisi { dahil, ayniKoken };

    QUrl url;
    QString yontem = u"GET"_s;
    QMap<QString, QString> basliklar;
    std::variant<Yok, QString, Alanlar> govde;
    std::optional<QString> referer;
    // How long the whole may take; for a document (`ikili`), how long the portal may be silent.
    qint64 zamanAsimiMs = 60'000;
    bool ikili = false;
    KimlikBilgisi kimlikBilgisi = KimlikBilgisi::dahil;
    // It changes something at the portal: it leaves at most once, and follows no redirect.
    bool yazma = false;
    // A write that has not left by then never does; 0: no such moment.
    qint64 sonGecerlilik = 0;

    bool operator==(const SayfaIstegi&) const = default;
};

struct SayfaYaniti
{
    int durum = 0;
    QUrl sonUrl;
    // Names in lower case.
    QMap<QString, QString> basliklar;
    QByteArray govde;

    // A write was answered with a redirect, whose target can't be read. It may have been carried out.
    bool yonlendirildi() const { return durum == 0; }
    // Of a document: nothing shows that it has come to its end.
    bool yarim() const;
    // Of a document. Its bytes know better than the header.
    QString icerikTuru() const;
    // The body as UTF-8; invalid sequences are replaced.
    QString metin() const { return QString::fromUtf8(govde); }
    bool operator==(const SayfaYaniti&) const = default;
};

struct WebCerezi
{
    QString ad;
    QString deger;
    QString alan;
    QString yol;
    bool guvenli = false;
    bool yalnizHttp = false;
    // Milliseconds since 1970; a session cookie has none.
    std::optional<qint64> bitis;

    bool operator==(const WebCerezi&) const = default;
};

struct SayfaYuklendi
{
    QUrl adres;
    bool operator==(const SayfaYuklendi&) const = default;
};
struct SayfaGezindi
{
    QUrl adres;
    bool operator==(const SayfaGezindi&) const = default;
};
struct SayfaIletisi
{
    QString ad;
    UyapJSON govde;
    bool operator==(const SayfaIletisi&) const = default;
};
struct SayfaKapandi
{
    bool operator==(const SayfaKapandi&) const = default;
};
using SayfaOlayi = std::variant<SayfaYuklendi, SayfaGezindi, SayfaIletisi, SayfaKapandi>;

class SayfaHatasi : public std::exception
{
public:
    enum class Tur { ag, yuklenemedi, betik, kapandi, zamanAsimi };

    static SayfaHatasi ag(QString metin) { return {Tur::ag, std::move(metin)}; }
    static SayfaHatasi yuklenemedi(QString metin) { return {Tur::yuklenemedi, std::move(metin)}; }
    static SayfaHatasi betik(QString metin) { return {Tur::betik, std::move(metin)}; }
    static SayfaHatasi kapandi() { return {Tur::kapandi, u"Portal penceresi kapandı."_s}; }
    static SayfaHatasi zamanAsimi() { return {Tur::zamanAsimi, u"Portal yanıt vermedi."_s}; }

    const char* what() const noexcept override { return ne_.constData(); }
    bool operator==(const SayfaHatasi& diger) const { return tur == diger.tur && metin == diger.metin; }

    Tur tur;
    QString metin;
    // Of a write: it has certainly not left.
    bool gonderilmedi = false;

private:
    SayfaHatasi(Tur turu, QString metni)
        : tur(turu)
        , metin(std::move(metni))
        , ne_(metin.toUtf8())
    {}
    QByteArray ne_;
};

} // namespace kovenar::uyap
