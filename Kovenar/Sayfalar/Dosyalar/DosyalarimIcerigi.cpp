#include "Kovenar/Sayfalar/Dosyalar/DosyalarimIcerigi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyaListesi.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimModeli.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

namespace kurallar = VatandasKurallari;
using Islem = DosyalarimModeli::Islem;

const QString tumTurler = u"Tüm türler"_s;

} // namespace

DosyalarimIcerigi::DosyalarimIcerigi(const ArayuzOrtami& ortam, DosyalarimModeli& model,
                                     EvrakOnizlemesi::EditordeAc editordeAc)
    : DosyaTarayicisi(ortam, model, std::move(editordeAc))
    , model_(model)
    , oturum_(new Bolge)
    , tur_(secici(u"Dosya türü"_s, {tumTurler}, 0,
                  [this](int sira) { model_.turSec(turler_.value(sira - 1)); }))
    , guncelleme_(aciklama({}, Yazi::dipnot))
    , liste_(new DosyaListesi(model, u"Birim, esas no, durum ara"_s, yatay(12, {tur_, pay(guncelleme_)})))
{
    tur_->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    kur({kurallar::kaynakMetni, u"UYAP Vatandaş — e-Devlet ile giriş"_s, kurallar::asistanMetni,
         new BulutaYukleDugmesi(ortam), new BulutRozeti(ortam, hizmet::ArsivTuru::vatandas)},
        dikey(12, {oturum_, liste_}));
    model.sayfaAcildi();
    connect(&model, &DosyalarimModeli::degisti, this, &DosyalarimIcerigi::goster);
    goster();
}

DosyalarimIcerigi::~DosyalarimIcerigi()
{
    model_.sayfaKapandi();
}

void DosyalarimIcerigi::goster()
{
    const auto& d = model_.durum();
    const bool bos = !d.liste || d.liste->dosyalar.isEmpty();
    Oge ek = nullptr;
    if (!d.oturum.bagli())
        ek = girisAlani();
    else if (d.liste && bos)
        ek = aciklama(u"UYAP Vatandaş'ta görünen dosyanız yok."_s);
    else if (!d.liste && !model_.hata())
        ek = yukleniyorSatiri(u"Dosyalar getiriliyor…"_s);
    oturum_->goster(dikey(12, {cevrimdisiSatiri(), durumSatiri(), ek}));

    turleriGoster();
    // In the time zone of the page's other dates.
    const auto zaman = d.liste && d.liste->sonGuncelleme ? tarih(*d.liste->sonGuncelleme) : std::nullopt;
    guncelleme_->setText(zaman ? u"Son güncelleme: "_s + istanbulTarihSaati(*zaman) : QString());
    const bool listeli = (model_.bagli() || model_.saklanan()) && !bos;
    if (!listeli)
        odagiAl(liste_);
    liste_->goster();
    liste_->setVisible(listeli);
}

void DosyalarimIcerigi::turleriGoster()
{
    const auto& d = model_.durum();
    const QStringList turler = d.liste ? kurallar::turler(d.liste->dosyalar) : QStringList();
    if (std::exchange(turler_, turler) != turler) {
        tur_->clear();
        tur_->addItems(QStringList{tumTurler} + turler);
    }
    tur_->setCurrentIndex(int(turler.indexOf(d.tur)) + 1);
}

QLayout* DosyalarimIcerigi::durumSatiri()
{
    const auto& d = model_.durum();
    const auto durum = d.oturum.bagli()        ? BaglantiDurumu::bagli
                       : d.oturum.baglaniyor() ? BaglantiDurumu::baglaniyor
                                               : BaglantiDurumu::kapali;
    const auto baglanti = [this, &d](const QString& yazi, Islem islem) {
        return d.oturum.bagli() ? dugme(yazi, [this, islem] { model_.baslat(islem); },
                                        {.tur = DugmeTuru::baglanti, .etkin = !model_.mesgul()})
                                : nullptr;
    };
    return yatay(
        8, {durumNoktasi(durum),
            pay(metin(u"UYAP Vatandaş: "_s + d.oturum.durumMetni(d.liste ? d.liste->dosyalar.size() : 0),
                      Yazi::govdeOrta)),
            baglanti(d.islem == Islem::yenile ? u"Yenileniyor…"_s : u"Listeyi yenile"_s, Islem::yenile),
            bosluk(10), baglanti(u"Çıkış"_s, Islem::cikis)});
}

QLayout* DosyalarimIcerigi::girisAlani()
{
    const auto& d = model_.durum();
    const QString ipucu = d.oturum.asama == u"OTURUM"_s ? kurallar::oturumKontrolMetni
                          : d.oturum.baglaniyor()       ? kurallar::girisMetni
                                                        : kurallar::tanitimMetni;
    auto* giris = dugme(u"e-Devlet ile giriş yap"_s, [this] { model_.baslat(Islem::baglan); },
                        {DugmeTuru::birincil, Boy::buyuk, u"person.text.rectangle"_s, !model_.mesgul(),
                         d.islem == Islem::baglan || d.oturum.baglaniyor()});
    // Return in the search field must not log in.
    if (model_.saklanan())
        return dikey(0, {giris});
    returnIleBasilsin(giris);
    return dikey(8, {giris, enCok(620, aciklama(ipucu))});
}

} // namespace kovenar::arayuz
