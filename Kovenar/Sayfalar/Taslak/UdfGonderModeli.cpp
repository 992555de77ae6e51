/*
 * Leads one document from choosing a court file to sending it. dosyaAyarla() takes the file,
 * dogrula() asks the server for the target and its document types, turSec() picks a type and looks
 * for an earlier filing, and gonder() sends once gonderilebilir() holds. A change at one step
 * clears what later steps relied on, consent included. The steps share `d_`, where `dogrulaniyor`
 * and `adim` mark work under way and block conflicting input; `degisti` tells the view to read it
 * again.
 */
#include "Kovenar/Sayfalar/Taslak/UdfGonderModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QRegularExpression>

namespace kovenar::arayuz {

namespace {

bool ekleriAniyor(const QString& metin)
{
    // The text is upper-cased by Turkish rules first, so a line starting “Ek:” or “Ekler” matches,
    // while “ekte” does not.
    static const QRegularExpression desen(u"^\\s*(EK\\s*:|EKLER)"_s, QRegularExpression::MultilineOption);
    return desen.match(trBuyuk(metin)).hasMatch();
}

} // namespace

UdfGonderModeli::UdfGonderModeli(PanelServisleri& servisler, GonderilecekBelge belge)
    : servisler_(servisler)
    , belge_(std::move(belge))
{
    dosyaAyarla(belge_.dosya);
}

const SecilebilirTur* UdfGonderModeli::secilenTur() const
{
    if (!d_.hedef)
        return nullptr;
    // The result points into `d_.hedef` and must not be kept once the target is replaced or reset.
    const auto& turler = d_.hedef->turler;
    const auto tur = std::ranges::find(turler, d_.turKodu, &SecilebilirTur::turKodu);
    return tur == turler.end() ? nullptr : &*tur;
}

bool UdfGonderModeli::dogrulanabilir() const
{
    return !d_.dogrulaniyor && !d_.adim && !d_.dosya.birim.isEmpty() && !d_.dosya.dosyaNo.isEmpty();
}

bool UdfGonderModeli::gonderilebilir() const
{
    const SecilebilirTur* tur = secilenTur();
    // An earlier filing needs a consent of its own, and a running search blocks sending because
    // its answer is unknown. Once there is a result, the same document cannot be sent again.
    return tur && !tur->harcli && d_.onay && (!d_.mukerrer || d_.mukerrerOnay) && !d_.mukerrerAraniyor &&
           !d_.dogrulaniyor && !d_.adim && !d_.sonuc;
}

void UdfGonderModeli::dosyaAyarla(TaslakDosyasi dosya)
{
    // The old id is carried over so that the comparison sees only what was entered; added spaces
    // alone change nothing.
    dosya = {kenarBosluksuz(dosya.birim).toString(), kenarBosluksuz(dosya.dosyaNo).toString(),
             dosya.yargiTuru.value_or(u"hukuk"_s), d_.dosya.dosyaId};
    if (dosya == d_.dosya || d_.dogrulaniyor || d_.adim)
        return;
    d_.dosya = std::move(dosya);
    // The id belonged to the previous file, as did the target and the consent cleared below.
    d_.dosya.dosyaId.reset();
    d_.adaylar.clear();
    d_.hedef.reset();
    d_.onay = false;
    turSec({});
}

void UdfGonderModeli::dosyayiDogrula(const std::optional<QString>& dosyaId)
{
    if (!dogrulanabilir())
        return;
    d_.dosya.dosyaId = dosyaId;
    kapsam_.baslat(dogrula());
}

Gorev<void> UdfGonderModeli::dogrula()
{
    d_.hata.reset();
    d_.adaylar.clear();
    d_.dogrulaniyor = true;
    Q_EMIT degisti();
    try {
        const auto hedef = co_await servisler_.gonderimHedefiBul(d_.dosya);
        // Consent survives a repeated check only if it leads to the same file. This must run
        // before `hedef` is overwritten, since it compares the old target with the new one.
        d_.onay = d_.onay && d_.hedef && d_.hedef->dosya.ayniMi(hedef.dosya);
        d_.hedef = hedef;
        d_.uyarilar = hedefUyarilari(belge_.metin, d_.hedef->dosya);
        if (ekleriAniyor(belge_.metin))
            d_.uyarilar.append(
                u"Dilekçe eklerden söz ediyor. Buradan yalnız bu belge gönderilir; ekleri UYAP "
                u"Avukat Portalı'nda ekleyin."_s);
        // The types come with the target, so an earlier choice is dropped.
        turSec({});
    } catch (const std::exception& hata) {
        const auto* coklu = dynamic_cast<const CokluDosyaHatasi*>(&hata);
        // Several matching files are a question and not an error: the candidates are offered, and
        // dosyayiDogrula() is called again with the chosen id.
        if (coklu && !coklu->dosyalar.isEmpty()) {
            d_.adaylar = coklu->dosyalar;
            d_.hedef.reset();
        } else {
            d_.hata = {panelHataMetni(hata), false};
        }
    }
    d_.dogrulaniyor = false;
    Q_EMIT degisti();
}

void UdfGonderModeli::turSec(const QString& turKodu)
{
    if (d_.adim)
        return;
    d_.turKodu = turKodu;
    // Replaces the search for the previous type, whose answer would no longer fit.
    mukerrerSorgusu_.degistir(mukerrerKontrolEt());
}

Gorev<std::optional<YerelGonderimKaydi>> UdfGonderModeli::mukerrerBul()
{
    return servisler_.mukerrerGonderimBul(d_.hedef->dosya.birimAdi, d_.hedef->dosya.dosyaNo, d_.turKodu);
}

Gorev<void> UdfGonderModeli::mukerrerKontrolEt()
{
    // Cleared before the wait, so that a record found for another type, or the consent given to
    // it, cannot count for this one.
    d_.mukerrer.reset();
    d_.mukerrerOnay = false;
    d_.mukerrerAraniyor = secilenTur() != nullptr;
    Q_EMIT degisti();
    if (!d_.mukerrerAraniyor)
        co_return;
    d_.mukerrer = co_await mukerrerBul();
    d_.mukerrerAraniyor = false;
    Q_EMIT degisti();
}

void UdfGonderModeli::onayAyarla(bool onay)
{
    if (std::exchange(d_.onay, onay) != onay)
        Q_EMIT degisti();
}

void UdfGonderModeli::mukerrerOnayAyarla(bool onay)
{
    if (std::exchange(d_.mukerrerOnay, onay) != onay)
        Q_EMIT degisti();
}

void UdfGonderModeli::evrakiGonder()
{
    if (gonderilebilir())
        kapsam_.baslat(gonder());
}

Gorev<void> UdfGonderModeli::gonder()
{
    const auto adim = [this](const QString& metin) {
        // Setting the step also locks the form: file, type and a second sending are refused while
        // it has a value.
        d_.adim = metin;
        Q_EMIT degisti();
    };
    d_.hata.reset();
    adim(u"Hazırlanıyor"_s);
    // Another window may have filed since the type was chosen.
    const auto sonKayit = co_await mukerrerBul();
    // If she agreed to record A and the search now finds B, she is asked again. The same record,
    // or none, lets the sending go on.
    bool yenidenSor = sonKayit && (!d_.mukerrer || d_.mukerrer->kimlik != sonKayit->kimlik);
    // Ties the consent to the file and the earlier record that were on screen.
    const GonderimOnayi onay{d_.hedef->dosya,
                             d_.mukerrer ? std::optional(d_.mukerrer->kimlik) : std::nullopt};
    try {
        // Skipped when she must be asked again anyway, or when the document brings no such check.
        // The exception is caught below and shown like any other failure.
        if (!yenidenSor && belge_.guncelMi && !co_await belge_.guncelMi())
            throw GonderimHatasi(GonderimHatasi::Kod::ozet,
                                 u"Dosya bu sırada başka bir yerden değiştirilmiş; hiçbir şey gönderilmedi. "
                                 u"“Vazgeç”e basıp belgeyi okuyun, sonra yeniden gönderin."_s);
        if (!yenidenSor)
            d_.sonuc = co_await servisler_.yerelBelgeGonder(belge_.icerikXml(), belge_.baslik, d_.dosya,
                                                            d_.turKodu, onay, adim);
    } catch (const std::exception& hata) {
        d_.hata = GonderimSorunu::hatadan(hata);
        const auto* gonderim = dynamic_cast<const GonderimHatasi*>(&hata);
        const bool baskaDosya = gonderim && (gonderim->kod == GonderimHatasi::Kod::baskaDosya ||
                                             gonderim->kod == GonderimHatasi::Kod::cokluEslesme);
        // Without a target no type is selected, so the file has to be verified again before
        // sending.
        if (baskaDosya)
            d_.hedef.reset();
        // An uncertain outcome may mean that the document did arrive, so the search for an earlier
        // filing is repeated before another attempt.
        yenidenSor =
            d_.hata->belirsiz || baskaDosya || (gonderim && gonderim->kod == GonderimHatasi::Kod::mukerrer);
    }
    d_.adim.reset();
    if (yenidenSor) {
        // Consent is withdrawn, so a new attempt needs a fresh decision made with the new search
        // result in view.
        d_.onay = false;
        mukerrerSorgusu_.degistir(mukerrerKontrolEt());
    }
    Q_EMIT degisti();
}

} // namespace kovenar::arayuz
