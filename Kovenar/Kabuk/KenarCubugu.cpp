/*
 * Builds the sidebar of page rows and the account below them, and keeps it in step with the model.
 * A change of the model or of the waiting count runs goster(), which compares a fresh yapi() with
 * the one last built; kur() replaces the widgets only when groups, account or width mode differ.
 * The rows are then told their selection, state and count, so ordinary changes need no rebuild.
 */
#include "Kovenar/Kabuk/KenarCubugu.h"

#include "Kovenar/Kabuk/KenarCubuguSatiri.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"

#include <QPainter>

namespace kovenar::arayuz {

KenarCubugu::KenarCubugu(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , bolge_(new Bolge)
{
    setLayout(dikey(0, {pay(bolge_)}));
    setFixedWidth(genislik);
    setAccessibleName(u"Sayfalar"_s);
    connect(&ortam.model, &UygulamaModeli::degisti, this, &KenarCubugu::goster);
    // The waiting count is listened to on its own, beside the model's signal. The subscription is
    // kept in a member because its handler uses this.
    yetkiAboneligi_ = ortam.ortakYetkiRozeti.bekleyen.dinle([this] { goster(); });
    goster();
}

void KenarCubugu::darAyarla(bool dar)
{
    // exchange() stores the new mode and returns the old one, so an unchanged mode leaves before
    // any layout work.
    if (std::exchange(dar_, dar) == dar)
        return;
    setFixedWidth(dar ? darGenislik : genislik);
    // dar_ is part of Yapi, so this call finds a difference and makes the rows again in the new
    // form.
    goster();
}

KenarCubugu::Yapi KenarCubugu::yapi() const
{
    const auto& model = ortam_.model;
    const auto sayfalar = model.izinliSayfalar();
    Yapi sonuc{{}, *model.hesap, dar_};
    // Groups follow the order of butunDegerler(), and pages keep the order of izinliSayfalar()
    // within them. A group without permitted pages is dropped, so it leaves no heading or divider
    // behind.
    for (const SayfaGrubu grup : butunDegerler<SayfaGrubu>()) {
        QList<Sayfa> buGrup;
        std::ranges::copy_if(sayfalar, std::back_inserter(buGrup),
                             [&](Sayfa s) { return sayfaBilgisi(s).grup == grup; });
        // The heading takes part in the comparison too: a new text from baglantiGrubuBasligi()
        // leads to a rebuild.
        const QString baslik = grup == SayfaGrubu::calisma     ? u"Çalışma alanı"_s
                               : grup == SayfaGrubu::kaynaklar ? u"Kaynaklar"_s
                               : grup == SayfaGrubu::uyap      ? model.baglantiGrubuBasligi()
                                                               : QString();
        if (!buGrup.isEmpty())
            sonuc.gruplar.append({grup, baslik, buGrup});
    }
    return sonuc;
}

void KenarCubugu::goster()
{
    // At the first call kurulu_ is empty and so differs from any Yapi, which forces the first
    // build. It is stored before kur() runs, because kur() and hesapParcasi() read it.
    if (auto yeni = yapi(); kurulu_ != yeni) {
        kurulu_ = std::move(yeni);
        kur();
    }
    const auto& model = ortam_.model;
    const bool vatandas = *model.hesap && (*model.hesap)->ozellikler.contains(HesapOzellikleri::vatandas);
    for (auto* satir : satirlar_) {
        const Sayfa sayfa = satir->sayfa();
        const auto bilesen = sayfaBileseni(sayfa, vatandas);
        // The Durum page shows the overall state, a page with a component shows that component's,
        // and any other page gets no dot.
        const auto durum = sayfa == Sayfa::durum ? std::optional(model.genelDurum())
                           : bilesen             ? std::optional(model.bilesenDurumu(*bilesen).durum)
                                                 : std::nullopt;
        satir->goster(sayfa == *model.secilenSayfa, durum,
                      sayfa == Sayfa::hesabim ? *ortam_.ortakYetkiRozeti.bekleyen : 0);
    }
}

QLayout* KenarCubugu::grupDuzeni(const Grup& grup)
{
    QList<Oge> ogeler;
    for (const Sayfa sayfa : grup.sayfalar) {
        auto* satir = new KenarCubuguSatiri(sayfa, dar_);
        connect(satir, &QAbstractButton::clicked, this,
                [this, sayfa] { ortam_.model.secilenSayfa.ata(sayfa); });
        // The list only points at the rows, so that goster() can update them later.
        satirlar_.append(satir);
        ogeler.append(satir);
    }
    return dikey(1, ogeler);
}

QWidget* KenarCubugu::hesapParcasi()
{
    auto& model = ortam_.model;
    const auto girisYap = [&model] { model.sihirbaziGoster(SihirbazAdimi::giris); };
    const QString girisYazisi = u"Hesabımla giriş yap"_s;
    if (const auto& hesap = kurulu_->hesap) {
        auto* kart = new HesapKarti(hesap->ad, hesap->eposta, hesap->basHarfler(), dar_);
        connect(kart, &QAbstractButton::clicked, &model,
                [&model] { model.secilenSayfa.ata(Sayfa::hesabim); });
        return kart;
    }
    if (dar_)
        return simgeDugmesi(u"person.crop.circle"_s, girisYazisi, girisYap);
    return genis(dugme(girisYazisi, girisYap));
}

void KenarCubugu::kur()
{
    // Rows of the previous build must not stay listed, or goster() would go on updating widgets
    // that are being replaced.
    satirlar_.clear();
    QList<Oge> ustteki;
    QLayout* alttaki = nullptr;
    if (!dar_)
        ustteki << Oge(kutu(kenarli({10, 0, 0, 0}, yatay(0, {new Logo(19)})))) << bosluk(9) << daralan(8);
    for (const Grup& grup : kurulu_->gruplar) {
        // This group is kept out of the scrolling area and placed above the account, where it
        // stays in view.
        if (grup.grup == SayfaGrubu::alt) {
            alttaki = grupDuzeni(grup);
            continue;
        }
        // In the rail a divider parts the groups; while satirlar_ is still empty there is nothing
        // above to part from.
        if (dar_ && !satirlar_.isEmpty())
            ustteki << bosluk(8) << ayirici() << bosluk(8);
        else if (!grup.baslik.isEmpty())
            ustteki << bosluk(6) << daralan(9)
                    << Oge(kutu(kenarli({10, 0, 0, 0},
                                        yatay(0, {aciklama(grup.baslik, Yazi::dipnotOrta)->sarma()}))))
                    << bosluk(6);
        ustteki << Oge(grupDuzeni(grup));
    }
    ustteki << esnek();
    const int yan = dar_ ? 8 : 12;
    auto* kayan = new KaydirmaAlani(kutu(kenarli({yan, dar_ ? 14 : 17, yan, 8}, dikey(0, ustteki))));
    kayan->setFocusPolicy(Qt::NoFocus);
    // The account's card has room around its text; a button needs it outside.
    const int hesapPayi = dar_ || !kurulu_->hesap ? 12 : 6;
    auto* alt = dikey(
        0, {alttaki ? Oge(alttaki) : nullptr, bosluk(11), ayirici(), bosluk(hesapPayi), hesapParcasi()});
    // In the wide form with an account hesapPayi is 6, yet the bottom margin stays at 8; otherwise
    // both are 12.
    bolge_->goster(dikey(0, {pay(kayan), kutu(kenarli({yan, 0, yan, std::max(hesapPayi, 8)}, alt))}));
}

void KenarCubugu::paintEvent(QPaintEvent*)
{
    QPainter ressam(this);
    ressam.fillRect(rect(), Tema::renk(ikincilZeminRengi));
    // The border is the last pixel column, painted after the background that would cover it.
    ressam.fillRect(width() - 1, 0, 1, height(), Tema::renk(kenarRengi));
}

} // namespace kovenar::arayuz
