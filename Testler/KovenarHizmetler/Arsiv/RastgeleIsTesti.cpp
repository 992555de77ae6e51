// Random work on bad days; in the end the whole archive and the whole cloud are compared with the portal.
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "Testler/Ciftler/BulutOrtami.h"

#include <gtest/gtest.h>

#include <QRandomGenerator>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;

namespace {

using Nesne = JSONDegeri::Nesne;
const QStringList avukatlar{KurguPortal::ayse, KurguPortal::mehmet};

// The parameter seeds the dice, so a failing sequence can be run again with the same number. The
// portal's own lists are the truth against which archive and cloud are measured, and verilenler
// also remembers what was withdrawn from them.
class RastgeleIsTesti : public testing::TestWithParam<quint32>
{
protected:
    RastgeleIsTesti()
    {
        // Set before the cloud is switched on, so that its first requests already pass through
        // bulutHatti().
        o.araya = [this](HTTPIstegi istek) { return bulutHatti(std::move(istek)); };
        o.bulut().acikAyarla(true);
        // Both act in the same cases, and see documents of their own there.
        for (const QString& tc : avukatlar) {
            // Both lawyers get the case numbers 2024/771 to 2024/773. The search for plain text at
            // the very end looks for their common beginning.
            for (int i = 1; i <= 3; ++i)
                portal.dosyalar[tc].append({u"2024/77%1"_s.arg(i)});
            for (int i = 0; i < 8; ++i)
                evrakEkle(tc);
            klasorler[tc] = o.baglan(tc);
        }
    }
    // Gives 0 to yuz - 1, so yuz must be at least 1. Callers add one or check for an empty list
    // first.
    int zar(qsizetype yuz) { return rastgele.bounded(int(yuz)); }

    // Numbered, known by its day alone, or by nothing but its place.
    void evrakEkle(const QString& tc)
    {
        auto& evraklar = portal.dosyalar[tc][zar(3)].evraklar;
        // One counter serves both lawyers, so no two documents ever have the same place number or
        // the same content.
        const QString no = QString::number(++sonSira);
        const KurguPortal::Evrak turler[] = {
            {sonSira, u"Karar"_s, u"01.02.2024"_s, no},
            {sonSira, u"Zabıt"_s, u"0%1.03.2024"_s.arg(zar(3)), {}, u"Kalem "_s + no},
            {sonSira, u"Ek"_s}};
        const auto& evrak = turler[zar(3)];
        verilenler.insert(KurguPortal::icerik(tc, sonSira), evrak);
        // The extra one allows the end of the list and an empty list. Inserting anywhere moves the
        // later rows, which is hard on documents known by their place alone.
        evraklar.insert(zar(evraklar.size() + 1), evrak);
    }
    void evrakCek(const QString& tc)
    {
        auto& evraklar = portal.dosyalar[tc][zar(3)].evraklar;
        if (!evraklar.isEmpty())
            evraklar.removeAt(zar(evraklar.size()));
    }
    // With a good status, as a portal does it.
    YerelYanit yanlisYanit()
    {
        // An error inside the data, a sentence instead of a list, text sent as a PDF, and an empty
        // document. The status gives none of them away, and karsilastir() would find any that had
        // been stored.
        const JSONDegeri govdeler[] = {
            Nesne{{u"ok"_s, true}, {u"data"_s, Nesne{{u"status"_s, 500}, {u"message"_s, u"Hata"_s}}}},
            Nesne{{u"ok"_s, true}, {u"data"_s, u"Sistem bakımda"_s}},
            Nesne{{u"base64"_s, base64Yaz(yanlisBelge)}, {u"contentType"_s, u"application/pdf"_s}},
            Nesne{{u"base64"_s, u""_s}},
        };
        return YerelYanit::tamam(govdeler[zar(4)]);
    }

    // As a caller does: from the list to a case, and on to a document. Whoever answers, it is the right one.
    void gez()
    {
        const auto dosyalar = AvukatDosyaAyristirici::dosyalar(o.dosyalar()[u"data"]);
        if (dosyalar.isEmpty())
            return;
        const QString dosyaId = dosyalar[zar(dosyalar.size())].id();
        const auto evraklar = ArsivKurallari::evrakKimlikleri(o.evraklar(dosyaId)[u"data"]);
        for (int i = 0; i < 3 && !evraklar.isEmpty(); ++i) {
            const QString evrakId = evraklar[zar(evraklar.size())].evrakId;
            const JSONDegeri yanit = o.belge(dosyaId, evrakId);
            const QByteArray baytlar = o.baytlar(yanit);
            const bool arsivden = yanit[u"onbellek"] == JSONDegeri(true);
            // The archive says whose it is: the last lawyer may have gone before she was known.
            const auto sahibi =
                std::ranges::find(avukatlar, yanit[u"kimlik"][u"tcMaske"].metinHali(), ArsivKurallari::maske);
            // A live answer belongs to whoever connected last. An archived one belongs to the
            // lawyer whose number gives the mask in it.
            const QString tc = arsivden && sahibi != avukatlar.end() ? *sahibi : sonAvukat;
            // A live answer may be empty or the wrong page passed on, which is the portal's doing.
            // For an archived one there is no such excuse, so it is compared in any case.
            if (arsivden || !(baytlar.isEmpty() || baytlar == yanlisBelge))
                EXPECT_EQ(baytlar, KurguPortal::icerik(tc, KurguPortal::evrakSirasi(evrakId)));
            arsivdenGelen += arsivden;
        }
    }
    // When a start is refused with an error, the download is told to go on instead.
    void indir()
    {
        try {
            bekle(o.hizmet->indirici.kapsamlaBaslat(IndirmeKapsami::acik));
        } catch (const KovenarHatasi&) {
            o.hizmet->indirici.devamEt();
        }
    }
    void baglan(const QString& tc)
    {
        portal.baglan(sonAvukat = tc);
        // The news is on its way while the next thing happens.
        dondur();
    }
    // A bad line loses requests, and the answers to requests that were carried out.
    Gorev<std::optional<Cevap>> bulutHatti(HTTPIstegi istek)
    {
        // With a bad line, 0 carries the request out and loses the answer, 1 loses the request
        // itself, and 2 and 3 let it pass, as a good line does with -1. An empty result leaves the
        // request to go its normal way.
        const int ariza = hatKotu ? hatZari.bounded(4) : -1;
        if (ariza == 0)
            o.sunucu.isle(istek, JSONDegeri::ayristir(istek.govde.bayt).value_or(JSONDegeri()));
        if (ariza == 0 || ariza == 1)
            throw TasimaHatasi(TasimaHatasi::Tur::baglantiKoptu, true);
        co_return std::nullopt;
    }
    void buluttanSil()
    {
        try {
            if (!o.hesap().isEmpty())
                bekle(o.bulut().kimlikSil(o.hesap().firstKey()));
        } catch (const BulutHatasi&) {
            // The user tries again on a better day.
        }
    }
    // Without duzgunce the archive is opened again with neither the cloud stopped nor an orderly
    // restart, as after a crash. The cloud has to be set up again in both cases.
    void yenidenAc(bool duzgunce)
    {
        o.durul();
        if (duzgunce)
            bekle(o.bulut().durdur());
        duzgunce ? o.yenidenBaslat() : o.ac();
        o.bulutuKur();
    }
    void birSeyYap()
    {
        const std::pair<int, std::function<void()>> isler[] = {
            {12, [&] { gez(); }},
            {12, [&] { saat.ilerlet(2000), o.durul(zar(12)); }},
            {2, [&] { saat.ilerlet(zar(40) * 60'000); }},
            {3, [&] { indir(); }},
            {1, [&] { o.hizmet->indirici.duraklat(); }},
            {2, [&] { evrakEkle(avukatlar[zar(2)]); }},
            {1, [&] { evrakCek(avukatlar[zar(2)]); }},
            {3, [&] { portal.arizalar.push_back(yanlisYanit()); }},
            {4, [&] { baglan(avukatlar[zar(2)]); }},
            {1, [&] { portal.kop(); }},
            {2,
             [&] {
                 portal.arizalar.push_back(zar(2) ? KurguPortal::sinir(u"KOTA"_s)
                                                  : KurguPortal::ulasilamadi());
             }},
            {2, [&] { o.durul(1), o.kasa.okumaz = zar(3) == 0; }},
            {2, [&] { o.diskDolu = zar(3) == 0; }},
            {1, [&] { yenidenAc(zar(2)); }},
            {2, [&] { hatKotu = zar(2); }},
            {2, [&] { o.sunucu.kota = zar(3) ? 1'000'000 : 100, o.bulut().devamEt(); }},
            {1, [&] { zar(3) ? o.bulut().duraklat() : buluttanSil(); }},
        };
        // 53 is the sum of the weights above and must change with them, or some work is never
        // chosen or a throw does nothing. A throw of 24 becomes 12, then 0, then -2, and so picks
        // the third entry, the long jump of the clock.
        int sayi = zar(53);
        for (const auto& [agirlik, is] : isler) {
            if (sayi -= agirlik; sayi < 0)
                return is();
        }
    }

    QList<ArsivKurallari::Belge> portaldakiler(const QString& tc) const
    {
        QList<ArsivKurallari::Belge> belgeler;
        for (const auto& dosya : portal.dosyalar.value(tc))
            belgeler +=
                ArsivKurallari::belgeAnahtarlari({KurguPortal::birimId, KurguPortal::birimAdi, dosya.no},
                                                 ArsivKurallari::evrakKimlikleri(portal.evrakListesi(dosya)));
        return belgeler;
    }
    // The expected bytes come from the place number in the row's id and not from its archive key,
    // so a copy filed under a wrong key shows up.
    static QByteArray icerik(const QString& tc, const ArsivKurallari::Belge& belge)
    {
        return KurguPortal::icerik(tc, KurguPortal::evrakSirasi(belge.kimlik.evrakId));
    }
    // Each row has its own copy or none, and nothing but the lawyer's documents is stored.
    void karsilastir(const QString& tc, bool eksiksiz)
    {
        auto& arsiv = o.hizmet->arsiv;
        for (const auto& belge : portaldakiler(tc)) {
            const QString ad = ArsivAdi::belge(ArsivTuru::avukat, belge.anahtar);
            const auto kopya = bekle(arsiv.belgeOku(klasorler[tc], ad, belge.kunye()));
            EXPECT_EQ(bekle(arsiv.kopya(klasorler[tc], ad, belge.kunye())) == ArsivKopyasi::kendisinin,
                      kopya.has_value());
            // A row may lack its copy while the work is unfinished, or when it cannot be told from
            // another row. If there is a copy, it must be the right one even then.
            EXPECT_TRUE(kopya || !eksiksiz || belge.cakisiyor);
            if (kopya)
                EXPECT_EQ(kopya->veri, icerik(tc, belge));
        }
        // The other direction, starting from the files. Withdrawn documents may still be stored,
        // so the contents are looked up in verilenler and not in today's lists.
        for (const QString& ad : o.saklananlar(klasorler[tc])) {
            const auto kopya = bekle(arsiv.belgeOku(klasorler[tc], ad));
            EXPECT_TRUE(kopya && verilenler.contains(kopya->veri) && kopya->veri.contains(tc.toUtf8()));
        }
    }

    // Every copy in the cloud stands under its own row, all of today's are there, and the record names no
    // others.
    void bulutlaKarsilastir(const QString& tc)
    {
        const auto bulutta = o.bulutta(tc);
        for (const auto& [anahtar, kopya] : bulutta.icerikler.asKeyValueRange()) {
            const KurguPortal::Evrak evrak = verilenler.value(kopya);
            const JSONDegeri satir = bulutta.satirlar.value(anahtar);
            EXPECT_EQ((QStringList{evrak.tur, evrak.tarih, evrak.no, evrak.gonderen}),
                      (QStringList{satir[u"tur"].metinHali(), satir[u"tarih"].metinHali(),
                                   satir[u"no"].metinHali(), satir[u"gonderen"].metinHali()}));
        }
        for (const auto& belge : portaldakiler(tc)) {
            if (!belge.cakisiyor)
                EXPECT_EQ(bulutta.icerikler.value(belge.anahtar), icerik(tc, belge));
        }
        // The orderly restart comes first, so that the record read below is the one left on disk.
        yenidenAc(true);
        BulutDefteri defter(o.hizmet->arsiv.kok() + u"/bulut.json"_s, saat);
        bekle(defter.hazirla());
        for (const QString& anahtar : defter->kimlikler[BulutKimligi{klasorler[tc]}.anahtar()].bulutta)
            EXPECT_TRUE(bulutta.icerikler.contains(anahtar));
    }

    static inline const QByteArray yanlisBelge = "Saatlik sorgu limitini aştınız.";
    QRandomGenerator rastgele{GetParam()};
    // The line has dice of its own, so the number of cloud requests does not shift the sequence of
    // work drawn from rastgele.
    QRandomGenerator hatZari{GetParam()};
    bool hatKotu = false;
    ElleSaat saat;
    BulutluArsiv o{saat};
    // Refers into o and therefore has to be declared after it, just as o needs saat before it.
    KurguPortal& portal = o.portal;
    QMap<QString, QString> klasorler;
    // All that the portal ever had.
    QHash<QByteArray, KurguPortal::Evrak> verilenler;
    // Agrees with the constructor, which connects the lawyers in order and so ends with the last
    // one.
    QString sonAvukat = avukatlar.last();
    int sonSira = 0;
    int arsivdenGelen = 0;
};

} // namespace

TEST_P(RastgeleIsTesti, EveryStoredDocumentIsThePortalsUnderItsOwnLawyer)
{
    for (int i = 0; i < 500; ++i)
        birSeyYap();
    // Guards against a run that proves nothing because hardly any answer came from the archive.
    EXPECT_GT(arsivdenGelen, 10);
    o.durul();
    o.kasa.okumaz = false;
    o.diskDolu = false;
    portal.arizalar.clear();
    hatKotu = false;
    o.sunucu.kota = 1'000'000;
    yenidenAc(true);
    // Copies may still be missing after the bad days, but none may be wrong.
    for (const QString& tc : avukatlar)
        karsilastir(tc, false);

    // What was deleted from the cloud comes back with the switch.
    o.bulut().acikAyarla(false);
    o.bulut().acikAyarla(true);
    // On a good day a download then brings all that can be stored.
    for (const QString& tc : avukatlar) {
        EXPECT_EQ(o.baglan(tc), klasorler[tc]);
        o.hizmet->indirici.durdur();
        indir();
        // At most 200 steps of two seconds, which is 400 seconds on the test clock. A download
        // that is still unfinished then fails in the comparison below.
        for (int i = 0; i < 200 && o.hizmet->indirici.ozet().value().bitmedi(); ++i)
            o.gecir(2000);
        karsilastir(tc, true);
        EXPECT_EQ(o.esitle(), BulutOzeti::Durum::bosta);
        bulutlaKarsilastir(tc);
    }
    o.yenidenBaslat();
    // Looks in the data folder for numbers, cases and names left readable, and for ".bozuk-",
    // which would mean that a file had been set aside as damaged.
    EXPECT_EQ(aciktaKalanlar(o.veriKlasoru,
                             avukatlar + QStringList{u"2024/77"_s, u"Müvekkil"_s, u"Ayşe"_s, u".bozuk-"_s}),
              QStringList());
}

INSTANTIATE_TEST_SUITE_P(Arsiv, RastgeleIsTesti, testing::Values(1, 2, 3));
