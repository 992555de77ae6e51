/*
 * Builds the card for assistants that run on this computer. yerelSekme reads the settings once and
 * stacks the steps: make a key, set up each client, then see or withdraw what has been allowed.
 * Parts that depend on the model's state go through izleyen or okunan, which get a builder to call
 * with that state; the other steps are fixed when the card is built. Handlers and builders hold
 * the model by reference, and the download button holds the depot too, so both must outlive the
 * card. komutSatiri and jsonParcasi only compose text, and the steps and the new key's box share
 * them.
 */
#include "Kovenar/Sayfalar/Asistan/YerelSekme.h"

#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ModelAlani.h"
#include "Kovenar/Sayfalar/Asistan/SekmeParcalari.h"
#include "Kovenar/Servisler/AsistanTuru.h"
#include "Kovenar/Servisler/KaynakDeposu.h"
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::arayuz {

namespace {

using Bolum = GelismisAyarlar::Bolum;

// Shows text of several lines with a copy button at its top. After the first copy the button keeps
// its checkmark and its new accessible name, since nothing sets them back; it can still be clicked
// to copy again.
QWidget* cokSatirliKopya(const QString& yazi)
{
    auto* kopyala = simgeDugmesi(u"doc.on.doc"_s, u"Kopyala"_s);
    QObject::connect(kopyala, &QToolButton::clicked, kopyala, [kopyala, yazi] {
        panoyaYaz(yazi);
        kopyala->setIcon(simge(u"checkmark"_s, basariRengi));
        kopyala->setAccessibleName(u"Kopyalandı"_s);
    });
    auto* metinler = kenarli({0, 6, 0, 6}, dikey(0, {metin(yazi, Yazi::kucukKod)->secilebilir()}));
    return icKutu(yatay(8, {pay(metinler), ustte(kopyala)}), zeminRengi, {10, 4, 4, 4});
}

// Gives null while the state holds no new key. With a key it shows the key itself and, if a
// package is set, the whole command with the key filled in, so that nothing has to be put together
// by hand.
Oge yeniAnahtarKutusu(GelismisAyarlarModeli& model, const QString& paket)
{
    const auto& yeni = model.durum().yeniAnahtar;
    if (!yeni)
        return nullptr;
    QList<Oge> satirlar{
        haberOlsun(metin(yeni->ad + u" için anahtar üretildi. Yalnız bu kez gösterilir; şimdi kopyalayıp "
                                    u"güvenli bir yere kaydedin."_s,
                         Yazi::aciklamaOrta)),
        kopyalanabilirMetin(yeni->anahtar, true)};
    if (!paket.isEmpty()) {
        satirlar << aciklama(u"Claude Code için anahtarla birlikte komut:"_s)
                 << kopyalanabilirMetin(komutSatiri(paket, yeni->anahtar), true);
    }
    // Emptying yeniAnahtar is all that hiding takes: apiAnahtarlari watches that value and calls
    // this function again, which then returns null.
    satirlar << dugme(u"Kaydettim, gizle"_s, [&model] { model.ata(&GelismisAyarlar::yeniAnahtar, {}); },
                      {.boy = Boy::kucuk});
    return new KartYuzeyi(dikey(8, satirlar), basariRengi, {14, 12, 14, 12});
}

// One row for each key, and below them the count against the limit: three keys with a limit of
// five give "3 / 5 anahtar". Without a limit the count is left out. An empty list shows a hint in
// place of the frame.
Oge anahtarListesi(GelismisAyarlarModeli& model, const ApiAnahtarListesi& liste)
{
    QList<Oge> satirlar;
    for (const ApiAnahtari& anahtar : liste.anahtarlar) {
        const QString ad = anahtar.ad.isEmpty() ? u"Adsız anahtar"_s : anahtar.ad;
        // The handler keeps its own copy of the key, because `liste` is only borrowed while the
        // rows are built and the click comes later.
        satirlar << yatay(
            8,
            {simgeGorunumu(u"key"_s, 14, ikincilMetinRengi), metin(ad, Yazi::aciklama)->tekSatir(),
             anahtar.onek.isEmpty() ? nullptr : aciklama(anahtar.onek + u'…', Yazi::kucukKod)->tekSatir(),
             esnek(), aciklama(u"son kullanım: "_s + zamanMetni(anahtar.sonKullanim), Yazi::dipnot)->sarma(),
             kaldirDugmesi(model, u"İptal et"_s, ad,
                           [&model, anahtar](QWidget* ust) { model.anahtariIptalEt(ust, anahtar); })});
    }
    const Oge anahtarlar =
        satirlar.isEmpty()
            ? Oge(aciklama(
                  u"Henüz API anahtarı yok. Yerel bağlantının taslak oluşturabilmesi için bir anahtar üretin."_s))
            : cerceveliListe(satirlar);
    return dikey(8, {anahtarlar,
                     liste.sinir
                         ? aciklama(u"%1 / %2 anahtar"_s.arg(satirlar.size()).arg(*liste.sinir), Yazi::dipnot)
                         : nullptr});
}

QLayout* uretmeSatiri(GelismisAyarlarModeli& model)
{
    auto* ad = new EtiketliAlan(u"Anahtar adı (bilgisayar)"_s, {}, u"ör. Ofis bilgisayarı"_s, 60);
    ad->setFixedWidth(280);
    modeleBagla(ad->alan(), model, &GelismisAyarlar::anahtarAdi);
    // Serves both as the watched value and as the enabled state, so the two cannot disagree. With
    // a limit of five, four keys allow another and five do not. While the list is not loaded, or
    // has no limit, only `mesgul` blocks the button.
    const auto uretilebilir = [](const GelismisAyarlar& d) {
        const auto* liste = d.anahtarlar.deger();
        return !d.mesgul && !(liste && liste->sinir && liste->anahtarlar.size() >= *liste->sinir);
    };
    auto* uret = izleyen(model, uretilebilir, [&model, uretilebilir](const GelismisAyarlar& d) {
        return dugme(u"Anahtar üret"_s, [&model] { model.anahtarUret(); },
                     {.tur = DugmeTuru::birincil, .simge = u"plus"_s, .etkin = uretilebilir(d)});
    });
    return yatay(8, {ad, hizala(uret, Qt::AlignBottom), esnek()});
}

// The builders run again after this function has returned, so they capture `paket` by value; a
// captured reference could dangle by then.
QLayout* apiAnahtarlari(GelismisAyarlarModeli& model, const QString& paket)
{
    return dikey(10,
                 {izleyen(
                      model, [](const GelismisAyarlar& d) { return d.yeniAnahtar; },
                      [&model, paket](const GelismisAyarlar&) { return yeniAnahtarKutusu(model, paket); }),
                  okunan(model, &GelismisAyarlar::anahtarlar, u"Anahtarlar yükleniyor…"_s,
                         [&model](const ApiAnahtarListesi& liste) { return anahtarListesi(model, liste); }),
                  uretmeSatiri(model), bolumIletisi(model, Bolum::anahtar)});
}

// The address is put together at the click, from the web address that holds then and the path from
// the settings. The button is named after the last part of the path: "indir/kopru.zip" gives
// "kopru.zip indir".
QLayout* masaustuAdimi(const KaynakDeposu& depo, GelismisAyarlarModeli& model, const QString& yol)
{
    const auto indir = [&depo, &model, yol] {
        model.adresiAc(Bolum::anahtar, altAdres(depo.servisler().webAdresi(), yol));
    };
    return adim(u"2a. Claude Desktop"_s,
                {aciklama(u"Paketi indirip çift tıklayın; kurulum ekranında API anahtarınızı yapıştırın. İlk "
                          u"kullanımda Kovenar “Kovenar MCP okuma izni” için kod gösterip onay ister."_s),
                 dugme(yol.section(u'/', -1) + u" indir"_s, indir,
                       {.boy = Boy::kucuk, .simge = u"arrow.down.circle"_s})});
}

// The command is shown without a key here, so komutSatiri leaves out its -e part. The JSON has a
// placeholder that the user must replace with a real key.
QList<Oge> paketAdimlari(const QString& paket)
{
    return {adim(u"2b. Claude Code"_s,
                 {kopyalanabilirMetin(komutSatiri(paket, {})),
                  aciklama(
                      u"Anahtarı KOVENAR_API_ANAHTARI ortam değişkeniyle verin (anahtar üretince hazır komut "
                      u"gösterilir)."_s)}),
            adim(u"2c. Cursor ve diğer MCP istemcileri"_s,
                 {aciklama(u"İstemcinin MCP yapılandırma dosyasına ekleyin:"_s),
                  cokSatirliKopya(jsonParcasi(paket, u"API_ANAHTARINIZ"_s))})};
}

QLayout* eslesmeSatiri(GelismisAyarlarModeli& model)
{
    // Watches the pair, since the row depends on both: the application decides what is shown, and
    // a change of `mesgul` must renew the remove button even when the application stays the same.
    auto* satir = izleyen(
        model, [](const GelismisAyarlar& d) { return std::pair(d.eslesenUygulama, d.mesgul); },
        [&model](const GelismisAyarlar& d) -> Oge {
            if (!d.eslesenUygulama)
                return aciklama(u"Bu bilgisayarda okuma izni verilmiş uygulama yok."_s);
            return cerceveliListe(
                {yatay(8, {pay(metin(*d.eslesenUygulama, Yazi::aciklama)),
                           kaldirDugmesi(model, u"MCP bağlantısını kaldır"_s, *d.eslesenUygulama,
                                         [&model](QWidget* ust) { model.eslesmeyiKaldir(ust); })})});
        });
    // This row does not depend on whether a browser has been allowed. Its builder ignores the
    // state, but `mesgul` is watched so that the button is made anew from the model when that
    // changes.
    auto* tarayicilar = izleyen(
        model, [](const GelismisAyarlar& d) { return d.mesgul; },
        [&model](const GelismisAyarlar&) {
            const QString ad = u"Web panelini kullanan tarayıcılar"_s;
            return cerceveliListe(
                {yatay(8, {pay(metin(ad, Yazi::aciklama)),
                           kaldirDugmesi(model, u"Tarayıcıları çıkar"_s, ad,
                                         [&model](QWidget* ust) { model.tarayicilariCikar(ust); })})});
        });
    return adim(u"Bu bilgisayarda izin verilenler"_s,
                {satir, tarayicilar, bolumIletisi(model, Bolum::eslesme)});
}

} // namespace

// For the package "kopru" and the key "abc" the arguments are mcp add kovenar -e
// KOVENAR_API_ANAHTARI=abc -- npx -y kopru. An empty key drops both -e and its value. The
// arguments stay separate until metin() makes one line of them.
QString komutSatiri(const QString& paket, const QString& anahtar)
{
    QStringList argumanlar{u"mcp"_s, u"add"_s, u"kovenar"_s};
    if (!anahtar.isEmpty())
        argumanlar << u"-e"_s << u"KOVENAR_API_ANAHTARI="_s + anahtar;
    // The "--" ends the options of claude itself, so that -y reaches npx.
    argumanlar << u"--"_s << u"npx"_s << u"-y"_s << paket;
    return hizmet::asistan_eylemi::Komut{u"claude"_s, argumanlar}.metin();
}

// The placeholders stand without quotes because jsonMetni() gives whole JSON values, with quotes
// and escapes. Both are filled in by one arg() call: with two calls in a row, a "%2" inside the
// package name would be replaced as well.
QString jsonParcasi(const QString& paket, const QString& anahtar)
{
    return uR"({
  "mcpServers": {
    "kovenar": {
      "command": "npx",
      "args": [
        "-y",
        %1
      ],
      "env": {
        "KOVENAR_API_ANAHTARI": %2
      }
    }
  }
})"_s.arg(JSONDegeri(paket).jsonMetni(), JSONDegeri(anahtar).jsonMetni());
}

QWidget* yerelSekme(const KaynakDeposu& depo, GelismisAyarlarModeli& model)
{
    const Ayarlar ayarlar = depo.servisler().ayarlar().oku();
    // A package that is not set becomes an empty string, which the checks below and in
    // yeniAnahtarKutusu take as "none".
    const QString paket = ayarlar.mcpPaketi.value_or(QString());
    QList<Oge> adimlar{adim(u"1. API anahtarı üretin"_s, {apiAnahtarlari(model, paket)},
                            u"(taslak oluşturabilmesi için; okuma için gerekmez)"_s)};
    // The download path and the package are independent settings. With only the path set, step 2a
    // appears together with the note that the package is missing; with only the package set, the
    // steps go from 1 to 2b.
    if (!ayarlar.mcpIndirmeYolu.isEmpty())
        adimlar << masaustuAdimi(depo, model, ayarlar.mcpIndirmeYolu);
    if (!paket.isEmpty())
        adimlar << paketAdimlari(paket);
    else
        adimlar << adim(u"2b. Claude Code, Cursor ve diğer MCP istemcileri"_s,
                        {aciklama(u"Köprünün npm paketi ayarlanmamış. Paketin adını Kovenar'ın üreticisinden "
                                  u"öğrenip ayarlar.json dosyasına, mcpPaketi ayarına yazın."_s)});
    adimlar << eslesmeSatiri(model);
    return bolumKarti(
        u"macwindow"_s, u"Claude Desktop, Claude Code, Cursor (bu bilgisayar)"_s,
        u"Asistan bu bilgisayarda çalışıyorsa Kovenar'a doğrudan bağlanır; internet üzerinden uzaktan "
        u"erişim gerekmez."_s,
        dikey(18, adimlar));
}

} // namespace kovenar::arayuz
