/*
 * Runs the archive service on a temporary folder, against a portal, a keyring and a clock that the
 * test controls. Requests go through `port`, which stands before the portal and uses the service.
 * A restart replaces only the service and the port; the folder, keyring, clock, portal and
 * counters stay, so a test can see what outlived the run. Since work is spread over worker threads
 * and the event loop, a test has to let it settle before it looks.
 */
#pragma once

#include "Deneme/Dongu.h"
#include "KovenarAlan/Bildirim.h"
#include "KovenarHizmetler/Arsivli/ArsivliUyapPortu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarHizmetler/Kasa/KasaSifreliDepo.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/InatciKasa.h"
#include "Testler/Ciftler/KurguPortal.h"

#include <QDirIterator>
#include <QTemporaryDir>

#include <atomic>

namespace kovenar::deneme {

// The files below a folder in whose name or bytes one of these texts can be read.
inline QStringList aciktaKalanlar(const QString& klasor, const QStringList& sirlar)
{
    QStringList bulunanlar;
    for (QDirIterator gezgin(klasor, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         gezgin.hasNext();) {
        QFile dosya(gezgin.next());
        // A file that cannot be opened counts as empty, but its name is still searched.
        const QByteArray veri = dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
        for (const QString& sir : sirlar) {
            // The text as it lies in memory, two bytes for each UTF-16 unit: on a little-endian
            // machine "ab" is 61 00 62 00, which a search for UTF-8 would miss.
            const QByteArrayView genis(reinterpret_cast<const char*>(sir.utf16()), sir.size() * 2);
            if (dosya.fileName().contains(sir) || veri.contains(sir.toUtf8()) || veri.contains(genis))
                bulunanlar << dosya.fileName() + u": "_s + sir;
        }
    }
    return bulunanlar;
}

// The archive service in a folder of its own, in front of a portal, with a keyring that locks and a disk that
// fills up on request.
class ArsivOrtami : private BildirimPortu
{
public:
    using Nesne = JSONDegeri::Nesne;

    explicit ArsivOrtami(ElleSaat& elleSaat)
        : saat(elleSaat)
    {
        ac();
    }
    ~ArsivOrtami() override { kapat(); }

    // A new run of the program; what was not written out is lost.
    void ac()
    {
        // The old service goes before the new one opens the same folder.
        kapat();
        portal.kop();
        hizmet = std::make_unique<hizmet::YerelArsivHizmeti>(hizmet::YerelArsivHizmeti::Ortam{
            .veriKlasoru = veriKlasoru,
            .kasa = kasa,
            .saat = saat,
            .bildirim = this,
            .rastgele = [] { return qint64(0); },
            .depoFabrikasi = [this](const QString& kok) { return std::make_unique<Disk>(kok, *this); }});
        port = std::make_unique<hizmet::ArsivliUyapPortu>(portal, *hizmet);
        port->durumAkisi();
        hizmet->cozucu.kaynakKaydet(hizmet::ArsivTuru::avukat, [this] { return kimBagli(); });
        // The port is built on the service, and the service's downloader needs the port, so this
        // half of the circle can be closed only now.
        hizmet->indirici.portuAyarla(port.get());
    }
    void yenidenBaslat()
    {
        // Downloads end first, so that they add nothing more; then the pending writes reach the
        // disk. `ac` alone would lose them.
        hizmet->indirici.bitir();
        bekle(hizmet->arsiv.bekleyenleriYaz());
        ac();
    }
    // Lets everything happen that needs no time: each turn sees the worker threads' queues out.
    void durul(int tur = 25)
    {
        // Work in the pool may post events, and events may start new work, hence the many turns.
        // Nothing checks that all is quiet: a longer chain needs a larger `tur`.
        for (int i = 0; i < tur; ++i) {
            QThreadPool::globalInstance()->waitForDone();
            bekle(hizmet->arsiv.kopyalar({}, {}));
            QCoreApplication::processEvents();
        }
    }
    void gecir(qint64 ms)
    {
        // The clock jumps in one step, and what fell due on the way runs afterwards.
        saat.ilerlet(ms);
        durul();
    }
    // Answers the lawyer's folder, if there is one.
    QString baglan(const QString& tc)
    {
        portal.baglan(tc);
        durul();
        return bekle(hizmet->cozucu.cozumle(hizmet::ArsivTuru::avukat)).value_or(QString());
    }
    void kop()
    {
        portal.kop();
        durul();
    }

    JSONDegeri iste(UyapIslemi islem, const Nesne& govde, const IstekBaglami& baglam = {})
    {
        // Answers the body only. Where there is none, an empty value comes back, so a test that
        // cares about the status has to ask `port` itself.
        return bekle(port->isle(islem, govde, baglam)).govde.value_or(JSONDegeri());
    }
    JSONDegeri dosyalar(bool acik = true)
    {
        return iste(UyapIslemi::dosyaAra,
                    {{u"birim"_s, KurguPortal::birimKodu}, {u"dosyaDurumKod"_s, acik ? 0 : 1}});
    }
    JSONDegeri evraklar(const QString& dosyaId)
    {
        return iste(UyapIslemi::dosyaEvraklar, {{u"dosyaId"_s, dosyaId}});
    }
    JSONDegeri belge(const QString& dosyaId, const QString& evrakId, const QString& format = u"udf"_s)
    {
        return iste(UyapIslemi::belge,
                    {{u"dosyaId"_s, dosyaId}, {u"evrakId"_s, evrakId}, {u"format"_s, format}});
    }
    static QByteArray baytlar(const JSONDegeri& yanit)
    {
        // Text that is not valid Base64 gives no bytes, just like an empty document.
        return base64Coz(yanit[u"base64"].metinHali()).value_or(QByteArray());
    }
    QStringList saklananlar(const QString& kimlikKlasoru)
    {
        return bekle(hizmet->arsiv.belgeAdlari(kimlikKlasoru, hizmet::ArsivAdi::belgeler));
    }

    ElleSaat& saat;
    const QTemporaryDir gecici;
    // Read at every `ac`, so a test can point the next run at another folder.
    QString veriKlasoru = gecici.path();
    InatciKasa kasa;
    // Atomic, as are the writes counted below, because the store may be used from worker threads.
    std::atomic<bool> diskDolu = false;
    std::atomic<int> diskeYazilan = 0;
    KurguPortal portal{saat};
    QList<Bildirim> bildirimler;
    // Declared after all that it refers to, and before `port`, which refers to it.
    std::unique_ptr<hizmet::YerelArsivHizmeti> hizmet;
    std::unique_ptr<hizmet::ArsivliUyapPortu> port;

private:
    struct Disk final : hizmet::KasaSifreliDepo
    {
        Disk(const QString& kok, ArsivOrtami& sahibi)
            : KasaSifreliDepo(kok, sahibi.kasa)
            , ortam(sahibi)
        {}
        bool yaz(const QString& ad, const QByteArray& veri) override
        {
            // Counts attempts, including those that the full disk turns away.
            ++ortam.diskeYazilan;
            // A full disk reports failure and leaves the older file as it was.
            return !ortam.diskDolu && KasaSifreliDepo::yaz(ad, veri);
        }
        ArsivOrtami& ortam;
    };

    void kapat()
    {
        // The port holds a reference to the service and so has to go first.
        port.reset();
        hizmet.reset();
    }
    Gorev<void> bildir(Bildirim bildirim) override
    {
        bildirimler << bildirim;
        co_return;
    }
    Gorev<std::optional<hizmet::ArsivKimligi>> kimBagli()
    {
        // Asks the portal directly and not through `port`, so the archive never has to know its
        // owner in order to find its owner.
        const auto yanit = co_await portal.isle(UyapIslemi::kullaniciBilgileri, {}, {});
        // The portal's answer must carry a body here, even when nobody is signed in.
        const auto kisi = portalKisisi(*yanit.govde);
        if (!kisi)
            co_return std::nullopt;
        co_return hizmet::ArsivKimligi::tc(kisi->tc, kisi->ad, hizmet::ArsivTuru::avukat);
    }
};

} // namespace kovenar::deneme
