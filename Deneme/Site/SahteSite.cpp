/*
 * Runs a small local web site with a login and an API for a program to talk to. isle receives each
 * request, lets huylar answer first, and then sends paths under /api/ to apiYaniti and the rest to
 * sayfa. apiYaniti records the call and either plays a planned failure or returns what yanitla
 * gives. Login keeps no record: the cookie itself carries the identity, and kusak_ and bitenler_
 * decide whether it still counts.
 */
#include "Deneme/Site/SahteSite.h"

#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <QRegularExpression>

namespace kovenar::deneme {

namespace {

HTTPYaniti git(const QString& adres)
{
    return {302, {{u"location"_s, adres}}, {}};
}

} // namespace

// The server has to run before hat_ is made, because hat_ needs its port.
SahteSite::SahteSite(QString baslik, QString cerezAdi)
    : baslik_(std::move(baslik))
    , cerezAdi_(std::move(cerezAdi))
    , sunucu_([this](HTTPIstegi istek) { return isle(std::move(istek)); })
{
    sunucu_.baslat();
    hat_ = std::make_unique<KesikHat>(sunucu_.port());
}

// The server and hat_ keep running, so the addresses stay the same after a reset.
void SahteSite::sifirla()
{
    oturumlariBitir();
    istekler_.clear();
    arizalar_.clear();
    huylar = {};
}

// Opening this address signs the person in at once, without the two form pages, provided the
// number has eleven digits.
QString SahteSite::girisAdresi(const QString& tcKimlikNo) const
{
    return koken() + u"/giris/donus?tc="_s + tcKimlikNo;
}

Gorev<HTTPYaniti> SahteSite::isle(HTTPIstegi istek)
{
    if (auto once = co_await huylar.onceki(istek.yol(), gercekSaat_))
        co_return *std::move(once);
    // The cookie's name must stand at the start or after a semicolon and a blank, so a longer name
    // with the same ending does not match. Without the cookie the session is empty, which gives an
    // empty identity.
    const QRegularExpression cerez(u"(?:^|; )%1=([^;]*)"_s.arg(cerezAdi_));
    const QString oturum = cerez.match(istek.baslik(u"cookie").value_or(QString())).captured(1);
    if (istek.yol().startsWith(u"/api/"))
        co_return co_await apiYaniti(std::move(istek), oturum);
    HTTPYaniti sonuc = sayfa(istek, oturumunKimligi(oturum));
    huylar.sayfayaEkle(sonuc, hat_->port());
    co_return sonuc;
}

Gorev<HTTPYaniti> SahteSite::apiYaniti(HTTPIstegi istek, QString oturum)
{
    // Recorded with its query but without /api, and before a failure can strike, so failed calls
    // are in the list too.
    istekler_ << istek.hedef.mid(4);
    const Cagri cagri{istek.yontem,
                      istek.yol().mid(4),
                      istek.sorgu(),
                      JSONDegeri::ayristir(QByteArrayView(istek.govde.bayt)).value_or(JSONDegeri()),
                      oturum,
                      oturumunKimligi(oturum),
                      istek.baslik(u"authorization").value_or(QString())};
    // Failures are planned by path, without /api and the query. The count goes down before the
    // wait, so a second request arriving meanwhile does not use up the same failure.
    if (auto& [ariza, kalan] = arizalar_[cagri.yol]; kalan > 0) {
        --kalan;
        co_return co_await arizaliYanit(ariza, cagri);
    }
    co_return yanitla(cagri);
}

// Takes copies, since the coroutine can be suspended while the caller's table changes. The cases
// differ in whether the call takes effect: after kopuk, yarim and gecitSuresi yanitla has run
// although the client gets no proper answer, while the others never reach it.
Gorev<HTTPYaniti> SahteSite::arizaliYanit(Ariza ariza, Cagri cagri)
{
    switch (ariza) {
    case Ariza::kopuk:
        yanitla(cagri);
        throw IptalEdildi();
    case Ariza::yarim:
        hat_->yanitiKes();
        co_return yanitla(cagri);
    case Ariza::gecitSuresi:
        yanitla(cagri);
        co_return HTTPYaniti{504, {}, "Gateway Time-out"};
    case Ariza::giriseAt:
        oturumlariBitir();
        co_return git(u"/giris"_s);
    case Ariza::htmlSayfa:
        co_return html(u"<p>İşleminiz şu anda gösterilemiyor.</p>"_s);
    // The status is 200 although the body has the form of an error, so a client that looks only at
    // the status takes it for success.
    case Ariza::bakim:
        co_return hata(200, u"Bakım"_s);
    case Ariza::asili:
        // Waits on a fresh object that is handed to nobody.
        co_await Bekleyis<void>();
        break;
    case Ariza::reddet:
        break;
    }
    co_return hata(500, u"İşlem yapılamadı."_s);
}

HTTPYaniti SahteSite::sayfa(const HTTPIstegi& istek, const QString& kimlik)
{
    // \z allows nothing after the eleventh digit, whereas $ would let a final line break through.
    static const QRegularExpression onBirRakam(uR"(\A\d{11}\z)"_s);
    const QString yol = istek.yol();
    if (yol == u"/giris")
        return html(u"<p>Bu sayfa gerçek hizmetin yerine geçer.</p><form action=\"http://localhost:%1/kapi\">"
                    u"<button autofocus>e-Devlet ile giriş</button></form>"_s.arg(hat_->port()));
    if (yol == u"/kapi") {
        HTTPYaniti kapi =
            html(u"<p>e-Devlet Kapısı (deneme)</p><form action=\"%1/giris/donus\">T.C. kimlik no "
                 u"<input name=\"tc\" value=\"%2\" autofocus> <button>Giriş yap</button></form>"_s.arg(
                     koken(), ornekKimlik));
        kapi.basliklar[u"set-cookie"_s] = u"kapi-oturumu=1; Path=/"_s;
        return kapi;
    }
    // Looks at no existing session, so a new login replaces the old cookie. A number of another
    // form falls through to the last line, which leads to /giris when nobody is signed in.
    if (const QString tc = istek.sorgu().value(u"tc"_s);
        yol == u"/giris/donus" && onBirRakam.match(tc).hasMatch())
        return oturumAc(tc, git(u"/"_s));
    return kimlik.isEmpty() ? git(u"/giris"_s) : html(u"<p>Oturum açık.</p>"_s);
}

HTTPYaniti SahteSite::html(const QString& icerik) const
{
    // Both values are filled in by one arg call, so a %1 inside the content is not replaced again.
    // The content is inserted as markup.
    const QString metin =
        u"<!DOCTYPE html><html lang=\"tr\"><head><title>%1</title></head><body style=\"font:16px "
        u"sans-serif;margin:12vh auto;max-width:30em\"><h1>%1</h1>%2</body></html>"_s.arg(baslik_, icerik);
    return {200, {{u"content-type"_s, u"text/html;charset=UTF-8"_s}}, metin.toUtf8()};
}

// "<identity number in hexadecimal>.<generation>.<random>"
std::pair<QString, QString> SahteSite::yeniOturum(const QString& tcKimlikNo) const
{
    // Hexadecimal text has no dots, so the three parts can be split again: the number 12 would
    // become 3132. The random part keeps two sessions of one person apart, and one can end without
    // the other.
    return {cerezAdi_, u"%1.%2.%3"_s.arg(onaltilikYaz(tcKimlikNo.toLatin1()), QString::number(kusak_),
                                         onaltilikYaz(rastgeleBaytlar(8)))};
}

HTTPYaniti SahteSite::oturumAc(const QString& kimlik, HTTPYaniti yanit)
{
    const auto [ad, deger] = yeniOturum(kimlik);
    yanit.basliklar[u"set-cookie"_s] = u"%1=%2; Path=/; HttpOnly"_s.arg(ad, deger);
    return yanit;
}

// Empty means not signed in: for an ended session, one of another generation, or one whose first
// part is not hexadecimal. With kusak_ at 3, a cookie of generation 2 no longer counts.
QString SahteSite::oturumunKimligi(const QString& oturum) const
{
    if (bitenler_.contains(oturum) || oturum.section(u'.', 1, 1) != QString::number(kusak_))
        return {};
    return QString::fromLatin1(onaltilikCoz(oturum.section(u'.', 0, 0)).value_or(QByteArray()));
}

HTTPYaniti SahteSite::oturumuBitir(const Cagri& cagri)
{
    // The cookie would still decode to an identity, so the session has to be remembered as ended.
    bitenler_.insert(cagri.oturum);
    return {204, {}, {}};
}

HTTPYaniti SahteSite::json(const JSONDegeri& deger, int durum)
{
    return {durum, {{u"content-type"_s, u"application/json"_s}}, deger.veri()};
}

HTTPYaniti SahteSite::hata(int durum, const QString& ileti)
{
    return json(JSONDegeri::Nesne{{u"message"_s, ileti}}, durum);
}

HTTPYaniti SahteSite::dosya(const QString& ad, const QString& tur, const QByteArray& veri)
{
    // The second name carries the real one percent-encoded, because a header cannot hold Turkish
    // letters as they are; the plain name is for clients that do not read it.
    const QString yerlesim = u"attachment; filename=\"belge\"; filename*=UTF-8''"_s + yuzdeKodla(ad);
    return {200, {{u"content-type"_s, tur}, {u"content-disposition"_s, yerlesim}}, veri};
}

// Parts of the pattern that begin with % match any text and are returned in the order of the path.
// The pattern /a/%1/b/%2 and the path /a/12/b/x%2Fy give 12 and x/y. A match without such parts
// gives an empty list, which is not the same as no value.
std::optional<QStringList> SahteSite::esle(const QString& kalip, const QString& yol)
{
    // Split before decoding, so an encoded slash stays inside its part.
    const QStringList beklenen = kalip.split(u'/'), gelen = yol.split(u'/');
    if (beklenen.size() != gelen.size())
        return std::nullopt;
    QStringList kimlikler;
    for (qsizetype i = 0; i < gelen.size(); ++i) {
        if (beklenen[i].startsWith(u'%'))
            kimlikler << yuzdeCoz(gelen[i]);
        else if (beklenen[i] != gelen[i])
            return std::nullopt;
    }
    return kimlikler;
}

} // namespace kovenar::deneme
