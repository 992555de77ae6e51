/*
 * Takes one WebSocket through opening, greeting, heartbeat, loss and retry. baglan starts an
 * attempt when the settings, token and address allow it, and soketKur gives the new socket a
 * generation number. The handlers for opening, text and loss compare that number with nesil_ and
 * drop what is out of date. Losses meet in baglantiKoptu, which lets the socket go and then either
 * plans another baglan through bekle_ or settles in a closed state. Requests go to the two
 * handlers, and state changes are published through olaylar_.
 */
#include "KovenarAltyapi/Rele/ReleIstemcisi.h"

#include "KovenarAlan/Ayarlar.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"
#include "KovenarTemel/Http/SistemVekili.h"
#include "KovenarTemel/KapiGunlugu.h"

#include <QHostAddress>
#include <QNetworkRequest>
#include <QRandomGenerator>
#include <QTimer>
#include <QWebSocket>

#include <algorithm>

namespace kovenar::altyapi {

ReleIstemcisi::ReleIstemcisi(AyarlarPortu& ayarlar, UygulamaKimligi kimlik, ReleIstekIsleyicisi& isleyici,
                             ReleOrtakIsleyicisi& ortakIsleyici, BelirtecKaynagi belirtecKaynagi,
                             SaatPortu& saat, GunlukPortu& gunluk)
    : ayarlar_(ayarlar)
    , kimlik_(std::move(kimlik))
    , isleyici_(isleyici)
    , ortakIsleyici_(ortakIsleyici)
    , belirtecKaynagi_(std::move(belirtecKaynagi))
    , saat_(saat)
    , gunluk_(gunluk)
    , sonSes_(saat.simdi())
{}

// Cuts the signals that would call back into this object. A socket still closing is a child of
// soketler_ and is deleted along with it.
ReleIstemcisi::~ReleIstemcisi()
{
    soketiBirak();
}

void ReleIstemcisi::baslat()
{
    // Must be set before baglan, which otherwise reports the relay as off and opens nothing.
    calisiyor_ = true;
    deneme_ = retler_ = 0;
    // A takeover by another computer is remembered across restarts. baglan itself does not look at
    // this flag, so yenidenBaglan, acikAyarla and ac can still connect, and baglandi then clears
    // it.
    if (ayarlar_.oku().releBaskaCihazdaKapatildi)
        durumaGec(ReleDurumu::kapatildi, u"Başka bir bilgisayarda açıldı"_s);
    else
        baglan();
}

void ReleIstemcisi::durdur()
{
    calisiyor_ = false;
    kapat();
    durumaGec(ReleDurumu::kapali, std::nullopt);
}

ReleDurumOzeti ReleIstemcisi::acikAyarla(bool acik)
{
    // Written first, because baglan reads the setting back from ayarlar_.
    ayarYaz([acik](Ayarlar& a) { a.releAcik = acik; });
    kapat();
    deneme_ = retler_ = 0;
    neden_.reset();
    if (acik && calisiyor_)
        baglan();
    else
        durumaGec(ReleDurumu::kapali, std::nullopt);
    return durum();
}

void ReleIstemcisi::yenidenBaglan()
{
    kapat();
    deneme_ = retler_ = 0;
    neden_.reset();
    baglan();
}

void ReleIstemcisi::ac()
{
    ayarYaz([](Ayarlar& a) { a.releAcik = true; });
    yenidenBaglan();
}

void ReleIstemcisi::belirtecGecerli()
{
    // The waits double from 1 s: 1, 2, 4 and so on up to 1024 s, where the exponent stops at 10. A
    // planned attempt is left alone, so frequent calls do not push it back. retler_ survives a
    // further refusal, which is what makes the waits grow.
    if (durum_ == ReleDurumu::reddedildi && !sonrakiDeneme_)
        sonraBaglan(std::chrono::seconds(1 << std::min(retler_++, 10)));
}

// A setting that cannot be saved is logged and does not stop the caller; the relay goes on with
// whatever ayarlar_ returns next.
void ReleIstemcisi::ayarYaz(const std::function<void(Ayarlar&)>& degisiklik)
{
    try {
        ayarlar_.guncelle(degisiklik);
    } catch (const std::exception& hata) {
        gunluk_.uyari(u"röle ayarı saklanamadı: %1"_s.arg(QString::fromUtf8(hata.what())));
    }
}

ReleDurumOzeti ReleIstemcisi::durumOzeti(qint64 aktifIstek) const
{
    const auto ayarlar = ayarlar_.oku();
    const auto sunucu = QUrl(ayarlar.apiKoku).host();
    return {ayarlar.releAcik,
            durum_,
            neden_,
            sunucu.isEmpty() ? std::nullopt : std::optional(sunucu),
            belirtecKaynagi_().has_value(),
            aktifIstek,
            sonBaglanti_,
            sonrakiDeneme_};
}

void ReleIstemcisi::durumaGec(ReleDurumu durum, std::optional<QString> neden)
{
    durum_ = durum;
    neden_ = std::move(neden);
    yayinla();
}

void ReleIstemcisi::yayinla()
{
    // Published summaries carry 0 as the number of running requests; the live number comes from
    // durum().
    olaylar_.yaz(rele_olayi::Durum{durumOzeti(0)});
}

void ReleIstemcisi::baglan()
{
    bekle_.iptal();
    sonrakiDeneme_.reset();
    const auto ayarlar = ayarlar_.oku();
    if (!calisiyor_ || !ayarlar.releAcik)
        return durumaGec(ReleDurumu::kapali, std::nullopt);
    // soket_ stays null until soketiAc has found the proxy, so this test covers only a socket that
    // has already been made.
    if (soket_)
        return;
    const auto belirtec = belirtecKaynagi_();
    if (!belirtec)
        return durumaGec(ReleDurumu::belirtecYok, std::nullopt);
    const auto adres = ReleSabitleri::adres(ayarlar.apiKokuDuzgun());
    if (!adres)
        return durumaGec(ReleDurumu::reddedildi, u"sunucu adresi geçersiz"_s);
    durumaGec(ReleDurumu::baglaniyor, std::nullopt);
    // kalp_ holds the opening task first and the heartbeat later. The swap in baglandi has to end
    // this task, or its last line would report a working connection as lost.
    kalp_.degistir(soketiAc(*adres, *belirtec));
}

Gorev<void> ReleIstemcisi::soketiAc(QUrl adres, QString belirtec)
{
    // Left to itself the socket looks it up in this thread, for as long as that takes.
    const auto vekil = co_await sistemVekili(ayarlar_.oku().apiKokuDuzgun());
    const auto nesil = soketKur(adres, belirtec, vekil);
    // The socket gives each of the server's addresses 30 s, and a dead IPv6 comes first.
    int tur = 0;
    // Looks every 15 s whether the socket has reached a peer, for five rounds or 75 s at most. The
    // first look that finds a peer also ends the wait: with a peer reached after 40 s, the look at
    // 45 s ends it, and the handshake must be done by then.
    do
        co_await saat_.bekle(ReleSabitleri::baglantiZamanAsimi);
    while (soket_->peerAddress().isNull() && ++tur < ReleSabitleri::enCokBaglanmaTuru);
    baglantiKoptu(nesil, std::nullopt);
}

quint64 ReleIstemcisi::soketKur(const QUrl& adres, const QString& belirtec, const QNetworkProxy& vekil)
{
    soket_ = new QWebSocket(QString(), QWebSocketProtocol::VersionLatest, &soketler_);
    soket_->setMaxAllowedIncomingMessageSize(ReleSabitleri::mesajSiniri);
    soket_->setMaxAllowedIncomingFrameSize(ReleSabitleri::mesajSiniri);
    soket_->setProxy(vekil);
    // A close frame kept from the previous socket would make baglantiKoptu judge this one by the
    // old reason.
    sunucuKapatti_.reset();
    // The handlers below capture this number by value, so each keeps the generation of its own
    // socket.
    const auto nesil = ++nesil_;
    QObject::connect(soket_, &QWebSocket::connected, soket_, [this, nesil] { baglandi(nesil); });
    QObject::connect(soket_, &QWebSocket::textMessageReceived, soket_,
                     [this, nesil](const QString& metin) { metinGeldi(nesil, metin); });
    // Binary messages count only as a sign of life; their content is not read.
    QObject::connect(soket_, &QWebSocket::binaryMessageReceived, soket_, [this] { sonSes_ = saat_.simdi(); });
    QObject::connect(soket_, &QWebSocket::disconnected, soket_, [this, nesil, soket = soket_] {
        baglantiKoptu(nesil, ReleSabitleri::acilisDurumu(soket->errorString()));
    });

    // A server that refuses the opening need not hang up.
    QObject::connect(soket_, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), soket_,
                     [this, nesil, soket = soket_] {
                         kapidaOlan(u"röle "_s + kapiAdresi(soket->requestUrl().toString()),
                                    soket->errorString());
                         // Only a refusal with an HTTP status is treated as a loss here. Other
                         // errors are left to the disconnected signal or to the time limit in
                         // soketiAc.
                         if (const auto durum = ReleSabitleri::acilisDurumu(soket->errorString()))
                             baglantiKoptu(nesil, durum);
                     });

    QNetworkRequest istek(adres);
    istek.setRawHeader("authorization", "Bearer " + belirtec.toUtf8());
    istek.setRawHeader("x-arac-surum", kimlik_.surum.toUtf8());
    istek.setRawHeader("x-arac-marka", "kovenar");
    soket_->open(istek);
    return nesil;
}

void ReleIstemcisi::baglandi(quint64 nesil)
{
    if (nesil != nesil_)
        return;
    kapidaOlan(u"röle "_s + kapiAdresi(soket_->requestUrl().toString()), u"bağlandı"_s);
    soket_->sendTextMessage(
        QString::fromUtf8(cerceveYaz(cerceve::Merhaba{kimlik_.surum, kimlik_.platform, kimlik_.uygulama})));
    // By whichever road it came back, the relay is this computer's again.
    if (ayarlar_.oku().releBaskaCihazdaKapatildi)
        ayarYaz([](Ayarlar& a) { a.releBaskaCihazdaKapatildi = false; });
    // Reset on a real opening and not in baglan, since otherwise each automatic attempt would
    // start again from the shortest wait.
    deneme_ = retler_ = 0;
    sonBaglanti_ = sonSes_ = saat_.simdi();
    durumaGec(ReleDurumu::bagli, std::nullopt);
    olaylar_.yaz(rele_olayi::Ani::baglandi);
    kalp_.degistir(kalpAtisi(nesil));
}

// Looks every 25 s. If the last sound came at 0 s, the look at 50 s still sends a ping and the one
// at 75 s gives the line up. A dead line is therefore noticed 55 to 80 s after its last sound.
Gorev<void> ReleIstemcisi::kalpAtisi(quint64 nesil)
{
    while (true) {
        co_await saat_.bekle(ReleSabitleri::kalpAraligi);
        if (saat_.simdi() - sonSes_ > std::chrono::milliseconds(ReleSabitleri::sessizlikSiniri)) {
            gunluk_.uyari(u"röle: 55 sn sessizlik, bağlantı yenileniyor"_s);
            soket_->close(QWebSocketProtocol::CloseCodeGoingAway);
            // A dead line never answers the closing handshake.
            baglantiKoptu(nesil, std::nullopt);
            co_return;
        }
        soket_->sendTextMessage(QString::fromUtf8(cerceveYaz(cerceve::Ping{})));
    }
}

void ReleIstemcisi::metinGeldi(quint64 nesil, const QString& metin)
{
    if (nesil != nesil_)
        return;
    // Any text counts as a sign of life, even one that cannot be decoded. That is all a pong is
    // needed for, so cerceveIsle has no branch for it.
    sonSes_ = saat_.simdi();
    if (const auto cerceve = cerceveCoz(metin))
        cerceveIsle(*cerceve);
}

void ReleIstemcisi::cerceveIsle(const GelenCerceve& gelen)
{
    if (const auto* istek = std::get_if<cerceve::Istek>(&gelen)) {
        yanitla(isleyici_.isle(istek->veri));
    } else if (const auto* ortak = std::get_if<cerceve::Ortak>(&gelen)) {
        yanitla(ortakIsleyici_.isle(ortak->veri));
    } else if (const auto* kapat = std::get_if<cerceve::Kapat>(&gelen)) {
        // Stored before the socket closes, because baglantiKoptu reads it to tell an ordered close
        // from a lost line.
        sunucuKapatti_ = *kapat;
        soket_->close(QWebSocketProtocol::CloseCodeNormal, u"kapat"_s);
    } else if (std::holds_alternative<cerceve::Ping>(gelen)) {
        soket_->sendTextMessage(QString::fromUtf8(cerceveYaz(cerceve::Pong{})));
    }
}

void ReleIstemcisi::yanitla(Gorev<std::optional<GidenCerceve>> is)
{
    // Each request becomes a task of its own, so a slow one does not hold up the reading of
    // further frames. The socket is passed as a QPointer, which turns null when the socket is
    // deleted.
    istekler_.baslat(yanitiGonder(std::move(is), soket_));
}

// The answer goes out on the socket that carried the request, or nowhere.
Gorev<void> ReleIstemcisi::yanitiGonder(Gorev<std::optional<GidenCerceve>> is, QPointer<QWebSocket> soket)
{
    const auto yanit = co_await std::move(is);
    if (yanit && soket && soket->isValid())
        soket->sendTextMessage(QString::fromUtf8(cerceveYaz(*yanit)));
}

// One loss can be reported several times: by the error signal, by disconnected and by a timer. The
// first report raises nesil_ through soketiBirak, and the later ones stop at the comparison.
void ReleIstemcisi::baglantiKoptu(quint64 nesil, std::optional<int> httpDurumu)
{
    if (nesil != nesil_)
        return;
    soketiBirak();
    const auto neden = sunucuKapatti_ ? std::optional(sunucuKapatti_->neden) : std::nullopt;
    const bool yenidenDene = calisiyor_ && ayarlar_.oku().releAcik;
    switch (ReleSabitleri::kapanisDurumu(httpDurumu, sunucuKapatti_.has_value(), neden, yenidenDene)) {
    case ReleDurumu::reddedildi:
        // The status is present here, since kapanisDurumu returns reddedildi only for 401 and 403.
        // No retry is planned; belirtecGecerli may start one.
        durumaGec(ReleDurumu::reddedildi,
                  u"cihaz belirteci kabul edilmedi (%1). Yeniden giriş yapın."_s.arg(*httpDurumu));
        olaylar_.yaz(rele_olayi::Ani::belirtecReddedildi);
        break;
    case ReleDurumu::kapatildi:
        // The reason is present too: kapatildi is returned only when a close frame was received.
        kapanisiIsle(*neden);
        break;
    case ReleDurumu::bekliyor:
        sonrakiBekleme();
        break;
    default:
        durumaGec(ReleDurumu::kapali, std::nullopt);
    }
}

// Signing out and removal are only announced. Any other final close counts as a takeover and is
// stored, so that the next baslat stays closed.
void ReleIstemcisi::kapanisiIsle(const QString& neden)
{
    const auto kod = sunucuKapatti_->kod;
    durumaGec(ReleDurumu::kapatildi, neden);
    if (kod == KapatKodu::cikis)
        return olaylar_.yaz(rele_olayi::Ani::cikisYapildi);
    if (ReleSabitleri::cihazKaldirildiMi(kod, neden))
        return olaylar_.yaz(rele_olayi::Ani::cihazKaldirildi);
    ayarYaz([](Ayarlar& a) { a.releBaskaCihazdaKapatildi = true; });
    olaylar_.yaz(rele_olayi::Ani::baskaBilgisayardaAcildi);
}

void ReleIstemcisi::sonrakiBekleme()
{
    // Planned before publishing, so that the summary already holds the time of the next attempt.
    // durum_ is then set directly instead of through durumaGec, which would replace the last
    // reason in neden_.
    sonraBaglan(std::chrono::seconds(
        ReleSabitleri::bekleme(deneme_++, QRandomGenerator::global()->generateDouble())));
    durum_ = ReleDurumu::bekliyor;
    yayinla();
}

void ReleIstemcisi::sonraBaglan(std::chrono::seconds sure)
{
    sonrakiDeneme_ = saat_.simdi() + sure;
    bekle_.degistir(bekleyipBaglan(std::chrono::milliseconds(sure).count()));
}

Gorev<void> ReleIstemcisi::bekleyipBaglan(qint64 ms)
{
    co_await saat_.uykudaDaBekle(ms);
    baglan();
}

void ReleIstemcisi::kapat()
{
    bekle_.iptal();
    sonrakiDeneme_.reset();
    // Closing may signal at once, and must not count as a lost line.
    ++nesil_;
    if (soket_)
        soket_->close(QWebSocketProtocol::CloseCodeNormal, u"kapat"_s);
    // Raises nesil_ a second time, which does no harm: generations are only compared for equality,
    // and gaps do not matter.
    soketiBirak();
}

void ReleIstemcisi::soketiBirak()
{
    ++nesil_;
    kalp_.iptal();
    // soket_ is null from here on, so baglan can open a new socket while the old one is still
    // closing.
    if (auto* soket = std::exchange(soket_, nullptr)) {
        // Its closing frame still goes out.
        soket->disconnect();
        // Whichever comes first deletes the socket. One that is already disconnected will not
        // signal again, and the timer takes care of it. The timer is bound to the socket and does
        // not fire once that is gone.
        QObject::connect(soket, &QWebSocket::disconnected, soket, &QObject::deleteLater);
        QTimer::singleShot(3'000, soket, &QObject::deleteLater);
    }
    // Calls still running lose the socket that would carry their answers, so they are cancelled
    // with it.
    isleyici_.tumunuIptalEt();
    ortakIsleyici_.tumunuIptalEt();
}

} // namespace kovenar::altyapi
