/*
 * Shows its own copy of a document read-only on a page, below a warning if the text had to be
 * loaded plain.
 */
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaKabi.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

UdfSayfaGorunumu::UdfSayfaGorunumu(const uyap::UdfBelge& belge)
    : belge_(belge)
    , metin_(std::make_unique<UdfMetni>())
{
    auto* alan = new UdfMetinAlani(*metin_);
    alan->setReadOnly(true);
    kap_ = std::make_unique<UdfSayfaKabi>(alan, 24);
    metin_->yukle(belge_.bloklar, belge_.sayfa);
    alan->moveCursor(QTextCursor::Start);
    // Needs the loaded text, as the field's wrap width comes from it.
    kap_->sayfaAyarla(belge_);
    setLayout(
        dikey(0, {metin_->yalinMi() ? notKutusu(NotKutusu::Tur::uyari, UdfMetni::yalinUyarisi) : nullptr,
                  pay(zemin(ikincilZeminRengi, dikey(0, {pay(kap_.get())})))}));
}

// Here both held types are complete, which their deletion requires.
UdfSayfaGorunumu::~UdfSayfaGorunumu() = default;

void UdfSayfaGorunumu::gercekBoyaSigdir()
{
    kap_->gercekBoyaSigdir();
}

} // namespace kovenar::arayuz
