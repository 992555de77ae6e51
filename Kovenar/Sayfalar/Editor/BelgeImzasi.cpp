/*
 * Signs the open document's text and writes the signed bytes to another file. imzala leads: once
 * eksiksizMi agrees, imzaliHali turns the document into UDF text and has it signed, then
 * imzaliyiKaydet asks for a place and writes the bytes there. A result or an error ends as one
 * message in sonuc_, which becomes the document's notice. degisti is sent once at the start and
 * once at the end.
 */
#include "Kovenar/Sayfalar/Editor/BelgeImzasi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Sayfalar/Belge/DiskIsi.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Editor/KayitYeri.h"
#include "Kovenar/Sayfalar/Editor/YerelUdfBelgeleri.h"
#include "KovenarAlan/Tebligat/TebligatBaglantisi.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QFileInfo>
#include <QScopedValueRollback>

namespace kovenar::arayuz {

using namespace uyap;

Gorev<void> BelgeImzasi::imzala()
{
    // suruyor_ is set before the first co_await, so a call that comes while another is suspended
    // ends here.
    if (suruyor_)
        co_return;
    pinReddedildi_ = false;
    // What the last signature came to would be read as this one's result.
    if (const QString onceki = std::exchange(sonuc_, {}); onceki == belge_.bildirim())
        belge_.bildirimAyarla({});
    suruyor_ = true;
    Q_EMIT belge_.degisti();
    try {
        if (co_await belge_.eksiksizMi())
            sonuc_ = co_await imzaliyiKaydet(co_await imzaliHali());
    } catch (const IptalEdildi&) {
    } catch (const std::exception& hata) {
        sonuc_ = panelHataMetni(hata);
        // For any other kind of exception the cast gives null, and pinReddedildi_ stays false.
        const auto* ret = dynamic_cast<const GonderimHatasi*>(&hata);
        pinReddedildi_ = ret && TebligatKutusu::pinHatasiMi(ret->neden, {}, false);
    }
    // Empty after a cancel, a no from eksiksizMi or a place not chosen; the document's notice is
    // then left alone.
    if (!sonuc_.isEmpty())
        belge_.bildirimAyarla(sonuc_);
    suruyor_ = false;
    Q_EMIT belge_.degisti();
}

Gorev<QByteArray> BelgeImzasi::imzaliHali()
{
    const QScopedValueRollback kart(kartBekler_, true);
    // The capture is filled before the work goes to the background, so the writer doesn't reach
    // into belge_ from there.
    const QByteArray icerik =
        co_await arkaPlanda([belge = belge_.belge()] { return UdfXmlYazici::yaz(belge).toUtf8(); });
    co_return co_await ortam_.panelServisleri.belgeImzala(icerik);
}

Gorev<QString> BelgeImzasi::imzaliyiKaydet(QByteArray imzali)
{
    const auto yer =
        co_await kayitYeriIste(ortam_, belge_, u"İmzalı UDF belgesini kaydet"_s, u" (imzalı).udf"_s);
    if (!yer)
        co_return {};
    // The first reason not to write wins: once engel is set the write is skipped, and a failed
    // write ends in the same message.
    auto engel = yer->engel;
    // The next automatic save would take the signature away again.
    if (!engel && belge_.dosya().ayniMi(yer->gercekYol))
        engel = u"Açık belgenin üzerine kaydedemezsiniz; başka bir ad seçin."_s;
    try {
        if (!engel)
            co_await diskte([imzali, yol = yer->yol] { return UdfDosyasi::yaz(imzali, yol); });
    } catch (const std::exception& neden) {
        engel = UdfDosyasi::hataMetni(neden);
    }
    if (engel)
        co_return u"İmzalı belge kaydedilemedi: "_s + *engel;
    if (belge_.sahibindeMi()) {
        auto& belgeler = YerelUdfBelgeleri::paylasilan(ortam_);
        belgeler.sonKlasoruKaydet(QFileInfo(yer->yol).path());
        belgeler.ekle(yer->yol);
    }
    // An office station signs with its owner's card, whoever asked.
    const QString imzalayan = ortam_.model.eimza->ortakIstemci ? UdfDosyasi::imzalayan(imzali) : QString();
    co_return u"e-İmzalı belge kaydedildi: "_s + QFileInfo(yer->yol).fileName() +
        (imzalayan.isEmpty() ? QString() : u" · İmzalayan: "_s + imzalayan);
}

} // namespace kovenar::arayuz
