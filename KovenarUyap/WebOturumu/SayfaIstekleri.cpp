/*
 * Runs requests through the script inside a page. yap turns a request into JSON, waits until the
 * script listens, enters the request in surenler_ under a new number and sends the text in pieces.
 * The answer comes through yanitGeldi, which collects Base64 pieces until the last one, a JSON
 * text, settles the wait; yap then decodes the body. kapat fails the open requests and wakes those
 * that wait for the script.
 */
#include "KovenarUyap/WebOturumu/SayfaIstekleri.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

#include <numeric>

namespace kovenar::uyap {

namespace {

constexpr qsizetype parcaBoyu = 1024 * 1024;
// Larger bodies are put together on a worker thread.
constexpr qsizetype buyukGovde = 256 * 1024;
constexpr qint64 hazirSiniri = 10'000;
constexpr qint64 yanitPayi = 5'000;

// A rough size in UTF-16 units, good enough to choose the thread; names and headers are not
// counted.
qsizetype govdeBoyu(const SayfaIstegi& istek)
{
    if (const auto* metin = std::get_if<QString>(&istek.govde))
        return metin->size();
    qsizetype boy = 0;
    if (const auto* alanlar = std::get_if<SayfaIstegi::Alanlar>(&istek.govde)) {
        for (const auto& alan : *alanlar)
            boy += alan.deger.value_or(QString()).size() + alan.base64.value_or(QString()).size();
    }
    return boy;
}

// A field with Base64 content goes as a file, named after the field if it has no file name; others
// go as plain text.
JSONDegeri alanNesnesi(const CokParcaliAlan& alan)
{
    if (!alan.base64)
        return JSONDegeri::Nesne{{u"ad"_s, alan.ad}, {u"deger"_s, alan.deger.value_or(QString())}};
    return JSONDegeri::Nesne{{u"ad"_s, alan.ad},
                             {u"base64"_s, *alan.base64},
                             {u"dosyaAdi"_s, alan.dosyaAdi.value_or(alan.ad)},
                             {u"tur"_s, alan.mimeTuru.value_or(u"application/octet-stream"_s)}};
}

QString istekMetni(const SayfaIstegi& istek)
{
    JSONDegeri::Nesne basliklar;
    for (auto b = istek.basliklar.cbegin(); b != istek.basliklar.cend(); ++b)
        basliklar.ayarla(b.key(), b.value());
    const bool dahil = istek.kimlikBilgisi == SayfaIstegi::KimlikBilgisi::dahil;
    JSONDegeri::Nesne nesne{{u"url"_s, QString::fromLatin1(istek.url.toEncoded())},
                            {u"yontem"_s, istek.yontem},
                            {u"basliklar"_s, basliklar},
                            {u"yazma"_s, istek.yazma},
                            {u"belge"_s, istek.ikili},
                            {u"sinirMs"_s, istek.zamanAsimiMs},
                            {u"kimlik"_s, dahil ? u"include"_s : u"same-origin"_s}};
    if (istek.referer)
        nesne.ayarla(u"referer"_s, *istek.referer);
    if (const auto* metin = std::get_if<QString>(&istek.govde))
        nesne.ayarla(u"metin"_s, *metin);
    if (const auto* alanlar = std::get_if<SayfaIstegi::Alanlar>(&istek.govde)) {
        JSONDegeri::Dizi dizi;
        for (const auto& alan : *alanlar)
            dizi.append(alanNesnesi(alan));
        nesne.ayarla(u"alanlar"_s, dizi);
    }
    return JSONDegeri(nesne).jsonMetni();
}

// The last piece: status, address and headers, or why there are none.
std::variant<SayfaYaniti, SayfaHatasi> sonuOku(const QString& metin)
{
    const JSONDegeri son = JSONDegeri::ayristir(metin).value_or(nullptr);
    if (son[u"zamanAsimi"].jsDogru())
        return SayfaHatasi::zamanAsimi();
    if (const auto hata = son[u"hata"].metinDegeri())
        return SayfaHatasi::ag(*hata);
    SayfaYaniti yanit;
    yanit.durum = int(son[u"durum"].tamsayiDegeri().value_or(0));
    yanit.sonUrl = QUrl(son[u"sonUrl"].metinHali());
    for (const auto& [ad, deger] : son[u"basliklar"].nesne())
        yanit.basliklar[ad] = deger.metinHali();
    return yanit;
}

// Each piece is decoded by itself, so a piece must hold whole groups of four characters or end the
// body; a group split over two pieces would spoil the bytes.
QByteArray birlestir(const QList<QByteArray>& parcalar)
{
    QByteArray govde;
    // Four Base64 characters make three bytes: a piece of 1000 characters reserves 750.
    govde.reserve(std::accumulate(parcalar.begin(), parcalar.end(), qsizetype(0),
                                  [](qsizetype boy, const auto& p) { return boy + p.size() / 4 * 3; }));
    for (const auto& parca : parcalar)
        govde += QByteArray::fromBase64(parca);
    return govde;
}

} // namespace

// Keeps a request in the table for as long as its task waits.
class SayfaIstekleri::Kayit
{
public:
    Kayit(std::map<int, Suren>& surenler, int no)
        : surenler_(surenler)
        , no_(no)
    {
        surenler_.emplace(no_, Suren());
    }
    // A copy's destructor would remove the entry while the request still runs.
    Kayit(const Kayit&) = delete;
    Kayit& operator=(const Kayit&) = delete;
    // Runs however yap ends, by exception too; yanitGeldi then drops late pieces because it finds
    // no entry.
    ~Kayit() { surenler_.erase(no_); }

private:
    std::map<int, Suren>& surenler_;
    int no_;
};

Gorev<SayfaYaniti> SayfaIstekleri::yap(SayfaIstegi istek)
{
    if (kapali_)
        throw SayfaHatasi::kapandi();
    QString metin;
    // The text is made before the wait for the script, since a further wait after it could let a
    // new document replace the one that is listening.
    if (govdeBoyu(istek) > buyukGovde)
        metin = co_await arkaPlanda([istek] { return istekMetni(istek); });
    else
        metin = istekMetni(istek);
    co_await hazirBekle(std::min(istek.zamanAsimiMs, hazirSiniri));
    const int no = ++sonNo_;
    const Kayit kayit(surenler_, no);
    // The handle is taken out of the table, and yanitGeldi settles the same wait through the
    // entry.
    const auto yanit = surenler_.at(no).yanit;
    co_await gonder(no, std::move(metin));
    // The page's own limit should strike first: with 30,000 ms there, silence is measured here in
    // steps of 35,000 ms.
    auto ilk = co_await ilkBiten(yanitiBekle(yanit), sessizligiBekle(no, istek.zamanAsimiMs + yanitPayi));
    if (ilk.index() == 1)
        throw SayfaHatasi::zamanAsimi();
    auto sonuc = std::get<0>(std::move(ilk));
    const auto& [bekleyis, parcalar, boy] = surenler_.at(no);
    // boy counts Base64 characters, so the worker takes over above 262,144 of them, about 192 KiB
    // of body. The pieces are copied for it.
    if (boy > buyukGovde)
        sonuc.govde = co_await arkaPlanda([gelen = parcalar] { return birlestir(gelen); });
    else
        sonuc.govde = birlestir(parcalar);
    co_return sonuc;
}

// Returns while the script is listening: whoever goes on at once can hand it a request.
Gorev<void> SayfaIstekleri::hazirBekle(qint64 sinirMs)
{
    // One deadline for all rounds of the loop, so repeated page loads do not extend the limit.
    const qint64 bitis = saat_->simdiMs() + sinirMs;
    // Readiness is checked again after waking, because another load may have begun before this
    // task got its turn.
    while (!kapali_ && !hazir_) {
        const Bekleyis<void> oldu;
        hazirBekleyenler_.push_back(oldu);
        const qint64 kalan = std::max<qint64>(bitis - saat_->simdiMs(), 1);
        const auto ilk = co_await ilkBiten(yanitiBekle(oldu), saat_->bekle(kalan));
        if (ilk.index() == 1)
            throw SayfaHatasi::betik(u"Sayfa hazır değil."_s);
    }
    // kapat wakes the waiters without an error, so the closing has to be told apart here.
    if (kapali_)
        throw SayfaHatasi::kapandi();
}

// The page keeps the limit itself; this is for one that has gone dead.
Gorev<void> SayfaIstekleri::sessizligiBekle(int no, qint64 sinirMs)
{
    const Suren& suren = surenler_.at(no);
    // Starting at -1 forces a first wait; after that it goes on for as long as boy has grown. With
    // steps of 35 s and a last piece at 1 s, the check at 35 s sees growth and the one at 70 s
    // gives up.
    for (qsizetype gorulen = -1; gorulen != suren.boy;) {
        gorulen = suren.boy;
        co_await saat_->bekle(sinirMs);
    }
}

Gorev<void> SayfaIstekleri::gonder(int no, QString metin)
{
    qsizetype yer = 0;
    // An answer can arrive before the whole text is sent, for instance an error; the remaining
    // pieces are then not sent. The entry must exist, which Kayit in yap ensures.
    while (!kapali_ && !surenler_.at(no).yanit.cozuldu()) {
        qsizetype boy = std::min(parcaBoyu, metin.size() - yer);
        // A character outside the basic plane takes two units. If the cut falls between them, the
        // first moves to the next piece, which leaves 1,048,575 units in this one.
        if (metin[yer + boy - 1].isHighSurrogate() && yer + boy < metin.size())
            --boy;
        const bool son = yer + boy == metin.size();
        motor_.istekGonder(no, metin.mid(yer, boy), son);
        if (son)
            break;
        yer += boy;
        // The event loop gets a turn between the pieces; by then the request may be over.
        co_await saat_->bekle(1);
    }
}

void SayfaIstekleri::betikHazir()
{
    hazir_ = true;
    // The list is emptied before anyone is woken, so a waiter that registers again lands in the
    // new list and does not disturb this loop.
    for (const auto& bekleyen : std::exchange(hazirBekleyenler_, {}))
        bekleyen.coz();
}

void SayfaIstekleri::yanitGeldi(int no, const QString& parca, bool son)
{
    const auto suren = surenler_.find(no);
    if (suren == surenler_.end() || suren->second.yanit.cozuldu())
        return;
    auto& [yanit, parcalar, boy] = suren->second;
    if (!son) {
        // Base64 is plain ASCII, so one byte per character loses nothing and halves the memory.
        parcalar.append(parca.toLatin1());
        boy += parca.size();
        return;
    }
    auto sonuc = sonuOku(parca);
    if (const auto* hata = std::get_if<SayfaHatasi>(&sonuc))
        yanit.hataVer(*hata);
    else
        yanit.coz(std::get<SayfaYaniti>(std::move(sonuc)));
}

void SayfaIstekleri::kapat()
{
    // Set before the waiters are woken, so that they find the session closed and do not wait
    // again.
    kapali_ = true;
    for (const auto& [no, suren] : surenler_)
        suren.yanit.hataVer(SayfaHatasi::kapandi());
    for (const auto& bekleyen : std::exchange(hazirBekleyenler_, {}))
        bekleyen.coz();
}

} // namespace kovenar::uyap
