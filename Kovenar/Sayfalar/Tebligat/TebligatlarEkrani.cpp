/*
 * Puts the notification page together and keeps it in step with its model. The constructor builds
 * the fixed frame, connects to the model and starts it; after that the model's degisti signal
 * leads to goster(), which refreshes the session bar, source note, filters, list, synchronisation
 * bar and sheets. Changes in the application's session states and incoming notifications go the
 * other way, into the model. The detail sheet and the opening question follow the model's state
 * too, and closing one reports back to the model first.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatlarEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Tebligat/AcmaSorusu.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatSeritleri.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatTablosu.h"
#include "Kovenar/Sayfalar/Tebligat/UetsTebligatSayfasi.h"

#include <QShortcut>

namespace kovenar::arayuz {

namespace {

const QString baskaKutu =
    u"Hesabınızda eşitlenen tebligatlar başka bir UETS kutusuna ait; burada gösterilmiyor."_s;

// Whether the value is another than the one last shown.
template <class T, class D>
bool degistiMi(T& gosterilen, const D& yeni)
{
    // The new value is stored in the same step, so a second call with it returns false.
    return std::exchange(gosterilen, yeni) != yeni;
}

} // namespace

// The table gets a reference to model_, which is why model_ is declared, and so built, before it.
// The signal is connected before the model starts, and the last goster() draws the first state
// without waiting for a signal.
TebligatlarEkrani::TebligatlarEkrani(const ArayuzOrtami& ortam)
    : saat_(ortam.saat)
    , model_(ortam)
    , baglanti_(new Bolge)
    , kaynak_(new Bolge)
    , not_(new Bolge)
    , esitleme_(new Bolge)
    , tablo_(new TebligatTablosu(model_))
{
    auto* ust =
        sayfaBasligi(u"UYAP"_s, u"e-Tebligat (UETS)"_s,
                     u"Gelen tebligatlarınız tek listede: bu bilgisayar UETS'e bağlıyken canlı, değilken "
                     u"otomatik eşitlenen kayıtlar. Tebligatı açma kararı sizindir; Kovenar açmadan önce "
                     u"onayınızı ister."_s);
    auto* kart = kartYuzeyi(dikey(12, {baglanti_, new BulutRozeti(ortam, hizmet::ArsivTuru::avukat),
                                       ayirici(), kaynak_, aramaSatiri(), not_, tablo_, esitleme_,
                                       metin(TebligatKutusu::acmaUyarisi, Yazi::dipnot, uyariYazisi)}));
    setLayout(dikey(0, {pay(ekranGovdesi(920, {ust, kart}))}));
    // Stays hidden until the synchronisation's state arrives, because its bar cannot be built
    // without one.
    esitleme_->hide();
    // The shortcut follows the same rule as the refresh button: nothing happens while an action
    // runs.
    new QShortcut(QKeySequence(Qt::CTRL | Qt::Key_R), this, [this] {
        if (!model_.baglanti().uetsMesgul)
            model_.yenile();
    });

    connect(&model_, &TebligatlarModeli::degisti, this, &TebligatlarEkrani::goster);
    oturumuIzle(ortam.model);
    model_.baslat();
    goster();
}

// The sheets belong to the window, and must not outlive the model.
TebligatlarEkrani::~TebligatlarEkrani()
{
    // The question may be a child of the detail sheet, so it goes first. A sheet that is already
    // gone has left a null QPointer, and deleting null does nothing.
    delete soru_.sayfa;
    delete ayrinti_.sayfa;
}

QLayout* TebligatlarEkrani::aramaSatiri()
{
    auto* alan = aramaAlani(u"Ara: mahkeme, esas no, konu, barkod"_s);
    alan->setAccessibleName(u"Tebligatlarda ara"_s);
    connect(alan, &QLineEdit::textChanged, &model_, &TebligatlarModeli::ara);
    QList<Oge> dugmeler;
    // The buttons are stored in the order of the enum's values, and suzgecleriGoster() finds them
    // again by using the value as an index.
    for (const auto filtre : butunDegerler<TebligatFiltresi>()) {
        suzgecler_ << suzgecDugmesi({}, false);
        dugmeler << suzgecler_.back();
        connect(suzgecler_.back(), &QPushButton::clicked, this, [this, filtre] {
            model_.filtreSec(filtre);
            // A click on the filter already chosen may change nothing in the model, yet it toggles
            // the button. Setting the marks again keeps the chosen one checked.
            suzgecleriGoster();
        });
    }
    return yatay(12, {pay(alan), kutu(yatay(4, dugmeler))});
}

void TebligatlarEkrani::oturumuIzle(UygulamaModeli& uygulama)
{
    const auto durum = [&uygulama](Bilesen bilesen) { return uygulama.bilesenDurumu(bilesen).durum; };
    // Holds the states last seen for UETS and the lawyer's UYAP session. The listener runs on
    // changes of other components too, and comparing with these keeps it from reloading for them.
    const auto son = std::make_shared<std::pair<BaglantiDurumu, BaglantiDurumu>>(durum(Bilesen::uets),
                                                                                 durum(Bilesen::uyapAvukat));
    oturumAboneligi_ = uygulama.bilesenler.dinle([this, durum, son] {
        if (degistiMi(son->first, durum(Bilesen::uets)))
            model_.oturumDegisti();
        if (degistiMi(son->second, durum(Bilesen::uyapAvukat)))
            model_.arsivDegisti();
    });
    // A notification shown for UETS means that something has arrived, so the live list is read
    // again.
    connect(&uygulama.bildirimGosterici, &BildirimGosterici::gosterildi, &model_, [this](auto bilesen) {
        if (bilesen == Bilesen::uets)
            model_.tebligatGeldi();
    });
}

void TebligatlarEkrani::goster()
{
    // The regions receive the value that their content depends on together with the function that
    // builds it.
    baglanti_->goster(model_.baglanti(), [this] { return baglantiSatiri(model_); });
    kaynagiGoster();
    suzgecleriGoster();
    listeyiGoster();
    if (model_.esitleme().esitleme) {
        esitleme_->goster(model_.esitleme(), [this] { return esitlemeSatiri(model_); });
        esitleme_->show();
    }
    sayfaciklariGoster();
}

void TebligatlarEkrani::kaynagiGoster()
{
    // The names are bound by position, so they follow the field order of the merged list.
    const auto& [satirlar, arsivden, kayitlidan, kayitliAyri] = model_.birlesim();
    // While they wait for the live list, "Yükleniyor…" stands there.
    const bool yerelden = arsivden && !model_.canliBekleniyor();
    const QString cevrimdisi = yerelden ? model_.kaynaklar().cevrimdisiMetni() : QString();
    kaynak_->goster(std::tuple(cevrimdisi, kayitlidan, kayitliAyri), [&] {
        return dikey(0, {yerelden ? notKutusu(NotKutusu::Tur::uyari, cevrimdisi) : nullptr,
                         kayitlidan ? hapEtiket(u"Hesap kaydı"_s, ikincilMetinRengi) : nullptr,
                         kayitliAyri ? aciklama(baskaKutu) : nullptr});
    });
    kaynak_->setVisible(yerelden || kayitlidan || kayitliAyri);
}

void TebligatlarEkrani::suzgecleriGoster()
{
    for (const auto filtre : butunDegerler<TebligatFiltresi>()) {
        // The unread count covers the whole merged list, whatever the search and the chosen filter
        // leave of it.
        QString yazi = kovenar::baslik(filtre);
        if (filtre == TebligatFiltresi::okunmamis)
            yazi += u" (%1)"_s.arg(model_.okunmamisSayisi());
        auto* dugme = suzgecler_[qsizetype(filtre)];
        dugme->setText(yazi);
        dugme->setChecked(filtre == model_.filtre());
        dugme->setAccessibleName(u"Süzgeç: "_s + yazi);
    }
}

// A list that has not come is never shown as an empty one, and the archive's copy needs no server.
TebligatlarEkrani::ListeNotu TebligatlarEkrani::listeNotu() const
{
    const TebligatKaynaklari& k = model_.kaynaklar();
    if (k.uetsBagli) {
        // Rows from another source are enough to show the table while the live list is still
        // loading.
        const bool listeVar = k.canli || !model_.birlesim().satirlar.isEmpty();
        return {{}, model_.canliBekleniyor(), listeVar};
    }
    // Outside a session a failed server list is reported even when the archive has a copy; that
    // copy then stays visible below the error.
    if (k.kayitli.durum() == Yukleme<QList<Tebligat>>::Durum::hata)
        return {k.kayitli.ileti(), false, k.arsiv.yerel.has_value()};
    // One source is enough here. With neither the archive's copy nor the server's list, the
    // loading note takes the table's place.
    const bool listeVar = k.arsiv.yerel || k.kayitli.deger();
    return {{}, !listeVar, listeVar};
}

void TebligatlarEkrani::listeyiGoster()
{
    const ListeNotu durum = listeNotu();
    not_->goster(durum, [&] {
        return dikey(
            0, {durum.hata ? panelHataGorunumu(*durum.hata, [this] { model_.kayitliyiYenile(); }) : nullptr,
                // Above older rows no more than a line: they move when it goes.
                durum.yukleniyor ? (durum.tabloVar ? yukleniyorSatiri : panelYukleniyor)(u"Yükleniyor…"_s)
                                 : nullptr});
    });
    not_->setVisible(durum.hata || durum.yukleniyor);
    // The rows are filled before the table is made visible, so it does not come up with the
    // previous ones.
    tablo_->goster(saat_.simdiMs());
    tablo_->setVisible(durum.tabloVar);
}

void TebligatlarEkrani::Sayfacik::kaldir()
{
    // The pointer is emptied first. The sheet may be the sender of the finished signal being
    // handled right now, so it is hidden and left to the event loop to delete.
    if (SayfaPenceresi* eski = std::exchange(sayfa, nullptr)) {
        eski->hide();
        eski->deleteLater();
    }
}

void TebligatlarEkrani::sayfaciklariGoster()
{
    // The order matters because the question can be a child of the detail sheet: an outdated
    // question goes first, then the detail sheet is replaced, and a new question is opened last,
    // on top of whatever sheet is there.
    const bool soruDegisti = degistiMi(soru_.tebligat, model_.uetsOnayBekleyen());
    if (soruDegisti)
        soru_.kaldir();
    if (degistiMi(ayrinti_.tebligat, model_.acik().uetsSecili)) {
        ayrinti_.kaldir();
        if (ayrinti_.tebligat) {
            ayrinti_.sayfa = new UetsTebligatSayfasi(model_, *ayrinti_.tebligat, this);
            // The model forgets the notification first, so the call after it sees the change at
            // once and removes the sheet. The model's later signal then finds nothing left to do.
            connect(ayrinti_.sayfa, &QDialog::finished, this, [this] {
                model_.uetsSayfasiniKapat();
                sayfaciklariGoster();
            });
            ayrinti_.sayfa->open();
        }
    }
    // An unchanged question stays open as it is, so other changes in the model do not interrupt
    // the user.
    if (!soruDegisti || !soru_.tebligat)
        return;
    soru_.sayfa =
        new AcmaSorusu(*soru_.tebligat, ayrinti_.sayfa ? static_cast<QWidget*>(ayrinti_.sayfa) : this);
    connect(soru_.sayfa, &QDialog::finished, this, [this, sorulan = soru_.tebligat](int sonuc) {
        // The answer counts for the notification that the question named.
        if (model_.uetsOnayBekleyen() == sorulan)
            model_.acmayiYanitla(sonuc == QDialog::Accepted);
        sayfaciklariGoster();
    });
    soru_.sayfa->open();
}

} // namespace kovenar::arayuz
