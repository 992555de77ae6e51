#pragma once

#include "KovenarUyap/Avukat/UyapIslemleri/UyapUcu.h"

// What the lawyer routes' operations have in common.
namespace kovenar::uyap::PortalIstegi {

// The members of a local body that are there, as they came.
UyapJSON secilen(const UyapJSON& govde, std::initializer_list<QStringView> uyeler);
// A member's text; `yoksa` only when there is no such member.
QString metin(const UyapJSON& govde, QStringView uye, const QString& yoksa = u"undefined"_s);

// A POST to the path that the recipe has under `anahtar`.
UyapFetchGirdisi tarifle(const UyapAvukatIstemcisi& avukat, const QString& anahtar, UyapJSON govde,
                         std::optional<QString> referer = {});
// Sends a request for the caller: in the route's own turn, and only in the call's log-in.
Gorev<UyapHamYanit> iste(const UyapCagrisi& cagri, UyapFetchGirdisi girdi);
Gorev<UyapJSON> standartYanit(Gorev<UyapHamYanit> istek);
// One read with these members of the local body, in the standard answer.
Gorev<UyapJSON> oku(const UyapCagrisi& cagri, const QString& anahtar,
                    std::initializer_list<QStringView> uyeler, std::optional<QString> referer = {});
// One GET of the path that the recipe has under `anahtar`.
Gorev<UyapJSON> getir(const UyapCagrisi& cagri, const QString& anahtar, const QString& ek = {});

// Keeps the portal for this route until its end.
Gorev<void> sirayiTut(UyapCagrisi& cagri);
// Some of the portal's pages answer only after others were asked. False: the portal has not taken it.
Gorev<bool> isindir(UyapCagrisi cagri, QString yol, UyapJSON govde);
// What follows is this case's.
Gorev<bool> dosyaSec(UyapCagrisi cagri);
// Refuses a call to a connected portal that names no case: it would answer for the one that was opened last.
void dosyaGerekli(const UyapCagrisi& cagri);
// Some lists come for the case that was selected last: selects this one and asks for its list, in one turn;
// the background's lets the lawyer's requests pass, and then begins anew.
// Where the list may be another client's, the selection's failure comes in its place, or an error. `isinir`:
// the first answer is not the list yet.
Gorev<UyapHamYanit> secipListele(UyapCagrisi cagri, UyapFetchGirdisi liste, bool isinir = false);

// An answer that the portal was not asked for.
UyapJSON onbellekYaniti(const UyapOnbellegi::Kayit& kayit);

// Refusals; nothing was sent.
UyapJSON hataYaniti(const QString& mesaj);
bool onayVar(const UyapCagrisi& cagri);
UyapJSON onayGerekliYaniti();
UyapJSON sunulmuyor(const QString& mesaj = u"Bu uç bu sürümde yok."_s);

} // namespace kovenar::uyap::PortalIstegi
