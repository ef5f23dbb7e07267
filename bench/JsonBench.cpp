/*
 * Times how fast JSON text becomes records and records become text, with a bare rapidjson parse of
 * the same text beside it for comparison. ToJson makes the two texts on first use, one from a save
 * and one from tables, and function statics keep them for the benchmarks to share. The byte count
 * that each benchmark reports turns its time into throughput.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "data/records/UserServerData.h"
#include "data/spec/ServerSpecData.h"
#include "engine/json/Json.h"

namespace {

// A save game of about 5 MB, most of it equipment, as a collector's would be.
const std::string& SaveGame() {
  static const std::string text = [] {
    UserServerData save;
    save.user = std::make_shared<UserData>();
    save.user->coinN = BigInteger("123456789012345678901234567890");
    save.equipments = {};
    for (int i = 0; i < 26000; ++i) {
      auto item = std::make_shared<EquipmentData>();
      // Ids repeat after 700 items while eId stays unique: i = 700 gives id 13001 again, but eId
      // 701.
      item->id = 13001 + i % 700, item->eId = i + 1, item->exp = i * 37, item->ext = 0.5f;
      item->a = {1001, 1002, i % 90}, item->ls = {0, 2};
      save.equipments.push_back(item);
    }
    return ToJson(save);
  }();
  return text;
}

const std::string& Tables() {
  static const std::string text = [] {
    ServerSpecData data;
    for (int i = 0; i < 8000; ++i) {
      EquipmentNewMetaData item;
      item.id = i, item.asset_id = "EQ_H_19301", item.atk = i * 1.5, item.visible = "Y";
      data.EquipmentNew.push_back(item);
      WaveNewMetaData wave;
      wave.id = i, wave.atk = BigInteger("98765432109876543210"), wave.maxHp = i;
      data.WaveNew.push_back(wave);
    }
    return ToJson(data);
  }();
  return text;
}

// The text comes in as a function, since a template argument must be known at compile time and the
// text is only built at run time.
template <const std::string& (*kText)()>
void DomParse(benchmark::State& state) {
  for (auto _ : state) {
    rapidjson::Document document;
    document.Parse(kText().data(), kText().size());
    benchmark::DoNotOptimize(document);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * kText().size()));
}

template <const std::string& (*kText)(), class Record>
void ReadRecords(benchmark::State& state) {
  for (auto _ : state) {
    // A new record for each pass, so that nothing read before is left in it; its destruction is
    // timed too.
    Record record;
    if (const JsonError error = FromJson(kText(), record))
      state.SkipWithError(error.Text().c_str());
    benchmark::DoNotOptimize(record);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * kText().size()));
}

void WriteRecords(benchmark::State& state) {
  UserServerData save;
  // Reading happens before the timed loop, so that only ToJson is measured.
  if (FromJson(SaveGame(), save)) state.SkipWithError("unreadable");
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(save));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * SaveGame().size()));
}

BENCHMARK(DomParse<SaveGame>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadRecords<SaveGame, UserServerData>)->Unit(benchmark::kMillisecond);
BENCHMARK(DomParse<Tables>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadRecords<Tables, ServerSpecData>)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteRecords)->Unit(benchmark::kMillisecond);

}  // namespace
