// Small documents and pastes that ask for a great deal of layout. Each is to hold the window for less than
// two seconds.
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <QApplication>
#include <QClipboard>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QMimeData>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::uyap;

namespace {

// Both texts go in with one call of arg, so a percent sign with a digit inside `metin` is not
// taken for a place to fill.
QString belge(const QString& metin, const QString& ogeler)
{
    return u"<template><content><![CDATA[%1]]></content><elements>%2</elements></template>"_s.arg(metin,
                                                                                                  ogeler);
}

// Each run starts at letter 0, so all of them show the same text again. That is how a small file
// asks for much layout: 10,000 paragraphs over 2,000 letters make 20 million. `harf` may not pass
// the length of the content.
QString parca(int harf, const QString& ek = {})
{
    return uR"(<content startOffset="0" length="%1" %2/>)"_s.arg(harf).arg(ek);
}

QString paragraflar(int adet, int harf)
{
    return u"<paragraph>%1</paragraph>"_s.arg(parca(harf)).repeated(adet);
}

// Builds from the inside out, one table with a single cell for each level. A depth of 0 gives `ic`
// back as it was.
QString icIce(int derinlik, QString ic)
{
    for (int i = 0; i < derinlik; ++i)
        ic = u"<table columnCount=\"1\"><row><cell>%1</cell></row></table>"_s.arg(ic);
    return ic;
}

const QString sozcukler = u"davacı müvekkil sözleşme gereği ödenmesi gereken bedelin "_s;

// The division rounds down, so one more copy is added before the cut. The words have 57 letters:
// for 200 that is 3 + 1 copies, 228 letters, cut to 200.
QString yazi(int harf)
{
    return sozcukler.repeated(harf / sozcukler.size() + 1).left(harf);
}

// For elements that must differ from each other; equal ones are made with repeated(), which is
// faster.
QString dagitik(int adet, auto oge)
{
    QString sonuc;
    for (int i = 0; i < adet; ++i)
        sonuc += oge(i);
    return sonuc;
}

// Holds a function and not the text, so that only the sample being measured is built, and not all
// of them at the start of the program.
struct Ornek
{
    const char* ad;
    std::function<QString()> yap;
};

// The place in the table is the benchmark's argument, and the name becomes its label.
const Ornek belgeler[] = {
    {"nested 8, 500 runs", [] { return belge(yazi(2'000), icIce(8, paragraflar(500, 2'000))); }},
    {"nested 8, 60 runs", [] { return belge(yazi(200), icIce(8, paragraflar(60, 200))); }},
    {"nested 4, 400 runs", [] { return belge(yazi(1'000), icIce(4, paragraflar(230, 1'000))); }},
    {"nested 1, 1.9 M letters", [] { return belge(yazi(2'000), icIce(1, paragraflar(900, 2'000))); }},
    {"3.9 M letters", [] { return belge(yazi(2'000), paragraflar(1'900, 2'000)); }},
    {"20 M letters", [] { return belge(yazi(2'000), paragraflar(10'000, 2'000)); }},
    {"long paragraph", [] { return belge(yazi(49'000), paragraflar(70, 49'000)); }},
    {"word without end", [] { return belge(QString(49'000, u'x'), paragraflar(70, 49'000)); }},
    {"endless paragraph", [] { return belge(yazi(900'000), paragraflar(1, 900'000)); }},
    {"20,000 cells",
     [] {
         // Five empty cells in each of 3,900 rows: 19,500 cells with hardly any text.
         return belge(u"x"_s, u"<table columnCount=\"5\">%1</table>"_s.arg(
                                  u"<row>%1</row>"_s.arg(u"<cell/>"_s.repeated(5)).repeated(3'900)));
     }},
    {"wide rows",
     [] {
         // The table promises 130 columns, but each row has two cells. The cost to be seen is that
         // of the columns, 19,500 places for 300 cells.
         return belge(u"x"_s, u"<table columnCount=\"130\">%1</table>"_s.arg(
                                  u"<row>%1</row>"_s.arg(u"<cell/>"_s.repeated(2)).repeated(150)));
     }},
    {"15,000 runs",
     [] {
         // Bold and plain take turns, so that neighbouring runs of one letter differ in format.
         return belge(
             yazi(10),
             u"<paragraph>%1</paragraph>"_s.arg(parca(1, u"bold=\"true\""_s) + parca(1)).repeated(9'000));
     }},
    {"a font for each run",
     [] {
         // Each paragraph names a family of its own, so a font found for one does not serve the
         // next. The sizes go from 6 to 35.9 and then start again: i = 299 gives 35.9, i = 300
         // gives 6.
         return belge(yazi(10), dagitik(9'000, [](int i) {
                          return u"<paragraph>%1</paragraph>"_s.arg(
                              parca(3, uR"(family="F%1" size="%2")"_s.arg(i).arg(6 + i % 300 / 10.0)));
                      }));
     }},
    {"a size for each run",
     [] {
         // 2,900 sizes in steps of a tenth, from 6 to 295.9, before they repeat.
         return belge(yazi(10), dagitik(9'000, [](int i) {
                          return u"<paragraph>%1</paragraph>"_s.arg(
                              parca(3, uR"(size="%1")"_s.arg(6 + i % 2'900 / 10.0)));
                      }));
     }},
    {"large letters",
     [] {
         return belge(yazi(2'000),
                      u"<paragraph>%1</paragraph>"_s.arg(parca(2'000, u"size=\"100\""_s)).repeated(1'400));
     }},
    {"line breaks", [] { return belge(u"a\n"_s.repeated(1'000), paragraflar(1'400, 2'000)); }},
    {"images",
     [] {
         // One colour makes a tiny PNG, but decoded each image takes 6,000 x 5,000 x 4 bytes, 120
         // MB, to be shown at 20 by 20. The colour changes with i, so that one decoded image
         // cannot stand for all eight.
         return belge(u"x"_s, dagitik(8, [](int i) {
                          QImage resim(6'000, 5'000, QImage::Format_RGB32);
                          resim.fill(QColor(i * 20, 0, 0));
                          const QString veri = QString::fromLatin1(UdfGorseli::png(resim).toBase64());
                          return u"<paragraph><image startOffset=\"0\" length=\"1\" width=\"20\" "
                                 u"height=\"20\" imageData=\"%1\"/></paragraph>"_s.arg(veri);
                      }));
     }},
    {"header",
     [] {
         return belge(yazi(1'000),
                      u"<header>%1</header><paragraph/>"_s.arg(icIce(8, paragraflar(200, 1'000))));
     }},
    {"long header",
     [] {
         // The place %1 occurs twice, and arg fills both: header and footer get the same 3,900
         // paragraphs.
         return belge(yazi(1'000),
                      u"<header>%1</header><footer>%1</footer><paragraph/>"_s.arg(paragraflar(3'900, 1'000)));
     }},
};

// Made before any window, as the theme and the services have to be there when the first one is
// built.
struct Ortak
{
    Ortak() { Tema::kur(GorunumTercihi::acik); }
    ornekler::OnizlemeOrtami onizleme{ornekler::OnizlemeServisleri::Senaryo::olagan};
};

// The longest that the window stood still.
class Duraksama
{
public:
    // Keeps the longest single call and not the sum: 0.4 s, 1.2 s and 0.3 s give 1.2.
    template <class F>
    void olc(F islem)
    {
        QElapsedTimer sure;
        sure.start();
        islem();
        enUzun_ = std::max(enUzun_, sure.nsecsElapsed() / 1e9);
    }
    // Each turn is measured alone, so many short ones do not add up to a long one. The limit of 1
    // ms is looked at between events and cannot cut one short, so a slow layout or paint shows in
    // full.
    void olaylar(int tur = 60)
    {
        for (int i = 0; i < tur; ++i)
            olc([] { QCoreApplication::processEvents(QEventLoop::AllEvents, 1); });
    }
    double enUzun() const { return enUzun_; }

private:
    double enUzun_ = 0;
};

void agirBelge(benchmark::State& durum)
{
    Ortak ortak;
    const Ornek& ornek = belgeler[durum.range(0)];
    // Built outside the measured steps; making the sample is not the window's work.
    const QString xml = ornek.yap();
    durum.SetLabel(ornek.ad);
    Duraksama duraksama;
    for (auto _ : durum) {
        std::optional<UdfBelge> okunan;
        duraksama.olc([&] { okunan = UdfBelgeOkuyucu::oku(xml); });
        // A document that the reader refuses cannot hold the window afterwards. Only the time of
        // refusing it counts.
        if (!okunan)
            continue;
        std::unique_ptr<UdfSayfaGorunumu> gorunum;
        duraksama.olc([&] {
            gorunum = std::make_unique<UdfSayfaGorunumu>(*okunan);
            gorunum->resize(900, 900);
            gorunum->show();
        });
        duraksama.olaylar();
        // Taking down a large layout also stops the window, so the end is measured as well, here
        // and for the editor.
        duraksama.olc([&] { gorunum.reset(); });
        std::unique_ptr<BelgeEditoruPenceresi> editor;
        duraksama.olc(
            [&] { editor.reset(BelgeEditoruPenceresi::dosyaAc(ortak.onizleme.ortam, *okunan, {})); });
        duraksama.olaylar();
        QKeyEvent tus(QEvent::KeyPress, Qt::Key_A, {}, u"a"_s);
        // sendEvent returns only when the key has been handled, so the measure covers all that one
        // letter sets off in the full document. It goes straight to the page and needs no focus.
        duraksama.olc([&] { QApplication::sendEvent(editor->findChild<UdfSayfaKabi*>(), &tus); });
        duraksama.olaylar();
        duraksama.olc([&] { editor.reset(); });
    }
    durum.counters["longest s"] = duraksama.enUzun();
    // Counted in UTF-8, as the file would be saved, where a letter such as ş takes two bytes.
    durum.counters["KB"] = double(xml.toUtf8().size()) / 1024;
    if (duraksama.enUzun() > 2)
        durum.SkipWithError("holds the window");
}
// DenseRange includes its last value, hence the - 1. One iteration is enough, as the longest pause
// is the result and not an average.
BENCHMARK(agirBelge)->DenseRange(0, std::size(belgeler) - 1)->Iterations(1)->Unit(benchmark::kMillisecond);

// Most of these leave their tags open, which HTML permits in a paste, so the depth or the number
// of elements comes from very little text.
const Ornek htmller[] = {
    {"spans", [] { return u"<table>"_s + u"<tr><td rowspan=9999 colspan=60>x"_s.repeated(300); }},
    {"rowspans", [] { return u"<table>"_s + u"<tr><td rowspan=300>x"_s.repeated(300); }},
    {"100 x 100", [] { return u"<table>"_s + (u"<tr>"_s + u"<td>x"_s.repeated(100)).repeated(100); }},
    {"100,000 cells", [] { return u"<table>"_s + (u"<tr>"_s + u"<td>x"_s.repeated(10)).repeated(15'000); }},
    {"nested tables", [] { return u"<table><tr><td>"_s.repeated(60'000) + u"x"_s; }},
    {"nested boxes", [] { return u"<div>"_s.repeated(180'000) + u"x"_s; }},
    {"nested letters", [] { return u"<b>x"_s.repeated(200'000); }},
    {"nested lists", [] { return u"<ul><li>x"_s.repeated(100'000); }},
    {"items", [] { return u"<ol>"_s + u"<li>x"_s.repeated(180'000); }},
    {"paragraphs", [] { return u"<p>x"_s.repeated(240'000); }},
    {"styles",
     [] {
         // 20,000 rules against 20,000 paragraphs would be 400 million comparisons if each were
         // tried on each. Only the rule for a1 fits.
         return u"<style>%1</style>"_s.arg(dagitik(20'000, [](int i) {
             return u"p.a%1 b{color:red}"_s.arg(i);
         })) + u"<p class=a1><b>x</b></p>"_s.repeated(20'000);
     }},
    {"one line", [] { return yazi(900'000); }},
};

void agirYapistirma(benchmark::State& durum)
{
    Ortak ortak;
    const Ornek& ornek = htmller[durum.range(0)];
    const QString html = ornek.yap();
    durum.SetLabel(ornek.ad);
    Duraksama duraksama;
    for (auto _ : durum) {
        std::unique_ptr<BelgeEditoruPenceresi> editor(
            BelgeEditoruPenceresi::dosyaAc(ortak.onizleme.ortam, UdfBelge::bos(), {}));
        duraksama.olaylar();
        // The clipboard takes ownership in setMimeData, so this is not deleted here. A new one is
        // needed in each iteration.
        auto* veri = new QMimeData;
        veri->setHtml(html);
        QApplication::clipboard()->setMimeData(veri);
        // Only the paste and what follows it are of interest; the opening of the empty editor
        // above is outside the measure.
        duraksama.olc([&] { editor->findChild<UdfSayfaKabi*>()->alan()->paste(); });
        duraksama.olaylar();
        duraksama.olc([&] { editor.reset(); });
    }
    durum.counters["longest s"] = duraksama.enUzun();
    durum.counters["KB"] = double(html.size()) / 1024;
    if (duraksama.enUzun() > 2)
        durum.SkipWithError("holds the window");
}
BENCHMARK(agirYapistirma)
    ->DenseRange(0, std::size(htmller) - 1)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

} // namespace
