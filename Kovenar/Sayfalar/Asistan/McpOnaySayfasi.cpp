/*
 * Asks the user whether an assistant may have access to the account, sends the answer and then
 * shows the outcome in place of the request. The constructor builds the request's content first,
 * because dugmeleriAyarla reads the buttons and the consent sentence created there. An answer goes
 * from yanitla through the coroutine yanitGorevi to the model, and ends in sonucuGoster or in an
 * error line with the request still open. Three members steer this: mesgul_ holds the answer under
 * way, bitti_ bars further answers and kapanir_ decides whether the sheet may close.
 */
#include "Kovenar/Sayfalar/Asistan/McpOnaySayfasi.h"

#include "Kovenar/Kit/Kit.h"

#include <QCloseEvent>

namespace kovenar::arayuz {

namespace {

constexpr int genislik = 520;
// 520 less 24 on both sides leaves 472. Wrapped text is measured at this width, so it has to
// follow the sheet's margins, or the computed heights no longer fit.
constexpr int icGenislik = genislik - 2 * 24;
constexpr int enAzPencereBoyu = 720;
// The sheet's margins, two gaps, and room for the message of an answer that failed.
constexpr int sayfaPayi = 2 * 24 + 2 * 16 + 32;

QLayout* simgeliSatir(const QString& simge, Renk renk, Oge icerik)
{
    // In the middle of the first line.
    auto* isaret = kutu(kenarli({0, 1, 0, 0}, dikey(0, {simgeGorunumu(simge, 16, renk)})));
    return yatay(8, {ustte(isaret), pay(icerik)});
}

// As high as its content, up to a limit; the rest scrolls.
QWidget* enCokYuksek(int sinir, int enGenis, QLayout* icerik)
{
    // Content 80 high under a limit of 120 gets 80 and takes no focus; at 300 it gets 120 and
    // scrolls.
    auto* alan = new KaydirmaAlani(kutu(icerik));
    const int boy = icerik->totalHeightForWidth(enGenis);
    alan->setFixedHeight(std::min(sinir, boy));
    // For scrolling by the keyboard.
    alan->setFocusPolicy(boy > sinir ? Qt::StrongFocus : Qt::NoFocus);
    alan->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return alan;
}

} // namespace

McpOnaySayfasi::McpOnaySayfasi(const ArayuzOrtami& ortam, McpOnayIstegi istek, QWidget* ust)
    : SayfaPenceresi(ust, genislik)
    , model_(ortam.model)
    , istek_(std::move(istek))
    , bolge_(new Bolge)
{
    // Set before the content is built, since baslikIcerigi takes its heading from the accessible
    // name. The member is read because the parameter has been moved from.
    setAccessibleName(istek_.soru());
    icerikAyarla(dikey(0, {bolge_}));
    bolge_->goster(istekIcerigi(ust ? ust->window()->height() : enAzPencereBoyu));
    dugmeleriAyarla();
    reddet_->setFocus();
}

QLayout* McpOnaySayfasi::istekIcerigi(int pencereBoyu)
{
    hata_ = satirHatasi({});
    reddet_ = birincilDugme(u"Reddet"_s, [this] { yanitla(false); });
    onayla_ = kasitliDugme(u"Onayla ve bağlan"_s, [this] { yanitla(true); });
    auto* ust = kutu(baslikIcerigi());
    // Built before the scrolling part, which gets the height that is left. In a window of 720, 720
    // - 112 = 608 remain; a head of 150 and a foot of 130 would leave it 328.
    auto* alt =
        kutu(dikey(12, {istek_.erisimMetni.isEmpty()
                            ? nullptr
                            : simgeliSatir(u"info.circle"_s, ikincilMetinRengi, aciklama(istek_.erisimMetni)),
                        istek_.epostaDogrulandi
                            ? nullptr
                            : satirHatasi(u"Bağlantıyı onaylamak için önce e-posta adresinizi doğrulayın."_s),
                        hata_, yatay(8, {esnek(), onayla_, reddet_})}));
    // Who asks, the reasons and the buttons stay in sight, however much is asked for.
    const int kalan = pencereBoyu - sayfaPayi - ust->layout()->totalHeightForWidth(icGenislik) -
                      alt->layout()->totalSizeHint().height();
    return dikey(16, {ust, enCokYuksek(kalan, icGenislik, dikey(16, {izinler(), aktarimKutusu()})), alt});
}

QLayout* McpOnaySayfasi::baslikIcerigi()
{
    return dikey(6, {etiketMetni(u"Asistan bağlantısı"_s, markaRengi),
                     baslik(accessibleName(), Yazi::iletiBasligi),
                     aciklama(u"Hesap: %1 · Dönüş adresi: %2"_s.arg(istek_.eposta, istek_.yonlendirmeKonak)),
                     istek_.oncedenBagli
                         ? aciklama(u"Bu uygulama hesabınıza daha önce bağlanmış; onaylarsanız bağlantı "
                                    u"yenilenir."_s,
                                    Yazi::dipnot)
                         : nullptr,
                     metin(u"Bu isteği siz başlatmadıysanız “Reddet”e basın."_s, Yazi::dipnot, solukYazisi)});
}

QLayout* McpOnaySayfasi::izinler()
{
    QList<Oge> satirlar;
    for (const auto& kapsam : istek_.kapsamlar)
        satirlar << simgeliSatir(u"checkmark"_s, basariRengi, metin(kapsam.aciklama, Yazi::aciklama));
    return dikey(
        6, {baslik(u"İstenen izinler"_s), satirlar.isEmpty() ? nullptr : dikey(6, satirlar),
            simgeliSatir(u"nosign"_s, hataRengi,
                         dikey(2, {metin(u"UYAP'a evrak gönderme izni verilmez."_s, Yazi::aciklamaKalin),
                                   metin(u"Asistan yalnız taslak hazırlar; gönderim, onay kutunuzda sizin "
                                         u"onayınız ve şifrenizle yapılır."_s,
                                         Yazi::aciklama)}))});
}

QWidget* McpOnaySayfasi::aktarimKutusu()
{
    const QString soz = u"Okudum; UYAP verilerimin talimatım doğrultusunda %1 sağlayıcısına (yurt dışı) "
                        u"aktarılmasına açık onay veriyorum."_s.arg(istek_.istemciAd);
    kvkk_ = new OnayCumlesi({{soz}}, istek_.kvkkOncedenOnaylandi, [this](bool) { dugmeleriAyarla(); });
    auto* bilgi =
        enCokYuksek(120, icGenislik - 2 * 12 - 12, dikey(0, {aciklama(istek_.kvkkMetin, Yazi::dipnot)}));
    bilgi->setAccessibleName(u"Yurt dışına aktarım bilgilendirmesi"_s);
    return icKutu(
        dikey(8, {yatay(4, {metin(u"Yurt dışına aktarım bilgilendirmesi"_s, Yazi::aciklamaKalin)->sarma(),
                            aciklama(u"(sürüm %1)"_s.arg(istek_.kvkkSurum))}),
                  bilgi, kvkk_}),
        kartRengi, {12, 12, 12, 12});
}

void McpOnaySayfasi::dugmeleriAyarla()
{
    const bool onaylanabilir = kvkk_->secili() && istek_.onaylanabilir() && istek_.erisimIzni;
    // mesgul_ is an optional bool: the comparison holds only for an approval under way, while
    // !mesgul_ asks whether it is empty, so a refusal under way disables both buttons too.
    onayla_->mesgulAyarla(mesgul_ == true);
    onayla_->setEnabled(!mesgul_ && onaylanabilir);
    reddet_->setEnabled(!mesgul_);
}

void McpOnaySayfasi::yanitla(bool onay)
{
    // Drops a second answer while one is under way, and Escape during an approval, which arrives
    // here through reject().
    if (mesgul_ || bitti_)
        return;
    mesgul_ = onay;
    // A refusal arrives without the sheet too.
    kapanir_ = !onay;
    // A disabled button would pass the focus, and the next key, to what gives consent.
    setFocus(Qt::OtherFocusReason);
    hata_->ayarla({});
    dugmeleriAyarla();
    kapsam_.baslat(yanitGorevi(onay));
}

Gorev<void> McpOnaySayfasi::yanitGorevi(bool onay)
{
    // Yields an error or nothing. After an error both answers can be tried again and the sheet may
    // be closed; after success the old buttons are left alone, as sonucuGoster replaces them.
    const auto hata = co_await model_.mcpOnayiniYanitla(istek_, onay);
    mesgul_ = std::nullopt;
    kapanir_ = hata.has_value();
    if (hata) {
        hata_->ayarla(*hata);
        dugmeleriAyarla();
        reddet_->setFocus(Qt::OtherFocusReason);
    } else {
        sonucuGoster(onay);
    }
}

void McpOnaySayfasi::sonucuGoster(bool onay)
{
    // With bitti_ set, yanitla no longer touches the buttons and the error line, which go with the
    // request's content.
    bitti_ = kapanir_ = true;
    auto* kapat = birincilDugme(u"Kapat"_s, [this] { accept(); });
    bolge_->goster(dikey(
        14, {simgeliSatir(u"checkmark.circle.fill"_s, basariRengi,
                          baslik(onay ? u"Bağlantı onaylandı."_s : u"Bağlantı reddedildi."_s)),
             aciklama(u"Tarayıcıdaki sayfa kendiliğinden %1 uygulamasına döner."_s.arg(istek_.istemciAd),
                      Yazi::govde),
             yatay(8, {esnek(), kapat})}));
    kapat->setFocus();
}

void McpOnaySayfasi::reject()
{
    // The first Escape sends a refusal, which sets kapanir_, so a second one closes the sheet even
    // before the refusal has arrived.
    if (kapanir_)
        SayfaPenceresi::reject();
    else
        yanitla(false);
}

void McpOnaySayfasi::closeEvent(QCloseEvent* olay)
{
    // The window manager's closing is no answer.
    if (kapanir_)
        SayfaPenceresi::closeEvent(olay);
    else
        olay->ignore();
}

} // namespace kovenar::arayuz
