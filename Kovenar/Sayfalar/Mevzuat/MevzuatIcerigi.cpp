/*
 * Shows one of two panels under an error box: the open law with its filtered articles, or a second
 * panel with the hits, a loading line or the introduction. A change of the model runs goster(),
 * which compares the new state with the copy it kept and rebuilds only the parts whose fields
 * differ. Clicks go to the model as calls, and their effect returns the same way. A change in the
 * detail model only updates the selected hit.
 */
#include "Kovenar/Sayfalar/Mevzuat/MevzuatIcerigi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ModelAlani.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakDuzeni.h"
#include "Kovenar/Sayfalar/Kaynak/SonucKarti.h"
#include "Kovenar/Sayfalar/Mevzuat/MaddeGorunumu.h"
#include "Kovenar/Sayfalar/Mevzuat/TembelListe.h"
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

namespace kovenar::arayuz {

namespace {

constexpr int yanPay = 26;
constexpr int enGenis = 720;

// What stands below the last article.
QString listeNotu(qsizetype adet)
{
    if (adet > MevzuatKurallari::maddeGosterimSiniri)
        return u"İlk 400 madde gösteriliyor; belirli bir maddeye gitmek için süzgece madde numarasını yazın."_s;
    return adet == 0 ? u"Süzgece uyan madde yok."_s : QString();
}

} // namespace

// kanunuKur() runs while the members are still being initialised and uses model_, kanunBasligi_
// and maddeler_, so the header must declare kanun_ after them.
MevzuatIcerigi::MevzuatIcerigi(MevzuatModeli& model)
    : model_(model)
    , hata_(new Bolge)
    , kanunBasligi_(new Bolge)
    , diger_(new Bolge)
    , maddeler_(new TembelListe(enGenis, yanPay))
    , kanun_(kanunuKur())
{
    setLayout(dikey(0, {pay(zemin(kartRengi, dikey(0, {hata_, pay(kanun_), pay(diger_)})))}));
    connect(&model_, &MevzuatModeli::degisti, this, &MevzuatIcerigi::goster);
    connect(&model_.ayrinti, &KaynakAyrintiModeli::degisti, this, &MevzuatIcerigi::seciliyiGoster);
    goster();
}

QWidget* MevzuatIcerigi::kanunuKur()
{
    maddeler_->setAccessibleName(u"Maddeler"_s);
    auto* suzgec = metinAlani(u"Maddelerde süz"_s, {}, u"Madde no veya kelime"_s);
    modeleBagla(suzgec, model_, &MevzuatDurumu::maddeSuzgeci);
    // The search is limited to the open law.
    auto* kapat = simgeDugmesi(u"xmark"_s, u"Kanunu kapat"_s, [this] { model_.kanunSec(std::nullopt); });
    auto* ust = kenarli({yanPay, 18, 12, 14},
                        dikey(10, {yatay(8, {pay(kanunBasligi_), ustte(kapat)}), enCok(280, suzgec)}));
    return kutu(dikey(0, {ust, ayirici(), pay(maddeler_)}));
}

void MevzuatIcerigi::goster()
{
    const MevzuatDurumu& d = model_.durum();
    // On the first run there is no earlier state, and degisti() then answers true for whatever
    // field it is asked about.
    const auto onceki = std::exchange(gosterilen_, d);
    const auto degisti = [&](auto uye) {
        return !onceki || std::invoke(uye, *onceki) != std::invoke(uye, d);
    };

    if (d.hata && degisti(&MevzuatDurumu::hata)) {
        auto* ileti = islemHatasiKutusu(*d.hata, [this] { model_.ata(&MevzuatDurumu::hata, {}); });
        hata_->goster(kenarli({yanPay, 18, yanPay, 0}, dikey(0, {ileti})));
    }
    hata_->setVisible(d.hata.has_value());

    // TembelListe::goster() scrolls to the top, so the articles are handed over again only when
    // the law or its filter changes, not when the query is edited.
    if (degisti(&MevzuatDurumu::kanun) || degisti(&MevzuatDurumu::maddeSuzgeci))
        maddeleriGoster();
    if (d.kanun && degisti(&MevzuatDurumu::kanun)) {
        const Kanun& kanun = d.kanun->kanun;
        kanunBasligi_->goster(dikey(3, {haberOlsun(baslik(kanun.ad, Yazi::iletiBasligi)->secilebilir()),
                                        aciklama(kanun.bilgiSatiri(), Yazi::dipnot)}));
    }
    // Hits already on show stay while a new search runs; only without hits does a change in the
    // loading state rebuild this panel.
    if (degisti(&MevzuatDurumu::sonuclar) || degisti(&MevzuatDurumu::sonuclarEski) ||
        (!d.sonuclar && degisti(&MevzuatDurumu::yukleniyor)))
        digeriniGoster();

    // Hits take precedence over an open law, which comes back once they are cleared.
    const bool kanunda = d.kanun && !d.sonuclar;
    QWidget* giden = kanunda ? diger_ : kanun_;
    // Qt would hand the focus on to the sidebar.
    if (giden->isAncestorOf(window()->focusWidget()))
        setFocus(Qt::OtherFocusReason);
    giden->hide();
    (kanunda ? kanun_ : diger_)->show();
    // Also when it found the same as the one before.
    if (onceki && onceki->araniyor && !d.araniyor && !d.sonuclarEski && ozet_)
        haberVer(ozet_);
}

void MevzuatIcerigi::digeriniGoster()
{
    const MevzuatDurumu& d = model_.durum();
    // sonuclar() sets these again only for what it builds. With an empty hit list it sets ozet_
    // but leaves kart_ null, which seciliyiGoster() checks for.
    kart_ = nullptr;
    ozet_ = nullptr;
    const Oge icerik =
        d.sonuclar ? enCok(enGenis, sonuclar())
        : d.yukleniyor()
            ? Oge(yukleniyorSatiri(u"Yükleniyor…"_s))
            : enCok(560, sayfaBasligi(u"Kaynaklar"_s, u"Mevzuat"_s, MevzuatKurallari::baslangicMetni()));
    auto* sutun = kenarli({yanPay, 20, yanPay, 20}, dikey(0, {icerik, esnek()}));
    diger_->goster(dikey(0, {pay(new KaydirmaAlani(kutu(sutun)))}));
    seciliyiGoster();
}

QLayout* MevzuatIcerigi::sonuclar()
{
    const MevzuatDurumu& d = model_.durum();
    QList<SonucKarti::Satir> satirlar;
    for (const MaddeAramaSonucu& sonuc : *d.sonuclar)
        satirlar.append({sonuc.id, sonuc.baslikMetni(), sonuc.kanunMetni(), sonuc.ozet});
    if (!satirlar.isEmpty()) {
        kart_ = new SonucKarti(satirlar, u"Başlığı kopyala"_s);
        connect(kart_, &SonucKarti::secildi, &model_, &MevzuatModeli::maddeAc);
    }
    auto* kapat = dugme(u"Aramayı kapat"_s, [this] { model_.sonuclariTemizle(); }, {.boy = Boy::kucuk});
    ozet_ = aciklama(MevzuatKurallari::sonucOzeti(satirlar.size(), d.seciliKanun()));
    return dikey(14, {d.sonuclarEski ? eskiSonucNotu() : nullptr, yatay(8, {pay(ozet_), kapat}), kart_});
}

void MevzuatIcerigi::seciliyiGoster()
{
    const auto& ref = model_.ayrinti.durum().ref;
    if (kart_)
        kart_->seciliAyarla(ref ? std::optional(ref->id) : std::nullopt);
}

void MevzuatIcerigi::maddeleriGoster()
{
    const MevzuatDurumu& d = model_.durum();
    // An empty Satirlar has no rows, so its unset functions are not called.
    if (!d.kanun)
        return maddeler_->goster({});
    const auto maddeler = d.gorunenMaddeler();
    const int adet = int(std::min<qsizetype>(maddeler.size(), MevzuatKurallari::maddeGosterimSiniri));
    // Both functions hold copies, because the list calls them later while scrolling, when the
    // model's state may have moved on. With 3 matches, under the limit, rows 0 to 2 are articles
    // and row 3 is the note, hence adet + 1 rows below.
    const auto olustur = [this, maddeler, adet, kanun = d.kanun->kanun](int sira) -> QWidget* {
        // The uncapped count goes to listeNotu(), since adet cannot exceed the limit tested there.
        if (sira == adet)
            return kutu(kenarli({0, 14, 0, 20}, dikey(0, {aciklamaVarsa(listeNotu(maddeler.size()))})));
        return new MaddeGorunumu(maddeler[sira], kanun,
                                 [this, id = maddeler[sira].id] { model_.maddeAc(id); });
    };
    const auto tahminiBoy = [maddeler, adet](int sira, int en) {
        return sira == adet ? 50 : MaddeGorunumu::tahminiBoy(maddeler[sira], en);
    };
    maddeler_->goster({adet + 1, olustur, tahminiBoy});
}

} // namespace kovenar::arayuz
