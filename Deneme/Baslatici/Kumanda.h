#pragma once

#include <QByteArray>

#include <functional>
#include <vector>

namespace kovenar::deneme {

// What whoever tries the program can do to its world by typing on the terminal.
class Kumanda
{
public:
    // The action returns what to tell.
    void ekle(QByteArray ad, QByteArray aciklama, std::function<QByteArray()> eylem);
    void tanit() const;
    // False when the line is no command.
    bool isle(const QByteArray& satir) const;

private:
    struct Komut
    {
        QByteArray ad;
        QByteArray aciklama;
        std::function<QByteArray()> eylem;
    };

    std::vector<Komut> komutlar_;
};

} // namespace kovenar::deneme
