#pragma once

#include "Deneme/Sunucu/DenemeRelesi.h"
#include "Deneme/Sunucu/YetkiImzacisi.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::deneme {

// The server's share of the shared signature, all under "/ortak-imza/": who may use whose card, the tokens
// that say so, and the calls that it carries to a station.
class OrtakImzaSunucusu
{
public:
    // Where a relayed call breaks.
    enum class Ariza {
        yok,
        gitmeden,    // the station's socket goes before it has the call
        yanitKaybi,  // the station answers, and the server reports a broken line
        vekilSayfasi // the station answers, and the caller gets a proxy's page
    };

    OrtakImzaSunucusu(DenemeHesaplari& hesaplar, DenemeRelesi& rele)
        : hesaplar_(hesaplar)
        , rele_(rele)
    {}

    Gorev<Cevap> isle(HTTPIstegi istek, JSONDegeri govde);

    // For the next sealed call.
    Ariza ariza = Ariza::yok;
    // For the answers of the calls that are at a station now.
    void surenleriBoz(Ariza bozukluk) { bozulan_ = {sonCagri_, bozukluk}; }

private:
    struct Yetki
    {
        QString sahipId;
        QString kullaniciId;
        bool sorgu = false;
        bool imza = false;
        bool uzak = false;
        bool kabul = false;
    };

    Cevap belirtec(const DenemeHesabi& arayan, const QString& sahipId);
    Cevap verilenler(const DenemeHesabi& arayan);
    Cevap yetkiEkle(const DenemeHesabi& arayan, const JSONDegeri& govde);
    Cevap yetkiDegistir(const DenemeHesabi& arayan, const QString& kullaniciId, const JSONDegeri& govde);
    Cevap banaVerilen(const DenemeHesabi& arayan, const QString& yontem, const QStringList& yol);
    Cevap bulutaKaydet(const DenemeHesabi& arayan, const JSONDegeri& govde);
    Gorev<Cevap> tasi(DenemeHesabi arayan, QString istasyonId, JSONDegeri govde);
    Yetki* bul(const QString& sahipId, const QString& kullaniciId);
    std::optional<Cevap> yetkiRetti(const DenemeHesabi& arayan, const QString& sahipId);
    void sil(const Yetki& yetki);

    DenemeHesaplari& hesaplar_;
    DenemeRelesi& rele_;
    SistemSaati saat_;
    YetkiImzacisi imzaci_;
    int sonCagri_ = 0;
    std::pair<int, Ariza> bozulan_{0, Ariza::yok}; // up to which call, and how
    QList<Yetki> yetkiler_;
    QMap<QString, QString> istasyonSahipleri_; // of those that take relayed calls
};

} // namespace kovenar::deneme
