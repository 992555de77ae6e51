/*
 * Answers the port's calls about grants from two lists in memory: verdiklerim holds what the
 * sample account gave to others, banaVerilen what it received. Calls that change a grant edit
 * these lists in place, so a later listing shows the result. The methods here check yetkiHatasi
 * before they touch a list, so a call that fails leaves the data as it was.
 */
#include "Deneme/Onizleme/OnizlemeYetkileri.h"

namespace kovenar::ornekler {

namespace {

const QString kabul = u"kabul"_s;
const QString beklemede = u"beklemede"_s;

} // namespace

OnizlemeYetkileri::OnizlemeYetkileri()
    : verdiklerim{{u"mert"_s, u"Av. Mert Karayel"_s, u"mert@sahinoglu.example"_s, u"avukat"_s, true, true,
                   kabul, true},
                  {u"derya"_s, u"Derya Aksoylu"_s, u"derya@sahinoglu.example"_s, u"sekreter"_s, true, false,
                   beklemede, false}}
    , banaVerilen{
          true,
          {{u"selin"_s, u"Av. Selin Ertunç"_s, u"selin@ertunc.example"_s, true, true, false, beklemede},
           {u"kaan"_s, u"Av. Kaan Dumanlı"_s, u"kaan@dumanli.example"_s, true, false, true, kabul}}}
{}

void OnizlemeYetkileri::hataVarsaAt()
{
    // The error is taken out before it is thrown, so it hits one call and the next one succeeds.
    if (auto hata = std::exchange(yetkiHatasi, std::nullopt))
        throw KovenarHatasi(*hata);
}

Gorev<OrtakBelirteci> OnizlemeYetkileri::ortakBelirtec(std::optional<QString> sahipId)
{
    hataVarsaAt();
    co_return OrtakBelirteci{u"izin:"_s + sahipId.value_or(u"kendi"_s), 0};
}

Gorev<void> OnizlemeYetkileri::ortakYetkiEkle(QString eposta, bool sorgu, bool imza)
{
    hataVarsaAt();
    // The address also serves as the identifier, so ortakYetkiVer can find the new row by it.
    // Adding the same address twice gives two rows.
    verdiklerim.append({eposta, {}, eposta, u"uye"_s, sorgu, imza, beklemede, false});
    co_return;
}

Gorev<OrtakYetkiSatiri::Yetkiler> OnizlemeYetkileri::ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza)
{
    hataVarsaAt();
    for (auto& satir : verdiklerim) {
        if (satir.id == kullaniciId)
            std::tie(satir.sorgu, satir.imza) = std::pair(sorgu, imza);
    }
    // A grant is withdrawn through this call too: rows for which herhangiYetki is false leave the
    // list.
    verdiklerim.removeIf([](const OrtakYetkiSatiri& satir) { return !satir.herhangiYetki(); });
    co_return OrtakYetkiSatiri::Yetkiler{sorgu, imza};
}

Gorev<bool> OnizlemeYetkileri::ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak)
{
    // The error check and the two rights are left to ortakYetkiVer. If it drops the row, the loop
    // below finds nothing.
    co_await ortakYetkiVer(kullaniciId, sorgu, imza);
    for (auto& satir : verdiklerim) {
        if (satir.id == kullaniciId)
            satir.uzak = uzak;
    }
    co_return uzak;
}

Gorev<OrtakBanaVerilen> OnizlemeYetkileri::ortakBanaVerilen()
{
    hataVarsaAt();
    co_return co_await listele(banaVerilen, banaVerilenGelince);
}

Gorev<void> OnizlemeYetkileri::ortakYetkiKabul(QString sahipId)
{
    hataVarsaAt();
    for (auto& yetki : banaVerilen.yetkiler) {
        if (yetki.sahipId == sahipId)
            yetki.durum = kabul;
    }
    // Counted anew instead of lowered by one, so accepting twice or naming an unknown owner cannot
    // push the number off.
    bekleyenYetki = OrtakVerilenYetki::bekleyenSayisi(banaVerilen.yetkiler);
    co_return;
}

Gorev<void> OnizlemeYetkileri::ortakYetkiBirak(QString sahipId)
{
    hataVarsaAt();
    banaVerilen.yetkiler.removeIf([&](const OrtakVerilenYetki& yetki) { return yetki.sahipId == sahipId; });
    bekleyenYetki = OrtakVerilenYetki::bekleyenSayisi(banaVerilen.yetkiler);
    co_return;
}

} // namespace kovenar::ornekler
