/*
 * Gives default bodies to the sharing calls that an implementation may leave out. The count of
 * pending grants is 0; the others return a task that fails with "NOT_IMPLEMENTED" and 501.
 */
#include "KovenarAlan/Hesap/BaglantiPortu.h"

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar {

namespace {

template <class T>
Gorev<T> sunulmaz()
{
    throw KovenarHatasi(u"NOT_IMPLEMENTED"_s, u"Bu işlem burada kullanılamıyor."_s, 501);
    // Never reached, but it makes the function a coroutine, so the error arrives through the task.
    co_return T();
}

} // namespace

Gorev<int> BaglantiPortu::ortakBekleyenYetkiSayisi()
{
    co_return 0;
}

Gorev<void> BaglantiPortu::ortakYetkiKabul(QString)
{
    return sunulmaz<void>();
}

Gorev<void> BaglantiPortu::ortakYetkiBirak(QString)
{
    return sunulmaz<void>();
}

Gorev<bool> BaglantiPortu::ortakYetkiUzak(QString, bool, bool, bool)
{
    return sunulmaz<bool>();
}

Gorev<void> BaglantiPortu::ortakIstasyonBulut(QString, QString, bool)
{
    return sunulmaz<void>();
}

Gorev<BaglantiPortu::UzakYanit> BaglantiPortu::ortakUzak(QString, QString, std::optional<QByteArray>, double)
{
    return sunulmaz<UzakYanit>();
}

} // namespace kovenar
