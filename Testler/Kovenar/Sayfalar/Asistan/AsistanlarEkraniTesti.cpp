/*
 * Plays the assistants page against a fake server whose answers can be held back, cut off or made
 * to fail. The tests go through the page's tabs by their labels, press buttons, answer the
 * questions that come up, and compare the page's text with what the fake server holds. The window
 * is kept between changes of tab, so a test that needs a fresh page has to drop it first. The
 * switches for held and cut answers stay set until a test resets them.
 */
#include "Kovenar/Sayfalar/Asistan/AsistanlarEkrani.h"

#include "../Kaynak/KaynakEkraniTesti.h"
#include "Kovenar/Sayfalar/Asistan/YerelSekme.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class AsistanlarEkraniTesti : public KaynakEkraniTesti
{
protected:
    // Opens the page only if there is no window yet. Otherwise it changes the tab in the same
    // page, so what the page remembers carries over.
    void sekmeAc(const QString& sekme)
    {
        if (!pencere)
            ac<AsistanlarEkrani>();
        tikla(pencere.get(), sekme);
    }
    // Returns the question's own text, so that a test can check what the user was asked as well as
    // the outcome.
    QString sorulur(const QString& dugme, const QString& yanit)
    {
        tikla(pencere.get(), dugme);
        return yanitla(pencere.get(), yanit);
    }

    // The server's own data, not a copy: tests change it to set up a case and read it to see what
    // a click really did.
    BaglantilarBolumu& sunucu = hat.baglantilar;
};

} // namespace

TEST_F(AsistanlarEkraniTesti, RunsOneAssistantAtATimeAndShowsWhatCameOfIt)
{
    auto* ekran = ac<AsistanlarEkrani>();
    tikla(ekran, u"Claude Code: Komutu çalıştır"_s);
    // While one command runs, the buttons of the other assistants are locked.
    EXPECT_FALSE(parca(ekran, u"Cursor: Ekle"_s).isEnabled());
    saat.ilerlet(1400);
    dondur();
    EXPECT_TRUE(yaziyor(u"TAMAM\n$ claude mcp add "_s));
    EXPECT_TRUE(yaziyor(u"/mcp\nAdded HTTP"_s));
    EXPECT_TRUE(yaziyor(u"Terminal · son kullanım "_s));

    // For this one the outcome is not a run but the command itself, for the user to run in a
    // terminal.
    tikla(ekran, u"Gemini CLI: Komutu çalıştır"_s);
    saat.ilerlet(500);
    dondur();
    EXPECT_TRUE(yaziyor(u"Terminalde kendiniz çalıştırın:\ngemini mcp add"_s));
}

TEST_F(AsistanlarEkraniTesti, ANewKeyShowsOnceAndTheLimitHolds)
{
    sekmeAc(u"Bu bilgisayar"_s);
    // Matches only a full key with all 32 hex digits, so a shortened form on the page would not
    // count as showing it.
    const QRegularExpression tamAnahtar(u"dnm_[0-9a-f]{32}"_s);
    // The server starts with one key. The refused try adds none and the two that follow add one
    // each, which makes the 3 / 3 further down and locks the button.
    sunucu.epostaDogrulandi = false;
    bas(u"Anahtar üret"_s);
    EXPECT_TRUE(yaziyor(u"önce e-posta adresinizi doğrulayın"_s));

    sunucu.epostaDogrulandi = true;
    bas(u"Anahtar üret"_s);
    EXPECT_TRUE(yaziyor(u"Yerel bağlantı için anahtar üretildi"_s));
    EXPECT_TRUE(yazilar().contains(tamAnahtar));
    bas(u"Kaydettim, gizle"_s);
    EXPECT_FALSE(yazilar().contains(tamAnahtar));

    // The spaces around the name are to be trimmed and the tags shown as plain characters, as the
    // label and the question below expect.
    doldur(pencere.get(), u"Anahtar adı (bilgisayar)"_s, u" <i>Ofis</i> "_s);
    bas(u"Anahtar üret"_s);
    EXPECT_TRUE(yaziyor(u"3 / 3 anahtar"_s));
    EXPECT_FALSE(dugme(u"Anahtar üret"_s)->isEnabled());
    // Dropping the window stands for leaving the page. The new one is filled from the server and
    // must not bring the full key back.
    pencere.reset();
    sekmeAc(u"Bu bilgisayar"_s);
    EXPECT_FALSE(yazilar().contains(tamAnahtar)) << "the page was left";

    EXPECT_TRUE(
        sorulur(u"<i>Ofis</i>: İptal et"_s, u"İptal et"_s).startsWith(u"“<i>Ofis</i>” iptal edilsin mi?"));
    EXPECT_TRUE(yaziyor(u"Anahtar iptal edildi."_s));
    EXPECT_TRUE(dugme(u"Anahtar üret"_s)->isEnabled());
}

TEST_F(AsistanlarEkraniTesti, TheBridgesStepsNeedItsNameInTheSettings)
{
    sekmeAc(u"Bu bilgisayar"_s);
    bas(u"Anahtar üret"_s);
    EXPECT_FALSE(yaziyor(u"npx"_s));
    EXPECT_TRUE(yaziyor(u"mcpPaketi ayarına yazın"_s));
    EXPECT_TRUE(dugme(u"kovenar-mcp.mcpb indir"_s)) << "lies on the maker's own server";

    // The setting changes while the page is open; going to another tab and back shows the steps
    // with the new name. One command comes without a key, the other passes it as an environment
    // variable.
    onizleme.kaynakServisleri.ayarlar().guncelle([](Ayarlar& a) { a.mcpPaketi = u"@ornek/kopru"_s; });
    sekmeAc(u"Hesap"_s);
    sekmeAc(u"Bu bilgisayar"_s);
    EXPECT_TRUE(yaziyor(u"claude mcp add kovenar -- npx -y @ornek/kopru"_s));
    EXPECT_TRUE(yaziyor(u"claude mcp add kovenar -e KOVENAR_API_ANAHTARI=dnm_"_s));
    EXPECT_FALSE(yaziyor(u"mcpPaketi ayarına yazın"_s));

    // In a shell the quote inside the key would end the quoted word. It is written as '\''
    // instead: close, an escaped quote, open again. So "; rm x" stays part of the argument and
    // never becomes a command. The plain name p needs no quotes.
    EXPECT_EQ(komutSatiri(u"p"_s, u"a'; rm x"_s),
              uR"(claude mcp add kovenar -e 'KOVENAR_API_ANAHTARI=a'\''; rm x' -- npx -y p)");
    // Both sides are parsed before they are compared, so spacing in the generated text does not
    // matter.
    EXPECT_EQ(JSONDegeri::ayristir(jsonParcasi(u"p"_s, u"a"_s)).value()[u"mcpServers"][u"kovenar"],
              JSONDegeri::oku(R"({"command":"npx","args":["-y","p"],"env":{"KOVENAR_API_ANAHTARI":"a"}})"));
}

TEST_F(AsistanlarEkraniTesti, TakesAccessBackOnlyAfterAYes)
{
    struct Durum
    {
        QString sekme, dugme, onay, ileti;
        // Tells from the server or the services, not from the page, whether the access is still
        // there.
        std::function<bool()> duruyor;
    };
    const QList<Durum> durumlar{
        {u"Web ve telefon"_s, u"Eski büro bilgisayarı: Kaldır"_s, u"Kaldır"_s, u"Bilgisayar kaldırıldı."_s,
         [&] { return sunucu.cihazlar.size() == 2; }},
        {u"Bağlı uygulamalar"_s, u"Deneme Asistanı: Erişimi kaldır"_s, u"Erişimi kaldır"_s,
         u"Deneme Asistanı erişimi kaldırıldı."_s, [&] { return sunucu.uygulamalar.size() == 2; }},
        {u"Bu bilgisayar"_s, u"MCP bağlantısını kaldır"_s, u"Kaldır"_s, u"MCP bağlantısı kaldırıldı."_s,
         [&] { return servisler.eslesen.has_value(); }}};
    for (const Durum& durum : durumlar) {
        SCOPED_TRACE(qPrintable(durum.sekme));
        sekmeAc(durum.sekme);
        // The refusal comes first, so the check after it shows that the question alone changes
        // nothing.
        sorulur(durum.dugme, u"Vazgeç"_s);
        EXPECT_TRUE(durum.duruyor());
        sorulur(durum.dugme, durum.onay);
        EXPECT_FALSE(durum.duruyor());
        EXPECT_TRUE(yaziyor(durum.ileti));
        EXPECT_FALSE(parcaBul(pencere.get(), durum.dugme));
    }
}

TEST_F(AsistanlarEkraniTesti, TellsOfTheEndOfAnAccessOnceTheListIsWithoutIt)
{
    sekmeAc(u"Bağlı uygulamalar"_s);
    hat.beklet = true;
    sorulur(u"Deneme Asistanı: Erişimi kaldır"_s, u"Erişimi kaldır"_s);
    // Delivers the answer to the removal. The page must stay silent, since its list still holds
    // the entry; the second answer brings the new list and only then the message.
    gelsin(0);
    EXPECT_FALSE(yaziyor(u"erişimi kaldırıldı."_s));
    gelsin(1);
    EXPECT_TRUE(yaziyor(u"erişimi kaldırıldı."_s));
}

TEST_F(AsistanlarEkraniTesti, ALostAnswerIsFollowedByWhatTheServerHas)
{
    const std::tuple<QString, QString, QString, std::function<bool()>> durumlar[] = {
        {u"Bu bilgisayar"_s, u"Anahtar üret"_s, {}, [&] { return yaziyor(u"2 / 3 anahtar"_s); }},
        {u"Web ve telefon"_s, u"Eski büro bilgisayarı: Kaldır"_s, u"Kaldır"_s,
         [&] { return !yaziyor(u"Eski büro bilgisayarı"_s); }},
        {u"Bağlı uygulamalar"_s, u"Deneme Asistanı: Erişimi kaldır"_s, u"Erişimi kaldır"_s,
         [&] { return !parcaBul(pencere.get(), u"Deneme Asistanı: Erişimi kaldır"_s); }}};
    for (const auto& [sekme, dugme, yanit, gorulur] : durumlar) {
        SCOPED_TRACE(qPrintable(sekme));
        sekmeAc(sekme);
        // The outcome must not be visible beforehand, or the last check of the round would prove
        // nothing.
        EXPECT_FALSE(gorulur());
        hat.beklet = true;
        // The cast to void gives both branches one type, as sorulur returns a text.
        yanit.isEmpty() ? tikla(pencere.get(), dugme) : void(sorulur(dugme, yanit));
        // Set back before the error is delivered, so that the page's next read of the list is
        // answered at once. The fake server has already done the work; only its answer is lost.
        hat.beklet = false;
        hat.bekleyenler.last().hataVer(TasimaHatasi(TasimaHatasi::Tur::zamanAsimi, true));
        dondur();
        EXPECT_TRUE(yaziyor(u"işlem yapılmış olabilir"_s));
        EXPECT_TRUE(gorulur());
    }
}

TEST_F(AsistanlarEkraniTesti, ShutsThePairedBrowsersOutOnlyAfterAYes)
{
    const QString cikar = u"Web panelini kullanan tarayıcılar: Tarayıcıları çıkar"_s;
    sekmeAc(u"Bu bilgisayar"_s);
    sorulur(cikar, u"Vazgeç"_s);
    EXPECT_EQ(servisler.tarayiciYenilemeleri, 0);
    sorulur(cikar, u"Çıkar"_s);
    EXPECT_EQ(servisler.tarayiciYenilemeleri, 1);
    EXPECT_TRUE(yaziyor(u"Tarayıcılar çıkarıldı."_s));
}

TEST_F(AsistanlarEkraniTesti, TheMaskShowsWhatTheServerHasStored)
{
    const QString maske = u"T.C. kimlik numaralarını maskele"_s;
    sekmeAc(u"Gizlilik"_s);
    sorulur(maske, u"Vazgeç"_s);
    EXPECT_TRUE(parca(pencere.get(), maske).isChecked());
    sorulur(maske, u"Tamam"_s);
    EXPECT_FALSE(sunucu.tcknMaske);

    hat.kopuk = hat.beklet = true;
    // Switching the mask on again brings no question, so the request goes out at once and the box
    // is locked until the answer comes.
    tikla(pencere.get(), maske);
    EXPECT_FALSE(parca(pencere.get(), maske).isEnabled());
    gelsin(0);
    // The change failed, so the box must fall back to the stored value, which is off, and not keep
    // the state that was clicked.
    EXPECT_FALSE(parca(pencere.get(), maske).isChecked());
    EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
}

TEST_F(AsistanlarEkraniTesti, WhatCouldNotBeReadIsItsErrorAloneUntilItCan)
{
    const QList<std::pair<QString, QString>> sekmeler{
        {u"Bu bilgisayar"_s, u"1 / 3 anahtar"_s},
        {u"Web ve telefon"_s, u"şu an bağlı"_s},
        {u"Bağlı uygulamalar"_s, u"Deneme Asistanı"_s},
        {u"Gizlilik"_s, u"Önerilen."_s},
        {u"Hesap"_s, u"1.250 / 5.000 çağrı · dakikada en çok 60"_s}};
    for (const auto& [sekme, icerik] : sekmeler) {
        SCOPED_TRACE(qPrintable(sekme));
        hat.kopuk = true;
        sekmeAc(sekme);
        EXPECT_TRUE(yaziyor(u"ulaşılamadı"_s));
        // A list that could not be read must not pass for an empty one, so the "yok" texts are
        // ruled out along with the content.
        EXPECT_FALSE(yaziyor(icerik) || yaziyor(u" yok."_s));
        hat.kopuk = false;
        bas(u"Yeniden dene"_s);
        EXPECT_TRUE(yaziyor(icerik));
    }
}

TEST_F(AsistanlarEkraniTesti, TheTabsFollowTheAccount)
{
    sekmeAc(u"Bu bilgisayar"_s);
    // An account type without UYAP loses the tab that is open at this moment, so the page has to
    // move on by itself. The web tab stays, but without its list of computers.
    onizleme.kaynakDeposu.hesapAyarla({{}, u"hakim"_s, QStringList()});
    dondur();
    EXPECT_FALSE(parcaBul(pencere.get(), u"Bu bilgisayar"_s));
    EXPECT_TRUE(yaziyor(u"Hesap türünüzde UYAP bağlantısı yoktur."_s));
    sekmeAc(u"Web ve telefon"_s);
    EXPECT_FALSE(yaziyor(u"Bağlı bilgisayarlar"_s));

    model.hesap.ata({});
    dondur();
    EXPECT_FALSE(parcaBul(pencere.get(), u"Gizlilik"_s));
}
