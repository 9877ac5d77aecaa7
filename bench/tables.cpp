// Tables: loading all of them against a loop over the bytes of their files, and a row by its key.
#include <benchmark/benchmark.h>

#include "app/csv/csv.h"
#include "app/csv/tables/armature.h"
#include "app/csv/tables/employee_star.h"
#include "bench/bench.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace {

// The initializer runs before main's body, so the tables are loaded and the log is silent for both
// benchmarks below; the value itself isn't read.
const bool ready = [] {
  stage::addPath("res");
  stage::onLog = [](std::string_view) {};
  csv::load();
  return true;
}();

void bytesOfAllTables() {
  uint64_t sum = 0;
  for (const csv::Base* table : csv::tables())
    for (const auto file : table->files) {
      const auto text = stage::readFile("csv/" + std::string(file));
      // Each byte changes what the next one meets, so the loop has to go through them all.
      for (const char byte : *text) sum = (sum ^ uint8_t(byte)) * 0x100000001B3u;
    }
  benchmark::DoNotOptimize(sum);
}

void FindARow(benchmark::State& state) {
  int id = 0;
  for (auto _ : state) {
    // From 0 the id goes 10, 20 and so on to 750, then back to 10. The keys are therefore 11, 21
    // up to 751, 75 of them by turns.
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

void tables() { row("reading the tables: against a loop over their bytes", against(csv::load, bytesOfAllTables, 100), 1.25, "times"); }
