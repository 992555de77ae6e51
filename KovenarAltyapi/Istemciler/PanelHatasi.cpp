#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"
#include "KovenarTemel/Metin/SayiMetni.h"

#include <array>

namespace kovenar::altyapi {

namespace {

QString durumMetni(const AgYaniti& yanit)
{
    return yanit.durumIletisi().value_or(
        yanit.durum == 401 ? u"Oturumunuz geçersiz. Kovenar hesabınızla yeniden giriş yapın."_s
                           : u"İşlem tamamlanamadı. Lütfen tekrar deneyin."_s);
}

std::optional<QString> skalerMetni(const JSONDegeri& deger)
{
    if (const auto mantiksal = deger.mantiksalDegeri())
        return *mantiksal ? u"true"_s : u"false"_s;
    if (deger.tur() == JSONDegeri::Tur::sayi)
        return ondalikliMetin(*deger.sayiDegeri());
    return deger.esnekMetin();
}

QMap<QString, QString> ayrintilar(const JSONDegeri& govde)
{
    constexpr std::array<QStringView, 5> bilinen{u"hata", u"kod", u"error", u"code", u"mesaj"};
    QMap<QString, QString> sonuc;
    for (const auto& [anahtar, deger] : govde.nesne()) {
        const auto metin = skalerMetni(deger);
        if (metin && std::ranges::find(bilinen, anahtar) == bilinen.end())
            sonuc.insert(anahtar, *metin);
    }
    return sonuc;
}

} // namespace

KovenarHatasi hataEslestir(int durum, const JSONDegeri& govde)
{
    const AgYaniti yanit{durum, govde, {}};
    const QString ileti = yanit.hataIletisi().value_or(QString());
    return {yanit.kod(), ileti.isEmpty() ? durumMetni(yanit) : ileti, durum, ayrintilar(govde)};
}

} // namespace kovenar::altyapi
