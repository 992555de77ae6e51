#pragma once

#include "Kovenar/Sayfalar/Taslak/TaslakAcici.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QWidget>

class QBoxLayout;

namespace kovenar::arayuz {

struct ArayuzOrtami;
class Bolge;
class GonderimBolumu;
class UygulamaModeli;

// One draft in full, with the step that its state allows next.
class TaslakAyrintiBolmesi : public QWidget
{
    Q_OBJECT
public:
    // `bilinen`: the list's copy, shown until the server has answered.
    TaslakAyrintiBolmesi(const ArayuzOrtami& ortam, const QString& id, std::optional<Taslak> bilinen,
                         TaslakAcici editordeAc, TaslakBildirimi degisti);

    const QString& id() const { return model_.id; }
    void yenile();
    // Reads the draft again when the list knows a later version, but never takes away what is being approved.
    void listedeki(const Taslak& taslak);
    void metniOkundu(const Taslak& taslak) { model_.metniOkundu(taslak); }

private:
    enum class Adim { yok, onay, beyansiz, belirsiz, suruyor };

    void goster();
    void bolumleriKur();
    void metniGoster(const QString& metin);
    void adimiGoster();
    Adim adim() const;
    QLayout* ozetSatirlari();
    Gorev<void> takilirsaGoster();
    Gorev<void> editordeAc();

    UygulamaModeli& uygulama_;
    SaatPortu& saat_;
    TaslakAyrintiModeli model_;
    const TaslakAcici editordeAc_;
    const TaslakBildirimi degisti_;
    QBoxLayout* sutun_;
    Bolge* ust_;
    // These come with the whole draft.
    Bolge* metin_ = nullptr;
    Bolge* ozet_ = nullptr;
    GonderimBolumu* gonderim_ = nullptr;
    Bolge* adim_ = nullptr;
    Bolge* alt_ = nullptr;
    std::optional<QString> gosterilenMetin_;
    std::optional<Adim> gosterilenAdim_;
    GorevKutusu takilma_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
