// One row of what the server has told: a studio, an employee. All who hold it share it, so it shows what has changed in place, and
// it is still there for a screen when the model has dropped it. Reading an empty one throws.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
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
  T& change() const {                            // for the managers alone
    if (!row_) throw std::logic_error("an empty record was read");
    return *row_;
  }

 private:
  std::shared_ptr<T> row_;
};

template <class T> using Records = std::vector<Record<T>>;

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
