/*
 * Holds drafts in memory and carries each through its states: a pending draft is approved or
 * rejected, an approved one is sent, and the sending ends as sent, failed or uncertain. Once a
 * draft is added, its state changes in gecir alone, which also appends a row to its chain of
 * evidence. Approval fixes the digest of the content, and starting, reporting or settling a
 * sending must name that digest.
 */
#include "Deneme/Sunucu/TaslakDefteri.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Taslak/TaslakIcerikOzeti.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::deneme {

namespace {

using enum TaslakDurumu;

// Ten minutes. A sending that has been silent for longer can be settled by kararYaz like an
// uncertain one.
constexpr qint64 takilmaSuresiMs = 600'000;

// Just the incoming digest is lowered, so the stored one must be lower case. A draft without a
// stored digest is refused, since an empty optional equals no string.
void ozetiDenetle(const std::optional<QString>& bizdeki, const QString& gelen)
{
    if (bizdeki != gelen.toLower())
        throw KovenarHatasi(u"HASH_UYUSMAZ"_s, u"Taslağın içeriği bu arada değişmiş."_s, 409);
}

KovenarHatasi durumUymaz(const Taslak& taslak)
{
    return {u"DURUM"_s, u"Bu işlem taslağın şimdiki durumunda yapılamaz (%1)."_s.arg(etiket(taslak.durum)),
            409};
}

} // namespace

TaslakDefteri::TaslakDefteri(const SaatPortu& saat, QString sifre)
    : beyan{u"2026-11"_s,
            u"Bu evrakı okudum, içeriğinin doğruluğundan ve UYAP'a gönderilmesinden avukat olarak ben "
            u"sorumluyum. Kovenar yalnız onayladığım içeriği, onayladığım dosyaya, tek seferde gönderir."_s}
    , saat_(saat)
    , sifre_(std::move(sifre))
{}

Taslak TaslakDefteri::ekle(Taslak taslak, const QList<Ek>& ekler)
{
    ++sayac_;
    if (taslak.id.isEmpty())
        taslak.id = u"tsl-%1"_s.arg(sayac_);
    if (taslak.durum == bilinmiyor)
        taslak.durum = bekliyor;
    taslak.kaynak = taslak.kaynak.value_or(u"mcp-yerel"_s);
    taslak.istemciAd = taslak.istemciAd.value_or(u"Masaüstü asistanı"_s);
    taslak.guncelleme = taslak.olusturma = taslak.olusturma.value_or(saat_.simdiMs());
    // The rows are rebuilt from the files given. Each row's number is the list's size before it is
    // added, thus 0, 1, 2, which is the index that ek() expects.
    taslak.ekler.clear();
    for (const Ek& ek : ekler)
        taslak.ekler.append(
            {taslak.ekler.size(), ek.ad, ek.tur, ek.veri.size(), TaslakIcerikOzeti::sha256Hex(ek.veri)});
    taslak.icerikSha256 = TaslakIcerikOzeti::ozet(taslak);
    // A draft added in a later state is given this content as its approved one; otherwise baslat
    // could not match its digest.
    if (taslak.durum != bekliyor)
        taslak.onaySha256 = taslak.icerikSha256;
    kayitlar_.prepend({taslak, ekler, {}});
    return taslak;
}

// The reference stays good until kayitlar_ gains or loses an entry. A const method can hand out a
// changeable one because kayitlar_ is mutable.
TaslakDefteri::Kayit& TaslakDefteri::bul(const QString& id) const
{
    for (Kayit& kayit : kayitlar_) {
        if (kayit.taslak.id == id)
            return kayit;
    }
    throw KovenarHatasi(u"BULUNAMADI"_s, u"Böyle bir taslak yok."_s, 404);
}

void TaslakDefteri::sifreyiDenetle(const QString& sifre) const
{
    // Comes first so that a mismatch on an account without a password is told apart from a wrong
    // password: 409 instead of 403.
    if (sifre != sifre_ && sifre_.isEmpty())
        throw KovenarHatasi(u"SIFRE_YOK"_s, u"Hesabınızda şifre yok."_s, 409);
    if (sifre != sifre_)
        throw KovenarHatasi(u"SIFRE_HATALI"_s, u"Şifre hatalı."_s, 403);
}

Taslak TaslakDefteri::gecir(Kayit& kayit, TaslakDurumu durum, const QString& olay) const
{
    Taslak& taslak = kayit.taslak;
    taslak.durum = durum;
    taslak.guncelleme = saat_.simdiMs();
    KanitSatiri satir;
    satir.id = kayit.kanit.size() + 1;
    satir.olay = olay;
    satir.zaman = taslak.guncelleme;
    satir.icerikSha256 = taslak.icerikSha256;
    satir.isEmriNo = taslak.isEmriNo;
    const QString onceki = kayit.kanit.isEmpty() ? QString() : kayit.kanit.last().kayitSha256;
    // The row is digested while its own kayitSha256 is still unset, joined to the digest of the
    // row before it, so each row depends on the earlier ones. The first row has none to join.
    satir.kayitSha256 = TaslakIcerikOzeti::sha256Hex(onceki.toUtf8() + jsonYap(satir).veri());
    kayit.kanit.append(satir);
    return taslak;
}

TaslakListesi TaslakDefteri::liste(qsizetype adet) const
{
    TaslakListesi sonuc{{}, kayitlar_.size(), 0};
    for (const Kayit& kayit : std::as_const(kayitlar_)) {
        sonuc.bekleyen += kayit.taslak.durum == bekliyor;
        // Past adet rows the loop goes on, since bekleyen counts the whole list. The text is
        // cleared in the copy, not in the record.
        if (sonuc.taslaklar.size() < adet)
            sonuc.taslaklar.emplaceBack(kayit.taslak).metin.clear();
    }
    return sonuc;
}

TaslakAyrintisi TaslakDefteri::ayrinti(const QString& id) const
{
    const Kayit& kayit = bul(id);
    return {kayit.taslak, beyan, kayit.kanit};
}

TaslakEkIcerigi TaslakDefteri::ek(const QString& id, qint64 sira) const
{
    const QList<Ek>& ekler = bul(id).ekler;
    if (sira < 0 || sira >= ekler.size())
        throw KovenarHatasi(u"BULUNAMADI"_s, u"Böyle bir ek yok."_s, 404);
    return {ekler[sira].ad, base64Yaz(ekler[sira].veri)};
}

Taslak TaslakDefteri::onayla(const QString& id, const QString& sifre, const QString& beyanSurum,
                             const QString& ozet)
{
    // The draft is left alone until password, state, declaration version and digest have all
    // passed.
    Kayit& kayit = bul(id);
    Taslak& taslak = kayit.taslak;
    sifreyiDenetle(sifre);
    if (taslak.durum == reddedildi)
        throw KovenarHatasi(u"REDDEDILDI"_s, u"Bu taslak reddedilmiş; onaylanamaz."_s, 409);
    if (taslak.durum != bekliyor)
        throw durumUymaz(taslak);
    if (beyanSurum != beyan.surum)
        throw KovenarHatasi(u"BEYAN_SURUM"_s, u"Sorumluluk beyanı değişti."_s, 409);
    ozetiDenetle(taslak.icerikSha256, ozet);
    taslak.onaySha256 = taslak.icerikSha256;
    taslak.onayZamani = saat_.simdiMs();
    taslak.beyanSurum = beyanSurum;
    return gecir(kayit, onaylandi, u"onay"_s);
}

Taslak TaslakDefteri::reddet(const QString& id, const QString& neden)
{
    Kayit& kayit = bul(id);
    if (kayit.taslak.durum != bekliyor)
        throw durumUymaz(kayit.taslak);
    kayit.taslak.durumAciklama = neden;
    return gecir(kayit, reddedildi, u"red"_s);
}

void TaslakDefteri::sil(const QString& id)
{
    // The outcome of such a sending is still open, and sonucYaz or kararYaz needs the record to
    // store it.
    if (const Taslak& taslak = bul(id).taslak; taslak.durum == gonderiliyor || taslak.durum == belirsiz)
        throw durumUymaz(taslak);
    kayitlar_.removeIf([&id](const Kayit& kayit) { return kayit.taslak.id == id; });
}

Taslak TaslakDefteri::duzenle(const QString& id, const QString& baslik, const QString& evrakTuru,
                              const QString& metin, const QString& ozet)
{
    Taslak& taslak = bul(id).taslak;
    if (taslak.durum != bekliyor)
        throw KovenarHatasi(u"DEGISTIRILEMEZ"_s, u"Bu taslak artık düzenlenemez."_s, 409);
    ozetiDenetle(taslak.icerikSha256, ozet);
    taslak.baslik = baslik;
    taslak.evrakTuru = evrakTuru;
    taslak.metin = metin;
    // The new digest makes an approval or edit based on the old text fail with 409.
    taslak.icerikSha256 = TaslakIcerikOzeti::ozet(taslak);
    taslak.guncelleme = saat_.simdiMs();
    return taslak;
}

Taslak TaslakDefteri::baslat(const QString& id, const QString& ozet) const
{
    Kayit& kayit = bul(id);
    switch (kayit.taslak.durum) {
    case onaylandi:
    // A failed sending may start again on the approval it already has, as the failure leaves
    // onaySha256 unchanged.
    case hata:
        ozetiDenetle(kayit.taslak.onaySha256, ozet);
        return gecir(kayit, gonderiliyor, u"gonderim_basla"_s);
    case gonderiliyor:
        throw KovenarHatasi(u"GONDERIM_SURUYOR"_s, u"Bu taslağın gönderimi sürüyor."_s, 409);
    case gonderildi:
        throw KovenarHatasi(u"ZATEN_GONDERILDI"_s, u"Bu taslak zaten gönderilmiş."_s, 409);
    case belirsiz:
        throw KovenarHatasi(u"BELIRSIZ"_s, u"Önceki gönderimin sonucu belirsiz."_s, 409);
    default:
        throw KovenarHatasi(u"ONAYSIZ"_s, u"Taslak onaylanmamış."_s, 409);
    }
}

Taslak TaslakDefteri::sonucYaz(const QString& id, const GonderimSonucuGovdesi& sonuc) const
{
    using Sonuc = GonderimSonucuGovdesi::Sonuc;
    Kayit& kayit = bul(id);
    if (kayit.taslak.durum != gonderiliyor)
        throw durumUymaz(kayit.taslak);
    ozetiDenetle(kayit.taslak.onaySha256, sonuc.icerikSha256);
    // Set before gecir, which copies isEmriNo into the evidence row.
    kayit.taslak.isEmriNo = sonuc.isEmriNo;
    kayit.taslak.aciklama = sonuc.hataMesaji;
    if (sonuc.sonuc == Sonuc::basarili)
        gecir(kayit, gonderildi, u"gonderildi"_s);
    else if (sonuc.sonuc == Sonuc::hata)
        gecir(kayit, hata, u"gonderim_hata"_s);
    else
        gecir(kayit, belirsiz, u"gonderim_belirsiz"_s);
    kayit.kanit.last().belgeSha256 = sonuc.belgeSha256;
    kayit.kanit.last().belgeBoyut = sonuc.belgeBoyut;
    kayit.kanit.last().aracSurum = sonuc.aracSurum;
    return kayit.taslak;
}

Taslak TaslakDefteri::kararYaz(const QString& id, const QString& sifre, BelirsizKarar karar,
                               const QString& ozet, const std::optional<QString>& isEmriNo)
{
    Kayit& kayit = bul(id);
    Taslak& taslak = kayit.taslak;
    sifreyiDenetle(sifre);
    // gecir set guncelleme when the sending began: at exactly 600,000 ms the draft is still
    // refused, at 600,001 it is taken as stuck.
    const bool takildi =
        taslak.durum == gonderiliyor && saat_.simdiMs() - *taslak.guncelleme > takilmaSuresiMs;
    if (taslak.durum != belirsiz && !takildi)
        throw durumUymaz(taslak);
    ozetiDenetle(taslak.onaySha256, ozet);
    taslak.isEmriNo = isEmriNo;
    taslak.aciklama.reset();
    // A sending said not to have gone returns to onaylandi, so baslat can run again without a new
    // approval.
    return karar == BelirsizKarar::gitti ? gecir(kayit, gonderildi, u"kullanici_gitti_beyani"_s)
                                         : gecir(kayit, onaylandi, u"kullanici_gitmedi_beyani"_s);
}

} // namespace kovenar::deneme
