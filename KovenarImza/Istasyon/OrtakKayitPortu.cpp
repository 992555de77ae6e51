/*
 * Keeps the station's record of who did what, one JSON object a line. DosyaOrtakKayit appends to
 * dosya_; past its limit, devret carries the lines worth keeping into eskiDosya() and removes
 * dosya_, and ozetle shrinks the older file when that has grown too long. oku joins both files
 * with what could not be written. One mutex guards the files and yazilamayan_. BellekOrtakKayit
 * keeps its records in memory instead.
 */
#include "KovenarImza/Istasyon/OrtakKayitPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QFile>
#include <QFileInfo>
#include <QSet>

#include <map>
#include <system_error>

namespace kovenar::imza {

namespace {

constexpr qint64 dosyaSiniri = 5 << 20;
constexpr qsizetype enUzunSatir = 65'536;

JsonDeger satir(JsonDeger::Nesne uyeler)
{
    uyeler.removeIf([](const auto& uye) { return uye.second.nullMu(); });
    return uyeler;
}

// The last lines of a long file, the first of them perhaps cut, without what a power cut may leave.
QList<QByteArray> satirlar(const QString& yol, qint64 enCok = 2 * dosyaSiniri)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        return {};
    dosya.seek(std::max<qint64>(dosya.size() - enCok, 0));
    auto hepsi = dosya.readAll().split('\n');
    hepsi.removeIf(
        [](const QByteArray& metin) { return !metin.startsWith('{') || metin.size() > enUzunSatir; });
    return hepsi;
}

// Who did what on which day and from where, and how it ended. Each filing is one of its own.
QString gununIsi(const JSONDegeri& kayit)
{
    QString is = metinYaDaBos(kayit[u"z"]).left(10);
    for (const QStringView ad : {u"olay", u"kullaniciId", u"cihazId", u"yol", u"sonuc", u"isEmriNo"})
        is += u'\n' + metinYaDaBos(kayit[ad]);
    return is;
}

// The newer half of the lines as they stand, and of the older ones each day's like deeds as one line that
// counts them: whoever floods the record hides nobody's deeds, nor her own.
QByteArray ozetle(const QList<QByteArray>& hepsi, qint64 sinir)
{
    // Walks back from the newest line until half of sinir is filled: with sinir 100 and lines of
    // 20 bytes it stops at 60, keeping three.
    qsizetype yeni = hepsi.size();
    for (qint64 boy = 0; yeni > 0 && boy < sinir / 2;)
        boy += hepsi[--yeni].size() + 1;
    std::map<QString, qsizetype> yerler;
    QList<JSONDegeri> isler;
    const auto adet = [](const JSONDegeri& kayit) { return kayit[u"adet"].tamsayiDegeri().value_or(1); };
    for (const QByteArray& metin : hepsi.first(yeni)) {
        const auto kayit = JSONDegeri::ayristir(metin);
        if (!kayit)
            continue;
        // The index offered is where append puts a new deed; a known one returns its old place
        // instead. A line that already counts 3 and a plain one make 4.
        const auto [yer, ilk] = yerler.try_emplace(gununIsi(*kayit), isler.size());
        if (ilk)
            isler.append(*kayit);
        else
            isler[yer->second].ayarla(u"adet"_s, adet(isler[yer->second]) + adet(*kayit));
    }
    QByteArray kalan = hepsi.sliced(yeni).join('\n');
    // Deeds are put in front newest first, so the order stays and the oldest drop out once three
    // quarters of sinir are filled.
    for (auto is = isler.rbegin(); is != isler.rend() && kalan.size() < sinir * 3 / 4; ++is)
        kalan.prepend(is->veri() + '\n');
    return kalan;
}

bool sonunaYaz(const QString& yol, const QByteArray& metin)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadWrite | QIODevice::Append | QIODevice::Unbuffered,
                    QFile::ReadOwner | QFile::WriteOwner))
        return false;
    // A line that a full disk cut short must not take the next one with it.
    const bool yarim = dosya.size() > 0 && dosya.seek(dosya.size() - 1) && dosya.read(1) != "\n";
    const QByteArray yazilan = yarim ? '\n' + metin : metin;
    // A write that comes up short is cut back to this length, so the caller can offer the same
    // text again without doubling a part of it.
    const qint64 once = dosya.size();
    if (dosya.write(yazilan) == yazilan.size())
        return true;
    dosya.resize(once);
    return false;
}

} // namespace

bool OrtakKayitPortu::etkisizMi(const JSONDegeri& kayit)
{
    static const QStringList retler{u"yetkisiz"_s, u"serbest-imza-reddi"_s, u"uzak-pencere-reddi"_s,
                                    u"uzak-red"_s, u"siradan-dustu"_s,      u"eslesme-kilit"_s};
    return retler.contains(metinYaDaBos(kayit[u"olay"])) ||
           kayit[u"sonuc"].metinDegeri() == hamDeger(YazmaHukmu::gonderilmedi);
}

BitenIsler::BitenIsler(const QStringList& surenler)
{
    for (const QString& anahtar : surenler)
        ++bitenler_[anahtar];
}

// True for the start of a job whose end has been seen, so records must be fed newest first. Each
// "bitti" pays for one "basladi": going back over bitti, basladi, basladi with one key, the first
// start gives true and the second false.
bool BitenIsler::basiMi(const JSONDegeri& kayit)
{
    const QString olay = metinYaDaBos(kayit[u"olay"]);
    const QString anahtar =
        IstasyonIstegi::anahtar(metinYaDaBos(kayit[u"cihazId"]), metinYaDaBos(kayit[u"id"]));
    if (olay == "bitti"_L1)
        ++bitenler_[anahtar];
    return olay == "basladi"_L1 && bitenler_.value(anahtar) > 0 && bitenler_[anahtar]-- > 0;
}

void DosyaOrtakKayit::yaz(JsonDeger::Nesne uyeler)
{
    uyeler.prepend({u"z"_s, isoZamanYaz(saat_.simdiMs())});
    const QByteArray metin = satir(std::move(uyeler)).veri() + '\n';
    const std::lock_guard kilit(kilit_);
    const QFileInfo bilgi(dosya_);
    if (!bilgi.exists())
        klasorHazirla(bilgi.path());
    else if (bilgi.size() > dosyaSiniri)
        devret();
    // Lines that failed before go out ahead of the new one. If writing fails again, the new line
    // joins them unless it had no effect; then it is dropped and the earlier ones stay.
    const QByteArray yazilacak = yazilamayan_ + metin;
    if (sonunaYaz(dosya_, yazilacak))
        yazilamayan_.clear();
    else if (!etkisizMi(JSONDegeri::ayristir(metin).value_or(nullptr)))
        yazilamayan_ = yazilacak;
}

void DosyaOrtakKayit::devret() const
{
    if (QFileInfo(eskiDosya()).size() > eskiSiniri_) {
        try {
            AtomikYazici::yaz(ozetle(satirlar(eskiDosya(), 2 * eskiSiniri_), eskiSiniri_), eskiDosya());
        } catch (const std::system_error&) {
            // A full disk: the next time will do.
        }
    }
    const auto hepsi = satirlar(dosya_);
    // Killed before it took the newer file away, the program finds these lines there already.
    const auto eskiler = satirlar(eskiDosya());
    const QSet<QByteArray> devredilenler(eskiler.begin(), eskiler.end());
    BitenIsler bitenler;
    QByteArray kalan;
    // Goes backwards, as basiMi needs ends before starts; prepend restores the order.
    for (auto metin = hepsi.rbegin(); metin != hepsi.rend(); ++metin) {
        const auto kayit = JSONDegeri::ayristir(*metin);
        // basiMi stands first because it also counts ends: a "bitti" that etkisizMi then drops
        // must still take its "basladi" along.
        if (kayit && !bitenler.basiMi(*kayit) && !etkisizMi(*kayit) && !devredilenler.contains(*metin))
            kalan.prepend(*metin + '\n');
    }
    // The newer file goes only once its lines are in the older one; if that fails, it keeps
    // growing and a later yaz tries again.
    if (kalan.isEmpty() || sonunaYaz(eskiDosya(), kalan))
        QFile::remove(dosya_);
}

QList<JSONDegeri> DosyaOrtakKayit::oku()
{
    std::unique_lock kilit(kilit_);
    const auto hepsi = satirlar(eskiDosya()) + satirlar(dosya_) + yazilamayan_.split('\n');
    // Parsing needs no lock, so writers do not wait for it.
    kilit.unlock();
    QList<JSONDegeri> kayitlar;
    for (const QByteArray& metin : hepsi) {
        if (auto kayit = JSONDegeri::ayristir(metin); kayit && kayit->nesneDegeri())
            kayitlar.append(*std::move(kayit));
    }
    return kayitlar;
}

void BellekOrtakKayit::yaz(JsonDeger::Nesne uyeler)
{
    const std::lock_guard kilit(kilit_);
    // Adds no time of its own, unlike the yaz that writes to a file.
    satirlar_.append(satir(std::move(uyeler)).jsonDegeri());
}

QList<JSONDegeri> BellekOrtakKayit::oku()
{
    const std::lock_guard kilit(kilit_);
    return satirlar_;
}

} // namespace kovenar::imza
