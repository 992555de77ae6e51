#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::deneme {

// The drafts of one account as the maker's server keeps them, with its rules for their states. A refusal is
// thrown as the KovenarHatasi that its client makes of it.
class TaslakDefteri final : public TaslakGonderimSunucusu
{
public:
    struct Ek
    {
        QString ad;
        QString tur;
        QByteArray veri;
    };

    TaslakDefteri(const SaatPortu& saat, QString sifre);

    SorumlulukBeyani beyan;

    // As an assistant does: the draft gets its digests, and what it lacks of id, state, origin and time.
    Taslak ekle(Taslak taslak, const QList<Ek>& ekler = {});
    void sifreAyarla(const QString& sifre) { sifre_ = sifre; }
    void temizle() { kayitlar_.clear(); }

    // The rows carry no text.
    TaslakListesi liste(qsizetype adet) const;
    TaslakAyrintisi ayrinti(const QString& id) const;
    TaslakEkIcerigi ek(const QString& id, qint64 sira) const;

    Taslak onayla(const QString& id, const QString& sifre, const QString& beyanSurum, const QString& ozet);
    Taslak reddet(const QString& id, const QString& neden);
    void sil(const QString& id);
    Taslak duzenle(const QString& id, const QString& baslik, const QString& evrakTuru, const QString& metin,
                   const QString& ozet);
    Taslak baslat(const QString& id, const QString& ozet) const;
    Taslak sonucYaz(const QString& id, const GonderimSonucuGovdesi& sonuc) const;
    Taslak kararYaz(const QString& id, const QString& sifre, BelirsizKarar karar, const QString& ozet,
                    const std::optional<QString>& isEmriNo);

    Gorev<TaslakEkIcerigi> ekAl(QString id, qint64 sira) const override { co_return ek(id, sira); }
    Gorev<Taslak> gonderimBaslat(QString id, QString ozet) const override { co_return baslat(id, ozet); }
    Gorev<Taslak> gonderimSonucuBildir(QString id, GonderimSonucuGovdesi sonuc) const override
    {
        co_return sonucYaz(id, sonuc);
    }

private:
    struct Kayit
    {
        Taslak taslak;
        QList<Ek> ekler;
        QList<KanitSatiri> kanit;
    };
    Kayit& bul(const QString& id) const;
    void sifreyiDenetle(const QString& sifre) const;
    Taslak gecir(Kayit& kayit, TaslakDurumu durum, const QString& olay) const;

    const SaatPortu& saat_;
    QString sifre_;
    // Newest first. To its callers the server is a constant.
    mutable QList<Kayit> kayitlar_;
    int sayac_ = 0;
};

} // namespace kovenar::deneme
