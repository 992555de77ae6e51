#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Editor/BelgeEditoru.h"
#include "Kovenar/Sayfalar/Editor/BulmaCubugu.h"
#include "Kovenar/Sayfalar/Editor/EditorSorulari.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QBoxLayout>
#include <QDir>
#include <QLineEdit>
#include <QPainter>
#include <QTest>

namespace kovenar::ornekler {

using namespace uyap;

namespace {

UdfParagraf kalin(const QString& metin, UdfHizalama hiza = UdfHizalama::sol)
{
    return {.runlar = {{.metin = metin, .kalin = true}}, .hizalama = hiza, .altBosluk = 8, .sekmeDurak = 78};
}

UdfParagraf govde(const QString& metin)
{
    return {.runlar = {{.metin = metin}},
            .hizalama = UdfHizalama::ikiYana,
            .ilkSatirGirinti = 35.4,
            .satirAraligi = 0.15,
            .altBosluk = 6};
}

UdfHucre hucre(const QString& metin, qint64 yatay = 1)
{
    return {{UdfParagraf{.runlar = {{.metin = metin, .punto = 10.5}}}}, yatay};
}

UdfParagraf kase()
{
    QImage resim(240, 80, QImage::Format_RGB32);
    resim.fill(Qt::white);
    QPainter ressam(&resim);
    ressam.setRenderHint(QPainter::Antialiasing);
    ressam.setPen(QPen(Qt::darkBlue, 3));
    ressam.drawEllipse(resim.rect().adjusted(4, 4, -4, -4));
    ressam.drawText(resim.rect(), Qt::AlignCenter, u"Av. Elif Şahinoğlu"_s);
    return {.runlar = {{.gorsel = UdfGorseli::png(resim), .gorselBoyut = UdfBoyut{120, 40}}},
            .hizalama = UdfHizalama::sag};
}

UdfBelge dilekce()
{
    const UdfTablo odemeler{
        .satirlar = {{hucre(u"Birinci hakediş"_s), hucre(u"12.03.2026"_s), hucre(u"180.000 TL"_s)},
                     {hucre(u"Toplam ödenen"_s, 2), hucre(u"180.000 TL"_s)}},
        .sutunlar = {200, 120, 120}};
    return {.bloklar =
                {kalin(u"ANKARA 3. ASLİYE HUKUK MAHKEMESİ'NE"_s, UdfHizalama::orta), kalin({}),
                 kalin(u"DOSYA NO\t: 2026/418 Esas"_s), kalin(u"DAVALI\t: Örnek İnşaat A.Ş."_s),
                 kalin(u"VEKİLİ\t: Av. Elif Şahinoğlu"_s),
                 kalin(u"KONU\t: Davaya cevaplarımızın sunulmasıdır."_s), kalin({}), kalin(u"AÇIKLAMALAR"_s),
                 govde(u"Davacının dava dilekçesinde ileri sürdüğü iddialar yersizdir. Taraflar arasındaki "
                       u"sözleşmenin 7. maddesi uyarınca teslim süresi henüz dolmamıştır; gecikmden söz "
                       u"edilemez."_s),
                 odemeler, govde({}), kalin(u"SONUÇ VE İSTEM"_s),
                 govde(u"Yukarıda açıklanan nedenlerle davanın reddine karar verilmesini dileriz."_s),
                 kase()},
            .sayfa = {.solKenar = 70.87, .sagKenar = 70.87, .ustKenar = 56.7},
            .ustBilgi = {UdfParagraf{.runlar = {{.metin = u"Şahinoğlu Hukuk Bürosu"_s, .punto = 9}}}}};
}

// What an editor window holds, in a window that the sample program may own.
class OrnekEditor : public QWidget
{
public:
    explicit OrnekEditor(bool taslakMi)
    {
        onizleme.panelServisleri.taslaklar.gecikmeMs = 0;
        if (taslakMi) {
            const Taslak taslak =
                defter.ekle({.baslik = u"Cevap dilekçesi"_s,
                             .evrakTuru = u"Cevap Dilekçesi"_s,
                             .dosya = {u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, {}, {}},
                             .metin = UdfXmlYazici::yaz(dilekce())});
            model = std::make_unique<BelgeEditoruModeli>(onizleme.ortam, taslak, nullptr);
        } else {
            const QString yol =
                QDir::homePath() + u"/Belgeler/2026-418 Ankara 3. Asliye Hukuk/Cevap dilekçesi.udf"_s;
            model = std::make_unique<BelgeEditoruModeli>(onizleme.ortam, dilekce(), yol, QString());
        }
        gorunum = std::make_unique<BelgeEditoru>(onizleme.ortam, *model);
        setLayout(dikey(0, {pay(gorunum.get())}));
        gorunum->setFocus();
    }

    OnizlemeOrtami onizleme{Senaryo::olagan};
    deneme::TaslakDefteri& defter = onizleme.panelServisleri.taslaklar.defter;
    std::unique_ptr<BelgeEditoruModeli> model;
    std::unique_ptr<BelgeEditoru> gorunum;
    GorevKapsami sorular;
};

Gorev<void> kapatmaSorusu(QWidget* pencere)
{
    co_await kapatmadanSor(pencere, u"Cevap dilekçesi"_s);
}

void kaydet(OrnekEditor& editor)
{
    editor.model->evrakTuruAyarla(u"Cevap"_s);
    editor.model->baslat(editor.model->kaydet(false));
    QTest::qWait(100);
}

} // namespace

QList<Ornek> editorOrnekleri()
{
    return {
        {u"udf-editoru"_s,
         {1440, 900},
         [] { return new OrnekEditor(false); },
         [](QWidget* pencere) {
             auto* bulma = pencere->findChild<BulmaCubugu*>();
             bulma->ac();
             bulma->findChild<QLineEdit*>()->setText(u"ileri sürdüğü"_s);
             // For the dictionary.
             std::ignore = QTest::qWaitFor([] { return YazimDenetimi::paylasilan()->hazirMi(); });
         }},
        {u"udf-editoru-catisma"_s,
         {1000, 760},
         [] { return new OrnekEditor(true); },
         [](QWidget* pencere) {
             auto& editor = *static_cast<OrnekEditor*>(pencere);
             const Taslak eski = *editor.model->taslak();
             editor.defter.duzenle(eski.id, eski.baslik, eski.evrakTuru, u"Yeni"_s, *eski.icerikSha256);
             kaydet(editor);
         }},
        {u"udf-editoru-hata"_s,
         {720, 520},
         [] { return new OrnekEditor(true); },
         [](QWidget* pencere) {
             auto& editor = *static_cast<OrnekEditor*>(pencere);
             editor.onizleme.panelServisleri.taslaklar.hata =
                 std::make_exception_ptr(std::runtime_error("away"));
             kaydet(editor);
         }},
        {u"udf-belgeleri"_s,
         {1440, 950},
         [] {
             return sayfaPenceresi(Sayfa::udfEditoru, Senaryo::olagan, [](OnizlemeOrtami& o) {
                 o.panelServisleri.taslaklar.gecikmeMs = 0;
                 for (const QString& ad : {u"Tensip zaptı"_s, u"Cevap dilekçesi"_s})
                     YerelUdfBelgeleri::paylasilan(o.ortam).ekle(
                         u"%1/Belgeler/2026-418 Ankara 3. Asliye Hukuk/%2.udf"_s.arg(QDir::homePath(), ad));
             });
         }},
        {u"udf-editoru-kapat"_s, enDar, [] { return new OrnekEditor(false); },
         [](QWidget* pencere) {
             static_cast<OrnekEditor*>(pencere)->sorular.baslat(kapatmaSorusu(pencere));
         }},
        {u"udf-editoru-onay"_s,
         {1000, 1600},
         [] { return new OrnekEditor(true); },
         sirayla({u"Onay ve gönderim"_s})},
        {u"udf-belgeleri-bos"_s, enDar,
         sayfada(Sayfa::udfEditoru,
                 [](OnizlemeOrtami& o) { o.panelServisleri.senaryoAyarla(PanelSenaryosu::bos); }),
         [](QWidget*) { QTest::qWait(600); }},
    };
}

} // namespace kovenar::ornekler
