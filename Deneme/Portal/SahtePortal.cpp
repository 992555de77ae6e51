/*
 * Answers HTTP requests as the lawyer portal would, with sessions, case data, documents and
 * filings. Callers connect to a KesikHat, which passes their bytes to the real server behind it. A
 * request may first be answered by huylar; otherwise it is logged, held if asked, given a planned
 * fault, matched against the log-in paths and only then, with a session, answered from the
 * records. Sessions live in a table from cookie value to number shift, and a suffix on the cookie
 * marks the second card's holder.
 */
#include "Deneme/Portal/SahtePortal.h"

#include "Deneme/Kart/SahteSertifika.h"
#include "Deneme/Portal/SahtePortalVerileri.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Onaltilik.h"

#include <QRegularExpression>
#include <QUrl>

namespace kovenar::deneme {

namespace {

const QString oturumCerezi = u"JSESSIONID"_s;
// Holds "1" once a signature has been accepted, followed by the suffix for the second card.
const QString imzaCerezi = u"imza-kabul"_s;

HTTPYaniti yanit(int durum, const QString& tur, const QByteArray& govde)
{
    return {durum, {{u"content-type"_s, tur}}, govde};
}

HTTPYaniti json(const JSONDegeri& deger, int durum = 200)
{
    return yanit(durum, u"application/json;charset=UTF-8"_s, deger.veri());
}

// Both arguments are put in as they are, so icerik may be markup and nothing is escaped.
HTTPYaniti html(const QString& baslik, const QString& icerik)
{
    static const QString kalip =
        u"<!DOCTYPE html>\n<html lang=\"tr\"><head><meta charset=\"utf-8\"><title>%1</title><style>"
        "body{font:16px sans-serif;margin:12vh "
        "auto;max-width:28em;color:#222}button{font:inherit;padding:.6em "
        "1.2em}</style></head><body><h1>%1</h1>%2</body></html>"_s;
    return yanit(200, u"text/html;charset=UTF-8"_s, kalip.arg(baslik, icerik).toUtf8());
}

HTTPYaniti yonlendir(const QString& yol)
{
    return {302, {{u"location"_s, yol}}, {}};
}

// The numbers of cases and documents in an address, a form or JSON.
QByteArray numaralariKaydir(const QByteArray& veri, qint64 kayma)
{
    // One to six other characters may stand between name and number, which covers dosyaId=5,
    // "dosyaId":"5" and the quote and blank line of a form part.
    static const QRegularExpression numara(uR"((?:dosyaId|evrakId)\W{1,6}(\d+))"_s);
    // Latin-1 maps each byte to one character and back, so UTF-8 text and file contents in the
    // body survive the round trip.
    QString metin = QString::fromLatin1(veri);
    for (auto bulunan = numara.match(metin); bulunan.hasMatch();) {
        const QString yeni = QString::number(bulunan.captured(1).toLongLong() + kayma);
        metin.replace(bulunan.capturedStart(1), bulunan.capturedLength(1), yeni);
        // The search goes on behind the new number, which may be longer than the old: 600006
        // shifted by 1000000000 is 1000600006.
        bulunan = numara.match(metin, bulunan.capturedStart(1) + yeni.size());
    }
    return metin.toLatin1();
}

const JSONDegeri dosyaYok =
    JSONDegeri::Nesne{{u"errorCode"_s, u"PRTL_GNL_10001"_s}, {u"error"_s, u"Dosya bulunamadı."_s}};

// A body that names no case passes; one unknown number among several is enough to fail.
bool dosyalariVar(const QByteArray& govde)
{
    static const QRegularExpression numara(uR"(dosyaId\W{1,6}(\d+))"_s);
    const QString metin = QString::fromLatin1(govde);
    for (const auto& bulunan : numara.globalMatch(metin)) {
        if (!SahtePortalVerileri::dosyaVar(bulunan.captured(1)))
            return false;
    }
    return true;
}

// Ends the cookies of a log-in with the second card.
const QString meslektasEki = u"-meslektas"_s;

// Looks for the holder's identity number among the decoded bytes, without parsing or checking the
// signature.
bool meslektasinImzasiMi(const QString& imza)
{
    return QByteArray::fromBase64(imza.toLatin1()).contains(meslektasinSertifikasi.tcKimlikNo.toLatin1());
}

// Nothing means that the path is answered as for anyone else.
std::optional<JSONDegeri> meslektasaYanit(const QString& yol)
{
    if (yol == "/avukatKisiselBilgileriSorgula.ajx"_L1)
        return JSONDegeri::Nesne{{u"ad"_s, u"Ece"_s},
                                 {u"soyad"_s, u"Misal"_s},
                                 {u"tcKimlikNo"_s, meslektasinSertifikasi.tcKimlikNo}};
    if (yol == "/dosya_listesi_sorgula_brd.ajx"_L1)
        return JSONDegeri::Dizi{JSONDegeri::Dizi(), 0};
    if (yol == "/durusma_sorgula_brd.ajx"_L1)
        return JSONDegeri::Dizi();
    // Must come after the list above, whose path also begins with /dosya. The filing path does
    // too, so this holder cannot file.
    if (yol.startsWith("/dosya"_L1) || yol.endsWith("_document_brd.uyap"_L1))
        return dosyaYok;
    return std::nullopt;
}

} // namespace

SahtePortal::SahtePortal(SaatPortu& saat)
    : saat_(saat)
    , sunucu_([this](HTTPIstegi istek) { return isle(std::move(istek)); })
{
    // The server has to run before its port can be given to the line.
    sunucu_.baslat();
    hat_ = std::make_unique<KesikHat>(sunucu_.port());
}

QString SahtePortal::koken() const
{
    // This is the port of the line and not of the server, so that cuts and outages reach those who
    // use the address.
    return u"http://127.0.0.1:%1"_s.arg(port());
}

void SahtePortal::arizala(const QString& yol, Ariza ariza, int kez)
{
    // Replaces an earlier fault on the same path. yanitla counts kez down and drops the fault at
    // 0, so it must be at least 1 for the fault to end.
    arizalar_.insert_or_assign(yol, Bozukluk{ariza, kez});
}

QStringList SahtePortal::yollar() const
{
    QStringList sonuc;
    for (const Istek& istek : istekler_) {
        // Pages such as /giris have no dot in their path, while calls end in .ajx or .uyap.
        if (istek.yol.contains(u'.'))
            sonuc.append(istek.yol);
    }
    return sonuc;
}

int SahtePortal::kacKez(const QString& yol) const
{
    return int(
        std::count_if(istekler_.begin(), istekler_.end(), [&](const Istek& i) { return i.yol == yol; }));
}

QString SahtePortal::cerez(const HTTPIstegi& istek, const QString& ad) const
{
    for (const QString& parca : istek.baslik(u"cookie").value_or(QString()).split(u';')) {
        // Only the first equals sign separates name and value, so a value may contain more of
        // them. A missing cookie gives an empty string, which is no session's key.
        if (parca.section(u'=', 0, 0).trimmed() == ad)
            return parca.section(u'=', 1).trimmed();
    }
    return {};
}

Gorev<HTTPYaniti> SahtePortal::isle(HTTPIstegi istek)
{
    // A request answered here is not logged and uses up no planned fault.
    if (auto once = co_await huylar.onceki(istek.yol(), saat_))
        co_return *std::move(once);
    HTTPYaniti sonuc = co_await yanitla(std::move(istek));
    huylar.sayfayaEkle(sonuc, port());
    co_return sonuc;
}

Gorev<HTTPYaniti> SahtePortal::yanitla(HTTPIstegi istek)
{
    const QString yol = istek.yol();
    // Read before the waits below: a request that was logged in on arrival counts as such even if
    // its session ends while it is held.
    const bool oturumlu = oturumlar_.contains(cerez(istek, oturumCerezi));
    // Logged before the first wait, so the log keeps the order of arrival. The extra 1 skips the
    // question mark; without a query the result is empty.
    istekler_.push_back({istek.yontem, yol, istek.hedef.mid(yol.size() + 1),
                         QUrl(istek.baslik(u"referer").value_or(QString())).path(), oturumlu,
                         istek.govde.bayt});

    // Taking the entry out of the map makes the hold apply to one request; the next one to this
    // path goes through.
    if (const auto bekletilen = bekletilenler_.extract(yol))
        co_await bekletilen.mapped();
    const auto bozukluk = arizalar_.find(yol);
    if (bozukluk != arizalar_.end()) {
        // Copied because the entry may be erased on the next line. The count drops before any
        // wait, so a second request meanwhile sees the new value.
        const Ariza ariza = bozukluk->second.ariza;
        if (--bozukluk->second.kalan == 0)
            arizalar_.erase(bozukluk);
        if (ariza == Ariza::yavas)
            co_await saat_.bekle(3'000);
        if (auto bozuk = arizaYaniti(ariza))
            co_return *std::move(bozuk);
    }
    // Must come before the session check, or nobody without a session could reach the log-in.
    if (auto giris = girisYaniti(istek))
        co_return *std::move(giris);
    if (!oturumlu)
        co_return yonlendir(u"/giris"_s);
    if (const auto kendi = meslektasaYanit(yol); kendi && cerez(istek, oturumCerezi).endsWith(meslektasEki))
        co_return json(*kendi);
    const qint64 kayma = oturumlar_.value(cerez(istek, oturumCerezi));
    co_return numaraliYanit(std::move(istek), kayma);
}

// Nothing means that the usual answer follows: for yavas the wait is already over, and for yarim
// the line will cut that answer.
std::optional<HTTPYaniti> SahtePortal::arizaYaniti(Ariza ariza)
{
    switch (ariza) {
    case Ariza::yavas:
        return std::nullopt;
    case Ariza::giriseAt:
        // Ends all sessions, not just the one that asked.
        oturumlariBitir();
        return yonlendir(u"/giris"_s);
    case Ariza::htmlSayfa:
        return html(u"Bilgilendirme"_s, u"<p>İşleminiz şu anda gösterilemiyor.</p>"_s);
    case Ariza::oturumYok:
        oturumlariBitir();
        return json(JSONDegeri::Nesne{{u"error"_s, u"NoSessionObject"_s}});
    case Ariza::yetkisiz:
        oturumlariBitir();
        return yanit(401, u"text/plain"_s, "Unauthorized");
    case Ariza::kopuk:
        // Leaves isle as an exception, so no answer is made at all.
        throw IptalEdildi();
    case Ariza::yarim:
        // Arms the line for the next answer that passes through it, whichever connection that is
        // on.
        hat_->yanitiKes();
        return std::nullopt;
    case Ariza::kota:
        return json(JSONDegeri::Nesne{{u"errorCode"_s, u"PRTL_GNL_1-1"_s},
                                      {u"error"_s, u"Saatlik sorgu sınırını aştınız."_s}});
    case Ariza::robot:
        return html(u"Güvenlik Doğrulaması"_s, u"<p>Robot olmadığınızı doğrulayın. <b>reCAPTCHA</b></p>"_s);
    case Ariza::bakim:
        return yanit(503, u"text/html"_s, "<html><body>Service Unavailable</body></html>");
    case Ariza::gecitSuresi:
        return yanit(504, u"text/html"_s, "<html><body>Gateway Time-out</body></html>");
    case Ariza::gecitHatasi:
        return json(JSONDegeri::Nesne{{u"error"_s, u"upstream"_s}}, 502);
    case Ariza::icHata:
        return json(JSONDegeri::Nesne{{u"error"_s, u"Beklenmeyen hata."_s}}, 500);
    case Ariza::bosYanit:
        return yanit(200, u"application/pdf"_s, {});
    }
    return std::nullopt;
}

HTTPYaniti SahtePortal::oturumAc(int durum, const QString& git, const QString& ek)
{
    // Sixteen random bytes give 32 hex digits; the suffix follows them, so endsWith can tell whose
    // session it is.
    const QString no = onaltilikYaz(rastgeleBaytlar(16)) + ek;
    // With yeniNumaralar the first session shifts numbers by 1000000000 and the second by
    // 2000000000, so a number kept from one session does not fit the next. Otherwise the shift is
    // 0 and numbers stay as recorded.
    oturumlar_.insert(no, huylar.yeniNumaralar ? ++sonOturum_ * 1'000'000'000 : 0);
    HTTPYaniti sonuc = json(JSONDegeri::Nesne{{u"success"_s, true}}, durum);
    sonuc.basliklar[u"set-cookie"_s] = oturumCerezi + u'=' + no + u"; Path=/; HttpOnly"_s;
    if (!git.isEmpty())
        sonuc.basliklar[u"location"_s] = git;
    return sonuc;
}

// What answers without a session: the two ways in, and the way out.
std::optional<HTTPYaniti> SahtePortal::girisYaniti(const HTTPIstegi& istek)
{
    const QString yol = istek.yol();
    if (yol == "/giris"_L1)
        return html(
            u"Avukat Portalı (deneme)"_s,
            u"<p>Bu sayfa gerçek portalın yerine geçer.</p><form method=\"post\" action=\"/pencere-girisi\">"
            "<button autofocus>E-imza ile giriş</button> <button name=\"kim\" value=\"meslektas\">Meslektaş "
            "olarak giriş</button></form>"_s);
    // The second button of the form sends kim=meslektas, which is looked for in the raw body.
    if (yol == girisYolu)
        return oturumAc(302, u"/anasayfa"_s,
                        istek.govde.bayt.contains("meslektas") ? meslektasEki : QString());
    if (yol == "/web1.uyap"_L1) {
        const auto sorgu = istek.sorgu();
        // Any signature and txId will do as long as neither is empty.
        if (sorgu.value(u"signature"_s).isEmpty() || sorgu.value(u"txId"_s).isEmpty())
            return json(JSONDegeri::Nesne{{u"success"_s, false}, {u"message"_s, u"İmza doğrulanamadı."_s}});
        HTTPYaniti kabul = json(JSONDegeri::Nesne{{u"success"_s, true}});
        const QString ek = meslektasinImzasiMi(sorgu.value(u"signature"_s)) ? meslektasEki : QString();
        kabul.basliklar[u"set-cookie"_s] = imzaCerezi + u"=1"_s + ek + u"; Path=/; HttpOnly"_s;
        return kabul;
    }
    // The cookie "1-meslektas" leaves "-meslektas" for the session's id, and a plain "1" leaves
    // nothing. Without the cookie the request falls through to the session check in yanitla.
    if (yol == "/login.uyap"_L1 && cerez(istek, imzaCerezi).startsWith(u'1'))
        return oturumAc(200, {}, cerez(istek, imzaCerezi).mid(1));
    if (yol == "/kill_session.uyap"_L1) {
        oturumlar_.remove(cerez(istek, oturumCerezi));
        // A browser that follows the form gets a page to land on, a script gets JSON.
        if (istek.baslik(u"sec-fetch-mode") == u"navigate"_s)
            return yonlendir(u"/giris"_s);
        return json(JSONDegeri::Nesne{{u"success"_s, true}});
    }
    return std::nullopt;
}

// The records keep their numbers; those of another session lead to nothing.
HTTPYaniti SahtePortal::numaraliYanit(HTTPIstegi istek, qint64 kayma)
{
    if (kayma == 0)
        return oturumluYanit(istek);
    // Turns the session's numbers back into the recorded ones. A recorded number sent in the first
    // session, such as 600006, becomes -999399994; the check below skips the minus sign as a
    // separator and looks up 999399994.
    istek.hedef = QString::fromLatin1(numaralariKaydir(istek.hedef.toLatin1(), -kayma));
    istek.govde.bayt = numaralariKaydir(istek.govde.bayt, -kayma);
    if (!dosyalariVar(istek.govde.bayt))
        return json(dosyaYok);
    HTTPYaniti sonuc = oturumluYanit(istek);
    // Only JSON carries numbers for the caller to use again; the bytes of a document must not be
    // altered.
    if (sonuc.basliklar.value(u"content-type"_s).startsWith(u"application/json"_s))
        sonuc.govde = numaralariKaydir(*sonuc.govde, kayma);
    return sonuc;
}

HTTPYaniti SahtePortal::oturumluYanit(const HTTPIstegi& istek)
{
    namespace veriler = SahtePortalVerileri;
    const QString yol = istek.yol();
    const auto sorgu = istek.sorgu();
    const bool udf = yol == "/download_document_brd.uyap"_L1;
    if (udf || yol == "/view_document_brd.uyap"_L1) {
        const QString dosyaId = sorgu.value(u"dosyaId"_s);
        // The registry's filings are passed along, so that a document just filed can be opened
        // like the others.
        const auto belge =
            veriler::belge(sorgu.value(u"evrakId"_s), dosyaId, udf, kalem.dosyadakiler(dosyaId));
        if (!belge)
            return html(u"Hata"_s, u"<p>Evrak bulunamadı.</p>"_s);
        HTTPYaniti sonuc = yanit(200, belge->tur, belge->veri);
        sonuc.basliklar[u"content-disposition"_s] = u"attachment; filename=\"%1\""_s.arg(belge->ad);
        return sonuc;
    }
    // Whatever page is asked for, this one comes. Its script makes a call of its own, so opening
    // it in a browser adds another entry to the log.
    if (!yol.contains(u'.'))
        return html(
            u"Dosyalarım (deneme)"_s,
            u"<p>Oturum açık.</p><script>fetch('/avukatKisiselBilgileriSorgula.ajx',"
            "{method:'POST',headers:{'content-type':'application/json'},body:'{}'})</script>"
            "<form method=\"post\" action=\"/kill_session.uyap\"><button autofocus>Çıkış</button></form>"_s);
    // Must stand before the general multipart case, which would accept the filing without check or
    // record.
    if (yol == SahteKalem::yol)
        return json(kalem.al(istek));
    // Uploads to other paths succeed unseen. Their number is the length of the log, which already
    // includes this request.
    if (istek.baslik(u"content-type").value_or(QString()).startsWith("multipart/"_L1))
        return json(JSONDegeri::Nesne{{u"success"_s, true},
                                      {u"message"_s, u"Evrak gönderildi."_s},
                                      {u"isEmriNo"_s, u"DENEME-%1"_s.arg(istekler_.size())}});
    auto govde = JSONDegeri::ayristir(QByteArrayView(istek.govde.bayt)).value_or(JSONDegeri());
    // Whatever they are asked for, these come for the case whose details were asked for last.
    static const QStringList secilenin{u"/dosya_taraf_bilgileri_brd.ajx"_s, u"/borclu_listesi_brd.ajx"_s,
                                       u"/dosya_evrak_bilgileri_brd.ajx"_s,
                                       u"/dosya_safahat_bilgileri_brd.ajx"_s};
    // Creates an empty entry for a session that has asked for no details yet; its requests then
    // keep their own dosyaId.
    JSONDegeri& secili = secililer_[cerez(istek, oturumCerezi)];
    // After details of 600006, a request for the parties of 600009 gets those of 600006. A caller
    // must therefore ask for the details of a case before its lists, and not mix two cases in one
    // session.
    if (yol == "/dosyaAyrintiBilgileri_brd.ajx"_L1)
        secili = govde[u"dosyaId"];
    else if (secilenin.contains(yol) && !secili.nullMu())
        govde.ayarla(u"dosyaId"_s, secili);
    // dosyaId is read after the replacement above, so the filings belong to the same case as the
    // rest of the answer.
    if (auto sonuc = veriler::yanit(yol, govde, sorgu, kalem.dosyadakiler(govde[u"dosyaId"].metinHali())))
        return json(*sonuc);
    return yanit(404, u"text/plain"_s, "Not Found");
}

} // namespace kovenar::deneme
