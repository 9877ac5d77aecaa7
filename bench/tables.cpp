// Tables: loading all of them against a loop over the bytes of their files, a row by its key, and what they hold in memory.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/csv/csv.h"
#include "app/csv/tables/armature.h"
#include "app/csv/tables/employee_star.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace {

const bool ready = [] {
  stage::addPath("res");
  stage::onLog = [](std::string_view) {};
  csv::load();
  return true;
}();

void BytesOfAllTables(benchmark::State& state) {
  for (auto _ : state) {
    uint64_t sum = 0;
    for (const csv::Base* table : csv::tables())
      for (const auto file : table->files) {
        const auto text = stage::readFile("csv/" + std::string(file));
        for (const char byte : *text) sum = (sum ^ uint8_t(byte)) * 0x100000001B3u;
      }
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(BytesOfAllTables)->Unit(benchmark::kMillisecond);

void LoadAllTables(benchmark::State& state) {
  for (auto _ : state) csv::load();
  state.counters["MB"] = double(mallinfo2().uordblks) / (1 << 20);
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

void FindARow(benchmark::State& state) {
  int id = 0;
  for (auto _ : state) {
    id = id % 750 + 10;
    benchmark::DoNotOptimize(csv::employee_star(id / 10 * 10 + 1, 5, 40));
  }
}
BENCHMARK(FindARow);

void FindARowByText(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(csv::armature("erciyuanqiantai_half")->half);
}
BENCHMARK(FindARowByText);

}  // namespace
