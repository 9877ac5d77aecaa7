// Rows by one of their fields: rowOf(accepted, &MissionInfo::mission_id, 10201).
#pragma once

#include <algorithm>
#include <type_traits>

#include "app/global/record.h"

template <class Row, class Key>
const Record<Row>& rowOf(const Records<Row>& rows, Key (Row::*key)() const, std::type_identity_t<Key> value) {
  const auto found = std::ranges::find(rows, value, [=](const auto& row) { return ((*row).*key)(); });
  return found == rows.end() ? noRecord<Row>() : *found;
}

// All who hold the row see the change. False: it isn't there.
template <class Row, class Key>
bool changeRow(const Records<Row>& rows, Key (Row::*key)() const, const std::type_identity_t<Row>& changed) {
  const auto& row = rowOf(rows, key, (changed.*key)());
  if (row) row.change() = changed;
  return bool(row);
}
template <class Row, class Key>
void changeOrAddRow(Records<Row>& rows, Key (Row::*key)() const, const std::type_identity_t<Row>& changed) {
  if (!changeRow(rows, key, changed)) rows.emplace_back(changed);
}

// The first one with that value.
template <class Row, class Key>
bool removeRow(Records<Row>& rows, Key (Row::*key)() const, std::type_identity_t<Key> value) {
  const auto found = std::ranges::find(rows, value, [=](const auto& row) { return ((*row).*key)(); });
  if (found == rows.end()) return false;
  rows.erase(found);
  return true;
}
