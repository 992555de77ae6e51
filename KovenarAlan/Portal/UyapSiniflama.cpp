/*
 * Decides from a local request's path and body which class it belongs to. `sinifla` cuts off the
 * query and looks the path up in fixed sets and prefixes; the pass-through route goes to
 * `gecitSinifi`, which judges the portal path named in the body. `degistirebilir` has its own rule
 * for that route and builds on `sinifla` for the others. Both treat a paid query as a write.
 */
#include "KovenarAlan/Portal/UyapSiniflama.h"

#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <QRegularExpression>
#include <QSet>

#include <algorithm>

namespace kovenar {

namespace {

const QString gecit = u"/uyap/fetch"_s;

// One request of the pass-through route.
struct GecitIstegi
{
    // A missing method counts as GET, and "post" equals "POST". `acikYazma` reads `yontem`, so
    // `yontem` must stay declared before it: members are initialised in the order of their
    // declaration.
    explicit GecitIstegi(const JSONDegeri& govde)
        : yol(govde[u"path"].metinDegeri().value_or(QString()))
        , yontem(govde[u"method"].metinDegeri().value_or(u"GET"_s).toUpper())
        , acikYazma(govde[u"yazma"].mantiksalDegeri().value_or(false) || govde[u"multipart"].jsDogru() ||
                    (yontem != "GET"_L1 && yontem != "POST"_L1))
    {}

    QString yol;
    QString yontem;
    bool acikYazma;
};

// One sign of a write is enough. With an `okumaYolu`, even a GET to a path it does not accept is a
// write; without one, a POST whose path holds none of the words passes as a query.
UcSinifi gecitSinifi(const GecitIstegi& istek, const UyapSiniflama::OkumaYolu& okumaYolu)
{
    const bool yazma =
        istek.acikYazma || UyapSiniflama::yazmaMi(istek.yol) || (okumaYolu && !okumaYolu(istek.yol));
    return yazma ? UcSinifi::yazma : UcSinifi::sorgu;
}

} // namespace

bool UyapSiniflama::yazmaMi(const QString& adres)
{
    // The words match anywhere in the address. The underscore narrows the short ones: "sil_" does
    // not match "silinen".
    static const QRegularExpression desen(
        u"odeme|tevzi|gonder|kaydet|imzala|onayla|guncelle|ekle_|sil_|talep"_s,
        QRegularExpression::CaseInsensitiveOption);
    // Tested as it came and again decoded: "%67onder" shows its "gonder" only the second time.
    return desen.match(adres).hasMatch() || desen.match(yuzdeTamCoz(adres, "\t\n\r"_L1)).hasMatch();
}

bool UyapSiniflama::ucretliMi(const QString& tip)
{
    static const QSet<QString> ucretliler{
        u"gibAdres"_s,   u"egm"_s,    u"takbis"_s,  u"banka"_s,     u"postaCeki"_s,    u"gsm"_s,
        u"iski"_s,       u"sgkSsk"_s, u"sgkKamu"_s, u"sgkBagkur"_s, u"sgkSskEmekli"_s, u"sgkBagkurEmekli"_s,
        u"icradosyasi"_s};
    return ucretliler.contains(tip);
}

bool UyapSiniflama::ucretliSorguMu(const QString& yol, const JSONDegeri& govde)
{
    // One paid type among several makes the whole request paid: `tipler` with "x" and "egm" is
    // enough.
    const auto ucretli = [](const JSONDegeri& tip) { return ucretliMi(tip.metinHali()); };
    return yol.startsWith("/uyap/malvarligi/"_L1) &&
           (ucretli(govde[u"tip"]) || std::ranges::any_of(govde[u"tipler"].dizi(), ucretli));
}

bool UyapSiniflama::degistirebilir(const QString& yol, const JSONDegeri& govde, const OkumaYolu& okumaYolu)
{
    const QString kok = yol.section(u'?', 0, 0);
    if (kok == gecit) {
        const GecitIstegi istek(govde);
        // Differs from `gecitSinifi`: a GET is judged by its words alone, so an unlisted path does
        // not make it a change. A POST counts as one unless `okumaYolu` accepts its path, thus
        // also when there is no `okumaYolu`.
        return istek.acikYazma ||
               (istek.yontem == "GET"_L1 ? yazmaMi(istek.yol) : !okumaYolu || !okumaYolu(istek.yol));
    }
    // These only prepare a write.
    static const QSet<QString> hazirliklar{
        hamDeger(UyapIslemi::yazmaTamamlanmayan), hamDeger(UyapIslemi::yazmaHarcHesap),
        hamDeger(UyapIslemi::yazmaKisikurumId), hamDeger(UyapIslemi::yazmaKurumBilgi)};
    // The pass-through route has already returned, so no `okumaYolu` is needed here. Paid queries
    // come back as `yazma` and thus count as changes.
    const UcSinifi sinif = sinifla(yol, govde);
    return sinif == UcSinifi::imza || (sinif == UcSinifi::yazma && !hazirliklar.contains(kok));
}

UcSinifi UyapSiniflama::sinifla(const QString& tamYol, const JSONDegeri& govde, const OkumaYolu& okumaYolu)
{
    static const QSet<QString> cihaz{u"/uyap/session"_s,        u"/uyap/tarif/durum"_s,
                                     u"/esign/pin/status"_s,    u"/esign/pin/kart-durum"_s,
                                     u"/esign/preflight"_s,     u"/esign/detect"_s,
                                     u"/uyap/onbellek/durum"_s, u"/uyap/malvarligi/tipler"_s,
                                     u"/vatandas/oturum"_s,     u"/uets/status"_s};
    static const QSet<QString> imza{u"/uyap/takip-talebi/olustur"_s, u"/uyap/mts/takip-talebi"_s,
                                    u"/uyap/talep-evraki/olustur"_s, u"/uyap/evrak/imzala"_s};
    static const QSet<QString> yazma{u"/uyap/evrak/hazirla"_s, u"/uyap/evrak/gonder"_s};
    static const QSet<QString> sorgu{u"/uyap/kullanici-bilgileri"_s,
                                     u"/uyap/document"_s,
                                     u"/uyap/kisi-sorgula"_s,
                                     u"/uyap/kurum-sorgula"_s,
                                     u"/uyap/onbellek/oku"_s,
                                     u"/uyap/evrak/turler"_s,
                                     u"/uyap/oto-baglan"_s,
                                     u"/uyap/tarif"_s,
                                     u"/uyap/icra/iller"_s,
                                     u"/uyap/icra/adliyeler"_s,
                                     u"/uyap/icra/barokart"_s,
                                     u"/uyap/icra/odeme-tipleri"_s,
                                     u"/uyap/icra/banka-haciz-params"_s,
                                     u"/vatandas/dosyalar"_s,
                                     u"/vatandas/yenile"_s,
                                     u"/vatandas/evraklar"_s,
                                     u"/vatandas/evrak"_s,
                                     u"/vatandas/baglan"_s,
                                     u"/vatandas/cikis"_s,
                                     u"/uets/folders"_s,
                                     u"/uets/messages"_s,
                                     u"/uets/unread"_s};

    // Without a query `indexOf` gives -1, and `left` then returns the whole path.
    const QString yol = tamYol.left(tamYol.indexOf(u'?'));
    if (cihaz.contains(yol))
        return UcSinifi::cihaz;
    if (imza.contains(yol))
        return UcSinifi::imza;
    // Must stay ahead of the "/uyap/malvarligi/" prefix below, which would let a paid query
    // through as `sorgu`.
    if (yazma.contains(yol) || yol.startsWith("/uyap/yazma/"_L1) || ucretliSorguMu(yol, govde))
        return UcSinifi::yazma;
    if (yol == gecit)
        return gecitSinifi(GecitIstegi(govde), okumaYolu);
    if (sorgu.contains(yol) || yol.startsWith("/uyap/dosya/"_L1) || yol.startsWith("/uyap/malvarligi/"_L1))
        return UcSinifi::sorgu;
    // A path that matches nothing is refused, so a new route must be entered above before it
    // works.
    return UcSinifi::yasak;
}

} // namespace kovenar
