#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <QByteArray>

#include <functional>

// What the portal clients need of the card. Failures are errors with a code and a message of their own.
namespace kovenar::uyap {

enum class AdaletEimzaOnKontrol { hazir, uygulamaKapali, kartYok };

struct AdaletGirisImzasi
{
    QString imzaliVeri;
    QString txId;
    // The identity number on the card that signed, when it is known.
    Sahip tcKimlikNo;

    bool operator==(const AdaletGirisImzasi&) const = default;
};

// The judiciary's signing application.
class AdaletEimzaPortu
{
public:
    virtual ~AdaletEimzaPortu() = default;
    virtual Gorev<AdaletEimzaOnKontrol> onKontrol() = 0;
    virtual Gorev<AdaletGirisImzasi> girisImzala(KartPini pin, QString icerik, QString koken) = 0;
};

class PinKorumaPortu
{
public:
    // Gets the PIN that was chosen. It may run on when its caller has gone: it must own what it uses.
    using Islem = std::function<Gorev<void>(KartPini)>;

    virtual ~PinKorumaPortu() = default;
    // Runs a card operation behind the PIN guard, with the given PIN or the remembered one. The guard
    // recognises a refused PIN only in a KovenarHatasi. `yol`: the one way to the card that will do.
    virtual Gorev<void> korumaliCalistir(std::optional<KartPini> pin, Islem islem,
                                         std::optional<KartYolu> yol) = 0;
    // Binds a typed PIN to the card that is there now. Whoever does anything before the guarded operation
    // calls this first: another card may take that one's place meanwhile. `imzaci`: of several persons' cards
    // hers.
    virtual Gorev<KartPini> kartaBagla(KartPini pin, Sahip imzaci) = 0;
    // Whether a PIN can be had without asking the user.
    virtual Gorev<bool> sakliPinVar() = 0;
};

// Signs a document's content.xml with the card; gives the signed UDF file. With `imzaci`, the session's
// holder, no other person's card signs. `sorulur`: the user may be asked which of her certificates signs.
class BelgeImzaPortu
{
public:
    virtual ~BelgeImzaPortu() = default;
    virtual Gorev<QByteArray> imzala(QByteArray icerik, std::optional<KartPini> pin, Sahip imzaci,
                                     bool sorulur) = 0;
};

// An open card, for the signatures of one log-in.
class UetsKartOturumu
{
public:
    virtual ~UetsKartOturumu() = default;
    virtual QString tcKimlikNo() const = 0;
    virtual Gorev<QByteArray> cadesImzala(QByteArray icerik) = 0;
    virtual Gorev<void> kapat() = 0;
};

class UetsImzaPortu
{
public:
    virtual ~UetsImzaPortu() = default;
    virtual Gorev<std::shared_ptr<UetsKartOturumu>> kartOturumuAc(KartPini pin) = 0;
};

} // namespace kovenar::uyap
