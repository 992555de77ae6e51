#include "KovenarHizmetler/Tebligat/UetsKutusu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Json/TamsayiOku.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "KovenarTemel/Zaman/PortalZamani.h"
#include "KovenarUyap/Uets/UetsUclari.h"

#include <QRegularExpression>

namespace kovenar::hizmet {

namespace {

namespace Uclar = uyap::UetsUclari;

std::optional<QString> metin(const JSONDegeri& deger)
{
    const QString kirpik = deger.esnekMetin().value_or(QString()).trimmed();
    return kirpik.isEmpty() ? std::nullopt : std::optional(kirpik);
}

const JSONDegeri& uye(const JSONDegeri& oge, const Uclar::Adlar& adlar)
{
    return oge[adlar[0]].nullMu() ? oge[adlar[1]] : oge[adlar[0]];
}

std::optional<QString> zamanMetni(const JSONDegeri& deger)
{
    if (const auto ms = deger.sayiDegeri(); ms > 1e11 && ms < 1e14)
        return istanbulTarihSaati(qint64(*ms));
    const auto yazi = metin(deger);
    const auto an = yazi ? portalZamaniCoz(*yazi) : std::nullopt;
    return an ? istanbulTarihSaati(*an) : yazi;
}

struct Olay
{
    QStringView kod;
    QStringView cumle;
    std::optional<TebligatDurumu> durum;
};

// "READ_TIMEOUT" and "readTimeout" are one code.
const Olay* olayBul(const JSONDegeri& deger)
{
    static constexpr std::array<Olay, 6> olaylar{{
        {u"acceptance", u"Gönderi sisteme kabul edildi", TebligatDurumu::okunmadi},
        {u"delivery", u"Elektronik tebligat adresine ulaştı", TebligatDurumu::okunmadi},
        {u"retrieval", u"Muhatap tarafından açıldı (tebellüğ)", TebligatDurumu::okundu},
        {u"readtimeout", u"5. gün sonunda okunmuş sayıldı", TebligatDurumu::sayildi},
        {u"expiration", u"Süre doldu", {}},
        {u"nondelivery", u"Teslim edilemedi", {}},
    }};
    QString kod = metinYaDaBos(deger).toLower();
    kod.removeIf([](QChar c) { return c < u'a' || c > u'z'; });
    const auto olay = std::ranges::find(olaylar, QStringView(kod), &Olay::kod);
    return olay == olaylar.end() ? nullptr : &*olay;
}

// Services write "never" as 0, "-" or a date of another century; that is no evidence of an opening.
TebligatDurumu okunmaDurumu(const JSONDegeri& oge, const std::optional<QString>& okunma)
{
    if (const Olay* olay = olayBul(uye(oge, Uclar::Oge::durum)); olay && olay->durum)
        return *olay->durum;
    const auto an = okunma ? portalZamaniCoz(*okunma) : std::nullopt;
    return an && istanbulda(*an).date().year() / 100 == 20 ? TebligatDurumu::okundu
                                                           : TebligatDurumu::bilinmiyor;
}

// Subjects often come in capitals, which only the Turkish lower case reads rightly.
void konudanOku(UetsTebligati& t)
{
    using Tur = UetsTebligati::Tur;
    static const QRegularExpression icra(u"icra dairesi|icra müdürlüğü"_s), dava(u"mahkemesi|savcılığı"_s);
    static const QRegularExpression merci(u"mahkemesi|dairesi|müdürlüğü|başkanlığı|savcılığı|kurumu|daire"_s);
    static const QRegularExpression dosyaNo(uR"((\d{4})\s*/\s*(\d{1,7}))"_s), noter(u"n[oö]ter"_s);
    const QString kucuk = trKucuk(t.konu);
    if (icra.match(kucuk).hasMatch())
        t.tur = Tur::icra;
    else if (dava.match(kucuk).hasMatch())
        t.tur = Tur::dava;
    else if (noter.match(trKucuk(t.gonderen)).hasMatch())
        t.tur = Tur::noter;

    if (const auto bulunan = merci.match(kucuk); bulunan.hasMatch())
        t.merci = t.konu.left(bulunan.capturedEnd()).trimmed();
    else if (t.tur == Tur::noter)
        t.merci = t.gonderen;
    if (const auto no = dosyaNo.match(t.konu); no.hasMatch())
        t.dosyaNo = no.captured(1) + u'/' + no.captured(2);
}

const JSONDegeri::Dizi* ogeDizisi(const JSONDegeri& liste)
{
    if (liste.diziDegeri())
        return liste.diziDegeri();
    for (const QStringView ad : Uclar::listeAdlari) {
        if (const auto* dizi = liste[ad].diziDegeri())
            return dizi;
    }
    return nullptr;
}

// Items of which none has an identifier have it under another name: none could be told as new.
bool listeMi(const JSONDegeri& govde)
{
    const auto* ogeler = ogeDizisi(govde[u"liste"]);
    const auto kimlikli = [](const JSONDegeri& oge) { return metin(uye(oge, Uclar::Oge::id)).has_value(); };
    return govde[u"ok"].mantiksalDegeri() != false && ogeler &&
           (ogeler->isEmpty() || std::ranges::any_of(*ogeler, kimlikli)) &&
           !UetsKutusu::listeHatasi(govde[u"liste"]);
}

} // namespace

Gorev<YerelYanit> UetsKutusu::sor(QString yontem, UetsIslemi islem, JSONDegeri govde,
                                  std::shared_ptr<const KartPini> pin)
{
    IstekBaglami baglam = kaynakBaglami(yontem, hamDeger(islem));
    baglam.pin = std::move(pin);
    baglam.sorgu.insert(ArsivKurallari::yalnizCanli, u"1"_s);
    return uets_.isle(islem, std::move(govde), std::move(baglam));
}

Gorev<UetsOturumu> UetsKutusu::oturum(QString yontem, UetsIslemi islem)
{
    const YerelYanit yanit = co_await sor(yontem, islem);
    co_return UetsOturumu::coz(yanit.durum >= 400 ? yanitiOku(yanit) : yanit.govde.value_or(JSONDegeri()));
}

Gorev<YerelYanit> UetsKutusu::eimzaDene(std::shared_ptr<const KartPini> pin)
{
    return sor(u"POST"_s, UetsIslemi::eimzaIleGiris, JSONDegeri::Nesne(), std::move(pin));
}

Gorev<UetsOturumu> UetsKutusu::eimzaIleGiris()
{
    const YerelYanit yanit = co_await pin_.calistir(u"UETS'e e-imzanızla girmek için"_s,
                                                    std::bind_front(&UetsKutusu::eimzaDene, this));
    co_return UetsOturumu::coz(yanit.govde.value_or(JSONDegeri()));
}

Gorev<UetsOturumu> UetsKutusu::eimzaIleGirisDene()
{
    co_return UetsOturumu::coz((co_await eimzaDene(nullptr)).govde.value_or(JSONDegeri()));
}

Gorev<UetsGelenKutusu> UetsKutusu::listele(qint64 adet)
{
    const YerelYanit yanit = co_await sor(u"POST"_s, UetsIslemi::mesajlar,
                                          gelenKutusuSuzgeci(std::clamp<qint64>(adet, 1, enUzunListe)));
    const JSONDegeri govde = yanit.govde.value_or(JSONDegeri());
    if (yanit.durum < 300 && listeMi(govde) && !bayrak(govde[u"onbellek"]))
        co_return satirlar(govde);

    if ((co_await durum()).durum != UetsOturumu::Durum::bagli)
        throw KovenarHatasi(u"UETS_OTURUM_YOK"_s, u"UETS oturumu kapalı. Yeniden bağlanın."_s, 409);
    if (const auto ileti = listeHatasi(yanitiOku(yanit)[u"liste"]))
        throw KovenarHatasi(u"UETS_HATA"_s, *ileti, 502);
    throw yanitOkunamadi();
}

Gorev<UetsTebligatDetayi> UetsKutusu::tebligatAc(QString id, bool onay)
{
    if (!onay)
        throw KovenarHatasi(u"ONAY_GEREKLI"_s, u"Tebligatı açmak tebellüğ sayılır; önce onay verilmeli."_s,
                            428);
    try {
        co_return ayrintiCoz(co_await uets_.tebligatDetayi(id, onay), id);
    } catch (const KovenarHatasi& hata) {
        if (belirsizMi(hata))
            throw;
        throw KovenarHatasi(hata.kod, hata.ileti + u" Tebligat açılmadı."_s, hata.httpDurum, hata.ayrinti);
    }
}

Gorev<QList<UetsDelilOlayi>> UetsKutusu::deliller(QString id)
{
    const JSONDegeri yanit = co_await uets_.tebligatDelilleri(id);
    QList<UetsDelilOlayi> olaylar;
    for (const JSONDegeri& oge : yanit[u"deliller"].dizi()) {
        const JSONDegeri& kod = uye(oge, Uclar::Delil::olay);
        const Olay* olay = olayBul(kod);
        olaylar.append({olaylar.size(), olay ? olay->cumle.toString() : metin(kod).value_or(u"Olay"_s),
                        zamanMetni(uye(oge, Uclar::Delil::zaman))});
    }
    co_return olaylar;
}

JSONDegeri UetsKutusu::gelenKutusuSuzgeci(qint64 adet)
{
    namespace S = Uclar::Suzgec;
    return JSONDegeri::Nesne{{S::klasor, S::gelenKutusu}, {S::adet, adet}, S::siraUyesi, S::enYeniOnce};
}

bool UetsKutusu::gelenKutusuMu(const JSONDegeri& suzgec)
{
    namespace S = Uclar::Suzgec;
    static const QStringList uyeler{S::klasor, S::adet, S::siraUyesi.first, S::enYeniOnce.first};
    for (const auto& [ad, deger] : suzgec.nesne()) {
        if (!deger.nullMu() && !uyeler.contains(ad))
            return false;
    }
    return gelenKutusundaMi(suzgec);
}

bool UetsKutusu::gelenKutusundaMi(const JSONDegeri& suzgec)
{
    const JSONDegeri& klasor = suzgec[Uclar::Suzgec::klasor];
    return klasor.nullMu() || tamsayiOku(klasor) == Uclar::Suzgec::gelenKutusu;
}

bool UetsKutusu::enYenilerMi(const JSONDegeri& suzgec)
{
    const auto aynisi = [&](const auto& uye) { return suzgec[uye.first] == JSONDegeri(uye.second); };
    return aynisi(Uclar::Suzgec::siraUyesi) && aynisi(Uclar::Suzgec::enYeniOnce);
}

bool UetsKutusu::enUzunMu(const JSONDegeri& suzgec)
{
    return tamsayiOku(suzgec[Uclar::Suzgec::adet]) >= enUzunListe;
}

JSONDegeri::Dizi UetsKutusu::ogeler(const JSONDegeri& liste)
{
    const auto* dizi = ogeDizisi(liste);
    return dizi ? JSONDegeri::Dizi(*dizi) : JSONDegeri::Dizi();
}

std::optional<QString> UetsKutusu::listeHatasi(const JSONDegeri& liste)
{
    const JSONDegeri& ileti = liste[Uclar::Uye::ileti];
    return ileti.metinDegeri() && ogeler(liste).isEmpty() ? metin(ileti) : std::nullopt;
}

std::optional<QList<UetsTebligati>> UetsKutusu::listeCoz(const std::optional<JSONDegeri>& govde)
{
    return govde && listeMi(*govde) ? std::optional(satirlar(*govde).tebligatlar) : std::nullopt;
}

UetsGelenKutusu UetsKutusu::satirlar(const JSONDegeri& govde)
{
    UetsGelenKutusu kutu{{}, tamsayiOku(govde[u"toplam"]), tamsayiOku(govde[u"okunmamis"])};
    for (const JSONDegeri& oge : ogeler(govde[u"liste"]))
        kutu.tebligatlar.append(ogeOzeti(oge));
    return kutu;
}

UetsTebligati UetsKutusu::ogeOzeti(const JSONDegeri& oge)
{
    UetsTebligati t{.id = metin(uye(oge, Uclar::Oge::id)).value_or(QString()),
                    .konu = metin(uye(oge, Uclar::Oge::konu)).value_or(QString()),
                    .gonderen = metin(uye(oge, Uclar::Oge::gonderen)).value_or(QString()),
                    .barkod = metin(uye(oge, Uclar::Oge::barkod)),
                    .gonderim = zamanMetni(uye(oge, Uclar::Oge::gonderim)),
                    .okunma = zamanMetni(uye(oge, Uclar::Oge::okunma))};
    t.durum = okunmaDurumu(oge, t.okunma);
    if (t.durum == TebligatDurumu::okunmadi && bayrak(oge[kutudanGitti]))
        t.durum = TebligatDurumu::bilinmiyor;
    konudanOku(t);
    return t;
}

UetsTebligatDetayi UetsKutusu::ayrintiCoz(const JSONDegeri& yanit, const QString& id)
{
    UetsTebligatDetayi detay{ogeOzeti(yanit[u"detay"]), {}};
    if (detay.tebligat.id.isEmpty())
        detay.tebligat.id = id;
    for (const JSONDegeri& parca : yanit[u"parcalar"].dizi()) {
        if (const auto parcaId = metin(parca[u"id"]))
            detay.parcalar.append({*parcaId, metin(parca[u"ad"]).value_or(u"Belge"_s),
                                   parca[u"boyut"].tamsayiDegeri(), metin(parca[u"icerikTuru"])});
    }
    return detay;
}

} // namespace kovenar::hizmet
