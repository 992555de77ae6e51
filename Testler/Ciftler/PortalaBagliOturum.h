/*
 * Turns the requests of a fake page session into real HTTP requests and their replies back into
 * page answers. bagla replaces the session's two hooks: one sends a request, the other opens an
 * address by sending a plain request for it through the same path. The session's cookie box is the
 * shared state: it is read for each request and updated from each reply, so a login carries over
 * to later calls. Transport failures come out as the page errors a browser session would give.
 */
#pragma once

#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "Testler/Ciftler/SahteWebOturumu.h"

namespace kovenar::deneme {

// Lets the page session without a browser speak real HTTP: with its cookies, as its portal's page would.
class PortalaBagliOturum
{
public:
    static void bagla(SahteWebOturumu& oturum, HTTPIstemciPortu& istemci)
    {
        // Both hooks keep references, so the session and the client must outlive every call made
        // through them.
        oturum.yanitla = [&](uyap::SayfaIstegi istek) { return gonder(oturum, istemci, std::move(istek)); };
        oturum.ac = [&](QUrl adres) { return ac(oturum, istemci, std::move(adres)); };
    }

private:
    static Gorev<uyap::SayfaYaniti> gonder(SahteWebOturumu& oturum, HTTPIstemciPortu& istemci,
                                           uyap::SayfaIstegi istek)
    {
        GidenIstek giden;
        giden.yontem = istek.yontem.toUtf8();
        giden.adres = QString::fromUtf8(istek.url.toEncoded());
        giden.toplamSinir = std::chrono::milliseconds(istek.zamanAsimiMs);
        giden.baglantiyiKapat = true;
        for (const auto& [ad, deger] : istek.basliklar.asKeyValueRange())
            giden.baslikKoy(ad.toUtf8(), deger.toUtf8());
        if (istek.referer)
            giden.baslikKoy("referer", istek.referer->toUtf8());
        giden.baslikKoy("cookie", cerezBasligi(oturum));
        govdeKoy(giden, istek);
        try {
            const GelenYanit gelen = co_await istemci.gonder(std::move(giden));
            // Cookies are taken before a redirect is looked at, so one set by the redirecting
            // reply already goes with the request that follows it.
            cerezAl(oturum, gelen.basliklar.value(u"set-cookie"_s));
            // A redirected write is not followed: the caller gets status 0 with the address it
            // asked for, and no headers or body.
            if (gelen.yonlendirme && istek.yazma)
                co_return uyap::SayfaYaniti{0, istek.url, {}, {}};
            // Other redirected requests that aren't GET go on as a fresh request with only the new
            // address; the old method, headers and body are left behind.
            if (gelen.yonlendirme && istek.yontem != "GET"_L1)
                co_return co_await gonder(oturum, istemci, {.url = QUrl(*gelen.yonlendirme)});
            co_return uyap::SayfaYaniti{gelen.durum, QUrl(gelen.sonAdres), gelen.basliklar, gelen.govde};
        } catch (const TasimaHatasi& h) {
            if (h.tur == TasimaHatasi::Tur::zamanAsimi)
                throw uyap::SayfaHatasi::zamanAsimi();
            throw uyap::SayfaHatasi::ag(u"TypeError: Failed to fetch"_s);
        }
    }

    static Gorev<void> ac(SahteWebOturumu& oturum, HTTPIstemciPortu& istemci, QUrl adres)
    {
        uyap::SayfaIstegi istek;
        istek.url = adres;
        try {
            // The answer itself is not looked at, so a 404 page counts as opened; only a failure
            // to get any answer becomes a load error.
            co_await gonder(oturum, istemci, std::move(istek));
        } catch (const uyap::SayfaHatasi&) {
            throw uyap::SayfaHatasi::yuklenemedi(u"net::ERR_CONNECTION_REFUSED"_s);
        }
    }

    static void govdeKoy(GidenIstek& giden, const uyap::SayfaIstegi& istek)
    {
        // A text body given with GET is dropped.
        if (const auto* metin = std::get_if<QString>(&istek.govde); metin && istek.yontem != "GET"_L1)
            giden.govde = metin->toUtf8();
        const auto* alanlar = std::get_if<uyap::SayfaIstegi::Alanlar>(&istek.govde);
        if (!alanlar)
            return;
        QByteArray govde;
        for (const auto& alan : *alanlar) {
            // One part per field: a field "a" with the value "1" gives its disposition line, an
            // empty line, then 1. A field with base64 is a file: it is sent as decoded bytes, and
            // takes the field's name when it has no file name.
            govde += "--SINIR\r\ncontent-disposition: form-data; name=\"" + alan.ad.toUtf8() + '"';
            if (alan.base64)
                govde += "; filename=\"" + alan.dosyaAdi.value_or(alan.ad).toUtf8() + '"';
            govde += "\r\n\r\n";
            govde += alan.base64 ? QByteArray::fromBase64(alan.base64->toLatin1())
                                 : alan.deger.value_or(QString()).toUtf8();
            govde += "\r\n";
        }
        giden.baslikKoy("content-type", "multipart/form-data; boundary=SINIR");
        giden.govde = govde + "--SINIR--\r\n";
    }

    static QByteArray cerezBasligi(const SahteWebOturumu& oturum)
    {
        QStringList parcalar;
        for (const auto& cerez : oturum.cerezKutusu)
            parcalar.append(cerez.ad + u'=' + cerez.deger);
        return parcalar.join(u"; "_s).toUtf8();
    }

    static void cerezAl(SahteWebOturumu& oturum, const QString& baslik)
    {
        if (baslik.isEmpty())
            return;
        uyap::WebCerezi cerez;
        cerez.ad = baslik.section(u'=', 0, 0);
        // Only the first '=' splits name from value, and attributes are cut off: "k=a=b; Path=/"
        // gives the name k and the value a=b. The domain stays unset.
        cerez.deger = baslik.section(u'=', 1).section(u';', 0, 0);
        cerez.yalnizHttp = true;
        // A cookie of the same name is replaced, so the header never carries an old value beside
        // the new one set here.
        std::erase_if(oturum.cerezKutusu, [&](const auto& eski) { return eski.ad == cerez.ad; });
        oturum.cerezKutusu.push_back(cerez);
    }
};

} // namespace kovenar::deneme
