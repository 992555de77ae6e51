#pragma once

#include <QObject>

#include <type_traits>

namespace kovenar::arayuz {

// What every page's model has in common: one signal for whatever changed.
class DegisenModel : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

Q_SIGNALS:
    void degisti();

protected:
    // Only a real change is announced.
    template <class T>
    void ata(T& alan, std::type_identity_t<T> deger)
    {
        if (alan == deger)
            return;
        alan = std::move(deger);
        Q_EMIT degisti();
    }
};

// A page's model whose whole state is one record.
template <class D>
class DurumluModel : public DegisenModel
{
public:
    using Durum = D;

    const D& durum() const { return durum_; }

    template <class F>
    void degistir(F islem)
    {
        D yeni = durum_;
        islem(yeni);
        if (yeni == durum_)
            return;
        durum_ = std::move(yeni);
        Q_EMIT degisti();
    }
    template <class T>
    void ata(T D::*alan, std::type_identity_t<T> deger)
    {
        degistir([&](D& d) { d.*alan = std::move(deger); });
    }

private:
    D durum_;
};

} // namespace kovenar::arayuz
