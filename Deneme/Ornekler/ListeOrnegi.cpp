#include "Ornekler.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::ornekler {

namespace {

struct Taslak
{
    QString baslik, yer, zaman, durum;
    Renk ton;
};

const QList<Taslak> taslaklar{
    {u"Cevap dilekçesi"_s, u"Ankara 3. Asliye Hukuk Mahkemesi · 2026/418 · Cevap Dilekçesi"_s,
     u"26.12.2026 08:41 · Masaüstü asistanı"_s, u"Onay bekliyor"_s, uyariRengi},
    {u"Bilirkişi raporuna itiraz"_s, u"İstanbul 12. Tüketici Mahkemesi · 2025/903 · Beyan Dilekçesi"_s,
     u"25.12.2026 11:05 · Masaüstü asistanı"_s, u"Onay bekliyor"_s, uyariRengi},
    {u"Tanık listesi"_s, u"İzmir 4. İş Mahkemesi · 2026/77 · Tanık Listesi"_s,
     u"24.12.2026 11:05 · Masaüstü asistanı"_s, u"Gönderilemedi"_s, hataRengi}};

// A pane with a list beside the chosen thing: the list rebuilds itself when another row is chosen.
class ListeOrnegi : public QWidget
{
public:
    ListeOrnegi()
    {
        auto* ust = kenarli(
            {16, 16, 16, 14},
            dikey(12,
                  {yatay(8, {pay(baslik(u"Onay kutusu"_s, Yazi::bolmeBasligi)),
                             simgeDugmesi(u"arrow.clockwise"_s, platformMetni(u"Listeyi yenile (⌘R)"_s))}),
                   secimSeridi(u"Liste"_s, {u"Bekleyen 3"_s, u"Gönderilen 12"_s, u"Arşiv 4"_s}, 0, {}, true),
                   aramaAlani(u"Dosya, mahkeme, başlık ara"_s)}));
        auto* pane = zemin(kartRengi, dikey(0, {ust, ayirici(), pay(liste_)}));
        pane->setFixedWidth(380);
        setLayout(yatay(0, {pane, dikAyirici(), pay(ayrinti_)}));
        sec(0);
    }

private:
    void sec(int sira)
    {
        QList<Oge> satirlar;
        for (int i = 0; i < taslaklar.size(); ++i) {
            const auto& t = taslaklar[i];
            satirlar << secilirSatir(
                t.baslik,
                dikey(3, {yatay(8, {pay(metin(t.baslik, Yazi::govdeOrta)->tekSatir()),
                                    hapEtiket(t.durum, t.ton)}),
                          aciklama(t.yer)->satirSiniri(2), aciklama(t.zaman, Yazi::dipnot)}),
                i == sira, [this, i] { sec(i); });
        }
        satirlar << esnek();
        liste_->goster(kenarli({8, 8, 8, 8}, dikey(4, satirlar)));
        ayrinti_->goster(dikey(0, {pay(ayrinti(taslaklar[sira]))}));
    }

    QWidget* ayrinti(const Taslak& t)
    {
        return ekranGovdesi(
            900,
            {yatay(12, {pay(dikey(
                            4, {baslik(t.baslik, Yazi::iletiBasligi), aciklama(t.zaman + u" hazırladı"_s)})),
                        ustte(hapEtiket(t.durum, t.ton))}),
             bolumKarti(u"building.columns"_s, u"Hedef dosya"_s, {},
                        dikey(0, {bilgiSatiri(u"Mahkeme / birim"_s, u"Ankara 3. Asliye Hukuk Mahkemesi"_s),
                                  bilgiSatiri(u"Dosya no"_s, u"2026/418"_s),
                                  bilgiSatiri(u"Yargı türü"_s, u"Hukuk"_s)})),
             bolumKarti(u"signature"_s, u"Onay"_s,
                        u"Onay, evrakı göndermez; gönderim bir sonraki adımda sizin düğmenizle yapılır."_s,
                        yatay(8, {birincilDugme(u"Onayla"_s, {}, {.simge = u"checkmark"_s}),
                                  dugme(u"Reddet…"_s, {}, {.tur = DugmeTuru::tehlike, .boy = Boy::buyuk})})),
             secimKarti({secilirSatir(
                             u"Bir"_s,
                             dikey(3, {metin(u"Yargıtay 3. HD, 2023/4127 E."_s, Yazi::govdeOrta, markaRengi),
                                       aciklama(u"Bozma"_s)}),
                             true, {}, SecilirSatir::Tur::kart),
                         secilirSatir(
                             u"İki"_s,
                             dikey(3, {metin(u"Yargıtay 3. HD, 2022/8840 E."_s, Yazi::govdeOrta, markaRengi),
                                       aciklama(u"Onama"_s)}),
                             false, {}, SecilirSatir::Tur::kart)})});
    }

    Bolge* liste_ = new Bolge;
    Bolge* ayrinti_ = new Bolge;
};

} // namespace

Ornek listeOrnegi()
{
    return {u"liste"_s, {1208, 900}, [] { return new ListeOrnegi; }};
}

} // namespace kovenar::ornekler
