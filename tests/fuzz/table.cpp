// Damaged, cut and hostile tables end in log lines and whole rows, never in a crash.
#include "app/csv/csv.h"
#include "stage/loop.h"

namespace {
// Text, a number and a real are read into one row, so damaged input reaches the conversion of each
// kind.
struct Thing {
  csv::Number id;
  csv::Text name;
  csv::Real rate;
};
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::onLog = [](std::string_view) {};
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const std::string head = "id:number,name:text,rate:real\n";
  const std::string text(data, data + size);
  // Each input is read twice: as it stands, when its heading may be damaged too, and behind a good
  // heading.
  for (const auto& file : {text, head + text}) {
    csv::Table<Thing> things("thing", {{"id", csv::Kind::number}, {"name", csv::Kind::text}, {"rate", csv::Kind::real}}, {"id", "name"}, {});
    things.read(file, "thing.csv");
    things.finish();
    for (const Thing& row : things) {
      // A NaN differs from itself, so the last condition spares rows with such a rate.
      if (things(row.id, row.name)->rate != row.rate && row.rate == row.rate) __builtin_trap();
      csv::pairs(row.name);
      csv::numbers(row.name);
    }
    // Rows 0 to 2 are asked for even when fewer were read.
    for (size_t row = 0; row < 3; ++row) things.cell(row, 1);
  }
  return 0;
}
