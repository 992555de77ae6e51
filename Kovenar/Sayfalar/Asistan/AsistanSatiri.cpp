/*
 * Shows one assistant as a row with its symbol, its state, a button and the result of the last
 * attempt. Whenever the model changes, goster() takes a snapshot of what concerns this row and
 * rebuilds the content if the snapshot differs from the one on show. ayrinti() and eylemDugmesi()
 * read that stored snapshot, so it must be in place before they are called. The button starts the
 * action in the model, and its outcome comes back through the same signal.
 */
#include "Kovenar/Sayfalar/Asistan/AsistanSatiri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/GecenSure.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Asistan/AsistanSonucuGorunumu.h"

namespace kovenar::arayuz {

namespace {

constexpr int simgeBoyu = 30;
constexpr int aralik = 12;

struct Tanitim
{
    QString ortam;
    QString simge;
};

Tanitim tanitim(AsistanTuru tur)
{
    const QString sohbet = u"bubble.left.and.text.bubble.right"_s;
    // Without a default label, a compiler that warns about unhandled enum values can point at a
    // newly added assistant; with no case of its own it would be shown as a terminal tool.
    switch (tur) {
    case AsistanTuru::claude:
        return {u"Web, masaüstü ve telefon"_s, sohbet};
    case AsistanTuru::chatgpt:
        return {u"Web ve masaüstü"_s, sohbet};
    case AsistanTuru::cursor:
    case AsistanTuru::vsCode:
        return {u"Kod düzenleyici"_s, u"chevron.left.forwardslash.chevron.right"_s};
    case AsistanTuru::claudeCode:
    case AsistanTuru::geminiCli:
        break;
    }
    return {u"Terminal"_s, u"terminal"_s};
}

// A button's text and symbol.
std::pair<QString, QString> dugmesi(const hizmet::AsistanEylemi& eylem)
{
    if (std::holds_alternative<hizmet::asistan_eylemi::KopyalaVeAc>(eylem))
        return {u"Kopyala ve aç"_s, u"doc.on.clipboard"_s};
    if (std::holds_alternative<hizmet::asistan_eylemi::Komut>(eylem))
        return {u"Komutu çalıştır"_s, u"play"_s};
    return {u"Ekle"_s, u"arrow.up.forward.app"_s};
}

} // namespace

AsistanSatiri::AsistanSatiri(const ArayuzOrtami& ortam, AsistanTuru tur, bool kisa)
    : model_(ortam.model)
    , saat_(ortam.saat)
    , tur_(tur)
    , kisa_(kisa)
    , bolge_(new Bolge)
{
    setAccessibleName(hizmet::AsistanKurulumu::ad(tur));
    setLayout(dikey(0, {bolge_}));
    connect(&model_, &UygulamaModeli::degisti, this, &AsistanSatiri::goster);
    goster();
}

void AsistanSatiri::goster()
{
    Gorunum yeni{model_.asistanDurumu(tur_), *model_.calisanAsistan, {}};
    // The result stays unset for an assistant without an entry, which leaves out the block below
    // the row.
    if (model_.asistanSonuclari->contains(tur_))
        yeni.sonuc = model_.asistanSonuclari->value(tur_);
    // Stores the new snapshot and compares the old one with it in one step. gosterilen_ starts
    // empty, so the first call always draws; later a change elsewhere in the model costs no
    // rebuild.
    if (std::exchange(gosterilen_, yeni) == yeni)
        return;
    const QString ad = hizmet::AsistanKurulumu::ad(tur_);
    auto* ust = kutu(
        yatay(8, {baslik(ad)->sarma(), yeni.durum.bagli ? hapEtiket(u"Bağlı"_s, basariRengi) : nullptr}));
    ust->setAccessibleName(yeni.durum.bagli ? ad + u": Bağlı"_s : ad);
    auto* sutun =
        dikey(10, {yatay(aralik, {simgeKutusu(tanitim(tur_).simge, simgeBoyu),
                                  pay(dikey(2, {durumOlsun(ust), aciklama(ayrinti())})), eylemDugmesi()})});
    if (yeni.sonuc) {
        QWidget* sonuc = haberOlsun(asistanSonucuGorunumu(*yeni.sonuc, ad));
        // Indented by 30 + 12 = 42, so that the result starts below the text and not below the
        // symbol.
        ekle(sutun, kenarli({simgeBoyu + aralik, 0, 0, 2}, dikey(0, {sonuc})));
    }
    bolge_->goster(kenarli({0, 2, 0, 2}, sutun));
}

QString AsistanSatiri::ayrinti() const
{
    const auto& sonKullanim = gosterilen_->durum.sonKullanim;
    if (kisa_ || !sonKullanim)
        return tanitim(tur_).ortam;
    return tanitim(tur_).ortam + u" · son kullanım "_s + gecenSureMetni(andanMs(*sonKullanim), saat_.simdi());
}

QWidget* AsistanSatiri::eylemDugmesi()
{
    // While one assistant is being connected the buttons of the others are disabled too, but just
    // its own row shows as busy.
    const auto [yazi, simge] = dugmesi(hizmet::AsistanKurulumu::eylem(tur_, model_.servisler.mcpAdresi()));
    auto* yeni =
        dugme(yazi, [this] { model_.asistanEylemiBaslat(tur_); },
              {.simge = simge, .etkin = !gosterilen_->calisan, .mesgul = gosterilen_->calisan == tur_});
    // Relies on the row's accessible name, which the constructor sets before it first calls
    // goster().
    yeni->setAccessibleName(accessibleName() + u": "_s + yazi);
    return yeni;
}

QWidget* asistanKarti(const ArayuzOrtami& ortam, const QList<AsistanTuru>& turler, bool kisa)
{
    QList<Oge> satirlar;
    for (const AsistanTuru tur : turler)
        satirlar << new AsistanSatiri(ortam, tur, kisa);
    return satirKarti(satirlar);
}

} // namespace kovenar::arayuz
