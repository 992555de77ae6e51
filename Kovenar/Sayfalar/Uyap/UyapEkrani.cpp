/*
 * Draws the session card, guidance boxes and latest operations from the shared model, and keeps no
 * copy of that state. The constructor fills the region once and then ties the same redraw to the
 * model's change signal. Buttons don't touch the widgets: they change the model or start work
 * through it, and the screen follows when the model reports a change.
 */
#include "Kovenar/Sayfalar/Uyap/UyapEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Uyap/UyapYonergeleri.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

constexpr int enCokIslem = 20;

// Stands in when the component gives no detail of its own. Without a default branch the compiler
// can warn about a new state; one that slipped through would reach Q_UNREACHABLE, which is
// undefined behaviour.
QString durumCumlesi(BaglantiDurumu durum)
{
    switch (durum) {
    case BaglantiDurumu::bagli:
        return u"UYAP Avukat Portalı oturumunuz açık."_s;
    case BaglantiDurumu::baglaniyor:
        return u"UYAP'a bağlanılıyor…"_s;
    case BaglantiDurumu::kopuk:
        return u"Oturum düştü; yeniden bağlanın."_s;
    case BaglantiDurumu::kapali:
    case BaglantiDurumu::desteklenmiyor:
        return u"Oturum açık değil."_s;
    }
    Q_UNREACHABLE();
}

// The result has three values, so the optional is tested before it is read: absent means
// uncertain, and must not be drawn as a failure. An optional that holds false still counts as true
// in a plain test.
QWidget* sonucSimgesi(std::optional<bool> basarili)
{
    auto* simge = !basarili   ? simgeGorunumu(u"questionmark.circle"_s, 16, uyariRengi)
                  : *basarili ? simgeGorunumu(u"checkmark.circle"_s, 16, basariRengi)
                              : simgeGorunumu(u"xmark.circle"_s, 16, hataRengi);
    simge->setAccessibleName(!basarili ? u"Belirsiz"_s : *basarili ? u"Başarılı"_s : u"Başarısız"_s);
    return simge;
}

QLayout* islemSatiri(const UyapIslemKaydi& islem)
{
    const QString saat = istanbulda(islem.zaman).toString(u"HH:mm"_s);
    return yatay(12, {sonucSimgesi(islem.basarili), pay(metin(islem.aciklama)->tekSatir()),
                      metin(saat, Yazi::kucukKod, ikincilMetinRengi)->sarma()});
}

QLayout* sonIslemler(const QList<UyapIslemKaydi>& islemler)
{
    QList<Oge> satirlar;
    // first() must not be asked for more than the list holds, hence the minimum: 3 records give 3
    // rows, 50 give 20. The list arrives newest first, so the oldest are the ones left out.
    for (const auto& islem : islemler.first(std::min<qsizetype>(islemler.size(), enCokIslem)))
        satirlar << islemSatiri(islem);
    return dikey(10,
                 {etiketMetni(u"Son işlemler"_s),
                  satirlar.isEmpty() ? kartYuzeyi(dikey(0, {aciklama(u"Henüz işlem yok."_s, Yazi::govde)}))
                                     : satirKarti(satirlar)});
}

} // namespace

UyapEkrani::UyapEkrani(const ArayuzOrtami& ortam)
    : model_(ortam.model)
    , bolge_(new Bolge)
{
    goster();
    const auto giris = u"Giriş e-imzanızla, bilgisayarınızdaki Adalet E-İmza uygulaması üzerinden yapılır."_s;
    setLayout(
        dikey(0, {pay(ekranGovdesi(760, {sayfaBasligi(u"UYAP"_s, u"Avukat Portalı"_s, giris), bolge_}))}));
    // With this screen as the receiver, Qt drops the connection when the screen is destroyed, so
    // the model can't call into a dead one.
    connect(&model_, &UygulamaModeli::degisti, this, &UyapEkrani::goster);
}

void UyapEkrani::goster()
{
    // A recorded error takes precedence over the state of the signing application. Its guidance
    // may be null, as after a cancelled PIN, and then no box about the application takes its
    // place, even when that application isn't running.
    const auto& hata = *model_.uyapHatasi;
    bolge_->goster(dikey(24, {oturumKarti(),
                              hata                                 ? uyapHataYonergesi(*hata)
                              : !model_.uyap->adaletEimzaCalisiyor ? adaletEimzaYonergesi()
                                                                   : nullptr,
                              kartYonergesi(), sonIslemler(model_.uyap->sonIslemler)}));
}

QWidget* UyapEkrani::oturumKarti()
{
    const auto [durum, ayrinti, degisim] = model_.bilesenDurumu(Bilesen::uyapAvukat);
    auto* kart =
        kartYuzeyi(yatay(14, {pay(dikey(6, {etiketMetni(u"Oturum"_s), durumRozeti(durum),
                                            aciklama(ayrinti.value_or(durumCumlesi(durum)), Yazi::govde)})),
                              eylem(durum)}),
                   durum == BaglantiDurumu::kopuk ? std::optional(hataRengi) : std::nullopt);
    kart->setAccessibleName(u"UYAP: "_s + durumMetni(durum));
    return durumOlsun(kart);
}

// The order of the tests matters. Work under way hides every button, so no second operation starts
// from here; a shared client is sent to its own page before the connection state is looked at.
// With the session dropped and no card in, the result is a disabled reconnect button.
QWidget* UyapEkrani::eylem(BaglantiDurumu durum)
{
    if (model_.mesgulBilesenler->contains(Bilesen::uyapAvukat))
        return bekleme();
    // Only the computer with the card logs in and out.
    if (model_.eimza->ortakIstemci)
        return dugme(u"Ortak e-İmza'yı aç"_s, [this] { model_.secilenSayfa.ata(Sayfa::ortakImza); });
    if (durum == BaglantiDurumu::bagli)
        return dugme(u"Çıkış yap"_s, [this] { cikisYap(); });
    return dugme(durum == BaglantiDurumu::kopuk ? u"Yeniden bağlan"_s : u"Bağlan"_s,
                 [this] { model_.bilesenYenidenBaglan(Bilesen::uyapAvukat); },
                 {.tur = DugmeTuru::birincil, .boy = Boy::buyuk, .etkin = model_.kartTakili()});
}

QWidget* UyapEkrani::kartYonergesi()
{
    // Explains the disabled connect button, so it tests the same kartTakili() as eylem(). Null
    // where a card in this computer isn't needed: on a shared client, or while the session is
    // open.
    if (model_.eimza->ortakIstemci || model_.kartTakili() ||
        model_.bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli)
        return nullptr;
    return yonergeKutusu(YonergeKutusu::Ton::bilgi, u"Önce e-İmza kartınızı takın"_s,
                         u"UYAP'a bağlanmak için kartınız takılı ve okunuyor olmalı."_s, {},
                         dugme(u"e-İmza'ya git"_s, [this] { model_.secilenSayfa.ata(Sayfa::eimza); }));
}

void UyapEkrani::cikisYap()
{
    // Cleared first, so that guidance from an earlier failed connection doesn't stay beside the
    // logout.
    model_.uyapHatasi.ata(std::nullopt);
    model_.bilesenIsiCalistir(Bilesen::uyapAvukat, model_.servisler.uyapOturumuKapat());
}

} // namespace kovenar::arayuz
