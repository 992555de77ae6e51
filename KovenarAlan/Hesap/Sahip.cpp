/*
 * Reads holders' identity numbers and settles whether several of them belong to one person. An
 * unknown holder contradicts nobody.
 */
#include "KovenarAlan/Hesap/Sahip.h"

#include <algorithm>

namespace kovenar {

namespace {

Sahip ilkBilinen(const QList<Sahip>& sahipler)
{
    const auto bilinen = std::ranges::find_if(sahipler, &Sahip::has_value);
    return bilinen == sahipler.end() ? std::nullopt : *bilinen;
}

} // namespace

Sahip sahipOku(const std::optional<QString>& no)
{
    const auto rakam = [](QChar c) { return c >= u'0' && c <= u'9'; };
    return no && no->size() == 11 && std::ranges::all_of(*no, rakam) ? no : std::nullopt;
}

bool birKisininMi(const QList<Sahip>& sahipler)
{
    const Sahip biri = ilkBilinen(sahipler);
    // Comparing with the first known one is enough: with nothing, A and B in the list, B differs
    // from A.
    return std::ranges::none_of(sahipler, [&](const Sahip& s) { return baskasiMi(s, biri); });
}

Sahip tekSahip(const QList<Sahip>& sahipler)
{
    // A list of unknowns passes the check yet still gives nothing.
    return birKisininMi(sahipler) ? ilkBilinen(sahipler) : std::nullopt;
}

} // namespace kovenar
