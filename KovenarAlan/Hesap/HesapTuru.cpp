/*
 * Turns a kind of account into the Turkish name and the short description that the user reads.
 * Both functions are plain switches without a default, so a compiler that checks enum switches can
 * point at a kind left out. Past the switch stands Q_UNREACHABLE, which makes any value outside
 * the enumeration undefined behaviour: a stored or received word must be turned into a valid
 * HesapTuru before it gets here.
 */
#include "KovenarAlan/Hesap/HesapTuru.h"

namespace kovenar {

QString hesapTuruAdi(HesapTuru tur)
{
    switch (tur) {
    case HesapTuru::vatandas:
        return u"Vatandaş"_s;
    case HesapTuru::avukat:
        return u"Avukat"_s;
    case HesapTuru::hakim:
        return u"Hâkim"_s;
    case HesapTuru::savci:
        return u"Savcı"_s;
    case HesapTuru::arabulucu:
        return u"Arabulucu"_s;
    case HesapTuru::bilirkisi:
        return u"Bilirkişi"_s;
    }
    Q_UNREACHABLE();
}

QString hesapTuruAciklamasi(HesapTuru tur)
{
    switch (tur) {
    case HesapTuru::vatandas:
        return u"Kendi dava, icra ve arabuluculuk dosyalarınızı e-Devlet ile görün; hukuki sorularınıza sade "
               u"cevap alın."_s;
    case HesapTuru::avukat:
        return u"UYAP Avukat Portalı bağlantısı, dilekçe, araştırma, onaylı gönderim ve büro araçları."_s;
    // Judges and prosecutors share one description, though their names above differ.
    case HesapTuru::hakim:
    case HesapTuru::savci:
        return u"İçtihat ve mevzuat araştırması, belge inceleme, atıf denetimi."_s;
    case HesapTuru::arabulucu:
        return u"Arabuluculuk mevzuatı ve içtihadı, ücret hesabı, anlaşma ve tutanak taslağı, belge "
               u"inceleme."_s;
    case HesapTuru::bilirkisi:
        return u"Görev konusuna ilişkin mevzuat ve içtihat, hesaplama araçları, rapor taslağı ve dosya "
               u"belgelerinin incelenmesi."_s;
    }
    Q_UNREACHABLE();
}

} // namespace kovenar
