/*
 * Answers the paths of the shared signature: isle picks a handler by the part after the prefix,
 * and the handlers share two tables in memory, the grants and the owners of registered stations. A
 * grant starts unaccepted in yetkiEkle and is accepted through banaVerilen; from then on
 * yetkiRetti lets its holder have a token from belirtec or a relayed call through tasi. A relayed
 * call also needs a station entered by bulutaKaydet, the owner's line at the relay and, for a
 * caller who holds a grant, its remote right.
 */
#include "Deneme/Sunucu/OrtakImzaSunucusu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

// Five minutes. A token carries the rights as they were when it was made, so this is how long a
// changed or withdrawn grant can live on in one.
constexpr qint64 belirtecOmruMs = 300'000;
constexpr qint64 tasimaSiniriMs = 120'000;

Cevap yetkiBulunamadi()
{
    return ret(404, u"YETKI_YOK"_s, u"Böyle bir yetki yok."_s);
}

Nesne haklar(const auto& yetki)
{
    return {{u"sorgu"_s, yetki.sorgu},
            {u"imza"_s, yetki.imza},
            {u"uzak"_s, yetki.uzak},
            {u"durum"_s, yetki.kabul ? u"kabul"_s : u"beklemede"_s}};
}

} // namespace

// The parameters are taken by value because a coroutine keeps them in its frame, where they
// outlive the wait in tasi.
Gorev<Cevap> OrtakImzaSunucusu::isle(HTTPIstegi istek, JSONDegeri govde)
{
    // "/ortak-imza/yetki/k1" splits into "", "ortak-imza", "yetki" and "k1"; dropping the first
    // two leaves the subject and its argument.
    const QStringList yol = istek.yol().split(u'/').mid(2);
    const QString konu = yol.value(0);
    // Answered before the caller is looked up, so the public key can be fetched without signing
    // in.
    if (konu == "acik-anahtar"_L1)
        co_return Cevap{200, Nesne{{u"anahtarlar"_s, JSONDegeri::Dizi{Nesne{{u"kid"_s, imzaci_.kid()},
                                                                            {u"acik"_s, imzaci_.acik()}}}}}};
    const DenemeHesabi* arayan = hesaplar_.arayan(istek);
    if (!arayan)
        co_return Cevap{401};
    if (konu == "belirtec"_L1)
        co_return belirtec(*arayan, govde[u"sahipId"].metinDegeri().value_or(arayan->id));
    // Has to stand before the plain "yetki" case, which would otherwise take a change of one grant
    // for a new one.
    if (konu == "yetki"_L1 && yol.size() > 1)
        co_return yetkiDegistir(*arayan, yol[1], govde);
    if (konu == "yetki"_L1)
        co_return istek.yontem == "GET"_L1 ? verilenler(*arayan) : yetkiEkle(*arayan, govde);
    if (konu == "bana-verilen"_L1)
        co_return banaVerilen(*arayan, istek.yontem, yol.mid(1));
    if (konu == "istasyon"_L1)
        co_return bulutaKaydet(*arayan, govde);
    if (konu == "uzak"_L1)
        co_return co_await tasi(*arayan, yol.value(1), govde);
    co_return Cevap{404};
}

// Points into yetkiler_, so the result holds only until a grant is added or removed. The order of
// the two ids matters: the owner comes first, then the user.
OrtakImzaSunucusu::Yetki* OrtakImzaSunucusu::bul(const QString& sahipId, const QString& kullaniciId)
{
    for (Yetki& yetki : yetkiler_) {
        if (yetki.sahipId == sahipId && yetki.kullaniciId == kullaniciId)
            return &yetki;
    }
    return nullptr;
}

// The index is worked out from the address, so the argument must be an element of yetkiler_
// itself, as bul returns it, and not a copy. The reference is dead afterwards.
void OrtakImzaSunucusu::sil(const Yetki& yetki)
{
    yetkiler_.removeAt(&yetki - yetkiler_.constData());
}

// An empty result means that the caller may go on: as the owner, who needs no grant, or with an
// accepted grant. A grant that still waits gets a code of its own, apart from having none.
std::optional<Cevap> OrtakImzaSunucusu::yetkiRetti(const DenemeHesabi& arayan, const QString& sahipId)
{
    const Yetki* yetki = bul(sahipId, arayan.id);
    if (arayan.id == sahipId || (yetki && yetki->kabul))
        return std::nullopt;
    if (yetki)
        return ret(403, u"ORTAK_YETKI_ONAY_BEKLIYOR"_s, u"Yetki henüz kabul edilmedi."_s);
    return ret(403, u"ORTAK_YETKI_YOK"_s, u"Kart sahibi size yetki vermemiş."_s);
}

Cevap OrtakImzaSunucusu::belirtec(const DenemeHesabi& arayan, const QString& sahipId)
{
    if (const auto cevap = yetkiRetti(arayan, sahipId))
        return *cevap;
    // An owner has no grant in the table, since yetkiEkle refuses one to oneself, and so keeps the
    // single right "sahip". For a user the list is emptied and filled with the names of the rights
    // that are set.
    JSONDegeri::Dizi verilen{u"sahip"_s};
    if (const Yetki* yetki = bul(sahipId, arayan.id)) {
        verilen.clear();
        const Nesne hepsi = haklar(*yetki);
        for (const auto& [hak, var] : hepsi) {
            if (bayrak(var))
                verilen.append(hak);
        }
    }
    const qint64 bitis = saat_.simdiMs() + belirtecOmruMs;
    // "bitis" is in milliseconds and "exp" in seconds: an end of 1,700,000,300,000 goes into the
    // token as 1,700,000,300.
    return {200, Nesne{{u"bitis"_s, bitis},
                       {u"belirtec"_s, imzaci_.belirtec({{u"tid"_s, u"deneme-burosu"_s},
                                                         {u"uid"_s, arayan.id},
                                                         {u"ad"_s, arayan.ad},
                                                         {u"sahip"_s, sahipId},
                                                         {u"yetki"_s, verilen},
                                                         {u"exp"_s, double(bitis) / 1000}})}}};
}

Cevap OrtakImzaSunucusu::verilenler(const DenemeHesabi& arayan)
{
    JSONDegeri::Dizi satirlar;
    for (const Yetki& yetki : std::as_const(yetkiler_)) {
        const DenemeHesabi* kisi = hesaplar_.bul(&DenemeHesabi::id, yetki.kullaniciId);
        if (yetki.sahipId == arayan.id)
            satirlar.append(JSONDegeri(haklar(yetki))
                                .birlestir({{u"id"_s, kisi->id},
                                            {u"ad"_s, kisi->ad},
                                            {u"eposta"_s, kisi->eposta},
                                            {u"rol"_s, u"avukat"_s}}));
    }
    return {200, Nesne{{u"kullanicilar"_s, satirlar}}};
}

Cevap OrtakImzaSunucusu::yetkiEkle(const DenemeHesabi& arayan, const JSONDegeri& govde)
{
    const DenemeHesabi* kisi = hesaplar_.bul(&DenemeHesabi::eposta, metinYaDaBos(govde[u"eposta"]).toLower());
    if (!kisi)
        return ret(404, u"KULLANICI_YOK"_s, u"Kullanıcı bulunamadı."_s);
    if (kisi->id == arayan.id)
        return ret(400, u"KENDINE"_s, u"Kendinize yetki veremezsiniz."_s);
    // A second grant to the same user changes the first one instead of adding a row, so an
    // acceptance already given stays. A new row starts with no rights and unaccepted;
    // yetkiDegistir fills it in, or removes it again if the body grants nothing.
    if (!bul(arayan.id, kisi->id))
        yetkiler_.append({arayan.id, kisi->id});
    return yetkiDegistir(arayan, kisi->id, govde);
}

Cevap OrtakImzaSunucusu::yetkiDegistir(const DenemeHesabi& arayan, const QString& kullaniciId,
                                       const JSONDegeri& govde)
{
    Yetki* yetki = bul(arayan.id, kullaniciId);
    if (!yetki)
        return yetkiBulunamadi();
    // The rights build on each other: signing brings querying with it, and remote use needs
    // querying. With "imza" true and "sorgu" false, both end up true. A missing "uzak" keeps its
    // earlier value, while a missing "imza" or "sorgu" counts as not given.
    yetki->imza = bayrak(govde[u"imza"]);
    yetki->sorgu = yetki->imza || bayrak(govde[u"sorgu"]);
    yetki->uzak = yetki->sorgu && govde[u"uzak"].mantiksalDegeri().value_or(yetki->uzak);
    // Copied before the removal below, which destroys the row that yetki points to. A grant
    // without querying has no rights left, so it leaves the table, and the answer still shows the
    // final state.
    const Cevap cevap{200, haklar(*yetki)};
    if (!yetki->sorgu)
        sil(*yetki);
    return cevap;
}

Cevap OrtakImzaSunucusu::banaVerilen(const DenemeHesabi& arayan, const QString& yontem,
                                     const QStringList& yol)
{
    // Here the caller is the user of the grant, and the path names the owner. DELETE turns the
    // grant down or gives it back; other methods besides GET accept it.
    if (yontem != "GET"_L1) {
        Yetki* yetki = bul(yol.value(0), arayan.id);
        if (!yetki)
            return yetkiBulunamadi();
        if (yontem == "DELETE"_L1)
            sil(*yetki);
        else
            yetki->kabul = true;
        return {};
    }
    JSONDegeri::Dizi satirlar;
    int bekleyen = 0;
    for (const Yetki& yetki : std::as_const(yetkiler_)) {
        if (yetki.kullaniciId != arayan.id)
            continue;
        const DenemeHesabi* sahip = hesaplar_.bul(&DenemeHesabi::id, yetki.sahipId);
        satirlar.append(JSONDegeri(haklar(yetki))
                            .birlestir({{u"sahipId"_s, sahip->id},
                                        {u"sahipAd"_s, sahip->ad},
                                        {u"sahipEposta"_s, sahip->eposta}}));
        // Counts the grants that wait for an answer: of three grants with one accepted, "sayi"
        // gives 2.
        bekleyen += yetki.kabul ? 0 : 1;
    }
    if (yol.value(0) == "sayi"_L1)
        return {200, Nesne{{u"sayi"_s, bekleyen}}};
    return {200, Nesne{{u"kartSahibiOlabilir"_s, true}, {u"yetkiler"_s, satirlar}}};
}

Cevap OrtakImzaSunucusu::bulutaKaydet(const DenemeHesabi& arayan, const JSONDegeri& govde)
{
    const QString id = metinYaDaBos(govde[u"istasyonId"]);
    // An unregistered station falls back to the caller's own id and so passes; one entered under
    // another account is refused, for switching off as well as on.
    if (istasyonSahipleri_.value(id, arayan.id) != arayan.id)
        return ret(403, u"ORTAK_ISTASYON_BASKASININ"_s, u"Bu istasyon başka bir hesaba kayıtlı."_s);
    if (bayrak(govde[u"acik"]))
        istasyonSahipleri_.insert(id, arayan.id);
    else
        istasyonSahipleri_.remove(id);
    return {};
}

Gorev<Cevap> OrtakImzaSunucusu::tasi(DenemeHesabi arayan, QString istasyonId, JSONDegeri govde)
{
    const QString sahipId = istasyonSahipleri_.value(istasyonId);
    if (sahipId.isEmpty())
        co_return ret(404, u"ORTAK_BULUT_YOK"_s, u"İstasyon buluta kayıtlı değil."_s);
    // The table is asked anew for each relayed call, so a withdrawn grant stops them at once,
    // whatever token the caller still holds.
    if (const auto cevap = yetkiRetti(arayan, sahipId))
        co_return *cevap;
    // An owner has no row here and passes without the remote right.
    if (const Yetki* yetki = bul(sahipId, arayan.id); yetki && !yetki->uzak)
        co_return ret(403, u"ORTAK_UZAK_YETKI"_s, u"Uzaktan kullanım yetkiniz yok."_s);
    // Numbers the calls in the order they start, so that surenleriBoz can mark those under way:
    // called after number 3, it spoils the answers of calls up to 3 and leaves 4 alone.
    const int no = ++sonCagri_;
    // The planned fault is used up by the first call to this path; calls to other paths leave it
    // waiting.
    Ariza buSefer =
        govde[u"yol"].metinDegeri() == "/ortak/istek"_L1 ? std::exchange(ariza, Ariza::yok) : Ariza::yok;
    // Cut before the connection check and before anything is sent, so the station can't have acted
    // on the call.
    if (buSefer == Ariza::gitmeden)
        rele_.kopar(sahipId);
    if (!rele_.bagli(sahipId))
        co_return ret(503, u"ORTAK_ISTASYON_CEVRIMDISI"_s, u"İstasyon bağlı değil."_s);

    // Whichever ends first wins: index 0 is the station's answer, index 1 the clock after 120
    // seconds.
    const auto ilk = co_await ilkBiten(rele_.cagir(sahipId, govde.birlestir({{u"t"_s, u"ortak"_s}})),
                                       saat_.bekle(tasimaSiniriMs));
    // Read after the wait, because surenleriBoz may have been called in the meantime.
    if (no <= bozulan_.first)
        buSefer = bozulan_.second;
    if (ilk.index() == 1)
        co_return ret(504, u"ORTAK_ZAMAN_ASIMI"_s, u"İstasyon zamanında yanıt vermedi."_s);
    // An empty answer from the relay and a planned loss look the same to the caller, although in
    // the second case the station may have done the work.
    if (!std::get<0>(ilk) || buSefer == Ariza::yanitKaybi)
        co_return ret(502, u"ORTAK_BAGLANTI_KOPTU"_s, u"İstasyonla bağlantı koptu."_s);
    if (buSefer == Ariza::vekilSayfasi)
        co_return Cevap{504, {}, "<html><body><h1>504 Gateway Time-out</h1></body></html>"};
    co_return *std::get<0>(ilk);
}

} // namespace kovenar::deneme
