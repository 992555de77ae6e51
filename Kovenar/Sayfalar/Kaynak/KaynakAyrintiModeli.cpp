/*
 * Holds what is being read and loads it in coroutine tasks. ac() sets a loading state and then
 * starts yukle(), which fills in an article or leaves a decision to kararYukle(); maddeGoster()
 * and kapat() set a state that needs no loading. All three pass through yenile(), which ends the
 * work of the state before.
 */
#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiModeli.h"

#include "Kovenar/Kit/Parca/Kutular.h"
#include "Kovenar/Model/YakalananHata.h"

namespace kovenar::arayuz {

QString KaynakAyrintisi::baslik() const
{
    if (karar)
        return karar->kunye;
    if (madde)
        return madde->baslikMetni();
    return yukleniyor ? u"Yükleniyor…"_s : u"—"_s;
}

std::optional<QString> KaynakAyrintisi::altBaslik() const
{
    return karar ? karar->altSatir() : madde ? std::optional(madde->kanunSatiri()) : std::nullopt;
}

std::optional<QString> KaynakAyrintisi::kunye() const
{
    return karar ? karar->kunye : madde ? std::optional(madde->atif()) : std::nullopt;
}

std::optional<QString> KaynakAyrintisi::metin() const
{
    return karar ? karar->metin : madde ? std::optional(madde->icerik) : std::nullopt;
}

void KaynakAyrintiModeli::yenile(Durum yeni)
{
    // Cancelled before the state changes, so that a late answer or the end of the "copied" mark
    // does not write into the new one.
    gorev_.iptal();
    sayac_.iptal();
    degistir([&](Durum& d) { d = std::move(yeni); });
}

void KaynakAyrintiModeli::ac(KaynakRef ref, Isabetler isabetler)
{
    Durum yeni;
    yeni.ref = ref;
    yeni.isabetler = std::move(isabetler);
    yeni.yukleniyor = true;
    yenile(yeni);
    gorev_.degistir(yukle(ref));
}

void KaynakAyrintiModeli::maddeGoster(const MaddeMetni& madde)
{
    Durum yeni;
    yeni.ref = KaynakRef{KaynakRef::Tur::madde, madde.id};
    yeni.madde = madde;
    yenile(yeni);
}

void KaynakAyrintiModeli::kapat()
{
    yenile({});
}

Gorev<void> KaynakAyrintiModeli::yukle(KaynakRef ref)
{
    try {
        if (ref.tur == KaynakRef::Tur::karar) {
            co_await kararYukle(ref.id);
            co_return;
        }
        const MaddeMetni madde = co_await kaynak_.madde(ref.id);
        degistir([&](Durum& d) {
            d.madde = madde;
            d.yukleniyor = false;
        });
    } catch (...) {
        // A decision stands without its similar ones.
        if (durum().karar)
            co_return;
        degistir([](Durum& d) {
            d.hata = yakalananHata(u"Kaynak yüklenemedi."_s).ileti;
            d.yukleniyor = false;
        });
    }
}

Gorev<void> KaynakAyrintiModeli::kararYukle(QString id)
{
    const Karar karar = co_await kaynak_.karar(id);
    // Published before the similar decisions are asked for: the text can be read meanwhile, and if
    // that request fails, yukle() finds karar set and reports no error.
    degistir([&](Durum& d) {
        d.karar = karar;
        d.yukleniyor = false;
    });
    ata(&Durum::benzer, co_await kaynak_.benzerKararlar(id));
}

void KaynakAyrintiModeli::kunyeyiKopyala()
{
    panoyaYaz(durum().kunye().value_or(QString()));
    ata(&Durum::kopyalandi, true);
    // Copying again while the timer runs does not restart it; the mark goes out counted from the
    // first copy.
    if (!sayac_.dolu())
        sayac_.degistir(kopyalandiyiSondur());
}

Gorev<void> KaynakAyrintiModeli::kopyalandiyiSondur()
{
    co_await saat_.bekle(1200);
    ata(&Durum::kopyalandi, false);
}

} // namespace kovenar::arayuz
