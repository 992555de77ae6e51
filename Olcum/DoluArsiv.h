#pragma once

#include "KovenarHizmetler/Arsiv/YerelArsivHizmeti.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QEventLoop>

namespace kovenar::olcum {

// Sleeps while it waits, as the program does.
template <class T>
T bekle(Gorev<T> gorev)
{
    QEventLoop dongu;
    std::optional<T> sonuc;
    GorevKapsami kapsam;
    kapsam.baslat([](Gorev<T> g, std::optional<T>& s, QEventLoop& d) -> Gorev<void> {
        s.emplace(co_await std::move(g));
        d.quit();
    }(std::move(gorev), sonuc, dongu));
    if (!sonuc)
        dongu.exec();
    return *std::move(sonuc);
}

// A case's document list as the portal gives it.
JSONDegeri evrakListesi(int adet);

// Connects a lawyer and stores so many documents for her, twenty to a case. The key is the archive's.
void arsiviDoldur(hizmet::YerelArsivHizmeti& servis, const QByteArray& anahtar, qint64 evrak);

} // namespace kovenar::olcum
