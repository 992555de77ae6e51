#include "KovenarAlan/JSONDegeri.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <deque>
#include <unordered_map>
#include <vector>

#ifdef __SSE2__
#define RAPIDJSON_SSE2
#endif
// Its empty stack adds an offset to a null pointer before the first push.
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#include <rapidjson/reader.h>
#pragma clang attribute pop

namespace kovenar {

namespace {

constexpr size_t enFazlaDerinlik = 512;

// The keys of one object, in the order of the text: a path from the root. Objects with the same keys in the
// same order end at the same node and share its sorted list.
struct Dugum
{
    explicit Dugum(const Dugum* ustDugum = nullptr, QByteArrayView anahtarMetni = {})
        : ust(ustDugum)
        , anahtar(anahtarMetni)
    {}

    const Dugum* ust;
    QByteArrayView anahtar;
    Dugum* sonraki = nullptr; // the key that followed last time, nearly always the right guess
    QList<QString> sirali;
    std::vector<quint32> yerler; // where in the text each sorted key stood
    bool hazir = false;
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
    Dugum* ilerle(Dugum* dugum, QByteArrayView anahtar)
    {
        if (dugum->sonraki && dugum->sonraki->anahtar == anahtar)
            return dugum->sonraki;
        Dugum*& hedef = gecisler_[{dugum, anahtar}];
        if (!hedef)
            hedef = &dugumler_.emplace_back(dugum, anahtar);
        return dugum->sonraki = hedef;
    }

    static void hazirla(Dugum* dugum, size_t adet)
    {
        QList<QString> metinler;
        metinler.resize(qsizetype(adet));
        const Dugum* gecerli = dugum;
        for (size_t i = adet; i-- > 0; gecerli = gecerli->ust)
            metinler[qsizetype(i)] = QString::fromUtf8(gecerli->anahtar);
        std::vector<quint32> yerler(adet);
        for (size_t i = 0; i < adet; ++i)
            yerler[i] = quint32(i);
        std::stable_sort(yerler.begin(), yerler.end(),
                         [&](quint32 a, quint32 b) { return metinler.at(a) < metinler.at(b); });
        for (size_t i = 0; i < adet; ++i) {
            // Of a repeated key the last one counts.
            if (i + 1 < adet && metinler.at(yerler[i]) == metinler.at(yerler[i + 1]))
                continue;
            dugum->sirali.append(metinler.at(yerler[i]));
            dugum->yerler.push_back(yerler[i]);
        }
        dugum->hazir = true;
    }

private:
    Dugum kok_;
    std::deque<Dugum> dugumler_;
    std::unordered_map<Gecis, Dugum*, GecisOzeti> gecisler_;
};

} // namespace

// Takes the events of the text reader and builds the value from the inside out.
class JSONKurucu
{
public:
    using Boyut = rapidjson::SizeType;

    JSONDegeri al() { return std::move(yigin_.front()); }

    bool Null() { return ekle({}); }
    bool Bool(bool deger) { return ekle(deger); }
    // Numbers come as texts, see RawNumber.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }

    bool RawNumber(const char* metin, Boyut boy, bool)
    {
        const char* son = metin + boy;
        qint64 tam = 0;
        if (const auto okunan = std::from_chars(metin, son, tam);
            okunan.ec == std::errc() && okunan.ptr == son)
            return ekle(tam);
        double sayi = 0;
        if (std::from_chars(metin, son, sayi).ec == std::errc())
            return ekle(sayi);
        // Out of range: too small is 0, too large has no value.
        const bool kucuk = std::strtod(std::string(metin, son).c_str(), nullptr) < 1 &&
                           std::strtod(std::string(metin, son).c_str(), nullptr) > -1;
        return kucuk && ekle(0.0);
    }

    bool String(const char* metin, Boyut boy, bool) { return ekle(QString::fromUtf8(metin, boy)); }

    bool StartArray() { return ++derinlik_ <= enFazlaDerinlik; }
    bool EndArray(Boyut adet)
    {
        --derinlik_;
        JSONDegeri::Dizi dizi;
        dizi.reserve(adet);
        for (auto oge = yigin_.end() - adet; oge != yigin_.end(); ++oge)
            dizi.append(std::move(*oge));
        yigin_.resize(yigin_.size() - adet);
        return ekle(std::move(dizi));
    }

    bool StartObject()
    {
        anahtarlar_.push_back(agac_.kok());
        return ++derinlik_ <= enFazlaDerinlik;
    }
    bool Key(const char* metin, Boyut boy, bool)
    {
        anahtarlar_.back() = agac_.ilerle(anahtarlar_.back(), QByteArrayView(metin, boy));
        return true;
    }
    bool EndObject(Boyut adet)
    {
        --derinlik_;
        Dugum* dugum = anahtarlar_.back();
        anahtarlar_.pop_back();
        JSONDegeri::Nesne nesne;
        if (adet > 0) {
            if (!dugum->hazir)
                AnahtarAgaci::hazirla(dugum, adet);
            nesne.icerik_ = new JSONDegeri::Nesne::Icerik;
            nesne.icerik_->anahtarlar = dugum->sirali;
            nesne.icerik_->degerler.reserve(dugum->sirali.size());
            const auto ilk = yigin_.end() - adet;
            for (const quint32 yer : dugum->yerler)
                nesne.icerik_->degerler.append(std::move(ilk[yer]));
            yigin_.resize(yigin_.size() - adet);
        }
        return ekle(std::move(nesne));
    }

private:
    bool ekle(JSONDegeri deger)
    {
        yigin_.push_back(std::move(deger));
        return true;
    }

    std::vector<JSONDegeri> yigin_;
    std::vector<Dugum*> anahtarlar_;
    AnahtarAgaci agac_;
    size_t derinlik_ = 0;
};

JSONDegeri JSONDegeri::oku(QByteArrayView metin)
{
    if (metin.startsWith("\xEF\xBB\xBF"))
        metin = metin.sliced(3);
    if (!metin.isValidUtf8())
        throw JSONOkumaHatasi("JSON metni UTF-8 değil");
    // The reader decodes in place and looks up to 16 bytes ahead.
    std::vector<char> tampon(size_t(metin.size()) + 16);
    std::copy(metin.begin(), metin.end(), tampon.begin());

    JSONKurucu kurucu;
    rapidjson::Reader okuyucu;
    rapidjson::InsituStringStream akis(tampon.data());
    constexpr unsigned bayraklar =
        rapidjson::kParseInsituFlag | rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag;
    const rapidjson::ParseResult sonuc = okuyucu.Parse<bayraklar>(akis, kurucu);
    if (sonuc.Code() == rapidjson::kParseErrorTermination ||
        sonuc.Code() == rapidjson::kParseErrorNumberTooBig)
        throw JSONOkumaHatasi("Tanınmayan JSON değeri");
    // A zero byte ends the reader's text, not ours.
    if (sonuc.IsError() || akis.Tell() != size_t(metin.size()))
        throw JSONOkumaHatasi("JSON okunamadı (bayt " + std::to_string(akis.Tell()) + ")");
    return kurucu.al();
}

std::optional<JSONDegeri> JSONDegeri::okunursa(QByteArrayView metin)
{
    try {
        return oku(metin);
    } catch (const JSONOkumaHatasi&) {
        return {};
    }
}

} // namespace kovenar
