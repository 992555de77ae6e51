#pragma once

#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarAlan/Hesap/McpOnayIstegi.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::altyapi {

// The account side of the maker's server: links this computer to the account, keeps its token in the vault,
// and speaks for it. This computer counts as signed in exactly when a token is stored.
class HesapIstemcisi
{
public:
    // Its answer alone tells whether the token still holds.
    inline static const QString benYolu = u"/uygulama/ben"_s;

    // Both references must outlive this.
    HesapIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa, UygulamaKimligi kimlik);

    std::optional<QString> belirtec() const;
    // Reads a linked device from the server's answer to a link or a sign-in, and stores its token.
    BaglanmisCihaz belirteciYanittanKaydet(const std::optional<JSONDegeri>& yanit);
    void belirteciKaydet(const QString& belirtec);
    // False when the token may come back with the next start; the caller says so.
    [[nodiscard]] bool belirteciSil();

    // The user confirms the request in the browser; meanwhile the caller polls.
    Gorev<CihazBaglanmaIstegi> baglanmayiBaslat(QString cihazAd);
    Gorev<BaglanmaSonucu> baglanmaSonucu(CihazBaglanmaIstegi istek);
    // Tells the server that this token is given up. Never fails.
    Gorev<void> cikis(QString belirtec);

    // The account of the stored token, or of one that is not stored yet.
    Gorev<HesapBilgisi> ben(std::optional<QString> aday = std::nullopt);
    Gorev<WebGirisKodu> webGirisKodu();
    Gorev<McpOnayIstegi> mcpOnayIstegi(QString kimlik);
    Gorev<void> mcpOnayKarari(QString kimlik, bool onay, std::optional<QString> kvkkSurum);

    // What the server gets to see of a verifier (RFC 7636, S256).
    static QString ozet(const QString& dogrulayici);

private:
    Gorev<AgYaniti> yetkiliIstek(QString yontem, QString yol, std::optional<JSONDegeri> govde = std::nullopt,
                                 std::optional<QString> aday = std::nullopt);

    const AgIstemcisi& ag_;
    KasaPortu& kasa_;
    UygulamaKimligi kimlik_;
};

} // namespace kovenar::altyapi
