/*
 * Turns the outcome of connecting an assistant into a widget. asistanSonucuGorunumu() picks the
 * form by the alternative the variant holds: a line with a check mark, a warning with text to
 * copy, or a panel with a command's output. The widgets are built once from the result and keep no
 * link to it.
 */
#include "Kovenar/Sayfalar/Asistan/AsistanSonucuGorunumu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

// A tool may print without end; its last words tell what happened.
constexpr qsizetype enUzunCikti = 4000;

QLayout* isaretli(const QString& simge, Renk renk, const QString& yazi)
{
    return yatay(7, {ustte(simgeGorunumu(simge, 16, renk)), pay(metin(yazi, Yazi::aciklama))});
}

QWidget* tamam(const QString& yazi)
{
    return kutu(isaretli(u"checkmark.circle.fill"_s, basariRengi, yazi));
}

// What the user has to do by hand, and the text for it.
QWidget* elle(const QString& yazi, const QString& kopyalanacak)
{
    return kutu(dikey(6, {isaretli(u"exclamationmark.triangle.fill"_s, uyariRengi, yazi),
                          kopyalanabilirMetin(kopyalanacak)}));
}

QWidget* komutCiktisiPaneli(const KomutCalisti& sonuc)
{
    // Trimmed first, so blank lines at the end don't use up the limit. Of 4500 characters the last
    // 4000 stay, with an ellipsis in front.
    QString cikti = sonuc.cikti.trimmed();
    if (cikti.size() > enUzunCikti)
        cikti = u'…' + cikti.right(enUzunCikti);
    auto* durum = sonuc.basarili ? etiketMetni(u"Tamam"_s, komutBasariRengi, 10)
                                 : etiketMetni(u"Hata"_s, komutHataRengi, 10);
    auto* panel = icKutu(
        dikey(6, {yatay(8, {pay(etiketMetni(u"Komut çıktısı"_s, komutIkincilRengi, 10)), durum->sarma()}),
                  metin(u"$ "_s + sonuc.komut, Yazi::kucukKod, sabitAltinRengi)->secilebilir(),
                  cikti.isEmpty() ? nullptr : metin(cikti, Yazi::kucukKod, komutMetniRengi)->secilebilir()}),
        komutZeminRengi, {12, 12, 12, 12});
    // Uses the shortened output as well, so a screen reader isn't given endless text.
    panel->setAccessibleName(u"Komut çıktısı: "_s + cikti);
    return panel;
}

} // namespace

QWidget* asistanSonucuGorunumu(const AsistanEylemSonucu& sonuc, const QString& uygulamaAdi)
{
    if (const auto* acildi = std::get_if<KopyalandiVeAcildi>(&sonuc))
        return tamam(acildi->adimMetni);
    if (const auto* calisti = std::get_if<KomutCalisti>(&sonuc))
        return komutCiktisiPaneli(*calisti);
    if (const auto* yok = std::get_if<KomutBulunamadi>(&sonuc))
        return elle(u"Komut bu bilgisayarda bulunamadı. Terminalde kendiniz çalıştırın:"_s, yok->komut);
    if (const auto* acilamadi = std::get_if<BaglantiAcilamadi>(&sonuc))
        return elle(acilamadi->ileti, acilamadi->adres);
    // Reached by whatever the tests above don't name. A new alternative without a test of its own
    // would also be reported as an opened application.
    return tamam(uygulamaAdi + u" açıldı. Orada eklemeyi onaylayın."_s);
}

} // namespace kovenar::arayuz
