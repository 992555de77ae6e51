#pragma once

#include "KovenarAlan/Tebligat/Uets.h"
#include "KovenarHizmetler/Baglayicilar/PinYardimcisi.h"

namespace kovenar::hizmet {

// The UETS session and its inbox for the screens, by the same road as the web panel's requests.
class UetsKutusu
{
public:
    // The port outlives it.
    UetsKutusu(UetsPortu& uets, PinYardimcisi pin)
        : uets_(uets)
        , pin_(pin)
    {}

    Gorev<UetsOturumu> durum() { return oturum(u"GET"_s, UetsIslemi::durum); }
    // Answers as soon as the log-in window stands.
    Gorev<UetsOturumu> baglan() { return oturum(u"POST"_s, UetsIslemi::baglan); }
    Gorev<UetsOturumu> baglantiyiKes() { return oturum(u"POST"_s, UetsIslemi::baglantiyiKes); }
    // A refused log-in is part of the answer. The second never asks for the PIN.
    Gorev<UetsOturumu> eimzaIleGiris();
    Gorev<UetsOturumu> eimzaIleGirisDene();

    // The most that can be asked for. The service may give fewer.
    static constexpr qint64 enUzunListe = 300;
    // The newest ones, live; never the archive's copy.
    Gorev<UetsGelenKutusu> listele(qint64 adet);
    // Opening is legal service: `onay` is the user's consent.
    Gorev<UetsTebligatDetayi> tebligatAc(QString id, bool onay);
    Gorev<QList<UetsDelilOlayi>> deliller(QString id);
    Gorev<UetsParcaIcerigi> belgeIndir(QString id, UetsParcasi parca)
    {
        return uets_.tebligatParcasi(std::move(id), std::move(parca));
    }

    // The body that asks for the inbox's newest items, and whether a body asks for the inbox and nothing
    // less, for its newest, or for the longest list.
    static JSONDegeri gelenKutusuSuzgeci(qint64 adet);
    static bool gelenKutusuMu(const JSONDegeri& suzgec);
    // Also for a search in it.
    static bool gelenKutusundaMi(const JSONDegeri& suzgec);
    static bool enYenilerMi(const JSONDegeri& suzgec);
    static bool enUzunMu(const JSONDegeri& suzgec);

    // Marks a stored unread item that has left the inbox: nobody knows whether it was opened.
    inline static const QString kutudanGitti = u"kutudanGitti"_s;
    // Readers of the UETS module's answers; none fails. `liste` is an answer's "liste".
    static JSONDegeri::Dizi ogeler(const JSONDegeri& liste);
    static std::optional<QString> listeHatasi(const JSONDegeri& liste);
    // Nothing for an answer that is no list: it must not pass for an empty inbox.
    static std::optional<QList<UetsTebligati>> listeCoz(const std::optional<JSONDegeri>& govde);
    static UetsGelenKutusu satirlar(const JSONDegeri& govde);
    static UetsTebligati ogeOzeti(const JSONDegeri& oge);
    static UetsTebligatDetayi ayrintiCoz(const JSONDegeri& yanit, const QString& id);

private:
    Gorev<YerelYanit> sor(QString yontem, UetsIslemi islem, JSONDegeri govde = JSONDegeri::Nesne{},
                          std::shared_ptr<const KartPini> pin = {});
    Gorev<UetsOturumu> oturum(QString yontem, UetsIslemi islem);
    Gorev<YerelYanit> eimzaDene(std::shared_ptr<const KartPini> pin);

    UetsPortu& uets_;
    PinYardimcisi pin_;
};

} // namespace kovenar::hizmet
