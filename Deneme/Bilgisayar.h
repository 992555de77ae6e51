#pragma once

#include <QMap>
#include <QProcess>

namespace kovenar::deneme {

// One computer of the trial world: a program with an environment of its own, which ends with this process.
class Bilgisayar : public QProcess
{
public:
    Bilgisayar(const QMap<QString, QString>& ortam, const QString& program,
               const QStringList& argumanlar = {});
    ~Bilgisayar() override;
};

} // namespace kovenar::deneme
