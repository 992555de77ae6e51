/*
 * Builds the two bars of the notification page from what the model says now: the UETS session with
 * its log-in buttons, and the server's synchronisation with its switch. The functions keep no
 * state of their own; they read the model, put fresh widgets together and hand a layout back to
 * the screen. A part that does not apply is passed on as nullptr. The buttons hold the model by
 * reference and call it back when clicked, so the model has to outlive them.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatSeritleri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarModeli.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

namespace kovenar::arayuz {

namespace {

using Eylem = UetsBaglantisi::Eylem;
using Yol = TebligatKutusu::BaglanmaYolu;

// The spinner stands beside the text just while a log-in is under way.
QWidget* durumParcasi(const UetsBaglantisi& b)
{
    using enum BaglantiDurumu;
    // An existing session wins over a log-in under way, and what is neither counts as closed.
    const auto durum = b.uetsBagli() ? bagli : b.baglaniyor() ? baglaniyor : kapali;
    auto* parca = kutu(yatay(8, {durumNoktasi(durum), metin(b.durumMetni(), Yazi::aciklamaKalin)->sarma(),
                                 durum == baglaniyor ? bekleme(12) : nullptr}));
    parca->setAccessibleName(u"UETS: "_s + b.durumMetni());
    return durumOlsun(parca);
}

QWidget* aciklamaParcasi(const TebligatlarModeli& model)
{
    // Tried in this order: UETS missing on this computer, a session that is there, then a log-in
    // under way or none. In a session there is nothing to explain, so a text appears just for an
    // error, such as a list that failed to load.
    const UetsBaglantisi& b = model.baglanti();
    if (!model.uetsVarMi())
        return aciklama(
            u"UETS bağlantısı bu bilgisayarda kullanılamıyor. Kovenar uygulamasını güncelleyip yeniden açın."_s);
    if (b.uetsBagli())
        return b.baglanHata ? satirHatasi(*b.baglanHata) : nullptr;
    // A log-in can be under way without a path being known here, for example one found running at
    // start. It is then explained as the automatic one.
    const auto yol = b.baglaniyor() ? b.yol.value_or(Yol::otomatik) : b.yol;
    // The error colour is for an attempt that has ended badly. As long as a path is set, the same
    // line keeps the milder caution colour.
    return metin(TebligatKutusu::baglantiAciklamasi(yol, b.pinUyari, b.baglanHata), Yazi::aciklama,
                 !yol && (b.pinUyari || b.baglanHata) ? hataRengi : uyariYazisi);
}

QWidget* girisDugmesi(TebligatlarModeli& model, Yol yol)
{
    // Once a session exists, or without UETS, there is nothing to log in to and the button is left
    // out.
    const UetsBaglantisi& b = model.baglanti();
    if (!model.uetsVarMi() || b.uetsBagli())
        return nullptr;
    const bool eimza = yol == Yol::eimza;
    // A running action disables both log-in buttons, but the busy mark goes to the one that
    // started it. With Eylem::eimza "Bağlan" is marked and the e-Devlet button is merely disabled;
    // with the automatic attempt neither is marked.
    auto* yeni = dugme(eimza ? u"Bağlan"_s : u"e-Devlet ile giriş"_s, [&model, yol] { model.baglan(yol); },
                       {.tur = eimza ? DugmeTuru::birincil : DugmeTuru::duz,
                        .etkin = !b.uetsMesgul && !b.baglaniyor(),
                        .mesgul = b.uetsMesgul == (eimza ? Eylem::eimza : Eylem::pencere)});
    ipucuVer(yeni, eimza
                       ? u"Kayıtlı e-imza ile bağlan"_s
                       : u"UETS sayfası bu bilgisayarda açılır; e-Devlet ya da mobil imza ile girersiniz"_s);
    return yeni;
}

QWidget* yenileDugmesi(TebligatlarModeli& model)
{
    // The refresh's own run replaces the button with a spinner, while another action leaves it in
    // place but disabled.
    const auto& mesgul = model.baglanti().uetsMesgul;
    if (mesgul == Eylem::yenile)
        return kutu(kenarli({6, 6, 6, 6}, yatay(0, {bekleme()})));
    auto* yeni = simgeDugmesi(u"arrow.clockwise"_s, u"Yenile"_s, [&model] { model.yenile(); });
    ipucuVer(yeni, u"Listeyi yenile (Ctrl+R)"_s);
    yeni->setEnabled(!mesgul);
    return yeni;
}

// With a last success and a count of 12 this gives "son", the time and "· 12 kayıt". Without a
// count the text ends after the time.
QString sonEsitlemeMetni(const EsitlemeParcasi& parca)
{
    if (!parca.sonBasari)
        return u"henüz eşitlenmedi"_s;
    return u"son "_s + istanbulTarihSaati(*parca.sonBasari) +
           (parca.adet ? u" · %1 kayıt"_s.arg(*parca.adet) : QString());
}

QLayout* esitlemeOzeti(const EsitlemeDurumu& d)
{
    // A result that is missing is no trouble, and neither is an old one while synchronisation is
    // switched off.
    const bool sorunlu = d.acik && d.uets.sonuc && d.uets.sonuc != u"tamam";
    return yatay(
        4,
        {aciklama(u"Otomatik eşitleme:"_s, Yazi::dipnotOrta)->sarma(),
         aciklama(d.acik ? u"Açık · "_s + sonEsitlemeMetni(d.uets) : u"Kapalı"_s, Yazi::dipnot)->sarma(),
         sorunlu ? pay(metin(u"· "_s + EsitlemeParcasi::sonucMetni(*d.uets.sonuc), Yazi::dipnot, uyariYazisi))
                 : esnek()});
}

} // namespace

QLayout* baglantiSatiri(TebligatlarModeli& model)
{
    const UetsBaglantisi& b = model.baglanti();
    // Offered in a session alone, and disabled while another action runs.
    auto* kes = b.uetsBagli() ? dugme(u"Bağlantıyı kes"_s, [&model] { model.baglantiyiKes(); },
                                      {.etkin = !b.uetsMesgul, .mesgul = b.uetsMesgul == Eylem::kes})
                              : nullptr;
    return dikey(6, {yatay(10, {pay(dikey(2, {durumParcasi(b), aciklamaParcasi(model)})),
                                girisDugmesi(model, Yol::eimza), girisDugmesi(model, Yol::pencere),
                                yenileDugmesi(model), kes}),
                     aciklamaVarsa(b.bilgi.value_or(QString()))});
}

QLayout* esitlemeSatiri(TebligatlarModeli& model)
{
    const auto& [durum, mesgul, ileti] = model.esitleme();
    // The state is optional in the model. The screen builds this bar once it has arrived, and a
    // new caller must check the same.
    const EsitlemeDurumu& d = *durum;
    auto* acKapa = istekKutusu(anahtar(u"Otomatik eşitleme"_s, d.acik), !mesgul,
                               [&model](bool acik) { model.esitlemeAyarla(acik); });
    // Running now needs synchronisation to be on and this computer to be connected. When the
    // connection is what is missing, the line at the bottom says so.
    auto* simdi =
        dugme(mesgul ? u"Eşitleniyor…"_s : u"Şimdi eşitle"_s, [&model] { model.simdiEsitle(); },
              {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk, .etkin = !mesgul && d.acik && d.aracBagli});
    return dikey(2, {yatay(8, {acKapa, pay(esitlemeOzeti(d)), simdi}),
                     aciklamaVarsa(ileti.value_or(QString()), Yazi::dipnot),
                     d.acik && !d.aracBagli
                         ? metin(u"Bu bilgisayar hesabınıza bağlı değil ya da uzaktan erişim kapalı; Durum "
                                 u"ekranındaki “Uzaktan erişim”i bağlayın."_s,
                                 Yazi::dipnot, uyariYazisi)
                         : nullptr});
}

} // namespace kovenar::arayuz
