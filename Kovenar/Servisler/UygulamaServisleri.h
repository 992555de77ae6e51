#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"
#include "KovenarTemel/Gorev/Akis.h"

namespace kovenar::arayuz {

// The interface's one way to the running agent, for all that is no panel data. On the main thread. A task
// may throw a KovenarHatasi where that is said.
class UygulamaServisleri
{
public:
    virtual ~UygulamaServisleri() = default;

    virtual Gorev<BaslangicDurumu> baslangicDurumu() = 0;
    // The whole map: now, and after every change. A slow reader gets only the newest.
    virtual Akis<BilesenHaritasi> durumlar() = 0;
    // Begins with the special state, the account and the local API's failure, also where there is none.
    virtual Akis<UygulamaOlayi> olaylar() = 0;
    // After a taken port: tries again; what comes of it arrives as an event.
    virtual Gorev<void> baslatmayiYenidenDene() = 0;
    // Before the program ends.
    virtual Gorev<void> durdur() = 0;
    // A PIN prompt, a portal or card operation started here, or a local request is under way.
    virtual bool mesgulMu() const = 0;
    // A document is on its way to a court.
    virtual bool gonderimSuruyorMu() const = 0;

    // Signs out also when it throws: then something was left behind.
    virtual Gorev<void> cikisYap() = 0;
    virtual Gorev<void> buBilgisayariEtkinYap() = 0;        // throws
    virtual Gorev<void> yenidenBaglan(Bilesen bilesen) = 0; // throws

    virtual Gorev<void> uyapBaglan() = 0; // throws
    virtual Gorev<void> uyapOturumuKapat() = 0;
    virtual Gorev<UyapBilgisi> uyapBilgisi() = 0;

    virtual Gorev<EimzaBilgisi> eimzaBilgisi() = 0;
    // Both answer only the request with this id.
    virtual void pinGir(QUuid id, QString pin, bool hatirla) = 0;
    virtual void pinIstegiKapat(QUuid id, bool zamanAsimi) = 0;
    // False forgets the PIN; it is remembered only when it is entered.
    virtual Gorev<void> pinHatirlamaAyarla(bool hatirla) = 0;

    virtual Gorev<void> mcpOnayYanitla(McpOnayIstegi istek, bool onay) = 0; // throws
    virtual Gorev<McpOnayIstegi> mcpOnayIstegiGetir(QString id) = 0;        // throws
    virtual QUrl mcpAdresi() const = 0;
    virtual Gorev<QList<AsistanDurumu>> asistanDurumlari() = 0;
    virtual Gorev<AsistanEylemSonucu> asistanEylemiCalistir(AsistanTuru tur) = 0;
    // The name of the application that is paired with the local API.
    virtual std::optional<QString> eslesenUygulama() = 0;
    // False when its key may work again after a restart.
    virtual bool uygulamaEslesmesiniKaldir() = 0;
    // Shuts every paired browser out.
    virtual void tarayiciEslesmesiniYenile() = 0; // throws

    virtual QUrl webAdresi() const = 0;
    virtual Gorev<UygulamaAyarlari> ayarlariOku() = 0;
    virtual Gorev<void> ayarlariKaydet(UygulamaAyarlari ayarlar) = 0; // throws
    virtual QUrl gunlukKlasoru() const = 0;
};

} // namespace kovenar::arayuz
