#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include <QNetworkProxy>

#include <curl/curl.h>

#include <atomic>
#include <chrono>

namespace kovenar::http_ic {

// One request on its way. Everything but the first block belongs to the transfer thread.
class Aktarim
{
public:
    using Saat = std::chrono::steady_clock;

    Aktarim(GidenIstek istek, HTTPAdresi adres, Saat::time_point baslangic);
    Aktarim(const Aktarim&) = delete;
    Aktarim& operator=(const Aktarim&) = delete;
    ~Aktarim() { kapat(); }

    const Bekleyis<GelenYanit> yanit;
    std::atomic<bool> birakildi = false; // nobody waits for the answer any more
    QNetworkProxy vekil{QNetworkProxy::NoProxy};
    std::function<bool(qint64 bayt)> govdeGeldikce;

    CURL* ac();
    void kapat();
    CURL* tutamac() const { return easy_; }

    // After the exchange: true when a redirect has to be followed with a new one, else `yanit` is answered.
    bool bitti(CURLcode sonuc);
    void zamanDoldu();
    // Looks for progress, then gives the moment at which this transfer has taken too long.
    Saat::time_point sonAn(Saat::time_point simdi);

private:
    static size_t baslikGeldi(char* veri, size_t boy, size_t adet, void* kendi);
    static size_t govdeGeldi(char* veri, size_t boy, size_t adet, void* kendi);
    static int gonderiliyor(void* kendi, char*, char*, int, int);

    void basliklariKur();
    void govdeyiKur();
    void vekiliKur();
    void baslikSatiri(QByteArrayView satir);
    bool yonlendir();
    bool bastaBitti() const;

    GidenIstek istek_;
    HTTPAdresi adres_;
    CURL* easy_ = nullptr;
    curl_slist* basliklar_ = nullptr;
    GelenYanit gelen_;
    bool baslikTamam_ = false;
    bool gonderildi_ = false;
    int yonlendirmeSayisi_ = 0;
    Saat::time_point baslangic_;
    Saat::time_point sonHareket_;
    curl_off_t tasinan_ = 0;
};

} // namespace kovenar::http_ic
