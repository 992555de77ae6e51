#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QWidget>

#include <memory>

namespace kovenar::arayuz {

class UdfMetni;
class UdfSayfaKabi;

// A document on its page, to be read and copied from. It scrolls by itself.
class UdfSayfaGorunumu : public QWidget
{
    Q_OBJECT
public:
    explicit UdfSayfaGorunumu(const uyap::UdfBelge& belge);
    ~UdfSayfaGorunumu() override;

    const uyap::UdfBelge& belge() const { return belge_; }
    // As large as on paper, where there is room.
    void gercekBoyaSigdir();

private:
    const uyap::UdfBelge belge_;
    std::unique_ptr<UdfMetni> metin_;
    std::unique_ptr<UdfSayfaKabi> kap_;
};

} // namespace kovenar::arayuz
