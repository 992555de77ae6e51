#pragma once

#include "KovenarAlan/Portal/AvukatDosyasi.h"
#include "KovenarTemel/Dosya/UyapDepoPortu.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarUyap/UyapJSON.h"

#include <QHash>

namespace kovenar::uyap {

// The lawyer portal's answers, kept by court unit, case number and kind, so that the portal is not asked
// again. Survives restarts in the encrypted store.
class UyapOnbellegi
{
public:
    struct Kayit
    {
        qint64 ts = 0;
        UyapJSON data;
        bool operator==(const Kayit&) const = default;
    };

    // Without a store it lives in memory only. The file is read when its content is first asked for.
    UyapOnbellegi(SaatPortu& saat, std::shared_ptr<UyapDepoPortu> depo);

    // A fresh entry.
    std::optional<Kayit> oku(const QString& birim, const QString& dosyaNo, const QString& tur) const;
    // False for a kind that is never stored, without unit or number, and while it is unknown whose it is.
    bool yaz(const QString& birim, const QString& dosyaNo, const QString& tur, const UyapJSON& veri);
    UyapJSON ozet() const;
    Gorev<void> temizle();
    // The same with the owner: no file comes back when the program ends.
    Gorev<void> unut();
    // Writes the file now.
    Gorev<void> kaydet();

    // Whose answers these are: another lawyer's are dropped. Nothing: not known yet, and until it is,
    // nothing is read or stored.
    void sahipAyarla(const std::optional<QString>& sahip);
    const std::optional<QString>& sahip() const
    {
        yukle();
        return sahip_;
    }

    // What the portal itself says of its identifiers, which hold for one log-in: in its lists, and where it
    // was asked whose one is.
    void dosyayiTani(const AvukatDosyasi& dosya) { taninanlar_.insert(dosya.id(), dosya); }
    std::optional<AvukatDosyasi> taninan(const QString& dosyaId) const;

    static bool tazeMi(qint64 ts, const QString& tur, qint64 simdi);

private:
    using Kayitlar = QHash<QString, Kayit>;
    class Dosya;

    void yukle() const;
    void kaydetmeyiPlanla();
    Gorev<void> gecikmeliKaydet(qint64 ms);
    Gorev<void> dosyayaYaz();

    SaatPortu& saat_;
    std::shared_ptr<Dosya> dosya_;
    mutable bool yuklendi_ = false;
    mutable Kayitlar kayitlar_;
    mutable std::optional<QString> sahip_;
    bool sahipBelli_ = true;
    QHash<QString, AvukatDosyasi> taninanlar_;
    std::optional<qint64> ilkBekleyen_;
    GorevKutusu yazim_;
};

} // namespace kovenar::uyap
