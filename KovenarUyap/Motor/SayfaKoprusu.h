#pragma once

#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

#include <QObject>

namespace kovenar::uyap {

// What the request script sees of the program. Only the page's isolated world can reach it.
class SayfaKoprusu final : public QObject
{
    Q_OBJECT

public:
    explicit SayfaKoprusu(SayfaMotoruDinleyicisi& dinleyici)
        : dinleyici_(&dinleyici)
    {}
    void kes() { dinleyici_ = nullptr; }

    Q_SIGNAL void istek(int no, const QString& parca, bool son);

    Q_SLOT void hazir(const QString& adres);
    Q_SLOT void yanit(int no, const QString& parca, bool son);
    Q_SLOT void yakala(const QString& metin);

private:
    SayfaMotoruDinleyicisi* dinleyici_;
};

} // namespace kovenar::uyap
