/*
 * Speaks with the desktop's notification service over D-Bus without ever blocking. goster() sends
 * Notify, and the number in the reply becomes the key in gosterilenler_, by which later signals
 * and withdrawals find the notification. Between sending and reply a notification has no number
 * yet, so geriCekmeNo_ and gecenler_ remember what was withdrawn in the meantime. kur() has to run
 * before clicks and closings can arrive.
 */
#include "Kovenar/Model/BildirimGosterici.h"

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QDBusPendingCall>
#include <QDBusReply>
#include <QUuid>

namespace kovenar::arayuz {

namespace {

const QString servis = u"org.freedesktop.Notifications"_s;
const QString yer = u"/org/freedesktop/Notifications"_s;
const QString acEylemi = u"default"_s;
const QString baglanEylemi = u"YENIDEN_BAGLAN"_s;
const QString baslatEylemi = u"YENIDEN_BASLAT"_s;

QDBusMessage cagri(const QString& ad)
{
    return QDBusMessage::createMethodCall(servis, yer, servis, ad);
}

// Notifications with the same identity replace each other. Without one of its own, a notification
// about a component shares that component's, so its newer state takes the older one's place; any
// other gets a fresh UUID and replaces nothing.
QString kimligi(const YerelBildirim& bildirim)
{
    if (bildirim.kimlik)
        return *bildirim.kimlik;
    return bildirim.bilesen ? u"durum."_s + hamDeger(*bildirim.bilesen)
                            : QUuid::createUuid().toString(QUuid::WithoutBraces);
}

} // namespace

BildirimGosterici::BildirimGosterici(QDBusConnection yol)
    : yol_(std::move(yol))
{}

void BildirimGosterici::kur()
{
    // The slots are looked up by their text at run time, so the signatures below must match the
    // slots declared in the header; a mismatch would still compile.
    const auto dinle = [this](const QString& sinyal, const char* yuva) {
        yol_.connect(servis, yer, servis, sinyal, this, yuva);
    };
    dinle(u"ActionInvoked"_s, SLOT(eylemSecildi(uint, QString)));
    dinle(u"NotificationClosed"_s, SLOT(kapandi(uint, uint)));
    dinle(u"ActivationToken"_s, SLOT(etkinlestirmeGeldi(uint, QString)));
    yetenekleriSor();
}

void BildirimGosterici::cagir(const QDBusMessage& ileti,
                              std::function<void(const QDBusMessage& yanit)> bitince)
{
    // Here `bitince` runs before cagir() returns, while otherwise it runs later from the event
    // loop. Callers must cope with both.
    if (!yol_.isConnected()) {
        bitince(QDBusMessage::createError(yol_.lastError()));
        return;
    }
    auto* izleyici = new QDBusPendingCallWatcher(yol_.asyncCall(ileti), this);
    connect(izleyici, &QDBusPendingCallWatcher::finished, this, [izleyici, bitince] {
        izleyici->deleteLater();
        bitince(izleyici->reply());
    });
}

void BildirimGosterici::yetenekleriSor(std::function<void(bool)> bitince)
{
    // Only a valid answer fills yetenekler_; after a failure it stays as it was, so izinDurumu()
    // will ask again.
    cagir(cagri(u"GetCapabilities"_s), [this, bitince](const QDBusMessage& yanit) {
        const QDBusReply<QStringList> liste = yanit;
        if (liste.isValid())
            yetenekler_ = liste.value();
        else
            sorunBildir(liste.error().message());
        if (bitince)
            bitince(liste.isValid());
    });
}

void BildirimGosterici::goster(const YerelBildirim& bildirim)
{
    // Personal is whatever is neither about the account nor offers a restart; one without a
    // component counts as personal too.
    const Gosterilen gosterilen{kimligi(bildirim), bildirim.bilesen,
                                bildirim.bilesen != Bilesen::hesap && !bildirim.yenidenBaslatEylemi};
    // Showing it anew lifts an earlier withdrawal; otherwise the reply below would close it at
    // once.
    gecenler_.remove(gosterilen.kimlik);
    // Zero tells the service to open a new notification; any other number replaces the one that
    // has it.
    uint eskisi = 0;
    for (auto sira = gosterilenler_.cbegin(); sira != gosterilenler_.cend(); ++sira) {
        if (sira->kimlik == gosterilen.kimlik)
            eskisi = sira.key();
    }
    QStringList eylemler{acEylemi, u"Aç"_s};
    // The component is needed as well, because eylemSecildi() hands it on when this action is
    // chosen.
    if (bildirim.yenidenBaglanEylemi && bildirim.bilesen)
        eylemler << baglanEylemi << u"Yeniden bağlan"_s;
    if (bildirim.yenidenBaslatEylemi)
        eylemler << baslatEylemi << u"Yeniden başlat"_s;
    // Until the capabilities are known the text goes out as it is. A service that reads markup
    // needs it escaped: "a < b" is sent as "a &lt; b".
    const bool bicimli = yetenekler_ && yetenekler_->contains(u"body-markup"_s);
    QVariantMap ekler{{u"desktop-entry"_s, u"kovenar"_s}, {u"sound-name"_s, u"message-new-instant"_s}};
    // The service expects a single byte here, and 2 is its critical level; a plain int would
    // travel as another D-Bus type.
    if (bildirim.soru)
        ekler.insert(u"urgency"_s, QVariant::fromValue<uchar>(2));
    QDBusMessage ileti = cagri(u"Notify"_s);
    ileti << u"Kovenar"_s << eskisi << u"kovenar"_s << bildirim.baslik
          << (bicimli ? bildirim.govde.toHtmlEscaped() : bildirim.govde) << eylemler << ekler << -1;
    cagir(ileti, [this, gosterilen, bekleyen = bildirim.yanit, no = geriCekmeNo_](const QDBusMessage& yanit) {
        const QDBusReply<uint> numara = yanit;
        if (!numara.isValid()) {
            sorunBildir(numara.error().message());
            if (bekleyen)
                bekleyen->iptalEt();
            return;
        }
        // The counter was copied when sending. If it was 3 then and geriCek() has made it 4 since,
        // a personal notification that only now got its number is closed instead of kept.
        if ((gosterilen.kisisel && no != geriCekmeNo_) || gecenler_.contains(gosterilen.kimlik))
            kapat(numara.value());
        else
            gosterilenler_.insert(numara.value(), gosterilen);
        if (bekleyen)
            bekleyen->coz();
        Q_EMIT gosterildi(gosterilen.bilesen);
    });
}

void BildirimGosterici::geriCek()
{
    // Raised first, so that notifications still waiting for their number are caught as well. The
    // loop below reaches only those that have one; keys() is a copy, so kapat() may remove entries
    // meanwhile.
    ++geriCekmeNo_;
    for (const uint numara : gosterilenler_.keys()) {
        if (gosterilenler_[numara].kisisel)
            kapat(numara);
    }
}

void BildirimGosterici::geriCek(const QString& kimlik)
{
    gecenler_.insert(kimlik);
    for (const uint numara : gosterilenler_.keys()) {
        if (gosterilenler_[numara].kimlik == kimlik)
            kapat(numara);
    }
}

void BildirimGosterici::kapat(uint numara)
{
    gosterilenler_.remove(numara);
    cagir(cagri(u"CloseNotification"_s) << numara, [](const QDBusMessage&) {});
}

Gorev<bool> BildirimGosterici::izinDurumu()
{
    if (yetenekler_)
        co_return true;
    const Bekleyis<bool> yanit;
    yetenekleriSor([yanit](bool var) { yanit.coz(var); });
    co_return co_await yanit;
}

void BildirimGosterici::eylemSecildi(uint numara, const QString& eylem)
{
    const auto bulunan = gosterilenler_.constFind(numara);
    if (bulunan == gosterilenler_.cend())
        return;
    // A copy, because a handler may withdraw notifications and so invalidate `bulunan`.
    const auto bilesen = bulunan->bilesen;
    if (eylem == acEylemi && tiklandi) {
        tiklandi(bilesen);
    } else if (eylem == baglanEylemi && bilesen) {
        if (oneGetir)
            oneGetir();
        if (yenidenBaglanIstendi)
            yenidenBaglanIstendi(*bilesen);
    } else if (eylem == baslatEylemi && yenidenBaslatIstendi) {
        yenidenBaslatIstendi();
    }
}

void BildirimGosterici::kapandi(uint numara, uint)
{
    gosterilenler_.remove(numara);
}

void BildirimGosterici::etkinlestirmeGeldi(uint numara, const QString& belirtec)
{
    // The window system lets a window come forward only with such a token; Qt looks for it here.
    if (gosterilenler_.contains(numara))
        qputenv("XDG_ACTIVATION_TOKEN", belirtec.toUtf8());
}

void BildirimGosterici::sorunBildir(const QString& neden)
{
    // The flag is set even when no handler is there, so `sorun` has to be set before the first
    // call to learn of a failure.
    if (!std::exchange(sorunBildirildi_, true) && sorun)
        sorun(neden);
}

} // namespace kovenar::arayuz
