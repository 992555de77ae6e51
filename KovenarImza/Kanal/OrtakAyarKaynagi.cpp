/*
 * Keeps the settings in memory and moves them to and from the store. Changes made through degistir
 * reach the store with a later kaydet, which writes a whole copy of the current state. That state
 * lives in a shared Ic, so a queued background save can outlive the object that asked for it.
 * kayitKilidi orders the writes and kilit guards the settings and the load result; where both are
 * needed, kayitKilidi is taken first.
 */
#include "KovenarImza/Kanal/OrtakAyarKaynagi.h"

#include <QThreadPool>

namespace kovenar::imza {

struct OrtakAyarKaynagi::Ic
{
    std::shared_ptr<OrtakAyarDeposu> depo;

    // From the snapshot to the end of the write, so that an older state never lands on a newer one.
    std::mutex kayitKilidi;
    // Guarded by kayitKilidi. Once it is set, a save that is still queued returns without touching
    // the store.
    bool sahipsiz = false;

    std::mutex kilit;
    OrtakAyar ayar;
    // Also tells whether loading has happened: erisilemedi means not yet, and saves are refused
    // until it changes.
    DepoOkuma::Durum okunan = DepoOkuma::Durum::erisilemedi;

    DepoOkuma::Durum okuma()
    {
        const std::lock_guard tut(kilit);
        return okunan;
    }
    bool kullanilabilir() { return okuma() != DepoOkuma::Durum::erisilemedi && depo->kullanilabilir(); }
    void kaydet();
};

void OrtakAyarKaynagi::Ic::kaydet()
{
    const std::lock_guard sira(kayitKilidi);
    if (sahipsiz)
        return;
    // Has to come before kilit is taken, because okuma locks the same mutex, which is not
    // recursive.
    if (!kullanilabilir())
        throw saklamaHatasi();
    std::unique_lock tut(kilit);
    const OrtakAyar kopya = ayar;
    // Released before the write, so that ayar and degistir do not wait for the store.
    tut.unlock();
    if (!depo->yaz(kopya.veri()))
        throw KovenarHatasi(u"AYAR_YAZILAMADI"_s,
                            u"Ortak e-imza ayarları kaydedilemedi; bu değişiklik Kovenar yeniden açılınca "
                            u"kaybolabilir."_s,
                            500);
    tut.lock();
    // The write has replaced a damaged or absent document, so hata stops reporting AYAR_BOZUK.
    okunan = DepoOkuma::Durum::veri;
}

OrtakAyarKaynagi::OrtakAyarKaynagi(std::shared_ptr<OrtakAyarDeposu> depo)
    : ic_(std::make_shared<Ic>())
{
    ic_->depo = std::move(depo);
    gerekirseYukle();
}

OrtakAyarKaynagi::~OrtakAyarKaynagi()
{
    const std::lock_guard sira(ic_->kayitKilidi);
    ic_->sahipsiz = true;
}

bool OrtakAyarKaynagi::gerekirseYukle()
{
    if (yuklendi())
        return false;
    const DepoOkuma okunan = ic_->depo->oku();
    const auto belge = okunan.varsa() ? JSONDegeri::ayristir(okunan.veri) : std::nullopt;
    const auto ayar = belge ? OrtakAyar::coz(*belge) : std::nullopt;
    const std::lock_guard tut(ic_->kilit);
    // The store was read without the lock, so another thread may have loaded meanwhile. Its result
    // stays, since changes may already have been made to it.
    if (ic_->okunan != DepoOkuma::Durum::erisilemedi || okunan.durum == DepoOkuma::Durum::erisilemedi)
        return false;
    // A document that is there but does not parse counts as bozuk and leaves the defaults in
    // force.
    ic_->okunan = okunan.varsa() && !ayar ? DepoOkuma::Durum::bozuk : okunan.durum;
    ic_->ayar = ayar.value_or(OrtakAyar());
    ic_->ayar.duzelt();
    return true;
}

bool OrtakAyarKaynagi::yuklendi() const
{
    return ic_->okuma() != DepoOkuma::Durum::erisilemedi;
}

OrtakAyar OrtakAyarKaynagi::ayar() const
{
    const std::lock_guard tut(ic_->kilit);
    return ic_->ayar;
}

void OrtakAyarKaynagi::degistir(const std::function<void(OrtakAyar&)>& duzenle)
{
    const std::lock_guard tut(ic_->kilit);
    duzenle(ic_->ayar);
}

void OrtakAyarKaynagi::kaydet()
{
    ic_->kaydet();
}

void OrtakAyarKaynagi::arkaPlandaKaydet()
{
    QThreadPool::globalInstance()->start([ic = ic_] {
        try {
            ic->kaydet();
        } catch (const KovenarHatasi&) {
        }
    });
}

bool OrtakAyarKaynagi::kullanilabilir() const
{
    return ic_->kullanilabilir();
}

std::optional<QString> OrtakAyarKaynagi::hata() const
{
    return hata(kullanilabilir());
}

std::optional<QString> OrtakAyarKaynagi::hata(bool kullanilir) const
{
    const DepoOkuma::Durum okunan = ic_->okuma();
    // Damage is reported whatever the store can do; after a good load, a store that has become
    // unusable is no error here.
    if (okunan == DepoOkuma::Durum::bozuk)
        return u"AYAR_BOZUK"_s;
    if (okunan != DepoOkuma::Durum::veri && !kullanilir)
        return saklamaHatasi().kod;
    return std::nullopt;
}

JSONDegeri OrtakAyarKaynagi::durum() const
{
    const bool kullanilir = kullanilabilir();
    return JSONDegeri::Nesne::olanlar({{u"ok"_s, true},
                                       {u"v"_s, 1},
                                       {u"mod"_s, hamDeger(ayar().mod)},
                                       {u"kullanilabilir"_s, kullanilir},
                                       {u"ayarHatasi"_s, hata(kullanilir)}});
}

KovenarHatasi OrtakAyarKaynagi::saklamaHatasi()
{
    return {u"NO_DPAPI"_s, u"Bu bilgisayarda şifreli saklama kullanılamıyor; ortak e-imza açılamaz."_s, 400};
}

} // namespace kovenar::imza
