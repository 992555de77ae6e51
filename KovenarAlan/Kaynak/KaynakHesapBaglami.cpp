/*
 * Decides from the account's features which sections and settings tabs are open, and from its type
 * how the connection is labelled. The feature questions all come down to ozellikVar, so its rule
 * for an unknown feature list carries through to every one of them.
 */
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"

namespace kovenar {

QString baslik(GelismisSekme sekme)
{
    switch (sekme) {
    case GelismisSekme::hesap:
        return u"Hesap"_s;
    case GelismisSekme::yerel:
        return u"Bu bilgisayar"_s;
    case GelismisSekme::web:
        return u"Web ve telefon"_s;
    case GelismisSekme::uygulamalar:
        return u"Bağlı uygulamalar"_s;
    case GelismisSekme::gizlilik:
        return u"Gizlilik"_s;
    }
    Q_UNREACHABLE();
}

bool KaynakHesapBaglami::ozellikVar(Ozellik ozellik) const
{
    // Without a list everything but vatandas counts as present. A list that is there but empty
    // opens nothing.
    return ozellikler ? ozellikler->contains(hamDeger(ozellik)) : ozellik != Ozellik::vatandas;
}

bool KaynakHesapBaglami::uyapVar() const
{
    return ozellikVar(Ozellik::uyap);
}

bool KaynakHesapBaglami::avukatUyapVar() const
{
    // With both features the answer is no. With no list it is yes, because uyap is then assumed
    // and vatandas is not.
    return uyapVar() && !ozellikVar(Ozellik::vatandas);
}

bool KaynakHesapBaglami::portalVar() const
{
    return uyapVar() || ozellikVar(Ozellik::vatandas);
}

QString KaynakHesapBaglami::uyapEtiketi() const
{
    static const QStringList portalsiz{u"hakim"_s, u"savci"_s, u"arabulucu"_s, u"bilirkisi"_s};
    if (hesapTuru == "vatandas"_L1)
        return u"UYAP Vatandaş"_s;
    // The label follows the account type alone; an unknown type gets "UYAP", whatever the features
    // are.
    return hesapTuru && portalsiz.contains(*hesapTuru) ? u"Bağlantı"_s : u"UYAP"_s;
}

QList<GelismisSekme> KaynakHesapBaglami::gelismisSekmeler() const
{
    // Starts from all tabs in enum order and takes away, so a new enumerator shows up without a
    // change here.
    constexpr auto tumu = butunDegerler<GelismisSekme>();
    QList<GelismisSekme> sekmeler(tumu.begin(), tumu.end());
    if (!ozellikVar(Ozellik::arac))
        sekmeler.removeOne(GelismisSekme::yerel);
    return sekmeler;
}

QString KaynakHesapBaglami::gelismisAciklama() const
{
    return uyapVar() ? u"Claude, Cursor ve MCP destekleyen asistanınızı kendi UYAP hesabınıza bağlayın. "
                       u"Gönderim yalnız sizin onayınızla."_s
                     : u"Claude ve MCP destekleyen asistanınızı Kovenar'a bağlayın."_s;
}

QString KaynakHesapBaglami::kapaliBaslik(const QString& bolum)
{
    return bolum + u" hesap türünüzde yer almıyor"_s;
}

QString KaynakHesapBaglami::kapaliNotu()
{
    return u"Panel seçtiğiniz hesap türüne göre düzenlenir. Türünüz yanlışsa Hesabım sayfasından "
           u"değiştirebilirsiniz."_s;
}

} // namespace kovenar
