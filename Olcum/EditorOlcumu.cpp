// The editor with 200 pages, beside a bare QTextEdit with the same text. The processor time is the main
// thread's: what holds the window.
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "IkiYuzSayfa.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Udf/UdfDosyasi.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"

#include <QApplication>
#include <QKeyEvent>
#include <QTextTable>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::uyap;

namespace {

// Writes the blocks at the cursor and moves it along. A table's cells hold blocks too, so each
// cell is filled by a call to this same function.
void yalinYaz(QTextCursor& imlec, const QList<UdfBlok>& bloklar)
{
    for (const UdfBlok& blok : bloklar) {
        if (const auto* p = std::get_if<UdfParagraf>(&blok)) {
            QTextBlockFormat bicim;
            bicim.setAlignment(p->hizalama == UdfHizalama::ikiYana ? Qt::AlignJustify : Qt::AlignLeft);
            // The multiplication comes first: in integers 4 / 3 alone would be 1 and the indent
            // would not grow.
            bicim.setTextIndent(p->ilkSatirGirinti * 4 / 3);
            // A new document, a new cell and the place after a table already have an empty block,
            // which is used instead of leaving a blank line. Paragraphs therefore need some text:
            // after an empty one the cursor is still at a block start, and the next would take its
            // place.
            imlec.atBlockStart() ? imlec.setBlockFormat(bicim) : imlec.insertBlock(bicim);
            for (const UdfRun& run : p->runlar) {
                QTextCharFormat yazi;
                yazi.setFontWeight(run.kalin ? QFont::Bold : QFont::Normal);
                yazi.setFontPointSize(run.punto.value_or(12));
                imlec.insertText(run.metin, yazi);
            }
            continue;
        }
        const auto& satirlar = std::get<UdfTablo>(blok).satirlar;
        // The first row sets the number of columns, so there must be a row, and no later row may
        // be shorter.
        QTextTable* tablo = imlec.insertTable(int(satirlar.size()), int(satirlar.first().size()));
        // One index walks all cells by row: with 4 columns, 5 is row 1, column 1.
        for (int i = 0; i < tablo->rows() * tablo->columns(); ++i) {
            imlec.setPosition(tablo->cellAt(i / tablo->columns(), i % tablo->columns()).firstPosition());
            yalinYaz(imlec, satirlar[i / tablo->columns()][i % tablo->columns()].bloklar);
        }
        // One past the last position inside the table is the first one after it, where the next
        // block goes.
        imlec.setPosition(tablo->lastPosition() + 1);
    }
}

// What both editors share. Only pencere owns; klavye, which gets the keys, and alan, which holds
// the text, point into it and are stale from its reset until the next ac().
struct Ortak
{
    Ortak() { Tema::kur(GorunumTercihi::acik); }

    const UdfBelge belge = ikiYuzSayfa();
    std::unique_ptr<QWidget> pencere;
    QWidget* klavye = nullptr;
    QTextEdit* alan = nullptr;
};

struct Yalin : Ortak
{
    void ac()
    {
        pencere.reset(klavye = alan = new QTextEdit);
        alan->setFont(QFont(UdfRun::varsayilanAile, 12));
        // As wide as the text on the paper.
        alan->resize(700, 900);
        // Without this the filling itself would be recorded as undo steps. The edit block below
        // holds back the layout until all the text is in.
        alan->setUndoRedoEnabled(false);
        QTextCursor imlec(alan->document());
        imlec.beginEditBlock();
        yalinYaz(imlec, belge.bloklar);
        imlec.endEditBlock();
        alan->setUndoRedoEnabled(true);
        alan->moveCursor(QTextCursor::Start);
        alan->show();
    }
};

struct Editor : Ortak
{
    // The window was opened with onizleme's environment. Left to the base class, pencere would be
    // destroyed after onizleme, so it has to go here.
    ~Editor() { pencere.reset(); }
    void ac(const std::optional<QString>& yol = {}, const QByteArray& okunan = {})
    {
        editor = BelgeEditoruPenceresi::dosyaAc(onizleme.ortam, belge, yol, {}, okunan);
        pencere.reset(editor);
        editor->resize(980, 1000);
        auto* sayfa = editor->findChild<UdfSayfaKabi*>();
        klavye = sayfa;
        alan = sayfa->alan();
    }

    ornekler::OnizlemeOrtami onizleme{ornekler::OnizlemeServisleri::Senaryo::olagan};
    BelgeEditoruPenceresi* editor = nullptr;
};

// Handling one event can post another, such as a paint after a layout, so one round is not relied
// on. processEvents() returns when nothing is pending, so no idle wait is timed.
void cizilsin()
{
    for (int i = 0; i < 4; ++i)
        QCoreApplication::processEvents();
}

// 0: to the first picture; 1: until all is laid out.
template <class P>
void belgeAcma(benchmark::State& durum)
{
    P p;
    for (auto _ : durum) {
        p.ac();
        cizilsin();
        // Asking for the size makes Qt finish the layout that it otherwise does in pieces.
        if (durum.range(0))
            benchmark::DoNotOptimize(p.alan->document()->size());
        // Closing the window is not part of opening, and the next pass starts without one.
        durum.PauseTiming();
        p.pencere.reset();
        durum.ResumeTiming();
    }
}
BENCHMARK(belgeAcma<Editor>)->Arg(0)->Arg(1)->Iterations(8)->Unit(benchmark::kMillisecond);
BENCHMARK(belgeAcma<Yalin>)->Arg(0)->Arg(1)->Iterations(8)->Unit(benchmark::kMillisecond);

// From the key to its picture, at so many hundredths of the text.
template <class P>
void belgedeTus(benchmark::State& durum)
{
    P p;
    p.ac();
    const auto yazim = YazimDenetimi::paylasilan();
    // The spelling checker and the full layout are finished before the loop, or their work would
    // be charged to the first keys.
    deneme::dondur([&] { return yazim->hazirMi(); }, 20'000);
    benchmark::DoNotOptimize(p.alan->document()->size());
    QTextCursor imlec(p.alan->document());
    // characterCount() includes the final paragraph separator, which the cursor cannot pass; with
    // the 1 taken off, 100 gives the last valid position.
    imlec.setPosition(int((p.alan->document()->characterCount() - 1) * durum.range(0) / 100));
    p.alan->setTextCursor(imlec);
    deneme::dondur();
    const int boy = p.alan->document()->characterCount();
    const QString yazilan = u"müvekkil adına beyan "_s;
    qsizetype sira = 0;
    for (auto _ : durum) {
        // The text in the event is what gets typed, so the key code can stay the same. sendEvent()
        // delivers at once and does not take ownership, so the event may live on the stack.
        QKeyEvent tus(QEvent::KeyPress, Qt::Key_A, {}, yazilan.sliced(sira++ % yazilan.size(), 1));
        QApplication::sendEvent(p.klavye, &tus);
        cizilsin();
    }
    // Each key must add exactly one character, so 200 passes have to end at boy + 200.
    if (p.alan->document()->characterCount() != boy + sira)
        durum.SkipWithError("the keys did not reach the text");
}
BENCHMARK(belgedeTus<Editor>)->Arg(0)->Arg(50)->Arg(100)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(belgedeTus<Yalin>)->Arg(0)->Arg(50)->Arg(100)->Iterations(200)->Unit(benchmark::kMillisecond);

void belgeKaydi(benchmark::State& durum)
{
    // Declared before the editor, so the folder is removed only after the window is gone.
    const QTemporaryDir klasor;
    Editor p;
    const QString yol = klasor.filePath(u"dilekce.udf"_s);
    const QByteArray udf = UdfDosyasi::paketle(p.belge);
    UdfDosyasi::yaz(udf, yol);
    // The file is on disk before the editor opens, and the editor gets the same bytes as those
    // read from it.
    p.ac(yol, udf);
    benchmark::DoNotOptimize(p.alan->document()->size());
    deneme::dondur();
    using Kayit = BelgeEditoruModeli::KayitDurumu;
    BelgeEditoruModeli& model = p.editor->model();
    for (auto _ : durum) {
        model.baslat(model.kaydet(true));
        // Sleeps while the worker writes.
        while (model.kayit() == Kayit::kaydediliyor)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    if (model.kayit() != Kayit::kaydedildi)
        durum.SkipWithError("the document was not saved");
}
BENCHMARK(belgeKaydi)->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace
