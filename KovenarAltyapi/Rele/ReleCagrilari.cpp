/*
 * Runs relay calls and keeps each one's identifier taken until it ends. Ask `tekrarRetti` before
 * `baslat`, which would overwrite a running entry. `yurut` then awaits the call, frees the
 * identifier and resolves the answer.
 */
#include "KovenarAltyapi/Rele/ReleCagrilari.h"

namespace kovenar::altyapi {

std::optional<YerelYanit> ReleCagrilari::tekrarRetti(const QString& id) const
{
    if (aktif_.contains(id))
        return YerelYanit::hata(409, u"RELE_TEKRAR"_s, u"Bu istek kimliği zaten işleniyor."_s);
    return std::nullopt;
}

std::optional<YerelYanit> govdeRetti(const JSONDegeri& cerceve)
{
    const auto& govde = cerceve[u"govde"];
    if (!govde.nullMu() && !govde.nesneDegeri())
        return YerelYanit::hata(400, u"RELE_GECERSIZ"_s, u"Geçersiz istek gövdesi."_s);
    return std::nullopt;
}

GidenCerceve sinirliYanit(const QString& id, YerelYanit yanit, qint64 sinir, const YerelYanit& buyuk)
{
    GidenCerceve cerceve = cerceve::Yanit{id, yanit.durum, std::move(yanit.govde)};
    // The whole written frame is measured, not just the body; a size equal to `sinir` still
    // passes.
    if (cerceveYaz(cerceve).size() > sinir)
        return cerceve::Yanit{id, buyuk.durum, buyuk.govde};
    return cerceve;
}

GorevTutamaci ReleCagrilari::baslat(const QString& id, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit)
{
    const auto no = ++sonNo_;
    // The entry goes in before the start, as the call may end at once; the lookup below then finds
    // nothing to give the handle to.
    aktif_[id] = {no, {}};
    const auto tutamac = kapsam_.baslat(yurut(id, no, std::move(cagri), std::move(yanit)));
    if (const auto is = aktif_.find(id); is != aktif_.end() && is->second.no == no)
        is->second.tutamac = tutamac;
    return tutamac;
}

Gorev<void> ReleCagrilari::yurut(QString id, quint64 no, Gorev<YerelYanit> cagri, Bekleyis<YerelYanit> yanit)
{
    std::exception_ptr hata;
    std::optional<YerelYanit> sonuc;
    try {
        sonuc = co_await std::move(cagri);
    } catch (...) {
        hata = std::current_exception();
    }
    // The number protects a reused identifier: if call 1 was cancelled and call 2 took its name,
    // the end of call 1 leaves entry 2 alone.
    if (const auto is = aktif_.find(id); is != aktif_.end() && is->second.no == no)
        aktif_.erase(is);
    if (hata)
        yanit.hataVer(hata);
    else
        yanit.coz(std::move(*sonuc));
}

void ReleCagrilari::tumunuIptalEt()
{
    // The map is emptied first, so a call that ends during cancellation can't erase from the map
    // being walked.
    for (const auto& [id, is] : std::exchange(aktif_, {}))
        is.tutamac.iptalEt();
}

} // namespace kovenar::altyapi
