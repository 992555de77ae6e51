/*
 * Leads one accepted socket through its requests, one after another. okunabilir() reads into
 * gelen_, isle() feeds the parser, and teslimEt() passes the finished request to SoketDongusu,
 * whose answer comes back through yanitla(). yazilabilir() sends it piece by piece, then turns to
 * the next request or shuts the sending side. durum_ governs all of this: while a request is
 * judged, handled or answered, new bytes stay in the socket and okunacakVar_ remembers them.
 */
#include "KovenarTemel/Http/HTTPBaglantisi.h"

#include "KovenarTemel/Http/SoketDongusu.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QHostAddress>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>

namespace kovenar::http_ic {

namespace {

// What one connection may read before the others get their turn.
constexpr int enCokOkuma = 32;
// Smaller bodies are joined to the head, so that one send can take both.
constexpr qsizetype buyukGovde = 64 * 1024;
// How long an answered caller may take to close its end.
constexpr std::chrono::seconds kapanmaSiniri{10};
// A caller that was answered a moment ago may have its next request on the way.
constexpr std::chrono::seconds bostaSiniri{1};
// How long a caller may leave its answer unread while others wait.
constexpr std::chrono::milliseconds okumamaSiniri{5'000};
// A request earns time by its bytes: a millisecond for each, or for so many while others wait.
constexpr qint64 sikisikkenHiz = 64;

QString karsiAdres(int soket)
{
    sockaddr_storage ham{};
    socklen_t boy = sizeof ham;
    if (::getpeername(soket, reinterpret_cast<sockaddr*>(&ham), &boy) != 0)
        return {};
    QHostAddress adres(reinterpret_cast<const sockaddr*>(&ham));
    bool dort = false;
    const quint32 v4 = adres.toIPv4Address(&dort);
    // An IPv4 caller on an IPv6 socket appears in mapped form; it is given its plain IPv4 text.
    if (dort)
        return QHostAddress(v4).toString();
    adres.setScopeId({});
    return adres.toString();
}

bool govdesiz(int durum)
{
    return durum < 200 || durum == 204 || durum == 304;
}

} // namespace

HTTPBaglantisi::HTTPBaglantisi(SoketDongusu& dongu, quint64 kimlik, int soket)
    : dongu_(dongu)
    , kimlik_(kimlik)
    , soket_(soket)
    , uzakAdres_(karsiAdres(soket))
    , ayristirici_(dongu.ayar().baslikSiniri, dongu.ayar().enCokBaslik)
    , sonAn_(Saat::now())
{
    const int acik = 1;
    ::setsockopt(soket_, IPPROTO_TCP, TCP_NODELAY, &acik, sizeof acik);
}

HTTPBaglantisi::~HTTPBaglantisi()
{
    ::close(soket_);
}

void HTTPBaglantisi::okunabilir()
{
    okunacakVar_ = true;
    // In the other states the loop does not run; govdeyeGec(), yanitla() and siradakineGec()
    // return here once reading is allowed again.
    for (int i = 0; okunacakVar_ && (durum_ == Durum::okuyor || durum_ == Durum::kapaniyor); ++i) {
        if (i == enCokOkuma) {
            dongu_.sonraOku(kimlik_);
            return;
        }
        if (soketiOku())
            isle();
    }
}

bool HTTPBaglantisi::soketiOku()
{
    static thread_local std::array<char, 64 * 1024> tampon;
    const ssize_t okunan = ::recv(soket_, tampon.data(), tampon.size(), 0);
    // A full buffer suggests that more is waiting; a shorter read has emptied the socket.
    okunacakVar_ = okunan == ssize_t(tampon.size());
    if (okunan <= 0 || durum_ == Durum::kapaniyor)
        return false;
    gelen_.append(tampon.data(), okunan);
    if (std::exchange(bosta_, false))
        sayaclariSifirla();
    // Body bytes renew the silence limit, bytes of the head do not: even trickled in, a head has
    // to be complete within eksikIstekSiniri of its start.
    if (ayristirici_.baslikOkundu())
        sonAn_ = Saat::now();
    okunan_ += okunan;
    return true;
}

void HTTPBaglantisi::sayaclariSifirla()
{
    sonAn_ = istekBasi_ = Saat::now();
    okunan_ = 0;
}

void HTTPBaglantisi::isle()
{
    while (durum_ == Durum::okuyor) {
        switch (ayristirici_.oku(gelen_)) {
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
    yalnizBaslik_ = istek.yontem == "HEAD"_L1;
    ayristirici_.govdeSiniri(dongu_.ayar().govdeSiniri(istek));
    if (!dongu_.ayar().onDenetim) {
        govdeyeGec();
        return;
    }
    durum_ = Durum::denetleniyor;
    istek.uzakAdres = uzakAdres_;
    dongu_.baslikGeldi(kimlik_, std::move(istek));
}

void HTTPBaglantisi::govdeyeGec()
{
    // Called from baslikTamam(), this runs inside isle(), whose loop reads on by itself. After the
    // check no such loop is running, so what already lies in gelen_ and the socket is taken up
    // below.
    const bool denetlendi = std::exchange(durum_, Durum::okuyor) == Durum::denetleniyor;
    sayaclariSifirla();
    if (ayristirici_.devamBekliyor()) {
        giden_ += "HTTP/1.1 100 Continue\r\n\r\n";
        yazilabilir();
    }
    if (!denetlendi)
        return;
    isle();
    if (okunacakVar_)
        okunabilir();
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
    // A caller that leaves in the middle of its body still gets its request delivered, with the
    // body yarim. teslimEt() sets bekliyor, so the loop hears of the departure as well.
    if (durum_ == Durum::okuyor && ayristirici_.baslikOkundu())
        teslimEt();
    if (durum_ == Durum::bekliyor || durum_ == Durum::denetleniyor)
        dongu_.arayanAyrildi(kimlik_);
}

void HTTPBaglantisi::yanitla(const HTTPYaniti& yanit)
{
    // Unread body bytes would be taken for the next request, so an answer given before the body
    // has come, as after the check, ends the connection.
    const bool surer = ayristirici_.govdeTamOkundu() && ayristirici_.hataDurumu() == 0 &&
                       ayristirici_.baglantiSurer() &&
                       yanit.basliklar.value(u"connection"_s).compare("close"_L1, Qt::CaseInsensitive) != 0;
    giden_ += basligiYaz(yanit, surer);
    if (yanit.govde && !govdesiz(yanit.durum) && !yalnizBaslik_) {
        if (yanit.govde->size() < buyukGovde)
            giden_ += *yanit.govde;
        else
            govde_ = *yanit.govde;
    }
    durum_ = surer ? Durum::yaziyor : Durum::kapaniyor;
    sonAn_ = Saat::now();
    yazilabilir();
    if (!surer && okunacakVar_)
        okunabilir();
}

void HTTPBaglantisi::siradakineGec()
{
    durum_ = Durum::okuyor;
    sayaclariSifirla();
    ayristirici_ = HTTPAyristirici(dongu_.ayar().baslikSiniri, dongu_.ayar().enCokBaslik);
    // Bytes of the next request may have come along with the last one. Without them the clock
    // starts afresh at the first byte, in soketiOku().
    bosta_ = gelen_.isEmpty();
    if (!bosta_)
        isle();
    if (okunacakVar_)
        okunabilir();
}

qsizetype HTTPBaglantisi::gonder(QByteArrayView veri)
{
    const ssize_t yazilan =
        veri.isEmpty() ? 0
                       : ::send(soket_, veri.data(), std::size_t(veri.size()), MSG_DONTWAIT | MSG_NOSIGNAL);
    // A full socket and a failed one both count as 0 bytes; sonAn_ then stands still, which
    // bitmeli() sees.
    if (yazilan <= 0)
        return 0;
    sonAn_ = Saat::now();
    return yazilan;
}

void HTTPBaglantisi::yazilabilir()
{
    if (!yaziyor())
        return;
    giden_.remove(0, gonder(giden_));
    // The body waits until the head is out. If 60,000 of 100,000 bytes go, the next call continues
    // at 60,000.
    if (giden_.isEmpty())
        govdedenGiden_ += gonder(QByteArrayView(govde_).sliced(govdedenGiden_));
    if (govdedenGiden_ == govde_.size()) {
        govde_.clear();
        govdedenGiden_ = 0;
    }
    // Closed at once, with bytes unread, the socket would be reset and the caller might miss the answer.
    if (!yaziyor() && durum_ == Durum::kapaniyor)
        ::shutdown(soket_, SHUT_WR);
    // After "100 Continue" durum_ is okuyor, so neither ending applies and the body is read next.
    if (!yaziyor() && durum_ == Durum::yaziyor)
        siradakineGec();
}

bool HTTPBaglantisi::bitmeli(Saat::time_point simdi, bool yerGerekli) const
{
    // Time that the program itself takes is not held against the caller.
    if (durum_ == Durum::denetleniyor || durum_ == Durum::bekliyor)
        return false;
    const auto sinir = dongu_.ayar().eksikIstekSiniri;
    const auto sessizlik = simdi - sonAn_;
    if (yaziyor())
        return yerGerekli && sessizlik > std::min(sinir, okumamaSiniri);
    if (durum_ == Durum::kapaniyor)
        return sessizlik > (yerGerekli ? bostaSiniri : kapanmaSiniri);
    if (bosta_)
        return yerGerekli && sessizlik > bostaSiniri;
    const auto sure = simdi - istekBasi_;
    // 64,000 bytes earn 1 s, so such a request may take 2 s when places are short; otherwise,
    // below, the same bytes add 64 s to sinir.
    if (yerGerekli && sure > bostaSiniri + std::chrono::milliseconds(okunan_ / sikisikkenHiz))
        return true;
    return sessizlik > sinir || sure > sinir + std::chrono::milliseconds(okunan_);
}

QByteArray HTTPBaglantisi::basligiYaz(const HTTPYaniti& yanit, bool surer) const
{
    const QByteArray govde = yanit.govde.value_or(QByteArray());
    QByteArray ileti;
    ileti.reserve(512);
    ileti +=
        "HTTP/1.1 " + QByteArray::number(yanit.durum) + ' ' + dongu_.ayar().durumMetni(yanit.durum) + "\r\n";
    for (auto baslik = yanit.basliklar.begin(); baslik != yanit.basliklar.end(); ++baslik) {
        const QByteArray ad = baslik.key().toUtf8().toLower();
        const QByteArray deger = baslik->toUtf8();
        // The three framing headers are written here alone: a handler's own could contradict the
        // real length. Its "connection: close" has already counted in yanitla().
        if (!baslikAdiGecerli(ad) || !baslikDegeriGecerli(deger) || ad == "content-length" ||
            ad == "transfer-encoding" || ad == "connection")
            continue;
        ileti += ad + ": " + deger + "\r\n";
    }
    if (!surer)
        ileti += "connection: close\r\n";
    // A HEAD answer gets the length of the body that is left out.
    if (!govdesiz(yanit.durum))
        ileti += "content-length: " + QByteArray::number(govde.size()) + "\r\n";
    ileti += "\r\n";
    return ileti;
}

} // namespace kovenar::http_ic
