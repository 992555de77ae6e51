#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

#include <map>

namespace kovenar::uyap {

class SayfaMotoru;

// The requests that run inside a page: hands them to the page's script in pieces and puts the pieces of
// the answers together.
class SayfaIstekleri
{
public:
    SayfaIstekleri(SayfaMotoru& motor, std::shared_ptr<SaatPortu> saat)
        : motor_(motor)
        , saat_(std::move(saat))
    {}

    Gorev<SayfaYaniti> yap(SayfaIstegi istek);
    Gorev<void> hazirBekle(qint64 sinirMs);
    bool hazir() const { return hazir_; }

    // A document is on its way, and its script with it.
    void yuklemeBasladi() { hazir_ = false; }
    void betikHazir();
    void yanitGeldi(int no, const QString& parca, bool son);
    void kapat();

private:
    struct Suren
    {
        Bekleyis<SayfaYaniti> yanit;
        // The body in Base64, as it came.
        QList<QByteArray> parcalar;
        qsizetype boy = 0;
    };
    class Kayit;

    Gorev<void> gonder(int no, QString metin);
    Gorev<void> sessizligiBekle(int no, qint64 sinirMs);

    SayfaMotoru& motor_;
    std::shared_ptr<SaatPortu> saat_;
    std::map<int, Suren> surenler_;
    std::vector<Bekleyis<void>> hazirBekleyenler_;
    int sonNo_ = 0;
    bool hazir_ = false;
    bool kapali_ = false;
};

} // namespace kovenar::uyap
