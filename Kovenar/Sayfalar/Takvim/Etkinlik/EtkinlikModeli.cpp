/*
 * Holds the form of one event and takes it from loading to saving or deletion. kaydet and sil are
 * entered again after each question: they stop at sor while an answer is missing, and the next
 * call gets past that point by its kapsam or by soru_. What passes goes through gonder, which
 * keeps the model busy and turns exceptions into hata_. kapsam_ runs the coroutines and has
 * nothing to do with kapsam, the chosen part of a series.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"

namespace kovenar::arayuz {

EtkinlikModeli::EtkinlikModeli(PanelServisleri& servisler, EtkinlikAcilisi acilis, QList<Takvim> takvimler)
    : servisler_(servisler)
    , acilis_(std::move(acilis))
    , takvimler_(std::move(takvimler))
{
    if (!ornek())
        f_ = EtkinlikFormu::yeniden(std::get<YeniEtkinlik>(acilis_), varsayilanTakvimId());
    else if (ornek()->salt.value_or(false) || ornek()->tatilMi())
        durum_ = Durum::salt;
    else
        yenidenYukle();
}

// Ranks hidden calendars 0, visible ones 1 and visible ones of the kind kisisel 2, and takes the
// first of the highest rank. If all are hidden, that is the first in the list.
QString EtkinlikModeli::varsayilanTakvimId() const
{
    const auto uygunluk = [](const Takvim& t) { return !t.gorunur ? 0 : t.tur == u"kisisel" ? 2 : 1; };
    return takvimler_.isEmpty() ? QString() : std::ranges::max_element(takvimler_, {}, uygunluk)->id;
}

bool EtkinlikModeli::seriOrnegi() const
{
    return etkinlik_ && etkinlik_->tekrar && ornek()->ornek;
}

void EtkinlikModeli::yenidenYukle()
{
    // A call during loading starts no second request.
    if (std::exchange(durum_, Durum::yukleniyor) != Durum::yukleniyor)
        kapsam_.baslat(yukle());
}

Gorev<void> EtkinlikModeli::yukle()
{
    hata_.clear();
    Q_EMIT degisti();
    try {
        // etkinlik_ must be set before formu, which asks seriOrnegi and through it etkinlik_.
        etkinlik_ = co_await servisler_.etkinlikGetir(ornek()->id);
        // The page may be older than the event: saving must not move a postponed hearing back.
        f_ = formu(*etkinlik_);
        bilinenler_ = {f_};
        durum_ = Durum::form;
    } catch (const std::exception& hata) {
        hata_ = panelHataMetni(hata);
        durum_ = Durum::yuklenemedi;
    }
    Q_EMIT degisti();
}

EtkinlikFormu EtkinlikModeli::formu(const TakvimEtkinligi& e) const
{
    return EtkinlikFormu::etkinlikten(e,
                                      seriOrnegi() ? std::optional(ilkGunAnahtari(*ornek())) : std::nullopt);
}

// An edit that leaves the form equal sends no signal, so a field that writes back what it was
// given starts no loop.
void EtkinlikModeli::degistir(const std::function<void(EtkinlikFormu&)>& islem)
{
    const EtkinlikFormu onceki = f_;
    islem(f_);
    if (f_ == onceki)
        return;
    f_.dokunuldu(onceki);
    Q_EMIT degisti();
}

void EtkinlikModeli::yarimAyarla(const QString& alan, std::optional<EtkinlikFormHatasi> hata)
{
    if (hata)
        yarimlar_.insert(alan, *hata);
    else
        yarimlar_.remove(alan);
}

void EtkinlikModeli::sor(Soru soru)
{
    soru_ = soru;
    Q_EMIT degisti();
}

std::optional<EtkinlikKapsami> EtkinlikModeli::gidenKapsam(std::optional<EtkinlikKapsami> secilen) const
{
    return seriOrnegi() ? secilen : etkinlik_->anaId ? std::optional(EtkinlikKapsami::bu) : std::nullopt;
}

std::optional<QString> EtkinlikModeli::gidenOrnek() const
{
    return seriOrnegi() ? ornek()->ornek : std::nullopt;
}

void EtkinlikModeli::kaydet(std::optional<EtkinlikKapsami> kapsam)
{
    if (durum_ != Durum::form || mesgul_)
        return;
    // The buttons of these two questions pass no scope, so the one chosen earlier is taken up
    // again.
    if (soru_ == Soru::yeniden || soru_ == Soru::zaman)
        kapsam = sorulanKapsam_;
    // One occurrence alone carries no recurrence, and may move beyond the end of its series.
    EtkinlikFormu form = f_;
    // A scope not chosen yet counts as bu, so the recurrence can't fail the check before the user
    // is asked. The answer runs the whole method again, with the recurrence if it is wider.
    if (seriOrnegi() && kapsam.value_or(EtkinlikKapsami::bu) == EtkinlikKapsami::bu)
        form.siklik.reset();
    form.dokunuldu(f_);
    auto sonuc = form.girdiyeCevir();
    // A half-typed field outweighs the form, which may still convert well with its older value.
    if (!yarimlar_.isEmpty())
        sonuc = yarimlar_.first();
    const auto* girdi = std::get_if<EtkinlikGirdisi>(&sonuc);
    hata_ = girdi ? QString() : std::get<EtkinlikFormHatasi>(sonuc).ileti;
    // Keeps the open question and just signals the new error.
    if (!girdi)
        return sor(soru_);
    if (seriOrnegi() && !kapsam)
        return sor(Soru::kaydet);
    if (eklenmisOlabilir_ && soru_ != Soru::yeniden) {
        sorulanKapsam_ = kapsam;
        return sor(Soru::yeniden);
    }
    soru_ = Soru::yok;
    // A change of a part of its series makes an event of its own.
    if (etkinlik_)
        kapsam_.baslat(gonder(guncelle(std::move(form), kapsam), u"Etkinlik güncellendi."_s,
                              seriOrnegi() && kapsam != EtkinlikKapsami::tum));
    else
        kapsam_.baslat(gonder(olustur(*girdi), u"Etkinlik eklendi."_s, true));
}

void EtkinlikModeli::zamanSec(bool takvimdeki)
{
    // The user has now seen this time, so guncelle won't ask about it again. If the event moves
    // once more to another time, it will.
    bilinenler_.append(takvimdeki_);
    if (takvimdeki)
        f_.zamaniAl(takvimdeki_);
    kaydet();
}

void EtkinlikModeli::sil(std::optional<EtkinlikKapsami> kapsam)
{
    if (!etkinlik_ || mesgul_)
        return;
    if (seriOrnegi() && !kapsam)
        return sor(Soru::sil);
    if (!seriOrnegi() && soru_ != Soru::silOnay)
        return sor(Soru::silOnay);
    // silOnay stays set instead, so after a failed deletion the next press sends without asking
    // again.
    if (soru_ == Soru::sil)
        soru_ = Soru::yok;
    kapsam_.baslat(gonder(servisler_.etkinlikSil(etkinlik_->id, gidenKapsam(kapsam), gidenOrnek()),
                          u"Etkinlik silindi."_s));
}

// The input is taken by value: the result it comes from is a local of kaydet and is gone while the
// request runs.
Gorev<void> EtkinlikModeli::olustur(EtkinlikGirdisi girdi)
{
    co_await servisler_.etkinlikOlustur(std::move(girdi));
}

// The hearing may have been postponed while the window was open, too.
Gorev<void> EtkinlikModeli::guncelle(EtkinlikFormu form, std::optional<EtkinlikKapsami> kapsam)
{
    const EtkinlikFormu simdiki = formu(co_await servisler_.etkinlikGetir(etkinlik_->id));
    const auto ayni = [&](const EtkinlikFormu& f) { return f.zamaniAyni(simdiki); };
    // Asks if the user touched the time and the calendar has one that is neither the form's nor
    // known. Opened at 10:00 and changed to 11:00, the form raises the question if the event is
    // now at 14:00, but not if it is still at 10:00.
    if (form.zamanaDokunuldu() && !ayni(form) && std::ranges::none_of(bilinenler_, ayni)) {
        // Set before the throw, because gonder signals degisti when it catches, and question and
        // message then appear together.
        takvimdeki_ = simdiki;
        sorulanKapsam_ = kapsam;
        soru_ = Soru::zaman;
        throw KovenarHatasi(
            u"ETKINLIK_DEGISTI"_s,
            u"Kaydedilmedi: etkinliğin zamanı bu arada değişti. Takvimde şimdi %1 yazıyor."_s.arg(
                simdiki.zamanMetni()),
            409);
    }
    form.tazele(simdiki);
    // kaydet checked the form before tazele, so it has to be converted again.
    const auto sonuc = form.girdiyeCevir();
    if (const auto* hata = std::get_if<EtkinlikFormHatasi>(&sonuc))
        throw KovenarHatasi(u"ETKINLIK_DEGISTI"_s, hata->ileti, 409);
    // Noted before sending, since the change may arrive although the reply is lost. After a lost
    // reply to 14:00, a new attempt with 15:00 finds 14:00 in the calendar and knows it as its
    // own.
    bilinenler_.append(form);
    co_await servisler_.etkinlikGuncelle(etkinlik_->id, std::get<EtkinlikGirdisi>(sonuc), gidenKapsam(kapsam),
                                         gidenOrnek());
}

Gorev<void> EtkinlikModeli::gonder(Gorev<void> istek, QString ileti, bool ekler)
{
    mesgul_ = true;
    Q_EMIT degisti();
    try {
        co_await std::move(istek);
    } catch (const std::exception& hata) {
        hata_ = panelHataMetni(hata);
        mesgul_ = false;
        const bool eklemisOlabilir = ekler && belirsizMi(hata);
        // Once in doubt, it stays so: a later, clear failure does not prove that the earlier
        // attempt added nothing.
        eklenmisOlabilir_ |= eklemisOlabilir;
        Q_EMIT degisti();
        if (eklemisOlabilir)
            Q_EMIT eklenmisOlabilir();
        co_return;
    }
    // It stays busy: nothing may be sent again while the window closes.
    Q_EMIT bitti(ileti);
}

} // namespace kovenar::arayuz
