/*
 * Passes the screens' requests on to the panel's clients, the UETS mailbox and the sending
 * service, and adds what has to surround them. Most changes run inside sonunaKadar, so they finish
 * even when the screen closes, while plain reads are handed back as they are. Parts of cekirdek_
 * may be null: UETS calls then fail with 503 and sending calls with the error of gonderimYok.
 * Sign-ins apply the session before the caller sees the result.
 */
#include "Kovenar/Kok/CekirdekPanelServisleri.h"

#include "Kovenar/Kok/Saglayici/SaglayiciGirisi.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarHizmetler/Gonderim/OnayGonderimi.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::arayuz {

namespace {

// Stands in for a call when there is no sending service. The co_return is never reached, but it
// makes this a coroutine, so the error lies in the task and comes out where the task is awaited. T
// needs a default constructor.
template <class T>
Gorev<T> gonderimYok(GonderimHatasi::Kod kod = GonderimHatasi::Kod::oturum)
{
    throw GonderimHatasi(kod, kod == GonderimHatasi::Kod::imza
                                  ? u"e-İmza bu bilgisayarda kullanılamıyor (UYAP modülü yüklenmedi)."_s
                                  : u"UYAP modülü bu bilgisayarda çalışmıyor; hiçbir şey gönderilmedi."_s);
    co_return T{};
}

} // namespace

CekirdekPanelServisleri::CekirdekPanelServisleri(altyapi::PanelIstemcisi istemci,
                                                 altyapi::GirisIstemcisi giris, Cekirdek cekirdek)
    : istemci_(std::move(istemci))
    , giris_(std::move(giris))
    , cekirdek_(std::move(cekirdek))
{}

// What a screen began here and must not end half done goes on when the screen has gone.
template <class T>
Gorev<T> CekirdekPanelServisleri::sonunaKadar(Gorev<T> gorev)
{
    return kapsam_.yurut(iptalsiz(std::move(gorev)));
}

Gorev<GirisSonucu> CekirdekPanelServisleri::benimse(Gorev<GirisSonucu> giris)
{
    // Takes over the session of a completed sign-in before it returns the result. Other outcomes
    // go back unchanged and leave the session alone. If applying the session fails, the caller
    // gets that error instead of the result.
    GirisSonucu sonuc = co_await std::move(giris);
    if (const auto* tamam = std::get_if<GirisTamam>(&sonuc))
        co_await cekirdek_.oturumuUygula(tamam->yanit);
    co_return sonuc;
}

Gorev<void> CekirdekPanelServisleri::dogrulamayiBenimse(Gorev<JSONDegeri> dogrulama)
{
    // There is no outcome to tell apart here: a refused code has to arrive as an exception, and
    // whatever answer comes is applied as a session.
    const JSONDegeri yanit = co_await std::move(dogrulama);
    co_await cekirdek_.oturumuUygula(yanit);
}

// Runs the second step only when the first succeeded; its exception skips the second. The function
// is taken by value, so it lives in this coroutine until its own task is done.
Gorev<void> CekirdekPanelServisleri::ardindan(Gorev<void> istek, std::function<Gorev<void>()> sonraki)
{
    co_await std::move(istek);
    co_await sonraki();
}

bool CekirdekPanelServisleri::appleGirisiAcikMi() const
{
    // Without saglayicilar the provider counts as switched off.
    return cekirdek_.saglayicilar && cekirdek_.saglayicilar->acikMi(SosyalGirdi::Saglayici::apple);
}

bool CekirdekPanelServisleri::googleGirisiAcikMi() const
{
    return cekirdek_.saglayicilar && cekirdek_.saglayicilar->acikMi(SosyalGirdi::Saglayici::google);
}

Gorev<GirisSonucu> CekirdekPanelServisleri::epostaIleGirisYap(QString eposta, QString sifre)
{
    // The shield lies around benimse and not just around the request. Otherwise a screen that
    // closes between the two could leave a sign-in that the server accepted but the program never
    // applied.
    return sonunaKadar(benimse(giris_.epostaIleGiris(eposta, sifre)));
}

Gorev<SosyalGirdi> CekirdekPanelServisleri::saglayicidaOnayAl(SosyalGirdi::Saglayici saglayici)
{
    // Needs saglayicilar to be there. The two questions above return false without it, so ask them
    // first. The result is the input for sosyalGirisYap.
    return cekirdek_.saglayicilar->girisYap(saglayici);
}

Gorev<GirisSonucu> CekirdekPanelServisleri::sosyalGirisYap(SosyalGirdi girdi)
{
    return sonunaKadar(benimse(giris_.sosyalGiris(girdi)));
}

Gorev<GirisSonucu> CekirdekPanelServisleri::kayitOl(KayitGirdisi girdi)
{
    return sonunaKadar(benimse(giris_.kayit(girdi)));
}

Gorev<void> CekirdekPanelServisleri::kayitDogrula(QString eposta, QString kod)
{
    // Confirming the code also signs in: the answer goes through dogrulamayiBenimse and becomes
    // the session.
    return sonunaKadar(dogrulamayiBenimse(giris_.kayitDogrula(eposta, kod)));
}

Gorev<void> CekirdekPanelServisleri::kodYenidenGonder(QString eposta)
{
    return giris_.koduYenidenGonder(eposta);
}

Gorev<void> CekirdekPanelServisleri::sifreSifirlamaIste(QString eposta)
{
    return giris_.sifreSifirlamaIste(eposta);
}

Gorev<QList<Tebligat>> CekirdekPanelServisleri::kayitliTebligatlar()
{
    // Awaited here instead of handed on, because only the list is taken out of the answer.
    co_return (co_await istemci_.tebligat.kayitlilariListele(300)).tebligatlar;
}

Gorev<EsitlemeDurumu> CekirdekPanelServisleri::esitlemeDurumu()
{
    return istemci_.esitleme.durumAl();
}

Gorev<void> CekirdekPanelServisleri::esitlemeAyariKaydet(bool acik)
{
    return sonunaKadar(istemci_.esitleme.ayarla(acik));
}

Gorev<EsitlemeSonucu> CekirdekPanelServisleri::simdiEsitle()
{
    return istemci_.esitleme.simdiEsitle();
}

bool CekirdekPanelServisleri::uetsVarMi() const
{
    return cekirdek_.uets != nullptr;
}

hizmet::UetsKutusu& CekirdekPanelServisleri::uets() const
{
    // The one place that tests for a missing mailbox. Callers get a reference and needn't test
    // again.
    if (!cekirdek_.uets)
        throw KovenarHatasi(u"UETS_YOK"_s, u"UETS bu bilgisayarda kullanılamıyor."_s, 503);
    return *cekirdek_.uets;
}

Gorev<UetsOturumu> CekirdekPanelServisleri::uetsDurumu()
{
    // The co_await makes this a coroutine, so an exception from uets() lands in the task. A plain
    // return would throw it out of the call itself, before there is a task to await. The other
    // UETS calls keep to the same form.
    co_return co_await uets().durum();
}

Gorev<UetsOturumu> CekirdekPanelServisleri::uetsBaglan()
{
    co_return co_await uets().baglan();
}

Gorev<UetsOturumu> CekirdekPanelServisleri::uetsEimzaIleGiris()
{
    // The sign-in goes on when the screen closes. uetsEimzaIleGirisDene, the attempt below, has no
    // such shield.
    co_return co_await sonunaKadar(uets().eimzaIleGiris());
}

Gorev<UetsOturumu> CekirdekPanelServisleri::uetsEimzaIleGirisDene()
{
    co_return co_await uets().eimzaIleGirisDene();
}

bool CekirdekPanelServisleri::uyapBagliMi() const
{
    // Asked anew at each call, so no copy of the state can grow old here.
    return cekirdek_.uyapBagliMi();
}

Gorev<UetsOturumu> CekirdekPanelServisleri::uetsBaglantiyiKes()
{
    co_return co_await uets().baglantiyiKes();
}

Gorev<UetsGelenKutusu> CekirdekPanelServisleri::uetsTebligatlariListele()
{
    co_return co_await uets().listele(300);
}

Gorev<UetsTebligatDetayi> CekirdekPanelServisleri::uetsTebligatAc(QString id, bool onay)
{
    // Treated as a change and not as a read: once begun, the opening runs to its end. Evidence and
    // documents below are fetched without the shield.
    co_return co_await sonunaKadar(uets().tebligatAc(id, onay));
}

Gorev<QList<UetsDelilOlayi>> CekirdekPanelServisleri::uetsDelilleri(QString id)
{
    co_return co_await uets().deliller(id);
}

Gorev<UetsParcaIcerigi> CekirdekPanelServisleri::uetsBelgeIndir(QString id, UetsParcasi parca)
{
    co_return co_await uets().belgeIndir(id, parca);
}

Gorev<TakvimListesi> CekirdekPanelServisleri::takvimleriGetir()
{
    return istemci_.takvim.takvimleriListele();
}

Gorev<Takvim> CekirdekPanelServisleri::takvimOlustur(QString ad, QString renk)
{
    return sonunaKadar(istemci_.takvim.takvimOlustur(ad, renk));
}

Gorev<Takvim> CekirdekPanelServisleri::takvimGuncelle(QString id, TakvimDegisikligi degisiklik)
{
    return sonunaKadar(istemci_.takvim.takvimGuncelle(id, degisiklik));
}

Gorev<void> CekirdekPanelServisleri::takvimSil(QString id)
{
    return sonunaKadar(istemci_.takvim.takvimSil(id));
}

Gorev<QList<TakvimOrnegi>> CekirdekPanelServisleri::etkinlikleriGetir(qint64 bas, qint64 son, bool tatil)
{
    // The answer holds more than the caller needs; only its ornekler go back.
    co_return (co_await istemci_.takvim.etkinlikleriListele(bas, son, tatil)).ornekler;
}

Gorev<QList<TakvimEtkinligi>> CekirdekPanelServisleri::etkinlikAra(QString metin)
{
    co_return (co_await istemci_.takvim.ara(metin)).etkinlikler;
}

Gorev<TakvimEtkinligi> CekirdekPanelServisleri::etkinlikGetir(QString id)
{
    return istemci_.takvim.etkinlikAl(id);
}

Gorev<TakvimEtkinligi> CekirdekPanelServisleri::etkinlikOlustur(EtkinlikGirdisi girdi)
{
    return sonunaKadar(istemci_.takvim.etkinlikOlustur(girdi));
}

Gorev<void> CekirdekPanelServisleri::etkinlikGuncelle(QString id, EtkinlikGirdisi girdi,
                                                      std::optional<EtkinlikKapsami> kapsam,
                                                      std::optional<QString> ornek)
{
    // An empty kapsam or ornek is passed on as it is, and no default is filled in here.
    // etkinlikSil does the same.
    return sonunaKadar(istemci_.takvim.etkinlikGuncelle(id, girdi, kapsam, ornek));
}

Gorev<void> CekirdekPanelServisleri::etkinlikSil(QString id, std::optional<EtkinlikKapsami> kapsam,
                                                 std::optional<QString> ornek)
{
    return sonunaKadar(istemci_.takvim.etkinlikSil(id, kapsam, ornek));
}

Gorev<TakvimAboneligi> CekirdekPanelServisleri::abonelikGetir()
{
    return istemci_.takvim.abonelikAl();
}

Gorev<TakvimAboneligi> CekirdekPanelServisleri::abonelikOlustur()
{
    return sonunaKadar(istemci_.takvim.abonelikOlustur());
}

Gorev<void> CekirdekPanelServisleri::abonelikSil()
{
    return sonunaKadar(istemci_.takvim.abonelikSil());
}

Gorev<TaslakListesi> CekirdekPanelServisleri::taslaklariListele()
{
    return istemci_.taslak.taslaklariListele(50);
}

Gorev<TaslakAyrintisi> CekirdekPanelServisleri::taslakAyrintisi(QString id)
{
    return istemci_.taslak.taslakAl(id);
}

Gorev<QByteArray> CekirdekPanelServisleri::belgeImzala(QByteArray icerik)
{
    // Asks for the code imza, so that the message speaks of the missing e-signature. The default
    // code would say that nothing was sent, which doesn't fit a document that only gets signed.
    // Both branches must have the same type, hence the explicit QByteArray.
    return cekirdek_.gonderim ? cekirdek_.gonderim->belgeImzala(icerik)
                              : gonderimYok<QByteArray>(GonderimHatasi::Kod::imza);
}

Gorev<TaslakEkIcerigi> CekirdekPanelServisleri::taslakEki(QString id, qint64 sira)
{
    return istemci_.taslak.ekAl(id, sira);
}

Gorev<Taslak> CekirdekPanelServisleri::taslakOnayla(QString id, QString sifre, QString beyanSurum,
                                                    QString icerikSha256)
{
    // The hash comes from the caller and isn't computed or compared here, so it has to belong to
    // the content that is being approved.
    return sonunaKadar(istemci_.taslak.onayla(id, sifre, beyanSurum, icerikSha256));
}

Gorev<Taslak> CekirdekPanelServisleri::taslakReddet(QString id, QString neden)
{
    return sonunaKadar(istemci_.taslak.reddet(id, neden));
}

Gorev<void> CekirdekPanelServisleri::taslakSil(QString id)
{
    return sonunaKadar(istemci_.taslak.sil(id));
}

Gorev<Taslak> CekirdekPanelServisleri::taslakDuzenle(QString id, QString baslik, QString evrakTuru,
                                                     QString metin, QString icerikSha256)
{
    // Handed on without the shield, unlike approving, rejecting and deleting.
    return istemci_.taslak.duzenle(id, baslik, evrakTuru, metin, icerikSha256);
}

Gorev<GonderimSonucu> CekirdekPanelServisleri::taslakGonder(Taslak taslak, GonderimOnayi onay,
                                                            AdimBildirimi adim)
{
    // The task of the sending service goes back as it is, and adim passes through to it. Without
    // the service the task fails with the code oturum and the message that nothing was sent.
    return cekirdek_.gonderim ? cekirdek_.gonderim->gonder(taslak, onay, adim)
                              : gonderimYok<GonderimSonucu>();
}

Gorev<Taslak> CekirdekPanelServisleri::belirsizKararVer(QString id, QString sifre, BelirsizKarar karar,
                                                        QString icerikSha256, std::optional<QString> isEmriNo)
{
    // The panel learns of the decision first. If it refuses, the exception leaves here and the
    // sending service on this computer hears nothing, so the two don't drift apart over a decision
    // that was never accepted.
    Taslak taslak =
        co_await sonunaKadar(istemci_.taslak.belirsizKararBildir(id, sifre, karar, icerikSha256, isEmriNo));
    // Without a sending service the panel's answer is still valid and goes back.
    if (cekirdek_.gonderim)
        co_await cekirdek_.gonderim->belirsizKararVerildi(id, karar);
    co_return taslak;
}

Gorev<GonderimHedefi> CekirdekPanelServisleri::gonderimHedefiBul(TaslakDosyasi dosya)
{
    return cekirdek_.gonderim ? cekirdek_.gonderim->gonderimHedefiBul(dosya) : gonderimYok<GonderimHedefi>();
}

Gorev<GonderimHedefi> CekirdekPanelServisleri::taslakHedefiBul(Taslak taslak)
{
    return cekirdek_.gonderim ? cekirdek_.gonderim->taslakHedefiBul(taslak) : gonderimYok<GonderimHedefi>();
}

Gorev<GonderimSonucu> CekirdekPanelServisleri::yerelBelgeGonder(QByteArray icerik, QString ad,
                                                                TaslakDosyasi dosya, QString turKodu,
                                                                GonderimOnayi onay, AdimBildirimi adim)
{
    return cekirdek_.gonderim ? cekirdek_.gonderim->yerelBelgeGonder(icerik, ad, dosya, turKodu, onay, adim)
                              : gonderimYok<GonderimSonucu>();
}

Gorev<std::optional<YerelGonderimKaydi>>
CekirdekPanelServisleri::mukerrerGonderimBul(QString birim, QString dosyaNo, QString turKodu)
{
    // Without the service this fails instead of returning an empty optional, which would read as
    // "not sent before" and could lead to a second sending.
    return cekirdek_.gonderim ? cekirdek_.gonderim->mukerrerBul(birim, dosyaNo, turKodu)
                              : gonderimYok<std::optional<YerelGonderimKaydi>>();
}

Gorev<PanelHesapOzeti> CekirdekPanelServisleri::hesapOzeti()
{
    return istemci_.hesap.hesapOzetiAl();
}

Gorev<void> CekirdekPanelServisleri::hesapGuncelle(QString ad)
{
    // hesabiYenile follows only after a successful change, and both steps share one shield, so a
    // closed screen can't separate them. Changing the account type and confirming a new address
    // work the same way.
    return sonunaKadar(ardindan(istemci_.hesap.guncelle(ad), cekirdek_.hesabiYenile));
}

Gorev<HesapTercihleri> CekirdekPanelServisleri::hesapTercihleri()
{
    return istemci_.hesap.tercihleriAl();
}

Gorev<void> CekirdekPanelServisleri::hesapTercihleriKaydet(bool epostaBildirim)
{
    return sonunaKadar(istemci_.hesap.tercihleriKaydet(epostaBildirim));
}

Gorev<void> CekirdekPanelServisleri::hesapTuruDegistir(HesapTuru tur)
{
    return sonunaKadar(ardindan(istemci_.hesap.hesapTuruAyarla(tur), cekirdek_.hesabiYenile));
}

Gorev<QList<SosyalBaglanti>> CekirdekPanelServisleri::sosyalHesaplar()
{
    return istemci_.hesap.sosyalBaglantilariAl();
}

Gorev<void> CekirdekPanelServisleri::sosyalHesabiKaldir(QString saglayici)
{
    return sonunaKadar(istemci_.hesap.sosyalBaglantiKaldir(saglayici));
}

Gorev<void> CekirdekPanelServisleri::sifreDegistir(QString eski, QString yeni)
{
    return sonunaKadar(istemci_.hesap.sifreDegistir(eski, yeni));
}

Gorev<void> CekirdekPanelServisleri::epostaDegistir(QString yeniEposta, QString sifre)
{
    // No refresh follows yet. It comes with epostaDegisikliginiDogrula, once the code is
    // confirmed.
    return sonunaKadar(istemci_.hesap.epostaDegistir(yeniEposta, sifre));
}

Gorev<void> CekirdekPanelServisleri::epostaDegisikliginiDogrula(QString kod)
{
    return sonunaKadar(ardindan(istemci_.hesap.epostaDegisikliginiDogrula(kod), cekirdek_.hesabiYenile));
}

Gorev<void> CekirdekPanelServisleri::dogrulamaEpostasiGonder()
{
    return sonunaKadar(istemci_.hesap.dogrulamaGonder());
}

Gorev<void> CekirdekPanelServisleri::tumOturumlariKapat()
{
    return sonunaKadar(istemci_.hesap.tumOturumlariKapat());
}

Gorev<void> CekirdekPanelServisleri::hesabiSil(QString sifre, QString onay)
{
    // hesapSilindi runs when hesabiKesinSil ends without an exception. That includes a deletion
    // whose answer was lost but whose account turned out to be gone.
    return sonunaKadar(ardindan(hesabiKesinSil(sifre, onay), cekirdek_.hesapSilindi));
}

// Where the answer was lost, the account itself tells, at the latest when the user tries again.
Gorev<void> CekirdekPanelServisleri::hesabiKesinSil(QString sifre, QString onay)
{
    // Kept for later, because C++ allows no co_await inside a catch block and the account still
    // has to be asked.
    std::exception_ptr hata;
    // The program may end before the answer.
    cekirdek_.hesapSilmeBelirsiz(true);
    try {
        co_await istemci_.hesap.hesabiSil(sifre, onay);
    } catch (const std::exception& h) {
        hata = std::current_exception();
        // The doubt lasts over several attempts. Say the first answer is lost and the field
        // becomes true; a second attempt that is plainly refused leaves it true, so the account is
        // asked even then.
        hesapSilinmisOlabilir_ |= belirsizMi(h);
    }
    // hesapGitti is asked only after an error and only while in doubt. A plain refusal without
    // earlier doubt goes straight to the rethrow, and a doubtful one goes on as a success if the
    // account is gone.
    if (hata && !(hesapSilinmisOlabilir_ && co_await cekirdek_.hesapGitti())) {
        // Takes back the mark set before the request when the refusal was clear, and keeps it
        // while the account may already be deleted.
        cekirdek_.hesapSilmeBelirsiz(hesapSilinmisOlabilir_);
        std::rethrow_exception(hata);
    }
    // Reached after a confirmed deletion or when the account is gone, so a later attempt starts
    // without the old doubt.
    hesapSilinmisOlabilir_ = false;
}

} // namespace kovenar::arayuz
