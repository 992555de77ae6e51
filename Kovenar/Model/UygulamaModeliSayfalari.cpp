// The set-up wizard, the pages on offer, and links.
#include "Kovenar/Model/DerinBaglanti.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"

namespace kovenar::arayuz {

namespace {

// Ties a wizard step to the component whose connection completes it. The last step has none.
std::optional<Bilesen> adimBileseni(SihirbazAdimi adim)
{
    switch (adim) {
    case SihirbazAdimi::giris:
        return Bilesen::hesap;
    case SihirbazAdimi::uyap:
        return Bilesen::uyapAvukat;
    case SihirbazAdimi::vatandas:
        return Bilesen::uyapVatandas;
    case SihirbazAdimi::yapayZeka:
        return Bilesen::asistanlar;
    case SihirbazAdimi::hazir:
        break;
    }
    return std::nullopt;
}

} // namespace

// The steps in their order, with at most one portal step after the sign-in. Without an account,
// without an account type or with the uyap feature it is uyap; otherwise vatandas if the account
// has that feature. An account with neither gets three steps.
QList<SihirbazAdimi> UygulamaModeli::sihirbazAdimlari() const
{
    using enum SihirbazAdimi;
    const auto& ozellikler = *hesap ? (*hesap)->ozellikler : QSet<QString>();
    QList<SihirbazAdimi> adimlar{giris, yapayZeka, hazir};
    if (!*hesap || !(*hesap)->hesapTuru || ozellikler.contains(HesapOzellikleri::uyap))
        adimlar.insert(1, SihirbazAdimi::uyap);
    else if (ozellikler.contains(HesapOzellikleri::vatandas))
        adimlar.insert(1, vatandas);
    return adimlar;
}

// An account is enough for the sign-in step, even while its connection is down. A step without a
// component counts as done.
bool UygulamaModeli::adimTamamMi(SihirbazAdimi adim) const
{
    if (adim == SihirbazAdimi::giris && *hesap)
        return true;
    const auto bilesen = adimBileseni(adim);
    return !bilesen || bilesenDurumu(*bilesen).durum == BaglantiDurumu::bagli;
}

// The stored set may hold steps that this account isn't offered, or that were completed since.
// Starting from the current steps also gives them the wizard's order.
QList<SihirbazAdimi> UygulamaModeli::atlananGecerliAdimlar() const
{
    auto adimlar = sihirbazAdimlari();
    adimlar.removeIf([this](SihirbazAdimi a) { return !atlananAdimlar->contains(a) || adimTamamMi(a); });
    return adimlar;
}

// It isn't missing either when its connection is closed again.
void UygulamaModeli::tamamlananAdimlariUnut()
{
    // Works on a copy and writes only if something was removed, so a call without a change touches
    // neither the model nor the preferences.
    QSet<SihirbazAdimi> kalan = *atlananAdimlar;
    if (kalan.removeIf([this](SihirbazAdimi adim) { return adimTamamMi(adim); }) > 0) {
        atlananAdimlar.ata(kalan);
        tercihler_.atlananAdimlariYaz(kalan);
    }
}

bool UygulamaModeli::kurulumuAtlandiMi(Bilesen bilesen) const
{
    const auto adimlar = atlananGecerliAdimlar();
    // A step without a component yields an empty optional, which equals no component.
    return std::ranges::any_of(adimlar, [&](SihirbazAdimi adim) { return adimBileseni(adim) == bilesen; });
}

void UygulamaModeli::sihirbaziGoster(SihirbazAdimi adim)
{
    // Set before the wizard is shown, so that it doesn't appear with its previous step.
    sihirbazAdimi.ata(adim);
    sihirbazGorunur.ata(true);
}

void UygulamaModeli::sonrakiAdim()
{
    const auto adimlar = sihirbazAdimlari();
    // The steps can change with the account, and the current one may no longer be among them.
    // indexOf then gives -1, which counts as 0: from vatandas, with giris, uyap, yapayZeka, hazir
    // on offer, the next is uyap.
    const auto sira = std::max<qsizetype>(adimlar.indexOf(*sihirbazAdimi), 0);
    if (sira + 1 < adimlar.size())
        sihirbazAdimi.ata(adimlar[sira + 1]);
    else
        sihirbaziBitir();
}

void UygulamaModeli::adimiAtla()
{
    // The step is noted before sonrakiAdim replaces the current one.
    atlananAdimlar.ata(*atlananAdimlar | QSet{*sihirbazAdimi});
    tercihler_.atlananAdimlariYaz(*atlananAdimlar);
    sonrakiAdim();
}

void UygulamaModeli::sihirbaziBitir()
{
    tercihler_.yaz(TercihAnahtari::sihirbazTamamlandi, true);
    sihirbazGorunur.ata(false);
    secilenSayfa.ata(Sayfa::durum);
}

// The approval box is never offered as a page; baglantiAc sends its links to the editor. Other
// pages are open if they ask for no feature or nobody is signed in. With an account, one of the
// named features is enough.
bool UygulamaModeli::sayfaIzinliMi(Sayfa sayfa) const
{
    if (sayfa == Sayfa::onayKutusu)
        return false;
    const auto& gereken = sayfaBilgisi(sayfa).ozellikler;
    return gereken.isEmpty() || !*hesap || (*hesap)->ozellikler.intersects(gereken);
}

QList<Sayfa> UygulamaModeli::izinliSayfalar() const
{
    QList<Sayfa> sayfalar;
    for (const Sayfa sayfa : butunDegerler<Sayfa>()) {
        if (sayfaIzinliMi(sayfa))
            sayfalar.append(sayfa);
    }
    return sayfalar;
}

QString UygulamaModeli::baglantiGrubuBasligi() const
{
    const auto tur = *hesap ? (*hesap)->hesapTuru : std::nullopt;
    // While the account's type isn't known, the heading is the lawyer's, just as sihirbazAdimlari
    // offers the uyap step then.
    if (!tur || tur == HesapTuru::avukat)
        return u"UYAP"_s;
    return tur == HesapTuru::vatandas ? u"UYAP Vatandaş"_s : u"Bağlantı"_s;
}

// False means that an open sheet kept the link from being followed. Otherwise it is true, also for
// an address that isn't understood and for one that the wizard swallows.
bool UygulamaModeli::baglantiAc(const QUrl& adres)
{
    const auto baglanti = derinBaglantiCoz(adres);
    if (!baglanti)
        return true;
    pencereyiOneGetir();
    // This question comes over any page, over a sheet, and over the wizard that asks for it.
    const auto* onay = std::get_if<OnayBaglantisi>(&*baglanti);
    // A question is fetched unless the wizard is open with nobody signed in, or the same question
    // is showing already. Opening its link twice doesn't fetch it twice.
    if (onay && (!*sihirbazGorunur || *hesap) && (!*mcpOnayi || (*mcpOnayi)->id != onay->kimlik))
        onayGorevi_.degistir(onayIsteginiGetir(onay->kimlik));
    if (*sihirbazGorunur)
        return true;
    // Over a sheet a question counts as dealt with, since it was fetched above; a page or a draft
    // does not.
    if (sayfacikAcik())
        return onay;
    if (const auto* sayfa = std::get_if<Sayfa>(&*baglanti)) {
        secilenSayfa.ata(*sayfa == Sayfa::onayKutusu ? Sayfa::udfEditoru : *sayfa);
    } else if (const auto* taslak = std::get_if<TaslakBaglantisi>(&*baglanti)) {
        // The draft is set before the page changes, so that whoever reacts to the change finds it.
        istenenTaslak.ata(taslak->kimlik);
        secilenSayfa.ata(Sayfa::udfEditoru);
    } else if (onay) {
        secilenSayfa.ata(Sayfa::asistanlar);
    }
    return true;
}

Gorev<void> UygulamaModeli::onayIsteginiGetir(QString kimlik)
{
    try {
        mcpOnayi.ata(co_await servisler.mcpOnayIstegiGetir(kimlik));
    } catch (...) {
        hatayiGoster();
    }
}

// Without a component only the window comes to the front.
void UygulamaModeli::bilesenSayfasiniAc(std::optional<Bilesen> bilesen)
{
    pencereyiOneGetir();
    // The notification of a question leads to its sheet, which is over the page already. Over another sheet
    // the page follows when that closes.
    const bool soruAcik = bilesen == Bilesen::eimza ? pinIstegi->has_value()
                                                    : bilesen == Bilesen::asistanlar && mcpOnayi->has_value();
    if (!bilesen || *sihirbazGorunur || soruAcik)
        return;
    // The first page in the enum's order that belongs to the component wins. If none does, the
    // status page opens.
    for (const Sayfa sayfa : butunDegerler<Sayfa>()) {
        if (sayfaBileseni(sayfa, true) == bilesen) {
            secilenSayfa.ata(sayfa);
            return;
        }
    }
    secilenSayfa.ata(Sayfa::durum);
}

} // namespace kovenar::arayuz
