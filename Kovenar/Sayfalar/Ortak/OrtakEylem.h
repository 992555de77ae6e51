#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <functional>

namespace kovenar::arayuz {

// Asks the user a question with one button that says yes. The view that starts an action hands it in.
using Onay = std::function<Gorev<bool>(QString soru, QString dugme)>;

// What the shared signature's screens say about the error that is being handled: call it inside a catch
// block. A cancellation goes on.
inline KovenarHatasi ortakHatasi()
{
    const QString genel = u"İşlem yapılamadı. Tekrar deneyin."_s;
    try {
        throw;
    } catch (const IptalEdildi&) {
        throw;
    } catch (const KovenarHatasi& hata) {
        return {hata.kod, hata.ileti.isEmpty() ? genel : hata.ileti, hata.httpDurum};
    } catch (const std::exception&) {
        return {{}, genel, 500};
    }
}

} // namespace kovenar::arayuz
