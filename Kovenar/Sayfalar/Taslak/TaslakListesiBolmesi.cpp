/*
 * Draws the inbox's left pane from the model and sends clicks and search text back to it. Each
 * `degisti` signal leads to goster(), which updates the busy state, tabs, notes and rows. The pane
 * remembers the labels and drafts it drew last, so tabs and rows are rebuilt only when needed. The
 * selection is marked on every pass, whether or not the rows are new.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakListesiBolmesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"

#include <QDesktopServices>

namespace kovenar::arayuz {

namespace {

using Sekme = OnayKutusuModeli::Sekme;

SecilirSatir* taslakSatiri(const Taslak& t, std::function<void()> secildi)
{
    const QString dosya =
        QStringList{yoksaTire(t.dosya.birim), yoksaTire(t.dosya.dosyaNo), yoksaTire(t.evrakTuru)}.join(
            u" · "_s);
    const auto kaynak = t.kaynakEtiketi();
    // The source label is optional, so its separator is added only along with it.
    const QString zaman = zamanYaDaTire(t.olusturma) + (kaynak ? u" · "_s + *kaynak : QString());
    return secilirSatir(QStringList{t.baslik, dosya, zaman, etiket(t.durum)}.join(u", "_s),
                        dikey(3, {yatay(8, {pay(metin(t.baslik, Yazi::govdeOrta)->satirSiniri(2)),
                                            ustte(taslakDurumRozeti(t.durum))}),
                                  aciklama(dosya)->satirSiniri(2), aciklama(zaman, Yazi::dipnot)}),
                        false, std::move(secildi));
}

} // namespace

TaslakListesiBolmesi::TaslakListesiBolmesi(UygulamaModeli& uygulama, OnayKutusuModeli& model)
    : uygulama_(uygulama)
    , model_(model)
    , bekleme_(bekleme())
    , yenile_(simgeDugmesi(u"arrow.clockwise"_s, u"Taslakları yenile"_s, [&model] { model.yenile(); }))
    , sekmeler_(new Bolge)
    , notlar_(new Bolge)
    , liste_(new Bolge)
{
    yenile_->setShortcut(Qt::CTRL | Qt::Key_R);
    auto* ad = baslik(u"Onay kutusu"_s, Yazi::bolmeBasligi);
    ipucuVer(ad, u"Asistanınızın hazırladığı UYAP evrak taslakları. Hiçbiri siz onaylayıp göndermeden UYAP'a "
                 u"gitmez."_s);
    auto* arama = aramaAlani(u"Dosya, mahkeme, başlık ara"_s);
    arama->setAccessibleName(u"Taslaklarda ara"_s);
    connect(arama, &QLineEdit::textChanged, &model, &OnayKutusuModeli::ara);
    liste_->setAccessibleName(u"Taslaklar"_s);
    auto* ust = dikey(10, {yatay(8, {pay(ad), bekleme_, yenile_}), sekmeler_, genis(arama)});
    auto* sutun =
        dikey(0, {kenarli({16, 18, 16, 14}, ust), ayirici(), notlar_, pay(new KaydirmaAlani(liste_))});
    setLayout(yatay(0, {pay(zemin(kartRengi, sutun)), dikAyirici()}));
    connect(&model, &OnayKutusuModeli::degisti, this, &TaslakListesiBolmesi::goster);
    // The signal reports later changes; this call draws the state that is already there.
    goster();
}

void TaslakListesiBolmesi::goster()
{
    const auto& d = model_.durum();
    bekleme_->setVisible(d.yukleniyor);
    yenile_->setEnabled(!d.yukleniyor);
    QStringList yazilar{u"Bekleyen"_s, u"Gönderilen"_s, u"Arşiv"_s};
    // Counts appear once a list has arrived, such as “Bekleyen 3”; until then the labels are bare.
    // The order of the labels must match the values of Sekme, because the index is cast to it here
    // and in the click handler.
    for (int i = 0; d.taslaklar && i < yazilar.size(); ++i)
        yazilar[i] += u" %1"_s.arg(model_.sayi(Sekme(i)));
    // Rebuilt only when a label or count differs. The remembered labels start empty, so the first
    // pass always draws the strip.
    if (std::exchange(sekmeYazilari_, yazilar) != yazilar)
        sekmeler_->goster(dikey(0, {secimSeridi(
                                       u"Taslak durumu"_s, yazilar, int(d.sekme),
                                       [this](int sira) { model_.sekmeSec(Sekme(sira)); }, true)}));
    // With 50 drafts received out of 72 the note appears; with 50 out of 50 it does not.
    const bool eksik = d.taslaklar && d.taslaklar->size() < d.toplam;
    notlar_->setVisible(d.hata || eksik);
    notlar_->goster(
        kenarli({14, 10, 14, 0}, dikey(6, {d.hata ? notKutusu(NotKutusu::Tur::hata, *d.hata) : nullptr,
                                           eksik ? eskilereGotur() : nullptr})));
    listeyiGoster(model_.gorunenTaslaklar());
}

// The server lists no more than these to this program.
QLayout* TaslakListesiBolmesi::eskilereGotur()
{
    // Reads `taslaklar` without a check, so it may be called only once a list is there, as `eksik`
    // in goster() ensures.
    const auto& d = model_.durum();
    return yatay(
        8,
        {pay(aciklama(u"En yeni %1 taslak gösteriliyor (toplam %2)."_s.arg(d.taslaklar->size()).arg(d.toplam),
                      Yazi::dipnot)),
         dugme(u"Ötekileri web panelinde aç"_s,
               [this] { QDesktopServices::openUrl(uygulama_.servisler.webAdresi()); },
               {DugmeTuru::baglanti, Boy::kucuk})});
}

void TaslakListesiBolmesi::listeyiGoster(const QList<Taslak>& gorunen)
{
    // An empty list is redrawn each time, because its message depends on loading, search and tab
    // even though the rows stay equal. Equal rows that are not empty are kept.
    if (gorunen.isEmpty() || gorunen != gosterilen_) {
        gosterilen_ = gorunen;
        satirlar_.clear();
        auto* sutun = kenarli({8, 8, 8, 8}, dikey(2, {}));
        // The click handler holds its own copy of the id, as it runs long after the loop's
        // reference is gone.
        for (const Taslak& taslak : gorunen)
            ekle(sutun,
                 satirlar_.emplaceBack(taslakSatiri(taslak, [this, id = taslak.id] { model_.sec(id); })));
        ekle(sutun, gorunen.isEmpty() ? pay(bosDurum()) : esnek());
        liste_->goster(sutun);
    }
    // Index i means the same draft in both lists: the rows were either just built from `gorunen`
    // or belong to an equal list.
    for (qsizetype i = 0; i < satirlar_.size(); ++i)
        satirlar_[i]->seciliAyarla(gorunen[i].id == model_.durum().seciliId);
}

QWidget* TaslakListesiBolmesi::bosDurum()
{
    const auto& d = model_.durum();
    // The order matters: without a list nothing can be said about a search or a tab. The
    // invitation to connect an assistant is left for the pending tab with no search text.
    if (!d.taslaklar)
        return panelYukleniyor(u"Taslaklar yükleniyor…"_s);
    if (!d.arama.isEmpty() || d.sekme != Sekme::bekleyen)
        return bosMesaj(u"tray"_s,
                        d.arama.isEmpty() ? u"Bu bölümde taslak yok"_s : u"Aramaya uyan taslak yok"_s, {});
    return bosMesaj(u"tray"_s, u"Onay bekleyen taslak yok"_s,
                    u"Asistanınıza “şu dosyaya şu dilekçeyi hazırla” dediğinizde taslak buraya düşer."_s,
                    dugme(u"Asistan bağla"_s, [this] { uygulama_.secilenSayfa.ata(Sayfa::asistanlar); }));
}

} // namespace kovenar::arayuz
