#pragma once

#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/Portlar.h"

#include <mutex>

namespace kovenar::altyapi {

// The keys with which callers of the local API prove who they are: the web panel, one paired application,
// and the relay, whose key never leaves the process.
//
// While the vault cannot be read the store works with a key of its own making, writes none, and looks
// again when an unknown caller comes: what is paired works as soon as the vault opens.
class EslesmeDeposu
{
public:
    EslesmeDeposu(KasaPortu& kasa, const SaatPortu& saat, GunlukPortu& gunluk);

    // Takes over what the vault holds.
    void oku();

    // Whose key the "authorization" header holds, with or without "Bearer".
    std::optional<KimlikTuru> kimlik(const std::optional<QString>& authorization);

    bool yapildi() const;
    QString tarayiciAnahtari() const;
    std::optional<QString> mcpAdi() const;
    const QString& releIcAnahtari() const { return releIcAnahtari_; }

    // These throw NO_DPAPI and change nothing when the vault refuses.
    void yapildiIsaretle();
    void sifirla();
    // Gives the key that the application must present; there is one application at a time.
    QString mcpUret(const QString& ad);

    // False when the key may work again after a restart.
    bool mcpKaldir();

private:
    struct TarayiciKaydi
    {
        qint64 v = 1;
        QString anahtar;
        bool yapildi = false;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"v", x.v);
            alan(u"anahtar", x.anahtar);
            alan(u"yapildi", x.yapildi);
        }
    };
    struct Mcp
    {
        QString anahtar;
        QString ad;
        qint64 olusturma = 0;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"anahtar", x.anahtar);
            alan(u"ad", x.ad);
            alan(u"olusturma", x.olusturma);
        }
    };
    struct McpKaydi
    {
        qint64 v = 1;
        Mcp mcp;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"v", x.v);
            alan(u"mcp", x.mcp);
        }
    };

    void tarayiciOku();
    void mcpOku();
    void okunmayanlariOku();
    void tarayiciYaz(const TarayiciKaydi& kayit);
    void gizlileriBildir();
    std::optional<KimlikTuru> anahtarSahibi(QStringView anahtar) const;

    KasaPortu& kasa_;
    const SaatPortu& saat_;
    GunlukPortu& gunluk_;
    mutable std::mutex kilit_;
    TarayiciKaydi tarayici_;
    std::optional<Mcp> mcp_;
    bool tarayiciOkundu_ = false;
    bool mcpOkundu_ = false;
    qint64 sonOkuma_ = 0;
    const QString releIcAnahtari_;
};

} // namespace kovenar::altyapi
