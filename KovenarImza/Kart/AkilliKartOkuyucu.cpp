/*
 * Asks the PC/SC service about readers and cards through a library that is loaded at run time, so
 * a computer without it gets empty answers instead of a program that won't start. The single
 * questions open a context, ask and release it. The watcher keeps one context and the last known
 * states between its waits, which block a thread of its own; its destructor ends such a wait from
 * outside. Holding cards keeps both context and connections open for as long as the returned
 * pointer lives.
 */
#include "KovenarImza/Kart/AkilliKartOkuyucu.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <dlfcn.h>
#include <winscard.h>

namespace kovenar::imza {

namespace {

// The service's client library, when the computer has one. Stays loaded.
class PcscKitapligi
{
public:
    PcscKitapligi()
    {
        void* tutamac = dlopen("libpcsclite.so.1", RTLD_NOW | RTLD_LOCAL);
        if (!tutamac)
            return;
        const auto bul = [tutamac]<class F>(F*& islev, const char* ad) {
            islev = reinterpret_cast<F*>(dlsym(tutamac, ad));
            return islev != nullptr;
        };
        // True only when all seven functions were found. baglanti checks it, so whoever has a
        // context may call the other pointers without a check.
        var = bul(baglan, "SCardEstablishContext") && bul(ayril, "SCardReleaseContext") &&
              bul(okuyucular, "SCardListReaders") && bul(durumlar, "SCardGetStatusChange") &&
              bul(vazgec, "SCardCancel") && bul(kartAc, "SCardConnect") && bul(kartBirak, "SCardDisconnect");
    }
    // Nothing when the service does not answer.
    std::optional<SCARDCONTEXT> baglanti() const
    {
        SCARDCONTEXT baglam = 0;
        const bool acik = var && baglan(SCARD_SCOPE_SYSTEM, nullptr, nullptr, &baglam) == SCARD_S_SUCCESS;
        return acik ? std::optional(baglam) : std::nullopt;
    }

    bool var = false;
    decltype(SCardEstablishContext)* baglan = nullptr;
    decltype(SCardReleaseContext)* ayril = nullptr;
    decltype(SCardListReaders)* okuyucular = nullptr;
    decltype(SCardGetStatusChange)* durumlar = nullptr;
    decltype(SCardCancel)* vazgec = nullptr;
    decltype(SCardConnect)* kartAc = nullptr;
    decltype(SCardDisconnect)* kartBirak = nullptr;
};

const PcscKitapligi& pcscKitapligi()
{
    // Built once, on first use, also when several threads arrive together.
    static const PcscKitapligi tek;
    return tek;
}

QList<QByteArray> okuyucuAdlari(const PcscKitapligi& pcsc, SCARDCONTEXT baglam)
{
    DWORD boy = 0;
    // The first call asks for the length alone, the second fills the buffer. If the list no longer
    // fits by then, the second fails and there are no readers this time.
    if (pcsc.okuyucular(baglam, nullptr, nullptr, &boy) != SCARD_S_SUCCESS || boy == 0)
        return {};
    QByteArray metin(qsizetype(boy), '\0');
    if (pcsc.okuyucular(baglam, nullptr, metin.data(), &boy) != SCARD_S_SUCCESS)
        return {};
    // Names with a zero after each, and one more at the end.
    QList<QByteArray> adlar = metin.left(qsizetype(boy)).split('\0');
    adlar.removeAll(QByteArray());
    return adlar;
}

AkilliKartOkuyucu::Yuva yuvaOku(const PcscKitapligi& pcsc, SCARDCONTEXT baglam, const QByteArray& ad)
{
    SCARD_READERSTATE durum{};
    durum.szReader = ad.constData();
    // An unknown state with a wait of zero makes the service tell the present state at once.
    durum.dwCurrentState = SCARD_STATE_UNAWARE;
    const bool acik = pcsc.durumlar(baglam, 0, &durum, 1) == SCARD_S_SUCCESS &&
                      !(durum.dwEventState & (SCARD_STATE_UNKNOWN | SCARD_STATE_UNAVAILABLE));
    // A card that is in but does not respond counts as no card.
    const bool kartVar =
        (durum.dwEventState & SCARD_STATE_PRESENT) && !(durum.dwEventState & SCARD_STATE_MUTE);
    const QByteArray kart(reinterpret_cast<const char*>(durum.rgbAtr), qsizetype(durum.cbAtr));
    // The upper 16 bits count the card events of the reader: 0x00050022 gives 5. So the trace also
    // changes when the same card is taken out and put back.
    return {QString::fromUtf8(ad), acik, kartVar,
            kart.toHex() + ' ' + QByteArray::number(quint64(durum.dwEventState >> 16))};
}

std::optional<QList<AkilliKartOkuyucu::Yuva>> yuvalariOku()
{
    const auto& pcsc = pcscKitapligi();
    const auto baglam = pcsc.baglanti();
    if (!baglam)
        return std::nullopt;
    QList<AkilliKartOkuyucu::Yuva> yuvalar;
    for (const QByteArray& ad : okuyucuAdlari(pcsc, *baglam))
        yuvalar.append(yuvaOku(pcsc, *baglam, ad));
    pcsc.ayril(*baglam);
    return yuvalar;
}

std::optional<AkilliKartOkuyucu::Durum> durumOku()
{
    const auto yuvalar = yuvalariOku();
    return yuvalar ? std::optional(AkilliKartOkuyucu::sec(*yuvalar)) : std::nullopt;
}

} // namespace

Gorev<std::optional<AkilliKartOkuyucu::Durum>> AkilliKartOkuyucu::durum()
{
    return arkaPlanda(&durumOku);
}

AkilliKartOkuyucu::Izler AkilliKartOkuyucu::izler()
{
    Izler izler;
    for (const Yuva& yuva : yuvalariOku().value_or(QList<Yuva>()))
        izler.insert(yuva.ad, (yuva.kartVar ? "+ " : "- ") + yuva.iz);
    return izler;
}

std::shared_ptr<const QStringList> AkilliKartOkuyucu::tut(const QStringList& okuyucular)
{
    const auto& pcsc = pcscKitapligi();
    const auto baglam = okuyucular.isEmpty() ? std::nullopt : pcsc.baglanti();
    // Callers get an empty list, not a null pointer.
    if (!baglam)
        return std::make_shared<QStringList>();
    std::vector<SCARDHANDLE> kartlar;
    QStringList tutulanlar;
    for (const QString& ad : okuyucular) {
        SCARDHANDLE kart = 0;
        DWORD protokol = 0;
        // Exclusive access fails while another program is connected to the card; that reader is
        // left out and the others are still tried.
        if (pcsc.kartAc(*baglam, ad.toUtf8().constData(), SCARD_SHARE_EXCLUSIVE, SCARD_PROTOCOL_ANY, &kart,
                        &protokol) != SCARD_S_SUCCESS)
            continue;
        kartlar.push_back(kart);
        tutulanlar.append(ad);
    }
    // The deleter is what lets the cards go. It ends the connections before their context and
    // leaves the cards as they are, without a reset. The captured library reference stays valid
    // because the library object is static.
    return {new QStringList(tutulanlar), [&pcsc, baglam, kartlar](const QStringList* adlar) {
                for (const SCARDHANDLE kart : kartlar)
                    pcsc.kartBirak(kart, SCARD_LEAVE_CARD);
                pcsc.ayril(*baglam);
                delete adlar;
            }};
}

// With A empty and B holding a card the answer is B with a card; with A alone it is A without one.
// Readers that did not answer are passed over, even if they are the only ones.
AkilliKartOkuyucu::Durum AkilliKartOkuyucu::sec(const QList<Yuva>& yuvalar)
{
    Durum durum;
    for (const Yuva& yuva : yuvalar) {
        if (!yuva.acik)
            continue;
        if (yuva.kartVar)
            return {yuva.ad, true};
        if (!durum.okuyucu)
            durum.okuyucu = yuva.ad;
    }
    return durum;
}

OkuyucuNobeti::~OkuyucuNobeti()
{
    // Set before the loop, so that the watching thread does not begin another wait once this one
    // is cancelled.
    bitiyor_ = true;
    // Again and again: before the wait has begun this ends nothing.
    while (bekliyor_) {
        pcscKitapligi().vazgec(baglam_);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

Akis<std::monostate> OkuyucuNobeti::degisimler()
{
    const AkisYazari<std::monostate> yazar(1);
    kapsam_.baslat(izle(yazar));
    return yazar.akis();
}

Gorev<void> OkuyucuNobeti::izle(AkisYazari<std::monostate> yazar)
{
    // The blocking wait runs on the watcher's own thread, not on the one that runs this task. The
    // first false ends the stream.
    while (!yazar.okuyucuGitti() && co_await parcacik_.calistir([this] { return degisimBekle(); }))
        yazar.yaz({});
    yazar.bitir();
}

bool OkuyucuNobeti::degisimBekle()
{
    // The first call records the present state without waiting. Otherwise every reader would be
    // unknown to the endless wait below, which would return at once and report a change that never
    // happened.
    if (!baglam_) {
        baglam_ = pcscKitapligi().baglanti().value_or(0);
        if (!baglam_ || !durumOku(0))
            return false;
    }
    return durumOku(INFINITE);
}

// As soon as it is another one than before.
bool OkuyucuNobeti::durumOku(unsigned long sure)
{
    const auto& pcsc = pcscKitapligi();
    // Which program uses a card is nobody's business.
    constexpr unsigned long ilgisiz = SCARD_STATE_CHANGED | SCARD_STATE_INUSE | SCARD_STATE_EXCLUSIVE;
    // The service is asked only about readers that are still there, so it could not report one
    // that has gone. A known name missing from the new list therefore turns the wait into an
    // immediate look.
    QList<QByteArray> adlar = okuyucuAdlari(pcsc, baglam_);
    for (const QByteArray& ad : durumlar_.keys())
        sure = adlar.contains(ad) ? sure : 0;
    // Tells of new readers.
    adlar.append("\\\\?PnP?\\Notification");
    std::vector<SCARD_READERSTATE> durumlar;
    // A new reader has no stored state and gets 0, "unaware", so the call returns at once for it.
    // The entries point into adlar, which must not change until the call is over.
    for (const QByteArray& ad : adlar)
        durumlar.push_back({.szReader = ad.constData(), .dwCurrentState = durumlar_.value(ad)});
    // Must come before bitiyor_ is read. The destructor writes and reads the two flags in the
    // opposite order, so either it sees this wait and cancels it, or the wait sees the end and
    // does not begin.
    bekliyor_ = true;
    LONG rv = 0;
    // A timeout of an endless wait is no news, so it waits again; a timeout of a zero wait just
    // means that nothing has changed.
    do
        rv = bitiyor_ ? LONG(SCARD_E_CANCELLED)
                      : pcsc.durumlar(baglam_, sure, durumlar.data(), DWORD(durumlar.size()));
    while (rv == LONG(SCARD_E_TIMEOUT) && sure);
    bekliyor_ = false;
    durumlar_.clear();
    // Cancelling ends here too. The exchange leaves 0 behind, so the context is released once and
    // the next call would connect afresh.
    if (rv != SCARD_S_SUCCESS && rv != LONG(SCARD_E_TIMEOUT)) {
        pcsc.ayril(baglam_.exchange(0));
        return false;
    }
    // The notification entry is no reader. If its state were stored, the next call would miss its
    // name among the readers and never wait.
    durumlar.pop_back();
    for (const SCARD_READERSTATE& durum : durumlar)
        durumlar_.insert(durum.szReader, durum.dwEventState & ~ilgisiz);
    return true;
}

} // namespace kovenar::imza
