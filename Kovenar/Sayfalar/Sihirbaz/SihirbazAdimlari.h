#pragma once

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Model/ArayuzOrtami.h"

namespace kovenar::arayuz {

// The frame of a step: title, description, content, and below it the way past the step and its main action.
class SihirbazAdimDuzeni : public QWidget
{
    Q_OBJECT
protected:
    struct Basliklar
    {
        QString baslik, aciklama;
        bool atlanabilir = true;
    };

    SihirbazAdimDuzeni(const ArayuzOrtami& ortam, SihirbazAdimi adim, const Basliklar& basliklar);

    // Shows the present state. The first call comes from the step's constructor.
    virtual void goster() = 0;
    // Is what the step is for done? When that comes true on the screen, the wizard goes on by itself.
    virtual bool tamam() const = 0;

    void basla();
    void icerikGoster(const Oge& icerik);
    void eylemGoster(const Oge& eylem);
    QWidget* devamDugmesi();

    const ArayuzOrtami ortam_;
    UygulamaModeli& model_;

private:
    void degisti();

    SihirbazAdimi adim_;
    bool tamamdi_ = false;
    Bolge* icerik_ = new Bolge;
    Bolge* eylem_ = new Bolge;
};

// Sign in, sign up, choose the kind of account.
class GirisAdimi : public SihirbazAdimDuzeni
{
    Q_OBJECT
public:
    explicit GirisAdimi(const ArayuzOrtami& ortam);

private:
    enum class Icerik { giris, tur, tamam };

    void goster() override;
    bool tamam() const override;
    Icerik icerik() const;

    std::optional<Icerik> gosterilen_;
};

// Connect the lawyer portal with the card.
class UyapAdimi : public SihirbazAdimDuzeni
{
    Q_OBJECT
public:
    explicit UyapAdimi(const ArayuzOrtami& ortam);

private:
    void goster() override;
    bool tamam() const override;
    QWidget* kartSatiri(bool kartTakili) const;
};

// Connect the citizen's portal.
class VatandasAdimi : public SihirbazAdimDuzeni
{
    Q_OBJECT
public:
    explicit VatandasAdimi(const ArayuzOrtami& ortam);

private:
    void goster() override;
    bool tamam() const override;
};

// Connect an assistant. There are several, so the wizard waits for the user.
class YapayZekaAdimi : public SihirbazAdimDuzeni
{
    Q_OBJECT
public:
    explicit YapayZekaAdimi(const ArayuzOrtami& ortam);

private:
    void goster() override {}
    bool tamam() const override { return false; }
};

// What is connected, and whether the program starts with the session.
class HazirAdimi : public SihirbazAdimDuzeni
{
    Q_OBJECT
public:
    explicit HazirAdimi(const ArayuzOrtami& ortam);

private:
    void goster() override;
    bool tamam() const override { return false; }
    QWidget* durumOzeti() const;
    void kullanmayaBasla();

    bool oturumAcilisinda_ = true;
};

QWidget* sihirbazAdimiOlustur(const ArayuzOrtami& ortam, SihirbazAdimi adim);

} // namespace kovenar::arayuz
