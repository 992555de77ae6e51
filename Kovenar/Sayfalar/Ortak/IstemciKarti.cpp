/*
 * Shows a paired computer its station and lets it open portal windows or leave. goster() runs once
 * in the constructor and again on each degisti; it fills one Bolge with state rows and one with
 * the actions, or leaves both alone when the model has no client. Clicks go to the model, whose
 * next signal redraws the card. Over the cloud a hint takes the place of the block that opens
 * portal windows.
 */
#include "Kovenar/Sayfalar/Ortak/IstemciKarti.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"

namespace kovenar::arayuz {

namespace {

// Builds the rows as plain data, so that goster() can use them both as the value to compare and as
// the source of the widgets. Rows that are neither good nor bad leave the third field empty.
QList<OrtakBilgiSatiri> durumSatirlari(const OrtakIstemciBilgisi& istemci,
                                       const std::optional<OrtakUyapOturumlari>& oturumlar)
{
    QList<OrtakBilgiSatiri> satirlar{
        {u"İstasyon"_s,
         istemci.istasyonAd + u" · "_s + (istemci.bulut ? u"Bulut üzerinden"_s : istemci.adres),
         {}},
        {u"Kart sahibi"_s, istemci.kartSahibiMetni(), {}},
        {u"Bağlantı"_s, istemci.durumMetni(), istemci.bagli}};
    const auto ekle = [&](const QString& ad, bool iyi, const QString& iyiyse, const QString& degilse) {
        satirlar.append({ad, iyi ? iyiyse : degilse, iyi});
    };
    // Without word from the station its three rows are left out, rather than shown as not
    // connected, not ready and missing.
    if (const auto& uzak = istemci.uzak) {
        ekle(u"UYAP"_s, uzak->uyapBagli, u"Bağlı"_s,
             u"Bağlı değil — kart sahibi istasyonda UYAP'a bağlanmalı"_s);
        ekle(u"E-imza kartı"_s, uzak->kartHazir, u"Hazır"_s, u"Takılı görünmüyor"_s);
        ekle(u"Kayıtlı PIN"_s, uzak->pinVar, u"Var"_s,
             u"Yok — imza atılamaz; kart sahibi istasyonda PIN'i kaydetmeli"_s);
    }
    satirlar.append({u"Doğrulama no."_s, istemci.dogrulama, {}});
    // Being full is the bad state here, hence the negation.
    if (oturumlar)
        satirlar.append({u"Açık UYAP oturumu"_s, oturumlar->ozetMetni(), !oturumlar->dolu()});
    return satirlar;
}

} // namespace

IstemciKarti::IstemciKarti(OrtakImzaModeli& model)
    : model_(model)
    , satirlar_(new Bolge)
    , eylemler_(new Bolge)
{
    setLayout(
        dikey(0, {bolumKarti(u"link"_s, u"İstasyona bağlı"_s,
                             u"Bu bilgisayardaki UYAP ve e-imza işlemleri kartın takılı olduğu istasyon "
                             u"üzerinden yapılır. PIN girmeniz gerekmez; imzalar kart sahibi avukat adına "
                             u"atılır."_s,
                             dikey(12, {satirlar_, eylemler_}))}));
    goster();
    connect(&model_, &OrtakImzaModeli::degisti, this, &IstemciKarti::goster);
}

void IstemciKarti::goster()
{
    const auto istemci = model_.istemci();
    if (!istemci)
        return;
    const auto& hal = model_.durum();
    const auto satirlar = durumSatirlari(*istemci, hal.oturumlar);
    // The builder holds `satirlar` by reference, so it has to run before this method returns.
    satirlar_->goster(satirlar, [&] {
        auto* sutun = dikey(0, {});
        for (const auto& satir : satirlar)
            ekle(sutun, bilgiSatiri(satir.ad, satir.deger, satir.iyi));
        return sutun;
    });
    // uyapBlogu() gets just `bagli` and reads the sessions and `mesgul` from the model itself;
    // they stand in the tuple because its content depends on them.
    eylemler_->goster(std::tuple(istemci->bulut, istemci->bagli, hal.oturumlar, hal.mesgul), [&] {
        return dikey(16, {istemci->bulut ? Oge(ipucuMetni(OrtakImzaMetinleri::uzaktanUyapIstasyonda()))
                                         : cubuklu(uyapBlogu(istemci->bagli)),
                          kucukDugme(u"İstasyondan ayrıl"_s, u"rectangle.portrait.and.arrow.right"_s,
                                     DugmeTuru::tehlike, !hal.mesgul,
                                     [this] { model_.istasyondanAyril(onaySayfasi(this)); })});
    });
}

// Unknown sessions count as an empty set: no windows are listed, and the button depends on the
// connection and the busy state alone if that set is neither full nor opening.
QLayout* IstemciKarti::uyapBlogu(bool bagli)
{
    const auto oturumlar = model_.durum().oturumlar.value_or(OrtakUyapOturumlari());
    // A connected, idle computer with two windows may open a third, unless one is just being
    // opened. The limit is decided by dolu(); the 5 in the texts below is fixed wording and must
    // be kept equal to it.
    const bool acilabilir = !model_.durum().mesgul && bagli && !oturumlar.dolu() && !oturumlar.aciliyor;
    return dikey(
        8,
        {metin(
             u"UYAP Avukat Portalı'nı bu bilgisayarda açın; giriş imzası istasyondaki kartla atılır, PIN ve "
             u"kart ağdan geçmez."_s,
             Yazi::aciklama),
         ipucuMetni(u"Her pencere ayrı bir UYAP oturumudur; UYAP aynı anda en çok 5 oturuma izin verir. İmza "
                    u"yetkisi gerekir ve her açılış istasyon kaydına yazılır."_s),
         oturumlar.dolu()
             ? notKutusu(NotKutusu::Tur::uyari, u"5 oturum sınırına ulaşıldı. Yenisini açmadan "
                                                u"önce açık UYAP pencerelerinden birini kapatın."_s)
             : nullptr,
         kucukDugme(u"UYAP'ı Aç"_s, u"arrow.up.forward.app"_s, DugmeTuru::birincil, acilabilir,
                    [this] { model_.uyapAc(); }),
         oturumlar.pencereler.isEmpty() ? nullptr : pencereler(oturumlar.pencereler)});
}

// Called with at least one window; uyapBlogu() leaves the part out for an empty list.
QLayout* IstemciKarti::pencereler(const QList<OrtakUyapOturumlari::Pencere>& liste)
{
    QList<Oge> satirlar;
    for (const auto& pencere : liste) {
        // Counts the rows built so far: the first window gets 1, the second 2. If the first
        // closes, the second becomes 1 at the next build, so closing goes by `id` and not by this
        // number.
        const QString ad = u"UYAP penceresi %1"_s.arg(satirlar.size() + 1);
        satirlar << yatay(
            8, {simgeGorunumu(u"macwindow"_s, 16, ikincilMetinRengi),
                pay(yatay(
                    4, {metin(ad, Yazi::aciklama)->sarma(),
                        pay(aciklama(u"· açılış "_s + tarihMetni(pencere.acilis.value_or(JSONDegeri()))))})),
                kucukDugme(
                    u"Kapat"_s, u"xmark"_s, DugmeTuru::tehlike, !model_.durum().mesgul,
                    [this, id = pencere.id] { model_.uyapKapat(id); }, ad)});
    }
    return dikey(6, {ayirici(), cizgiliListe(satirlar), ayirici()});
}

} // namespace kovenar::arayuz
