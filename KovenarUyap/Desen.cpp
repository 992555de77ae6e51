#include "KovenarUyap/Desen.h"

namespace kovenar::uyap {

namespace {

// To the matcher "İ" and "ı" are letters that have no other case.
QString tekI(QString metin)
{
    return metin.replace(u'İ', u'i').replace(u'ı', u'i');
}

} // namespace

bool Desen::bulur(const QString& metin) const
{
    return ifade_.match(tekI(metin)).hasMatch();
}

Desen::Desen(const QString& metin)
    : ifade_(tekI(metin),
             QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption)
{
    Q_ASSERT_X(ifade_.isValid(), "Desen", qPrintable(ifade_.errorString()));
    ifade_.optimize();
}

} // namespace kovenar::uyap
