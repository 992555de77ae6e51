#include "Kovenar/Sayfalar/Editor/GovdeMetni.h"

#include "Kovenar/Sayfalar/Editor/EditorKomutlari.h"
#include "Kovenar/Sayfalar/Editor/MaddeNumarasi.h"
#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QAbstractTextDocumentLayout>
#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QMimeData>
#include <QPainter>
#include <QRegularExpression>
#include <QTextTable>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

constexpr quint64 adimArasiMs = 1000;

int tabloDerinligi(const QTextCursor& imlec)
{
    int derinlik = 0;
    for (const QTextFrame* cerceve = imlec.currentFrame(); cerceve; cerceve = cerceve->parentFrame())
        derinlik += qobject_cast<const QTextTable*>(cerceve) ? 1 : 0;
    return derinlik;
}

// Not a sign that the keyboard's layout holds there.
bool altliHarf(const QKeyEvent& tus)
{
    return tus.modifiers() == Qt::AltModifier && tus.text().size() == 1 &&
           tus.text().toUpper().front().unicode() == tus.key();
}

void dalgaCiz(QPainter& ressam, double sol, double sag, double y)
{
    QPolygonF dalga;
    for (double x = sol; x <= sag; x += 2 * udfBirimi)
        dalga.append({x, y + (dalga.size() % 2 ? 0 : 1.5 * udfBirimi)});
    ressam.drawPolyline(dalga);
}

} // namespace

GovdeMetni::GovdeMetni(UdfMetni& metin)
    : UdfMetinAlani(metin)
{
    connect(yazim_.get(), &YazimDenetimi::hazirlandi, viewport(), qOverload<>(&QWidget::update));
    connect(this, &QTextEdit::cursorPositionChanged, this,
            [this] { viewport()->update(std::exchange(yarimSozcuk_, {})); });
    connect(this, &QTextEdit::cursorPositionChanged, this, &GovdeMetni::simgedenCik);
    connect(&metin, &QTextDocument::contentsChange, this, [this](int yer, int, int eklenen) {
        QTextCursor yeni(document());
        yeni.setPosition(yer);
        yeni.setPosition(std::min(yer + eklenen, document()->characterCount() - 1), QTextCursor::KeepAnchor);
        if (std::ranges::any_of(yeni.selectedText(), [](QChar c) { return c.isSurrogate(); }))
            QMetaObject::invokeMethod(this, &GovdeMetni::genisleriDegistir, Qt::QueuedConnection);
    });
}

// As the file will have them, and in one step with the edit that brought them: she sees what will be signed.
void GovdeMetni::genisleriDegistir()
{
    static const QRegularExpression genis(u"[\\x{10000}-\\x{10FFFF}]+"_s);
    QTextCursor bulunan = document()->find(genis);
    if (bulunan.isNull())
        return;
    QTextCursor adim(document());
    adim.joinPreviousEditBlock();
    for (; !bulunan.isNull(); bulunan = document()->find(genis, bulunan))
        bulunan.insertText(UdfXmlYazici::yazilan(bulunan.selectedText()), bulunan.charFormat());
    adim.endEditBlock();
}

// What is typed behind the raised "2" of "m²" isn't raised; what is typed into such a text is.
void GovdeMetni::simgedenCik()
{
    const QTextCursor imlec = textCursor();
    UdfRun yazi = UdfBicimi::run(imlec.charFormat());
    if (isReadOnly() || imlec.hasSelection() || !(yazi.ustSimge || yazi.altSimge))
        return;
    QTextCursor sonrasi = imlec;
    if (!imlec.atBlockEnd() && sonrasi.movePosition(QTextCursor::NextCharacter) &&
        sonrasi.charFormat().verticalAlignment() == imlec.charFormat().verticalAlignment())
        return;
    yazi.ustSimge = yazi.altSimge = false;
    mergeCurrentCharFormat(UdfBicimi::karakter(yazi));
}

bool GovdeMetni::sekmeBasildi(bool geri)
{
    if (EditorKomutlari::hucreyeGec(*this, geri))
        return true;
    if (geri || isReadOnly())
        return false;
    insertPlainText(u"\t"_s);
    yineleneniSil();
    return true;
}

// Qt's own Return resets an empty paragraph instead of adding one, and over a selection it wipes the spans
// of cells, after which undo crashes.
void GovdeMetni::keyPressEvent(QKeyEvent* olay)
{
    if (olay->matches(QKeySequence::InsertParagraphSeparator) && !isReadOnly())
        paragrafiBitir();
    else if (olay->keyCombination() == (Qt::CTRL | Qt::Key_Y))
        redo();
    else if (olay->keyCombination() == (Qt::CTRL | Qt::SHIFT | Qt::Key_V))
        yapistir(*QGuiApplication::clipboard()->mimeData(), {});
    // Another window's menu was meant: Qt would write the letter.
    else if (altliHarf(*olay))
        olay->ignore();
    else {
        tusuYaz(olay);
        yineleneniSil();
    }
}

// By itself Qt takes back all that was typed in one go, however long it took.
void GovdeMetni::tusuYaz(QKeyEvent* olay)
{
    const bool ara = olay->timestamp() - std::exchange(sonTus_, olay->timestamp()) > adimArasiMs;
    if (!ara || olay->text().isEmpty() || !olay->text().front().isPrint()) {
        UdfMetinAlani::keyPressEvent(olay);
        return;
    }
    // A step of its own, which the letters that follow join.
    QTextCursor adim = textCursor();
    adim.beginEditBlock();
    UdfMetinAlani::keyPressEvent(olay);
    adim.endEditBlock();
}

void GovdeMetni::paragrafiBitir()
{
    QTextCursor imlec = textCursor();
    const auto madde = imlec.hasSelection() ? std::nullopt : MaddeNumarasi::oku(imlec.block());
    // An item without a text ends the list.
    if (madde && imlec.block().length() - 1 == madde->boy) {
        imlec.movePosition(QTextCursor::StartOfBlock);
        imlec.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
        imlec.removeSelectedText();
        return;
    }
    const bool maddede = madde && imlec.positionInBlock() >= madde->boy;
    const QString sonraki = maddede ? madde->sonraki : QString();
    // Whoever has left the numbers to Return once means what she types behind the next one.
    const bool birakti = maddede && imlec.block().text().first(madde->boy) == birakilanNo_;
    satirlariYaz({QString(), QString()});
    yazilanNo_ = birakti ? QString() : sonraki;
    birakilanNo_ = birakti ? sonraki : QString();
    // Undo takes back the number alone.
    if (maddede)
        insertPlainText(sonraki);
}

// Whoever numbers her items herself types the number that has just been written. Undo brings it back, for an
// item may begin with "2. Asliye Hukuk Mahkemesi".
void GovdeMetni::yineleneniSil()
{
    if (yazilanNo_.isEmpty())
        return;
    QTextCursor imlec = textCursor();
    const QString yazilan = imlec.block().text().first(imlec.positionInBlock());
    const QString ikinci = yazilanNo_ + yazilanNo_.trimmed();
    if (ikinci.startsWith(yazilan))
        return;
    if (yazilan.chopped(1) == ikinci && yazilan.back().isSpace()) {
        imlec.setPosition(imlec.block().position() + int(yazilanNo_.size()), QTextCursor::KeepAnchor);
        imlec.removeSelectedText();
    } else {
        birakilanNo_ = yazilanNo_;
    }
    yazilanNo_.clear();
}

void GovdeMetni::menuyeEkle(QMenu& menu, int konum)
{
    const QTextBlock blok = document()->findBlock(konum);
    const int yer = konum - blok.position();
    const auto yanlislar = isReadOnly() ? QList<YazimDenetimi::Yer>() : yazim_->yanlislar(blok.text());
    const auto yanlis = std::ranges::find_if(
        yanlislar, [yer](const auto& aday) { return aday.bas <= yer && yer <= aday.bas + aday.boy; });
    if (yanlis == yanlislar.end())
        return;
    QTextCursor sozcuk(blok);
    sozcuk.setPosition(blok.position() + yanlis->bas);
    sozcuk.setPosition(blok.position() + yanlis->bas + yanlis->boy, QTextCursor::KeepAnchor);
    const QString yazilan = sozcuk.selectedText();
    const QStringList oneriler = yazim_->oneriler(yazilan);
    for (const QString& oneri : oneriler)
        menu.addAction(oneri, this, [sozcuk, oneri]() mutable { sozcuk.insertText(oneri); });
    if (oneriler.isEmpty())
        menu.addAction(u"Öneri yok"_s)->setEnabled(false);
    menu.addSeparator();
    menu.addAction(u"Sözlüğe ekle"_s, yazim_.get(), [this, yazilan] { yazim_->ogren(yazilan); });
    menu.addSeparator();
}

void GovdeMetni::satirlariYaz(const QStringList& satirlar)
{
    QTextCursor imlec = textCursor();
    UdfRun run = UdfBicimi::run(imlec.charFormat());
    const QTextCharFormat yazi = UdfBicimi::karakter(run);
    imlec.beginEditBlock();
    imlec.removeSelectedText();
    const QTextBlockFormat eski = imlec.blockFormat();
    // A page break stays before the first of them.
    const QTextBlockFormat paragraf = UdfBicimi::blok(UdfBicimi::devami(eski), UdfBicimi::genislik(eski));
    for (qsizetype i = 0; i < satirlar.size(); ++i) {
        if (i > 0)
            imlec.insertBlock(paragraf, yazi);
        imlec.insertText(UdfMetinCozucu::tekParagraf(satirlar[i]), yazi);
    }
    imlec.endEditBlock();
    setTextCursor(imlec);
}

bool GovdeMetni::canInsertFromMimeData(const QMimeData* veri) const
{
    return veri && Yapistirma::alinirMi(*veri);
}

void GovdeMetni::insertFromMimeData(const QMimeData* veri)
{
    const QTextCursor imlec = textCursor();
    if (veri && !isReadOnly())
        yapistir(*veri, Yapistirma::al(*veri, UdfBicimi::genislik(imlec.blockFormat()),
                                       UdfBicimi::run(imlec.charFormat())));
}

// Without blocks, the text alone.
void GovdeMetni::yapistir(const QMimeData& veri, Yapistirma::Alinan alinan)
{
    if (isReadOnly())
        return;
    QTextCursor imlec = textCursor();
    auto& [bloklar, gorselKaldi] = alinan;
    static const QRegularExpression satirSonu(u"\r\n|[\r\n\u2029]"_s);
    const QStringList satirlar = bloklar.isEmpty() ? veri.text().split(satirSonu) : QStringList();
    for (const QString& satir : satirlar)
        bloklar.append(UdfParagraf{.runlar = {{.metin = satir}}});
    // Together with what is there already, or it could not be opened again.
    DizgiButcesi butce;
    const bool okunamadi = veri.hasHtml() && !gorselKaldi && satirlar == QStringList{QString()};
    if (okunamadi || !butce.yeter(bloklar, tabloDerinligi(imlec)) ||
        !butce.yeter(UdfMetinCozucu::bloklar(metin()))) {
        Q_EMIT yapistirmaUyarisi(
            u"Yapıştırdığınız içerik bu belge için çok büyük; daha küçük parçalar hâlinde yapıştırın."_s);
        return;
    }
    if (gorselKaldi)
        Q_EMIT yapistirmaUyarisi(
            u"İnternetteki görseller metinle birlikte gelmedi; gerekiyorsa ayrıca kopyalayın."_s);
    if (!satirlar.isEmpty()) {
        if (!veri.text().isEmpty())
            satirlariYaz(satirlar);
        return;
    }
    // Words from the middle of a paragraph don't bring its indents along.
    if (auto* tek = std::get_if<UdfParagraf>(&bloklar.first()); tek && bloklar.size() == 1) {
        const QList<UdfRun> runlar = tek->runlar;
        *tek = UdfBicimi::paragraf(imlec.blockFormat());
        tek->runlar = runlar;
    }
    UdfMetinCozucu::ekle(imlec, bloklar, UdfBicimi::genislik(imlec.blockFormat()));
    setTextCursor(imlec);
}

// Only what is on the screen is checked: a highlighter would go through the whole text when it opens.
void GovdeMetni::paintEvent(QPaintEvent* olay)
{
    UdfMetinAlani::paintEvent(olay);
    if (!yazim_->hazirMi() || isReadOnly())
        return;
    QPainter ressam(viewport());
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(QPen(QColor(0xD9, 0x2D, 0x20), 0.75 * udfBirimi));
    const QRect alan = olay->rect();
    const QTextBlock ilk = cursorForPosition({0, alan.top()}).block();
    const int son = cursorForPosition({width(), alan.bottom()}).position();
    for (QTextBlock blok = ilk.previous().isValid() ? ilk.previous() : ilk;
         blok.isValid() && blok.position() <= son; blok = blok.next())
        yanlislariCiz(ressam, blok);
}

void GovdeMetni::yanlislariCiz(QPainter& ressam, const QTextBlock& blok)
{
    const QPointF kose = document()->documentLayout()->blockBoundingRect(blok).topLeft();
    for (const auto [bas, boy] : yazim_->yanlislar(blok.text())) {
        const QTextLine satir = blok.layout()->lineForTextPosition(bas);
        if (!satir.isValid())
            continue;
        const int bitis = std::min(bas + boy, satir.textStart() + satir.textLength());
        const QRectF yer(kose + QPointF(satir.cursorToX(bas), satir.y()),
                         kose + QPointF(satir.cursorToX(bitis), satir.y() + satir.height()));
        if (textCursor().position() == blok.position() + bas + boy)
            yarimSozcuk_ = yer.toAlignedRect().adjusted(-2, 0, 2, 2);
        else
            dalgaCiz(ressam, yer.left(), yer.right(), yer.top() + satir.ascent() + 0.75 * udfBirimi);
    }
}

} // namespace kovenar::arayuz
