#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <deque>
#include <vector>

namespace kovenar {

namespace gorev_ic {

template <class T>
struct AkisDurumu
{
    std::deque<T> degerler;
    std::size_t sinir = 0;
    bool bitti = false;
    bool okuyucuGitti = false;
    std::optional<Bekleyis<void>> okuyucu;

    void uyandir()
    {
        if (auto bekleyen = std::exchange(okuyucu, std::nullopt))
            bekleyen->coz();
    }
};

} // namespace gorev_ic

// The reading end of a stream, for one reader on the main thread:
//     while (auto deger = co_await akis.sonraki()) …
template <class T>
class Akis
{
public:
    explicit Akis(std::shared_ptr<gorev_ic::AkisDurumu<T>> durum)
        : durum_(std::move(durum))
    {}
    Akis(Akis&&) noexcept = default;
    Akis& operator=(Akis&& diger) noexcept
    {
        std::swap(durum_, diger.durum_);
        return *this;
    }
    ~Akis()
    {
        if (durum_) {
            durum_->okuyucuGitti = true;
            durum_->degerler.clear();
        }
    }

    // A stream that has already ended.
    static Akis bos()
    {
        auto durum = std::make_shared<gorev_ic::AkisDurumu<T>>();
        durum->bitti = true;
        return Akis(std::move(durum));
    }

    // The next value; nothing once the stream has ended.
    Gorev<std::optional<T>> sonraki() { return oku(durum_); }

private:
    static Gorev<std::optional<T>> oku(std::shared_ptr<gorev_ic::AkisDurumu<T>> durum)
    {
        while (durum->degerler.empty()) {
            if (durum->bitti)
                co_return std::nullopt;
            const Bekleyis<void> geldi;
            durum->okuyucu = geldi;
            co_await geldi;
        }
        std::optional<T> deger(std::move(durum->degerler.front()));
        durum->degerler.pop_front();
        co_return deger;
    }

    std::shared_ptr<gorev_ic::AkisDurumu<T>> durum_;
};

// The writing end. Keeps every value, or the newest `sinir` undelivered ones.
template <class T>
class AkisYazari
{
public:
    explicit AkisYazari(std::size_t sinir = 0) { durum_->sinir = sinir; }

    // Call once.
    Akis<T> akis() const { return Akis<T>(durum_); }

    void yaz(T deger) const
    {
        if (durum_->bitti || durum_->okuyucuGitti)
            return;
        if (durum_->sinir && durum_->degerler.size() >= durum_->sinir)
            durum_->degerler.pop_front();
        durum_->degerler.push_back(std::move(deger));
        durum_->uyandir();
    }
    void bitir() const
    {
        durum_->bitti = true;
        durum_->uyandir();
    }
    bool okuyucuGitti() const { return durum_->okuyucuGitti; }

private:
    std::shared_ptr<gorev_ic::AkisDurumu<T>> durum_ = std::make_shared<gorev_ic::AkisDurumu<T>>();
};

// One writer, any number of streams; each gets every value published after it was made.
template <class T>
class Yayin
{
public:
    Yayin() = default;
    Yayin(const Yayin&) = delete;
    Yayin& operator=(const Yayin&) = delete;
    ~Yayin() { bitir(); }

    Akis<T> akis(std::size_t sinir = 0) { return ekle(AkisYazari<T>(sinir)); }
    Akis<T> ekle(AkisYazari<T> yazar)
    {
        yazarlar_.push_back(yazar);
        return yazar.akis();
    }
    void yayinla(const T& deger)
    {
        std::erase_if(yazarlar_, [](const auto& y) { return y.okuyucuGitti(); });
        for (const auto& yazar : yazarlar_)
            yazar.yaz(deger);
    }
    void bitir()
    {
        for (const auto& yazar : std::exchange(yazarlar_, {}))
            yazar.bitir();
    }

private:
    std::vector<AkisYazari<T>> yazarlar_;
};

// A state: each new stream begins with the latest value, an equal one is not sent again, and of the
// undelivered ones the newest 16 are kept.
template <class T>
class DurumYayini
{
public:
    DurumYayini() = default;
    explicit DurumYayini(T ilk)
        : son_(std::move(ilk))
    {}

    const std::optional<T>& son() const { return son_; }
    void yayinla(T deger)
    {
        if (son_ == deger)
            return;
        son_ = std::move(deger);
        yayin_.yayinla(*son_);
    }
    Akis<T> akis()
    {
        AkisYazari<T> yazar(16);
        if (son_)
            yazar.yaz(*son_);
        return yayin_.ekle(std::move(yazar));
    }
    void bitir() { yayin_.bitir(); }

private:
    std::optional<T> son_;
    Yayin<T> yayin_;
};

} // namespace kovenar
