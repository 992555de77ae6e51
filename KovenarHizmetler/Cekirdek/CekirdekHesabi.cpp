// The core's account, sign-in and sign-out.
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/SurumNumarasi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <QScopeGuard>

#include <algorithm>

namespace kovenar::hizmet {

namespace {

constexpr std::array hesabaBagliBilesenler{Bilesen::hesap, Bilesen::asistanlar, Bilesen::esitleme};

BaglantiDurumu esitlemeDurumu(const HesapBilgisi& bilgi)
{
    static const QStringList ilgisiz{u"uyap_bagli_degil"_s, u"uyap_bekliyor"_s, u"uets_bagli_degil"_s,
                                     u"kapali"_s, u"yetki_yok"_s};
    static const QStringList basarili{u"basarili"_s, u"başarılı"_s, u"ok"_s, u"tamam"_s};
    const auto durumu = [&](const std::optional<EsitlemeTuru>& tur) {
        if (!tur || !tur->sonuc || ilgisiz.contains(tur->sonuc->toLower()))
            return BaglantiDurumu::kapali;
        return basarili.contains(tur->sonuc->toLower()) ? BaglantiDurumu::bagli : BaglantiDurumu::kopuk;
    };
    const BaglantiDurumu uets = durumu(bilgi.uetsEsitleme);
    // Notifications that come say nothing of the hearings.
    const bool durusmali = bilgi.durusmaEsitleme && bilgi.durusmaEsitleme->sonuc;
    return durusmali && uets != BaglantiDurumu::kopuk ? durumu(bilgi.durusmaEsitleme) : uets;
}

std::optional<QString> asistanAdlari(const HesapBilgisi& bilgi)
{
    QStringList adlar;
    for (const auto& istemci : bilgi.mcpIstemcileri)
        adlar << istemci.ad;
    adlar.removeDuplicates();
    return adlar.isEmpty() ? std::nullopt : std::optional(adlar.join(", "_L1));
}

KovenarHatasi belirtecKaldi()
{
    return {u"BELIRTEC_KALDI"_s,
            u"Çıkış yapıldı, ama oturum anahtarı bu bilgisayardan silinemedi ve yeniden başlatınca geri "
            u"gelebilir. Bilgisayarı web panelindeki cihaz listesinden kaldırın."_s,
            500};
}

QUrl webAdresiYap(const QString& metin)
{
    const QUrl url(metin, QUrl::StrictMode);
    return url.isValid() && !url.host().isEmpty() ? url : QUrl();
}

} // namespace

altyapi::YerelApiBaglantilari UygulamaCekirdegi::yerelApiBaglantilari()
{
    altyapi::YerelApiBaglantilari b;
    b.uyap = portlar_.uyap;
    b.imza = portlar_.imza;
    b.uets = portlar_.uets;
    b.vatandas = portlar_.vatandas;
    b.rele = &rele_;
    b.hesapOzeti = [this] {
        return altyapi::HesapOzeti{belirtecVar(), *hesap ? (*hesap)->kullanici.eposta : std::nullopt};
    };
    b.bilesenDurumlari = [this] { return durumMerkezi_.bilesenler(); };
    b.webGirisKodu = [this] { return yerelWebGirisKodu(); };
    b.mcpOnayIste = [this](QString kimlik) { return yerelMcpOnayIste(std::move(kimlik)); };
    b.belirtecKaydet = [this](std::optional<QString> belirtec) {
        return kapsam_.yurut(iptalsiz(yerelBelirtecKaydet(std::move(belirtec))));
    };
    b.guncellemeGerekli = [this] { return *guncellemeGerekli; };
    b.anahtarlariBekle = [this] { return kasayiBekle(); };
    return b;
}

void UygulamaCekirdegi::panelGonderimiAyarla(decltype(altyapi::YerelApiBaglantilari::evrakGonder) gonder)
{
    altyapi::YerelApiBaglantilari b = yerelApiBaglantilari();
    b.evrakGonder = std::move(gonder);
    yerelApi_.baglantilariAyarla(std::move(b));
}

void UygulamaCekirdegi::hesapGerekli(const QString& ileti) const
{
    if (!belirtecVar())
        throw KovenarHatasi(HataKodlari::hesapYok, ileti, 409);
}

Gorev<WebGirisKodu> UygulamaCekirdegi::yerelWebGirisKodu()
{
    hesapGerekli(u"Kovenar uygulamasında hesabınızla giriş yapılmamış."_s);
    const auto kod = co_await hesapIstemcisi_.webGirisKodu();
    kapsam_.baslat(portlar_.bildirim.bildir(BildirimMetinleri::webGirisi()));
    co_return kod;
}

Gorev<void> UygulamaCekirdegi::yerelMcpOnayIste(QString kimlik)
{
    hesapGerekli(u"Kovenar uygulamasında hesabınızla giriş yapılmamış."_s);
    const auto belirtec = hesapIstemcisi_.belirtec();
    const McpOnayIstegi istek = co_await hesapIstemcisi_.mcpOnayIstegi(kimlik);
    if (hesapIstemcisi_.belirtec() == belirtec)
        olaylar_.yayinla(cekirdek_olayi::McpOnayIstendi{istek});
}

Gorev<void> UygulamaCekirdegi::yerelBelirtecKaydet(std::optional<QString> belirtec)
{
    if (!belirtec) {
        if (!co_await belirtecsizKal())
            throw belirtecKaldi();
        co_return;
    }
    // Asked before it is stored: from then on it opens all that this computer holds. Without an answer
    // everything stays as it is.
    const QString sahibi = co_await belirtecinSahibi(*belirtec);
    const auto eski = hesapIstemcisi_.belirtec();
    hesapIstemcisi_.belirteciKaydet(*belirtec);
    baskasiysaBirak(eski, sahibi);
    kapsam_.baslat(hesabiYenileIc());
}

// Only asked when somebody else is signed in, perhaps.
Gorev<QString> UygulamaCekirdegi::belirtecinSahibi(QString belirtec)
{
    const auto eski = hesapIstemcisi_.belirtec();
    if (!eski || eski == belirtec)
        co_return QString();
    if (!*kisi)
        co_await hesabiYenileIc();
    co_return (co_await hesapIstemcisi_.ben(belirtec)).kullanici.id;
}

// A token has taken the place of `eski`, or of none: what was opened with nobody signed in is anyone's.
void UygulamaCekirdegi::baskasiysaBirak(const std::optional<QString>& eski, const QString& kullaniciId)
{
    if (eski != hesapIstemcisi_.belirtec() && *kisi != kisiOzeti(kullaniciId))
        kapsam_.baslat(kisiyiBirak());
}

void UygulamaCekirdegi::kisiyiHatirla()
{
    const auto belirtec = hesapIstemcisi_.belirtec();
    if (*kisi || !belirtec)
        return;
    try {
        const auto metin = portlar_.kasa.metinOku(sonHesapKaydi);
        if (!metin)
            kayitsizBelirtec_ = belirtec;
        const auto kayit = JSONDegeri::ayristir(metin.value_or(QString()));
        if (SonHesap son; kayit && kesinOku(*kayit, son) && son.belirtec == kisiOzeti(*belirtec)) {
            sonHesap_ = son;
            kisi.ata(son.kisi);
        }
    } catch (const KovenarHatasi&) {
        // Then the server tells it.
    }
}

void UygulamaCekirdegi::kisiyiYaz(const HesapBilgisi& bilgi, const QString& belirtec)
{
    SonHesap yeni{kisiOzeti(bilgi.kullanici.id), kisiOzeti(belirtec), bilgi.kullanici.ozellikler.values()};
    yeni.ozellikler.sort();
    if (std::exchange(kayitsizBelirtec_, std::nullopt) == belirtec && sahipsizlerinSahibi)
        sahipsizlerinSahibi(yeni.kisi);
    kisi.ata(yeni.kisi);
    if (std::exchange(sonHesap_, yeni) == yeni)
        return;
    try {
        portlar_.kasa.sormadanYaz(jsonYap(yeni).veri(), sonHesapKaydi);
    } catch (const KovenarHatasi& hata) {
        portlar_.gunluk.uyari(u"hesap bilgisi saklanamadı: "_s + hata.description());
    }
}

Gorev<void> UygulamaCekirdegi::hesabiYenileIc()
{
    const auto belirtec = hesapIstemcisi_.belirtec();
    if (!belirtec) {
        // Who is signed in is not known before the keyring opens.
        if (kisiBelirsiz_)
            co_return;
        for (const auto bilesen : hesabaBagliBilesenler)
            durumMerkezi_.guncelle(bilesen, BaglantiDurumu::kapali, std::nullopt, true);
        co_return;
    }
    std::optional<HesapBilgisi> bilgi;
    bool kaldirildi = false;
    try {
        bilgi = co_await hesapIstemcisi_.ben();
    } catch (const KovenarHatasi& hata) {
        kaldirildi = hata.kod == HataKodlari::hesapIptal;
        if (!kaldirildi)
            portlar_.gunluk.uyari(u"hesap okunamadı: "_s + adsiz(hata.description()));
    }
    // Signed out or signed in anew meanwhile: this answer belongs to another session.
    if (hesapIstemcisi_.belirtec() != belirtec)
        co_return;
    if (kaldirildi)
        co_await cihazKaldirildiIsle();
    if (!bilgi)
        co_return;
    if (*kisi && *kisi != kisiOzeti(bilgi->kullanici.id))
        kapsam_.baslat(kisiyiBirak());
    else
        hesaptanGideniBitir(*bilgi);
    kisiyiYaz(*bilgi, *belirtec);
    ozelDurumBiterse(OzelDurum::Tur::baglantiKaldirildi);
    hesap.ata(bilgi);
    rele_.belirtecGecerli();
    if (hesapOkununca)
        hesapOkununca(*bilgi, *belirtec);
    bilesenleriGuncelle(*bilgi);
    guncellemeDenetle(*bilgi);
    co_await tarifYukleyici_.yukle(portlar_.uyap, belirtec, bilgi->kullanici.id, portlar_.saat.simdi());
}

void UygulamaCekirdegi::bilesenleriGuncelle(const HesapBilgisi& bilgi)
{
    durumMerkezi_.guncelle(Bilesen::hesap, BaglantiDurumu::bagli, bilgi.kullanici.eposta, false);
    const auto adlar = asistanAdlari(bilgi);
    durumMerkezi_.guncelle(Bilesen::asistanlar, adlar ? BaglantiDurumu::bagli : BaglantiDurumu::kapali, adlar,
                           false);
    durumMerkezi_.guncelle(Bilesen::esitleme, esitlemeDurumu(bilgi), std::nullopt, false);
}

void UygulamaCekirdegi::guncellemeDenetle(const HesapBilgisi& bilgi)
{
    const bool eski = SurumNumarasi::eskiMi(yapilandirma_.kimlik.surum, bilgi.enDusukSurum);
    guncellemeGerekli.ata(eski);
    if (eski && !*ozelDurum)
        ozelDurum.ata(OzelDurum{OzelDurum::Tur::guncellemeGerekli, *bilgi.enDusukSurum});
    else if (!eski)
        ozelDurumBiterse(OzelDurum::Tur::guncellemeGerekli);
}

Gorev<std::optional<HesapBilgisi>> UygulamaCekirdegi::oturumuUygula(std::optional<JSONDegeri> yanit)
{
    girisIptal();
    const auto eski = hesapIstemcisi_.belirtec();
    baskasiysaBirak(eski, hesapIstemcisi_.belirteciYanittanKaydet(yanit).kullanici.id);
    co_return co_await kapsam_.yurut(oturumAcildi());
}

Gorev<std::optional<HesapBilgisi>> UygulamaCekirdegi::oturumAcildi()
{
    try {
        portlar_.ayarlar.guncelle([](Ayarlar& a) { a.releBaskaCihazdaKapatildi = false; });
    } catch (const std::exception& hata) {
        portlar_.gunluk.uyari(u"röle ayarı saklanamadı: "_s + QString::fromUtf8(hata.what()));
    }
    ozelDurum.ata(std::nullopt);
    rele_.yenidenBaglan();
    co_await hesabiYenileIc();
    co_return *hesap;
}

Gorev<CihazBaglanmaIstegi> UygulamaCekirdegi::girisBaslat()
{
    girisIptal();
    bekleyenGiris_ = co_await hesapIstemcisi_.baglanmayiBaslat(yapilandirma_.cihazAd);
    co_return *bekleyenGiris_;
}

Gorev<std::optional<HesapBilgisi>> UygulamaCekirdegi::girisTamamla(std::optional<CihazBaglanmaIstegi> istek)
{
    const auto bekleyen = istek ? istek : bekleyenGiris_;
    if (!bekleyen)
        throw KovenarHatasi(u"GIRIS_YOK"_s, u"Önce giriş isteği başlatın."_s, 400);
    co_return co_await kapsam_.yurut(girisTamamlaIc(*bekleyen), &girisGorevi_);
}

Gorev<std::optional<HesapBilgisi>> UygulamaCekirdegi::girisTamamlaIc(CihazBaglanmaIstegi istek)
{
    const auto bitince = qScopeGuard([&] {
        // A sign-in that was started meanwhile keeps its own request.
        if (bekleyenGiris_ == istek)
            bekleyenGiris_.reset();
    });
    const auto eski = hesapIstemcisi_.belirtec();
    const BaglanmisCihaz cihaz = co_await cihazBaglanmasiniBekle(hesapIstemcisi_, portlar_.saat, istek);
    baskasiysaBirak(eski, cihaz.kullanici.id);
    co_return co_await oturumAcildi();
}

void UygulamaCekirdegi::girisIptal()
{
    std::exchange(girisGorevi_, {}).iptalEt();
    bekleyenGiris_.reset();
}

Gorev<void> UygulamaCekirdegi::cikisYapIc()
{
    girisIptal();
    // The server hears of it last: it may never answer.
    const auto belirtec = hesapIstemcisi_.belirtec();
    auto burada = kapsam_.yurut(belirtecsizKal());
    if (belirtec) {
        if (isleriBitsin)
            co_await isleriBitsin();
        co_await hesapIstemcisi_.cikis(*belirtec);
    }
    if (!co_await std::move(burada))
        throw belirtecKaldi();
}

Gorev<void> UygulamaCekirdegi::cikisYapildiIsle()
{
    co_await belirtecsizKal();
}

Gorev<void> UygulamaCekirdegi::cihazKaldirildiIsle()
{
    ozelDurum.ata(OzelDurum{OzelDurum::Tur::baglantiKaldirildi, {}});
    co_await belirtecsizKal(true);
}

Gorev<bool> UygulamaCekirdegi::belirtecsizKal(bool kaldirildi)
{
    auto oturumlar = kapsam_.yurut(kisiyiBirak(kaldirildi));
    const bool silindi = hesapIstemcisi_.belirteciSil();
    if (!silindi)
        portlar_.gunluk.uyari(u"cihaz belirteci kasadan silinemedi"_s);
    else
        kisiBelirsiz_ = false;
    // The server would refuse a token that has stayed, and this would begin again.
    if (!belirtecVar())
        rele_.yenidenBaglan();
    co_await std::move(oturumlar);
    co_return silindi;
}

// Everything begins before the first wait: the next person may come, or the program end, while a portal
// takes its time.
Gorev<void> UygulamaCekirdegi::kisiyiBirak(bool kaldirildi)
{
    kisi.ata(std::nullopt);
    hesap.ata(std::nullopt);
    for (const auto bilesen : hesabaBagliBilesenler) {
        if (kaldirildi && bilesen == Bilesen::hesap)
            durumMerkezi_.guncelle(bilesen, BaglantiDurumu::kopuk, u"Yeniden giriş yapın."_s, false);
        else
            durumMerkezi_.guncelle(bilesen, BaglantiDurumu::kapali, std::nullopt, true);
    }
    tarifYukleyici_.sifirla();
    if (kisiAyrilinca)
        kisiAyrilinca();

    co_await oturumlariBitir({});
}

// All begin before the first is awaited. The card's session is its remembered PIN.
Gorev<void> UygulamaCekirdegi::oturumlariBitir(std::set<Bilesen> kalanlar)
{
    std::vector<Gorev<void>> bitisler;
    const auto bitir = [&](Bilesen bilesen, auto* port, auto kapat) {
        if (port && !kalanlar.contains(bilesen))
            bitisler.push_back(kapsam_.yurut(iptalsiz((port->*kapat)())));
    };
    bitir(Bilesen::eimza, portlar_.imza, &ImzaPortu::kayitliPiniSil);
    bitir(Bilesen::uyapAvukat, portlar_.uyap, &UyapIstemciPortu::oturumuKapat);
    bitir(Bilesen::uets, portlar_.uets, &UetsPortu::oturumuKapat);
    bitir(Bilesen::uyapVatandas, portlar_.vatandas, &VatandasPortu::oturumuKapat);
    for (auto& bitis : bitisler)
        co_await std::move(bitis);
}

// Its kind may have changed, here or in the web panel, also while the program was closed: a session that has
// no page any more must not stay open. The person has stayed, and so has her PIN: every kind signs.
void UygulamaCekirdegi::hesaptanGideniBitir(const HesapBilgisi& yeni)
{
    if (!sonHesap_ || sonHesap_->kisi != kisiOzeti(yeni.kullanici.id))
        return;
    const QSet<QString> eski(sonHesap_->ozellikler.begin(), sonHesap_->ozellikler.end());
    const auto oncekiler = HesapOzellikleri::gorunurBilesenler(eski);
    auto kalanlar = HesapOzellikleri::gorunurBilesenler(yeni.kullanici.ozellikler);
    kalanlar.insert(Bilesen::eimza);
    if (std::ranges::includes(kalanlar, oncekiler))
        return;
    if (avukatlikBitince && oncekiler.contains(Bilesen::uyapAvukat) &&
        !kalanlar.contains(Bilesen::uyapAvukat))
        avukatlikBitince();
    kapsam_.baslat(oturumlariBitir(kalanlar));
}

Gorev<QUrl> UygulamaCekirdegi::webGirisAdresi(QString sonra)
{
    const auto kod = co_await webGirisKodu();
    const bool icYol = sonra.startsWith(u'/') && !sonra.startsWith("//"_L1);
    auto adres = webAdresiYap(ayarlar().webKoku + u"/uygulama/giris"_s);
    if (!adres.isValid())
        throw KovenarHatasi(u"AG_ADRES"_s, u"Web adresi geçersiz."_s, 500);
    adres.setQuery(sorguYaz({{u"kod"_s, kod.kod}, {u"sonra"_s, icYol ? sonra : u"/"_s}}));
    co_return adres;
}

Gorev<McpOnayIstegi> UygulamaCekirdegi::mcpOnayIstegiGetir(QString kimlik)
{
    hesapGerekli(u"Bağlantıyı onaylamak için önce Kovenar'da hesabınızla giriş yapın."_s);
    co_return co_await hesapIstemcisi_.mcpOnayIstegi(kimlik);
}

Gorev<void> UygulamaCekirdegi::mcpOnayYanitla(McpOnayIstegi istek, bool onay)
{
    co_await hesapIstemcisi_.mcpOnayKarari(istek.id, onay,
                                           onay ? std::optional(istek.kvkkSurum) : std::nullopt);
    if (onay)
        co_await hesabiYenile();
}

QUrl UygulamaCekirdegi::webAdresi() const
{
    const auto hesaptan = *hesap ? (*hesap)->webAdresi : std::nullopt;
    const auto adres = webAdresiYap(hesaptan.value_or(ayarlar().webKoku));
    return adres.isValid() ? adres : QUrl(Ayarlar::varsayilanWebKoku);
}

QUrl UygulamaCekirdegi::mcpAdresi() const
{
    const auto hesaptan = *hesap ? (*hesap)->mcpAdresi : std::nullopt;
    const auto adres = webAdresiYap(hesaptan.value_or(ayarlar().apiKokuDuzgun() + u"/mcp"_s));
    return adres.isValid() ? adres : QUrl(Ayarlar::varsayilanApiKoku + u"/mcp"_s);
}

} // namespace kovenar::hizmet
