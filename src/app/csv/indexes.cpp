// The questions that are asked of a table by something else than its key.
#include "app/csv/csv.h"
#include "app/csv/tables/arena_talk.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/csv/tables/engine.h"
#include "app/csv/tables/game.h"

namespace csv {

void indexAll() {
  // A game is found by the items it becomes.
  for (const Game& row : game)
    for (const Number item : numbers(row.text_item_ids)) game.key(row, item);

  // A level finds the list of its engines, a level with a type the engine.
  for (const Engine& row : engine)
    for (Number level = row.lv_min; level <= row.lv_max; ++level) {
      engine.enlist(row, level);
      engine.key(row, level, row.type);
    }

  // The n-th further study of an employee finds its band.
  for (const EmployeeCulture& row : employee_culture)
    for (Number times = row.times_low; times <= row.times_up; ++times) employee_culture.key(row, times);

  // A kind of employee is found by its id and by its piece; a game subject finds the list of those who are good at it.
  for (const Employee& row : employee) {
    employee.key(row, row.piece_id);
    employee.key(row, row.employee_id);
    for (const Number subject : numbers(row.game_subject)) employee.enlist(row, subject);
  }

  // Taunts of a type for a kind of being.
  for (const ArenaTalk& row : arena_talk) arena_talk.enlist(row, row.type, row.sex);
}

}  // namespace csv
