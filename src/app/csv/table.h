// What a table is made of: its rows lie one behind the other as the C++ type says, their texts in the file as it was read.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace csv {

using Number = int64_t;
using Real = double;
using Text = std::string_view;

inline constexpr Text lost_icon = "icon_lost";  // what a row that isn't there shows
enum class Kind : uint8_t { number, real, text };
struct Column {
  std::string_view name;
  Kind kind;
};

// 7 and "7" are the same key.
class Key {
 public:
  Key(std::integral auto number) : bits_(uint64_t(int64_t(number))), number_(true) {}
  Key(std::string_view text);
  Key(const char* text) : Key(std::string_view(text)) {}
  Key(const std::string& text) : Key(std::string_view(text)) {}
  uint64_t bits() const { return bits_; }
  std::string text() const { return number_ ? std::to_string(int64_t(bits_)) : std::string(text_); }

 private:
  uint64_t bits_;
  bool number_ = false;
  std::string_view text_;
};

class Base {
 public:
  Base(std::string_view name, std::vector<Column> columns, std::vector<std::string_view> keys, std::vector<std::string_view> files);
  Base(const Base&) = delete;

  const std::string_view name;
  const std::vector<Column> columns;
  const std::vector<std::string_view> keys, files;

  void ensure() const {  // loads it, unless that is done
    if (!ready_) loadFirst();
  }
  void load();
  void read(std::string text, std::string_view file);  // rows of one more file; `file` is what the log calls it
  void finish();                                       // all rows are there: makes the keys
  void unload();
  std::string where(size_t row) const;                                 // "csv/item.csv:12"
  size_t rows() const { return width_ ? cells_.size() / width_ : 0; }  // of the files: those that a later one replaces count, too
  std::string cell(size_t row, size_t column) const;                   // of the files; "" beyond them

 protected:
  const std::byte* find(uint64_t key) const;
  void put(uint64_t key, const std::byte* row);
  static uint64_t join(std::initializer_list<Key> keys) {
    uint64_t bits = 0;
    for (const Key& key : keys) bits = bits * 0x9E3779B97F4A7C15u + key.bits();  // exact for one key, and for small ones together
    return bits;
  }
  static std::string written(std::string_view table, std::initializer_list<Key> keys);

  struct Slot {
    uint64_t key;
    const std::byte* row = nullptr;
  };
  std::vector<std::byte> cells_, kept_;  // kept_: without the rows that a later one replaces, when there are such
  size_t width_ = 0;
  std::vector<Slot> slots_;
  size_t used_ = 0;
  std::deque<std::string> texts_;
  std::unordered_map<uint64_t, std::vector<const void*>> lists_;

 private:
  void loadFirst() const;
  Key keyCell(const std::byte* row, size_t column) const;
  Text inPlayersLanguage(Text text);
  std::vector<size_t> offsets_;
  std::vector<std::pair<size_t, std::string>> starts_;  // the first row of each file
  bool ready_ = false;
};

void readAbsent(const std::string& row);  // a column of a row that isn't there was read; logged once for each row

// A row, or none. A column read from none is 0, an empty text or the lost icon.
template <class T>
class Row {
 public:
  explicit Row(const T* row, std::string name = {}) : row_(row), name_(std::move(name)) {}
  explicit operator bool() const { return row_; }
  const T* operator->() const { return &**this; }
  const T& operator*() const {
    static const T none{};
    if (!row_) readAbsent(name_);
    return row_ ? *row_ : none;
  }

 private:
  const T* row_;
  std::string name_;
};

template <class T>
class Table : public Base {
 public:
  using Base::Base;
  template <class... K>
  Row<T> operator()(const K&... keys) const {
    ensure();
    if (const auto* row = find(join({Key(keys)...}))) return Row<T>(reinterpret_cast<const T*>(row));
    return Row<T>(nullptr, written(name, {Key(keys)...}));
  }
  template <class... K>
  std::span<const T* const> list(const K&... keys) const {
    ensure();
    const auto found = lists_.find(join({Key(keys)...}));
    if (found == lists_.end()) return {};
    return {reinterpret_cast<const T* const*>(found->second.data()), found->second.size()};
  }

  const T* begin() const { return reinterpret_cast<const T*>(all().data()); }
  const T* end() const { return begin() + size(); }
  size_t size() const { return all().size() / sizeof(T); }
  const T& operator[](size_t position) const { return begin()[position]; }

  // For the keys and lists that a table has beside its own.
  template <class... K>
  void key(const T& row, const K&... keys) {
    put(join({Key(keys)...}), reinterpret_cast<const std::byte*>(&row));
  }
  template <class... K>
  void enlist(const T& row, const K&... keys) {
    lists_[join({Key(keys)...})].push_back(&row);
  }

 private:
  const std::vector<std::byte>& all() const {
    ensure();
    return kept_.empty() ? cells_ : kept_;
  }
};

}  // namespace csv
