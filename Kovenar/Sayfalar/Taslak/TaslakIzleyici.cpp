/*
 * Polls the server for drafts while the account has one of two features, and opens new ones that
 * wait for approval. hesabiIzle() starts or cancels the loop as the account changes; izle()
 * remembers the ids it has met and hands new ones to ac(), which fetches the whole draft first.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakIzleyici.h"

#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

namespace {

constexpr qint64 aralikMs = 4'000;

bool asistanBekletiyor(const Taslak& taslak)
{
    // A draft that names no source counts as an assistant's.
    return taslak.durum == TaslakDurumu::bekliyor && (!taslak.kaynak || taslak.kaynak->startsWith("mcp"_L1));
}

Gorev<std::optional<TaslakListesi>> listele(PanelServisleri& servisler)
{
    try {
        co_return co_await servisler.taslaklariListele();
    } catch (const KovenarHatasi&) {
        // No value means failure, which izle() must tell from an empty list.
        co_return std::nullopt;
    }
}

} // namespace

TaslakIzleyici::TaslakIzleyici(const ArayuzOrtami& ortam, TaslakAcici ac)
    : ortam_(ortam)
    , ac_(std::move(ac))
    , abonelik_(ortam.model.hesap.dinle([this] { hesabiIzle(); }))
{
    hesabiIzle();
}

void TaslakIzleyici::hesabiIzle()
{
    const auto& hesap = *ortam_.model.hesap;
    const bool izlenir = hesap && hesap->ozellikler.intersects({u"taslak"_s, u"uyap"_s});
    const auto kimlik = izlenir ? std::optional(hesap->kullaniciId) : std::nullopt;
    // Account changes that leave the id alone do not restart the loop, which would forget the ids
    // seen.
    if (std::exchange(hesapKimligi_, kimlik) == kimlik)
        return;
    izlenir ? gorev_.degistir(izle()) : gorev_.iptal();
}

Gorev<void> TaslakIzleyici::izle()
{
    // The first list only tells what was there before.
    bool ilk = true;
    QSet<QString> gorulen;
    for (;;) {
        const auto liste = co_await listele(ortam_.panelServisleri);
        for (const Taslak& taslak : liste.value_or(TaslakListesi()).taslaklar) {
            const bool yeni = !ilk && !gorulen.contains(taslak.id);
            // Noted before opening, so a draft whose opening fails is not tried again.
            gorulen.insert(taslak.id);
            if (yeni && asistanBekletiyor(taslak))
                co_await ac(taslak.id);
        }
        // Stays true until a list arrives; otherwise a failed first request would make every old
        // draft look new.
        ilk = ilk && !liste;
        co_await ortam_.saat.bekle(aralikMs);
    }
}

Gorev<void> TaslakIzleyici::ac(QString id)
{
    try {
        const TaslakAyrintisi ayrinti = co_await ortam_.panelServisleri.taslakAyrintisi(id);
        ac_(ayrinti.taslak, [](const Taslak&) {});
    } catch (const KovenarHatasi&) {
        // It stays in the editor's list of drafts.
    }
}

} // namespace kovenar::arayuz
