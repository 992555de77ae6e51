#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

// An assistant asks for access to the account; the user decides on the consent sheet.
struct McpOnayIstegi
{
    struct Kapsam
    {
        QString kod;
        QString aciklama;

        static std::optional<Kapsam> coz(const JSONDegeri& deger);
        bool operator==(const Kapsam&) const = default;
    };

    QString id;
    QString istemciAd;
    // Where the authorisation returns to.
    QString yonlendirmeKonak;
    QList<Kapsam> kapsamlar;
    // The notice on the transfer of personal data abroad: its version goes back with the approval.
    QString kvkkSurum;
    QString kvkkMetin;
    bool kvkkOncedenOnaylandi = false;
    QString eposta;
    bool epostaDogrulandi = false;
    bool oncedenBagli = false;
    // Whether the account may connect assistants at all, and the server's words when it may not.
    bool erisimIzni = true;
    QString erisimMetni;

    static std::optional<McpOnayIstegi> coz(const JSONDegeri& yanit);
    // The identifier becomes part of a path: only one of this form is ever asked for.
    static bool kimlikGecerli(const QString& kimlik);
    bool onaylanabilir() const { return epostaDogrulandi; }
    QString soru() const { return istemciAd + u" Kovenar hesabınıza bağlanmak istiyor"_s; }

    bool operator==(const McpOnayIstegi&) const = default;
};

} // namespace kovenar
