/*
 * Turns arriving bytes into one HTTPIstegi with Beast's request parser. oku() stops at the end of
 * the head with baslikTamam, where the caller has to set govdeSiniri() before reading on, and
 * again at the end of the message, when istegiAl() hands the request out. A body that is too large
 * or breaks off does not spoil the request: govde carries it as buyuk or yarim. One object serves
 * one request.
 */
#include "KovenarTemel/Http/HTTPAyristirici.h"

#include "KovenarTemel/Metin/Metin.h"

#include <boost/beast/http/parser.hpp>

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace kovenar::http_ic {

namespace {

namespace http = boost::beast::http;
using Hata = boost::system::error_code;

// A message body that goes straight into a QByteArray, up to a limit.
struct SinirliGovde
{
    struct value_type
    {
        QByteArray bayt;
        // Stays 0 until govdeSiniri(), so body bytes read earlier would be refused.
        qint64 sinir = 0;
    };

    class reader
    {
    public:
        template <bool istek, class Alanlar>
        reader(http::header<istek, Alanlar>&, value_type& govde)
            : govde_(govde)
        {}
        void init(const boost::optional<std::uint64_t>& uzunluk, Hata& hata)
        {
            hata = {};
            // The declared length is only a claim: 5 GB announced reserves 1 MB, 300 bytes reserve
            // 300.
            if (uzunluk)
                govde_.bayt.reserve(qsizetype(std::min<std::uint64_t>(*uzunluk, 1024 * 1024)));
        }
        template <class Parcalar>
        std::size_t put(const Parcalar& parcalar, Hata& hata)
        {
            std::size_t toplam = 0;
            hata = {};
            for (auto p = boost::asio::buffer_sequence_begin(parcalar);
                 p != boost::asio::buffer_sequence_end(parcalar); ++p) {
                const boost::asio::const_buffer parca = *p;
                // Tested before the append, so bayt stays within sinir: with a limit of 100 and 90
                // held, a piece of 20 is refused whole.
                if (govde_.bayt.size() + qint64(parca.size()) > govde_.sinir) {
                    hata = http::error::body_limit;
                    return toplam;
                }
                govde_.bayt.append(static_cast<const char*>(parca.data()), qsizetype(parca.size()));
                toplam += parca.size();
            }
            return toplam;
        }
        void finish(Hata& hata) { hata = {}; }

    private:
        value_type& govde_;
    };
};

QString metne(boost::beast::string_view metin)
{
    return QString::fromUtf8(metin.data(), qsizetype(metin.size()));
}

} // namespace

struct HTTPAyristirici::Ic
{
    http::request_parser<SinirliGovde> ayristirici;
    int baslikSiniri = 0;
    int enCokBaslik = 0;
    qsizetype baslikBoyu = 0; // of what the parser has taken in
    HTTPIstegi istek;
    // is_header_done() stays true, so this keeps the head from being reported twice.
    bool baslikSoylendi = false;
    int hataDurumu = 0;
    GovdeDurumu::Tur govde = GovdeDurumu::Tur::veri;

    Durum cokUzun()
    {
        hataDurumu = 431;
        return Durum::bozuk;
    }
    Durum baslik()
    {
        baslikSoylendi = true;
        const auto& ileti = ayristirici.get();
        if (std::distance(ileti.begin(), ileti.end()) > enCokBaslik)
            return cokUzun();
        istek.yontem = metne(ileti.method_string()).toUpper();
        istek.hedef = metne(ileti.target());
        for (const auto& alan : ileti)
            istek.basliklar.insert(metne(alan.name_string()).toLower(), metne(alan.value()));
        return Durum::baslikTamam;
    }
    // Before the end of the head there is no request to hand over, so the answer is 400 or 431.
    // Afterwards the handler still gets it, with the body marked: a malformed chunk gives yarim
    // and tamam.
    Durum hatali(const Hata& hata)
    {
        if (!ayristirici.is_header_done()) {
            hataDurumu = hata == http::error::header_limit ? 431 : 400;
            return Durum::bozuk;
        }
        govde = hata == http::error::body_limit ? GovdeDurumu::Tur::buyuk : GovdeDurumu::Tur::yarim;
        return Durum::tamam;
    }
};

HTTPAyristirici::HTTPAyristirici(int baslikSiniri, int enCokBaslik)
    : ic_(std::make_unique<Ic>())
{
    ic_->ayristirici.header_limit(std::uint32_t(baslikSiniri));
    // Ours is set after the head. Not boost::none: Beast 1.74 then refuses every body.
    ic_->ayristirici.body_limit(std::numeric_limits<std::uint64_t>::max());
    // Makes the parser stop after the head, so that govdeSiniri() can act before a body byte is
    // stored.
    ic_->ayristirici.eager(false);
    ic_->baslikSiniri = baslikSiniri;
    ic_->enCokBaslik = enCokBaslik;
}

HTTPAyristirici::HTTPAyristirici(HTTPAyristirici&&) noexcept = default;
HTTPAyristirici& HTTPAyristirici::operator=(HTTPAyristirici&&) noexcept = default;
HTTPAyristirici::~HTTPAyristirici() = default;

HTTPAyristirici::Durum HTTPAyristirici::oku(QByteArray& veri)
{
    auto& ayristirici = ic_->ayristirici;
    qsizetype okunan = 0;
    Durum durum = Durum::eksik;
    while (durum == Durum::eksik) {
        // Comes before the look at veri, because a request without a body is done with its head
        // and the next call may bring no bytes. With buyuk the rest of the body is not read.
        if (ic_->govde == GovdeDurumu::Tur::buyuk || ayristirici.is_done()) {
            durum = Durum::tamam;
            break;
        }
        if (okunan == veri.size())
            break;
        Hata hata;
        const qsizetype onceki = okunan;
        try {
            okunan += qsizetype(ayristirici.put(
                boost::asio::const_buffer(veri.constData() + okunan, std::size_t(veri.size() - okunan)),
                hata));
        } catch (const std::length_error&) {
            // A field's name or value beyond 64 KB.
            return ic_->cokUzun();
        }
        // The parser's own limit forgets the fields that it has taken from earlier pieces.
        if (!ic_->baslikSoylendi && (ic_->baslikBoyu += okunan - onceki) > ic_->baslikSiniri)
            return ic_->cokUzun();
        // The parser sets no limit to a chunk's size line or to the trailer.
        if (hata == http::error::need_more && veri.size() - okunan > ic_->baslikSiniri)
            return ic_->cokUzun();
        // What the parser could not use yet stays in veri and is offered again together with the
        // bytes that follow.
        if (hata == http::error::need_more)
            break;
        if (hata)
            durum = ic_->hatali(hata);
        else if (ayristirici.is_header_done() && !ic_->baslikSoylendi)
            durum = ic_->baslik();
    }
    veri.remove(0, okunan);
    return durum;
}

void HTTPAyristirici::govdeSiniri(qint64 sinir)
{
    ic_->ayristirici.get().body().sinir = sinir;
    const auto uzunluk = ic_->ayristirici.content_length();
    // With a limit of 1000 a declared 1001 is settled here, unread. A chunked body declares
    // nothing and is measured in put().
    if (uzunluk && *uzunluk > std::uint64_t(sinir))
        ic_->govde = GovdeDurumu::Tur::buyuk;
    else
        ic_->ayristirici.eager(true);
}

const HTTPIstegi& HTTPAyristirici::istek() const
{
    return ic_->istek;
}

// Moves the request out, so it works once. It may come before the body is complete, as when the
// caller leaves; the body is then yarim and the bytes that did come are dropped.
HTTPIstegi HTTPAyristirici::istegiAl()
{
    if (ic_->govde == GovdeDurumu::Tur::veri && !ic_->ayristirici.is_done())
        ic_->govde = GovdeDurumu::Tur::yarim;
    if (ic_->govde == GovdeDurumu::Tur::veri)
        ic_->istek.govde = GovdeDurumu::veri(std::move(ic_->ayristirici.get().body().bayt));
    else
        ic_->istek.govde = {ic_->govde, {}};
    return std::move(ic_->istek);
}

bool HTTPAyristirici::baslikOkundu() const
{
    return ic_->baslikSoylendi;
}

bool HTTPAyristirici::govdeTamOkundu() const
{
    // False after buyuk too: the rest of that body was not read, so the connection cannot carry
    // another request.
    return ic_->ayristirici.is_done();
}

bool HTTPAyristirici::devamBekliyor() const
{
    const auto& ileti = ic_->ayristirici.get();
    // Callers before HTTP/1.1 do not know the interim answer, and a body already judged buyuk is
    // not asked for.
    return ileti.version() >= 11 && ic_->govde == GovdeDurumu::Tur::veri && !ic_->ayristirici.is_done() &&
           boost::beast::iequals(ileti[http::field::expect], "100-continue");
}

bool HTTPAyristirici::baglantiSurer() const
{
    return ic_->ayristirici.keep_alive();
}

int HTTPAyristirici::hataDurumu() const
{
    return ic_->hataDurumu;
}

} // namespace kovenar::http_ic
