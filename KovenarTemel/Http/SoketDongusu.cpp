/*
 * Serves the sockets of an HTTP server from one epoll thread, which owns the connections and is
 * the one to touch them while it runs. Other threads reach it through burada, which queues work in
 * gelen_ and wakes it by an eventfd; it reaches the main thread through anada and giden_. So a
 * request travels from an HTTPBaglantisi by istekGeldi to the server, and the answer comes back by
 * yanitla. Connections are named by number in both directions, so a message for one that has
 * closed meanwhile finds nothing and is dropped.
 */
#include "KovenarTemel/Http/SoketDongusu.h"

#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <future>
#include <system_error>

namespace kovenar::http_ic {

namespace {

// What an event belongs to, when it is no connection.
constexpr quint64 dinleyenKimligi = 0;
constexpr quint64 uyandiranKimligi = 1;
// Requests up to this size are bounded by the number of connections alone.
constexpr qint64 kucukIstek = 128 * 1024;

// Leaves the event loop its turns when many callers come at once.
void anadaBosalt(const std::shared_ptr<IsKutusu>& kutu)
{
    // Works for one slice of 5 ms and, if told that more is left, queues itself again behind the
    // other events. The shared pointer keeps the box valid after the loop object is gone.
    anaDongude([kutu] {
        if (kutu->bosalt(std::chrono::milliseconds(5)))
            anadaBosalt(kutu);
    });
}

// Lets a failed system call in the constructor's initialiser list surface as an exception carrying
// errno.
int gecerli(int tanitici)
{
    if (tanitici < 0)
        throw std::system_error(errno, std::generic_category());
    return tanitici;
}

} // namespace

SoketDongusu::SoketDongusu(const HTTPSunucuAyari& ayar, int dinleyen, std::weak_ptr<HTTPSunucusu*> sunucu)
    : ayar_(ayar)
    , dinleyen_(dinleyen)
    , sunucu_(std::move(sunucu))
    , epoll_(gecerli(::epoll_create1(EPOLL_CLOEXEC)))
    , uyandiran_(gecerli(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)))
{
    izle(dinleyen_, dinleyenKimligi, EPOLLIN | EPOLLET);
    izle(uyandiran_, uyandiranKimligi, EPOLLIN | EPOLLET);
    // Started last, as calis needs both descriptors and their watches in place.
    parcacik_ = std::thread([this] { calis(); });
}

SoketDongusu::~SoketDongusu()
{
    // The flag is set before the wake-up, or the thread could look, find it unset and sleep again.
    // After the join the connections can be destroyed from this thread.
    bitiyor_ = true;
    ::eventfd_write(uyandiran_, 1);
    parcacik_.join();
    baglantilar_.clear();
    ::close(uyandiran_);
    ::close(epoll_);
}

void SoketDongusu::izle(int soket, quint64 kimlik, std::uint32_t olaylar)
{
    epoll_event olay{};
    olay.events = olaylar;
    // The number, not a pointer: an earlier event of the same batch may have closed the
    // connection, and its number then simply finds no entry.
    olay.data.u64 = kimlik;
    ::epoll_ctl(epoll_, EPOLL_CTL_ADD, soket, &olay);
}

// Whatever goes wrong there costs this one connection.
template <class F>
void SoketDongusu::baglantida(quint64 kimlik, F islem)
{
    const auto bulunan = baglantilar_.find(kimlik);
    if (bulunan == baglantilar_.end())
        return;
    try {
        islem(*bulunan->second);
    } catch (const std::exception&) {
        kapat(kimlik);
    }
}

void SoketDongusu::calis()
{
    using Saat = HTTPBaglantisi::Saat;
    ::pthread_setname_np(::pthread_self(), "http");
    // Limits are checked about four times within their span, and at least about once a second: 30
    // s would give 7.5 s and is capped at 1 s, while 2 s gives 500 ms.
    const auto aralik =
        std::min<std::chrono::milliseconds>(std::chrono::seconds(1), ayar_.eksikIstekSiniri / 4);
    auto sonBakis = Saat::now();
    std::array<epoll_event, 256> olaylar{};
    while (!bitiyor_) {
        // Without callers there is nothing to look after.
        const bool bos = baglantilar_.empty() && !alinamayanVar_;
        // An interrupted wait returns -1, so the loop over the events does not run and the turn
        // goes on as usual.
        const int sayi =
            ::epoll_wait(epoll_, olaylar.data(), int(olaylar.size()), bos ? -1 : int(aralik.count()));
        for (int i = 0; i < sayi; ++i)
            olay(olaylar[std::size_t(i)].data.u64, olaylar[std::size_t(i)].events);
        if (Saat::now() - sonBakis >= aralik) {
            sonBakis = Saat::now();
            suskunlariKapat();
            // Edge-triggered epoll does not announce again the callers left waiting earlier, so
            // they are retried here by the clock.
            if (alinamayanVar_)
                baglantilariAl();
        }
        if (ayar_.toplamIstekSiniri > 0)
            tutulaniSinirla();
        if (bosaldi_ && baglantilar_.empty())
            bosaldi_->coz();
    }
}

void SoketDongusu::olay(quint64 kimlik, std::uint32_t olaylar)
{
    if (kimlik == dinleyenKimligi) {
        baglantilariAl();
    } else if (kimlik == uyandiranKimligi) {
        // The eventfd's counter is not read here: with EPOLLET each further write raises a new
        // event anyway.
        gelen_.bosalt();
    } else {
        const bool kapandi = olaylar & (EPOLLRDHUP | EPOLLHUP | EPOLLERR);
        baglantida(kimlik, [=](HTTPBaglantisi& baglanti) {
            // Reading comes before the farewell, so that bytes which arrived together with the
            // hang-up are still taken in.
            if (olaylar & EPOLLIN)
                baglanti.okunabilir();
            if (olaylar & EPOLLOUT)
                baglanti.yazilabilir();
            if (kapandi)
                baglanti.ayrildi();
        });
        // Harmless if an exception has already led to kapat, as erasing an absent number does
        // nothing.
        if (kapandi)
            baglantilar_.erase(kimlik);
    }
}

void SoketDongusu::baglantilariAl()
{
    // The listener is edge-triggered, so callers are taken until none is left, or a flag or a
    // queued call must see to the rest.
    while (!bosaldi_) {
        alinamayanVar_ = baglantilar_.size() >= ayar_.enCokBaglanti;
        if (alinamayanVar_)
            return;
        const int soket = ::accept4(dinleyen_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        // This caller gave up while waiting; others may stand behind it.
        if (soket < 0 && errno == ECONNABORTED)
            continue;
        // EAGAIN means that the queue is empty. Another error, such as running out of descriptors,
        // leaves callers outside, and the flag makes calis try again.
        alinamayanVar_ = soket < 0 && errno != EAGAIN;
        if (soket < 0)
            return;
        // After a refusal the rest are accepted from a newly queued call. Returning without it
        // would strand them until somebody new arrives.
        if (!ayar_.kabul(soket)) {
            ::close(soket);
            // Whoever keeps calling in vain keeps nobody waiting.
            burada([this] { baglantilariAl(); });
            return;
        }
        const quint64 kimlik = ++sonKimlik_;
        baglantilar_.emplace(kimlik, std::make_unique<HTTPBaglantisi>(*this, kimlik, soket));
        izle(soket, kimlik, EPOLLIN | EPOLLOUT | EPOLLRDHUP | EPOLLET);
        if (ayar_.adresBasinaBaglanti > 0)
            adresiSinirla(baglantilar_.at(kimlik)->uzakAdres());
    }
}

void SoketDongusu::adresiSinirla(const QString& adres)
{
    std::size_t sayi = 0;
    // Numbers only grow, so the smallest is the oldest connection. With a limit of 8, a ninth that
    // is not being served makes the oldest of the nine go.
    quint64 enEski = sonKimlik_;
    for (const auto& [kimlik, baglanti] : baglantilar_) {
        if (baglanti->hizmette() || baglanti->uzakAdres() != adres)
            continue;
        ++sayi;
        enEski = std::min(enEski, kimlik);
    }
    if (sayi > ayar_.adresBasinaBaglanti)
        kapat(enEski);
}

void SoketDongusu::tutulaniSinirla()
{
    qint64 toplam = 0;
    for (const auto& [kimlik, baglanti] : baglantilar_)
        toplam += baglanti->tutulan();
    while (toplam > ayar_.toplamIstekSiniri) {
        QHash<QString, qint64> adresler;
        for (const auto& [kimlik, baglanti] : baglantilar_)
            adresler[baglanti->uzakAdres()] += baglanti->tutulan();
        // The address's bytes, the connection's, and the connection.
        std::tuple<qint64, qint64, quint64> enAgir;
        for (const auto& [kimlik, baglanti] : baglantilar_) {
            // Tuples compare from the left, so the address counts before the connection. If one
            // address holds 200 and 100 KiB and another a single 250 KiB, the first leads with 300
            // and loses its 200. Requests of up to 128 KiB add to their address's sum but are not
            // chosen.
            if (!baglanti->hizmette() && baglanti->tutulan() > kucukIstek)
                enAgir = std::max(enAgir, {adresler[baglanti->uzakAdres()], baglanti->tutulan(), kimlik});
        }
        // Nothing was eligible: what remains is being served or small, so the total may stay above
        // the limit.
        if (std::get<1>(enAgir) == 0)
            return;
        toplam -= std::get<1>(enAgir);
        kapat(std::get<2>(enAgir));
    }
}

void SoketDongusu::kapat(quint64 kimlik)
{
    baglantilar_.erase(kimlik);
    // Tells the main thread, where the handler's task for this connection is cancelled.
    arayanAyrildi(kimlik);
}

void SoketDongusu::dinlemeyiBirak(Bekleyis<void> bosaldi)
{
    const auto birakti = std::make_shared<std::promise<void>>();
    const std::future<void> birakildi = birakti->get_future();
    burada([this, bosaldi, birakti] {
        // Those that wait outside have sent their requests already.
        baglantilariAl();
        ::epoll_ctl(epoll_, EPOLL_CTL_DEL, dinleyen_, nullptr);
        // Set after the last round of accepting, because baglantilariAl takes nobody in once it is
        // set. From then on calis reports when the last connection has gone.
        bosaldi_ = bosaldi;
        birakti->set_value();
    });
    // Blocks the calling thread until the listener is out of epoll, since the caller closes that
    // descriptor next. It must not be called on the sockets' thread, which would wait for itself.
    birakildi.wait();
}

void SoketDongusu::suskunlariKapat()
{
    const auto simdi = HTTPBaglantisi::Saat::now();
    std::erase_if(baglantilar_, [this, simdi](const auto& baglanti) {
        // The second argument is true while callers wait outside or the server is draining, when
        // places are wanted back.
        return baglanti.second->bitmeli(simdi, alinamayanVar_ || bosaldi_);
    });
}

void SoketDongusu::burada(std::function<void()> islem)
{
    if (gelen_.ekle(std::move(islem)))
        ::eventfd_write(uyandiran_, 1);
}

void SoketDongusu::anada(std::function<void(HTTPSunucusu&)> islem)
{
    // The weak pointer is tested when the call runs on the main thread, not when it is queued, so
    // calls still under way when the server stops are dropped.
    auto is = [zayif = sunucu_, islem = std::move(islem)] {
        if (const auto sunucu = zayif.lock())
            islem(**sunucu);
    };
    if (giden_->ekle(std::move(is)))
        anadaBosalt(giden_);
}

void SoketDongusu::yanitla(quint64 baglanti, std::optional<HTTPYaniti> yanit)
{
    burada([this, baglanti, yanit = std::move(yanit)] {
        // No answer means closing. The main thread is not told, as its own task asked for this.
        if (!yanit)
            baglantilar_.erase(baglanti);
        else
            baglantida(baglanti, [&yanit](HTTPBaglantisi& b) { b.yanitla(*yanit); });
    });
}

void SoketDongusu::govdeyeGec(quint64 baglanti)
{
    burada([this, baglanti] { baglantida(baglanti, [](HTTPBaglantisi& b) { b.govdeyeGec(); }); });
}

void SoketDongusu::sonraOku(quint64 baglanti)
{
    // Goes through the queue instead of reading at once, giving other connections their turn;
    // bytes already waiting would raise no new edge-triggered event.
    burada([this, baglanti] { baglantida(baglanti, [](HTTPBaglantisi& b) { b.okunabilir(); }); });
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

void SoketDongusu::arayanAyrildi(quint64 baglanti)
{
    anada([baglanti](HTTPSunucusu& sunucu) { sunucu.ayrildi(baglanti); });
}

} // namespace kovenar::http_ic
