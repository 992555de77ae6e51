// A reader of our own. Qt's refuses bare scalars, and most of the time goes not into scanning but into making
// the texts and sorted objects, which this one shares between the rows of a list.
#include "KovenarAlan/Json/JSONDegeri.h"

#include "KovenarTemel/Metin/GecerliMetin.h"

#include <QStringDecoder>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <deque>
#include <unordered_map>
#include <vector>

namespace kovenar {

namespace {

constexpr int enFazlaDerinlik = 512;

[[noreturn]] void hata(const char* sebep)
{
    throw JSONOkumaHatasi(sebep);
}

// Makes texts from what stands between two quotes.
class MetinDeposu
{
public:
    // `toplam`: the length of the whole JSON text. A short one needs little room.
    explicit MetinDeposu(qsizetype toplam)
        : yuvalar_(toplam > 16'000 ? 1024 : 16)
    {}

    // Escaped texts, texts over 200 bytes and empty ones go round the cache; the rest look in the
    // one slot their hash names. The view must stay valid as long as this store, since a slot
    // keeps it.
    QString metin(QByteArrayView ham, bool kacisli)
    {
        if (kacisli)
            return kacislariCoz(ham);
        if (ham.size() > enUzunOrtak)
            return cozucu_.decode(ham);
        if (ham.isEmpty())
            return u""_s;
        Yuva& yuva = yuvalar_[ozet(ham) & (yuvalar_.size() - 1)];
        // Different texts can fall on one slot, so the bytes are compared in full; on a miss the
        // newcomer replaces what was there.
        if (yuva.ham != ham)
            yuva = {ham, cozucu_.decode(ham)};
        return yuva.metin;
    }

    // Whether any of them was no UTF-8.
    bool bozuk() const { return cozucu_.hasError(); }

private:
    static constexpr qsizetype enUzunOrtak = 200;

    // Most texts of a list stand in it many times: the last ones are kept for the next.
    struct Yuva
    {
        // Points into the JSON text. Empty in an unused slot, which matches nothing because metin
        // answers empty texts earlier.
        QByteArrayView ham;
        QString metin;
    };
    // Looks only at the length and both ends: the first and last 8 bytes, or 2 for texts of 2 to 7
    // bytes; the two parts may overlap. The shift leaves 10 bits, 0 to 1023, enough for the larger
    // table.
    static size_t ozet(QByteArrayView ham)
    {
        const auto parca = [ham]<class T>(T) {
            T bas, son;
            std::memcpy(&bas, ham.data(), sizeof(T));
            std::memcpy(&son, ham.data() + ham.size() - sizeof(T), sizeof(T));
            return quint64(bas) ^ (quint64(son) << 7);
        };
        const quint64 toplam = ham.size() >= 8   ? parca(quint64())
                               : ham.size() >= 2 ? parca(quint16())
                                                 : quint8(ham[0]);
        return ((toplam ^ quint64(ham.size())) * 0x9E3779B97F4A7C15u) >> 54;
    }

    QString kacislariCoz(QByteArrayView ham)
    {
        QString metin;
        metin.reserve(ham.size());
        for (qsizetype i = 0; i < ham.size();) {
            const qsizetype ters = ham.indexOf('\\', i);
            // Cutting at a backslash never splits a character, as no byte of a multibyte UTF-8
            // sequence has that value.
            metin += cozucu_.decode(ham.sliced(i, (ters < 0 ? ham.size() : ters) - i));
            if (ters < 0)
                break;
            i = ters + 2;
            // There is a byte after the backslash: tirnakIci skips one with each backslash and
            // refuses a text that ends there.
            switch (ham[ters + 1]) {
            case '"':
            case '\\':
            case '/':
                metin += QLatin1Char(ham[ters + 1]);
                break;
            case 'b':
                metin += u'\b';
                break;
            case 'f':
                metin += u'\f';
                break;
            case 'n':
                metin += u'\n';
                break;
            case 'r':
                metin += u'\r';
                break;
            case 't':
                metin += u'\t';
                break;
            case 'u':
                metin += birim(ham.sliced(i)), i += 4;
                break;
            default:
                hata("JSON metninde bilinmeyen kaçış");
            }
        }
        return gecerliMetin(std::move(metin));
    }

    static QChar birim(QByteArrayView ham)
    {
        quint16 kod = 0;
        if (ham.size() < 4 || std::from_chars(ham.data(), ham.data() + 4, kod, 16).ptr != ham.data() + 4)
            hata("JSON metninde eksik \\u kaçışı");
        return QChar(kod);
    }

    // Stateless, so a sequence cut off in one text does not carry over into the next; the BOM flag
    // keeps a leading U+FEFF as part of a text.
    QStringDecoder cozucu_{QStringConverter::Utf8,
                           QStringConverter::Flag::ConvertInitialBom | QStringConverter::Flag::Stateless};
    std::vector<Yuva> yuvalar_;
};

// The keys of one object, in the order of the text: a path from the root. Objects with the same keys in the
// same order end at the same node and share its sorted list.
struct Dugum
{
    const Dugum* ust = nullptr;
    QByteArrayView anahtar = {};
    bool kacisli = false;
    Dugum* sonraki = nullptr; // the key that followed last time, nearly always the right guess
    // Filled by hazirla when the first object ends here, then shared by the later ones.
    JSONDegeri sirali = {};
    std::vector<quint32> yerler = {}; // where in the text each sorted key stood
};

struct Gecis
{
    const Dugum* dugum;
    QByteArrayView anahtar;
    bool operator==(const Gecis&) const = default;
};

struct GecisOzeti
{
    size_t operator()(const Gecis& g) const
    {
        return qHashMulti(QHashSeed::globalSeed(), g.dugum, g.anahtar);
    }
};

class AnahtarAgaci
{
public:
    Dugum* kok() { return &kok_; }

    // The text behind `anahtar` must live as long as the tree.
    Dugum* ilerle(Dugum* dugum, QByteArrayView anahtar, bool kacisli)
    {
        Dugum*& hedef = gecisler_[{dugum, anahtar}];
        // The deque does not move its elements when it grows at the end, so pointers to nodes stay
        // valid.
        if (!hedef)
            hedef = &dugumler_.emplace_back(Dugum{dugum, anahtar, kacisli});
        return dugum->sonraki = hedef;
    }

    // Fills the node's sorted keys and the places their values had in the text. Keys b, a, b sort
    // to places 1, 0, 2; the first b is dropped, leaving keys a, b and places 1, 2. The node's
    // places must be empty before, since the new ones are appended.
    static void hazirla(Dugum* dugum, size_t adet, MetinDeposu& depo)
    {
        QList<QString> metinler;
        metinler.resize(qsizetype(adet));
        const Dugum* gecerli = dugum;
        for (size_t i = adet; i-- > 0; gecerli = gecerli->ust)
            metinler[qsizetype(i)] = depo.metin(gecerli->anahtar, gecerli->kacisli);
        std::vector<quint32> yerler(adet);
        for (size_t i = 0; i < adet; ++i)
            yerler[i] = quint32(i);
        // Stable, so equal keys keep the order of the text and the last of them is the latest.
        std::stable_sort(yerler.begin(), yerler.end(),
                         [&](quint32 a, quint32 b) { return metinler.at(a) < metinler.at(b); });
        JSONDegeri::Dizi sirali;
        for (size_t i = 0; i < adet; ++i) {
            // Of a repeated key the last one counts.
            if (i + 1 < adet && metinler.at(yerler[i]) == metinler.at(yerler[i + 1]))
                continue;
            sirali.append(metinler.at(yerler[i]));
            dugum->yerler.push_back(yerler[i]);
        }
        dugum->sirali = std::move(sirali);
    }

private:
    Dugum kok_;
    std::deque<Dugum> dugumler_;
    std::unordered_map<Gecis, Dugum*, GecisOzeti> gecisler_;
};

} // namespace

// Values wait on one stack until their list or object is complete.
class JSONKurucu
{
public:
    explicit JSONKurucu(QByteArrayView metin)
        : yer_(metin.begin())
        , son_(metin.end())
        , metinler_(metin.size())
    {}

    JSONDegeri oku()
    {
        deger(0);
        // A NUL byte in the text also gives '\0', so only the position proves the end.
        if (boslukSonrasi() != '\0' || yer_ != son_)
            hata("JSON değerinden sonra fazlalık var");
        if (metinler_.bozuk())
            hata("JSON metni UTF-8 değil");
        return std::move(yigin_.back());
    }

private:
    // The next character that is no white space; 0 at the end.
    char boslukSonrasi()
    {
        while (yer_ != son_ && (*yer_ == ' ' || *yer_ == '\n' || *yer_ == '\r' || *yer_ == '\t'))
            ++yer_;
        return yer_ == son_ ? '\0' : *yer_;
    }

    bool al(char c)
    {
        const bool uyar = boslukSonrasi() == c && yer_ != son_;
        yer_ += uyar;
        return uyar;
    }

    void deger(int derinlik)
    {
        // Checked before going deeper, which bounds the recursion; the outermost value has depth
        // 0.
        if (derinlik > enFazlaDerinlik)
            hata("JSON çok derin");
        switch (boslukSonrasi()) {
        case '"': {
            bool kacisli = false;
            const QByteArrayView ham = tirnakIci(kacisli);
            yigin_.emplace_back(metinler_.metin(ham, kacisli));
            return;
        }
        case '{':
            return nesne(derinlik);
        case '[':
            return dizi(derinlik);
        case 't':
            return sabit("true", true);
        case 'f':
            return sabit("false", false);
        case 'n':
            return sabit("null", nullptr);
        default:
            return sayi();
        }
    }

    void sabit(QByteArrayView ad, JSONDegeri anlam)
    {
        if (!QByteArrayView(yer_, son_).startsWith(ad))
            hata("Tanınmayan JSON değeri");
        yer_ += ad.size();
        yigin_.push_back(std::move(anlam));
    }

    QByteArrayView tirnakIci(bool& kacisli)
    {
        const char* const bas = ++yer_;
        for (; yer_ != son_; ++yer_) {
            // Unsigned, or UTF-8 bytes from 0x80 on could be negative and pass for control
            // characters.
            const uchar c = uchar(*yer_);
            if (c == '"')
                return {bas, yer_++};
            if (c == '\\') {
                kacisli = true;
                if (++yer_ == son_)
                    break;
            } else if (c < 0x20) {
                hata("JSON metninde denetim karakteri");
            }
        }
        hata("JSON metni kapanmıyor");
    }

    bool rakamlar()
    {
        const char* const bas = yer_;
        while (yer_ != son_ && *yer_ >= '0' && *yer_ <= '9')
            ++yer_;
        return yer_ != bas;
    }

    void sayi()
    {
        const char* const bas = yer_;
        const auto gec = [this](char c) { return yer_ != son_ && *yer_ == c && ++yer_; };
        gec('-');
        // A leading 0 stands alone: in 01 the number ends after the 0 and the caller stumbles over
        // the 1.
        bool gecerli = gec('0') || rakamlar();
        const char* const tamSonu = yer_;
        if (gec('.'))
            gecerli = rakamlar() && gecerli;
        if (gec('e') || gec('E')) {
            if (!gec('+'))
                gec('-');
            gecerli = rakamlar() && gecerli;
        }
        if (!gecerli)
            hata("Tanınmayan JSON değeri");
        qint64 tam = 0;
        // Only digits without fraction or exponent go this way; a whole number too large for
        // qint64 fails in from_chars and is read as a double.
        if (yer_ == tamSonu && std::from_chars(bas, yer_, tam).ec == std::errc())
            yigin_.emplace_back(tam);
        else
            yigin_.push_back(ondalik(bas));
    }

    JSONDegeri ondalik(const char* bas) const
    {
        double deger = 0;
        if (std::from_chars(bas, yer_, deger).ec != std::errc()) {
            // Out of range: too small for a double is 0, too large is no value.
            deger = std::strtod(std::string(bas, yer_).c_str(), nullptr);
            if (std::isinf(deger))
                hata("Tanınmayan JSON değeri");
        }
        // 2.0 and 1e3 are whole numbers like any other.
        if (std::trunc(deger) == deger && std::abs(deger) < 1e15)
            return qint64(deger);
        return deger;
    }

    void dizi(int derinlik)
    {
        ++yer_;
        // An index, because the stack may move its memory while the elements are pushed.
        const size_t ilk = yigin_.size();
        if (!al(']')) {
            do
                deger(derinlik + 1);
            while (al(','));
            if (!al(']'))
                hata("JSON dizisi kapanmıyor");
        }
        JSONDegeri::Dizi dizi(std::make_move_iterator(yigin_.begin() + qptrdiff(ilk)),
                              std::make_move_iterator(yigin_.end()));
        yigin_.resize(ilk);
        yigin_.emplace_back(std::move(dizi));
    }

    Dugum* anahtar(Dugum* onceki)
    {
        if (boslukSonrasi() != '"')
            hata("JSON nesnesinde anahtar yok");
        if (Dugum* tahmin = onceki->sonraki) {
            const qsizetype boy = tahmin->anahtar.size();
            // For the key id, boy is 2: the closing quote must stand 3 behind the opening one, and
            // the step is 4. The length is checked first so that nothing is read past the end. A
            // hit saves the scan and the lookup.
            if (son_ - yer_ > boy + 1 && yer_[boy + 1] == '"' &&
                tahmin->anahtar == QByteArrayView(yer_ + 1, boy)) {
                yer_ += boy + 2;
                return tahmin;
            }
        }
        bool kacisli = false;
        const QByteArrayView ham = tirnakIci(kacisli);
        return agac_.ilerle(onceki, ham, kacisli);
    }

    void nesne(int derinlik)
    {
        ++yer_;
        const size_t ilk = yigin_.size();
        Dugum* anahtarlar = agac_.kok();
        if (!al('}')) {
            do {
                anahtarlar = anahtar(anahtarlar);
                if (!al(':'))
                    hata("JSON anahtarından sonra iki nokta yok");
                deger(derinlik + 1);
            } while (al(','));
            if (!al('}'))
                hata("JSON nesnesi kapanmıyor");
        }
        JSONDegeri::Nesne nesne;
        if (yigin_.size() > ilk) {
            // Objects that ended here before have left the sorted keys, so only the first one pays
            // for the sort.
            if (anahtarlar->yerler.empty())
                agac_.hazirla(anahtarlar, yigin_.size() - ilk, metinler_);
            nesne.icerik_.reserve(qsizetype(anahtarlar->yerler.size()) + 1);
            nesne.icerik_.append(anahtarlar->sirali);
            // Takes the values in the order of the sorted keys; the value of a repeated earlier
            // key stays on the stack and goes with the resize.
            for (const quint32 yer : anahtarlar->yerler)
                nesne.icerik_.append(std::move(yigin_[ilk + yer]));
        }
        yigin_.resize(ilk);
        yigin_.emplace_back(std::move(nesne));
    }

    const char* yer_;
    const char* son_;
    std::vector<JSONDegeri> yigin_;
    MetinDeposu metinler_;
    AnahtarAgaci agac_;
};

JSONDegeri JSONDegeri::oku(QByteArrayView metin)
{
    // Left in place, a byte order mark would be taken for the start of a number and refused.
    if (metin.startsWith("\xEF\xBB\xBF"))
        metin = metin.sliced(3);
    return JSONKurucu(metin).oku();
}

std::optional<JSONDegeri> JSONDegeri::ayristir(QByteArrayView metin)
{
    try {
        return oku(metin);
    } catch (const JSONOkumaHatasi&) {
        // Only reading errors become nothing; other exceptions pass through.
        return {};
    }
}

} // namespace kovenar
