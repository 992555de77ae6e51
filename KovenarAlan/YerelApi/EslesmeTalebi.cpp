#include "KovenarAlan/YerelApi/EslesmeTalebi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar {

QString EslesmeTalebi::kodGrup() const
{
    const auto bas = ilkGorunur(kod, 3);
    return bas.toString() + u' ' + kod.mid(bas.size());
}

QString EslesmeTalebi::baslik() const
{
    return tur == EslesmeTuru::uygulama ? u"Kovenar — Uygulama bağlantısı"_s : u"Kovenar — Eşleştirme"_s;
}

QString EslesmeTalebi::ileti() const
{
    if (tur == EslesmeTuru::uygulama)
        return ad.value_or(u"Bir uygulama"_s) +
               u" bu bilgisayardaki UYAP oturumunuzu OKUMAK istiyor.\n\nKod: "_s + kodGrup();
    return origin.value_or(QString()) +
           u" adresindeki panel bu bilgisayardaki Kovenar ile eşleşmek istiyor.\n\nKod: "_s + kodGrup();
}

QString EslesmeTalebi::ayrinti() const
{
    if (tur == EslesmeTuru::uygulama)
        return u"Bu bağlantı yalnız OKUMA yapabilir: dosya, safahat, duruşma, taraf ve evrak bilgilerini "
               u"görür. UYAP'a evrak GÖNDEREMEZ, imza ATAMAZ, ödeme YAPAMAZ; e-imza PIN'iniz ve UYAP "
               u"oturumunuz bu bilgisayardan çıkmaz.\n\n"
               u"Uygulamada (ör. Claude) gördüğünüz kod bu kodla AYNIYSA \"Onayla\"ya basın.\n\n"
               u"Bu bağlantıyı siz başlatmadıysanız ya da kod farklıysa \"Reddet\"e basın. Bağlantıyı "
               u"sonradan Kovenar ayarlarından \"MCP bağlantısını kaldır\" ile kaldırabilirsiniz."_s;
    const auto tarayici = ad ? u"Tarayıcı: "_s + *ad + u"\n\n"_s : QString();
    return tarayici +
           u"Panelde gördüğünüz kod bu kodla AYNIYSA \"Onayla\"ya basın.\n\nBu işlemi panelden siz "
           u"başlatmadıysanız ya da kod farklıysa \"Reddet\"e basın."_s;
}

const QStringList& EslesmeTalebi::dugmeler()
{
    static const QStringList dugmeler{u"Onayla"_s, u"Reddet"_s};
    return dugmeler;
}

} // namespace kovenar
