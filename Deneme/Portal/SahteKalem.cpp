/*
 * Receives filings sent as multipart forms, checks them against the portal's own records and keeps
 * those it accepts. A filing is parsed into fields and files, tested for case, type and signature,
 * then given a number and stored. Stored filings are later turned into documents of their case.
 * The records are asked through the same yanit function that serves the portal's callers, so both
 * see the same cases.
 */
#include "Deneme/Portal/SahteKalem.h"

#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Dosya/Zip.h"

#include <QRegularExpression>

#include <openssl/cms.h>
#include <openssl/err.h>

namespace kovenar::deneme {

namespace {

using Nesne = JSONDegeri::Nesne;

// Splits the body at its boundaries. The boundary is taken as everything after "boundary=" in the
// header, so it must come last there and without quotes. A part with a file name becomes a file,
// in the order sent; the others become fields.
SahteKalem::Evrak formuOku(const HTTPIstegi& istek)
{
    static const QRegularExpression adlar(uR"re(; name="([^"]*)"(?:; filename="([^"]*)")?)re"_s);
    const QByteArray sinir =
        "\r\n--" + istek.baslik(u"content-type").value_or(QString()).section(u"boundary="_s, 1).toUtf8();
    // The first boundary has no line break before it; adding one lets it match the same pattern as
    // the rest. The break before a boundary thus belongs to the boundary and not to the content.
    const QByteArray govde = "\r\n" + istek.govde.bayt;
    SahteKalem::Evrak evrak;
    // Each part runs from one boundary to the next. The search finds nothing after the closing
    // boundary, gets -1 and ends; a body without boundaries gives an empty filing.
    for (qsizetype bas = 0, son = 0; (son = govde.indexOf(sinir, bas + 1)) > 0; bas = son) {
        const QByteArray parca = govde.sliced(bas, son - bas);
        const qsizetype ara = parca.indexOf("\r\n\r\n");
        const auto ad = adlar.match(QString::fromUtf8(parca.left(ara)));
        if (ad.hasCaptured(2))
            evrak.dosyalar.append({ad.captured(2), parca.mid(ara + 4)});
        else
            evrak.alanlar.insert(ad.captured(1), QString::fromUtf8(parca.mid(ara + 4)));
    }
    return evrak;
}

// By the certificate inside it: this world has no authority that vouches for one.
bool imzaGecerli(const QByteArray& udf)
{
    const auto icerik = zipGirdisi(udf, u"content.xml");
    const auto imza = zipGirdisi(udf, u"sign.sgn");
    if (!icerik || !imza)
        return false;
    // d2i_CMS_ContentInfo moves the pointer it is given, so it gets a copy. Bytes that are no CMS
    // structure give null, which counts as a bad signature below.
    const auto* der = reinterpret_cast<const unsigned char*>(imza->constData());
    const std::unique_ptr<CMS_ContentInfo, decltype(&CMS_ContentInfo_free)> cms(
        d2i_CMS_ContentInfo(nullptr, &der, long(imza->size())), CMS_ContentInfo_free);
    const std::unique_ptr<BIO, decltype(&BIO_free)> veri(
        BIO_new_mem_buf(icerik->constData(), int(icerik->size())), BIO_free);
    // The signature is detached, so the content is passed in separately, and CMS_BINARY keeps its
    // line ends as they are. No certificates are supplied, so the signer's must be inside the
    // signature.
    const bool gecerli = cms && CMS_verify(cms.get(), nullptr, nullptr, veri.get(), nullptr,
                                           CMS_BINARY | CMS_NO_SIGNER_CERT_VERIFY) == 1;
    // Failures stay in OpenSSL's queue for this thread, where a later caller could take them for
    // its own.
    ERR_clear_error();
    return gecerli;
}

JSONDegeri sor(const QString& yol, const SahteKalem::Evrak& evrak)
{
    // The result is dereferenced unchecked, so yol must be a path that yanit answers.
    return *SahtePortalVerileri::yanit(yol, Nesne{{u"dosyaId"_s, evrak.alanlar.value(u"dosyaId"_s)}}, {});
}

std::optional<JSONDegeri> turu(const SahteKalem::Evrak& evrak)
{
    const JSONDegeri turler = sor(u"/dosya_islem_turleri_sorgula_brd.ajx"_s, evrak);
    for (const JSONDegeri& tur : turler.dizi()) {
        if (tur[u"turKodu"].metinHali() == evrak.alanlar.value(u"turKodu"_s))
            return tur;
    }
    return std::nullopt;
}

// Gives the reason for refusal, or nothing if the filing is fine. The case number and the unit
// must both match the record of dosyaId. Only the first file needs a signature; attachments are
// not checked.
std::optional<QString> kusur(const SahteKalem::Evrak& evrak)
{
    const JSONDegeri dosya = sor(u"/dosyaAyrintiBilgileri_brd.ajx"_s, evrak);
    for (const QString& alan : {u"dosyaNo"_s, u"birimId"_s}) {
        if (dosya[alan].metinDegeri() != evrak.alanlar.value(alan))
            return u"Dosya bulunamadı."_s;
    }
    if (const auto tur = turu(evrak); !tur || (*tur)[u"harcli"].jsDogru())
        return u"Bu türde evrak harç yatırılmadan gönderilemez."_s;
    if (evrak.dosyalar.isEmpty() || !imzaGecerli(evrak.dosyalar.first().veri))
        return u"Evrakın e-imzası doğrulanamadı."_s;
    return std::nullopt;
}

} // namespace

JSONDegeri SahteKalem::al(const HTTPIstegi& istek)
{
    Evrak evrak = formuOku(istek);
    if (const auto neden = denetimsiz ? std::nullopt : kusur(evrak))
        return Nesne{{u"success"_s, false}, {u"message"_s, *neden}};
    // Taken from the record and not from the form, whose number nobody has compared when
    // denetimsiz is set.
    evrak.dosyaNo = sor(u"/dosyaAyrintiBilgileri_brd.ajx"_s, evrak)[u"dosyaNo"].metinHali();
    // The first filing gets DENEME-4101, the second DENEME-4102; the count is read before the
    // append.
    evrak.isEmriNo = u"DENEME-%1"_s.arg(4101 + alinanlar.size());
    alinanlar.append(evrak);
    return Nesne{{u"success"_s, true},
                 {u"message"_s,
                  u"Evrakınız %1 esas sayılı dosyaya gönderildi."_s.arg(evrak.alanlar.value(u"dosyaNo"_s))},
                 {u"isEmriNo"_s, evrak.isEmriNo}};
}

QList<SahtePortalVerileri::Evrak> SahteKalem::dosyadakiler(const QString& dosyaId) const
{
    QList<SahtePortalVerileri::Evrak> liste;
    for (const Evrak& evrak : alinanlar) {
        // The type can be unknown when the filing came in under denetimsiz; such a filing is left
        // out here.
        const auto tur = turu(evrak);
        if (evrak.alanlar.value(u"dosyaId"_s) != dosyaId || !tur)
            continue;
        const QString no = evrak.isEmriNo.section(u'-', 1);
        const QByteArray udf = evrak.dosyalar.value(0).veri;
        const QString xml = QString::fromUtf8(zipGirdisi(udf, u"content.xml").value_or(QByteArray()));
        // The number after the dash serves as both id and no, so DENEME-4101 becomes 4101. The
        // text is what stands in the first CDATA block of content.xml, and is empty if there is
        // none. The date is that of the asking, not of the filing.
        liste.append({.id = no.toLongLong(),
                      .no = no,
                      .tur = (*tur)[u"aciklama"].metinHali(),
                      .tarih = QDate::currentDate(),
                      .gonderen = u"Av. Deniz Örnek"_s,
                      .metin = xml.section(u"<![CDATA["_s, 1).section(u"]]>"_s, 0, 0).simplified(),
                      .asil = udf});
    }
    return liste;
}

} // namespace kovenar::deneme
