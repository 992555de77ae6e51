#include "KovenarUyap/Desen.h"

namespace kovenar::uyap {

Desen::Desen(const QString& metin)
    : ifade_(metin,
             QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption)
{
    Q_ASSERT_X(ifade_.isValid(), "Desen", qPrintable(ifade_.errorString()));
    ifade_.optimize();
}

} // namespace kovenar::uyap
