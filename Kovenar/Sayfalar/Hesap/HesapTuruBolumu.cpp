/*
 * Lets the user change the kind of account and says beforehand what the change takes away and
 * brings. `tur_` holds the choice in the picker, `gosterilenMevcut_` the model's kind the picker
 * was built for. The save button first asks, with the text from `turDegisimiEtkileri`; a yes
 * starts the action that sends the new kind and reloads the summary. When the model's kind
 * changes, the picker is built anew.
 */
#include "Kovenar/Sayfalar/Hesap/HesapTuruBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"

namespace kovenar::arayuz {

namespace {

const QList<std::pair<QString, QString>>& ozellikEtiketleri()
{
    // The order here is the order of the labels in the question. A feature that is not listed here
    // gets no label there.
    static const QList<std::pair<QString, QString>> etiketler{
        {HesapOzellikleri::uyap, u"UYAP Avukat (e-imza) bağlantısı, Onay kutusu ve Ortak e-İmza"_s},
        {HesapOzellikleri::vatandas, u"UYAP Vatandaş (e-Devlet) dosyaları"_s},
        {HesapOzellikleri::arac, u"e-Tebligat ve takvim eşitlemesi"_s},
        {u"atif"_s, u"Atıf denetimi"_s},
        {u"hafiza"_s, u"Asistan hafızası"_s}};
    return etiketler;
}

QSet<QString> ozellikleri(std::optional<HesapTuru> tur)
{
    // No kind means no features, so a first choice of kind lists additions only.
    return tur ? HesapOzellikleri::turden(hamDeger(*tur)) : QSet<QString>();
}

QString etiketleri(const QSet<QString>& ozellikler)
{
    QStringList etiketler;
    for (const auto& [ozellik, etiket] : ozellikEtiketleri()) {
        if (ozellikler.contains(ozellik))
            etiketler << etiket;
    }
    return etiketler.join(u"; "_s);
}

} // namespace

QString turDegisimiEtkileri(std::optional<HesapTuru> eski, std::optional<HesapTuru> yeni)
{
    // Differences of sets: were the old kind to have uyap and arac, and the new one arac and atif,
    // then uyap would be listed as going, atif as coming, and arac not at all.
    const QSet<QString> kalkan = ozellikleri(eski) - ozellikleri(yeni);
    QStringList satirlar;
    if (const QString liste = etiketleri(kalkan); !liste.isEmpty())
        satirlar << u"Kalkacak: %1."_s.arg(liste);
    if (const QString liste = etiketleri(ozellikleri(yeni) - ozellikleri(eski)); !liste.isEmpty())
        satirlar << u"Eklenecek: %1."_s.arg(liste);
    if (kalkan.contains(HesapOzellikleri::uyap))
        satirlar << u"Bu bilgisayardaki UYAP Avukat bağlantısı kullanılmaz hâle gelir."_s;
    if (kalkan.contains(HesapOzellikleri::vatandas))
        satirlar << u"e-Devlet ile açılan UYAP Vatandaş oturumu kullanılmaz hâle gelir."_s;
    satirlar
        << u"Taslaklarınız, takviminiz ve kayıtlarınız silinmez; türü sonra yeniden değiştirebilirsiniz."_s;
    return satirlar.join(u'\n');
}

HesapTuruBolumu::HesapTuruBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"Hesap türü"_s, u"Panel ve asistan seçtiğiniz türe göre düzenlenir."_s)
    , avukatNotu_(aciklama(u"Avukat dışı türde UYAP Avukat bağlantısı, onay kutusu ve ortak e-imza menüden "
                           u"kalkar; mevcut taslaklarınız silinmez."_s))
    , kaydet_(dugme({}, [this] { sorular_.baslat(onaySor()); }, {.tur = DugmeTuru::birincil}))
{
    // Needed before `basla`, whose first `goster` builds a picker only when the model's kind
    // differs from `gosterilenMevcut_`. For an account without a kind both are empty, and no
    // picker would appear.
    seciciyiKur();
    basla({enCok(520, secici_), avukatNotu_,
           yatay(12, {kaydet_, pay(hizala(mesaj_, Qt::AlignVCenter), 1000), esnek()})});
}

std::optional<HesapTuru> HesapTuruBolumu::mevcutTur() const
{
    return hamdan<HesapTuru>(model_.kullanici().hesapTuru.value_or(QString()));
}

void HesapTuruBolumu::seciciyiKur()
{
    // Also drops an unsaved choice: both values start again from the model.
    tur_ = gosterilenMevcut_ = mevcutTur();
    auto* secici = new HesapTuruSecici(tur_, true);
    connect(secici, &HesapTuruSecici::secildi, this, [this](HesapTuru tur) {
        tur_ = tur;
        goster();
    });
    secici_->goster(dikey(0, {secici}));
}

void HesapTuruBolumu::goster()
{
    if (mevcutTur() != gosterilenMevcut_)
        seciciyiKur();
    // Choosing a kind counts as a change when the account has none yet; an empty choice does not.
    const bool degisti = tur_ && tur_ != mevcutTur();
    avukatNotu_->setVisible(degisti && mevcutTur() == HesapTuru::avukat);
    kaydet_->yaziAyarla(islem_.mesgul() ? u"Kaydediliyor…"_s : u"Kaydet"_s);
    etkinAyarla(kaydet_, degisti && !islem_.mesgul());
}

Gorev<void> HesapTuruBolumu::onaySor()
{
    const auto eski = mevcutTur();
    // The button is enabled only with a choice made, so there is a value. It is copied before the
    // question opens, so what is sent is what the question named, even if `tur_` changes
    // meanwhile.
    const HesapTuru yeni = tur_.value();
    const QString soru = u"Hesap türü %1 yerine %2 olsun mu? %3"_s.arg(
        eski ? hesapTuruAdi(*eski) : u"—"_s, hesapTuruAdi(yeni), turDegisimiEtkileri(eski, yeni));
    // The question runs in `sorular_` and the sending in `islem_`, so the section does not look
    // busy while the user is still deciding.
    if (co_await onayAl(this, soru, u"Türü değiştir"_s))
        islem_.calistir(turuDegistir(yeni));
}

Gorev<QString> HesapTuruBolumu::turuDegistir(HesapTuru tur)
{
    co_await model_.servisler.hesapTuruDegistir(tur);
    // Awaited before the message is returned, so that the picker and the button can already
    // compare with the new kind when it appears.
    co_await model_.ozetiYukle();
    co_return u"Kaydedildi. Menü ve asistanınız yeni türe göre düzenlendi; bağlı asistanlarda yeniden "
              u"bağlanmanız gerekmez."_s;
}

} // namespace kovenar::arayuz
