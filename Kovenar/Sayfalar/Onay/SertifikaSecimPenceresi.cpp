#include "Kovenar/Sayfalar/Onay/SertifikaSecimPenceresi.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

const QString soruMetni = u"İmza sertifikasını seçin"_s;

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

} // namespace

SertifikaSorusu::SertifikaSorusu(const QList<imza::SertifikaOgesi>& adaylar)
    : SoruPenceresi(soruMetni, 560, Gelis::beklenen)
    , secici_(secici(u"Sertifika"_s, satirlar(adaylar), 0))
{
    icerikAyarla(dikey(
        0, {baslik(soruMetni, Yazi::bolmeBasligi), bosluk(8),
            aciklama(u"Kartınızda birden çok nitelikli sertifika var. İmzada kullanılacak olanı seçin."_s,
                     Yazi::govde),
            bosluk(16), genis(secici_), bosluk(24),
            yatay(8, {esnek(), dugme(u"Vazgeç"_s, [this] { reject(); }, {.boy = Boy::buyuk}),
                      birincilDugme(u"Seç"_s, [this] { accept(); })})}));
    secici_->setFocus();
}

int SertifikaSorusu::secili() const
{
    return secici_->currentIndex();
}

Gorev<std::optional<QString>> SertifikaSecimPenceresi::sec(QList<imza::SertifikaOgesi> adaylar)
{
    SayfaTutucu<SertifikaSorusu> soru(new SertifikaSorusu(adaylar));
    if (!co_await soru->sor() || !soru)
        co_return std::nullopt;
    const int secili = soru->secili();
    co_return secili >= 0 && secili < adaylar.size() ? std::optional(adaylar[secili].id) : std::nullopt;
}

} // namespace kovenar::arayuz
