#pragma once

#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Model/DurumluModel.h"

namespace kovenar::arayuz {

// The ".udf" files that were last opened or saved, newest first, and the folder last used for them.
class YerelUdfBelgeleri : public DegisenModel
{
    Q_OBJECT
public:
    explicit YerelUdfBelgeleri(KullaniciTercihleri& tercihler, QObject* ust = nullptr);
    // The program's one list, read when it is first asked for.
    static YerelUdfBelgeleri& paylasilan(const ArayuzOrtami& ortam);

    const QStringList& sonlar() const { return sonlar_; }
    void ekle(const QString& yol);
    void kaldir(const QString& yol);
    // Whose the list is from now on.
    void sahipAyarla(const QString& kullaniciId) { sahip_ = kullaniciId; }
    // Puts its owner's list away, sealed, with the files whose windows close now. It comes back with the
    // account; the answer is what was open then, until that is told to be open again.
    void birak(const ArayuzOrtami& ortam, const QStringList& aciklar);
    Gorev<std::optional<QStringList>> geriGetir(ArayuzOrtami ortam);
    void geriGeldi(const ArayuzOrtami& ortam);

    // Empty when none is known.
    QString sonKlasor() const;
    void sonKlasoruKaydet(const QString& klasor);

    // For a document that is being opened: its disk may take its time.
    void baslat(Gorev<void> gorev) { kapsam_.baslat(std::move(gorev)); }

private:
    Gorev<void> silinenleriCikar();
    QStringList haric(const QString& yol) const;
    void kaydet(const QStringList& yeni);

    KullaniciTercihleri& tercihler_;
    QStringList sonlar_;
    QString sahip_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
