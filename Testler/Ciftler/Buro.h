#pragma once

#include "Deneme/Sunucu/YetkiImzacisi.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarImza/Istasyon/OrtakIstasyon.h"
#include "KovenarImza/Istemci/OrtakIstemci.h"
#include "KovenarImza/Kanal/OrtakIleti.h"
#include "KovenarImza/Kanal/OrtakKripto.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"

#include <QUrl>

#include <gtest/gtest.h>

namespace kovenar::deneme {

using namespace imza;

inline const QString imzaYolu = u"/uyap/evrak/imzala"_s;
inline const QString gonderimYolu = u"/uyap/evrak/gonder"_s;
inline const QString sorguYolu = u"/uyap/dosya/ara"_s;

// Turns a value at hand into a task, for callbacks that have to return one. Taken by value, it
// lives in the coroutine until it is collected.
template <class T>
Gorev<T> hazir(T deger)
{
    co_return deger;
}

// The station's own application: notes every call, and holds those that sign or write while `tut` is set.
struct SahteUygulama : OrtakIcCagriPortu
{
    struct Cagri
    {
        QString hedef;
        QString yontem;
        JSONDegeri govde;
        bool arkaPlan;
    };

    Gorev<YerelYanit> cagir(QString hedef, QString yontem, JSONDegeri govde, bool arkaPlan) override
    {
        // Noted before anything can hold or fail the call, so `cagrilar` also shows calls that
        // never finished.
        cagrilar.append({hedef, yontem, govde, arkaPlan});
        if (tut && yontem == "POST"_L1 && hedef != sorguYolu) {
            // The copy in the list and this one stand for the same wait, so `birak` can wake the
            // call from outside.
            const Bekleyis<void> sira;
            tutulanlar.push_back(sira);
            co_await sira.iptalde([] {});
        }
        // Looked at after the hold, so a test can still decide how a held call ends.
        if (hata)
            std::rethrow_exception(hata);
        if (asil)
            co_return co_await asil->cagir(hedef, yontem, govde, arkaPlan);
        // Calls passed on to `asil` or ended by `hata` are not counted here.
        ++bitenler;
        // A path without an answer of its own succeeds.
        co_return yanitlar.value(hedef, YerelYanit::tamam(json(R"({"ok":true})")));
    }
    void birak()
    {
        // Both are reset before the first call wakes: a woken call may lead to new ones, which
        // must neither be held nor change the list being walked.
        tut = false;
        for (const auto& sira : std::exchange(tutulanlar, {}))
            sira.coz();
    }
    qsizetype sayi(const QString& hedef) const { return std::ranges::count(cagrilar, hedef, &Cagri::hedef); }

    QList<Cagri> cagrilar;
    QMap<QString, YerelYanit> yanitlar;
    std::exception_ptr hata;
    // Answers in this one's place.
    OrtakIcCagriPortu* asil = nullptr;
    int bitenler = 0;
    bool tut = false;
    std::vector<Bekleyis<void>> tutulanlar;
};

struct DoluDisk : BellekOrtakAyarDeposu
{
    // While the disk is full, the write is refused and the earlier contents stay.
    bool yaz(const QByteArray& veri) override { return !dolu && BellekOrtakAyarDeposu::yaz(veri); }
    std::atomic<bool> dolu = false;
};

// A task that runs while the test goes on.
template <class T>
class Suren
{
public:
    // Starts the task at once; `al` only collects the result.
    explicit Suren(Gorev<T> gorev) { kapsam_.baslat(yurut(std::move(gorev))); }
    bool bitti() const { return sonuc_ || hata_; }
    void iptalEt() { kapsam_.iptalEt(); }
    T al()
    {
        // Turns the event loop meanwhile. The limit makes a task that hangs fail its test instead
        // of stopping the whole run.
        if (!dondur([this] { return bitti(); }, 30'000))
            throw std::runtime_error("The task did not end in time");
        if (hata_)
            std::rethrow_exception(hata_);
        // A copy, so `al` can be called again.
        return *sonuc_;
    }

private:
    Gorev<void> yurut(Gorev<T> gorev)
    {
        try {
            // Either the result or the error is kept, so a failure appears in `al`, inside the
            // test, and not in the scope that runs the task.
            sonuc_ = co_await std::move(gorev);
        } catch (...) {
            hata_ = std::current_exception();
        }
    }

    std::optional<T> sonuc_;
    std::exception_ptr hata_;
    // Declared last and so destroyed first, while the two members that the task writes to still
    // exist.
    GorevKapsami kapsam_;
};
using SurenCagri = Suren<OrtakTasimaSonucu>;

// An open station with two paired computers, one on the office network and one far away, and no sockets.
class Buro : public testing::Test, public HttpTasiyici
{
protected:
    inline static const QString api = u"https://api.kovenar.example"_s;
    inline static const QString istasyonAdresi = u"192.168.1.20:7711"_s;

    Buro()
    {
        // The station has to be open before anything is paired: `eslesmis` and `ayar` read
        // settings that do not exist until then.
        bekle(ac());
        istasyon.bulutAyarla(true, std::nullopt);
        istemci.ayarla(eslesmis(u"yakin"_s, istasyonAdresi));
        uzaktaki.ayarla(eslesmis(u"uzak"_s, u"bulut:"_s + ayar().id));
        // The far computer has no address on the network; its requests go straight to the
        // station's cloud entrance, past `gonder` and its address checks.
        uzaktaki.bulutTasiyiciAyarla(
            [this](QString, QString yol, std::optional<QByteArray> govde, auto sinir) {
                sinirlar.append(sinir);
                return tasi(yol, istasyon.bulutIstegi(yol, govde.value_or(QByteArray())));
            });
    }

    Gorev<JSONDegeri> ac(JSONDegeri::Nesne ek = {})
    {
        const JSONDegeri govde =
            JSONDegeri::Nesne{{u"api"_s, api}, {u"belirtec"_s, sahipBelirteci(u"deniz"_s)}};
        return istasyon.istasyonAc(govde.birlestir(ek));
    }
    QString belirtec(const char* yetki = R"(["sorgu","imza","uzak"])", const JSONDegeri::Nesne& ek = {}) const
    {
        // Valid for 900 seconds by the test's clock: issued at 1,000,000 ms it expires at second
        // 1,900. Moving `saat` past that makes it stale.
        const JSONDegeri yuk = JSONDegeri::Nesne{
            {u"tid"_s, u"kv:buro"_s}, {u"uid"_s, u"ece"_s},      {u"ad"_s, u"Av. Ece\nMisal"_s},
            {u"sahip"_s, u"deniz"_s}, {u"yetki"_s, json(yetki)}, {u"exp"_s, saat.simdiMs() / 1000 + 900}};
        return imzaci.belirtec(yuk.birlestir(ek).nesne());
    }
    QString sahipBelirteci(const QString& kim) const
    {
        return belirtec(R"(["sahip"])",
                        {{u"uid"_s, kim}, {u"sahip"_s, kim}, {u"ad"_s, u"Av. Deniz Örnek"_s}});
    }
    // Pairs without the slow key derivation.
    OrtakIstemciAyari eslesmis(const QString& cihazId, const QString& adres)
    {
        // The same key goes into the station's list of devices and into the settings returned for
        // the client; without both halves neither could read the other.
        const QString anahtar = base64Yaz(rastgeleBaytlar(32));
        kaynak.degistir([&](OrtakAyar& a) {
            a.istasyon->cihazlar.append({cihazId, cihazId + u" PC"_s, anahtar});
        });
        return {
            .istasyonId = ayar().id, .adres = adres, .port = 7711, .cihazId = cihazId, .anahtar = anahtar};
    }
    // The body of a sealed request of the near computer, with these members over the usual ones.
    QByteArray muhurlu(const JSONDegeri::Nesne& ek = {})
    {
        // A new identifier each time, 16 random bytes as 32 hex digits, so two bodies are never
        // taken for the same request unless a test passes its own `id`.
        const JSONDegeri duz = JSONDegeri::Nesne{{u"id"_s, QString::fromLatin1(rastgeleBaytlar(16).toHex())},
                                                 {u"zaman"_s, saat.simdiMs()},
                                                 {u"yol"_s, imzaYolu},
                                                 {u"belirtec"_s, belirtec()}};
        return OrtakKripto::muhurluGovde({{u"c"_s, u"yakin"_s}}, *base64Coz(istemci.ayar()->anahtar),
                                         OrtakKripto::Ek::istek(u"yakin"_s), duz.birlestir(ek).veri(),
                                         rastgeleBaytlar(12));
    }

    Gorev<OrtakTasimaSonucu> cagri(OrtakIstemci& kim, const QString& yol, const char* govde = "{}")
    {
        // The token is made for each call, so moving the clock between calls does not make it
        // expire.
        return kim.cagir(yol, u"POST"_s, json(govde), belirtec());
    }
    OrtakTasimaSonucu cagir(const QString& yol, const char* govde = "{}")
    {
        // Returns only with the answer. A call that `tut` holds would wait here in vain; wrap
        // `cagri` in a `Suren` for that.
        return bekle(cagri(istemci, yol, govde));
    }
    static QString ozet(const OrtakTasimaSonucu& sonuc)
    {
        // Gives "403 ORTAK_ESLESME_GECERSIZ" for an error and just "200" where there is no error
        // code.
        return (QString::number(sonuc.kod) + u' ' + sonuc.hataKodu().value_or(QString())).trimmed();
    }
    static QString ozet(const OrtakAgYaniti& yanit)
    {
        return ozet(OrtakTasimaSonucu{yanit.durum, yanit.govde.jsonDegeri()});
    }
    [[nodiscard]] bool siradaOlsun(int uzunluk)
    {
        // The queue changes as tasks advance, so this turns the event loop until the length fits,
        // and answers false after 30 seconds.
        return dondur([&] { return istasyon.siraDurumu()[u"uzunluk"] == JSONDegeri(uzunluk); }, 30'000);
    }

    OrtakIstasyonAyari ayar() const { return *kaynak.ayar().istasyon; }
    // The events since the station was opened.
    QString olaylar() const
    {
        // Skips the first two entries as those of the opening. If the set-up came to write more or
        // fewer, every expected list would shift.
        QStringList adlar;
        for (const JSONDegeri& satir : kayit->oku().mid(2))
            adlar.append(metinYaDaBos(satir[u"olay"]));
        return adlar.join(u' ');
    }

    Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds sinir) override
    {
        // The time limit is noted even for requests that then fail.
        sinirlar.append(sinir);
        const QUrl adres(istek.adres);
        // Looked at before the listening address, so it wins if both are the same.
        if (adres.authority() == baskaIstasyon)
            co_return HttpYanit{403, R"({"ok":false,"code":"ORTAK_ESLESME_GECERSIZ"})"};
        // Nobody listens at any other address. Changing `dinlenenAdres` therefore acts like a
        // station that has moved.
        if (adres.authority() != dinlenenAdres)
            throw HttpHatasi(HttpHatasi::Tur::gonderilemedi);
        co_return co_await tasi(adres.path(),
                                istasyon.agIstegi(QString::fromLatin1(istek.yontem), adres.path(),
                                                  istek.govde.value_or(QByteArray()), u"192.168.1.30"_s));
    }
    Gorev<HttpYanit> tasi(QString yol, Gorev<OrtakAgYaniti> isleyis)
    {
        yollar.append(yol);
        // Taken out of the field before the wait, so it slows this request only and the next one
        // passes.
        if (const auto yukleme = std::exchange(yavasYukleme, std::nullopt))
            co_await *yukleme;
        const OrtakAgYaniti yanit = co_await std::move(isleyis);
        HttpYanit giden{yanit.durum, yanit.govde.veri()};
        // By now the station has done its work, so an error thrown here acts like an answer lost
        // on the way back.
        if (yolda)
            yolda(yol, giden);
        co_return giden;
    }

    Gorev<QList<YetkiBelirteci::AcikAnahtar>> anahtarlar()
    {
        // Counts every attempt, also one that waits or finds the server down.
        ++cekimler;
        if (const auto bekletme = std::exchange(anahtarBekletmesi, std::nullopt))
            co_await *bekletme;
        if (!sunucuAcik)
            throw TasimaHatasi(TasimaHatasi::Tur::baglanilamadi, false);
        co_return QList<YetkiBelirteci::AcikAnahtar>{{imzaci.kid(), imzaci.acik()}};
    }
    Gorev<bool> onaySor(QString soru)
    {
        sorular.append(soru);
        // Each question gets a fresh wait, so an answer given before the question is lost. A test
        // first waits for `sorular` to grow and then resolves `onay`.
        onay = {};
        co_return co_await onay;
    }

    Gorev<Sahip> kartiOku()
    {
        if (const auto bekletme = std::exchange(kartBekletmesi, std::nullopt))
            co_await *bekletme;
        // Read after the wait, so a card changed in the meantime is the one that answers.
        co_return kartTc;
    }

    OrtakIstasyonBaglantilari baglantilar()
    {
        // The functions below capture only `this` and read the fields when called, so a test can
        // change the card, session or archive after the station was built.
        const auto kartSahibi = [this] {
            ++kartOkumalari;
            return hazir<std::optional<QString>>(u"DENİZ ÖRNEK"_s);
        };
        return {.anahtarCek = [this](const QString&) { return anahtarlar(); },
                .saat = saat,
                .sunucu = {[](const char*) { return QString(); }},
                .yerelAdresler = [] { return QStringList{u"192.168.1.20"_s}; },
                .pinVar = [] { return true; },
                .uyapOturumu =
                    [this] {
                        return uyapAcik ? PortalOturumBilgisi{BaglantiDurumu::bagli, 1, uyapTc}
                                        : PortalOturumBilgisi();
                    },
                .arsivOnunMu =
                    [this](const QString& tc) {
                        // Three answers: yes, no, and, with no archive set, unknown.
                        return hazir(arsivTc ? std::optional(arsivTc == tc) : std::nullopt);
                    },
                .kartSahibi = kartSahibi,
                .takiliKart = [this] { return hazir(takiliKart); },
                .kartTc = [this] { return kartiOku(); },
                .uyapOkumaYolu = [](const QString& yol) { return yol == "/liste.ajx"_L1; },
                .surum = u"1.2.3"_s,
                .makineAdi = u"Kartlı PC"_s,
                .uzakBildirim = [this](const QString&, const QString& metin) { bildirimler.append(metin); },
                .uzakOnaySor = [this](const QString& kim,
                                      const QString& is) { return onaySor(kim + u": "_s + is); }};
    }

    struct SahteKesif : IstasyonKesfi
    {
        Gorev<std::optional<QString>> ara(QString, quint16) override
        {
            // Runs before `bulunan` is read, so it can still decide what this search finds.
            if (aranirken)
                aranirken();
            co_return bulunan;
        }
        std::optional<QString> bulunan;
        std::function<void()> aranirken;
    };

    ElleSaat saat;
    ElleSaat istemciSaati;
    YetkiImzacisi imzaci;
    bool sunucuAcik = true;
    int cekimler = 0;
    std::optional<Bekleyis<void>> anahtarBekletmesi;
    QStringList sorular;
    Bekleyis<bool> onay;
    QStringList bildirimler;
    int kartOkumalari = 0;
    // Whose card and portal session are at the station now.
    Sahip kartTc = u"10000000146"_s;
    // Starts as the card's owner, so it has to stay below `kartTc`. A test sets it apart to put
    // another person's session at the station.
    Sahip uyapTc = kartTc;
    bool uyapAcik = true;
    Sahip arsivTc; // whose archive answers without a session
    std::optional<QString> takiliKart = u"1"_s;
    // While another job has the card.
    std::optional<Bekleyis<void>> kartBekletmesi;

    QString dinlenenAdres = istasyonAdresi;
    QString baskaIstasyon; // answers there, and knows none of these computers
    QStringList yollar;
    // Of the next request.
    std::optional<Bekleyis<void>> yavasYukleme;
    QList<std::chrono::milliseconds> sinirlar;
    // What happens to an answer on its way back.
    std::function<void(const QString& yol, HttpYanit&)> yolda;
    SahteKesif kesif;

    SahteUygulama uygulama;
    // Shared with `kaynak`, so a test can fill the disk while the station is using it.
    const std::shared_ptr<DoluDisk> depo = std::make_shared<DoluDisk>();
    const std::shared_ptr<BellekOrtakKayit> kayit = std::make_shared<BellekOrtakKayit>();
    OrtakAyarKaynagi kaynak{depo};
    // `baglantilar` runs during construction and hands out `saat`, so the station stays below the
    // fields it draws on. The clients follow and are destroyed before it.
    OrtakIstasyon istasyon{kaynak, uygulama, kayit, baglantilar()};
    // This fixture is the client's network: what it sends arrives at `gonder`.
    OrtakIstemci istemci{std::nullopt, *this, &kesif, saat};
    OrtakIstemci uzaktaki{std::nullopt, *this, &kesif, saat};
};

} // namespace kovenar::deneme
