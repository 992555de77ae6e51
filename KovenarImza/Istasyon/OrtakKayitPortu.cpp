#include "KovenarImza/Istasyon/OrtakKayitPortu.h"

#include "KovenarTemel/Dosya/Klasorler.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QFile>
#include <QFileInfo>

namespace kovenar::imza {

namespace {

constexpr qint64 dosyaSiniri = 5 << 20;

JsonDeger satir(JsonDeger::Nesne uyeler)
{
    uyeler.removeIf([](const auto& uye) { return uye.second.nullMu(); });
    return uyeler;
}

QByteArray icerik(const QString& yol)
{
    QFile dosya(yol);
    return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray();
}

} // namespace

void DosyaOrtakKayit::yaz(JsonDeger::Nesne uyeler)
{
    uyeler.prepend({u"z"_s, isoZamanYaz(saat_.simdiMs())});
    QByteArray metin = satir(std::move(uyeler)).veri() + '\n';
    const std::lock_guard kilit(kilit_);
    const QFileInfo bilgi(dosya_);
    if (!bilgi.exists()) {
        klasorHazirla(bilgi.path());
    } else if (bilgi.size() > dosyaSiniri) {
        QFile::remove(eskiDosya());
        QFile::rename(dosya_, eskiDosya());
    }
    QFile dosya(dosya_);
    if (!dosya.open(QIODevice::ReadWrite | QIODevice::Append | QIODevice::Unbuffered,
                    QFile::ReadOwner | QFile::WriteOwner))
        return;
    // A line that a full disk cut short must not take the next one with it.
    if (dosya.size() > 0 && dosya.seek(dosya.size() - 1) && dosya.read(1) != "\n")
        metin.prepend('\n');
    dosya.write(metin);
}

QList<JSONDegeri> DosyaOrtakKayit::oku()
{
    std::unique_lock kilit(kilit_);
    const QByteArray dosyalar[] = {icerik(eskiDosya()), icerik(dosya_)};
    kilit.unlock();
    QList<JSONDegeri> kayitlar;
    for (const QByteArray& dosya : dosyalar) {
        for (const QByteArray& metin : dosya.split('\n')) {
            if (auto kayit = JSONDegeri::ayristir(metin); kayit && kayit->nesneDegeri())
                kayitlar.append(*std::move(kayit));
        }
    }
    return kayitlar;
}

void BellekOrtakKayit::yaz(JsonDeger::Nesne uyeler)
{
    const std::lock_guard kilit(kilit_);
    satirlar_.append(satir(std::move(uyeler)).jsonDegeri());
}

QList<JSONDegeri> BellekOrtakKayit::oku()
{
    const std::lock_guard kilit(kilit_);
    return satirlar_;
}

} // namespace kovenar::imza
