/*
 * Turns a stored exception into text by throwing it again: network failures get a prefix, timeouts
 * become one fixed word, other page errors keep their own text, and the rest goes through
 * UyapHatasi.
 */
#include "KovenarUyap/WebOturumu/SayfaHataMetni.h"

#include "KovenarUyap/UyapHatasi.h"
#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

QString hataMetni(const std::exception_ptr& hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const SayfaHatasi& h) {
        if (h.tur == SayfaHatasi::Tur::ag)
            return u"network "_s + h.metin;
        return h.tur == SayfaHatasi::Tur::zamanAsimi ? u"timeout"_s : h.metin;
    } catch (...) {
        return UyapHatasi::hatadan(hata).ileti;
    }
}

} // namespace kovenar::uyap
