/*
 * Turns queued jobs into requests to the cloud. A list goes up first; the answer names what the
 * server lacks, and those documents and notification parts come back as jobs of their own, which
 * read the copy from the archive and send it. What went up is noted in the register, and later
 * jobs compare with that before they send. The register can change during a wait, so the record is
 * looked up anew afterwards, and a job whose identity has meanwhile got another id ends with
 * IptalEdildi.
 */
#include "KovenarHizmetler/Bulut/BulutIscisi.h"

#include "KovenarHizmetler/Arsiv/YerelArsiv.h"

namespace kovenar::hizmet {

namespace {

using ArsivKurallari::Belge;
using Tur = BulutIs::Tur;

// Part 2 of notification A7 becomes "tp:A7/2". The prefix marks parts in `bulutta`, a set they
// share with the document keys.
QString parcaAnahtari(const BulutParcaAnahtari& parca)
{
    return u"tp:%1/%2"_s.arg(parca.uetsId, QString::number(parca.parcaNo));
}

QString icerikTuru(const ArsivBelgesi& belge)
{
    return belge.meta[u"tur"].metinDegeri().value_or(u"application/octet-stream"_s);
}

// Whose row or copy it is, where the key alone does not tell.
std::optional<QString> sahibi(const JSONDegeri& kunye)
{
    // Only `gonderen` and `aciklama` enter the digest, so a change elsewhere in the row does not
    // make it another document. A row without `gonderen` gets no answer, and the callers then go
    // by the key.
    if (!kunye.uye(u"gonderen"))
        return std::nullopt;
    return BulutYukleri::icerikOzeti(
        JSONDegeri::Nesne{{u"gonderen"_s, kunye[u"gonderen"]}, {u"aciklama"_s, kunye[u"aciklama"]}});
}

// Whether another document went up under the row's key.
bool baskasinin(const BulutKaliciDurum::Kimlik& kayit, ArsivTuru tur, const Belge& belge)
{
    const auto sahip = sahibi(belge.kunye());
    const QString giden = kayit.gonderilen.value(ArsivAdi::belge(tur, belge.anahtar));
    // With no owner noted for the key the answer is no: a difference counts only between two known
    // owners, and only while a copy is recorded as sent.
    return sahip && !giden.isEmpty() && giden != sahip && kayit.bulutta.contains(belge.anahtar);
}

// Only a copy that is bound to a live id may be another document than the one before it.
std::optional<QString> kopyaSurumu(const JSONDegeri& meta)
{
    return meta[u"evrakId"].nullMu() ? std::nullopt : std::optional(BulutYukleri::icerikOzeti(meta));
}

} // namespace

Gorev<bool> BulutIscisi::yap(BulutIs istenen, QString kimlikId)
{
    const Is is{istenen, kimlikId};
    switch (is.tur) {
    case Tur::belge:
        co_return co_await belgeGonder(is);
    case Tur::parca:
        co_return co_await parcaGonder(is);
    case Tur::dosyalar:
        co_await dosyalariGonder(is);
        break;
    case Tur::evraklar:
        co_await evraklariGonder(is);
        break;
    case Tur::tebligatlar:
        co_await tebligatlariGonder(is);
        break;
    // The session registers identities itself, so such a job has nothing to do here.
    case Tur::kimlik:
        break;
    }
    co_return false;
}

// What went to a cloud identity that has gone since is not recorded for the next one: the job begins anew.
BulutKaliciDurum::Kimlik& BulutIscisi::kayit(const Is& is)
{
    auto* kayit = o_.defter.bul(is.kimlik);
    if (!kayit || kayit->kimlikId != is.kimlikId)
        throw IptalEdildi();
    return *kayit;
}

// To be called once the server has accepted something. It goes through kayit(), so a registration
// that was replaced during the request throws before anything is noted. The reference holds only
// until the next wait.
BulutKaliciDurum::Kimlik& BulutIscisi::gitti(const Is& is)
{
    auto& guncel = kayit(is);
    guncel.sonSenkron = o_.saat.simdiMs();
    o_.defter.degisti();
    return guncel;
}

Gorev<std::optional<BulutIscisi::Liste>> BulutIscisi::listeOku(Is is, QString ad)
{
    const auto belge = co_await o_.arsiv.oku(is.kimlik.klasor, ad);
    if (!belge)
        co_return std::nullopt;
    const QString ozet = co_await arkaPlanda([belge] { return BulutYukleri::icerikOzeti(*belge); });
    // The record is fetched after both waits, and a list that was never sent has no digest there,
    // so it counts as unsent.
    co_return Liste{*belge, ozet, kayit(is).gonderilen.value(ad) == ozet};
}

Gorev<void> BulutIscisi::dosyalariGonder(Is is)
{
    const QString ad = ArsivAdi::dosyaListesi(is.kimlik.tur);
    const auto liste = co_await listeOku(is, ad);
    if (!liste || liste->gonderilmis)
        co_return;
    const auto satirlar = co_await arkaPlanda(
        [belge = liste->belge, tur = is.kimlik.tur] { return BulutYukleri::dosyaSatirlari(belge, tur); });
    for (const auto& parca : BulutYukleri::parcala(satirlar))
        co_await (co_await o_.sira())->dosyalar(is.kimlikId, parca);
    // Noted only after the last portion: if one fails, the digest stays old and the whole list is
    // sent again.
    gitti(is).gonderilen[ad] = liste->ozet;
}

Gorev<QHash<QString, ArsivKopyasi>> BulutIscisi::kopyalar(Is is, QList<Belge> belgeler)
{
    QHash<QString, ArsivKopyasi> sonuc;
    if (belgeler.isEmpty())
        co_return sonuc;
    QList<YerelArsiv::Aranan> arananlar;
    for (const Belge& belge : belgeler)
        arananlar.append({ArsivAdi::belge(is.kimlik.tur, belge.anahtar), belge.kunye()});
    const auto bulunanlar = co_await o_.arsiv.kopyalar(is.kimlik.klasor, arananlar);
    // The answers come in the order of the questions, so the index ties each one to its document.
    for (qsizetype i = 0; i < bulunanlar.size(); ++i)
        sonuc.insert(belgeler[i].anahtar, bulunanlar[i]);
    co_return sonuc;
}

// Finds where a file belongs, from a table built once for each identity. The lock lets jobs
// running side by side share one read. dosyalarDegisti() drops the table's entry even during a
// read; that read then fills a table nobody finds any more, and the next call reads the new list.
Gorev<BulutYukleri::DosyaYeri> BulutIscisi::dosyaYeri(BulutKimligi kimlik, QString dosyaAnahtari)
{
    const auto tutamac = co_await yerKilidi_.al();
    const auto yerler = yerler_.value(kimlik.anahtar(), std::make_shared<Yerler>());
    yerler_.insert(kimlik.anahtar(), yerler);
    if (!*yerler) {
        const auto listeler = co_await o_.arsiv.oku(kimlik.klasor, ArsivAdi::dosyaListesi(kimlik.tur));
        // The table stays unset here, so a later call looks for the list again.
        if (!listeler)
            co_return {};
        *yerler = co_await arkaPlanda(
            [listeler, kimlik] { return BulutYukleri::dosyaYerleri(*listeler, kimlik.tur); });
    }
    co_return (*yerler)->value(dosyaAnahtari);
}

// Leaves out the rows under whose key another document's copy lies, here or in the cloud, and answers the
// keys of the copies that have not gone up.
Gorev<QSet<QString>> BulutIscisi::bekleyenler(Is is, BulutYukleri::EvrakYuku& yuk)
{
    QList<Belge> belirsiz = yuk.belgeler;
    // Rows whose own copy is recorded as sent need no look at the archive; the others remain in
    // doubt.
    belirsiz.removeIf([&k = kayit(is), tur = is.kimlik.tur](const Belge& b) {
        return k.bulutta.contains(b.anahtar) && !baskasinin(k, tur, b);
    });
    const auto kopyalari = co_await kopyalar(is, belirsiz);
    QSet<QString> bekleyen;
    yuk.belgeler.removeIf([&, this, &k = kayit(is)](const Belge& b) {
        const ArsivKopyasi kopya = kopyalari.value(b.anahtar);
        if (kopya == ArsivKopyasi::kendisinin) {
            bekleyen.insert(b.anahtar);
            return false;
        }
        // A row that cannot tell its owner is never left out, even when the copy under its key is
        // another's.
        const bool birak =
            sahibi(b.kunye()) && (kopya == ArsivKopyasi::baskasinin || baskasinin(k, is.kimlik.tur, b));
        // belgeGonder() takes this entry when a job for the key arrives, and has the list gone
        // through again.
        if (birak)
            birakilanlar_.insert(is.kimlikId + b.anahtar, is.ad);
        return birak;
    });
    co_return bekleyen;
}

// Sends one document list and queues the copies the server lacks. An unchanged list is still sent
// while a copy waits, because only the answer tells whether the server already has it.
Gorev<void> BulutIscisi::evraklariGonder(Is is)
{
    const auto liste = co_await listeOku(is, is.ad);
    if (!liste)
        co_return;
    auto yuk = co_await arkaPlanda(
        [belge = liste->belge, tur = is.kimlik.tur] { return BulutYukleri::evrakYuku(belge, tur); });
    if (!yuk)
        co_return;
    const QSet<QString> bekleyen = co_await bekleyenler(is, *yuk);
    if (!liste->gonderilmis || !bekleyen.isEmpty()) {
        const QSet<QString> eksik = co_await eksikleriSor(is, *yuk, bekleyen);
        auto& guncel = gitti(is);
        guncel.gonderilen[is.ad] = liste->ozet;
        QList<Belge> istenen;
        for (const Belge& belge : std::as_const(yuk->belgeler)) {
            const auto sahip = sahibi(belge.kunye());
            // Has to come before the new owner is noted below: afterwards the two digests would
            // agree, and the old copy would pass for this document's.
            if (baskasinin(guncel, is.kimlik.tur, belge))
                guncel.bulutta.remove(belge.anahtar);
            // belgeGonder() sends such a copy only when it finds this digest, which shows that the
            // row went first.
            if (sahip)
                guncel.gonderilen[ArsivAdi::belge(is.kimlik.tur, belge.anahtar)] = *sahip;
            // What the server has under such a key may be the other document.
            if (eksik.contains(belge.anahtar) || (sahip && bekleyen.contains(belge.anahtar)))
                istenen << belge;
            else if (bekleyen.contains(belge.anahtar))
                guncel.bulutta.insert(belge.anahtar);
        }
        // The archive is asked again, as a copy may have gone or changed hands during the
        // requests. `guncel` must not be used after this wait.
        const auto kopyalari = co_await kopyalar(is, istenen);
        for (const auto& [anahtar, kopya] : kopyalari.asKeyValueRange()) {
            if (kopya == ArsivKopyasi::kendisinin)
                o_.kuyruk.ekle({Tur::belge, is.kimlik, anahtar});
        }
    }
    // The server knows the key, but not that another document has taken its place.
    for (const Belge& belge : yuk->belgeler) {
        if (belge.kimlik.kimlikSira && kayit(is).bulutta.contains(belge.anahtar))
            o_.kuyruk.ekle({Tur::belge, is.kimlik, belge.anahtar});
    }
}

// Sends the list. What the server misses leaves the record, unless it has gone up meanwhile. A server that
// doesn't say what it misses gets all that waits.
Gorev<QSet<QString>> BulutIscisi::eksikleriSor(Is is, BulutYukleri::EvrakYuku yuk, QSet<QString> bekleyen)
{
    // The file's own row accompanies every portion of the list.
    const QString anahtar = yuk.dosya.anahtar();
    const JSONDegeri dosya = BulutYukleri::dosyaSatiri(yuk.dosya, co_await dosyaYeri(is.kimlik, anahtar));
    QSet<QString> kayitlilar, eksik;
    // A snapshot from before the requests. A document that goes up while they run is not in it, so
    // an older answer that calls it missing cannot strike it from the record.
    for (const Belge& belge : std::as_const(yuk.belgeler)) {
        if (kayit(is).bulutta.contains(belge.anahtar))
            kayitlilar.insert(belge.anahtar);
    }
    const auto satirlar = co_await arkaPlanda([yuk] { return yuk.satirlar(); });
    for (const auto& parca : BulutYukleri::parcala(satirlar)) {
        const auto yanit = co_await (co_await o_.sira())->evraklar(is.kimlikId, anahtar, dosya, parca);
        eksik.unite(yanit ? QSet<QString>(yanit->cbegin(), yanit->cend()) : bekleyen);
    }
    for (const QString& belge : kayitlilar.intersect(eksik))
        kayit(is).bulutta.remove(belge);
    co_return eksik;
}

// Sends one copy, unless the record shows that it is there. Each check that fails ends the job
// without a request, and a later pass over the list can queue it again.
Gorev<bool> BulutIscisi::belgeGonder(Is is)
{
    // The list goes first here too: its row was held back for another document's copy, and the
    // copy may now be its own. take() removes the entry, so this happens once for each time the
    // row was left out.
    if (const QString liste = birakilanlar_.take(is.kimlikId + is.ad); !liste.isEmpty()) {
        o_.kuyruk.ekle({Tur::evraklar, is.kimlik, liste});
        co_return false;
    }
    const QString ad = ArsivAdi::belge(is.kimlik.tur, is.ad);
    // A recorded key is enough for a copy without `evrakId`. With one, the digest of its metadata
    // must also match the one noted at the upload; otherwise the copy replaces what is there.
    if (kayit(is).bulutta.contains(is.ad)) {
        const auto surum = kopyaSurumu(co_await o_.arsiv.belgeMetasi(is.kimlik.klasor, ad));
        if (!surum || surum == kayit(is).gonderilen.value(ad))
            co_return false;
    }
    const auto belge = co_await o_.arsiv.belgeOku(is.kimlik.klasor, ad);
    if (!belge)
        co_return false;
    // Its row goes first, and its list comes back to it.
    if (const auto sahip = sahibi(belge->meta); sahip && kayit(is).gonderilen.value(ad) != sahip)
        co_return false;
    co_await (co_await o_.sira())->belgeYukle(is.kimlikId, is.ad, belge->veri, icerikTuru(*belge));
    auto& guncel = gitti(is);
    guncel.bulutta.insert(is.ad);
    if (const auto surum = kopyaSurumu(belge->meta))
        guncel.gonderilen[ad] = *surum;
    co_return true;
}

// Sends the notification list and queues the parts that the server lacks and the archive holds.
// Parts not yet recorded are gathered first, with their paths.
Gorev<void> BulutIscisi::tebligatlariGonder(Is is)
{
    const auto liste = co_await listeOku(is, ArsivAdi::tebligatlar);
    if (!liste)
        co_return;
    const auto [satirlar, parcalar] = co_await arkaPlanda([belge = liste->belge] {
        return std::pair(BulutYukleri::tebligatSatirlari(belge), BulutYukleri::parcaListesi(belge));
    });
    QList<YerelArsiv::Aranan> bilinmeyen;
    QList<BulutParcaAnahtari> bekleyen;
    QSet<BulutParcaAnahtari> kayitlilar;
    for (const auto& [parca, yol] : parcalar) {
        if (kayit(is).bulutta.contains(parcaAnahtari(parca))) {
            kayitlilar.insert(parca);
        } else {
            bekleyen.append(parca);
            bilinmeyen.append({yol});
        }
    }
    // Nothing to do when the list is unchanged and no unrecorded part has a copy here.
    if (!(co_await o_.arsiv.kopyalar(is.kimlik.klasor, bilinmeyen)).contains(ArsivKopyasi::kendisinin) &&
        liste->gonderilmis)
        co_return;

    QSet<BulutParcaAnahtari> eksik;
    for (const auto& parca : BulutYukleri::parcala(satirlar)) {
        // An answer that names nothing counts every unrecorded part as missing.
        const auto yanit =
            (co_await (co_await o_.sira())->tebligatlar(is.kimlikId, parca)).value_or(bekleyen);
        eksik.unite({yanit.cbegin(), yanit.cend()});
    }
    gitti(is).gonderilen[ArsivAdi::tebligatlar] = liste->ozet;
    for (const BulutParcaAnahtari& parca : eksik) {
        // Only parts recorded before the requests are struck off. One that went up meanwhile stays
        // recorded, and its new job ends at once in parcaGonder().
        if (kayitlilar.contains(parca))
            kayit(is).bulutta.remove(parcaAnahtari(parca));
        const auto yol = BulutYukleri::parcaYolu(liste->belge, parca);
        if (yol && co_await o_.arsiv.kopya(is.kimlik.klasor, *yol) == ArsivKopyasi::kendisinin)
            o_.kuyruk.ekle({Tur::parca, is.kimlik, parca.uetsId, parca.parcaNo});
    }
}

Gorev<bool> BulutIscisi::parcaGonder(Is is)
{
    const BulutParcaAnahtari parca{is.ad, is.parcaNo};
    if (kayit(is).bulutta.contains(parcaAnahtari(parca)))
        co_return false;
    // The job carries only the identifier and the number, so the path comes from the current list.
    // A part that has left the list is dropped.
    const auto tebligatlar = co_await o_.arsiv.oku(is.kimlik.klasor, ArsivAdi::tebligatlar);
    const auto yol = BulutYukleri::parcaYolu(tebligatlar.value_or(JSONDegeri()), parca);
    if (!yol)
        co_return false;
    const auto belge = co_await o_.arsiv.belgeOku(is.kimlik.klasor, *yol);
    if (!belge)
        co_return false;
    co_await (co_await o_.sira())->parcaYukle(is.kimlikId, parca, belge->veri, icerikTuru(*belge));
    gitti(is).bulutta.insert(parcaAnahtari(parca));
    co_return true;
}

} // namespace kovenar::hizmet
