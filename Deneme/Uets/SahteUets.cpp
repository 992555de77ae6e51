/*
 * Plays the UETS site from a box of notifications held in memory. A login runs from sina, which
 * issues a challenge, to imzaylaGir, which takes it back signed and opens a session; yanitla asks
 * for that session on every other request. ac stamps a notification as opened, and its parts can
 * be fetched from then on. The list, the evidence and the record that kayit makes are derived from
 * the same entries.
 */
#include "Deneme/Uets/SahteUets.h"

#include "Deneme/Kart/SahteSertifika.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarUyap/Uets/UetsUclari.h"

#include <openssl/cms.h>

namespace kovenar::deneme {

namespace {

namespace Uclar = uyap::UetsUclari;
namespace Uye = Uclar::Uye;
using Nesne = JSONDegeri::Nesne;

constexpr qint64 saatMs = 3'600'000;
constexpr qint64 gunMs = 24 * saatMs;
const QString ulasti = u"DELIVERY"_s, acildi = u"RETRIEVAL"_s, sayildi = u"READ_TIMEOUT"_s;

const QString barkodOneki = u"50000098"_s;

struct ParcaTanimi
{
    QString id, ad, tur;
};
// Every notification has these two parts. parca makes a PDF for the first and a UDF for the other,
// so their order matters.
const std::array<ParcaTanimi, 2> parcalar{{{u"1"_s, u"Tebligat zarfı.pdf"_s, u"application/pdf"_s},
                                           {u"2"_s, u"Üst yazı.udf"_s, u"application/octet-stream"_s}}};

// The content of a valid signature, and the identity number in its signer's certificate.
std::optional<std::pair<QByteArray, QString>> imzayiAc(const QByteArray& der)
{
    // d2i_CMS_ContentInfo moves the pointer it is given, so it gets one of its own.
    const auto* bas = baytlar(der);
    const std::unique_ptr<CMS_ContentInfo, decltype(&CMS_ContentInfo_free)> cms(
        d2i_CMS_ContentInfo(nullptr, &bas, der.size()), CMS_ContentInfo_free);
    const std::unique_ptr<BIO, decltype(&BIO_free)> icerik(BIO_new(BIO_s_mem()), BIO_free);
    // Verification also writes the signed content into icerik. CMS_BINARY keeps its bytes as they
    // are, so they can be compared with the challenge.
    if (!cms || CMS_verify(cms.get(), nullptr, nullptr, nullptr, icerik.get(),
                           CMS_BINARY | CMS_NO_SIGNER_CERT_VERIFY) != 1)
        return std::nullopt;
    // The signers are known once CMS_verify has succeeded. The stack is freed below, but the
    // certificates in it belong to cms.
    auto* imzacilar = CMS_get0_signers(cms.get());
    char kimlik[32] = {};
    X509_NAME_get_text_by_NID(X509_get_subject_name(sk_X509_value(imzacilar, 0)), NID_serialNumber, kimlik,
                              sizeof kimlik);
    sk_X509_free(imzacilar);
    char* veri = nullptr;
    const long boy = BIO_get_mem_data(icerik.get(), &veri);
    return std::pair(QByteArray(veri, boy), QString::fromLatin1(kimlik));
}

Nesne oge(const SahteUets::Tebligat& t)
{
    namespace Oge = Uclar::Oge;
    const auto ad = [](const Uclar::Adlar& adlar) { return adlar.front().toString(); };
    return {{ad(Oge::id), t.id.toLongLong()},
            {ad(Oge::konu), t.konu},
            {ad(Oge::gonderen), t.gonderen},
            {ad(Oge::barkod), QString(barkodOneki + t.id)},
            {ad(Oge::gonderim), t.gelis},
            {ad(Oge::okunma), JSONDegeri::msYaDaNull(t.okunma)},
            {ad(Oge::durum), t.durum.isEmpty() ? JSONDegeri() : JSONDegeri(t.durum)}};
}

Nesne deliller(const SahteUets::Tebligat& t)
{
    JSONDegeri::Dizi olaylar;
    const auto ekle = [&](const QString& olay, qint64 zaman) {
        olaylar.append(Nesne{{Uclar::Delil::olay.front().toString(), olay},
                             {Uclar::Delil::zaman.front().toString(), zaman}});
    };
    ekle(u"ACCEPTANCE"_s, t.gelis - 120'000);
    ekle(ulasti, t.gelis);
    // Counts as read at the end of the fifth day after arrival: for 1 March that is the start of 7
    // March less one second, 6 March 23:59:59.
    if (t.durum == sayildi)
        ekle(sayildi, istanbulGunBasi(istanbulda(t.gelis).date().addDays(6)) - 1000);
    if (t.okunma)
        ekle(acildi, *t.okunma);
    return {{Uye::ogeler, olaylar}};
}

} // namespace

kovenar::Tebligat SahteUets::Tebligat::kayit() const
{
    using enum TebligatDurumu;
    // sayildi is qualified because using enum brings in an enumerator of the same name. States not
    // listed, such as an empty one, become bilinmiyor.
    static const QMap<QString, TebligatDurumu> durumlar{
        {ulasti, okunmadi}, {acildi, okundu}, {deneme::sayildi, sayildi}};
    // A case's subject looks like "Court [2025/412] text": merci is the part before the bracket
    // and dosyaNo the part inside it. Without a bracket the sender is the merci and the kind is
    // Noter.
    const bool dosyali = konu.contains(u'[');
    return {.id = id,
            .konu = konu,
            .gonderen = gonderen,
            .merci = dosyali ? konu.section(u" ["_s, 0, 0) : gonderen,
            .dosyaNo = dosyali ? std::optional(konu.section(u'[', 1).section(u']', 0, 0)) : std::nullopt,
            .tur = !dosyali                 ? u"Noter"_s
                   : konu.contains(u"İcra") ? u"İcra"_s
                                            : u"Dava"_s,
            .barkod = barkodOneki + id,
            .dusme = gelis,
            .okunma = okunma,
            .durum = durumlar.value(durum, bilinmiyor)};
}

SahteUets::SahteUets(SaatPortu& saat)
    : SahteSite(u"UETS (deneme)"_s, Uclar::belirtecCerezi)
    , saat_(saat)
{
    kutuyuDoldur();
}

void SahteUets::sifirla()
{
    SahteSite::sifirla();
    kutuyuDoldur();
}

// All times count back from the clock at this moment. The newest entry stands first, and ids fall
// by one from 41030. The notary's entry has an empty state, which oge sends as null.
void SahteUets::kutuyuDoldur()
{
    const QString uyap = u"Adalet Bakanlığı (deneme)"_s;
    const qint64 simdi = saat_.simdiMs();
    // The newest are of the stand-in portal's cases.
    kutu_ = {
        {u"41030"_s, uyap, u"Ankara 22. İcra Dairesi [2025/15320] Borca itiraz"_s, simdi - 3 * saatMs,
         ulasti},
        {u"41029"_s, uyap, u"ANKARA 7. ASLİYE HUKUK MAHKEMESİ [2025/412] Cevap dilekçesi"_s, simdi - gunMs,
         ulasti},
        {u"41028"_s, uyap, u"Ankara 12. İş Mahkemesi [2025/77] Bilirkişi raporu"_s, simdi - 3 * gunMs, acildi,
         simdi - 2 * gunMs},
        {u"41027"_s, u"Örnekkent 5. Noterliği"_s, u"İhtarname"_s, simdi - 4 * gunMs, {}},
        {u"41026"_s, uyap, u"Ankara 9. İdare Mahkemesi [2025/1180] Ara karar"_s, simdi - 9 * gunMs, sayildi},
    };
    const QStringList konular{u"Örnekkent %1. İcra Dairesi [2025/%2] Haciz bildirimi"_s,
                              u"Örnekkent %1. Asliye Ticaret Mahkemesi [2024/%2] Duruşma günü"_s,
                              u"Denemeli %1. Aile Mahkemesi [2025/%2] Cevap dilekçesi"_s};
    // Ids go on from 41025 to 41001, which makes 30 entries. The first arrived 12 days ago, the
    // next 16 days and one hour ago. Each fourth, from i = 0, was deemed read and has no opening
    // time; the others were opened a day after arrival.
    for (int i = 0; i < 25; ++i) {
        const qint64 gelis = simdi - (12 + 4 * i) * gunMs - i * saatMs;
        kutu_.append({QString::number(41025 - i), uyap, konular[i % 3].arg(1 + i % 7).arg(300 + 37 * i),
                      gelis, i % 4 ? acildi : sayildi, i % 4 ? std::optional(gelis + gunMs) : std::nullopt});
    }
}

QString SahteUets::tebligatEkle(const QString& gonderen, const QString& konu)
{
    // One above the newest id, so 41031 on a fresh box. The box must not be empty, which
    // kutuyuDoldur sees to.
    kutu_.prepend(
        {QString::number(kutu_.front().id.toLongLong() + 1), gonderen, konu, saat_.simdiMs(), ulasti});
    return kutu_.front().id;
}

QByteArray SahteUets::parca(const Tebligat& tebligat, const QString& parcaId)
{
    const QString metin = u"Ekli evrak, 7201 sayılı Tebligat Kanunu uyarınca elektronik yolla tebliğ olunur. "
                          u"İki hafta içinde beyanda bulunabilirsiniz. Bu belge deneme için uydurulmuştur."_s;
    return parcaId == parcalar[0].id
               ? SahtePortalVerileri::ornekPdf({tebligat.gonderen, tebligat.konu}, metin)
               : SahtePortalVerileri::ornekUdf(tebligat.konu, metin);
}

HTTPYaniti SahteUets::yanitla(const Cagri& cagri)
{
    const bool post = cagri.yontem == u"POST";
    if (post && cagri.yol == Uclar::sinama)
        return sina(metinYaDaBos(cagri.govde[Uye::tcKimlikNo]));
    if (post && cagri.yol == Uclar::imzaliGiris)
        return imzaylaGir(cagri.govde);
    // The two login steps stand above this check because they run without a session.
    if (cagri.kimlik.isEmpty() || cagri.yetki != u"Bearer "_s + cagri.oturum)
        return hata(401, u"Oturum gerekli."_s);
    if (post && cagri.yol == Uclar::cikis)
        return oturumuBitir(cagri);
    if (cagri.yol == Uclar::ben)
        return json(Nesne{{Uye::tcKimlikNo, cagri.kimlik}});
    if (cagri.yol == Uclar::klasorler)
        return json(JSONDegeri::oku(R"([{"id":1,"name":"Gelen Kutusu"},{"id":2,"name":"Arşiv"}])"));
    // This account has an empty box, whichever of the remaining paths is asked for.
    if (cagri.kimlik == meslektasinSertifikasi.tcKimlikNo)
        return json(Nesne{{Uye::ogeler, JSONDegeri::Dizi()}, {Uye::toplam, 0}, {Uye::okunmamis, 0}});
    if (cagri.yol == Uclar::okunmamis)
        return json(Nesne{{Uye::okunmamis, okunmamis()}});
    return cagri.yol == Uclar::mesajlar ? listele(cagri.sorgu) : tebligatYaniti(cagri);
}

HTTPYaniti SahteUets::sina(const QString& kimlik)
{
    // A second request replaces the first challenge.
    sinamalar_[kimlik] = rastgeleBaytlar(32);
    return json(Nesne{{Uye::sinama, base64Yaz(sinamalar_[kimlik])}});
}

HTTPYaniti SahteUets::imzaylaGir(const JSONDegeri& govde)
{
    const QString kimlik = metinYaDaBos(govde[Uye::tcKimlikNo]);
    // take removes the challenge, so each can be answered once, rightly or wrongly.
    const QByteArray sinama = sinamalar_.take(kimlik);
    const auto imza = imzayiAc(base64Coz(metinYaDaBos(govde[Uye::imza])).value_or(QByteArray()));
    // The signature must hold this very challenge and its certificate the claimed number. Without
    // the first test, a login that asked for no challenge would be compared with empty content.
    if (sinama.isEmpty() || imza != std::pair(sinama, kimlik))
        return hata(401, u"İmza doğrulanamadı."_s);
    return oturumAc(kimlik, {204, {}, {}});
}

qsizetype SahteUets::okunmamis() const
{
    // Counts DELIVERY alone: a fresh box gives 2, as the notary's entry has no state.
    return std::ranges::count(kutu_, ulasti, &Tebligat::durum);
}

HTTPYaniti SahteUets::listele(const QMap<QString, QString>& sorgu) const
{
    const bool gelenKutusu = sorgu.value(Uclar::Suzgec::klasor, u"1"_s).toInt() == Uclar::Suzgec::gelenKutusu;
    const QList<Tebligat> klasor = gelenKutusu ? kutu_ : QList<Tebligat>();
    JSONDegeri::Dizi ogeler;
    for (const Tebligat& t : klasor.mid(0, sorgu.value(Uclar::Suzgec::adet, u"20"_s).toInt()))
        ogeler.append(oge(t));
    // The total is the folder's size, not the number of rows: on a fresh box, by default 20 rows
    // of 30.
    return json(Nesne{{Uye::ogeler, ogeler}, {Uye::toplam, klasor.size()}, {Uye::okunmamis, okunmamis()}});
}

HTTPYaniti SahteUets::tebligatYaniti(const Cagri& cagri)
{
    for (Tebligat& t : kutu_) {
        if (esle(Uclar::ac, cagri.yol) == QStringList{t.id} && cagri.yontem == u"POST")
            return ac(t);
        if (esle(Uclar::deliller, cagri.yol) == QStringList{t.id})
            return json(deliller(t));
        for (const auto& p : parcalar) {
            // Parts stay shut until okunma is set, also for an entry deemed read.
            if (esle(Uclar::parca, cagri.yol) == QStringList{t.id, p.id})
                return t.okunma ? dosya(p.ad, p.tur, parca(t, p.id)) : hata(403, u"Tebligat açılmamış."_s);
        }
    }
    return hata(404, u"Tebligat bulunamadı."_s);
}

HTTPYaniti SahteUets::ac(Tebligat& tebligat)
{
    namespace Parca = Uclar::Parca;
    // Opening again keeps the first time. An entry deemed read keeps that state, though its
    // opening time is noted.
    tebligat.okunma = tebligat.okunma.value_or(saat_.simdiMs());
    if (tebligat.durum != sayildi)
        tebligat.durum = acildi;
    JSONDegeri::Dizi liste;
    for (const auto& p : parcalar)
        liste.append(Nesne{{Parca::id, p.id},
                           {Parca::ad, p.ad},
                           {Parca::boyut, parca(tebligat, p.id).size()},
                           {Parca::icerikTuru, p.tur}});
    Nesne yanit = oge(tebligat);
    yanit.ayarla(Uye::parcalar, liste);
    return json(yanit);
}

} // namespace kovenar::deneme
