/*
 * Reads CSV files into rows of raw bytes and finds them by hashed keys. load() empties the table,
 * read() appends the rows of one file after the other, and finish() builds the hash slots. Slots
 * hold addresses of rows, so they can only be made once no more rows come. Texts are views into
 * the file contents kept in texts_, which therefore have to stay as long as the rows.
 */
#include "app/csv/table.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cstring>
#include <filesystem>
#include <set>

#include "app/config/translation.h"
#include "app/csv/csv.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace csv {

namespace {

// 64 MiB, checked before anything is read into memory.
constexpr std::uintmax_t endless = 64 << 20;  // no table comes near it

// Number and Real are equally wide, so two sizes do for three kinds.
size_t sizeOf(Kind kind) { return kind == Kind::text ? sizeof(Text) : sizeof(Number); }

// Walks over the cells of one file. A quoted cell is cleaned in place.
class Cells {
 public:
  explicit Cells(std::string& text) : at_(text.data()), end_(at_ + text.size()) {
    // The UTF-8 byte order mark would otherwise become part of the first column's name.
    if (text.starts_with("\xEF\xBB\xBF")) at_ += 3;
  }

  struct Damage {
    const char* what;
  };

  // Has to come before the first cell of a row: it clears last_, without which text() throws, and
  // notes the place to which skipRow() returns.
  bool more() {
    while (at_ < end_ && (*at_ == '\n' || *at_ == '\r')) next();
    start_ = at_;
    row_line_ = line_;
    last_ = false;
    return at_ < end_;
  }
  int line() const { return row_line_; }
  bool last() const { return last_; }  // the cell just read ends its row
  // A quote left open runs to the end of the file. Going back to the row's start gives up one
  // line, and the next ones are tried as rows again.
  void skipRow() {                     // on with the line after the damaged row's first one
    at_ = start_;
    line_ = row_line_;
    while (at_ < end_ && *at_ != '\n') ++at_;
    if (at_ < end_) next();
  }

  Text text() {
    if (last_) throw Damage{"cells are missing"};
    if (*at_ == '"') return quoted();
    const char* from = at_;
    toSeparator();
    const char* to = at_;
    if (to > from && to[-1] == '\r') --to;
    separator();
    return {from, size_t(to - from)};
  }

  // Eighteen digits always fit into 64 bits, so the quick way needs no check for overflow. It
  // moves at_ only on success; signs, quotes, longer numbers and a row's end other than a bare
  // line feed start afresh below.
  template <class T>
  T number() {
    if constexpr (std::is_same_v<T, Number>) {  // nearly every cell is a short row of digits
      char* at = at_;
      Number value = 0;
      while (unsigned(*at - '0') < 10 && at - at_ < 18) value = value * 10 + (*at++ - '0');
      if (at > at_ && !last_ && (*at == ',' || *at == '\n')) {
        at_ = at;
        separator();
        return value;
      }
    }
    const Text cell = text();
    T value{};
    const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), value);
    // from_chars stops at the first odd letter, so "12x" yields 12 without an error; only
    // comparing the end refuses it.
    if (cell.empty() || error != std::errc() || end != cell.data() + cell.size()) throw Damage{"a number is expected"};
    return value;
  }

 private:
  void next() { line_ += *at_++ == '\n'; }
  // Eight letters at a time: of those that are 0 after the first step, the lowest one's highest bit is the lowest set in the end.
  void toSeparator() {
    constexpr uint64_t ones = 0x0101010101010101;
    const auto find = [](uint64_t letters, char wanted) {
      letters ^= ones * uint64_t(wanted);
      return (letters - ones) & ~letters & ones << 7;
    };
    for (uint64_t letters; end_ - at_ >= 8; at_ += 8) {
      std::memcpy(&letters, at_, 8);
      const uint64_t found = find(letters, ',') | find(letters, '\n');
      if (found) return void(at_ += std::countr_zero(found) / 8);
    }
    while (at_ < end_ && *at_ != ',' && *at_ != '\n') ++at_;
  }
  // The end of the text ends a row too, so the last line needs no line feed.
  void separator() {
    last_ = at_ >= end_ || *at_ == '\n';
    if (at_ < end_) next();
  }
  // Two quotes stand for one: "a ""b""" in quotes becomes a "b". The cleaned text is never longer
  // than what was read, so writing never overtakes reading.
  Text quoted() {
    char* const from = ++at_;
    char* to = from;
    for (;; ++at_) {
      if (at_ >= end_) throw Damage{"a quote never ends"};
      if (*at_ == '"' && *++at_ != '"') break;
      line_ += *at_ == '\n';
      *to++ = *at_;
    }
    if (*at_ == '\r') ++at_;
    if (at_ < end_ && *at_ != ',' && *at_ != '\n') throw Damage{"something follows a closing quote"};
    separator();
    return {from, size_t(to - from)};
  }

  char *at_, *end_, *start_ = nullptr;
  int line_ = 1, row_line_ = 1;
  bool last_ = false;
};

// An unknown column gets a place too, as its cells must be read for the later ones to stay in
// step.
struct Place {
  Kind kind;
  ptrdiff_t offset;  // in its row; below 0: nowhere
};
// The first line says what stands where. A column that this version doesn't know is passed over, one that is not there stays empty.
std::vector<Place> placesOf(Cells& cells, const std::vector<Column>& columns, const std::vector<size_t>& offsets, const auto& damaged) {
  std::vector<Place> places;
  std::vector<bool> there(columns.size());
  while (!cells.last()) {
    // What follows a colon in a heading is no part of the name: "id:x" is looked up as "id".
    const Text head = cells.text(), name = head.substr(0, head.find(':'));
    const auto i = size_t(std::ranges::find(columns, name, &Column::name) - columns.begin());
    if (i < columns.size()) {
      places.push_back({columns[i].kind, ptrdiff_t(offsets[i])});
      there[i] = true;
    } else {
      places.push_back({Kind::text, -1});
      damaged(fmt::format("the column {} is unknown", name));
    }
  }
  for (size_t i = 0; i < columns.size(); ++i)
    if (!there[i]) damaged(fmt::format("the column {} is missing", columns[i].name));
  return places;
}

}  // namespace

void readAbsent(const std::string& row) {
  static std::set<std::string> told;
  // insert() reports true only for a name that is new to the set.
  if (told.insert(row).second) stage::log("there is no row " + row);
}

// Only the plain spelling counts as a number: "7" equals 7, but "007" doesn't survive the way back
// through to_string and is hashed as text with FNV-1a. Text keys are only viewed, so the text has
// to outlive the Key.
Key::Key(std::string_view text) : text_(text) {
  Number number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error == std::errc() && end == text.data() + text.size() && std::to_string(number) == text) {
    bits_ = uint64_t(number);
    number_ = true;
    return;
  }
  bits_ = 0xCBF29CE484222325u;
  for (const char c : text) bits_ = (bits_ ^ uint8_t(c)) * 0x100000001B3u;
}

// Offsets follow the order of the columns, which must be that of the fields in the row's type,
// since Table casts the bytes to it. Two numbers and a real lie at 0, 8 and 16. The parameter has
// been moved from, hence this->columns.
Base::Base(std::string_view name, std::vector<Column> columns, std::vector<std::string_view> keys, std::vector<std::string_view> files)
    : name(name), columns(std::move(columns)), keys(std::move(keys)), files(std::move(files)) {
  for (const Column& column : this->columns) {
    offsets_.push_back(width_);
    width_ += sizeOf(column.kind);
  }
}

void Base::loadFirst() const {
  const auto& game = tables();
  if (std::find(game.begin(), game.end(), this) != game.end())
    csv::load();
  else
    const_cast<Base*>(this)->load();  // the server's tables come one by one
}

// A file that fails is logged and the others still count. finish() runs in any case, so a table
// without files is ready and empty, and isn't tried again at each access.
void Base::load() {
  unload();
  for (const auto file : files) {
    const std::string path = "csv/" + std::string(file);
    const auto whole = stage::findFile(path);
    std::error_code error;
    // When the size can't be told, file_size gives the largest number, and the file is left out
    // here as well.
    if (whole && std::filesystem::file_size(*whole, error) > endless) {
      stage::log(path + ":1: too large for a table");
    } else if (auto text = whole ? stage::readWhole(*whole) : std::nullopt) {
      read(std::move(*text), path);
    } else {
      stage::log(path + ":1: can't be read");
    }
  }
  finish();
}

// Slots, lists and rows point into one another's memory, so they go together. Pointers to rows and
// views of their texts end here.
void Base::unload() {
  cells_.clear();
  kept_.clear();
  slots_.clear();
  lists_.clear();
  texts_.clear();
  starts_.clear();
  used_ = 0;
  ready_ = false;
}

// The same address means that there was no translation. A new text is copied into a deque, whose
// elements stay put when it grows, so earlier views remain valid.
Text Base::inPlayersLanguage(Text text) {
  const Text translated = translation::ofTable(text);
  return translated.data() == text.data() ? text : Text(texts_.emplace_back(translated));
}

void Base::read(std::string content, std::string_view file) {
  starts_.emplace_back(rows(), file);
  Cells cells(texts_.emplace_back(std::move(content)));
  constexpr int told = 10;  // a file of the wrong kind is damaged in every row
  int faults = 0;
  const auto damaged = [&](std::string_view what) {
    if (++faults <= told) stage::log(fmt::format("{}:{}: {}", file, cells.line(), what));
  };

  std::vector<Place> places;
  try {
    if (!cells.more()) return damaged("an empty file");
    places = placesOf(cells, columns, offsets_, damaged);
  } catch (const Cells::Damage& damage) {
    return damaged(damage.what);
  }

  const bool translates = translation::changesTables();
  while (cells.more()) {
    const size_t row = cells_.size();
    // New bytes are zero, so a column that the file lacks reads as 0 or an empty text. Growing may
    // move the cells, which is why the address is taken anew for each cell.
    cells_.resize(row + width_);
    try {
      for (const Place& place : places) {
        std::byte* const at = cells_.data() + row + place.offset;
        if (place.offset < 0)
          cells.text();
        else if (place.kind == Kind::number)
          new (at) Number(cells.number<Number>());
        else if (place.kind == Kind::real)
          new (at) Real(cells.number<Real>());
        else
          new (at) Text(translates ? inPlayersLanguage(cells.text()) : cells.text());
      }
      if (!cells.last()) throw Cells::Damage{"more cells than columns"};
    } catch (const Cells::Damage& damage) {
      damaged(damage.what);
      cells.skipRow();
      // Cuts off the half-filled row, so that cells_ stays a multiple of width_.
      cells_.resize(row);
    }
  }
  // With 25 faults, ten are logged and this says 15.
  if (faults > told) stage::log(fmt::format("{}: {} more like these", file, faults - told));
}

void Base::finish() {
  ready_ = true;
  if (keys.empty()) return;
  std::vector<size_t> places;
  // In the order of the keys, not of the columns, because callers pass them so. keyOf has to
  // reckon exactly as join() does.
  for (const auto key : keys)
    for (size_t i = 0; i < columns.size(); ++i)
      if (columns[i].name == key) places.push_back(i);
  const auto keyOf = [&](const std::byte* row) {
    uint64_t bits = 0;
    for (const size_t place : places) bits = bits * 0x9E3779B97F4A7C15u + keyCell(row, place).bits();
    return bits;
  };
  const std::byte *from = cells_.data(), *end = from + cells_.size();
  // A power of two, for the mask in find(), and at least twice the rows, so that put() needn't
  // grow here: 5 rows give 12, rounded up to 16.
  slots_.resize(std::bit_ceil(2 * rows() + 2));
  for (const std::byte* row = from; row < end; row += width_) put(keyOf(row), row);
  // used_ counts different keys. If it equals the rows, none was replaced and kept_ stays empty.
  if (used_ == rows()) return;

  // Of the rows with one key, only the last is part of the table.
  std::vector<std::byte> kept;
  kept.reserve(used_ * width_);
  for (const std::byte* row = from; row < end; row += width_)
    if (find(keyOf(row)) == row) kept.insert(kept.end(), row, row + width_);
  kept_ = std::move(kept);
  // The slots still point into cells_; now they lead to the copies, so that a lookup and a walk
  // over the table meet the same rows. Keys 1, 2, 1 keep the second and third row.
  for (size_t row = 0; row < kept_.size(); row += width_) put(keyOf(kept_.data() + row), kept_.data() + row);
}

Key Base::keyCell(const std::byte* row, size_t column) const {
  const std::byte* at = row + offsets_[column];
  if (columns[column].kind == Kind::text) return *reinterpret_cast<const Text*>(at);
  return *reinterpret_cast<const Number*>(at);
}

std::string Base::where(size_t row) const {
  size_t i = starts_.size() - 1;
  while (i > 0 && starts_[i].first > row) --i;
  return fmt::format("{}:{}", starts_[i].second, row - starts_[i].first + 2);
}

std::string Base::cell(size_t row, size_t column) const {
  if (row >= rows() || column >= columns.size()) return "";
  const std::byte* at = cells_.data() + row * width_ + offsets_[column];
  switch (columns[column].kind) {
    case Kind::number: return std::to_string(*reinterpret_cast<const Number*>(at));
    case Kind::real: return fmt::format("{}", *reinterpret_cast<const Real*>(at));
    case Kind::text: return std::string(*reinterpret_cast<const Text*>(at));
  }
  return "";
}

// Goes on from the hashed slot until the key or an empty slot turns up. It ends because put()
// leaves at least half of the slots empty.
const std::byte* Base::find(uint64_t key) const {
  if (slots_.empty()) return nullptr;
  for (size_t at = key * 0x9E3779B97F4A7C15u >> 32;; ++at) {
    const Slot& slot = slots_[at & (slots_.size() - 1)];
    if (!slot.row || slot.key == key) return slot.row;
  }
}

// A key that is there gets the new row, so the last one wins. Sixteen slots take 8 keys; the ninth
// doubles them, and all are placed anew because the mask has changed.
void Base::put(uint64_t key, const std::byte* row) {
  if (2 * (used_ + 1) > slots_.size()) {
    std::vector<Slot> old(std::max<size_t>(16, 2 * slots_.size()));
    old.swap(slots_);
    used_ = 0;
    for (const Slot& slot : old)
      if (slot.row) put(slot.key, slot.row);
  }
  for (size_t at = key * 0x9E3779B97F4A7C15u >> 32;; ++at) {
    Slot& slot = slots_[at & (slots_.size() - 1)];
    if (slot.row && slot.key != key) continue;
    used_ += !slot.row;
    slot = {key, row};
    return;
  }
}

// Gives "item 7" for one key and "studio 3_2" for two.
std::string Base::written(std::string_view table, std::initializer_list<Key> keys) {
  std::string name(table);
  for (const Key& key : keys) name += (&key == keys.begin() ? " " : "_") + key.text();
  return name;
}

}  // namespace csv
