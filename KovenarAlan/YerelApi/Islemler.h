#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"

// Every operation that the local API forwards to a module, with its path, which is its raw text.

#define KOVENAR_UYAP_ISLEMLERI(ISLEM)                                                                        \
    ISLEM(oturum, u"/uyap/session")                                                                          \
    ISLEM(yakalananlar, u"/uyap/captured")                                                                   \
    ISLEM(baglan, u"/uyap/connect")                                                                          \
    ISLEM(eimzaIleGiris, u"/uyap/login-eimza")                                                               \
    ISLEM(mobilImzaIleGiris, u"/uyap/login-mobil")                                                           \
    ISLEM(baglantiyiKes, u"/uyap/disconnect")                                                                \
    ISLEM(otoBaglan, u"/uyap/oto-baglan")                                                                    \
    ISLEM(kullaniciBilgileri, u"/uyap/kullanici-bilgileri")                                                  \
    ISLEM(tarif, u"/uyap/tarif")                                                                             \
    ISLEM(tarifDurum, u"/uyap/tarif/durum")                                                                  \
    ISLEM(onbellekDurum, u"/uyap/onbellek/durum")                                                            \
    ISLEM(onbellekOku, u"/uyap/onbellek/oku")                                                                \
    ISLEM(onbellekSenkron, u"/uyap/onbellek/senkron")                                                        \
    ISLEM(onbellekTemizle, u"/uyap/onbellek/temizle")                                                        \
    ISLEM(fetch, u"/uyap/fetch")                                                                             \
    ISLEM(belge, u"/uyap/document")                                                                          \
    ISLEM(dosyaAyrinti, u"/uyap/dosya/ayrinti")                                                              \
    ISLEM(dosyaTaraflar, u"/uyap/dosya/taraflar")                                                            \
    ISLEM(dosyaBorclular, u"/uyap/dosya/borclular")                                                          \
    ISLEM(dosyaSafahat, u"/uyap/dosya/safahat")                                                              \
    ISLEM(dosyaTahsilat, u"/uyap/dosya/tahsilat")                                                            \
    ISLEM(dosyaIslemTurleri, u"/uyap/dosya/islem-turleri")                                                   \
    ISLEM(dosyaHarcMasraf, u"/uyap/dosya/harc-masraf")                                                       \
    ISLEM(dosyaBirimler, u"/uyap/dosya/birimler")                                                            \
    ISLEM(dosyaAra, u"/uyap/dosya/ara")                                                                      \
    ISLEM(dosyaDurusmalar, u"/uyap/dosya/durusmalar")                                                        \
    ISLEM(dosyaEvraklar, u"/uyap/dosya/evraklar")                                                            \
    ISLEM(malvarligiTipler, u"/uyap/malvarligi/tipler")                                                      \
    ISLEM(malvarligiSorgula, u"/uyap/malvarligi/sorgula")                                                    \
    ISLEM(malvarligiToplu, u"/uyap/malvarligi/toplu")                                                        \
    ISLEM(kisiSorgula, u"/uyap/kisi-sorgula")                                                                \
    ISLEM(kurumSorgula, u"/uyap/kurum-sorgula")                                                              \
    ISLEM(icraIller, u"/uyap/icra/iller")                                                                    \
    ISLEM(icraAdliyeler, u"/uyap/icra/adliyeler")                                                            \
    ISLEM(icraBarokart, u"/uyap/icra/barokart")                                                              \
    ISLEM(icraOdemeTipleri, u"/uyap/icra/odeme-tipleri")                                                     \
    ISLEM(icraBankaHacizParams, u"/uyap/icra/banka-haciz-params")                                            \
    ISLEM(yazmaTevzi, u"/uyap/yazma/tevzi")                                                                  \
    ISLEM(yazmaTamamlanmayan, u"/uyap/yazma/tamamlanmayan")                                                  \
    ISLEM(yazmaKisikurumId, u"/uyap/yazma/kisikurum-id")                                                     \
    ISLEM(yazmaKurumBilgi, u"/uyap/yazma/kurum-bilgi")                                                       \
    ISLEM(yazmaEvrakGonder, u"/uyap/yazma/evrak-gonder")                                                     \
    ISLEM(yazmaHarcHesap, u"/uyap/yazma/harc-hesap")                                                         \
    ISLEM(yazmaOdeme, u"/uyap/yazma/odeme")                                                                  \
    ISLEM(yazmaTalepEvrakiGonder, u"/uyap/yazma/talep-evraki-gonder")                                        \
    ISLEM(evrakTurler, u"/uyap/evrak/turler")                                                                \
    ISLEM(evrakHazirla, u"/uyap/evrak/hazirla")                                                              \
    ISLEM(evrakGonder, u"/uyap/evrak/gonder")                                                                \
    ISLEM(evrakImzala, u"/uyap/evrak/imzala")                                                                \
    ISLEM(takipTalebiOlustur, u"/uyap/takip-talebi/olustur")                                                 \
    ISLEM(mtsTakipTalebi, u"/uyap/mts/takip-talebi")                                                         \
    ISLEM(talepEvrakiOlustur, u"/uyap/talep-evraki/olustur")

#define KOVENAR_IMZA_ISLEMLERI(ISLEM)                                                                        \
    ISLEM(surucuAlgila, u"/esign/detect")                                                                    \
    ISLEM(onKontrol, u"/esign/preflight")                                                                    \
    ISLEM(surucuKesfet, u"/esign/discover")                                                                  \
    ISLEM(sertifikalar, u"/esign/certs")                                                                     \
    ISLEM(imzala, u"/esign/sign")                                                                            \
    ISLEM(cades, u"/esign/cades")                                                                            \
    ISLEM(xades, u"/esign/xades")                                                                            \
    ISLEM(pinDurum, u"/esign/pin/status")                                                                    \
    ISLEM(pinKartDurum, u"/esign/pin/kart-durum")                                                            \
    ISLEM(pinKaydet, u"/esign/pin/save")                                                                     \
    ISLEM(pinSil, u"/esign/pin/clear")                                                                       \
    ISLEM(ortakDurum, u"/ortak/durum")                                                                       \
    ISLEM(ortakIstasyonAc, u"/ortak/istasyon/ac")                                                            \
    ISLEM(ortakIstasyonKapat, u"/ortak/istasyon/kapat")                                                      \
    ISLEM(ortakIstasyonEslesmeKodu, u"/ortak/istasyon/eslesme-kodu")                                         \
    ISLEM(ortakIstasyonCihazKaldir, u"/ortak/istasyon/cihaz-kaldir")                                         \
    ISLEM(ortakIstasyonKayit, u"/ortak/istasyon/kayit")                                                      \
    ISLEM(ortakIstasyonBulut, u"/ortak/istasyon/bulut")                                                      \
    ISLEM(ortakIstemciEslestir, u"/ortak/istemci/eslestir")                                                  \
    ISLEM(ortakIstemciAyril, u"/ortak/istemci/ayril")                                                        \
    ISLEM(ortakSira, u"/ortak/sira")                                                                         \
    ISLEM(ortakSiraIptal, u"/ortak/sira/iptal")                                                              \
    ISLEM(ortakUyapAc, u"/ortak/uyap-ac")                                                                    \
    ISLEM(ortakUyapOturumlar, u"/ortak/uyap-oturumlar")                                                      \
    ISLEM(ortakUyapKapat, u"/ortak/uyap-kapat")                                                              \
    ISLEM(ortakIcUyapGirisImza, u"/ortak-ic/uyap-giris-imza")

#define KOVENAR_UETS_ISLEMLERI(ISLEM)                                                                        \
    ISLEM(durum, u"/uets/status")                                                                            \
    ISLEM(baglan, u"/uets/connect")                                                                          \
    ISLEM(eimzaIleGiris, u"/uets/login-eimza")                                                               \
    ISLEM(baglantiyiKes, u"/uets/disconnect")                                                                \
    ISLEM(klasorler, u"/uets/folders")                                                                       \
    ISLEM(mesajlar, u"/uets/messages")                                                                       \
    ISLEM(okunmamis, u"/uets/unread")

#define KOVENAR_VATANDAS_ISLEMLERI(ISLEM)                                                                    \
    ISLEM(oturum, u"/vatandas/oturum")                                                                       \
    ISLEM(baglan, u"/vatandas/baglan")                                                                       \
    ISLEM(cikis, u"/vatandas/cikis")                                                                         \
    ISLEM(dosyalar, u"/vatandas/dosyalar")                                                                   \
    ISLEM(yenile, u"/vatandas/yenile")                                                                       \
    ISLEM(evraklar, u"/vatandas/evraklar")                                                                   \
    ISLEM(evrak, u"/vatandas/evrak")

#define KOVENAR_ISLEM_DEGERI(deger, yol) deger,
#define KOVENAR_ISLEM_YOLU(deger, yol) yol,

namespace kovenar {

enum class UyapIslemi { KOVENAR_UYAP_ISLEMLERI(KOVENAR_ISLEM_DEGERI) };
template <>
inline constexpr auto enumAdlari<UyapIslemi> =
    std::to_array<std::u16string_view>({KOVENAR_UYAP_ISLEMLERI(KOVENAR_ISLEM_YOLU)});

enum class ImzaIslemi { KOVENAR_IMZA_ISLEMLERI(KOVENAR_ISLEM_DEGERI) };
template <>
inline constexpr auto enumAdlari<ImzaIslemi> =
    std::to_array<std::u16string_view>({KOVENAR_IMZA_ISLEMLERI(KOVENAR_ISLEM_YOLU)});

enum class UetsIslemi { KOVENAR_UETS_ISLEMLERI(KOVENAR_ISLEM_DEGERI) };
template <>
inline constexpr auto enumAdlari<UetsIslemi> =
    std::to_array<std::u16string_view>({KOVENAR_UETS_ISLEMLERI(KOVENAR_ISLEM_YOLU)});

enum class VatandasIslemi { KOVENAR_VATANDAS_ISLEMLERI(KOVENAR_ISLEM_DEGERI) };
template <>
inline constexpr auto enumAdlari<VatandasIslemi> =
    std::to_array<std::u16string_view>({KOVENAR_VATANDAS_ISLEMLERI(KOVENAR_ISLEM_YOLU)});

} // namespace kovenar

#undef KOVENAR_ISLEM_DEGERI
#undef KOVENAR_ISLEM_YOLU
