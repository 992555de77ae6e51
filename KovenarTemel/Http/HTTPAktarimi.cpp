/*
 * Carries one HTTP request through a curl easy handle and ends it with an answer or a
 * TasimaHatasi. ac() builds a new handle for the current address; while curl works on it,
 * gonderiliyor(), baslikGeldi() and govdeGeldi() run and fill gelen_. Afterwards bitti() either
 * settles yanit or returns true with adres_ moved on, and then ac() has to be called again. gelen_
 * starts anew with each ac(), while gonderildi_, the redirect count and the time marks run on
 * across redirects.
 */
#include "KovenarTemel/Http/HTTPAktarimi.h"

#include "KovenarTemel/Http/YerelKarsiUc.h"
#include "KovenarTemel/Metin/Metin.h"

#include <algorithm>

#include <sys/socket.h>

namespace kovenar::http_ic {

namespace {

// The eleventh redirect is not followed but handed to the caller as the answer.
constexpr int enCokYonlendirme = 10;

TasimaHatasi::Tur hataTuru(CURLcode kod)
{
    using Tur = TasimaHatasi::Tur;
    switch (kod) {
    case CURLE_URL_MALFORMAT:
        return Tur::gecersizIstek;
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_PROXY:
        return Tur::baglanilamadi;
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CACERT_BADFILE:
    case CURLE_SSL_ISSUER_ERROR:
    // What curl reports when gonderiliyor() refuses the peer.
    case CURLE_ABORTED_BY_CALLBACK:
        return Tur::guvenliDegil;
    case CURLE_OPERATION_TIMEDOUT:
        return Tur::zamanAsimi;
    case CURLE_WEIRD_SERVER_REPLY:
    case CURLE_UNSUPPORTED_PROTOCOL:
    case CURLE_BAD_CONTENT_ENCODING:
        return Tur::gecersizYanit;
    // A transfer that govdeGeldikce stops ends here too, as CURLE_WRITE_ERROR, and so does an
    // answer cut off inside its headers, which bitti() turns into CURLE_PARTIAL_FILE.
    default:
        return Tur::baglantiKoptu;
    }
}

bool yonlendirmeMi(int durum)
{
    return durum == 301 || durum == 302 || durum == 303 || durum == 307 || durum == 308;
}

// As curl would, but a program that is started meanwhile does not keep the connection open.
curl_socket_t soketAc(void*, curlsocktype, curl_sockaddr* adres)
{
    return ::socket(adres->family, adres->socktype | SOCK_CLOEXEC, adres->protocol);
}

} // namespace

Aktarim::Aktarim(GidenIstek istek, HTTPAdresi adres, Saat::time_point baslangic)
    : istek_(std::move(istek))
    , adres_(std::move(adres))
    , baslangic_(baslangic)
    , sonHareket_(baslangic)
{}

CURL* Aktarim::ac()
{
    kapat();
    gelen_ = {};
    baslikTamam_ = false;
    easy_ = curl_easy_init();
    if (!easy_)
        throw std::bad_alloc();
    curl_easy_setopt(easy_, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy_, CURLOPT_URL, adres_.metin.toUtf8().constData());
    curl_easy_setopt(easy_, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy_, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    curl_easy_setopt(easy_, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT_MS, long(istek_.baglanmaSiniri.count()));
    // Without this a name look-up that hangs holds the whole thread when its transfer is broken off.
    curl_easy_setopt(easy_, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(easy_, CURLOPT_OPENSOCKETFUNCTION, &soketAc);
    curl_easy_setopt(easy_, CURLOPT_HEADERFUNCTION, &Aktarim::baslikGeldi);
    curl_easy_setopt(easy_, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, &Aktarim::govdeGeldi);
    curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy_, CURLOPT_PREREQFUNCTION, &Aktarim::gonderiliyor);
    curl_easy_setopt(easy_, CURLOPT_PREREQDATA, this);
    // On a kept connection that turns out to be closed, curl sends the request a second time.
    const bool tazeBaglanti = istek_.yontem != "GET" || istek_.govde || istek_.baglantiyiKapat;
    // Thus a kept connection serves just a GET without a body, where a second sending does no
    // harm; HEAD opens its own as well.
    curl_easy_setopt(easy_, CURLOPT_FRESH_CONNECT, long(tazeBaglanti));
    curl_easy_setopt(easy_, CURLOPT_FORBID_REUSE, long(tazeBaglanti));
    govdeyiKur();
    basliklariKur();
    vekiliKur();
    return easy_;
}

// The handle goes before the list, because it still points to it. The exchanges leave null behind,
// so a second call frees nothing twice.
void Aktarim::kapat()
{
    if (easy_)
        curl_easy_cleanup(std::exchange(easy_, nullptr));
    curl_slist_free_all(std::exchange(basliklar_, nullptr));
}

void Aktarim::govdeyiKur()
{
    if (istek_.yontem == "HEAD") {
        curl_easy_setopt(easy_, CURLOPT_NOBODY, 1L);
        return;
    }
    if (istek_.govde || istek_.yontem == "POST" || istek_.yontem == "PUT") {
        curl_easy_setopt(easy_, CURLOPT_POST, 1L);
        curl_easy_setopt(easy_, CURLOPT_POSTFIELDSIZE_LARGE,
                         curl_off_t(istek_.govde ? istek_.govde->size() : 0));
        // curl keeps this pointer without copying the bytes: istek_.govde must stay unchanged
        // until the handle is closed.
        curl_easy_setopt(easy_, CURLOPT_POSTFIELDS, istek_.govde ? istek_.govde->constData() : "");
    }
    // Replaces just the method's name in the request line; how the body is sent was settled by
    // CURLOPT_POST, so a PUT travels like a POST.
    curl_easy_setopt(easy_, CURLOPT_CUSTOMREQUEST, istek_.yontem.constData());
}

void Aktarim::basliklariKur()
{
    const auto ekle = [this](const QByteArray& satir) {
        basliklar_ = curl_slist_append(basliklar_, satir.constData());
    };
    bool turVar = false;
    for (const auto& [ad, deger] : istek_.basliklar) {
        turVar |= ad.compare("content-type", Qt::CaseInsensitive) == 0;
        if (istek_.baglantiyiKapat && ad.compare("connection", Qt::CaseInsensitive) == 0)
            continue;
        // To curl "x-a:" means that the header is to be left out; an empty one has to be written
        // "x-a;" and is then sent as "x-a:".
        ekle(deger.isEmpty() ? ad + ';' : ad + ": " + deger);
    }
    // Headers that curl would add by itself.
    ekle("expect:");
    if (!turVar)
        ekle("content-type:");
    if (istek_.baglantiyiKapat)
        ekle("connection: close");
    curl_easy_setopt(easy_, CURLOPT_HTTPHEADER, basliklar_);
}

void Aktarim::vekiliKur()
{
    curl_easy_setopt(easy_, CURLOPT_NOPROXY, "");
    // Otherwise a proxy's reply to CONNECT would reach baslikGeldi(), and its 200 would set
    // baslikTamam_ before the server has said anything.
    curl_easy_setopt(easy_, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    if (vekil.type() == QNetworkProxy::NoProxy || vekil.hostName().isEmpty()) {
        curl_easy_setopt(easy_, CURLOPT_PROXY, "");
        return;
    }
    const bool socks = vekil.type() == QNetworkProxy::Socks5Proxy;
    curl_easy_setopt(easy_, CURLOPT_PROXY, vekil.hostName().toUtf8().constData());
    curl_easy_setopt(easy_, CURLOPT_PROXYPORT, long(vekil.port()));
    curl_easy_setopt(easy_, CURLOPT_PROXYTYPE, long(socks ? CURLPROXY_SOCKS5_HOSTNAME : CURLPROXY_HTTP));
    if (!vekil.user().isEmpty()) {
        curl_easy_setopt(easy_, CURLOPT_PROXYUSERNAME, vekil.user().toUtf8().constData());
        curl_easy_setopt(easy_, CURLOPT_PROXYPASSWORD, vekil.password().toUtf8().constData());
    }
}

// Runs once the connection stands but before the request leaves, the last moment at which a
// request with sirTasir can be held back. If its peer is on loopback, yerelKarsiUcGuvenilir()
// decides from both ends of the connection; otherwise the request goes out.
int Aktarim::gonderiliyor(void* kendi, char* karsiAdres, char* adres, int karsiPort, int port)
{
    auto& aktarim = *static_cast<Aktarim*>(kendi);
    const auto uc = [](const char* ip, int p) {
        return AgUcu{QHostAddress(QString::fromLatin1(ip)), quint16(p)};
    };
    const AgUcu karsi = uc(karsiAdres, karsiPort);
    if (aktarim.istek_.sirTasir && karsi.adres.isLoopback() && !yerelKarsiUcGuvenilir(uc(adres, port), karsi))
        return CURL_PREREQFUNC_ABORT;
    aktarim.gonderildi_ = true;
    return CURL_PREREQFUNC_OK;
}

size_t Aktarim::baslikGeldi(char* veri, size_t boy, size_t adet, void* kendi)
{
    auto& aktarim = *static_cast<Aktarim*>(kendi);
    aktarim.sonHareket_ = Saat::now();
    aktarim.baslikSatiri(QByteArrayView(veri, qsizetype(boy * adet)));
    // Taking 0 bytes makes curl break off with an error, which bitti() forgives by asking
    // bastaBitti() again.
    return aktarim.bastaBitti() ? 0 : boy * adet;
}

void Aktarim::baslikSatiri(QByteArrayView satir)
{
    satir = satir.trimmed();
    const qsizetype ikiNokta = satir.indexOf(':');
    // The space tells a status line from a field: in "HTTP/1.1 404 a: b" it comes before the
    // colon, in "HTTP/x: 1" after it.
    if (satir.startsWith("HTTP/") && (ikiNokta < 0 || satir.indexOf(' ') < ikiNokta)) {
        // An interim answer's headers are not the answer's.
        gelen_.basliklar.clear();
        const qsizetype bosluk = satir.indexOf(' ');
        gelen_.durum = bosluk < 0 ? 0 : satir.sliced(bosluk + 1).toByteArray().left(3).toInt();
    } else if (satir.isEmpty()) {
        // The empty line after a 100 or 103 leaves this false, since the real answer is still to
        // come.
        baslikTamam_ = gelen_.durum >= 200;
    } else if (ikiNokta > 0) {
        gelen_.basliklar.insert(QString::fromUtf8(satir.first(ikiNokta).trimmed()).toLower(),
                                QString::fromUtf8(satir.sliced(ikiNokta + 1).trimmed()));
    }
}

size_t Aktarim::govdeGeldi(char* veri, size_t boy, size_t adet, void* kendi)
{
    auto& aktarim = *static_cast<Aktarim*>(kendi);
    QByteArray& govde = aktarim.gelen_.govde;
    // Asked with the size the body would have, before the piece is kept: 1000 bytes held and 500
    // new ones give 1500.
    if (aktarim.govdeGeldikce && !aktarim.govdeGeldikce(govde.size() + qint64(boy * adet)))
        return CURL_WRITEFUNC_ERROR;
    if (govde.isEmpty()) {
        curl_off_t uzunluk = 0;
        curl_easy_getinfo(aktarim.easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &uzunluk);
        // An unknown length is -1 and becomes 0. The ceiling bounds what is reserved on the
        // server's word; a longer body still grows past it.
        govde.reserve(qsizetype(std::clamp<curl_off_t>(uzunluk, 0, 64 * 1024 * 1024)));
    }
    govde.append(veri, qsizetype(boy * adet));
    aktarim.sonHareket_ = Saat::now();
    return boy * adet;
}

bool Aktarim::bastaBitti() const
{
    return istek_.yalnizBaslik && baslikTamam_ && !yonlendirmeMi(gelen_.durum);
}

bool Aktarim::bitti(CURLcode sonuc)
{
    // To curl an answer that breaks off inside its headers is complete.
    if (sonuc == CURLE_OK && !baslikTamam_)
        sonuc = CURLE_PARTIAL_FILE;
    if (sonuc != CURLE_OK && !bastaBitti()) {
        yanit.hataVer(TasimaHatasi(hataTuru(sonuc), gonderildi_));
        return false;
    }
    if (yonlendir())
        return true;
    gelen_.sonAdres = adres_.metin;
    yanit.coz(std::move(gelen_));
    return false;
}

// False leaves what came as the answer; if that was a redirect, gelen_.yonlendirme says where it
// leads.
bool Aktarim::yonlendir()
{
    char* hedef = nullptr;
    if (!yonlendirmeMi(gelen_.durum) || curl_easy_getinfo(easy_, CURLINFO_REDIRECT_URL, &hedef) != CURLE_OK ||
        !hedef)
        return false;
    gelen_.yonlendirme = QString::fromUtf8(hedef);
    const auto yeni = HTTPAdresi::coz(*gelen_.yonlendirme);
    // Followed, a write would leave twice, or some page would be taken for its answer.
    const bool okuma = istek_.yontem == "GET" || istek_.yontem == "HEAD";
    if (!okuma || !istek_.yonlendirmeIzle || !yeni || !yeni->ayniKoken(adres_) ||
        ++yonlendirmeSayisi_ > enCokYonlendirme)
        return false;
    adres_ = *yeni;
    return true;
}

void Aktarim::zamanDoldu()
{
    yanit.hataVer(TasimaHatasi(TasimaHatasi::Tur::zamanAsimi, gonderildi_));
}

Aktarim::Saat::time_point Aktarim::sonAn(Saat::time_point simdi)
{
    curl_off_t giden = 0;
    // Sending calls none of the callbacks that set sonHareket_, so an upload's progress is read
    // from curl's own count.
    curl_easy_getinfo(easy_, CURLINFO_SIZE_UPLOAD_T, &giden);
    if (std::exchange(tasinan_, giden) != giden)
        sonHareket_ = simdi;
    const auto sessizlik = sonHareket_ + istek_.sessizlikSiniri;
    // A total limit of 0 means none. With a silence limit of 30 s, a total of 60 s and the last
    // movement at 50 s, the result is 60 s after the start, not 80.
    return istek_.toplamSinir.count() > 0 ? std::min(sessizlik, baslangic_ + istek_.toplamSinir) : sessizlik;
}

} // namespace kovenar::http_ic
