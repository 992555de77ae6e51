/*
 * Shows the approval box for drafts and the sheet that sends a document to UYAP. The approval box
 * is built directly on an environment whose draft ledger the sample may change first. The sending
 * samples open the status page, then put the sheet over it and work through its steps. Delays are
 * set to zero throughout, and the outcome is decided beforehand by what the setup writes into the
 * preview drafts service.
 */
#include "EkranOrnegi.h"

#include "Kovenar/Sayfalar/Taslak/OnayKutusuEkrani.h"
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"

#include <QComboBox>

namespace kovenar::ornekler {

namespace {

// The rest of what a draft's Markdown may hold.
const QString itiraz =
    u"# İSTANBUL 12. TÜKETİCİ MAHKEMESİ'NE\n\nBilirkişi raporuna *süresi içinde* itiraz ediyoruz.\n\n"
    u"> Üründeki arızanın kullanımdan kaynaklandığı kanaatine varılmıştır.\n\n- Ürün incelenmemiştir.\n"
    u"- Servis kayıtları değerlendirilmemiştir.\n\n---\n\nDayanak: [6502 sayılı Kanun](https://mevzuat.example/6502)"_s;

void hemenYanitlasin(OnizlemeOrtami& o)
{
    o.panelServisleri.taslaklar.gecikmeMs = 0;
}

// The sidebar does not offer this page.
QWidget* onayKutusu(const std::function<void(deneme::TaslakDefteri&)>& hazirla)
{
    // The ledger is changed before baslat and before the screen is made, so the screen starts from
    // the prepared drafts. The reference must outlive this function, since the screen keeps
    // working with the environment.
    auto& o = ortamKur(Senaryo::olagan);
    hemenYanitlasin(o);
    hazirla(o.panelServisleri.taslaklar.defter);
    o.baslat();
    return new OnayKutusuEkrani(o.ortam, [](const Taslak&, const TaslakBildirimi&) {});
}

// A filing of the same kind came to no answer an hour ago, and so will the next.
void belirsizBitsin(OnizlemeOrtami& o)
{
    hemenYanitlasin(o);
    auto& taslaklar = o.panelServisleri.taslaklar;
    taslaklar.sonuc = GonderimSonucu::Tur::belirsiz;
    // One hour is 3,600,000 ms, well inside the 24 hours that the sheet's question speaks of.
    // Court, file number and document kind repeat those in sayfacikAc; if they drifted apart, the
    // record would no longer describe the same filing.
    taslaklar.yerelGonderimler.append({u"1"_s,
                                       o.saat.simdiMs() - 3'600'000,
                                       u"Ankara 3. Asliye Hukuk Mahkemesi"_s,
                                       u"2026/418"_s,
                                       u"T1"_s,
                                       u"Cevap dilekçesi"_s,
                                       YerelGonderimKaydi::Sonuc::belirsiz,
                                       {}});
}

void ikiDosyaBulunsun(OnizlemeOrtami& o)
{
    hemenYanitlasin(o);
    DogrulanmisDosya yasayan{u"1"_s, {}, u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s};
    yasayan.dosyaTur = u"Hukuk Dava Dosyası"_s;
    // Copied after the kind is set, so the two files differ only in the court's name, which here
    // begins with "(Kapatılan) ". The number 2026/418 alone cannot tell them apart.
    DogrulanmisDosya kapatilan = yasayan;
    kapatilan.birimAdi.prepend(u"(Kapatılan) "_s);
    // The error is stored and not thrown here, so the preview service can raise it when it is
    // asked.
    o.panelServisleri.taslaklar.hata = std::make_exception_ptr(
        CokluDosyaHatasi({GonderimHatasi::Kod::cokluEslesme, {}}, {yasayan, kapatilan}));
}

UdfGonderPenceresi* sayfacikAc(QWidget* pencere)
{
    // The window is the parent and so owns the sheet. The text carries the number 2026/4180 while
    // the file given is 2026/418, so the two differ by one digit.
    auto* sayfacik = new UdfGonderPenceresi(acikOrtam().ortam, pencere,
                                            {u"Cevap dilekçesi"_s,
                                             u"Esas No: 2026/4180"_s,
                                             {u"Ankara 3. Asliye Hukuk Mahkemesi"_s, u"2026/418"_s, {}, {}},
                                             [] { return QByteArray(); }});
    // Unlike exec, open does not block, so the button can be pressed on the next line.
    sayfacik->open();
    bas(sayfacik, u"Dosyayı UYAP'ta doğrula"_s);
    return sayfacik;
}

void sayfacigiDoldur(QWidget* pencere, const QStringList& dugmeler)
{
    auto* sayfacik = sayfacikAc(pencere);
    // The combo box is looked up without a null check, so this step for the document kind has to
    // come first.
    yazincaya(u"Evrak türü"_s)(sayfacik);
    // Stands for a user picking the second entry. Setting the index from code would not send
    // activated, and emitting it does not move the index itself.
    Q_EMIT sayfacik->findChild<QComboBox*>()->activated(1);
    sirayla(dugmeler)(sayfacik);
}

auto gonderimde(const QStringList& dugmeler)
{
    // The list is copied, because the caller's temporary is gone by the time the window is shown.
    return [=](QWidget* pencere) { sayfacigiDoldur(pencere, dugmeler); };
}

// The approval box with its ledger untouched. Four samples start from it and differ in size and in
// the steps that follow.
QWidget* ornekKutu()
{
    return onayKutusu([](auto&) {});
}

} // namespace

QList<Ornek> taslakOrnekleri()
{
    return {
        {u"onay-kutusu"_s, {1208, 1400}, ornekKutu},
        {u"onay-kutusu-belirsiz"_s,
         {1000, 1400},
         [] {
             return onayKutusu([](deneme::TaslakDefteri& defter) {
                 defter.sil(u"t1"_s);
                 // A copy, so the title, kind and old hash remain at hand while the ledger's draft
                 // is edited.
                 const Taslak t = defter.ayrinti(u"t2"_s).taslak;
                 GonderimSonucuGovdesi sonuc;
                 // The edit is given the hash of the text it replaces and returns the hash of the
                 // new text. Approval, start and result below all use the new one, so they refer
                 // to the same content.
                 sonuc.icerikSha256 =
                     *defter.duzenle(t.id, t.baslik, t.evrakTuru, itiraz, *t.icerikSha256).icerikSha256;
                 // Approval, start and result follow the order of a real sending. The result sets
                 // nothing but the hash and leaves its other fields at their defaults.
                 defter.onayla(u"t2"_s, OnizlemeTaslaklari::sifre, defter.beyan.surum, sonuc.icerikSha256);
                 defter.baslat(u"t2"_s, sonuc.icerikSha256);
                 defter.sonucYaz(u"t2"_s, sonuc);
             });
         }},
        {u"onay-kutusu-gonderim"_s, {1000, 1000}, ornekKutu, sirayla({u"Tanık listesi"_s})},
        {u"onay-kutusu-soru"_s, enDar, ornekKutu, sirayla({u"Tanık listesi"_s, u"UYAP'a gönder"_s})},
        {u"onay-kutusu-gonderilen"_s, {1000, 900}, ornekKutu, sirayla({u"Gönderilen"_s, u"Süre tutum"_s})},
        {u"onay-kutusu-bos"_s, enDar,
         [] {
             // The callback receives only the ledger, so the rest of the environment is reached
             // through acikOrtam. That works because ortamKur has already run in onayKutusu.
             return onayKutusu([](auto&) { acikOrtam().panelServisleri.senaryoAyarla(PanelSenaryosu::bos); });
         },
         yazincaya(u"Onay bekleyen taslak yok"_s)},
        {u"uyapa-gonder"_s, enDar, sayfada(Sayfa::durum, belirsizBitsin), gonderimde({u"Mahkemeyi"_s})},
        {u"uyapa-gonder-istasyon"_s, enDar,
         sayfada(Sayfa::durum,
                 [](OnizlemeOrtami& o) {
                     // This setup names a signer as well, and is otherwise the plain one with
                     // immediate answers.
                     hemenYanitlasin(o);
                     o.panelServisleri.taslaklar.imzalayan = u"Av. Elif Şahinoğlu"_s;
                 }),
         gonderimde({u"Mahkemeyi"_s})},
        {u"uyapa-gonder-dosyalar"_s, enDar, sayfada(Sayfa::durum, ikiDosyaBulunsun),
         [](QWidget* pencere) { sayfacikAc(pencere); }},
        {u"uyapa-gonder-sonuc"_s, enDar, sayfada(Sayfa::durum, hemenYanitlasin),
         gonderimde({u"Mahkemeyi"_s, u"UYAP'a gönder"_s})},
        {u"uyapa-gonder-belirsiz"_s, enDar, sayfada(Sayfa::durum, belirsizBitsin),
         gonderimde({u"Son 24 saatte"_s, u"Mahkemeyi"_s, u"UYAP'a gönder"_s})},
    };
}

} // namespace kovenar::ornekler
