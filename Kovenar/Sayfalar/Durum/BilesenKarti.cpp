/*
 * Builds the card for one component from the state the model has at the moment of the call.
 * Nothing in the card follows the model afterwards, so a change shows only when the caller builds
 * a new card. The model is used again when the button is clicked, and must therefore outlive the
 * card.
 */
#include "Kovenar/Sayfalar/Durum/BilesenKarti.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/GecenSure.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

namespace kovenar::arayuz {

namespace {

// The icon and the fixed description of a component; the description shows only while its state
// brings no `ayrinti`.
struct Tanitim
{
    QString simge, aciklama;
};

// There is no default label, so the compiler can warn when a new Bilesen has no case here. Running
// past the switch is undefined behaviour.
Tanitim tanitim(Bilesen bilesen)
{
    switch (bilesen) {
    case Bilesen::hesap:
        return {u"person.crop.circle"_s, u"Bu bilgisayarın hesabınıza bağı"_s};
    case Bilesen::rele:
        return {u"antenna.radiowaves.left.and.right"_s, u"Web ve telefondan erişim tüneli"_s};
    case Bilesen::uyapAvukat:
        return {u"building.columns"_s, u"Dosya, safahat ve evrak erişimi"_s};
    case Bilesen::eimza:
        return {u"signature"_s, u"Kart ve sürücü"_s};
    case Bilesen::uets:
        return {u"envelope.badge"_s, u"Elektronik tebligat"_s};
    case Bilesen::uyapVatandas:
        return {u"person.text.rectangle"_s, u"e-Devlet ile dosya erişimi"_s};
    case Bilesen::asistanlar:
        return {u"bubble.left.and.text.bubble.right"_s, u"Yapay zekâ bağlantıları"_s};
    case Bilesen::esitleme:
        return {u"arrow.triangle.2.circlepath"_s, u"Duruşma ve tebligat eşitlemesi"_s};
    }
    Q_UNREACHABLE();
}

QString eylemAdi(BilesenEylemi eylem)
{
    switch (eylem) {
    case BilesenEylemi::baglan:
        return u"Bağlan"_s;
    case BilesenEylemi::yenidenBaglan:
        return u"Yeniden bağlan"_s;
    case BilesenEylemi::kartTak:
        return u"Kartı takın"_s;
    case BilesenEylemi::etkinYap:
        return u"Etkin yap"_s;
    case BilesenEylemi::ortakImza:
        return u"Ortak e-İmza"_s;
    }
    Q_UNREACHABLE();
}

// Null when the model offers no action. The busy check comes first, so a spinner replaces the
// button while the component is being worked on.
QWidget* eylemYeri(UygulamaModeli& model, Bilesen bilesen, bool kopuk)
{
    if (model.mesgulBilesenler->contains(bilesen))
        return bekleme();
    const auto eylem = model.bilesenEylemi(bilesen);
    if (!eylem)
        return nullptr;
    // The card may be in.
    const QString ad =
        *eylem == BilesenEylemi::kartTak && model.eimza->kartSorunu ? u"e-İmza'ya git"_s : eylemAdi(*eylem);
    // The filled style is kept for a dropped connection and for taking over the account; other
    // actions get the plain one.
    const bool dolu = kopuk || *eylem == BilesenEylemi::etkinYap;
    // The action is captured by value: a click does what the label said when the card was built,
    // even if the model would by now offer something else.
    auto* yeni = dugme(ad, [&model, bilesen, eylem] { model.bilesenEyleminiUygula(bilesen, *eylem); },
                       {.tur = dolu ? DugmeTuru::birincil : DugmeTuru::duz, .boy = Boy::kucuk});
    // Several cards have a button with the same word.
    yeni->setAccessibleName(u"%1, %2 için"_s.arg(ad, bilesenAdi(bilesen)));
    return yeni;
}

} // namespace

KartYuzeyi* bilesenKarti(UygulamaModeli& model, Bilesen bilesen, SaatPortu::An simdi)
{
    const auto durum = model.bilesenDurumu(bilesen);
    const bool kopuk = durum.durum == BaglantiDurumu::kopuk;
    const auto [simge, tanim] = tanitim(bilesen);
    auto* altSatir =
        kutu(yatay(8, {pay(aciklama(u"Son değişim "_s + gecenSureMetni(durum.degisim, simdi), Yazi::dipnot)),
                       eylemYeri(model, bilesen, kopuk)}));
    // Keeps the bottom row's height when it has no button, so that cards with and without one
    // match.
    altSatir->setMinimumHeight(26);

    auto* kart = kartYuzeyi(
        dikey(12,
              {yatay(12, {ustte(simgeKutusu(simge, 32, kopuk ? hataRengi : markaRengi)),
                          pay(dikey(4, {baslik(bilesenAdi(bilesen)), durumRozeti(durum.durum)})),
                          model.kurulumuAtlandiMi(bilesen) ? ustte(hapEtiket(u"Tamamlanmadı"_s, altinRengi))
                                                           : nullptr}),
               aciklama(durum.ayrinti.value_or(tanim))->satirSiniri(2), esnek(), altSatir}),
        kopuk ? std::optional(hataRengi) : std::nullopt);
    // Gives the state in words as well, since the red edge and icon of a dropped connection say
    // nothing to a screen reader.
    kart->setAccessibleName(bilesenAdi(bilesen) + u", "_s + durumMetni(durum.durum));
    // The others connect by themselves.
    if (bilesen == Bilesen::uyapAvukat || bilesen == Bilesen::uyapVatandas || bilesen == Bilesen::uets ||
        bilesen == Bilesen::eimza)
        durumOlsun(kart);
    return kart;
}

} // namespace kovenar::arayuz
