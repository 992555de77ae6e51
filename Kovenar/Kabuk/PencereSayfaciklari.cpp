/*
 * Keeps the prompts over the window in step with the requests in the model, with one slot for each
 * kind. denetle() compares the key of the current request with the key its sheet was opened for,
 * removes a sheet that is over and opens one that is due. When the user closes a sheet,
 * kullaniciKapatti() clears the request in the model and checks again.
 */
#include "Kovenar/Kabuk/PencereSayfaciklari.h"

#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Asistan/McpOnaySayfasi.h"
#include "Kovenar/Sayfalar/Kart/PinSayfasi.h"

namespace kovenar::arayuz {

namespace {

class UyariSayfasi : public SayfaPenceresi
{
public:
    UyariSayfasi(const QString& ileti, QWidget* ust)
        : SayfaPenceresi(ust, 420)
    {
        const QString baslikMetni = u"İşlem tamamlanamadı"_s;
        // Screen readers leave out short lines of a dialog, and what its name holds.
        setAccessibleName(baslikMetni + u": "_s + ileti);
        icerikAyarla(dikey(0, {baslik(baslikMetni, Yazi::bolmeBasligi), bosluk(8),
                               aciklama(ileti, Yazi::govde)->secilebilir(), bosluk(24),
                               yatay(0, {esnek(), birincilDugme(u"Tamam"_s, [this] { accept(); })})}));
    }
};

} // namespace

PencereSayfaciklari::PencereSayfaciklari(const ArayuzOrtami& ortam, AnaPencere* pencere)
    : QObject(pencere)
    , ortam_(ortam)
    , pencere_(pencere)
{
    connect(&ortam.model, &UygulamaModeli::degisti, this, &PencereSayfaciklari::denetle);
}

std::optional<QString> PencereSayfaciklari::istenen(Tur tur) const
{
    const auto& model = ortam_.model;
    // The message is its own key, so the same text reported twice counts as one failure.
    if (tur == hata)
        return *model.hataIletisi;
    if (tur == pin)
        return *model.pinIstegi ? std::optional((*model.pinIstegi)->id.toString()) : std::nullopt;
    return *model.mcpOnayi ? std::optional((*model.mcpOnayi)->id) : std::nullopt;
}

// Call it only after istenen() has given a key for this kind: the request is dereferenced
// unchecked.
SayfaPenceresi* PencereSayfaciklari::olustur(Tur tur, QWidget* ust) const
{
    const auto& model = ortam_.model;
    if (tur == hata)
        return new UyariSayfasi(**model.hataIletisi, ust);
    if (tur == pin)
        return new PinSayfasi(ortam_, **model.pinIstegi, ust);
    return new McpOnaySayfasi(ortam_, **model.mcpOnayi, ust);
}

void PencereSayfaciklari::denetle()
{
    // Set once an earlier kind has a sheet. A failure waits while the PIN is asked for, but a PIN
    // request still opens when a failure is already showing.
    bool ustAcik = false;
    for (int sira = 0; sira < turSayisi; ++sira) {
        const auto tur = Tur(sira);
        Yuva& yuva = yuvalar_[size_t(sira)];
        const auto anahtar = istenen(tur);
        // A failure stays until the user has read it or has gone; the next one follows.
        if (yuva.sayfa && anahtar != yuva.anahtar && (tur != hata || !anahtar))
            kaldir(yuva);
        QWidget* ust = tur == pin ? pencere_->soruPenceresi() : pencere_;
        if (!yuva.sayfa && anahtar && !ustAcik && ust->isVisible()) {
            yuva = {*anahtar, olustur(tur, ust)};
            // The lambda holds its own copy of the key, since kaldir() empties the one in the
            // slot.
            connect(yuva.sayfa, &QDialog::finished, this,
                    [this, tur, anahtar] { kullaniciKapatti(tur, *anahtar); });
            yuva.sayfa->open();
        }
        ustAcik = ustAcik || yuva.sayfa;
    }
}

void PencereSayfaciklari::kullaniciKapatti(Tur tur, const QString& anahtar)
{
    kaldir(yuvalar_[tur]);
    // A newer request must not end with the sheet of the older one.
    if (istenen(tur) == anahtar) {
        if (tur == pin)
            ortam_.model.pinIsteginiKapat(false);
        else if (tur == hata)
            ortam_.model.hataIletisi.ata(std::nullopt);
        else
            ortam_.model.mcpOnayi.ata(std::nullopt);
    }
    // A newer request was left in the model above, so nothing there need change; this call is what
    // opens its sheet, or that of the next kind.
    denetle();
}

void PencereSayfaciklari::kaldir(Yuva& yuva)
{
    if (!yuva.sayfa)
        return;
    // Not reject(): that would count as the user's refusal.
    yuva.sayfa->disconnect(this);
    yuva.sayfa->hide();
    // This can run inside the sheet's own finished signal, so it must not be deleted at once. The
    // slot is free immediately all the same.
    yuva.sayfa->deleteLater();
    yuva = {};
}

} // namespace kovenar::arayuz
