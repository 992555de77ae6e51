/*
 * Turns a page's identifier into its screen and puts a sign-in gate before the pages that need an
 * account. A page without that need gets its screen at once. For the others the gate receives two
 * factories, one for the screen and one for the sign-in form, and hears of the account through the
 * model's change signal for as long as it lives.
 */
#include "Kovenar/Kabuk/SayfaIcerigi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Sayfalar/Asistan/AsistanlarEkrani.h"
#include "Kovenar/Sayfalar/Ayarlar/AyarlarEkrani.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimEkrani.h"
#include "Kovenar/Sayfalar/Durum/DurumEkrani.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Editor/UdfEditoruEkrani.h"
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"
#include "Kovenar/Sayfalar/Hesap/HesabimEkrani.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatEkrani.h"
#include "Kovenar/Sayfalar/Kart/EimzaEkrani.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatEkrani.h"
#include "Kovenar/Sayfalar/Ortak/OrtakImzaEkrani.h"
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"
#include "Kovenar/Sayfalar/Taslak/OnayKutusuEkrani.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarEkrani.h"
#include "Kovenar/Sayfalar/Uyap/UyapEkrani.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

namespace {

QWidget* sayfaEkrani(Sayfa sayfa, const ArayuzOrtami& ortam)
{
    // There is no default, so that the compiler can warn when a new page has no screen here. A
    // value outside the list would reach Q_UNREACHABLE, which is undefined behaviour.
    switch (sayfa) {
    case Sayfa::durum:
        return new DurumEkrani(ortam);
    case Sayfa::takvim:
        return new TakvimEkrani(ortam);
    case Sayfa::onayKutusu:
        // bind_front stores a copy of ortam, so the callback doesn't hang on the reference passed
        // in; the screen supplies the remaining arguments.
        return new OnayKutusuEkrani(ortam, std::bind_front(&BelgeEditoruPenceresi::taslakAc, ortam));
    case Sayfa::udfEditoru:
        return new UdfEditoruEkrani(ortam);
    case Sayfa::ictihat:
        return new IctihatEkrani(ortam);
    case Sayfa::mevzuat:
        return new MevzuatEkrani(ortam);
    case Sayfa::uyap:
        return new UyapEkrani(ortam);
    case Sayfa::eimza:
        return new EimzaEkrani(ortam);
    case Sayfa::tebligatlar:
        return new TebligatlarEkrani(ortam);
    case Sayfa::dosyalarim:
        return new DosyalarimEkrani(ortam, [ortam](const OnizlenenEvrak& evrak) {
            // udfBelge is dereferenced unchecked: the callback may only be called for a document
            // that has one.
            BelgeEditoruPenceresi::dosyaAc(ortam, *evrak.udfBelge, std::nullopt, evrak.baslik,
                                           evrak.belge.veri);
        });
    case Sayfa::ortakImza:
        return new OrtakImzaEkrani(ortam);
    case Sayfa::asistanlar:
        return new AsistanlarEkrani(ortam);
    case Sayfa::hesabim:
        return new HesabimEkrani(ortam);
    case Sayfa::ayarlar:
        return new AyarlarEkrani(ortam);
    }
    Q_UNREACHABLE();
}

} // namespace

SayfaIcerigi::SayfaIcerigi(const ArayuzOrtami& ortam, Sayfa sayfa)
{
    // A factory, so that no screen is built before it is wanted. It captures by value because it
    // can be called after this constructor has returned.
    const auto icerik = [ortam, sayfa] { return sayfaEkrani(sayfa, ortam); };
    const auto& bilgi = sayfaBilgisi(sayfa);
    if (!bilgi.girisGerekli) {
        setLayout(dikey(0, {pay(icerik())}));
        return;
    }
    const auto giris = [ortam](const QString& aciklama) { return new GirisEkrani(ortam, aciklama); };
    // A reference to the shared model, not to a copy; the lambdas below keep using it, so the
    // model has to outlive the gate.
    auto& model = ortam.model;
    auto* kapi = new OturumKapisi(bilgi.baslik, icerik, giris, model.hesap->has_value());
    const auto kimlik = [&model] { return *model.hesap ? (*model.hesap)->kullaniciId : QString(); };
    // The gate is the connection's context, so the lambda ends with it. onceki starts with the
    // account of this moment and is replaced at each change, which is why the lambda is mutable.
    connect(&model, &UygulamaModeli::degisti, kapi, [kapi, &model, kimlik, onceki = kimlik()]() mutable {
        // One account can follow another without a sign-out between them.
        if (std::exchange(onceki, kimlik()) != kimlik())
            kapi->hesapAyarla(false);
        // When account A gives way to B, has_value() is true before and after. The gate hears
        // false and then true, as if A had signed out first; with an unchanged account it only
        // hears the present state again.
        kapi->hesapAyarla(model.hesap->has_value());
    });
    setLayout(dikey(0, {pay(kapi)}));
}

} // namespace kovenar::arayuz
