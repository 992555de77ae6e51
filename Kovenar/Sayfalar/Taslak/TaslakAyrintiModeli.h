#pragma once

#include "Kovenar/Model/DurumluModel.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar {
class SaatPortu;
}

namespace kovenar::arayuz {

class PanelServisleri;

struct TaslakAyrintiDurumu
{
    std::optional<Taslak> taslak;
    // False while it is the list's copy, which may lack the text.
    bool tam = false;
    // What is shown is what the server's digest stands for.
    bool ozetUyumlu = false;
    // The server has another text than the one that is shown.
    bool eskidi = false;
    // The text changed while it was being read.
    bool degisti = false;
    std::optional<SorumlulukBeyani> beyan = {};
    QList<KanitSatiri> kanit = {};
    std::optional<QString> hata = {};

    bool operator==(const TaslakAyrintiDurumu&) const = default;
};

// One draft with its declaration and its evidence.
class TaslakAyrintiModeli : public DurumluModel<TaslakAyrintiDurumu>
{
public:
    TaslakAyrintiModeli(PanelServisleri& servisler, const SaatPortu& saat, QString id,
                        std::optional<Taslak> taslak);

    PanelServisleri& servisler;
    const QString id;

    // Sending for more than ten minutes.
    bool gonderimTakildi() const;

    // Never fails. False: the draft is not the server's latest.
    Gorev<bool> yukle();
    // A newer version, as the server answered it.
    void yeniTaslak(const Taslak& taslak);
    // The list's copy, when what is shown is to stay.
    void yenisiVar(const Taslak& taslak);
    // She has read its text, title and type elsewhere, and nothing else of it.
    void metniOkundu(const Taslak& taslak);

private:
    Gorev<void> oku();
    void benimse(Durum& d, const Taslak& taslak);

    const SaatPortu& saat_;
    // What she has seen of it; absent until it was shown.
    std::optional<Taslak> okunan_;
    GorevKutusu yukleme_;
};

} // namespace kovenar::arayuz
