/*
 * Checks the log fed by kapidaOlan and uyariKaydet: which lines reach the listener, how repeats
 * and floods are held back, and which parts of addresses and messages are masked. The fixture sets
 * a listener that gathers lines in satirlar, and the tests compare that list after their calls.
 * The listener is shared by all threads, so replacing or removing it must work while another
 * thread is logging.
 */
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QStringList>

#include <thread>

using namespace kovenar;

namespace {

class KapiGunluguTesti : public ::testing::Test
{
protected:
    KapiGunluguTesti()
    {
        kapilariDinle([this](const QString& satir) { satirlar << satir; });
    }
    // The listener holds this, so it is removed in the destructor body, before satirlar is
    // destroyed.
    ~KapiGunluguTesti() override { kapilariDinle({}); }

    QStringList satirlar;
};

} // namespace

TEST_F(KapiGunluguTesti, writesWhatChanges)
{
    const KapiSekli bir{u"{a:number}"_s, {{u"a"_s, u"number"_s}}};
    // A null field is listed with an empty kind, which lets a later kind fill it in without
    // counting as a change.
    const KapiSekli bos{u"{a:null}"_s, {{u"a"_s, {}}}};
    const KapiSekli baska{u"{b:number}"_s, {{u"b"_s, u"number"_s}}};
    const KapiSekli metin{u"{a:string}"_s, {{u"a"_s, u"string"_s}}};
    // The 150 calls give two lines. {a:null} is written first, {a:number} agrees with it and is
    // silent, {b:number} brings a new field and is written; the later rounds repeat known shapes.
    for (int i = 0; i < 50; ++i) {
        for (const auto& sekil : {bos, bir, baska})
            kapidaOlan(u"GET /x"_s, u"200"_s, sekil);
    }
    EXPECT_EQ(satirlar, (QStringList{u"GET /x: 200 {a:null}"_s, u"GET /x: 200 {b:number}"_s}));
    satirlar.clear();
    // A different kind for a known field is written, and so is a different status. The last call
    // is written too, although the same status and shape were passed in the loop, because other
    // answers came in between.
    kapidaOlan(u"GET /x"_s, u"200"_s, metin);
    kapidaOlan(u"GET /x"_s, u"500"_s, bir);
    kapidaOlan(u"GET /x"_s, u"200"_s, bir);
    EXPECT_EQ(satirlar, (QStringList{u"GET /x: 200 {a:string}"_s, u"GET /x: 500 {a:number}"_s,
                                     u"GET /x: 200 {a:number}"_s}));
}

TEST_F(KapiGunluguTesti, isNeverFilled)
{
    // The status changes on every call, so holding back repeats does not help here; a separate
    // limit stops this address at 20 lines, the last of which says so.
    for (int i = 0; i < 3'000; ++i)
        kapidaOlan(u"GET /x"_s, i % 2 == 0 ? u"200"_s : u"404"_s);
    EXPECT_EQ(satirlar.size(), 20);
    EXPECT_TRUE(satirlar.last().contains(u"son satır"));
    // Each address is new and stays far below its own limit, so the total needs a bound as well.
    // The list was not cleared and still includes the 20 lines from above.
    for (int i = 0; i < 3'000; ++i)
        kapidaOlan(u"GET /%1"_s.arg(i), u"200"_s);
    EXPECT_LT(satirlar.size(), 600);
}

TEST_F(KapiGunluguTesti, takesLinesFromEveryThreadUntilItIsOver)
{
    std::thread baska([] {
        for (int i = 0; i < 10'000; ++i)
            kapidaOlan(u"b"_s, QString::number(i));
    });
    // A line about a line.
    auto alinan = std::make_unique<int>(0);
    // This listener logs from inside its own call, which must neither deadlock nor recurse without
    // end.
    kapilariDinle([&alinan](const QString&) {
        ++*alinan;
        kapidaOlan(u"c"_s, u"x"_s);
    });
    kapidaOlan(u"a"_s, {});
    // Once this returns, no call to the old listener may be running or begin. The counter is freed
    // below while the other thread may still be logging, so a late call would write to freed
    // memory.
    kapilariDinle({});
    EXPECT_GE(*alinan, 1);
    alinan.reset();
    kapidaOlan(u"a"_s, u"x"_s);
    baska.join();
}

TEST_F(KapiGunluguTesti, leavesClientsOut)
{
    // User info, query and fragment are dropped, while host and port stay. In the path, parts that
    // may name a person or a record become *, and fixed names such as evrak2_brd.ajx stay. An
    // encoded slash does not split a part: 2024%2F123 gives a single *.
    const std::pair<QString, QString> adresler[] = {
        {u"https://u:p@avukat.uyap.gov.tr/dosyaAra.ajx?ad=Ali#x"_s,
         u"https://avukat.uyap.gov.tr/dosyaAra.ajx"_s},
        {u"http://127.0.0.1:5975/api/v1/signature/sign"_s, u"http://127.0.0.1:5975/api/v1/signature/sign"_s},
        {u"/karar/k0/benzer"_s, u"/karar/*/benzer"_s},
        {u"/indir/Ali.pdf"_s, u"/indir/*"_s},
        {u"/evrak2_brd.ajx"_s, u"/evrak2_brd.ajx"_s},
        {u"/takvim/0b1c7a52-4f0e-4a55-9c40-6f3d0cbb9f11"_s, u"/takvim/*"_s},
        {u"/kisi/Ay%C5%9Fe/a@b.tr/2024%2F123/%41li%20Can/"_s, u"/kisi/*/*/*/*/"_s},
    };
    for (const auto& [adres, beklenen] : adresler)
        EXPECT_EQ(kapiAdresi(adres).toStdString(), beklenen.toStdString());
    // A file path is masked past its spaces, up to a colon or the end, so no half of "Ali Can.udf"
    // is left over. A slash inside a word, as in 1/2, starts no path, and the apostrophe in UYAP'a
    // opens no quotation. A quoted string that is cut off before its closing quote is still
    // masked.
    const std::pair<QString, QString> uyarilar[] = {
        {u"A task ended with an error: No answer"_s, u"uyarı: A task ended with an error: No answer"_s},
        {uR"(QIODevice::read (QFile, "/home/a/Ali Can.udf"): device not open)"_s,
         u"uyarı: QIODevice::read (QFile, …): device not open"_s},
        {u"failed to add paths: /home/a/Ali Can.udf, /tmp/b c"_s, u"uyarı: failed to add paths: …"_s},
        {u"cannot open /home/a/Ali Can.udf: No such file"_s, u"uyarı: cannot open …: No such file"_s},
        {u"neither 1/2 nor a/b"_s, u"uyarı: neither 1/2 nor a/b"_s},
        {u"İmza alınamadı: HTTP 400: Sayın AYŞE YILMAZ-ÖZ, signatureType alanı zorunludur. Av. A. Can"_s,
         u"uyarı: İmza alınamadı: HTTP 400: …, signatureType alanı zorunludur. …"_s},
        {uR"(yanıt: {"ad":"ayşe","soyad":"yıl)"_s, u"uyarı: yanıt: {…:…,…:…"_s},
        {u"UYAP'a girilemedi, PIN'i Adalet E-İmza uygulaması sorar"_s,
         u"uyarı: UYAP'a girilemedi, PIN'i Adalet E-İmza uygulaması sorar"_s},
    };
    for (const auto& [ileti, beklenen] : uyarilar) {
        uyariKaydet(ileti);
        EXPECT_EQ(satirlar.last().toStdString(), beklenen.toStdString());
    }
}
