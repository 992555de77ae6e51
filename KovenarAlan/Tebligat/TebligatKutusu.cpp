#include "KovenarAlan/Tebligat/TebligatKutusu.h"

#include "KovenarAlan/Kaynak/AramaMetni.h"

#include <QHash>
#include <QSet>

#include <algorithm>
#include <limits>

namespace kovenar {

namespace {

bool geciyorMu(const TebligatSatiri& satir, TebligatFiltresi filtre)
{
    switch (filtre) {
    case TebligatFiltresi::okunmamis:
        return TebligatKutusu::acilmamisMi(satir.durum());
    case TebligatFiltresi::icra:
        return satir.tur() == UetsTebligati::Tur::icra;
    case TebligatFiltresi::dava:
        return satir.tur() == UetsTebligati::Tur::dava;
    case TebligatFiltresi::tumu:
        break;
    }
    return true;
}

// One identifier may stand for two notifications; one barcode never does.
bool celisir(const std::optional<QString>& barkod, const std::optional<QString>& diger)
{
    const QString a = TebligatKutusu::barkodAnahtari(barkod), b = TebligatKutusu::barkodAnahtari(diger);
    return !a.isEmpty() && !b.isEmpty() && a != b;
}

bool iceriyorMu(const TebligatSatiri& s, const QString& aranan)
{
    return std::ranges::any_of(std::array{s.merci(), s.gonderen(), s.konu(), s.dosyaNo(), s.barkod()},
                               [&](const auto& metin) { return metin && aramadaVar(aranan, {*metin}); });
}

} // namespace

QString baslik(TebligatFiltresi filtre)
{
    return std::array{u"Tümü"_s, u"Okunmamış"_s, u"İcra"_s, u"Dava"_s}[std::size_t(filtre)];
}

ListeSayfasi::ListeSayfasi(qint64 toplami, qint64 istenenSayfa, qint64 boyutu)
    : toplam(std::max<qint64>(toplami, 0))
    , boyut(std::max<qint64>(boyutu, 1))
{
    sayfaSayisi = std::max<qint64>((toplam + boyut - 1) / boyut, 1);
    sayfa = std::clamp<qint64>(istenenSayfa, 1, sayfaSayisi);
}

std::pair<qint64, qint64> ListeSayfasi::aralik() const
{
    return {std::min((sayfa - 1) * boyut, toplam), std::min(sayfa * boyut, toplam)};
}

QString ListeSayfasi::aralikMetni() const
{
    const auto [bas, son] = aralik();
    return toplam == 0 ? u"0 kayıt"_s : u"%1–%2 / %3"_s.arg(bas + 1).arg(son).arg(toplam);
}

QString ListeSayfasi::sayfaMetni() const
{
    return u"Sayfa %1 / %2"_s.arg(sayfa).arg(sayfaSayisi);
}

QList<TebligatSatiri> TebligatKutusu::birlestir(const QList<UetsTebligati>& uets,
                                                const QList<Tebligat>& kayitli)
{
    QHash<QString, const Tebligat*> barkodla, kimlikle;
    // Backwards, so that the first of a key stays.
    for (auto kayit = kayitli.crbegin(); kayit != kayitli.crend(); ++kayit) {
        barkodla.insert(barkodAnahtari(kayit->barkod), &*kayit);
        kimlikle.insert(kayit->id, &*kayit);
    }
    barkodla.remove(QString());

    QList<TebligatSatiri> satirlar;
    QHash<QString, const UetsTebligati*> gorulen;
    QSet<const Tebligat*> kullanilan;
    for (const UetsTebligati& oge : uets) {
        // Items without an identifier are not one another's copies.
        if (!oge.id.isEmpty() && gorulen.contains(oge.id))
            continue;
        gorulen.insert(oge.id, &oge);
        const Tebligat* kayit = barkodla.value(barkodAnahtari(oge.barkod), kimlikle.value(oge.id));
        if (kayit && celisir(oge.barkod, kayit->barkod))
            kayit = nullptr;
        kullanilan.insert(kayit);
        satirlar.append({oge, kayit ? std::optional(*kayit) : std::nullopt});
    }
    for (const Tebligat& kayit : kayitli) {
        const UetsTebligati* ayni = gorulen.value(kayit.id);
        if (!kullanilan.contains(&kayit) && (!ayni || celisir(ayni->barkod, kayit.barkod)))
            satirlar.append({std::nullopt, kayit});
    }
    return sirala(satirlar);
}

QList<TebligatSatiri> TebligatKutusu::sirala(const QList<TebligatSatiri>& satirlar)
{
    std::vector<std::pair<std::optional<qint64>, const TebligatSatiri*>> tarihli;
    for (const TebligatSatiri& satir : satirlar) {
        const auto gelis = satir.dusme();
        const bool belirsiz = !gelis && onayGerekirMi(satir.durum());
        tarihli.emplace_back(belirsiz ? std::numeric_limits<qint64>::max() : gelis, &satir);
    }
    std::ranges::stable_sort(tarihli, [](const auto& a, const auto& b) { return a.first > b.first; });
    QList<TebligatSatiri> sirali;
    for (const auto& oge : tarihli)
        sirali.append(*oge.second);
    return sirali;
}

QList<TebligatSatiri> TebligatKutusu::suz(const QList<TebligatSatiri>& satirlar, const QString& arama,
                                          TebligatFiltresi filtre)
{
    const QString aranan = aramaMetni(arama);
    QList<TebligatSatiri> gecenler;
    for (const TebligatSatiri& satir : satirlar) {
        if (geciyorMu(satir, filtre) && (aranan.isEmpty() || iceriyorMu(satir, aranan)))
            gecenler.append(satir);
    }
    return gecenler;
}

QString TebligatKutusu::barkodAnahtari(const std::optional<QString>& barkod)
{
    return barkod.value_or(QString()).removeIf([](QChar c) { return c < u'0' || c > u'9'; });
}

bool TebligatKutusu::tamMi(const UetsGelenKutusu& kutu)
{
    return kutu.toplam && kutu.tebligatlar.size() >= *kutu.toplam;
}

bool TebligatKutusu::kapsarMi(const UetsGelenKutusu& kutu, std::optional<qint64> dusme)
{
    if (tamMi(kutu))
        return true;
    std::optional<qint64> enEski;
    for (const UetsTebligati& oge : kutu.tebligatlar) {
        const auto an = TebligatSatiri{oge, {}}.dusme();
        enEski = an && enEski ? std::min(an, enEski) : an ? an : enEski;
    }
    return enEski && dusme > enEski;
}

std::optional<UetsTebligati> TebligatKutusu::canliBul(const TebligatSatiri& satir,
                                                      const UetsGelenKutusu& kutu)
{
    const QList<UetsTebligati>& canli = kutu.tebligatlar;
    // One that was opened, or that is too old for the list, can be asked for all the same.
    if (satir.canli &&
        (!kapsarMi(kutu, satir.dusme()) || !onayGerekirMi(satir.durum()) || canli.contains(*satir.canli)))
        return satir.canli;
    const QString anahtar = barkodAnahtari(satir.barkod());
    auto bulunan = std::ranges::find_if(
        canli, [&](const auto& oge) { return !anahtar.isEmpty() && barkodAnahtari(oge.barkod) == anahtar; });
    if (bulunan == canli.end())
        bulunan = std::ranges::find_if(canli, [&](const auto& oge) {
            return oge.id == satir.id() && !celisir(oge.barkod, satir.barkod());
        });
    return bulunan == canli.end() ? std::nullopt : std::optional(*bulunan);
}

void TebligatKutusu::gidenleriIsaretle(QList<TebligatSatiri>& satirlar, const UetsGelenKutusu& kutu)
{
    for (TebligatSatiri& satir : satirlar) {
        if (satir.durum() == TebligatDurumu::okunmadi && !canliBul(satir, kutu) &&
            kapsarMi(kutu, satir.dusme()))
            (satir.canli ? satir.canli->durum : satir.kayitli->durum) = TebligatDurumu::bilinmiyor;
    }
}

void TebligatKutusu::acilanlariIsaretle(QList<TebligatSatiri>& satirlar)
{
    for (auto& [kopya, kayitli] : satirlar) {
        if (!kopya || !kayitli || !acilmamisMi(kopya->durum) || acilmamisMi(kayitli->durum))
            continue;
        kopya->durum = kayitli->durum;
        // The copy's time is not that of the opening.
        kopya->okunma.reset();
    }
}

void TebligatKutusu::acilmayiIsle(UetsTebligati& listedeki, const UetsTebligati& acilan)
{
    if (listedeki.id != acilan.id || !onayGerekirMi(listedeki.durum) || onayGerekirMi(acilan.durum))
        return;
    listedeki.durum = acilan.durum;
    listedeki.okunma = acilan.okunma;
}

std::optional<QString> TebligatKutusu::toplamNotu(std::optional<qint64> toplam, qint64 gosterilen)
{
    if (!toplam || gosterilen >= *toplam)
        return std::nullopt;
    return u"UETS'te toplam %1 tebligat · en yeni %2 gösteriliyor"_s.arg(*toplam).arg(gosterilen);
}

QString TebligatKutusu::bosListeMetni(bool filtreli, bool canli)
{
    if (filtreli)
        return u"Filtreye uygun tebligat yok."_s;
    return canli ? u"Gelen kutusunda tebligat yok."_s
                 : u"Henüz kayıtlı tebligat yok. UETS'e bağlanınca ya da ilk otomatik eşitlemeden sonra "
                   u"burada listelenir."_s;
}

} // namespace kovenar
