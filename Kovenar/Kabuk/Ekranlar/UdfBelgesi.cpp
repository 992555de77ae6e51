/*
 * Answers any request to open a document with an error message, and lets the program end without
 * asking.
 */
#include "Kovenar/Kabuk/Ekranlar.h"

namespace kovenar::arayuz {

void udfBelgesiniAc(const ArayuzOrtami& ortam, const QString&)
{
    ortam.model.pencereyiOneGetir();
    ortam.model.hataIletisi.ata(u"UDF belgeleri Kovenar'ın bu sürümünde açılamıyor."_s);
}

Gorev<bool> belgePencereleriniKapat(bool)
{
    co_return true;
}

} // namespace kovenar::arayuz
