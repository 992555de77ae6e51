/*
 * Words the messages that tell the user of a lost component or of a sign-in on the web. A single
 * switch picks the text and the action for a loss, and components whose loss is not announced
 * yield none. Nothing is shown here: both functions hand back a plain value.
 */
#include "KovenarAlan/Bildirim.h"

namespace kovenar {

std::optional<Bildirim> BildirimMetinleri::baglantiKoptu(Bilesen bilesen)
{
    const auto bildirim = [bilesen](const QString& baslik, const QString& govde,
                                    std::optional<BildirimEylemi> eylem = std::nullopt,
                                    const std::optional<QString>& eylemMetni = std::nullopt) {
        // The id comes from the component alone, so repeated losses of the same one carry the same
        // id. The closing true sets `kopus`, which marks the message as one the user may have
        // switched off.
        return Bildirim{u"kopuk-"_s + hamDeger(bilesen), baslik, govde, bilesen, eylem, eylemMetni, true};
    };
    switch (bilesen) {
    case Bilesen::hesap:
        return bildirim(u"Bu bilgisayarın Kovenar bağlantısı kaldırıldı"_s, u"Yeniden giriş yapın."_s,
                        BildirimEylemi::girisYap);
    case Bilesen::rele:
        return bildirim(u"Uzaktan erişim kesildi"_s,
                        u"Web ve telefondaki asistanlarınız bu bilgisayara ulaşamıyor. İnternet bağlantınızı "
                        u"kontrol edin."_s);
    case Bilesen::uyapAvukat:
        return bildirim(u"UYAP bağlantınız düştü"_s, u"Yeniden bağlanmak için tıklayın."_s,
                        BildirimEylemi::yenidenBaglan, u"Yeniden bağlan"_s);
    case Bilesen::eimza:
        return bildirim(u"e-İmza kartı çıkarıldı"_s, u"UYAP'a yeniden bağlanmak için kartı takın."_s);
    case Bilesen::uets:
        return bildirim(u"UETS oturumu kapandı"_s,
                        u"Tebligat listesi güncellenemiyor. Yeniden bağlanmak için tıklayın."_s,
                        BildirimEylemi::yenidenBaglan);
    case Bilesen::uyapVatandas:
        return bildirim(u"e-Devlet oturumu kapandı"_s, u"UYAP Vatandaş dosyaları güncellenemiyor."_s,
                        BildirimEylemi::yenidenBaglan, u"e-Devlet ile giriş"_s);
    // Named instead of a default, so that a compiler can warn when a new component has no case.
    case Bilesen::asistanlar:
    case Bilesen::esitleme:
        break;
    }
    return std::nullopt;
}

Bildirim BildirimMetinleri::webGirisi()
{
    // `kopus` keeps its default of false, since nothing was lost.
    return {u"web-giris"_s, u"Kovenar"_s, u"Tarayıcıda Kovenar'a giriş yapıldı"_s, {}, {}, {}};
}

} // namespace kovenar
