#pragma once

// moc cannot read the standard headers before one of Qt's.
#ifndef Q_MOC_RUN
#include "KovenarTemel/Gorev/GorevKapsami.h"
#endif

#include <QHash>
#include <QObject>

class Hunspell;

namespace kovenar::arayuz {

class KullaniciTercihleri;

// Turkish spelling, with the distribution's dictionary. Until that is read, and without it, nothing is wrong.
class YazimDenetimi : public QObject
{
    Q_OBJECT
public:
    struct Yer
    {
        int bas = 0;
        int boy = 0;
        bool operator==(const Yer&) const = default;
    };

    YazimDenetimi();
    // One for all open editors; the dictionary's memory goes with the last of them.
    static std::shared_ptr<YazimDenetimi> paylasilan();

    bool hazirMi() const { return sozluk_ != nullptr; }
    QList<Yer> yanlislar(const QString& metin);
    // The likeliest first.
    QStringList oneriler(const QString& sozcuk) const;
    // Right from now on, with its endings after an apostrophe.
    void ogren(const QString& sozcuk);
    // Where her own words are kept.
    void tercihlerAyarla(KullaniciTercihleri& tercihler) { tercihler_ = &tercihler; }
    inline static const QString sozcuklerAnahtari = QStringLiteral("editor.sozcukler");

Q_SIGNALS:
    // The answers are others from now on.
    void hazirlandi();

private:
    Gorev<void> yukle();
    bool dogruMu(const QString& sozcuk);

    std::shared_ptr<Hunspell> sozluk_;
    KullaniciTercihleri* tercihler_ = nullptr;
    QHash<QString, bool> bilinenler_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::arayuz
