// What the server has told, row by row: a studio, an order. All who hold a row share it: it shows what has changed in place, and is
// still there when the model has dropped it. Employees alone are told anew, see there. Reading an empty one throws.
//
//   rowOf(accepted, &MissionInfo::mission_id, 10201)->status()
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <vector>

template <class T>
class Record {
 public:
  Record() = default;
  explicit Record(const T& row) : row_(std::make_shared<T>(row)) {}
  explicit operator bool() const { return row_ != nullptr; }
  bool operator==(const Record&) const = default;
  const T* operator->() const { return &change(); }
  const T& operator*() const { return change(); }
  T& change() const {  // for the managers alone
    if (!row_) throw std::logic_error("an empty record was read");
    return *row_;
  }

 private:
  std::shared_ptr<T> row_;
};

template <class T>
using Records = std::vector<Record<T>>;

template <class List>
auto recordsOf(const List& list) {
  return Records<std::decay_t<decltype(*list.begin())>>(list.begin(), list.end());
}
// What stands for a row that there isn't.
template <class T>
const Record<T>& noRecord() {
  static const Record<T> none;
  return none;
}

// ---- Rows by a key: one of their fields, or what a function makes of them ----

template <class Row, class Key, class Value>
const Record<Row>& rowOf(const Records<Row>& rows, Key key, const Value& value) {
  const auto found = std::ranges::find_if(rows, [&](const auto& row) { return std::invoke(key, *row) == value; });
  return found == rows.end() ? noRecord<Row>() : *found;
}

// False: it isn't there.
template <class Row, class Key>
bool changeRow(const Records<Row>& rows, Key key, const std::type_identity_t<Row>& changed) {
  bool found = false;
  for (const auto& row : rows)
    if (std::invoke(key, *row) == std::invoke(key, changed)) {
      row.change() = changed;
      found = true;
    }
  return found;
}
template <class Row, class Key>
void changeOrAddRow(Records<Row>& rows, Key key, const std::type_identity_t<Row>& changed) {
  if (!changeRow(rows, key, changed)) rows.emplace_back(changed);
}

// The first one with that value.
template <class Row, class Key, class Value>
bool removeRow(Records<Row>& rows, Key key, const Value& value) {
  const auto found = std::ranges::find_if(rows, [&](const auto& row) { return std::invoke(key, *row) == value; });
  if (found == rows.end()) return false;
  rows.erase(found);
  return true;
}
