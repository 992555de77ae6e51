/*
 * Shows a sheet that names the client asking to connect and offers refusal as the only answer.
 * Whatever ends in reject() first sends that refusal to the model, and the sheet closes only when
 * the model returns no error.
 */
#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

namespace {

// Without the notice that the law asks for there is nothing to approve here: only refusing is offered.
class YalinOnaySayfasi : public SayfaPenceresi
{
public:
    YalinOnaySayfasi(const ArayuzOrtami& ortam, const McpOnayIstegi& istek, QWidget* ust)
        : SayfaPenceresi(ust, 460)
        , model_(ortam.model)
        , istek_(istek)
        , hata_(satirHatasi({}))
    {
        const QString soru = istek.istemciAd + u" hesabınıza bağlanmak istiyor"_s;
        setAccessibleName(soru);
        icerikAyarla(dikey(14, {baslik(soru, Yazi::sayfacikBasligi), hata_,
                                yatay(8, {esnek(), birincilDugme(u"Reddet"_s, [this] { reject(); })})}));
    }

    void reject() override
    {
        // While a refusal is still under way, another press starts nothing, so two answers never
        // run side by side.
        if (kapsam_.bos())
            kapsam_.baslat(reddet());
    }

private:
    Gorev<void> reddet()
    {
        // A returned message means failure: it is shown and the sheet stays open for another try.
        // QDialog::reject() is named in full because a plain reject() would come back to the
        // override.
        if (const auto ileti = co_await model_.mcpOnayiniYanitla(istek_, false))
            hata_->ayarla(*ileti);
        else
            QDialog::reject();
    }

    UygulamaModeli& model_;
    McpOnayIstegi istek_;
    SatirIletisi* hata_;
    GorevKapsami kapsam_;
};

} // namespace

SayfaPenceresi* mcpOnaySayfasi(const ArayuzOrtami& ortam, const McpOnayIstegi& istek, QWidget* ust)
{
    return new YalinOnaySayfasi(ortam, istek, ust);
}

} // namespace kovenar::arayuz
