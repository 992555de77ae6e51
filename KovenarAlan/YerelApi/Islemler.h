#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"

namespace kovenar {

// Every operation that the local API forwards to a module; its raw text is its path.

enum class UyapIslemi {
    oturum,
    yakalananlar,
    baglan,
    eimzaIleGiris,
    mobilImzaIleGiris,
    baglantiyiKes,
    otoBaglan,
    kullaniciBilgileri,
    tarif,
    tarifDurum,
    onbellekDurum,
    onbellekOku,
    onbellekSenkron,
    onbellekTemizle,
    fetch,
    belge,
    dosyaAyrinti,
    dosyaTaraflar,
    dosyaBorclular,
    dosyaSafahat,
    dosyaTahsilat,
    dosyaIslemTurleri,
    dosyaHarcMasraf,
    dosyaBirimler,
    dosyaAra,
    dosyaDurusmalar,
    dosyaEvraklar,
    malvarligiTipler,
    malvarligiSorgula,
    malvarligiToplu,
    kisiSorgula,
    kurumSorgula,
    icraIller,
    icraAdliyeler,
    icraBarokart,
    icraOdemeTipleri,
    icraBankaHacizParams,
    yazmaTevzi,
    yazmaTamamlanmayan,
    yazmaKisikurumId,
    yazmaKurumBilgi,
    yazmaEvrakGonder,
    yazmaHarcHesap,
    yazmaOdeme,
    yazmaTalepEvrakiGonder,
    evrakTurler,
    evrakHazirla,
    evrakGonder,
    evrakImzala,
    takipTalebiOlustur,
    mtsTakipTalebi,
    talepEvrakiOlustur,
};
template <>
inline constexpr auto enumAdlari<UyapIslemi> =
    adlar(u"/uyap/session", u"/uyap/captured", u"/uyap/connect", u"/uyap/login-eimza", u"/uyap/login-mobil",
          u"/uyap/disconnect", u"/uyap/oto-baglan", u"/uyap/kullanici-bilgileri", u"/uyap/tarif",
          u"/uyap/tarif/durum", u"/uyap/onbellek/durum", u"/uyap/onbellek/oku", u"/uyap/onbellek/senkron",
          u"/uyap/onbellek/temizle", u"/uyap/fetch", u"/uyap/document", u"/uyap/dosya/ayrinti",
          u"/uyap/dosya/taraflar", u"/uyap/dosya/borclular", u"/uyap/dosya/safahat", u"/uyap/dosya/tahsilat",
          u"/uyap/dosya/islem-turleri", u"/uyap/dosya/harc-masraf", u"/uyap/dosya/birimler",
          u"/uyap/dosya/ara", u"/uyap/dosya/durusmalar", u"/uyap/dosya/evraklar", u"/uyap/malvarligi/tipler",
          u"/uyap/malvarligi/sorgula", u"/uyap/malvarligi/toplu", u"/uyap/kisi-sorgula",
          u"/uyap/kurum-sorgula", u"/uyap/icra/iller", u"/uyap/icra/adliyeler", u"/uyap/icra/barokart",
          u"/uyap/icra/odeme-tipleri", u"/uyap/icra/banka-haciz-params", u"/uyap/yazma/tevzi",
          u"/uyap/yazma/tamamlanmayan", u"/uyap/yazma/kisikurum-id", u"/uyap/yazma/kurum-bilgi",
          u"/uyap/yazma/evrak-gonder", u"/uyap/yazma/harc-hesap", u"/uyap/yazma/odeme",
          u"/uyap/yazma/talep-evraki-gonder", u"/uyap/evrak/turler", u"/uyap/evrak/hazirla",
          u"/uyap/evrak/gonder", u"/uyap/evrak/imzala", u"/uyap/takip-talebi/olustur",
          u"/uyap/mts/takip-talebi", u"/uyap/talep-evraki/olustur");

enum class ImzaIslemi {
    surucuAlgila,
    onKontrol,
    surucuKesfet,
    sertifikalar,
    imzala,
    cades,
    xades,
    pinDurum,
    pinKartDurum,
    pinKaydet,
    pinSil,
    ortakDurum,
    ortakIstasyonAc,
    ortakIstasyonKapat,
    ortakIstasyonEslesmeKodu,
    ortakIstasyonCihazKaldir,
    ortakIstasyonKayit,
    ortakIstasyonBulut,
    ortakIstemciEslestir,
    ortakIstemciAyril,
    ortakSira,
    ortakSiraIptal,
    ortakUyapAc,
    ortakUyapOturumlar,
    ortakUyapKapat,
    ortakIcUyapGirisImza,
};
template <>
inline constexpr auto enumAdlari<ImzaIslemi> =
    adlar(u"/esign/detect", u"/esign/preflight", u"/esign/discover", u"/esign/certs", u"/esign/sign",
          u"/esign/cades", u"/esign/xades", u"/esign/pin/status", u"/esign/pin/kart-durum",
          u"/esign/pin/save", u"/esign/pin/clear", u"/ortak/durum", u"/ortak/istasyon/ac",
          u"/ortak/istasyon/kapat", u"/ortak/istasyon/eslesme-kodu", u"/ortak/istasyon/cihaz-kaldir",
          u"/ortak/istasyon/kayit", u"/ortak/istasyon/bulut", u"/ortak/istemci/eslestir",
          u"/ortak/istemci/ayril", u"/ortak/sira", u"/ortak/sira/iptal", u"/ortak/uyap-ac",
          u"/ortak/uyap-oturumlar", u"/ortak/uyap-kapat", u"/ortak-ic/uyap-giris-imza");

enum class UetsIslemi {
    durum,
    baglan,
    eimzaIleGiris,
    baglantiyiKes,
    klasorler,
    mesajlar,
    okunmamis,
};
template <>
inline constexpr auto enumAdlari<UetsIslemi> =
    adlar(u"/uets/status", u"/uets/connect", u"/uets/login-eimza", u"/uets/disconnect", u"/uets/folders",
          u"/uets/messages", u"/uets/unread");

enum class VatandasIslemi {
    oturum,
    baglan,
    cikis,
    dosyalar,
    yenile,
    evraklar,
    evrak,
};
template <>
inline constexpr auto enumAdlari<VatandasIslemi> =
    adlar(u"/vatandas/oturum", u"/vatandas/baglan", u"/vatandas/cikis", u"/vatandas/dosyalar",
          u"/vatandas/yenile", u"/vatandas/evraklar", u"/vatandas/evrak");

} // namespace kovenar
