/*
 * Answers portal requests from cases held in memory. isle() notes a request and leads it past the
 * gate, the log-in, the network, the session mark and the queued failures before dosyaAra() or
 * dosyadan() builds the answer. Ids carry the session number, which a new log-in raises, so ids
 * given out earlier stop matching.
 */
#include "Testler/Ciftler/KurguPortal.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Metin/Base64.h"

#include <algorithm>

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

// Wraps a payload in the success envelope: "ok" is true and "data" holds the value.
YerelYanit veri(JSONDegeri deger)
{
    return YerelYanit::tamam(Nesne{{u"ok"_s, true}, {u"data"_s, std::move(deger)}});
}

} // namespace

void KurguPortal::baglan(const QString& tc)
{
    durumlar_.yayinla({Bilesen::uyapAvukat, BaglantiDurumu::baglaniyor, {}, false});
    bagli_ = tc;
    ++oturum_;
    // Published only after lawyer and session number are set, so whoever reacts to it already
    // meets the new session.
    durumlar_.yayinla({Bilesen::uyapAvukat, BaglantiDurumu::bagli, {}, false});
}

void KurguPortal::kop()
{
    // The session number stays as it is; earlier ids go stale at the next log-in, not here.
    bagli_.reset();
    durumlar_.yayinla({Bilesen::uyapAvukat, BaglantiDurumu::kopuk, {}, false});
}

QString KurguPortal::dosyaId(qsizetype yer) const
{
    // The first case in session 2 is "o2-d0". The number is the place in the lawyer's list, so
    // inserting a case ahead of others shifts their ids.
    return u"o%1-d%2"_s.arg(oturum_).arg(yer);
}

QString KurguPortal::evrakId(int sira) const
{
    return u"o%1-e%2"_s.arg(oturum_).arg(sira);
}

int KurguPortal::evrakSirasi(const QString& evrakId)
{
    // Undoes evrakId(): "o2-e7" is cut at the 'e' and leaves 7. Text without an 'e' gives 0.
    return evrakId.section(u'e', 1).toInt();
}

QByteArray KurguPortal::icerik(const QString& tc, int sira)
{
    return u"%PDF Müvekkil sırrı: %1 için %2. evrak"_s.arg(tc).arg(sira).toUtf8();
}

qsizetype KurguPortal::kacKez(UyapIslemi islem) const
{
    return std::ranges::count(istekler, islem, &Istek::islem);
}

JSONDegeri KurguPortal::evrakListesi(const Dosya& dosya) const
{
    JSONDegeri::Dizi satirlar;
    for (const Evrak& evrak : dosya.evraklar)
        satirlar.append(Nesne{{u"evrakId"_s, evrakId(evrak.sira)},
                              {u"tur"_s, evrak.tur},
                              {u"onaylandigiTarih"_s, evrak.tarih},
                              {u"birimEvrakNo"_s, evrak.no},
                              {u"gonderenYerKisi"_s, evrak.gonderen}});
    // The full list is keyed by case number; the short one takes the first 20 rows in the order
    // the test gave them, unsorted.
    return Nesne{{u"tumEvraklar"_s, Nesne{{dosya.no, satirlar}}}, {u"son20Evrak"_s, satirlar.mid(0, 20)}};
}

Gorev<YerelYanit> KurguPortal::isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    // Noted before any check, so refused requests count in kacKez() too.
    istekler.append({islem, govde, baglam, saat_.simdiMs()});
    // The gate is emptied before the wait, so it holds a single request and others can pass
    // meanwhile.
    if (const auto beklenen = std::exchange(kapi, std::nullopt))
        co_await beklenen->iptalde([] {});
    if (islem == UyapIslemi::onbellekDurum)
        co_return YerelYanit::tamam(Nesne{{u"ok"_s, true}});
    if (!bagli_)
        co_return YerelYanit::hata(409, u"OTURUM_YOK"_s, u"Oturum yok."_s);
    if (agYok)
        co_return ulasilamadi();
    // A request without a mark skips this check; the mark to send back comes from a dosyaAra()
    // answer.
    if (govde.uye(u"oturum") && govde[u"oturum"] != oturumImi())
        co_return YerelYanit::hata(409, u"OTURUM_DEGISTI"_s, u"Yeniden giriş yapıldı."_s);
    if (islem == UyapIslemi::kullaniciBilgileri)
        co_return veri(
            Nesne{{u"tcKimlikNo"_s, *bagli_}, {u"ad"_s, bagli_ == ayse ? u"Ayşe"_s : u"Mehmet"_s}});
    // Only requests that got past the checks above use up an entry. With an empty entry followed
    // by a failure, the first request passes and the second fails.
    if (!arizalar.empty()) {
        const auto ariza = arizalar.front();
        arizalar.pop_front();
        if (ariza)
            co_return *ariza;
    }
    co_return islem == UyapIslemi::dosyaAra ? dosyaAra(govde) : dosyadan(islem, govde);
}

YerelYanit KurguPortal::dosyaAra(const JSONDegeri& govde)
{
    const QList<Dosya> hepsi = dosyalar.value(*bagli_);
    // A missing code counts as 0 and asks for open cases; another number asks for closed ones.
    const bool acik = govde[u"dosyaDurumKod"].tamsayiDegeri().value_or(0) == 0;
    JSONDegeri::Dizi satirlar;
    for (qsizetype i = 0; i < hepsi.size(); ++i) {
        if (hepsi[i].acik != acik || govde[u"birim"].metinDegeri().value_or(birimKodu) != birimKodu)
            continue;
        satirlar.append(Nesne{{u"dosyaId"_s, dosyaId(i)},
                              {u"dosyaNo"_s, hepsi[i].no},
                              {u"birimId"_s, birimId},
                              {u"birimAdi"_s, birimAdi}});
    }
    const qint64 boy = std::min(govde[u"pageSize"].tamsayiDegeri().value_or(500), enCokSatir);
    const qint64 sayfa = govde[u"pageNumber"].tamsayiDegeri().value_or(1);
    // Pages count from 1: with 5 matches and a page size of 2, page 2 holds the third and fourth,
    // and the second element still says 5.
    YerelYanit yanit =
        veri(JSONDegeri::Dizi{JSONDegeri(satirlar.mid((sayfa - 1) * boy, boy)), JSONDegeri(satirlar.size())});
    yanit.govde->ayarla(u"oturum"_s, oturumImi());
    return yanit;
}

YerelYanit KurguPortal::dosyadan(UyapIslemi islem, const JSONDegeri& govde) const
{
    const QList<Dosya> hepsi = dosyalar.value(*bagli_);
    for (qsizetype i = 0; i < hepsi.size(); ++i) {
        // Ids are rebuilt for the current session and compared, so a stale one matches nothing and
        // falls through to the errors below.
        if (dosyaId(i) != metinYaDaBos(govde[u"dosyaId"]))
            continue;
        if (islem == UyapIslemi::dosyaEvraklar)
            return veri(evrakListesi(hepsi[i]));
        for (const Evrak& evrak : hepsi[i].evraklar) {
            if (evrakId(evrak.sira) == metinYaDaBos(govde[u"evrakId"]))
                return YerelYanit::tamam(Nesne{{u"base64"_s, base64Yaz(icerik(*bagli_, evrak.sira))},
                                               {u"contentType"_s, u"application/pdf"_s}});
        }
    }
    if (islem == UyapIslemi::belge)
        return YerelYanit::hata(500, u"BELGE_DEGIL"_s, u"Belge alınamadı."_s);
    const Nesne hata{{u"kod"_s, u"DIGER"_s}, {u"mesaj"_s, u"Bayatladı."_s}, {u"uyapKodu"_s, eskiDosya}};
    // Unlike a failed document request, this miss is a success envelope with the error inside.
    YerelYanit yanit = veri(Nesne{{u"errorCode"_s, eskiDosya}, {u"error"_s, u"Kayıt bulunamadı."_s}});
    yanit.govde->ayarla(u"uyapHata"_s, hata);
    return yanit;
}

} // namespace kovenar::deneme
