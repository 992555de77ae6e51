// A list of case files, as the lawyer portal sends it: read and written by us and by Qt.

#include "KovenarAlan/Json/JSONDegeri.h"

#include <benchmark/benchmark.h>

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace kovenar {

namespace {

// The members stand in the order in which a portal writes them, not sorted.
QByteArray dosyaListesi()
{
    const char* const birimler[] = {"Ankara 12. Asliye Hukuk Mahkemesi", "İstanbul Anadolu 3. İş Mahkemesi",
                                    "İzmir 7. İcra Dairesi", "Bakırköy 5. Ağır Ceza Mahkemesi"};
    const char* const turler[] = {"Hukuk Dava Dosyası", "İcra Dosyası", "Ceza Dava Dosyası"};
    QByteArray liste = "[";
    for (int i = 0; i < 18'000; ++i) {
        const auto no = [i](int carpan, int kalan) { return QByteArray::number(qint64(i) * carpan % kalan); };
        liste += R"({"dosyaId":"d)" + no(104'729, 1'000'000'007) + R"(x9Kq2","dosyaNo":")" + no(1, 15) + '/' +
                 no(1, 1'000'000) + R"(","dosyaTurKod":)" + no(1, 40) + R"(,"dosyaTur":")" + turler[i % 3] +
                 R"(","dosyaDurumKod":)" + no(1, 2) + R"(,"dosyaDurum":")" + (i % 2 ? "Açık" : "Kapalı") +
                 R"(","birimId":"10)" + no(1, 900) + R"(","birimAdi":")" + birimler[i % 4] +
                 R"(","dosyaAcilisTarihi":16)" + no(86'413, 1'000'000'007) +
                 R"(,"taraflar":[{"ad":"Ayşe Şahin )" + no(7919, 100'003) +
                 R"(","rol":"Davacı"},{"ad":"Örnek İnşaat Ltd. Şti.","rol":"Davalı"}])" + R"(,"harc":)" +
                 no(1, 5000) + R"(.25,"gizli":false,"aciklama":null},)";
    }
    liste.back() = ']';
    return liste;
}

const QByteArray& metin()
{
    static const QByteArray liste = [] {
        // Once a program has freed a large block, glibc keeps freed memory instead of handing every page
        // back. The agent is past that when it has received its first long list.
        QByteArray(30'000'000, ' ').clear();
        return dosyaListesi();
    }();
    return liste;
}

// Qt makes a text only when it is asked for it, so this belongs to its reading.
qint64 gez(const QJsonValue& deger)
{
    qint64 toplam = 1;
    if (deger.isArray()) {
        for (const QJsonValue oge : deger.toArray())
            toplam += gez(oge);
    } else if (deger.isObject()) {
        const QJsonObject nesne = deger.toObject();
        for (auto uye = nesne.begin(); uye != nesne.end(); ++uye)
            toplam += uye.key().size() + gez(uye.value());
    } else if (deger.isString()) {
        toplam += deger.toString().size();
    }
    return toplam;
}

void hizYaz(benchmark::State& durum)
{
    durum.SetBytesProcessed(durum.iterations() * metin().size());
}

void BM_JSONOku_Kovenar(benchmark::State& durum)
{
    for (auto _ : durum)
        benchmark::DoNotOptimize(JSONDegeri::oku(metin()));
    hizYaz(durum);
}
BENCHMARK(BM_JSONOku_Kovenar)->Unit(benchmark::kMillisecond);

void BM_JSONOku_Qt(benchmark::State& durum)
{
    for (auto _ : durum)
        benchmark::DoNotOptimize(gez(QJsonDocument::fromJson(metin()).array()));
    hizYaz(durum);
}
BENCHMARK(BM_JSONOku_Qt)->Unit(benchmark::kMillisecond);

void BM_JSONYaz_Kovenar(benchmark::State& durum)
{
    const JSONDegeri deger = JSONDegeri::oku(metin());
    for (auto _ : durum)
        benchmark::DoNotOptimize(deger.veri());
    hizYaz(durum);
}
BENCHMARK(BM_JSONYaz_Kovenar)->Unit(benchmark::kMillisecond);

void BM_JSONYaz_Qt(benchmark::State& durum)
{
    const QJsonDocument belge = QJsonDocument::fromJson(metin());
    for (auto _ : durum)
        benchmark::DoNotOptimize(belge.toJson(QJsonDocument::Compact));
    hizYaz(durum);
}
BENCHMARK(BM_JSONYaz_Qt)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace kovenar
