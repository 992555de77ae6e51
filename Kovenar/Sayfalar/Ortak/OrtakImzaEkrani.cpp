/*
 * Shows the shared signature page as a header with tabs, a column of notices and one body, or a
 * closed notice when the account has no UYAP. hesabaUy follows the account and starts or cancels
 * the polling task, which asks the model to refresh. The model's degisti signal then leads to
 * goster, which passes each region its key and a builder. Clicks go the other way, straight to the
 * model, and come back through the same signal.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakImzaEkrani.h"

#include "Kovenar/Sayfalar/Ortak/IstasyonBolumleri.h"
#include "Kovenar/Sayfalar/Ortak/IstemciKarti.h"
#include "Kovenar/Sayfalar/Ortak/KayitTablosu.h"
#include "Kovenar/Sayfalar/Ortak/KurulumBolumu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"
#include "Kovenar/Sayfalar/Ortak/OrtakYetkiGorunumleri.h"
#include "Kovenar/Sayfalar/Ortak/SiraKarti.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"

namespace kovenar::arayuz {

namespace {

const QString sayfaAdi = u"Ortak e-İmza"_s;

// These warnings concern the computer tab alone. A failed read comes first, since there is then no
// state to judge the encrypted storage by.
QStringList uyarilar(const OrtakImzaHali& hal)
{
    if (hal.sekme != OrtakSekme::bilgisayar)
        return {};
    if (hal.modulHatasi)
        return {*hal.modulHatasi};
    if (hal.durum && hal.durum->kullanilabilir == false)
        return {u"Bu bilgisayarda şifreli saklama kullanılamıyor; ortak e-imza açılamaz."_s};
    return {};
}

} // namespace

// sayfa_ is built out of ust_, notlar_ and icerik_. Members are initialised in the order the class
// declares them, so those three must stay declared before it.
OrtakImzaEkrani::OrtakImzaEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , model_(ortam.modeller.al<OrtakImzaModeli>(
          ortam.kaynakDeposu.servisler(), ortam.saat,
          [&rozet = ortam.ortakYetkiRozeti](int sayi) { rozet.bekleyenAyarla(sayi); }))
    , ust_(new Bolge)
    , notlar_(new Bolge)
    , icerik_(new Bolge)
    , sayfa_(kutu(dikey(0, {ust_, pay(ekranGovdesi(760, {dikey(16, {notlar_, icerik_})}))})))
    , kapali_(kapaliBolumGorunumu(sayfaAdi))
{
    setLayout(dikey(0, {pay(sayfa_), pay(kapali_)}));
    connect(&model_, &OrtakImzaModeli::degisti, this, &OrtakImzaEkrani::goster);
    connect(&ortam.kaynakDeposu, &KaynakDeposu::degisti, this, &OrtakImzaEkrani::hesabaUy);
    hesabaUy();
}

void OrtakImzaEkrani::hesabaUy()
{
    const bool acik = ortam_.kaynakDeposu.hesap().uyapVar();
    sayfa_->setVisible(acik);
    kapali_->setVisible(!acik);
    // Without UYAP access the polling is cancelled, and goster is not needed for a hidden page.
    if (!acik)
        return izleyici_.iptal();
    // This slot runs on every change of the repository; the check keeps a running loop instead of
    // restarting it with a fresh first read each time.
    if (!izleyici_.dolu())
        izleyici_.degistir(izle());
    goster();
}

Gorev<void> OrtakImzaEkrani::izle()
{
    // Not behind the first read: a station that does not answer holds that up.
    model_.yetki.yukle();
    co_await model_.yenile();
    // The loop has no end of its own and runs until izleyici_ cancels it. The wait starts only
    // after the previous refresh is done, so two reads of this loop do not overlap. An inactive
    // window skips the read but keeps the rhythm.
    for (;;) {
        co_await ortam_.saat.bekle(4'000);
        if (isActiveWindow())
            co_await model_.yenile();
    }
}

void OrtakImzaEkrani::goster()
{
    const auto& hal = model_.durum();
    QStringList basliklar;
    for (const auto sekme : model_.sekmeler())
        basliklar << model_.sekmeBasligi(sekme);
    ust_->goster(std::tuple(basliklar, ortam_.kaynakDeposu.hesap().uyapEtiketi()),
                 [&] { return ustBilgi(basliklar); });
    // This has to follow the header's update, because ustBilgi replaces sekmeler_. The strip is
    // built with index 0 selected, and the real tab is set here.
    if (sekmeler_)
        sekmeler_->sec(int(model_.sekmeler().indexOf(hal.sekme)));
    notlar_->goster(std::tuple(hal.mesaj, uyarilar(hal)), [this] { return notlar(); });
    notlar_->setVisible(hal.mesaj || !uyarilar(hal).isEmpty());
    // Only the kind of content is handed over, not the state behind it. A view that shows changing
    // data must therefore connect to the model itself, as kayitlarKarti does.
    icerik_->goster(secilenIcerik(), [this] { return dikey(0, {icerik(secilenIcerik())}); });
}

QLayout* OrtakImzaEkrani::ustBilgi(const QStringList& basliklar)
{
    // The list is captured by value, so an index means the tab this strip was built with, even if
    // the model's list has changed since. With computer, queue and permissions, index 2 is
    // permissions.
    const auto sec = [this, sekmeler = model_.sekmeler()](int sira) { model_.sekmeSec(sekmeler[sira]); };
    // A single tab needs no strip. sekmeler_ is then null, which goster checks before selecting.
    sekmeler_ = basliklar.size() < 2 ? nullptr : secimSeridi(sayfaAdi, basliklar, 0, sec);
    return dikey(
        0, {ikinciBaslik(ortam_.kaynakDeposu.hesap().uyapEtiketi(), sayfaAdi,
                         u"Tek e-imza kartını bürodaki birden çok bilgisayardan kullanın."_s, sekmeler_)});
}

QLayout* OrtakImzaEkrani::notlar()
{
    auto* sutun = dikey(8, {});
    if (const auto& mesaj = model_.durum().mesaj) {
        ekle(sutun, notKutusu(mesaj->tamam ? NotKutusu::Tur::tamam : NotKutusu::Tur::hata, mesaj->metin,
                              [this] { model_.mesajiKapat(); }));
        // This one failure is settled on the account page, so the notice gets a link that leads
        // there.
        if (mesaj->kod == OrtakImzaMetinleri::yetkiOnayBekliyorKodu())
            ekle(sutun, kucukDugme(u"Hesabım → Ortak e-İmza yetkileri"_s, {}, DugmeTuru::baglanti, true,
                                   [this] { ortam_.model.secilenSayfa.ata(Sayfa::hesabim); }));
    }
    for (const QString& uyari : uyarilar(model_.durum()))
        ekle(sutun, notKutusu(NotKutusu::Tur::uyari, uyari));
    return sutun;
}

// Three tabs map directly to their content; the computer tab depends on the state. No state means
// loading, or nothing once a read has failed, because the notices already tell the error. A mode
// that arrives without its station or client details also gives nothing.
OrtakImzaEkrani::Icerik OrtakImzaEkrani::secilenIcerik() const
{
    const auto& hal = model_.durum();
    switch (hal.sekme) {
    case OrtakSekme::sira:
        return Icerik::sira;
    case OrtakSekme::yetkiler:
        return Icerik::yetkiler;
    case OrtakSekme::kayitlar:
        return Icerik::kayitlar;
    case OrtakSekme::bilgisayar:
        break;
    }
    if (!hal.durum)
        return hal.modulHatasi ? Icerik::yok : Icerik::yukleniyor;
    if (hal.durum->mod == OrtakDurum::Mod::kapali)
        return Icerik::kurulum;
    return model_.istasyon() ? Icerik::istasyon : model_.istemci() ? Icerik::istemci : Icerik::yok;
}

Oge OrtakImzaEkrani::icerik(Icerik hangisi)
{
    switch (hangisi) {
    case Icerik::yukleniyor:
        return yukleniyorSatiri(u"Yükleniyor…"_s);
    case Icerik::kurulum:
        return new KurulumBolumu(model_);
    case Icerik::istasyon:
        return new IstasyonBolumleri(ortam_, model_);
    case Icerik::istemci:
        return new IstemciKarti(model_);
    case Icerik::sira:
        return new SiraKarti(model_);
    case Icerik::yetkiler:
        return bolumKarti(u"person.badge.shield.checkmark"_s, u"E-imzamı kimler kullanabilir"_s, {},
                          ortakYetkiGorunumleri(model_.yetki));
    case Icerik::kayitlar:
        return kayitlarKarti();
    case Icerik::yok:
        break;
    }
    return nullptr;
}

QWidget* OrtakImzaEkrani::kayitlarKarti()
{
    auto* bolge = genis(new Bolge);
    const auto doldur = [bolge, &model = model_] {
        const auto& hal = model.durum();
        // Rows not yet asked for and an empty answer differ: the first shows just the button, the
        // second says that there are no records.
        bolge->goster(std::tuple(hal.kayitlar, hal.mesgul), [&] {
            return dikey(12, {kucukDugme(u"Kayıtları göster"_s, u"arrow.clockwise"_s, DugmeTuru::duz,
                                         !hal.mesgul, [&model] { model.kayitlariYukle(); }),
                              !hal.kayitlar             ? Oge(nullptr)
                              : hal.kayitlar->isEmpty() ? Oge(aciklama(u"Kayıt yok."_s))
                                                        : new KayitTablosu(*hal.kayitlar)});
        });
    };
    doldur();
    // bolge is the context object, so the connection ends with it. The lambda holds bolge and the
    // model but not the page, and cannot run on a region that is gone.
    connect(&model_, &OrtakImzaModeli::degisti, bolge, doldur);
    return bolumKarti(
        u"clock.arrow.circlepath"_s, u"İşlem kayıtları"_s,
        u"Bu e-imzayla uzaktan yapılan imza, gönderim ve UYAP açılışları: kim, hangi bilgisayardan, "
        u"ne zaman. Evrak içeriği kaydedilmez. “Belirsiz” = işlem sırasında Kovenar kapandı ya da UYAP "
        u"işlemi doğrulamadı; sonucu UYAP'tan kontrol edin."_s,
        dikey(0, {bolge}));
}

} // namespace kovenar::arayuz
