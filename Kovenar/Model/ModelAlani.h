#pragma once

#include "Kovenar/Model/DurumluModel.h"

#include <QLineEdit>

namespace kovenar::arayuz {

// Keeps a field and a text of the model the same. `yer` gives that text in a state of the model.
template <class D, class F>
QLineEdit* modeleBagla(QLineEdit* alan, DurumluModel<D>& model, F yer)
{
    const auto goster = [alan, &model, yer] {
        if (const QString& yazi = yer(model.durum()); yazi != alan->text())
            alan->setText(yazi);
    };
    goster();
    QObject::connect(&model, &DegisenModel::degisti, alan, goster);
    // Not the signal's text: a limit may have cut it since.
    QObject::connect(alan, &QLineEdit::textChanged, &model,
                     [alan, &model, yer] { model.degistir([&](D& d) { yer(d) = alan->text(); }); });
    return alan;
}

template <class D>
QLineEdit* modeleBagla(QLineEdit* alan, DurumluModel<D>& model, QString D::*uye)
{
    return modeleBagla(alan, model, [uye](auto& d) -> auto& { return d.*uye; });
}

} // namespace kovenar::arayuz
