/*
 * Supplies sample answers, each a name, a content type and a body, for code that must tell real
 * documents from failed downloads. PDF, RTF, archive, image, PKCS#7 and media bodies keep the
 * default saklanir; plain text, CSV, XML, HTML and mail set it to false.
 */
#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>

#include <vector>

// The twin of YanlisYanitlar.h: answers that are what was asked for, however sparse, odd or textual.
namespace kovenar::deneme {

struct DurustBelge
{
    // Name and type are what the answer claims: both may be empty, and the type may contradict the
    // body, as with the PDF declared as text/html.
    QString ad;
    QString tur;
    QByteArray govde;
    // Whether it is certain enough to be stored unasked.
    bool saklanir = true;
};

inline std::vector<DurustBelge> durustBelgeler()
{
    // The _ba suffix keeps a literal's full length, so zero bytes inside it survive; a plain char
    // pointer would end at the first one. The PK entry appends its 18 zeros to 4 bytes instead, 22
    // in all.
    return {
        {u"karar.pdf"_s, u"text/html"_s, "%PDF-1.4\nkarar\n%%EOF"},
        {{}, {}, "{\\rtf1 karar}"},
        {{}, {}, "PK\x05\x06" + QByteArray(18, '\0')},
        {u"kroki.bmp"_s, u"image/bmp"_s, "BM\x46\0\0\0\0\0\0\0\x36"_ba},
        {u"paket.p7m"_s, u"application/pkcs7-mime"_s, "\x30\x82\x0B\xB8\x06\x09\x2A\x86\x48\x86\xF7\x0D"_ba},
        {u"ekler.rar"_s, u"application/octet-stream"_s, "Rar!\x1A\x07\0"_ba},
        {u"ekler.7z"_s, u"application/octet-stream"_s, "7z\xBC\xAF\x27\x1C\0\x04"_ba},
        {u"ses.mp3"_s, u"audio/mpeg"_s, "ID3\x03\0\0\0\0\0\x21"_ba},
        {u"durusma.mp4"_s, u"video/mp4"_s, "\0\0\0\x18 ftypmp42"_ba},
        {u"not.txt"_s, u"text/plain"_s, "Bilirkişiye teslim edildi.", false},
        {u"tutanak.txt"_s, u"text/plain"_s, "Sistem bakımda. Saatlik sorgu limiti doldu, oturum sona erdi.",
         false},
        {u"hesap.csv"_s, u"application/octet-stream"_s, "tarih;tutar\r\n1.2.2026;5\r\n", false},
        {u"fatura.xml"_s, u"application/xml"_s, "<?xml version=\"1.0\"?><Invoice><ID>1</ID></Invoice>",
         false},
        {u"dokum.html"_s, u"text/html"_s,
         "<html><body><table><tr><td>Not: 4,00</td></tr></table></body></html>", false},
        {u"yazi.html"_s, u"text/html"_s,
         "<html><a href='https://baro.test/giris'>Guvenlik kodunuz degisti: 8841</a></html>", false},
        {u"ileti.eml"_s, u"message/rfc822"_s, "From: a@ornek.test\r\nSubject: Ihtar\r\n\r\nSayin ilgili",
         false},
    };
}

} // namespace kovenar::deneme
