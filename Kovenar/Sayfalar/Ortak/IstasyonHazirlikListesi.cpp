/*
 * Shows how ready this computer is to be the station, from the last result held by
 * IstasyonHazirlikModeli. The constructor draws what is already known and starts a fresh check;
 * yenile() redraws on degisti, with a waiting sign as long as there is no result. The sleep part
 * differs by form: the full one has a switch that writes to the model, the compact one a plain
 * row. Links change the selected page in the application model.
 */
#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikListesi.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

namespace kovenar::arayuz {

namespace {

QLayout* satir(const QString& ad, const QString& deger, bool iyi, QWidget* eylem = nullptr)
{
    return yatay(8, {pay(bilgiSatiri(ad, deger, iyi)), eylem});
}

} // namespace

IstasyonHazirlikListesi::IstasyonHazirlikListesi(const ArayuzOrtami& ortam, IstasyonHazirlikModeli& model,
                                                 bool kompakt)
    : uygulama_(ortam.model)
    , model_(model)
    , kompakt_(kompakt)
{
    genisle(this);
    yenile();
    // Connected before denetle(), so that a result can't arrive unnoticed.
    connect(&model_, &IstasyonHazirlikModeli::degisti, this, &IstasyonHazirlikListesi::yenile);
    model_.denetle();
}

void IstasyonHazirlikListesi::yenile()
{
    goster(model_.durum() ? satirlar(*model_.durum()) : yatay(0, {bekleme()}));
}

QLayout* IstasyonHazirlikListesi::satirlar(const IstasyonHazirlikDurumu& durum)
{
    // Three cases: no value means the card could not be read, which is not the same as no card.
    // The row below counts as good only for a true value, since an empty optional never equals
    // true.
    const QString kart = !durum.kartTakili   ? u"Okunamadı (kart meşgul olabilir)"_s
                         : *durum.kartTakili ? u"Takılı"_s
                                             : u"Takılı değil"_s;
    const QString pin =
        durum.pinKayitli ? u"Kayıtlı"_s
                         : u"Yok — uzaktan imza için PIN'i e-İmza sayfasında “PIN'i hatırla” ile kaydedin"_s;
    const QString eimza = u"e-İmza sayfası"_s;
    return dikey(
        0,
        {uyku(durum), satir(u"Kart"_s, kart, durum.kartTakili == true, sayfaya(Sayfa::eimza, eimza)),
         satir(u"Kayıtlı PIN"_s, pin, durum.pinKayitli, sayfaya(Sayfa::eimza, eimza)), bosluk(6),
         aciklama(u"Bu bilgisayarda güvenlik duvarı varsa %1 numaralı portu TCP ve UDP için açın; kapalıyken "
                  u"bürodaki öteki bilgisayarlar istasyona ulaşamaz."_s.arg(durum.port)),
         kompakt_ ? dikey(0, {bosluk(6), sayfaya(Sayfa::ayarlar, u"Ayarlar'da düzelt"_s)}) : nullptr});
}

Oge IstasyonHazirlikListesi::uyku(const IstasyonHazirlikDurumu& durum)
{
    if (!kompakt_) {
        const QString ad = u"İstasyon açıkken bilgisayar uyumasın"_s;
        const QString not_ =
            u"Ekran kapanabilir; bilgisayar uyumaz. Dizüstü bilgisayarın kapağı kapanırsa bilgisayar yine "
            u"uyur ve istasyon erişilemez olur."_s;
        const auto cevir = [this](bool acik) { model_.uyanikTutAyarla(acik); };
        return dikey(0, {ayarSatiri(ad, not_, anahtar(ad, durum.uykuEngeli, cevir)), bosluk(8)});
    }
    // An open station without its inhibitor: the system gave none.
    if (!durum.uykuEngeli || (durum.istasyonAcik && !durum.uykuTutuluyor))
        return satir(u"Uyku"_s, u"Bilgisayar boşta kalınca uyuyabilir"_s, false);
    // Here the inhibitor is wanted and not missing. With the station closed and nothing held, the
    // text speaks of later; once it is held, of now. Station open and nothing held has already
    // left with the warning above.
    return satir(u"Uyku"_s,
                 durum.uykuTutuluyor ? u"İstasyon açıkken bilgisayar uyumuyor"_s
                                     : u"İstasyon açılınca bilgisayar uyumaz"_s,
                 true);
}

QWidget* IstasyonHazirlikListesi::sayfaya(Sayfa sayfa, const QString& yazi)
{
    return kucukDugme(yazi, {}, DugmeTuru::baglanti, true,
                      [this, sayfa] { uygulama_.secilenSayfa.ata(sayfa); });
}

} // namespace kovenar::arayuz
