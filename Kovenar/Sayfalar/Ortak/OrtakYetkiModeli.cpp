/*
 * Keeps the state of the grants on both sides and carries out what the user does with them. An
 * action starts a coroutine in kapsam_; onayla() puts the question if there is one, and calistir()
 * then awaits the request with mesgul set, so that one change runs at a time. Readings go through
 * okuma_ instead and do not set mesgul. Errors of an action become mesaj, those of a reading stand
 * beside their list. A successful request is followed by a fresh reading or by a patch of the row
 * from the server's answer.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakYetkiModeli.h"

#include "Kovenar/Model/Mesgulken.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <algorithm>

namespace kovenar::arayuz {

using namespace OrtakImzaMetinleri;

namespace {

// "Elif'in", "Kaan Dumanlı'nın".
QString tamlayan(const QString& ad)
{
    // The two strings run in parallel: the suffix vowel stands at the index of the name's last
    // vowel. In "Uğur" that is u at index 5, which gives u and "Uğur'un".
    static const QString unluler = u"aıeiouöü"_s, ekler = u"ııiiuuüü"_s;
    const QString kucuk = trKucuk(ad);
    const auto son = std::find_if(kucuk.rbegin(), kucuk.rend(), [](QChar c) { return unluler.contains(c); });
    // A name without a vowel gets i, so "MKS" becomes "MKS'in".
    const QChar unlu = son == kucuk.rend() ? QChar(u'i') : ekler[unluler.indexOf(*son)];
    // When the last vowel is also the last letter, an n goes in between: "Ayşe" becomes
    // "Ayşe'nin".
    const bool unluyleBiter = son != kucuk.rend() && son == kucuk.rbegin();
    return ad + (unluyleBiter ? u"'n"_s : u"'"_s) + unlu + u'n';
}

} // namespace

// Decides whether the button is enabled. That the address is well formed is checked on sending, in
// formuGonder().
bool OrtakYetkiModeli::yetkiVerilebilir() const
{
    return !durum().mesgul && !kenarBosluksuz(durum().yeniEposta).isEmpty() &&
           (durum().yeniSorgu || durum().yeniImza);
}

void OrtakYetkiModeli::bildir(BolumMesaji mesaj)
{
    ata(&Durum::mesaj, std::move(mesaj));
}

void OrtakYetkiModeli::formAyarla(const QString& eposta, bool sorgu, bool imza)
{
    degistir(
        [&](Durum& d) { std::tie(d.yeniEposta, d.yeniSorgu, d.yeniImza) = std::tie(eposta, sorgu, imza); });
}

// Returns a copy, since callers go on using it after a co_await, when the list may have been
// replaced.
std::optional<OrtakYetkiSatiri> OrtakYetkiModeli::satirBul(const QString& id) const
{
    for (const auto& satir : durum().yetkiler.value_or(QList<OrtakYetkiSatiri>())) {
        if (satir.id == id)
            return satir;
    }
    return std::nullopt;
}

void OrtakYetkiModeli::satiriDegistir(const QString& id,
                                      const std::function<void(OrtakYetkiSatiri&)>& duzenle)
{
    // Without a loaded list, or without a row of this id, nothing changes: the row may have gone
    // during the request.
    degistir([&](Durum& d) {
        if (!d.yetkiler)
            return;
        for (auto& satir : *d.yetkiler) {
            if (satir.id == id)
                duzenle(satir);
        }
    });
}

void OrtakYetkiModeli::banaVerilenleriYaz(const QList<OrtakVerilenYetki>& yetkiler)
{
    ata(&Durum::banaVerilen, yetkiler);
    // The count travels through the badge back to OrtakYetkilerBolumu::yenile(). The circle ends
    // there, because yenile() starts nothing while an action is being sent or a reading is under
    // way.
    bekleyenDegisti_(OrtakVerilenYetki::bekleyenSayisi(yetkiler));
}

Gorev<void> OrtakYetkiModeli::calistir(Gorev<void> eylem)
{
    // A second action during the first is dropped without a message.
    if (durum().mesgul)
        co_return;
    ata(&Durum::mesaj, std::nullopt);
    const auto mesgul = [this](bool simdi) {
        ata(&Durum::mesgul, simdi);
        // A reading that is under way may bring back what was before.
        if (!simdi && okuma_.dolu())
            yukle();
    };
    const auto hata = [this] { bildir(BolumMesaji::hata(ortakHatasi().ileti)); };
    co_await mesgulken(std::move(eylem), mesgul, hata, [this] { yukle(false); });
}

// Turns "A. B. C?" into "C? A. B." and awaits `eylem` if the answer is yes. An empty question
// skips the sheet. The parameters are taken by value because the coroutine goes on after its
// caller has returned.
Gorev<void> OrtakYetkiModeli::onayla(Onay onay, QString soru, QString dugme, Gorev<void> eylem)
{
    // The sheet's heading is the question, and what explains it stands below.
    if (const auto ayrim = soru.lastIndexOf(u". "); ayrim > 0 && soru.endsWith(u'?'))
        soru = soru.sliced(ayrim + 2) + u' ' + soru.first(ayrim + 1);
    if (soru.isEmpty() || co_await onay(soru, dugme))
        co_await calistir(std::move(eylem));
}

// What was given to the user is read first, because that answer also says whether she can own a
// card; if not, the second reading is not made. If the first fails, kartSahibiOlabilir keeps its
// value, so a known card owner still gets her own grants. Lists with rows stay on the screen
// meanwhile.
Gorev<void> OrtakYetkiModeli::listeleriYukle()
{
    // "Nobody" was the answer of another time.
    degistir([](Durum& d) {
        if (d.banaVerilen && d.banaVerilen->isEmpty())
            d.banaVerilen.reset();
        if (d.yetkiler && d.yetkiler->isEmpty())
            d.yetkiler.reset();
    });
    try {
        const auto yanit = co_await servisler_.baglanti().ortakBanaVerilen();
        degistir([&](Durum& d) {
            d.kartSahibiOlabilir = yanit.kartSahibiOlabilir;
            d.banaVerilen = yanit.yetkiler;
            d.banaVerilenHatasi.reset();
        });
        banaVerilenleriYaz(yanit.yetkiler);
    } catch (...) {
        ata(&Durum::banaVerilenHatasi, ortakHatasi().ileti);
    }
    if (!durum().kartSahibiOlabilir)
        co_return;
    try {
        co_await verilenleriYukle();
    } catch (...) {
        ata(&Durum::yetkiHatasi, ortakHatasi().ileti);
    }
}

// Does not catch, so the caller decides where an error goes: from listeleriYukle() it ends in
// yetkiHatasi, from an action in mesaj.
Gorev<void> OrtakYetkiModeli::verilenleriYukle()
{
    const auto liste = co_await servisler_.baglanti().ortakYetkiler();
    degistir([&](Durum& d) {
        d.yetkiler = liste;
        d.yetkiHatasi.reset();
    });
}

Gorev<void> OrtakYetkiModeli::formuGonder(Onay onay)
{
    const QString eposta = kenarBosluksuz(durum().yeniEposta).toString().toLower();
    if (!epostaGecerliMi(eposta))
        bildir(BolumMesaji::hata(u"Geçerli bir e-posta adresi girin."_s));
    else if (!durum().yeniSorgu && !durum().yeniImza)
        bildir(BolumMesaji::hata(u"En az bir yetki seçin."_s));
    else
        co_await onayla(std::move(onay), durum().yeniImza ? yetkiVerSorusu(eposta) : QString(),
                        u"Yetki ver"_s, ekle(eposta, durum().yeniImza));
}

Gorev<void> OrtakYetkiModeli::ekle(QString eposta, bool imza)
{
    try {
        // Signing includes the query right, so that one goes out as true whichever box was ticked.
        co_await servisler_.baglanti().ortakYetkiEkle(eposta, true, imza);
    } catch (const KovenarHatasi& hata) {
        // The same error with a text made for this form; code, HTTP status and details are kept.
        throw KovenarHatasi(hata.kod, yetkiVerHataMetni(hata), hata.httpDurum, hata.ayrinti);
    }
    co_await verilenleriYukle();
    // She may be writing the next one's already.
    if (kenarBosluksuz(durum().yeniEposta).toString().toLower() == eposta)
        formAyarla({}, true, false);
    bildir(BolumMesaji::tamam(eposta +
                              u" için yetki verildi. Kişi kabul edene kadar “Onay bekliyor” görünür."_s));
}

void OrtakYetkiModeli::yetkiDegistir(const OrtakYetkiSatiri& satir, OrtakYetkiAlani alan, bool yeni,
                                     Onay onay)
{
    // A change that leaves no right asks about removal, adding imza asks about the signing right,
    // and the rest has no question. So taking imza away from someone who keeps sorgu is sent
    // without a sheet.
    const bool kalkar = satir.yetkisizKalirMi(alan, yeni);
    const QString soru = kalkar                                  ? yetkiKaldirSorusu(satir.gorunenAd())
                         : alan == OrtakYetkiAlani::imza && yeni ? imzaYetkisiEkleSorusu(satir.gorunenAd())
                                                                 : QString();
    kapsam_.baslat(onayla(std::move(onay), soru, kalkar ? u"Kaldır"_s : u"Yetki ver"_s,
                          yetkileriYaz(satir.id, alan, yeni)));
}

Gorev<void> OrtakYetkiModeli::yetkileriYaz(QString id, OrtakYetkiAlani alan, bool yeni)
{
    // Looked up again by id, as the list may have been read anew while the sheet was open. A row
    // that is gone ends the action without a message.
    const auto satir = satirBul(id);
    if (!satir)
        co_return;
    const auto istenen = satir->yeniYetkiler(alan, yeni);
    const auto olan = co_await servisler_.baglanti().ortakYetkiVer(id, istenen.sorgu, istenen.imza);
    // The row takes what the server reports and not what was asked for. With neither right left,
    // the whole list is read again instead.
    if (olan.sorgu || olan.imza) {
        satiriDegistir(id, [olan](OrtakYetkiSatiri& s) {
            s.sorgu = olan.sorgu;
            s.imza = olan.imza;
        });
        co_return;
    }
    co_await verilenleriYukle();
    bildir(BolumMesaji::tamam(satir->gorunenAd() + u" için yetki kaldırıldı."_s));
}

void OrtakYetkiModeli::uzakKullanimiDegistir(const OrtakYetkiSatiri& satir, bool yeni, Onay onay)
{
    kapsam_.baslat(onayla(std::move(onay), yeni ? uzakKullanimSorusu(satir.gorunenAd()) : QString(),
                          u"Uzaktan aç"_s, uzagiYaz(satir.id, yeni)));
}

Gorev<void> OrtakYetkiModeli::uzagiYaz(QString id, bool yeni)
{
    // The request carries the rights too: with those of an old list, one that was taken back would return.
    co_await verilenleriYukle();
    const auto satir = satirBul(id);
    if (!satir || !satir->herhangiYetki())
        co_return bildir(BolumMesaji::hata(u"Bu kişinin yetkisi bu arada kaldırılmış."_s));
    const bool uzak = co_await servisler_.baglanti().ortakYetkiUzak(id, satir->sorgu, satir->imza, yeni);
    satiriDegistir(id, [uzak](OrtakYetkiSatiri& s) { s.uzak = uzak; });
}

// Reads the grants again after accepting, so the row and the badge count both come from the
// server.
Gorev<void> OrtakYetkiModeli::kabul(OrtakVerilenYetki yetki)
{
    co_await servisler_.baglanti().ortakYetkiKabul(yetki.sahipId);
    banaVerilenleriYaz((co_await servisler_.baglanti().ortakBanaVerilen()).yetkiler);
    bildir(BolumMesaji::tamam(tamlayan(yetki.gorunenAd()) + u" e-imza yetkisini kabul ettiniz."_s));
}

void OrtakYetkiModeli::reddetVeyaAyril(const OrtakVerilenYetki& yetki, Onay onay)
{
    const QString ad = tamlayan(yetki.gorunenAd());
    // The request is the same for both; the state of the grant picks the question and the button's
    // text.
    kapsam_.baslat(yetki.bekliyorMu()
                       ? onayla(std::move(onay), reddetSorusu(ad), u"Reddet"_s, birak(yetki))
                       : onayla(std::move(onay), ayrilSorusu(ad), u"Yetkiyi bırak"_s, birak(yetki)));
}

Gorev<void> OrtakYetkiModeli::birak(OrtakVerilenYetki yetki)
{
    co_await servisler_.baglanti().ortakYetkiBirak(yetki.sahipId);
    banaVerilenleriYaz((co_await servisler_.baglanti().ortakBanaVerilen()).yetkiler);
    // `yetki` is the copy from before the request, so bekliyorMu() still tells a rejection from a
    // departure.
    bildir(
        BolumMesaji::tamam(tamlayan(yetki.gorunenAd()) +
                           (yetki.bekliyorMu() ? u" yetkisi reddedildi."_s : u" yetkisini bıraktınız."_s)));
}

} // namespace kovenar::arayuz
