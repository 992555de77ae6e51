/*
 * Lets the user pick one of several cards or certificates and hands back the choice. Both entry
 * points run secilen(), which shows a SertifikaSorusu, waits for its answer and returns an index
 * into the list it was given. The rows are therefore built in list order, one for each candidate;
 * skipping or sorting any would make the index point at another card or certificate.
 */
#include "Kovenar/Sayfalar/Onay/SertifikaSecimPenceresi.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

// Joins the parts that exist, so a candidate with just a `cn` gets no dash. One with neither still
// gets an empty row, which keeps the later indices right.
QStringList satirlar(const QList<imza::SertifikaOgesi>& adaylar)
{
    QStringList yazilar;
    for (const auto& aday : adaylar) {
        QStringList parcalar;
        for (const auto& parca : {aday.cn, aday.issuer}) {
            if (parca)
                parcalar.append(*parca);
        }
        yazilar.append(parcalar.join(u" — "_s));
    }
    return yazilar;
}

QStringList adlar(const QList<KartHedefi>& kartlar)
{
    QStringList yazilar;
    for (const KartHedefi& kart : kartlar)
        yazilar.append(kart.ad.isEmpty() ? u"Kart "_s + kart.seriNo : kart.ad);
    return yazilar;
}

template <class X>
Gorev<std::optional<qsizetype>> secilen(QList<X> adaylar)
{
    SayfaTutucu<SertifikaSorusu> soru(new SertifikaSorusu(adaylar));
    // The window may be gone by the time the wait ends, hence the second test before
    // soru->secili().
    if (!co_await soru->sor() || !soru)
        co_return std::nullopt;
    const int secili = soru->secili();
    // With two candidates 0 and 1 pass, while -1 or 2 becomes nullopt, so callers can subscript
    // with the result.
    co_return secili >= 0 && secili < adaylar.size() ? std::optional<qsizetype>(secili) : std::nullopt;
}

} // namespace

SertifikaSorusu::SertifikaSorusu(const QList<imza::SertifikaOgesi>& adaylar)
    : SertifikaSorusu(u"İmza sertifikasını seçin"_s,
                      u"Kartınızda birden çok nitelikli sertifika var. İmzada kullanılacak olanı seçin."_s,
                      u"Sertifika"_s, satirlar(adaylar))
{}

SertifikaSorusu::SertifikaSorusu(const QList<KartHedefi>& kartlar)
    : SertifikaSorusu(u"Kartı seçin"_s, u"Birden çok kart takılı. Hangisiyle imzalanacağını seçin."_s,
                      u"Kart sahibi"_s, adlar(kartlar))
{}

SertifikaSorusu::SertifikaSorusu(const QString& soru, const QString& neden, const QString& etiket,
                                 const QStringList& satirlar)
    : SoruPenceresi(soru, 560, Gelis::beklenen)
    , secici_(secici(etiket, satirlar, 0))
{
    icerikAyarla(dikey(0, {baslik(soru, Yazi::bolmeBasligi), bosluk(8), aciklama(neden, Yazi::govde),
                           bosluk(16), genis(secici_), bosluk(24),
                           yatay(8, {esnek(), dugme(u"Vazgeç"_s, [this] { reject(); }, {.boy = Boy::buyuk}),
                                     birincilDugme(u"Seç"_s, [this] { accept(); })})}));
    secici_->setFocus();
}

int SertifikaSorusu::secili() const
{
    return secici_->currentIndex();
}

Gorev<std::optional<qsizetype>> SertifikaSecimPenceresi::kartSec(QList<KartHedefi> kartlar)
{
    return secilen(std::move(kartlar));
}

Gorev<std::optional<QString>> SertifikaSecimPenceresi::sec(QList<imza::SertifikaOgesi> adaylar)
{
    const auto secili = co_await secilen(adaylar);
    co_return secili ? std::optional(adaylar[*secili].id) : std::nullopt;
}

} // namespace kovenar::arayuz
