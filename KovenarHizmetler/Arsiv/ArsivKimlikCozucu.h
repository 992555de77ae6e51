#pragma once

#include "KovenarHizmetler/Arsiv/ArsivKayitlari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <array>

namespace kovenar::hizmet {

class YerelArsiv;

// Knows whose folder a portal's answers belong in: the session tells whose it is, at once or later.
class ArsivKimlikCozucu
{
public:
    using Kaynak = std::function<Gorev<std::optional<ArsivKimligi>>()>;

    // Where a kind stands at one moment.
    struct Oturum
    {
        qint64 no = 0; // counts its connections
        bool bagli = false;
        // Of the last connection; none while it is not known who that was.
        std::optional<ArsivKimligi> kimlik;
        std::optional<QString> klasor;
    };

    explicit ArsivKimlikCozucu(YerelArsiv& arsiv)
        : arsiv_(arsiv)
    {}

    void kaynakKaydet(ArsivTuru tur, Kaynak kaynak) { durum(tur).kaynak = std::move(kaynak); }
    // Told when a kind's identity has been settled, before anyone who waits for it goes on.
    void dinleyiciEkle(std::function<void(ArsivTuru)> dinleyici)
    {
        dinleyiciler_.push_back(std::move(dinleyici));
    }

    void bagliIsaretle(ArsivTuru tur, bool bagli);
    // The open session's holder has become known, or her name.
    void sahipOgrenildi(ArsivTuru tur) { kapsam_.baslat(tazele(tur)); }
    // Who is signed in. Without an account no archive is shown until somebody connects.
    void hesapAyarla(const std::optional<QString>& hesap);
    const Oturum& simdiki(ArsivTuru tur) const { return durumlar_[std::size_t(tur)].oturum; }
    bool bagliMi(ArsivTuru tur) const { return simdiki(tur).bagli; }
    qint64 oturumNo(ArsivTuru tur) const { return simdiki(tur).no; }

    // These wait while it is being found out who has connected.
    Gorev<Oturum> oturum(ArsivTuru tur);
    Gorev<std::optional<QString>> cozumle(ArsivTuru tur);
    // The identity whose archive may be shown; after a start it is the last one.
    Gorev<std::optional<ArsivEtkinKimlik>> etkinKimlik(ArsivTuru tur);

    // A lawyer known from UETS takes the archive, unless it is another's or the lawyer portal is connected.
    Gorev<void> avukatKimligiAyarla(ArsivKimligi kimlik);
    // Registers the connected identity again when its folder has been deleted.
    Gorev<void> klasoruGeriGetir(ArsivTuru tur);
    // Hides a kind's archive until its owner connects again.
    void kimligiBirak(ArsivTuru tur);

private:
    struct Durum
    {
        Kaynak kaynak;
        Oturum oturum;
        // Whoever is in the session has gone: it is only still ending.
        bool birakildi = false;
        bool cozuluyor = false;
        qint64 cozulenNo = 0;
        std::vector<Bekleyis<void>> bekleyenler;
    };

    Durum& durum(ArsivTuru tur) { return durumlar_[std::size_t(tur)]; }
    Gorev<void> cozulmesiniBekle(ArsivTuru tur);
    Gorev<std::optional<ArsivKimligi>> sor(ArsivTuru tur);
    Gorev<void> kaynagaSor(ArsivTuru tur, qint64 no);
    Gorev<void> tazele(ArsivTuru tur);
    void kimligiUnut(ArsivTuru tur);
    Gorev<void> yerlestir(ArsivTuru tur, qint64 no, std::optional<ArsivKimligi> kimlik);
    void cozuldu(ArsivTuru tur, std::optional<ArsivKimligi> kimlik, std::optional<QString> klasor);
    void yenidenYerlestir(ArsivTuru tur);

    YerelArsiv& arsiv_;
    std::array<Durum, enumSayisi<ArsivTuru>()> durumlar_;
    std::vector<std::function<void(ArsivTuru)>> dinleyiciler_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
