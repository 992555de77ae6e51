/*
 * Serves HTTP connections on the sockets' thread and passes requests to the server object on the
 * main thread. Bytes go from the socket into a buffer and through the parser; a finished request
 * travels over through anada(), and its answer comes back through burada(). A connection handles
 * one request at a time and leaves later bytes unread until the answer is out. The two threads
 * share only the job boxes and refer to a connection by its number, since it may be gone when a
 * job runs.
 */
#include "KovenarTemel/HTTPBaglantisi.h"

#include "KovenarTemel/Metin.h"

#include <QNetworkProxy>

#include <sys/socket.h>

namespace kovenar::http_ic {

namespace {

// While a request waits for its answer the next ones wait in the socket, up to this much.
constexpr qint64 okumaTamponu = 256 * 1024;
// How long a refused body is still read, so that its sender gets to see the answer.
constexpr std::chrono::seconds bosaltmaSiniri{10};

// An IPv4 caller on an IPv6 socket is written as plain IPv4, and the scope is cut off, so
// fe80::1%eth0 becomes fe80::1. One caller thus has one spelling.
QString adresMetni(const QHostAddress& adres)
{
    bool dort = false;
    const quint32 v4 = adres.toIPv4Address(&dort);
    if (dort)
        return QHostAddress(v4).toString();
    QHostAddress yalin(adres);
    yalin.setScopeId({});
    return yalin.toString();
}

// For these statuses yaz() writes neither a body nor a content-length.
bool govdesiz(int durum)
{
    return durum < 200 || durum == 204 || durum == 304;
}

} // namespace

HTTPBaglantisi::HTTPBaglantisi(SoketDongusu& dongu, quint64 kimlik, qintptr soket)
    : dongu_(dongu)
    , kimlik_(kimlik)
    , soket_(new QTcpSocket(&dongu))
    , ayristirici_(dongu.ayar().baslikSiniri, dongu.ayar().enCokBaslik)
    , sonAn_(Saat::now())
{
    soket_->setReadBufferSize(okumaTamponu);
    soket_->setSocketDescriptor(soket);
    soket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    uzakAdres_ = adresMetni(soket_->peerAddress());
    QObject::connect(soket_, &QTcpSocket::readyRead, soket_, [this] { veriGeldi(); });
    QObject::connect(soket_, &QTcpSocket::disconnected, soket_, [this] { ayrildi(); });
}

HTTPBaglantisi::~HTTPBaglantisi()
{
    // The signals are cut first, because abort() emits disconnected and would call ayrildi() on a
    // half destroyed object.
    soket_->disconnect();
    soket_->abort();
    soket_->deleteLater();
}

// In the two waiting states the bytes stay in the socket. No new readyRead is certain to come for
// them, so govdeyeGec() and siradakineGec() call oku() themselves.
void HTTPBaglantisi::veriGeldi()
{
    if (durum_ == Durum::kapaniyor)
        soket_->skip(soket_->bytesAvailable());
    else if (durum_ == Durum::okuyor)
        oku();
}

void HTTPBaglantisi::oku()
{
    if (soket_->bytesAvailable() > 0) {
        birikim_ += soket_->readAll();
        // The time moves on with the first bytes after a pause and with bytes of the body, but not
        // with further bytes of the head. A head that trickles in therefore has to be complete
        // within one limit.
        if (bosta_ || ayristirici_.baslikOkundu())
            sonAn_ = Saat::now();
        bosta_ = false;
    }
    // The handlers end this loop by changing the state. After a head that needs no check the state
    // stays okuyor, and the next round goes on with the body.
    while (durum_ == Durum::okuyor) {
        switch (ayristirici_.oku(birikim_)) {
        case HTTPAyristirici::Durum::eksik:
            return;
        case HTTPAyristirici::Durum::baslikTamam:
            baslikTamam();
            break;
        case HTTPAyristirici::Durum::tamam:
            teslimEt();
            break;
        case HTTPAyristirici::Durum::bozuk:
            yanitla(dongu_.ayar().redYaniti(ayristirici_.hataDurumu()));
            break;
        }
    }
}

void HTTPBaglantisi::baslikTamam()
{
    HTTPIstegi istek = ayristirici_.istek();
    // Remembered here because the answer is written after the request has been handed over.
    yalnizBaslik_ = istek.yontem == "HEAD"_L1;
    ayristirici_.govdeSiniri(dongu_.ayar().govdeSiniri(istek));
    if (!dongu_.ayar().onDenetim) {
        govdeyeGec();
        return;
    }
    // Set before the hand-over, so that oku() stops here and the body waits for the verdict.
    durum_ = Durum::denetleniyor;
    istek.uzakAdres = uzakAdres_;
    dongu_.baslikGeldi(kimlik_, std::move(istek));
}

void HTTPBaglantisi::govdeyeGec()
{
    // The old state tells who called. From baslikTamam() the loop in oku() is still running and
    // goes on by itself; after a check nothing is running, so oku() has to be started again.
    const bool denetlendi = std::exchange(durum_, Durum::okuyor) == Durum::denetleniyor;
    // The time spent on the check must not count against the sender.
    sonAn_ = Saat::now();
    if (ayristirici_.devamBekliyor())
        soket_->write("HTTP/1.1 100 Continue\r\n\r\n");
    if (denetlendi)
        oku();
}

void HTTPBaglantisi::teslimEt()
{
    durum_ = Durum::bekliyor;
    HTTPIstegi istek = ayristirici_.istegiAl();
    istek.uzakAdres = uzakAdres_;
    dongu_.istekGeldi(kimlik_, std::move(istek));
}

void HTTPBaglantisi::ayrildi()
{
    // A request whose head is complete is delivered even if the caller leaves during the body.
    // teslimEt() changes the state to bekliyor, so the departure is reported too, behind the
    // request in the same box.
    if (durum_ == Durum::okuyor && ayristirici_.baslikOkundu())
        teslimEt();
    dongu_.ayrildi(kimlik_, durum_ == Durum::bekliyor || durum_ == Durum::denetleniyor);
}

void HTTPBaglantisi::yanitla(const HTTPYaniti& yanit)
{
    // The connection can be used again only when the whole request was read without an error;
    // otherwise the rest of a body would be taken for the next head. An answer given before the
    // body is complete therefore ends in bosaltarakKapat().
    const bool hepsiOkundu = ayristirici_.govdeTamOkundu() && ayristirici_.hataDurumu() == 0;
    const bool surer = hepsiOkundu && ayristirici_.baglantiSurer() &&
                       yanit.basliklar.value(u"connection"_s).compare("close"_L1, Qt::CaseInsensitive) != 0;
    gonder(yaz(yanit, surer));
    if (surer)
        siradakineGec();
    else if (hepsiOkundu)
        soket_->disconnectFromHost();
    else
        bosaltarakKapat();
}

void HTTPBaglantisi::gonder(const QByteArray& ileti)
{
    // QTcpSocket makes a notifier for every write, which costs more than the write itself.
    ssize_t giden = 0;
    // Sent directly only when Qt holds nothing back, or these bytes would overtake older ones. If
    // the kernel takes 600 of 1000 bytes, write() gets the other 400; after an error it gets all
    // of them.
    if (soket_->bytesToWrite() == 0)
        giden = std::max<ssize_t>(0, ::send(int(soket_->socketDescriptor()), ileti.constData(),
                                            std::size_t(ileti.size()), MSG_DONTWAIT | MSG_NOSIGNAL));
    if (giden < ileti.size())
        soket_->write(ileti.constData() + giden, ileti.size() - giden);
}

void HTTPBaglantisi::siradakineGec()
{
    // Only the parser starts afresh. birikim_ stays, because it may already hold the beginning of
    // the next request.
    ayristirici_ = HTTPAyristirici(dongu_.ayar().baslikSiniri, dongu_.ayar().enCokBaslik);
    durum_ = Durum::okuyor;
    sonAn_ = Saat::now();
    bosta_ = birikim_.isEmpty();
    // Bytes that came during the wait were already announced, so they are read now.
    if (!bosta_ || soket_->bytesAvailable() > 0)
        oku();
}

// Closing a socket with unread bytes resets it, and the caller may never see the answer.
void HTTPBaglantisi::bosaltarakKapat()
{
    durum_ = Durum::kapaniyor;
    sonAn_ = Saat::now();
    birikim_.clear();
    const auto yazilinca = [this] {
        if (soket_->bytesToWrite() == 0)
            ::shutdown(int(soket_->socketDescriptor()), SHUT_WR);
    };
    // The sending side is closed once Qt's buffer is empty, while reading goes on. The direct call
    // below is needed when gonder() sent everything itself, as bytesWritten then never comes.
    QObject::connect(soket_, &QTcpSocket::bytesWritten, soket_, yazilinca);
    yazilinca();
    soket_->skip(soket_->bytesAvailable());
}

// Cuts off a request that stays incomplete and a closing connection whose caller keeps it open.
// Connections that pause between requests or wait for the server are left alone.
void HTTPBaglantisi::sessizligeBak(Saat::time_point simdi)
{
    const bool eksik = durum_ == Durum::okuyor && !bosta_ && simdi - sonAn_ > dongu_.ayar().eksikIstekSiniri;
    if (eksik || (durum_ == Durum::kapaniyor && simdi - sonAn_ > bosaltmaSiniri))
        kopar();
}

QByteArray HTTPBaglantisi::yaz(const HTTPYaniti& yanit, bool surer) const
{
    const QByteArray govde = yanit.govde.value_or(QByteArray());
    QByteArray ileti;
    ileti.reserve(256 + govde.size());
    ileti +=
        "HTTP/1.1 " + QByteArray::number(yanit.durum) + ' ' + dongu_.ayar().durumMetni(yanit.durum) + "\r\n";
    for (auto baslik = yanit.basliklar.begin(); baslik != yanit.basliklar.end(); ++baslik) {
        const QByteArray ad = baslik.key().toUtf8().toLower();
        const QByteArray deger = baslik->toUtf8();
        // Length and connection are decided here, so the handler's own versions are dropped. A
        // name or value that is not valid is left out too, since a line break in it would begin
        // another header.
        if (!baslikAdiGecerli(ad) || !baslikDegeriGecerli(deger) || ad == "content-length" ||
            ad == "transfer-encoding" || ad == "connection")
            continue;
        ileti += ad + ": " + deger + "\r\n";
    }
    if (!surer)
        ileti += "connection: close\r\n";
    // A HEAD answer still names the length of the body it leaves out: 5 bytes give
    // "content-length: 5" and nothing after the blank line.
    if (!govdesiz(yanit.durum))
        ileti += "content-length: " + QByteArray::number(govde.size()) + "\r\n";
    ileti += "\r\n";
    if (!govdesiz(yanit.durum) && !yalnizBaslik_)
        ileti += govde;
    return ileti;
}

SoketDongusu::SoketDongusu(const HTTPSunucuAyari& ayar, std::weak_ptr<HTTPSunucusu*> sunucu)
    : ayar_(ayar)
    , sunucu_(std::move(sunucu))
{}

SoketDongusu::~SoketDongusu()
{
    close();
    // The sockets are children of this object, and the connections' destructors still use them, so
    // the connections go before the base class deletes its children.
    baglantilar_.clear();
}

bool SoketDongusu::ac()
{
    setProxy(QNetworkProxy::NoProxy);
    setListenBacklogSize(256);
    if (!listen(ayar_.adres, ayar_.port))
        return false;
    sessizlik_ = new QTimer(this);
    connect(sessizlik_, &QTimer::timeout, this, [this] {
        const auto simdi = HTTPBaglantisi::Saat::now();
        std::vector<HTTPBaglantisi*> hepsi; // the call may remove the connection
        for (const auto& [kimlik, baglanti] : baglantilar_)
            hepsi.push_back(baglanti.get());
        for (auto* baglanti : hepsi)
            baglanti->sessizligeBak(simdi);
    });
    // Looks four times per limit, but at least once a second: a limit of 20 s would give 5 s, so 1
    // s is used.
    sessizlik_->start(
        std::min<std::chrono::milliseconds>(std::chrono::seconds(1), ayar_.eksikIstekSiniri / 4));
    return true;
}

void SoketDongusu::incomingConnection(qintptr soket)
{
    // Numbers are not used twice, so a late answer cannot reach a newer connection.
    const quint64 kimlik = ++sonKimlik_;
    baglantilar_.emplace(kimlik, std::make_unique<HTTPBaglantisi>(*this, kimlik, soket));
}

HTTPBaglantisi* SoketDongusu::bul(quint64 baglanti)
{
    const auto bulunan = baglantilar_.find(baglanti);
    return bulunan == baglantilar_.end() ? nullptr : bulunan->second.get();
}

void SoketDongusu::burada(std::function<void()> islem)
{
    // Only the job that finds the box empty posts a call. Three answers before the loop turns need
    // one wake-up, and bosalt() runs all three.
    if (gelen_.ekle(std::move(islem)))
        QMetaObject::invokeMethod(
            this, [this] { gelen_.bosalt(); }, Qt::QueuedConnection);
}

void SoketDongusu::anada(std::function<void(HTTPSunucusu&)> islem)
{
    // The weak pointer is locked on the main thread, where the server is also stopped; jobs that
    // arrive after that do nothing.
    auto is = [zayif = sunucu_, islem = std::move(islem)] {
        if (const auto sunucu = zayif.lock())
            islem(**sunucu);
    };
    if (giden_->ekle(std::move(is)))
        anaDongude([giden = giden_] { giden->bosalt(); });
}

void SoketDongusu::yanitla(quint64 baglanti, std::optional<HTTPYaniti> yanit)
{
    burada([this, baglanti, yanit = std::move(yanit)] {
        auto* bulunan = bul(baglanti);
        if (bulunan && yanit)
            bulunan->yanitla(*yanit);
        else if (bulunan)
            bulunan->kopar();
    });
}

void SoketDongusu::govdeyeGec(quint64 baglanti)
{
    burada([this, baglanti] {
        if (auto* bulunan = bul(baglanti))
            bulunan->govdeyeGec();
    });
}

void SoketDongusu::istekGeldi(quint64 baglanti, HTTPIstegi istek)
{
    anada([baglanti, istek = std::move(istek)](HTTPSunucusu& sunucu) mutable {
        sunucu.istekGeldi(baglanti, std::move(istek));
    });
}

void SoketDongusu::baslikGeldi(quint64 baglanti, HTTPIstegi istek)
{
    anada([baglanti, istek = std::move(istek)](HTTPSunucusu& sunucu) mutable {
        sunucu.baslikGeldi(baglanti, std::move(istek));
    });
}

void SoketDongusu::ayrildi(quint64 baglanti, bool bekliyordu)
{
    // The server needs to know only when it may have a task to cancel for this connection.
    if (bekliyordu)
        anada([baglanti](HTTPSunucusu& sunucu) { sunucu.ayrildi(baglanti); });
    // Not while one of its own functions runs.
    QMetaObject::invokeMethod(
        this, [this, baglanti] { baglantilar_.erase(baglanti); }, Qt::QueuedConnection);
}

} // namespace kovenar::http_ic
