#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

UdfSayfaGorunumu::UdfSayfaGorunumu(const uyap::UdfBelge& belge)
    : belge_(belge)
    , metin_(std::make_unique<UdfMetni>())
    , uyari_(notKutusu(NotKutusu::Tur::uyari, UdfMetni::yalinUyarisi))
{
    auto* alan = new UdfMetinAlani(*metin_);
    alan->setReadOnly(true);
    kap_ = std::make_unique<UdfSayfaKabi>(alan, 24);
    setLayout(dikey(0, {uyari_, pay(zemin(ikincilZeminRengi, dikey(0, {pay(kap_.get())})))}));
    yukle();
}

UdfSayfaGorunumu::~UdfSayfaGorunumu() = default;

void UdfSayfaGorunumu::gercekBoyaSigdir()
{
    kap_->gercekBoyaSigdir();
}

void UdfSayfaGorunumu::belgeAyarla(const uyap::UdfBelge& belge)
{
    if (belge == belge_)
        return;
    belge_ = belge;
    yukle();
}

void UdfSayfaGorunumu::yukle()
{
    metin_->yukle(belge_.bloklar, belge_.sayfa);
    kap_->alan()->moveCursor(QTextCursor::Start);
    kap_->sayfaAyarla(belge_);
    uyari_->setVisible(metin_->yalinMi());
}

} // namespace kovenar::arayuz
