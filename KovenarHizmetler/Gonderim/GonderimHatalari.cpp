/*
 * Builds the errors that say why a filing stopped, each a code paired with the Turkish sentence
 * shown to the lawyer. The functions keep no state and only return the value; throwing it or
 * storing it is the caller's part. Some codes serve two different cases, such as dosyaYok, turYok
 * and baskaDosya, and there only the text tells them apart. Every sentence says that the document
 * was not filed, so use them only where that is certain.
 */
#include "KovenarHizmetler/Gonderim/GonderimHatalari.h"

namespace kovenar::hizmet::GonderimHatalari {

using Kod = GonderimHatasi::Kod;

namespace {

// The result starts with a space because it is appended to a finished sentence, and it is empty
// when nothing is free of charge. With "Dilekçe" free, "Dava" charged and "Dilekçe" free again it
// gives " Bu dosyaya gönderilebilenler: Dilekçe."
QString harcsizlar(const QList<SecilebilirTur>& turler)
{
    QStringList adlar;
    for (const SecilebilirTur& tur : turler)
        if (!tur.harcli)
            adlar.append(tur.aciklama);
    // Types that differ only in code or category share a description, and the lawyer should read
    // it once.
    adlar.removeDuplicates();
    return adlar.isEmpty() ? QString() : u" Bu dosyaya gönderilebilenler: %1."_s.arg(adlar.join(u", "_s));
}

} // namespace

bool taslaginKusuru(Kod kod)
{
    // A code that isn't listed, such as oturum or mukerrer, leaves the draft usable, and so does a
    // new one until it is added here. Because codes are shared, icraDosyasi and cokluTur count as
    // faults of the draft too.
    constexpr std::array kusurlar{Kod::girdi,  Kod::dosyaYok, Kod::cokluEslesme, Kod::izinYok,
                                  Kod::turYok, Kod::harcli,   Kod::harcOkunamadi};
    return std::ranges::find(kusurlar, kod) != kusurlar.end();
}

GonderimHatasi girdi()
{
    return {Kod::girdi, u"Belge UYAP biçiminde değil; hiçbir şey gönderilmedi."_s};
}

GonderimHatasi ozet()
{
    return {Kod::ozet, u"Taslak onayladığınız hâliyle aynı değil; hiçbir şey gönderilmedi. Taslağı yenileyip "
                       u"yeniden onaylayın."_s};
}

GonderimHatasi dosyaYok(const TaslakDosyasi& dosya)
{
    // Both values go into one arg call, so a "%2" inside the court's name is not replaced in turn.
    return {Kod::dosyaYok, u"Dosya UYAP'ta bulunamadı (%1 · %2); hiçbir şey gönderilmedi. Mahkeme adını "
                           u"UYAP'taki gibi yazın."_s.arg(dosya.birim, dosya.dosyaNo)};
}

GonderimHatasi icraDosyasi()
{
    return {Kod::dosyaYok, u"Kovenar icra dairelerindeki dosyalara evrak göndermez; hiçbir şey gönderilmedi. "
                           u"UYAP Avukat Portalı'ndan gönderin."_s};
}

CokluDosyaHatasi cokluEslesme(const QList<DogrulanmisDosya>& dosyalar)
{
    QStringList adlar;
    for (const DogrulanmisDosya& dosya : dosyalar)
        adlar.append(dosya.tanim());
    // The text is built before the duplicates are removed below, so it still names every match.
    const GonderimHatasi hata(Kod::cokluEslesme,
                              u"Bu mahkeme ve numarayla birden çok dosya var (%1); hiçbir şey gönderilmedi. "
                              u"Mahkemeyi ve numarayı türüyle (ör. 2025/412 D.İş) bunlardan biri gibi yazın "
                              u"ya da UYAP Avukat Portalı'ndan gönderin."_s.arg(adlar.join(u"; "_s)));
    // removeDuplicates returns how many it removed. Two cases that read alike can't be told apart
    // by their description, so no list is handed over to choose from: "A", "A", "B" gives 1 and an
    // empty list, "A", "B" gives 0 and both cases.
    return {hata, adlar.removeDuplicates() > 0 ? QList<DogrulanmisDosya>() : dosyalar};
}

GonderimHatasi baskaDosya(const DogrulanmisDosya& bulunan)
{
    return {Kod::baskaDosya, u"UYAP'ın bulduğu dosya onayladığınız dosya değil (%1); hiçbir şey "
                             u"gönderilmedi. Dosyayı yeniden doğrulayın."_s.arg(bulunan.tanim())};
}

GonderimHatasi baskaKisi()
{
    // Shares its code with another case having been found, since both call for verifying the case
    // again.
    return {
        Kod::baskaDosya,
        u"UYAP'ta artık başka birinin oturumu açık; hiçbir şey gönderilmedi. Dosyayı yeniden doğrulayın."_s};
}

GonderimHatasi izinYok()
{
    return {Kod::izinYok,
            u"UYAP bu dosya için gönderilebilecek evrak türü vermedi; hiçbir şey gönderilmedi."_s};
}

GonderimHatasi turYok(const QString& tur, const QList<SecilebilirTur>& sunulanlar)
{
    // Only the first sentence goes through arg. The list is added afterwards, so a percent sign in
    // a description stays as it is.
    return {Kod::turYok,
            u"“%1” bu dosyaya gönderilebilecek türler arasında yok; hiçbir şey gönderilmedi."_s.arg(tur) +
                harcsizlar(sunulanlar)};
}

GonderimHatasi cokluTur(const QString& tur)
{
    return {Kod::turYok,
            u"UYAP'ta bu dosya için “%1” adlı birden çok tür var; hiçbir şey gönderilmedi. UYAP Avukat "
            u"Portalı'ndan gönderin."_s.arg(tur)};
}

GonderimHatasi harcli(const QList<SecilebilirTur>& sunulanlar)
{
    return {Kod::harcli,
            u"Bu tür harç/ödeme istiyor; Kovenar harçlı evrak göndermez. Hiçbir şey gönderilmedi; "
            u"UYAP Avukat Portalı'ndan gönderin."_s +
                harcsizlar(sunulanlar)};
}

GonderimHatasi harcOkunamadi()
{
    return {Kod::harcOkunamadi,
            u"Bu türün harçlı olup olmadığı okunamadı; hiçbir şey gönderilmedi. UYAP Avukat "
            u"Portalı'ndan gönderin."_s};
}

GonderimHatasi ek(const QString& ad)
{
    return {Kod::ek, ad + u" eki onaylanan ekle aynı değil; hiçbir şey gönderilmedi."_s};
}

GonderimHatasi red(const QString& mesaj)
{
    // The reason must be a whole sentence with its full stop, because another one follows it
    // directly.
    return {Kod::red, u"UYAP evrakı kabul etmedi: %1 Evrak gönderilmedi."_s.arg(mesaj)};
}

GonderimHatasi gonderilmedi(const QString& neden, Kod kod)
{
    // Here too `neden` has to end its own sentence. The code is the caller's choice, for failures
    // that have no function of their own.
    return {kod, neden + u" Hiçbir şey gönderilmedi."_s};
}

GonderimHatasi baslangicBilinmiyor()
{
    // Keeps the plain gonderilmedi code, so taslaginKusuru is false and the same draft can be
    // filed again.
    return {Kod::gonderilmedi,
            u"Kovenar sunucusunun yanıtı alınamadı; evrak UYAP'a gönderilmedi. Taslak “Gönderim sürüyor” "
            u"görünürse on dakika sonra burada “Evrak gitmemiş” deyip yeniden gönderin."_s};
}

GonderimHatasi iptal()
{
    // Uses the default code, so a cancellation differs from other unsent filings only by its text.
    return gonderilmedi(u"Gönderim iptal edildi."_s);
}

GonderimHatasi oturum()
{
    return {Kod::oturum, u"UYAP oturumu yok; hiçbir şey gönderilmedi. Önce UYAP'a e-imza ile bağlanın."_s};
}

GonderimHatasi mukerrer()
{
    return {Kod::mukerrer,
            u"Bu dosyaya son 24 saatte aynı türde başka bir evrak gönderildi ya da şimdi "
            u"gönderiliyor; hiçbir şey gönderilmedi. Yine de gönderecekseniz yeniden onaylayın."_s};
}

} // namespace kovenar::hizmet::GonderimHatalari
